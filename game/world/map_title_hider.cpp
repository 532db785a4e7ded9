#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/ui/kept_clear.h"

// Lets the name of a sea fade away over the map, beside whatever is open there. Whoever shows it gives both
// their colours again.
class Map_title_hider : public Component {
 public:
  Ref<Image> Map_title_bg;
  Ref<Label> Map_title_text;

  static void Fields(FieldList& f) {
    f.Content("Map_title_bg", &Map_title_hider::Map_title_bg);
    f.Content("Map_title_text", &Map_title_hider::Map_title_text);
  }

  void OnCreated() override { home = UiRect::Of(Owner())->AnchoredPosition(); }
  void OnFrame() override {
    Map_title_bg->color.a -= 0.18f * Time::Frame();
    Map_title_text->color.a -= 0.2f * Time::Frame();
    if (Map_title_bg->color.a <= 0) Owner().SetActive(false);
  }
  void OnLate() override { KeptClear::PlaceBeside(*UiRect::Of(Owner()), home); }

 private:
  Vec2 home;
};

static const ComponentClass<Map_title_hider> registered("Map_title_hider");
