/*
 * Plays a scripted sea battle as a chain of states. Go sets a state and a delay, QuestLogic counts
 * the delay down, and Act then does what the state asks and names the next one. Two things break
 * the chain: ShowPage rests in None until the page is closed, and AwaitVolley stops time until the
 * shot reaches PlayerShooted, which goes on to the state kept in afterVolley. V_Core::RunTutorial
 * first prepares the place, hour and heading for afterwards, then begins the quest; Launch lends
 * the captain a special profile and ClearAway undoes what the battle changed in camera and events.
 */
#include "game/tutorial/tutorial_quest0.h"

#include <memory>
#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/catalogue/tovar.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/analytics.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/helm_state.h"
#include "game/ships/monsters/octopus_kraken.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/telegraph.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/introductions.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_notify.h"
#include "game/world/anchorages.h"
#include "game/world/new_global_map.h"
#include "game/world/weather_controller.h"

static const ComponentClass<TutorialQuest0, AbstractQuest> registered("TutorialQuest0");

namespace {

constexpr const char *Pirate = "Пират_3", *Beast = "SYS_kraken";
// Of the chart: open water, with a sight on the horizon.
constexpr Vec2 BattleWaters{0.117f, -0.26f};
// Headings in degrees, half a circle apart, so that the two ships sail in opposite directions.
constexpr float North = 180, South = 0;

// She takes the place of his first ship, flies the Kingdom's colours, and has men enough for sails and guns.
std::shared_ptr<SaveDataProfile> CreateFakeProfile() {
  // Everything is changed in a newly created profile, so his own keeps its ship and its men.
  constexpr int hold = SaveDataProfile::Hold, best = 5, men = 10;
  auto profile = std::make_shared<SaveDataProfile>(SavesManager::CreateProfile());
  const TowarListLoad& goods = *TowarListLoad::singletone;
  // In each pair the first is taken out of the hold and the second put in, one of each.
  constexpr std::pair<const char*, const char*> changes[] = {{"ShipS0", "ShipL1"},
                                                             {"Faction_pirates", "Faction_kingdom"}};
  for (auto [before, now] : changes) {
    profile->DecTowarUNIVERSAL(goods.GetTypeByID(before), 1, hold);
    profile->AddTovarUNIVERSAL(goods.GetTypeByID(now), 1, hold, true, true);
  }
  // Ten men for the sails and ten for the guns, twenty in all, each of rank 5.
  for (auto work : {KOR_global::SlotType::Team_Parus, KOR_global::SlotType::Team_Canon})
    profile->AddTovarUNIVERSAL(TowarListLoad::TeamRank(work, best)->_SysIndex, men, hold, false, false);
  return profile;
}

}  // namespace

// Whoever closes the game in the first battle has it behind him, and begins where it would have left him.
void V_Core::RunTutorial() {
  // The same heading is used twice: for the ship now, and for coming out if the quest cannot
  // begin.
  constexpr float toThimble = 134, broadDaylight = 9.5f;
  // Whoever begins anew has known nobody yet.
  V_Network::singletone->LeaveRoom();
  SavesManager::Profile()->tutorialAsked = true;
  Introductions::BeginAnew();
  SavesManager::Profile()->map.time = broadDaylight;
  NewGlobalMap::singletone->PutShipAt(FirstWaters);
  NewGlobalMap::TurnShip(toThimble);
  Events::Singletone->EnableQuest("Unsinkable");
  // From here on they rest, and the harbours have to be on the chart when he is back.
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  // Begin answers false when there is no battle to be had. He then comes out in his first waters
  // at once, instead of being left without a scene.
  if (!AbstractQuest::Begin("TutorialQuest0"))
    NewGlobalMap::singletone->ComeOutAt(FirstWaters, toThimble, {});
}

void TutorialQuest0::Fields(FieldList& f) {
  f.Content("sprites", &TutorialQuest0::sprites);
  f.Content("models", &TutorialQuest0::models);
  f.Game("state", &TutorialQuest0::state);
}

// ---- its beginning and its end

