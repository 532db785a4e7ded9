/*
 * Leads the captain through a table of stages: QuestLogic looks up the current state in each frame
 * and calls its method, which sets the next state itself. The Offer methods prepare a step and
 * move on, while the Await and Sail methods ask in each frame whether it is done. Tell locks
 * everything and rests in None until its page is closed, so each step afterwards opens just the
 * control it needs. The blue rings are made by SpawnAreaInFrontOfShip and taken away by
 * HasReachedArea, or by ClearAway if he leaves early.
 */
#include "game/tutorial/tutorial_quest1.h"

#include <cmath>
#include <utility>

#include "engine/interface/control.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/boosters/booster_menu.h"
#include "game/boosters/boosters.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/chance.h"
#include "game/core/v_core.h"
#include "game/events/m_event_result_win.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud/button_speed_up_down.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/task_explanation_window.h"
#include "game/ui/task_window.h"
#include "game/world/new_global_map.h"

static const ComponentClass<TutorialQuest1, AbstractQuest> registered("TutorialQuest1");

namespace {

// In degrees, until the wind blows from behind; below 0 to the left.
float RemainingTurn() {
  // Her heading should be the wind's direction plus 180. With wind 90 and heading 250 there remain
  // 20 degrees to the right; with heading 290 it is -20, to the left.
  const ShipState& ship = *MyShip();
  return SignedDegrees(ship.GetWindDirection() + 180 - ship.Ship_RotationCurr360);
}

}  // namespace

void TutorialQuest1::Fields(FieldList& f) {
  f.Content("questSprites", &TutorialQuest1::questSprites);
  f.Content("areaTemplate", &TutorialQuest1::areaTemplate);
}

struct TutorialQuest1::Stage {
  std::string_view name;
  void (TutorialQuest1::*pass)() = nullptr;
};

// Indexed by States, so the entries have to keep that order and number. None and
// WaitingForTownMode have no method: there a callback has to set the next state.
const TutorialQuest1::Stage TutorialQuest1::stages[] = {
    {"None"},
    {"QuestPreparation", &TutorialQuest1::SpawnShip},
    {"ShipRotate", &TutorialQuest1::BringWindAstern},
    {"ClosedInstructionForSails", &TutorialQuest1::OfferSails},
    {"WaitForPlayerSetSail", &TutorialQuest1::AwaitSails},
    {"WaitForPlayerReachFirstArea", &TutorialQuest1::SailToFirstArea},
    {"ClosedInstructionForSpeedUPSea", &TutorialQuest1::OfferHourglass},
    {"ClickSpeedUPSea", &TutorialQuest1::AwaitHourglass},
    {"WaitingForPlayerReachSecondArea", &TutorialQuest1::SailToSecondArea},
    {"ClosedInstructionForSpeedUPGlobalMap", &TutorialQuest1::OfferHasteOnChart},
    {"ClickSpeedUPSeaGlobalMap", &TutorialQuest1::AwaitHasteOnChart},
    {"WaitingForTownMode"},
    {"GiveRewards", &TutorialQuest1::Reward}};

void TutorialQuest1::Launch() {
  Lock(Everything());
  SetActiveAllButtons(false);
  // Only the helm is left: other buttons would lie over the rings on the water.
  HideAllUI(true);
  NEW_UI_aditional::singletne->hideFight_Controll = false;
  // The state stays None until she is out at sea, so no stage touches the ship before.
  SailOut([this] { state = QuestPreparation; });
}

void TutorialQuest1::QuestLogic() {
  // A stage is reported when it is left, one frame later. When ShipRotate ends in a page, the next
  // frame sees ShipRotate followed by None and notes ShipRotate; None itself is never noted.
  if (lastState != None && lastState != state) NoteStep(lastState, stages[lastState].name);
  lastState = state;
  if (auto pass = stages[state].pass) (this->*pass)();
}

void TutorialQuest1::ClearAway() { World::Destroy(targetArea); }

