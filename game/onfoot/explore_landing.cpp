// A landing, from the black screen before it to the one behind it.

#include <cmath>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/picture/scenery.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/events/cmd.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_choice.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/side_by_side.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/pick_up.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/ui/in_front.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "game/world/chunks_controller.h"
#include "game/world/map_controller.h"
#include "game/world/new_global_map.h"
#include "game/world/place_of_ship.h"
#include "game/world/render_settings_saver.h"

namespace {

constexpr float ShipsHeading = -95.5f;  // while she waits before the beach

// The result names the template under "Ashore/missions/" that ComeAshore copies, so a new step
// type needs a case here or it lands on the treasure mission.
std::string MissionOf(const CMD& step) {
  switch (step.type) {
    case CommandTypes::GoQuestLanding:
      return "errand";
    case CommandTypes::GoLandingArena:
      return "arena";
    default:
      return "treasure";
  }
}

// What floats around the ship floats there again when he comes back.
void ShowLoot(bool on) {
  for (const Ref<Object>& loot : PickUp::lst_go) loot->SetActive(on);
}

}  // namespace

// ---- ashore

void Explore::AnswerCall() {
  // The call is not used up by returning here or by a busy moment below, so a later run of this
  // method can still answer it. Only being on the map calls it off.
  if (!IsCalled() || V_blackScreen::WasShown) return;
  // An enemy has kept him from it, and he has sailed on.
  if (Now::Map()) return CallOff();
  bool isBusy = ExploreMode || Now::Boarding() || Now::Combat() || Now::Defeated() || Now::Result() ||
                Events::Singletone->battle || InFront::Holds(InFront::Orders);
  if (!isBusy) GoAshore(MissionOf(AskingStep()));
}

// The null island matters: GoAshoreAt stores it in currentIsland, which clears an island left from
// an earlier landing, and LeaveSea then takes this for a called landing and not a free one.
void Explore::GoAshore(const std::string& mission) { GoAshoreAt(nullptr, mission); }
void Explore::GoLandingChina(TerrianIniter& island) { GoAshoreAt(island, "island"); }

void Explore::GoAshoreAt(Ref<TerrianIniter> island, const std::string& mission) {
  if (ExploreMode || V_blackScreen::WasShown) return;
  V_Core::SetSlowMo(1);
  // The lambda copies island and mission, because it runs after this function may have returned.
  // currentIsland has to be set before ComeAshore starts, since LeaveSea reads it to choose the
  // berth, the heading and FREE_EXPLORE.
  V_blackScreen::ShowBlackScreen({Singletone, [=] {
                                    TerrianIniter::currentIsland = island;
                                    Singletone->Start(Singletone->ComeAshore(mission));
                                  }});
}

// The land takes the ship's place in the world. She waits before its beach.
void Explore::LeaveSea() {
  NewGlobalMap& map = *NewGlobalMap::singletone;
  Ship& ship = *B_Core::MyShip;
  OpenScreens::Call_BACK_All();
  NewControlling::SetZoom(false);
  NewControlling::ExitMouseLook();
  NewControlling::singletone->LinkToIt(-1);
  NewControlling::singletone->EndPointToSwim();
  Auto_camera::LeaveSpecialViews();
  V_Core::DisableTimeScale();
  V_Sound_Music::playTrack(V_Sound_Music::Silence);
  ForgetFight();
  V_Notify::HideNotify = {};  // news of the sea
  Level_Type = ExploreLevelName::None;
  ExploreMode = true;
  // True only together with a set currentIsland. CloseLand relies on that when it uses the island
  // without testing it.
  FREE_EXPLORE = !!TerrianIniter::currentIsland;
  isLeaving = false;

  Ref<TerrianIniter> island = TerrianIniter::currentIsland;
  // Both values are where ComeBack puts the ship out to sea again. They must be read before
  // PutShipAt and Hold below, which move and turn her. At an island she will come out at its
  // berth, not where she was when he went ashore.
  placeAtSea = island ? NewGlobalMap::ToMap(island->Berth().position) : PlaceOfShip();
  headingAtSea = island ? island->Berth().rotation.ToEuler().y : ship.Ship_RotationCurr360;
  map.PutShipAt({placeAtSea.x, placeAtSea.z});
  map.PrepareOFFSET();
  map.SaveRespawnParameters();
  DestroySeaContent();
  SeaMonsters::LeaveSea();
  map.ClearOpenWorld();
  ShowLoot(false);
  SideBySide::Hold(ship, {{}, Quat::Yaw(island ? headingAtSea : ShipsHeading)});
  if (island) MapController::Instance->UpdateIslands(-NewGlobalMap::OFFSET);
  // Stored before the haze and the shadow distance change below. CloseLand restores the settings
  // and shows the loot again, so each of these steps needs its counterpart there.
  RenderSettingsSaver::Instance->SaveSettings();
  Scenery::landHaze = 0.15f;
  ThrowShadows();
}

