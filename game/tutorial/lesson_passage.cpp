// From the quay out to the waters of the lessons, and back again.

#include <tuple>
#include <utility>

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/outfit/ship_repair.h"
#include "game/save/save_data_events.h"
#include "game/save/save_json.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/ships/b_core.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/tutorial/abstract_quest.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_notify.h"
#include "game/world/anchorages.h"
#include "game/world/floating_loot.h"
#include "game/world/new_global_map.h"
#include "game/world/place_of_ship.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_content.h"
#include "game/world/weather_controller.h"

namespace {

constexpr const char* additionalScene = "TUTORIAL/LOCATION_TUTORIAL";

// Windows, town, ships and coasts: nothing of the harbour goes along.
void UnloadAcademy() {
  OpenScreens::Call_BACK_All();
  NewControlling::ExitMouseLook();
  NewControlling::singletone->LinkToIt(-1);
  V_Core::DisableTimeScale();
  ColossusAttack::AttackCount = 0;
  Events::LockFightInOpenWorld = 0;
  PointOnMap::ClickedTown = false;
  Events::LeaveTown();
  SeaContent::DestroySeaContent();
  SeaMonsters::LeaveSea();
  NewGlobalMap::singletone->ClearOpenWorld();
  V_Sound_Music::playTrack(V_Sound_Music::Silence);
}

void LetItBeDay() {
  constexpr float noon = 12;
  const SaveDataMap& calendar = SavesManager::Profile()->map;
  if (calendar.IsNightTime()) WeatherController::SetHour(noon);
  WeatherController::SetWeather(true);
}

}  // namespace

// ---- the captain

struct AbstractQuest::Before {
  std::string captain;  // as he would be saved: a copy would share his numbers
  Vec3 place;           // on the chart
  float heading;
  std::string harbour;  // none on open water
  List<FloatingGoods> loot;
};

// On the disk too: whoever closes the game in a lesson has lost nothing.
void AbstractQuest::KeepCaptain() {
  SaveLoadUtils::SaveAndWait();
  before = std::make_shared<Before>(SaveJson::Write(*SavesManager::Profile()), PlaceOfShip(),
                                    MyShip()->Ship_RotationCurr360, SavesManager::Profile()->hostTown,
                                    FloatingLoot::Now());
}

void AbstractQuest::PutCaptainBack() {
  auto kept = std::exchange(before, nullptr);
  if (!kept) return;
  // The rest of a volley would be fired with his own shot.
  for (Broadside* side : {&B_Core::MyShip->left, &B_Core::MyShip->right}) side->Zalp = 0;
  // He gives back all but what he has learnt.
  const int learnt = SavesManager::Profile()->topicsTold;
  SaveLoadUtils::PutBack(SaveJson::ReadProfile(kept->captain));
  SavesManager::Profile()->topicsTold |= learnt;
  // They tell of gains that he has not made.
  V_Notify::HideNotify = {};
}

// All that makes one captain better off than another. His name, his deeds and the date are his own.
static auto AdvantagesOf(SaveDataProfile& captain) {
  return std::tie(captain.piastresAmount, captain.teamPay, captain.morale, captain.currentArtefactPower,
                  captain.allSlotsEqIndx, captain.buyedPerkSlots, captain.shipCaseHP, captain.shipSailsHP,
                  captain.itemProduct, captain.itemCount, captain.itemWhere, captain.selectedAmunition_index,
                  captain.totemBuffs, captain.boosters, captain.skills, captain.fractions,
                  captain.achievements);
}

void AbstractQuest::BecomeNewCaptain(const List<std::pair<const char*, int>>& goods) {
  SaveDataProfile captain = *SavesManager::Profile(), newcomer = SavesManager::CreateProfile();
  AdvantagesOf(captain) = AdvantagesOf(newcomer);
  // Nobody has loaded another game.
  std::shared_ptr<const Before> kept = std::exchange(before, nullptr);
  SaveLoadUtils::PutBack(captain);
  before = std::move(kept);
  for (auto [id, count] : goods)
    SavesManager::Profile()->AddTovarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(id), count,
                                               SaveDataProfile::Hold, true, true);
}

// ---- out

void AbstractQuest::SailOut(std::function<void()> then) {
  V_blackScreen::ShowBlackScreen({this, [this, then = std::move(then)] { Start(OpenSea(then)); }});
}

Routine AbstractQuest::OpenSea(std::function<void()> then) {
  UnloadAcademy();
  locks.isDisabledOpenWorldResourcesLoading = true;
  LetItBeDay();
  auto loading = Scenes::AddLater(additionalScene);
  while (!loading->IsDone()) co_await NextFrame();
  NewGlobalMap::singletone->ComeOutAt(LessonWaters, 0, {this, [then] {
                                                          ResetShipTransform();
                                                          ShipRepair::MakeAsNew();
                                                          then();
                                                        }});
}

// ---- and back

void AbstractQuest::ReturnToQuay(std::function<void()> then) {
  isLearned = !isLeaving;
  isAsked = false;
  // Locked screens would not close.
  FreeButtons();
  if (!before || (Events::Town_Event && Events::Town_Event->ID == before->harbour)) {
    OpenScreens::Call_BACK_All();
    PutCaptainBack();
    return then();
  }
  V_blackScreen::ShowBlackScreen({this, [this, then = std::move(then)] { ComeBack(then); }});
}

void AbstractQuest::ComeBack(const std::function<void()>& then) {
  std::shared_ptr<const Before> kept = before;
  CloseSea();
  PutCaptainBack();
  // Or the sky would run through half a day before his eyes.
  WeatherController::SetHour(SavesManager::Profile()->map.time);
  WeatherController::SetWeather(true);
  FloatingLoot::Await(kept->loot);
  NewGlobalMap::singletone->ComeOutAt(
      {kept->place.x, kept->place.z}, kept->heading,
      {this, [=, this] { kept->harbour.empty() ? then() : void(Start(AwaitQuay(then))); }});
}

// The harbour lets him in as soon as the sea is seen.
Routine AbstractQuest::AwaitQuay(std::function<void()> then) {
  constexpr float longest = 4;
  double until = Time::Real() + longest;
  while (!Events::InTown && Time::Real() < until) co_await NextFrame();
  then();
}

void AbstractQuest::CloseSea() {
  UnloadAcademy();
  if (Ref<Scene> waters = Scenes::Find(additionalScene)) Scenes::Close(waters);
  locks.isDisabledOpenWorldResourcesLoading = false;
}

// ---- the ship

void AbstractQuest::StopShipRotation() {
  MyShip()->Ship_RotationChange = 0;
  MyShip()->rigidBody->velocity = MyShip()->rigidBody->spin = {};
}

void AbstractQuest::ResetShipTransform() {
  constexpr float afloat = -0.04f;
  NewGlobalMap::TurnShip(0);
  StopShipRotation();
  MyShip()->Owner().SetPosition({0, afloat, 0});
}

void AbstractQuest::FasterReload() {
  for (Broadside* side : {&B_Core::MyShip->left, &B_Core::MyShip->right}) side->Hurry(4);
}