// The next state waits in the callback. Until then None keeps the old stage from running again
// behind the page.
void TutorialQuest1::Tell(InformationPage page, States next) {
  state = None;
  StopPointing();
  Lock(Everything());
  ShowInformationWindow(std::move(page), [this, next] { state = next; });
}

// ---- what to press

void TutorialQuest1::PointAt(Ref<Object> control, const char* task) {
  constexpr float ringSize = 1.3f;  // around its key too
  const HudPanels& hud = *HudPanels::Instance;
  hud.highlightInterface->Set(true, control, true, ringSize);
  hud.taskWindow->SetSizeInTheSea();
  hud.taskWindow->SetNewPosition(control, PositionAnchor::RightTopCorner);
  hud.taskWindow->SetCurrentTask(task);
}

bool TutorialQuest1::PointAtHourglass() {
  // The focus is asked for once, but the ring is set at each call, as the hourglass may not be
  // there at the first.
  if (!BoosterMenu::TutorialFocus) BoosterMenu::SetTutorialFocus(true);
  Ref<UiRect> hourglass = BoosterMenu::SpeedUpHighlightTarget();
  if (hourglass) HudPanels::Instance->highlightInterface->Set(true, hourglass->Owner(), true, 1, true);
  return static_cast<bool>(hourglass);
}

// ---- the wind

void TutorialQuest1::SpawnShip() {
  // The farther aside, the less is left to turn: 150 leaves 30 degrees to the right, and -150
  // leaves 30 to the left. So he has between 20 and 35 degrees before him, on either side.
  constexpr float leastAside = 145, mostAside = 160, besideBow = -165;
  ResetShipTransform();
  float aside = Chance::stories.Range(leastAside, mostAside);
  if (Chance::stories.Range(0, 2) == 1) aside = -aside;
  NewGlobalMap::TurnShip(MyShip()->GetWindDirection() + aside);
  V_camera::CurCamera->Rot_Z = MyShip()->Ship_RotationCurr360 + besideBow;
  Tell({.extraTexts = {"t_quest_1_wind_marker_mobile", "t_quest_1_wind"}, .extraImages = questSprites},
       ShipRotate);
}

void TutorialQuest1::BringWindAstern() {
  constexpr float closeEnough = 1.8f;
  float turn = RemainingTurn();
  // An exact 0 might be passed over between two frames, so anything below 1.8 degrees counts, and
  // the helm is stopped there.
  if (std::abs(turn) < closeEnough) {
    StopShipRotation();
    return Tell({.text = "t_quest_1_set_sail"}, ClosedInstructionForSails);
  }
  int side = turn < 0 ? -1 : 1;
  // The direction starts at 0, so the first frame always lights an arrow; after that only a change
  // of side does. If he turns too far, from 5 to -3 degrees, the ring moves to the left arrow.
  if (std::exchange(currentShipDirection, side) == side) return;
  const NewControlling& helm = *NewControlling::singletone;
  Lock(EverythingBut({&Locks::isDisabledShipRotation}));
  PointAt(side < 0 ? helm.Arrow1_area : helm.Arrow2_area, "t_quest_1_turn");
}

// ---- the sails, and the first ring

void TutorialQuest1::OfferSails() {
  // The ring is laid before the sails open, while she still points where the wind will carry her.
  if (!SpawnAreaInFrontOfShip(5.5f)) return GiveUp("First blue area didn't spawned");
  Lock(EverythingBut({&Locks::isDisabledShipSails}));
  SetInteractibleButton(btnSails(), true);
  PointAt(btnSails()->Owner(), "t_quest_1_hoist");
  state = WaitForPlayerSetSail;
}

void TutorialQuest1::AwaitSails() {
  // A half-set sail is enough to go on, since the line below sets the rest.
  if (MyShip()->Ship_TargetSpeed <= 0.4f) return;
  StopPointing();
  // His key may have set only the half of them.
  NewControlling::singletone->SetParusSpeed(1);
  Lock(Everything());
  SetInteractibleButton(btnSails(), false);
  state = WaitForPlayerReachFirstArea;
}

