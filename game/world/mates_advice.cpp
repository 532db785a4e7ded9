#include "game/world/mates_advice.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "game/captain/skills.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/journal_rules.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fights/event_ship_spawner.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "game/town/nearest_town.h"
#include "game/town/town_detector.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"

// After V_Core, which loads the game.
static const ComponentClass<MatesAdvice> registered("MatesAdvice", 1001);

namespace {

// ---- enemies in sight

bool IsInFight(const Ship& ship) { return !ship.DEFEATED && !ship.ESC_SURREND; }

// Even one who has given up may still be chased. Who is left far behind is taken off the sea by the helm's
// watch.
bool IsCalm() {
  if (Now::Defeated() || Now::Boarding() || Events::init_count >= 0) return false;
  return std::ranges::none_of(Ship::ShipsArray, [](const Ref<Ship>& ship) {
    return ship && !ship->IsTower && ship->IsEnemy() && !ship->DEFEATED;
  });
}

// A little to the side, or the own sails would stand before her.
void LookAt(const Ship& enemy) {
  constexpr float aside = -9;
  Vec3 way = enemy.Owner().Position() - B_Core::MyShip->Owner().Position();
  V_camera::CurCamera->Rot_Z = std::atan2(way.x, way.z) * RadToDeg + aside;
}

void Announce(const Ship& enemy) {
  V_Sound_Music::PlayClipAt(B_Core::MySelf->AlarmBell, B_Core::MyShip->Owner().Position(), 0.4f, 3, 20);
  if (!Now::Zoom() && !Auto_camera::Rakurs) LookAt(enemy);
}

// ---- what to do

// By what the screen shows, wherever the bow points.
const char* CryFor(const Vec3& sail) {
  const Camera& eye = *Camera::Main();
  if (eye.HasInView(sail, 0)) return "sail_ho";
  Vec3 seen = eye.Owner().ToLocal(sail);
  if (seen.z < -std::abs(seen.x)) return "sail_behind";
  return seen.x < 0 ? "sail_left" : "sail_right";
}

std::string Words(const char* key) {
  return TextFormatting::FormatGameText(V_Localization::GetTextLang(key));
}

const char* HowToLook() {
  InputDevice device = Input::LastDevice();
  return device == InputDevice::Touch ? "mate_look_finger"
         : device == InputDevice::Pad ? "mate_look_pad"
                                      : "mate_look_keys";
}

bool HasShot() {
  return SavesManager::Profile()->GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Canonballs,
                                                             SaveDataProfile::Hold) > 0;
}

const char* HowToFight(const Ship& mine, const Ship& enemy) {
  if (!HasShot()) return "mate_must_flee";
  if (NewControlling::singletone->FireCue->IsActive()) return "mate_fire";
  Vec3 way = mine.Owner().ToLocal(enemy.Owner().Position());
  if (mine.left.Telegraph_ && way.Length() > mine.left.Telegraph_->Radius) return "mate_close_in";
  auto isLoading = [](const Broadside& side) { return side.AUTO_reload < Ship::PlayersReloadTime(); };
  bool isToLeft = way.x > 0, isAhead = way.z < 0;
  if (isLoading(mine.left) && isLoading(mine.right)) return "mate_both_loading";
  if (isLoading(isToLeft ? mine.left : mine.right)) return "mate_loading";
  return isToLeft == isAhead ? "mate_turn_right" : "mate_turn_left";
}

std::string WhereToFind(const char* words, const std::string& town) {
  return town.empty() ? "" : FillPlaceholder(Words(words), 0, town);
}

// The pirates and the academy give some to whoever cannot pay.
bool GivesShot(const CMD& town) {
  constexpr int academy = -2, pirates = 0;
  return town.param_int[1] == academy || town.param_int[1] == pirates;
}

std::string WhereToFindShot() {
  constexpr int priceOfSome = 20;
  std::string giver =
      SavesManager::Profile()->piastresAmount < priceOfSome ? NearestTown::That(GivesShot) : "";
  return giver.empty() ? NearestTown::With(NearestTown::Market) : giver;
}

bool LacksMen() {
  constexpr float few = 0.5f;
  return std::min(ConfigPanel::Efective_Case, ConfigPanel::Efective_Parus) < few;
}

bool IsHoled() {
  constexpr float badly = 0.67f;
  const Ship& mine = *B_Core::MyShip;
  return V_math::Share(mine.case_HP, mine.Max_HP_case) < badly;
}

bool CanLearnFirstSkill() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  return profile.skills.Summ() == 0 && Skills::CanUpgradeAnySkill(profile);
}

constexpr auto Spyglass = KOR_global::SlotType::Zoom;

// The first fight has shown what one would have been good for.
bool LacksSpyglass() {
  const SaveDataProfile& profile = *SavesManager::Profile();
  return profile.statistics.kills == 1 &&
         profile.GetTowarCountTypeUNIVERSAL(Spyglass, SaveDataProfile::Hold) == 0;
}

bool SellsSpyglass(const CMD& town) {
  return std::ranges::any_of(town.param_tovar, [](const Tovar* goods) { return goods->_Type == Spyglass; });
}

// ---- tasks

// The journal has something that he has not read, and he may never have opened it.
bool HasFirstNote() {
  return Events::Singletone->NewTask_main_btn->IsActive() && SavesManager::Statictics().questsDone == 0;
}

