#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/events/sea_event.h"
#include "game/ui/ui1717.h"

// The way to what goes on at sea in these days, and how long that still lasts.
class LiveEventButton : public UiPart {
 public:
  Ref<Image> Icon;
  Ref<Label> UI_liveops_event_timer;

  static void Fields(FieldList& f) {
    f.Content("Icon", &LiveEventButton::Icon);
    f.Content("UI_liveops_event_timer", &LiveEventButton::UI_liveops_event_timer);
    f.Operation("Open", &LiveEventButton::Open);
  }

  void OnLate() override {
    Ref<SeaEvent> event = SeaEvent::Present();
    if (!event) return;
    Icon->SetSprite(event->Icon());
    UI_liveops_event_timer->SetText(Ui1717::FormatLeft(event->TimeLeft()));
  }

 private:
  void Open() {
    if (Ref<SeaEvent> event = SeaEvent::Present()) event->OnEventIconClicked();
  }
};

static const ComponentClass<LiveEventButton, UiPart> registered("LiveEventButton");
