// Where on the chart a quest leads, and where goods are sold.

#include "engine/base/time.h"
#include "engine/scene/routine.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/journal.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ui/hud_panels.h"
#include "game/ui/open_screens.h"
#include "game/world/map_hl_autohide.h"
#include "game/world/new_global_map.h"

namespace {

int PresentSea() { return SavesManager::Profile()->map.currentMapNumber; }

// Every sign of the chart has one.
Ref<Object> LightOf(const Ref<Object>& sign) { return sign ? sign->Child("MapHighlight") : nullptr; }

Ref<Object> LightOverFirst(const List<Goal>& goals) {
  if (goals.empty()) return {};
  const Goal& goal = goals[0];
  return goal.sea == PresentSea() ? LightOf(goal.sign) : Journal::FindMapExitLocation(goal.sea);
}

}  // namespace

Ref<Object> Journal::FindHighLightComponent(const NewEvent& eve) { return LightOverFirst(GoalsOfStory(eve)); }

Ref<Object> Journal::FindHarbour(const NewEvent& harbour) {
  return LightOverFirst(PlacesWhere([&](const CMD& place) { return &place == &harbour.SCR[0]; }));
}

Ref<Object> Journal::FindMapExitLocation(int mapNumber) {
  // All ways lead through the first sea.
  constexpr const char* out[] = {"", "map_GoTo_1", "map_GoTo_2", "DLC_Chine_Portal"};
  constexpr const char* home[] = {"", "map_GoTo_0", "map_GoTo_0_from_2", "DLC_Chine_Portal_back"};
  if (mapNumber < 0 || mapNumber >= std::ssize(out)) return {};
  int sea = PresentSea(), passage = Events::GetEventIndex(sea == 0 ? out[mapNumber] : home[sea]);
  return passage < 0 ? nullptr : LightOf(Events::NewEventsList()[passage]->SCR[0].visualComponent);
}

void Journal::ActivateHighlightComponentOnMap(Ref<Object> highlight) {
  if (!highlight) return;
  if (Now::Journal()) Close_Journal();
  wayToChart.Stop();
  wayToChart = Start(AwaitChart(highlight));
}

// The chart opens, if its button is there behind the book. Else he is shown that button as soon as it comes.
Routine Journal::AwaitChart(Ref<Object> highlight) {
  constexpr double hintSeconds = 5;
  Ref<Object> toChart = HudPanels::Instance->UI_SwitchToMap, hint = toChart->Child("Hint");
  co_await NextFrame();
  if (!Now::Map() && toChart->IsActive()) OpenScreens::Call_Exit();
  double begun = Time::Real();
  while (!Now::Map()) {
    hint->SetActive(!NewGlobalMap::MapTargetShowed && Time::Real() - begun < hintSeconds);
    co_await NextFrame();
  }
  hint->SetActive(false);
  if (highlight) Start(Shine(highlight));
}

// What he has to have first may keep the sign itself from the chart: it is there as long as its light.
Routine Journal::Shine(Ref<Object> highlight) {
  constexpr float seconds = 5, close = 1.5f;
  Ref<Object> sign = highlight->Parent();
  bool isHidden = !sign->IsActive();
  sign->SetActive(true);
  NewGlobalMap::FallowShip = false;
  NewGlobalMap::ClearMapTrack();
  // From nearby, even what lies at the edge of the chart comes to the middle.
  V_camera& eye = *V_camera::CurCamera;
  eye.Zoom = eye.Zoom_targ = std::min(eye.Zoom, close);
  Vec3 place = sign->Position();
  eye.PanAtOnce(place);
  // As if keys or pad had just led there: the chart tells what waits, and they go on from this place.
  NewGlobalMap& map = *NewGlobalMap::singletone;
  map.Drag_targ = {place.x, place.z};
  map.MySelection->SetPosition(place);
  map.MySelection->SetActive(true);
  NewGlobalMap::DraggingFlag = true;

  highlight->Get<Map_HL_autohide>()->SetEnable(false);
  co_await RealSeconds(seconds);
  if (!highlight) co_return;
  highlight->Get<Map_HL_autohide>()->SetEnable(true);
  while (highlight && highlight->IsActive()) co_await NextFrame();
  if (isHidden && sign) sign->SetActive(false);
}
