#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/events/gold_rush_event.h"
#include "game/ui/ui1717.h"

// The way to the gold rush, over the chart. It shines while there is one, and says how long that lasts; else,
// when the next one begins.
class GoldRushHudIcon : public Component {
 public:
  static void Fields(FieldList& f) {
    f.Content("Icon", &GoldRushHudIcon::Icon);
    f.Content("Glow", &GoldRushHudIcon::Glow);
    f.Content("Left", &GoldRushHudIcon::Left);
    f.Content("active", &GoldRushHudIcon::active);
    f.Content("waiting", &GoldRushHudIcon::waiting);
    f.Content("GoldRushWindow", &GoldRushHudIcon::GoldRushWindow).Optional();
    f.Operation("Open", &GoldRushHudIcon::Open);
  }

  void OnLate() override {
    bool isActive = GoldRushEvent::IsActive();
    Icon->color = isActive ? active : waiting;
    Left->SetText(Ui1717::FormatHms(GoldRushEvent::TimeLeft()));
    Glow->Owner().SetActive(isActive);
    Glow->color.a = 0.3f + 0.6f * Ui1717::Pulse(2.5f);
  }

  void Open() { GoldRushWindow->SetActive(true); }

 private:
  Ref<Image> Icon, Glow;
  Ref<Label> Left;
  Color active, waiting;
  Ref<Object> GoldRushWindow;
};

static const ComponentClass<GoldRushHudIcon> registered("GoldRushHudIcon");