// The mission is taken by value because the routine lives on across its waits, when a reference to
// the caller's string could be dangling. The order is fixed: Furnish works on the land before it
// is switched on, Populate after it has run for a frame and a step, and the captain comes only
// when the logic reports itself ready.
Routine Explore::ComeAshore(std::string mission) {
  LeaveSea();
  exploreLogic =
      World::Copy(*Assets::Load<Template>("Ashore/missions/" + mission))->Get<AbstractExploreLogic>();
  // Wherever he lands, people know their ways.
  exploreLogic->Owner().Ensure<LandingWays>();
  auto loading = Scenes::AddLater(exploreLogic->Scene());
  while (!loading->IsDone()) co_await NextFrame();
  if (loading->Result()) {
    mainland = loading->Result()->Roots().front();
    // Whoever is sent there again finds the land that he knows.
    if (IsCalled()) Chance::land.BeginAs(ExploreAnsver->ID);
    exploreLogic->Furnish(*mainland);
  }
  // A land without a way back is treated like one that failed to load, as he could never leave it.
  // The sea has already been cleared by now, so the way out is a full ComeBack, counted as not
  // done, and not a plain return.
  if (!mainland || !exploreLogic->HasWayBack()) {
    Log::OutError("exploreSceneNotLoaded");
    ComeBack(false);
    V_Message::ShowMessage("island_unread", "ok");
    co_return;
  }
  mainland->SetActive(true);
  // Plants grow with their first run, and trunks are solid from the next step on.
  co_await NextFrame();
  co_await NextStep();
  exploreLogic->Populate(*mainland);
  while (!exploreLogic->IsReady()) co_await NextFrame();
  if (IsCalled()) RestAtPlace(exploreLogic->rest);
  BringCaptainAshore();
  SaveGame();
  V_blackScreen::HideBlackScreen();
}

void Explore::BringCaptainAshore() {
  Pose step = exploreLogic->FirstStep();
  // Only the turn about the upright axis is kept. Captain and camera share it, so he starts with
  // his view along the way he faces.
  float yaw = step.rotation.ToEuler().y;
  ChunksController::hero = CaptainOnFoot::Come(step.position, yaw).Owner();
  V_camera::ChangeCamera(V_camera::CameraOnFoot);
  ShoulderView::singleton->LookAlong(yaw);
  CaptainChoice::Ask();
}

// ---- while he is there

// As the settings want it, which may change ashore.
void Explore::ThrowShadows() {
  constexpr float reach = 2.6f;
  Scenery::shadowDistance = SavesManager::Instance->Settings().shadowsOnLand ? reach : 0;
}

// Unbroken seconds aboard. WatchLanding sets it back to 0 in the first frame in which he is not.
static float secondsInBoat = 0;
static const FreshStart freshBoat([] { secondsInBoat = 0; });

// In his boat, or at arm's length from it. Who has done all means it from a step away.
static bool IsAboard(const Vec3& captain, const Object& mark, bool isDone) {
  // Either test is enough: distance from the mark, or lying within the boat's outline, measured in
  // the boat's own axes with height ignored. At 0.07 from the mark he is aboard if all is done,
  // but otherwise only if the outline holds him.
  const float near = isDone ? 0.09f : 0.05f;
  const Vec2 half = isDone ? Vec2{0.165f, 0.235f} : Vec2{0.115f, 0.185f};
  if ((captain - mark.Position()).Length() < near) return true;
  Ref<Object> boat = mark.Child("Boat");
  // Without a child called "Boat" the place becomes (1, 0, 1), which is outside both outlines, so
  // the distance alone decides.
  Vec3 place = boat ? boat->ToLocal(captain) : Vec3{1, 0, 1};
  return std::abs(place.x) < half.x && std::abs(place.z) < half.y;
}

void Explore::WatchLanding() {
  constexpr float farewell = 5, moment = 0.8f;
  ThrowShadows();
  // Frames of no length are skipped because the timers below would not move: CameraSetTimer would
  // stay at 0 and PlayerRespawn would run again in the next frame.
  if (isLeaving || !CaptainOnFoot::Singletone || Time::Frame() == 0) return;
  if (CaptainOnFoot::PlayerDied()) {
    // The timer is 0 only in the first frame after his death, so the respawn runs once. After more
    // than five seconds ReturnToChart sets isLeaving, which ends this branch.
    if (CameraSetTimer == 0) Ship::PlayerRespawn();
    if ((CameraSetTimer += Time::Frame()) > farewell) ReturnToChart();
    return;
  }
  exploreLogic->UpdateBackgroundMechanics();
  // The exchange comes last on purpose. It is reached only when the task is done, so isWon turns
  // true then and the game is saved once, not every frame.
  if (IsCalled() && exploreLogic->IsDone(true) && !std::exchange(isWon, true)) SaveGame();
  const CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
  Ref<Object> boat = exploreLogic->escaper;
  bool isAboard =
      boat && !captain.Weapon && !captain.LockForChest && IsAboard(captain.Owner().Position(), *boat, isWon);
  // Whoever only brushes it in passing stays ashore.
  const float before = std::exchange(secondsInBoat, isAboard ? secondsInBoat + Time::Frame() : 0);
  // Fires only in the frame that crosses the limit: going from 0.75 to 0.85 seconds asks, and from
  // 0.85 on it stays quiet. If he declines, he has to step away and return before he is asked
  // again.
  if (before <= moment && secondsInBoat > moment) LeaveByBoat();
}

