/*
 * Drives an event at sea from frame to frame: it looks whether the event is on, reports its
 * beginning once and, over the chart, lets the derived class follow it and opens its page unasked.
 * Derived classes steer this through CheckEvent, Follow and News.
 */
#include "game/events/sea_event.h"

#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/time.h"
#include "engine/data/json.h"
#include "engine/data/preferences.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/analytics.h"
#include "game/core/now.h"
#include "game/core/play_report.h"
#include "game/services/vandrelok_properties.h"
#include "game/ui/unasked.h"

static const ComponentClass<SeaEvent> registered("SeaEvent");

void SeaEvent::Fields(FieldList& f) { f.Content("DescriptionImage", &SeaEvent::DescriptionImage); }

Ref<SeaEvent> SeaEvent::Present() {
  // The first that is on wins, should there be several.
  for (SeaEvent& event : World::All<SeaEvent>())
    if (event.IsOn()) return event;
  return {};
}

std::string SeaEvent::News() const { return VandrelokProperties::liveopsEventStart; }

void SeaEvent::OnFrame() {
  constexpr double second = 1;
  bool isOnChart = Now::Map();
  // Looks once a second, and at once when the chart opens or closes. The exchange must stand
  // before the time test, or wasOnChart would not be renewed in each frame.
  if (std::exchange(wasOnChart, isOnChart) == isOnChart && Time::Real() < nextLook) return;
  nextLook = Time::Real() + second;
  bool isOn = CheckEvent();
  ReportBeginning(isOn);
  // The beginning is reported away from the chart as well; all that follows needs the chart.
  if (!isOnChart) return;
  Follow(isOn);
  if (isOn && Unasked::TakeTurn(name, News(), Topic::SeaEvents)) OnEventIconClicked();
}

void SeaEvent::ReportBeginning(bool isOn) const {
  // The preference outlasts the session, so a restart doesn't report the same beginning twice.
  // When the event is off it is cleared, and the next one is reported again.
  if ((Preferences::GetInt(activeKey) != 0) == isOn) return;
  Preferences::SetInt(activeKey, isOn);
  if (isOn)
    Analytics::SendEvent("LiveOps_Event_Started", PlayReport::Words({{"event_name", name}}), false, true,
                         true);
}