void TutorialQuest0::Launch() {
  ReportStep("_tut_start");
  // This is a toggle: called while the free camera is off, it would switch it on.
  if (V_camera::FreeCameraMode) V_camera::ToggleFreeCamera();
  // Kept for ClearAway, which gives the camera its old pitch back.
  pitchBefore = Auto_camera::singletone->MainCamera->Rot_X;
  // He can do nothing until a step allows it. AwaitVolley lifts isDisabledShooting for a single
  // volley and PlayerShooted sets it again; SinkEnemy lifts the lock on the hull.
  Lock({.isDisabledShipRotation = true,
        .isDisabledShipSails = true,
        .isDisabledPointToSwim = true,
        .isDisabledShipRam = true,
        .isDisabledShooting = true,
        .isDisabledAutoShoot = true,
        .isDisabledCannonRotation = true,
        .isDisabledAmmunitionSwitch = true,
        .isDisabledAdditionalCannons = true,
        .isDisabledArtefact = true,
        .isDisabledAbordage = true,
        .isDisabledEnemyShipSpawning = true,
        .isDisabledEnemyFiring = true,
        .isLockedEnemyShipCaseHP = true,
        .isLockedEnemyShipTeamHP = true,
        .isDisabledRainAndWind = true,
        .isDisabledTornado = true,
        .isDisabledSpyGlass = true,
        .isDisabledZoom = true,
        .isDisabledFreeCamera = true,
        .isDisableFirstPersonMode = true,
        .isDisabledBackButton = true,
        .isDisabledJournalCall = true,
        .isDisabledHintHP = true,
        .isDisabledHintMorale = true,
        .isDisabledAnalytics = true});
  HideAllUI(true);
  Events::Singletone->DisableAllFightBars();
  ConfigPanel::Singleton->SetSpecialProfile(CreateFakeProfile());
  InGameEventManager::Subsribe(InGameEvents::OnPlayerShoot, Hears<&TutorialQuest0::PlayerShooted>(this));
  // At once, if it is dark already.
  V_blackScreen::ShowBlackScreen(
      {this, [this] {
         // Until he has come out the state is None, for which Act has no case. So the brig is not
         // made before his ship lies in the battle's waters.
         NewGlobalMap::singletone->ComeOutAt(BattleWaters, North, {this, [this] { Go(SpawnEnemy); }});
       }});
}

// The flag is set before the base class leaves, so that whatever runs from there finds it already.
void TutorialQuest0::Leave() {
  ReportStep("_tut_skip");
  V_Core::tutorSkiped = true;
  AbstractQuest::Leave();
}

void TutorialQuest0::ClearAway() {
  Auto_camera::singletone->MainCamera->Rot_X = pitchBefore;
  // A new captain is on his way already.
  if (Ship& ship = *B_Core::MyShip; !SavesManager::Profile()->tutorialFinished)
    ship.Ship_TargetSpeed = ship.Ship_CurrentSpeed = 0.5f;
  ReportStep("_tut_complete");
  // Has to name the same handler and the same object as the subscription in Launch, or the event
  // would still find this quest after its end.
  InGameEventManager::Unsubsribe(InGameEvents::OnPlayerShoot, Hears<&TutorialQuest0::PlayerShooted>(this));
}

// Numbers the reports in the order they are sent: the first is "0_tut_start", and the page after
// it sends "1_tut_legend". A report put in between moves the numbers of those that follow.
void TutorialQuest0::ReportStep(const char* step) { Analytics::EventTutorial(ToText(tut_msg_step++) + step); }

// ---- its course

void TutorialQuest0::Go(States next, float afterSeconds) {
  state = next;
  untilState = afterSeconds;
}

// None has to come first: otherwise the state that opened the page would open it again in the next
// frame.
void TutorialQuest0::ShowPage(InformationPage page, States next) {
  Go(None);
  page.title = "t_mobile_0";
  ShowInformationWindow(std::move(page), [this, next] { Go(next); });
}

void TutorialQuest0::QuestLogic() {
  V_Notify::HideNotify = {};
  // None is the lowest state, so the guns load faster while he reads as well. After the third
  // volley this holds only for pages.
  if (state <= WaitForPlayerShootThirdTime) FasterReload();
  untilState -= Time::Frame();
  // The count runs on below 0, so a state that waits for something is asked again in each frame
  // until it calls Go.
  if (untilState <= 0) Act();
}

