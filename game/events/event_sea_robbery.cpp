/*
 * Gives the sea robbery event its icon and the window that explains it. The class changes no gold
 * itself: it only reads the rate to show it, and leaves the rest to SeaEvent.
 */
#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "game/events/m_event_result_win.h"
#include "game/events/sea_event.h"
#include "game/loc/v_localization.h"
#include "game/services/vandrelok_properties.h"

namespace {

// Robbers are about, with full holds: battles yield more gold (NewControlling takes it up).
class EventSeaRobbery : public SeaEvent {
 public:
  EventSeaRobbery() : SeaEvent(LiveEvent::Kind::SeaRobbery, "Sea Robbery", "SeaRobberyActive") {}

  static void Fields(FieldList& f) { SeaEvent::Fields(f); }
  Asset<Sprite> Icon() const override { return Assets::Load<Sprite>("icons/robbers"); }
  void OnEventIconClicked() override {
    // The rate is filled in at each click, so the note names the value that holds at that moment.
    std::string note = FillPlaceholder(V_Localization::GetTextLang("EventSeaRobbery_note"), 0,
                                       ToText(VandrelokProperties::eventBattlegoldRate));
    M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile({.title = "EventSeaRobbery",
                                                                 .extraTexts = {note},
                                                                 .extraImages = {DescriptionImage},
                                                                 .tutorType = "searobberyevent"});
  }
};

// The class is hidden in this namespace, so it is reached from elsewhere by its registered name or
// through SeaEvent.
const ComponentClass<EventSeaRobbery, SeaEvent> registered("EventSeaRobbery");

}  // namespace