// The boat lies near the fire at which he dresses his wounds: nobody shall lose his day by a step too many.
void Explore::LeaveByBoat() {
  // The -1 stands for nothing to lose: a free landing, or a task that is done. It must not reach
  // SCR as an index, hence the test in the next line. With no days at stake he leaves unasked.
  const int place = IsCalled() && !exploreLogic->IsDone(false) ? PlaceOf(*ExploreAnsver, ExploreStep) : -1;
  const int days = place < 0 ? 0 : DaysOfRest(ExploreAnsver->SCR[place]);
  if (days == 0) return LeaveLand();
  V_Message::ShowMessage(FillPlaceholder(V_Localization::GetTextLang("land_undone"), 0, ToText(days)), "yes",
                         "no", {this, [this] { LeaveLand(); }})
      .Entitle("land_boat")
      .BeginOnSecond();
}

// ---- and back

std::string Explore::Farewell() {
  // An unfinished boarding goes before a landing, and a landing before a fight at sea. The result
  // may be a text key or, as from the arena, a finished text.
  if (AbordageMode && !BoardingFinished) return "exit_game_undone";
  bool isAshore = Singletone && Singletone->exploreLogic;
  if (isAshore) return Singletone->exploreLogic->Farewell();
  return Events::Singletone && Events::Singletone->UnfinishedFight() ? "exit_game_undone" : "exit_game";
}

void Explore::LeaveLand() {
  // Boat, message and arena can all lead here. The first one wins, and WatchLanding rests from
  // then on.
  if (std::exchange(isLeaving, true)) return;
  V_Sound_Music::PlayClipAt(Oars, mainland->Position(), 0.6f, 20, 40);
  V_blackScreen::ShowBlackScreen({this, [this] {
                                    // Tested again because this runs later, when CloseLand may
                                    // already have destroyed the logic.
                                    if (exploreLogic) ComeBack(exploreLogic->IsDone(false));
                                  }});
}

void Explore::ComeBack(bool isDone) {
  // Page and title are copied first, since they are told only after the ship has come out, when
  // the logic may be gone.
  std::string text = exploreLogic->PageText(), title = exploreLogic->PageTitle();
  exploreLogic->TakeLeave();
  isWon = IsCalled() && isDone;
  // Winning needs a call, the reward does not: a free landing that is done is forgotten here and
  // still pays in the next line.
  isWon ? SaveGame() : Forget();
  if (isDone) exploreLogic->Reward();
  ExitBoarding(true, isDone);
  auto tell = [=] {
    // isWon is static, so it is read when this runs, while text and title are the copies taken
    // above.
    if (isWon) Finish(text, title);
    // Other scripts too may have heard of something ashore.
    Events::Singletone->NEW_DisablingEnablingEventsPoint();
  };
  NewGlobalMap::singletone->ComeOutAt({placeAtSea.x, placeAtSea.z}, headingAtSea, {this, tell});
}

// Whoever has fallen wakes on the chart, as after a defeat at sea.
void Explore::ReturnToChart() {
  isLeaving = true;
  V_blackScreen::ShowBlackScreen({this, [this] {
                                    if (exploreLogic) WakeOnChart();
                                  }});
}

void Explore::WakeOnChart() {
  exploreLogic->TakeLeave();
  // Asked anew, so a captain who falls after finishing the task still wins. Unlike ComeBack, this
  // way pays no Reward and finishes without a page.
  isWon = IsCalled() && exploreLogic->IsDone(true);
  if (!isWon && IsCalled()) RestAtPlace(exploreLogic->restAfterFall);
  if (!isWon) Forget();
  ExitBoarding(false, false);
  NewGlobalMap::singletone->ShowMap(true,
                                    {this,
                                     [] {
                                       if (isWon) Finish();
                                     }},
                                    false);
}

void Explore::CloseLand() {
  if (!exploreLogic) return;
  // Routines stop first, because ComeAshore may still be waiting and would go on with a logic
  // destroyed below. The scene's name is copied for the same reason: it is needed after its owner
  // is gone.
  StopRoutines();
  std::string scene = exploreLogic->Scene();
  if (std::exchange(FREE_EXPLORE, false)) TerrianIniter::currentIsland->ExitLandingAditionalSetup();
  World::DestroyNow(Ref<Object>(exploreLogic->Owner()));
  mainland = nullptr;
  // After a failed load there may be no such scene, which is no error here.
  if (Ref<Scene> land = Scenes::Find(scene)) Scenes::Close(land);
  RenderSettingsSaver::Instance->RestoreSettings();
  ShowLoot(true);
}