void TutorialQuest0::Act() {
  // SpawnEnemy is left out because it makes her, and the states after KillEnemy because she is
  // meant to be gone by then. The steps between use enemyShip without asking.
  if (state > SpawnEnemy && state <= KillEnemy && !enemyShip) return GiveUp("the brig is gone");
  // Shares of the full aiming time. The three volleys are fired at 0.85, 0.1 and 1 of it, so that
  // he can compare a good aim, a hasty one and a full one.
  constexpr float hasty = 0.1f, good = 0.85f;
  switch (state) {
    case SpawnEnemy:
      SetTheScene();
      return Go(LegendInformation, 2);
    case LegendInformation:
      ReportStep("_tut_legend");
      return ShowPage({.text = "t_mobile_start"}, WaitForEnemyInTelegraf);

    // The page waits until one broadside has the brig in its sight, so that he reads about aiming
    // with the guns already on her.
    case WaitForEnemyInTelegraf:
      if (!IsAimed(hasty)) return;
      ReportStep("_tut_1st_shoot");
      return ShowPage({.extraTexts = {"t_mobile_1_0"}, .extraImages = {sprites[1]}},
                      WaitForPlayerShootFirstTime);
    case WaitForPlayerShootFirstTime:
      return AwaitVolley(good, WaitAfterShoot);
    case WaitAfterShoot:
      TearSails();
      return Go(ShowReloadInformation, 1);

    // Whoever has read it fires at once, so his guns have to be loaded by then.
    case ShowReloadInformation:
      if (!IsAimed(hasty)) return;
      ReportStep("_tut_reload");
      return ShowPage(
          {.extraTexts = {"t_mobile_1_1", "t_mobile_1_2"}, .extraImages = {sprites[0], sprites[2]}},
          WaitForPlayerShootSecondTime);
    // The aim is put back to a tenth however long he has held it, so this volley is a hurried one.
    case WaitForPlayerShootSecondTime:
      return AwaitVolley(hasty, WaitForReload);

    case WaitForReload:
      if (!IsAimed(hasty)) return;
      ReportStep("_tut_accuracy");
      return ShowPage(
          {.extraTexts = {"t_mobile_2_1", "t_mobile_2_2"}, .extraImages = {sprites[2], sprites[3]}},
          WaitForFullAccuracy);
    case WaitForFullAccuracy:
      // Both branches are void: short of a full aim nothing happens, and the state is asked again
      // in the next frame.
      return IsAimed(1) ? Go(WaitForPlayerShootThirdTime) : void();
    case WaitForPlayerShootThirdTime:
      return AwaitVolley(1, KillEnemy);
    case KillEnemy:
      SinkEnemy();
      // Four seconds to watch her go down before the next page covers the sea.
      return Go(WaitForKraken, 4);

    case WaitForKraken:
      ReportStep("_tut_waitKraken");
      Analytics::SendAppsFlyerEvent("af_tutorial_completion", {});
      return ShowPage({.text = "t29_2"}, SpawnKraken);
    case SpawnKraken:
      // The state moves on first, so that the kraken is raised once and nothing is changed after a
      // GiveUp in RaiseKraken.
      Go(WaitForShipDestroyed);
      return RaiseKraken();
    case WaitForShipDestroyed:
      return Now::Defeated() ? Go(ExitTutorial, 6) : void();
    case ExitTutorial:
      // ReturnToQuay ends the quest later, through its callback. Were the state still
      // ExitTutorial, the return would begin anew in each frame.
      Go(None);
      return ReturnToQuay([this] { EndQuest(); });
  }
}

// ---- the brig

// He sails north, and she comes toward him out of the setting sun.
void TutorialQuest0::SetTheScene() {
  constexpr float evening = 17.6f, leisurely = 0.4f;
  constexpr Vec2 offLeftBow{-3.4f, 4.6f};
  WeatherController::SetHour(evening);
  NewGlobalMap::TurnShip(North);
  // Both speeds again, so that he sails at 0.4 from the first moment. The brig gets the same as
  // her target.
  MyShip()->Ship_TargetSpeed = MyShip()->Ship_CurrentSpeed = leisurely;
  enemyShip = B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find(Pirate), {.UniqueID = -1,
                                                                               .SpounX = offLeftBow.x,
                                                                               .SpounY = offLeftBow.y,
                                                                               .Angle = South,
                                                                               .isAI = true,
                                                                               .TargetSpped = leisurely,
                                                                               .isqwest = true,
                                                                               .isQwestChangeTeam = true});
  enemyShip->hasCaptain = false;
  for (const Broadside* side : {&enemyShip->left, &enemyShip->right}) side->ShowZone(false);
}

