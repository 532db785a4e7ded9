#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/outfit/config_panel.h"
#include "game/ships/defeat_cost.h"

// What the last defeat has cost, on each notice that tells of one.
class DefeatLosses : public Component {
 public:
  Ref<Object> Cost;
  List<Ref<Image>> LossIcon;
  List<Ref<Label>> LossCount;

  static void Fields(FieldList& f) {
    f.Content("Cost", &DefeatLosses::Cost);
    f.Content("LossIcon", &DefeatLosses::LossIcon);
    f.Content("LossCount", &DefeatLosses::LossCount);
  }

  void OnEnabled() override {
    const DefeatCost& cost = DefeatCost::last;
    int shown = 0;
    auto show = [&](Asset<Sprite> icon, int count, Color color = {}) {
      if (count == 0 || shown == LossIcon.Count()) return;
      LossIcon[shown]->SetSprite(icon);
      LossIcon[shown]->color = color;
      LossCount[shown]->SetText("-" + ToText(count));
      LossIcon[shown++]->Owner().Parent()->SetActive(true);
    };
    for (const Ref<Image>& icon : LossIcon) icon->Owner().Parent()->SetActive(false);
    constexpr Color green{0.56f, 0.8f, 0.43f}, gold{0.95f, 0.78f, 0.42f};
    show(Assets::Load<Sprite>("icons/heart"), cost.morale, green);
    show(Assets::Load<Sprite>("icons/chest"), cost.chests, gold);
    for (auto [goods, count] : cost.goods) show(ConfigPanel::GetIconTovar(goods), count);
    Cost->SetActive(shown > 0);
  }
};

static const ComponentClass<DefeatLosses> registered("DefeatLosses");