void TutorialQuest1::SailToFirstArea() {
  constexpr float runs = 0.8f;
  // The window itself serves as the mark that he has been told: while it is open, the text is not
  // shown again.
  const bool isTold = HudPanels::Instance->taskExplanationWindow->IsActive();
  if (!isTold && MyShip()->Ship_CurrentSpeed > runs) Explain("t_quest_1_seen");
  if (HasReachedArea()) Tell({.text = "t_quest_1_sea_speedUP"}, ClosedInstructionForSpeedUPSea);
}

// ---- the hourglass, and the second ring

void TutorialQuest1::OfferHourglass() {
  // The hourglass is asked for first. In the other order each frame without it would lay another
  // ring.
  if (!PointAtHourglass()) return;
  if (!SpawnAreaInFrontOfShip(7)) return GiveUp("Second blue area didn't spawned");
  NewControlling::singletone->SetParusSpeed(1);
  state = ClickSpeedUPSea;
}

// She waits for it, whatever else would let time go on.
void TutorialQuest1::AwaitHourglass() {
  // Written in each frame, and false in the very frame in which the booster starts, so the ship
  // moves on at once.
  V_Core::Pause = !Boosters::IsActive(BoosterType::SpeedUp);
  if (V_Core::Pause) return;
  StopPointing();
  state = WaitingForPlayerReachSecondArea;
}

void TutorialQuest1::SailToSecondArea() {
  if (!HasReachedArea()) return;
  // The ring is gone by now, and HasReachedArea must not be asked about it again while the chart
  // opens.
  state = None;
  auto explain = [this] { Tell({.text = "t_quest_1_map_speedUP"}, ClosedInstructionForSpeedUPGlobalMap); };
  NewGlobalMap::singletone->ShowMap(true, {this, explain}, false);
}

// ---- the same on the chart

void TutorialQuest1::OfferHasteOnChart() {
  constexpr float withItsName = 1.5f;
  Object& speedUp = ButtonSpeedUpDown::singletone->Owner();
  SetInteractibleButton(speedUp.Get<Button>(), true);
  HudPanels::Instance->highlightInterface->Set(true, speedUp, true, withItsName);
  state = ClickSpeedUPSeaGlobalMap;
}

void TutorialQuest1::AwaitHasteOnChart() {
  if (!Boosters::IsActive(BoosterType::SpeedUp)) return;
  StopPointing();
  state = WaitingForTownMode;
  ReturnToQuay([this] { state = GiveRewards; });
}

void TutorialQuest1::Reward() {
  SaveDataAnalitics& times = SavesManager::Profile()->analitics;
  times.lastTimeOnAcademyQuest1 = times.absGameplayTime;
  // Set before the reward, so that it is given once and not in each frame.
  state = None;
  GiveReward();
}

// ---- the rings

bool TutorialQuest1::SpawnAreaInFrontOfShip(float distance) {
  if (!areaTemplate) return false;
  const Object& ship = MyShip()->Owner();
  // Her bow points against the object's forward axis. From (10, 0, 4) with the bow along z, a
  // distance of 5.5 lays the ring at (10, 0, 9.5), at the ship's own height.
  Vec3 bow = -ship.ForwardAxis(), place = ship.Position();
  targetArea =
      World::Copy(*areaTemplate, Pose{{place.x + bow.x * distance, place.y, place.z + bow.z * distance}});
  return true;
}

bool TutorialQuest1::HasReachedArea() {
  constexpr float near = 0.9f;
  // Needs a ring on the water. It is destroyed when reached, so this answers true once for each
  // ring.
  if ((MyShip()->Owner().Position() - targetArea->Position()).Length() >= near) return false;
  World::Destroy(targetArea);
  return true;
}