// One broadside is enough, left or right. Act makes sure of enemyShip beforehand: with an empty
// one, a side that aims at nobody would seem to match.
bool TutorialQuest0::IsAimed(float share) const {
  auto aims = [&](const Broadside& side) {
    return side.AimedAt() == enemyShip && side.PrecissionTime >= share * HelmState::PrecissionShootTime;
  };
  return aims(B_Core::MyShip->left) || aims(B_Core::MyShip->right);
}

// Time stands still until he fires, and with it the aim: nothing hurries him.
void TutorialQuest0::AwaitVolley(float aim, States afterwards) {
  // Done in each frame of waiting, so the aim stays at the given share until he fires. A side
  // without a target keeps its own time.
  for (Broadside* side : {&B_Core::MyShip->left, &B_Core::MyShip->right})
    if (side->AimedAt()) side->PrecissionTime = aim * HelmState::PrecissionShootTime;
  NewControlling::singletone->FireFace->alpha = 1;  // however poor the aim is
  if (V_Core::UserSlowMo != 0) V_Core::SetSlowMo(0);
  // The first call finds the lock set, lifts it and goes on; the next finds it lifted and returns.
  // So the button, the ring and afterVolley are set once for each volley.
  if (!std::exchange(locks.isDisabledShooting, false)) return;
  afterVolley = afterwards;
  NEW_UI_aditional::singletne->hideFight = false;
  SetInteractibleButton(btnShoot(), true);
  constexpr float withinDial = 1.05f;  // what stands beside it is to be read
  HudPanels::Instance->highlightInterface->Set(true, btnShoot()->Owner(), true, withinDial);
}

void TutorialQuest0::PlayerShooted(InGameEventValue) {
  constexpr float untilBallsArrive = 1;
  // Only the first shot of a volley counts: it sets the lock again, and a further event finds it
  // set and returns. Otherwise one volley could start the delay over.
  if (std::exchange(locks.isDisabledShooting, true)) return;
  V_Core::SetSlowMo(1);
  SetInteractibleButton(btnShoot(), false);
  HudPanels::Instance->highlightInterface->Set(false);
  MyShip()->lockOnTarget = true;
  // Time runs again by now, so the second passes in the battle, and sails tear or the hull breaks
  // when the balls are there.
  Go(afterVolley, untilBallsArrive);
}

void TutorialQuest0::TearSails() const {
  // The value is written straight into the field, so her debuffs and her looks are refreshed here.
  enemyShip->parus_HP = -1;
  enemyShip->RefreshDebuffs();
  enemyShip->RefreshShipDamageView();
}

void TutorialQuest0::SinkEnemy() const {
  // Launch has locked the hull, so the lock goes before the hull does. Her crew stays locked.
  locks.isLockedEnemyShipCaseHP = false;
  enemyShip->case_HP = 0;
}

// ---- the kraken

// His guns are empty, and its first blow is the last.
void TutorialQuest0::RaiseKraken() {
  // Added in world axes and not turned with the ship. It fits the heading SetTheScene gave her,
  // which the lock on rotation keeps.
  constexpr Vec3 behindHim{2.6f, 0, 0.6f};
  constexpr int deadly = 10000;
  Ship& ship = *B_Core::MyShip;
  NEW_UI_aditional::singletne->hideFight = true;
  ship.lockOnTarget = false;
  // Only the target speed becomes 0, so she loses her way gradually instead of stopping dead.
  ship.Ship_TargetSpeed = ship.left.AUTO_reload = ship.right.AUTO_reload = 0;
  Ref<Ship> kraken = SeaMonsters::Spawn(Beast, ship.Owner().Position() + behindHim);
  // Without a kraken nobody would sink him, and WaitForShipDestroyed would wait for a defeat that
  // does not come.
  if (!kraken) return GiveUp("there is no kraken");
  kraken->Get<Octopus_kraken>()->Attack->DmgCase = deadly;
}