// The first one that its people give to anybody.
bool OffersTask(const CMD& town) {
  int task = Events::GetEventIndex("Frac_" + ToText(town.param_int[1]) + "_1");
  return task >= 0 && Events::NewEventsList()[task]->ENABLE != 1;
}

// He could see it from here.
std::string TownWithTask() {
  constexpr float inSight = 0.15f;
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  List<Goal> towns = PlacesWhere([](const CMD& place) {
    return place.type == CommandTypes::Town && TownDetector::IsOpenTo(place.param_int[1]) &&
           OffersTask(place);
  });
  bool isNear = !towns.empty() && towns[0].sea == SavesManager::Profile()->map.currentMapNumber &&
                (towns[0].place - Vec2{ship.x, ship.z}).Length() < inSight;
  return isNear ? towns[0].host->NAME : "";
}

}  // namespace

// How the journal is opened, with the first thing that it tells; and who has something for him to do.
std::string MatesAdvice::WhatTasksBring() {
  if (HasFirstNote() && ofJournal.IsDue()) {
    JournalKey->SetActive(true);
    return Words("mate_journal");
  }
  if (ofTask.quarters == 0 || !JournalRules::TasksAmong(Events::NewEventsList()).empty()) return {};
  std::string town = TownWithTask();
  if (town.empty() || !ofTask.IsDue()) return {};
  return FillPlaceholder(Words("mate_task"), 0, V_Localization::GetTextLang(town));
}

std::string MatesAdvice::WhatToDoInPeace(bool isNewcomer) {
  if (!HasShot()) return WhereToFind("mate_lacks_shot", WhereToFindShot());
  if (LacksMen()) return WhereToFind("mate_lacks_men", NearestTown::With(NearestTown::Tavern));
  if (std::string tasks = WhatTasksBring(); !tasks.empty()) return tasks;
  if (isNewcomer && IsHoled()) return WhereToFind("mate_holed", NearestTown::With(NearestTown::Repairs));
  if (CanLearnFirstSkill()) return Words("mate_can_learn");
  if (LacksSpyglass()) return WhereToFind("mate_lacks_spyglass", NearestTown::That(SellsSpyglass));
  bool isAtAnchor = B_Core::MyShip->Ship_TargetSpeed == 0;
  return isNewcomer && isAtAnchor ? Words("mate_set_sail") : "";
}

// Only for a newcomer; later she is just announced.
std::string MatesAdvice::WhatToDo() {
  constexpr int killsOfNewcomer = 3;
  const Ship& mine = *B_Core::MyShip;
  bool isNewcomer = SavesManager::Profile()->statistics.kills < killsOfNewcomer;
  if (mine.DEFEATED) return {};
  Ref<Ship> enemy = NewControlling::EnemyInVISION;
  if (!enemy || enemy->DEFEATED) return WhatToDoInPeace(isNewcomer);
  if (enemy->ESC_SURREND) return Words("mate_runaway");
  if (NewControlling::EnemyInAGR) return isNewcomer || !HasShot() ? Words(HowToFight(mine, *enemy)) : "";
  return Words(CryFor(enemy->Owner().Position())) + (isNewcomer ? "\n" + Words(HowToLook()) : "");
}

void MatesAdvice::Fields(FieldList& f) {
  f.Content("AdviceBoard", &MatesAdvice::AdviceBoard);
  f.Content("AdviceAtPeace", &MatesAdvice::AdviceAtPeace);
  f.Content("AdviceInFight", &MatesAdvice::AdviceInFight);
  f.Content("Advice", &MatesAdvice::Advice);
  f.Content("JournalKey", &MatesAdvice::JournalKey);
}

void MatesAdvice::OnFirstRun() {
  if (V_Menu::opening == V_Menu::Opening::Nowhere) return SetEnabled(false);
  Start(KeepWatch());
}

Routine MatesAdvice::KeepWatch() {
  // When play has begun the screen is still black, and a script has had its say.
  do co_await NextFrame();
  while (!V_Core::Main_Gameplay || Now::Map());
  for (;;) {
    JournalKey->SetActive(false);
    Advice->SetText(EventShipSpawner::sendsSquadrons && !Now::Town() ? WhatToDo() : "");
    co_await GameSeconds(0.25f);
    if (Now::Map()) hasSighted = false;
    while (Now::Map()) co_await NextFrame();
    if (EventShipSpawner::sendsSquadrons) LookOut();
  }
}

void MatesAdvice::LookOut() {
  Ref<Ship> seen = NewControlling::EnemyInVISION;
  if (seen && IsInFight(*seen) && !std::exchange(hasSighted, true)) Announce(*seen);
  if (IsCalm()) hasSighted = false;
}

// Between the thumbs, where a town has its ways; in a fight that place is taken, and it goes above the helm,
// where no enemy is seen.
void MatesAdvice::ShowAdvice() const {
  const NEW_UI_aditional& hud = *NEW_UI_aditional::singletne;
  AdviceBoard->SetActive(!Advice->Text().empty() && hud.UI_fight_controll->IsActive());
  Ref<Object> place = Now::Fight() ? AdviceInFight : AdviceAtPeace;
  if (AdviceBoard->Parent() != place) AdviceBoard->SetParent(place, Keep::Local);
}

void MatesAdvice::OnLate() { ShowAdvice(); }
