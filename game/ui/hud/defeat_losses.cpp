#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/ships/defeat_cost.h"

// What the last defeat has cost, on each notice that tells of one.
class DefeatLosses : public Component {
 public:
  Ref<Object> Cost;
  Ref<Label> Plunder;  // says that his cargo has gone, where he has not seen his ship go down
  List<Ref<Image>> LossIcon;
  List<Ref<Label>> LossCount;

  static void Fields(FieldList& f) {
    f.Content("Cost", &DefeatLosses::Cost);
    f.Content("Plunder", &DefeatLosses::Plunder).Optional();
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
    // The last place is for all that would have none.
    int rest = 0;
    for (auto [goods, count] : cost.goods) {
      bool hasPlace = shown + 1 < LossIcon.Count() || goods == cost.goods.back().goods;
      if (rest == 0 && hasPlace)
        show(ConfigPanel::GetIconTovar(goods), count);
      else
        rest += count;
    }
    show(Assets::Load<Sprite>("icons/crate"), rest, gold);
    if (Plunder)
      V_Localization::ChangeLocaHolder(*Plunder, cost.goods.empty() ? "defeat_cost" : "land_plundered");
    Cost->SetActive(shown > 0);
  }
};

static const ComponentClass<DefeatLosses> registered("DefeatLosses");
