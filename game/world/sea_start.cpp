#include "game/world/sea_start.h"

#include <utility>

#include "engine/input/input.h"
#include "engine/interface/graphic.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/chance.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/events/events.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fights/event_ship_spawner.h"
#include "game/ships/pick_up.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/telegraph.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"

// After V_Core, which loads the game.
static const ComponentClass<SeaStart> registered("SeaStart", 1001);

namespace {

// ---- refitting: towns will do this, for a price

using Kinds = std::initializer_list<Tovar::SlotType>;

// Up to what a new captain has of these kinds. False when nothing was missing.
bool Restock(Kinds kinds) {
  SaveDataProfile newcomer, &profile = *SavesManager::Profile();
  newcomer.CheckValues();
  bool hasLacked = false;
  for (const Tovar& goods : TowarListLoad::singletone->Tovars) {
    if (std::ranges::find(kinds, goods._Type) == kinds.end()) continue;
    int lack = newcomer.GetTowarCountUNIVERSAL(goods._SysIndex, SaveDataProfile::Hold) -
               profile.GetTowarCountUNIVERSAL(goods._SysIndex, SaveDataProfile::Hold);
    if (lack > 0)
      hasLacked = profile.AddTovarUNIVERSAL(goods._SysIndex, lack, SaveDataProfile::Hold, true, true);
  }
  return hasLacked;
}

void DischargeWounded() {
  SaveDataProfile& profile = *SavesManager::Profile();
  for (int rank = 1; rank <= 5; ++rank) {
    int wounded = TowarListLoad::TeamRank(Tovar::SlotType::Team_wunded, rank)->_SysIndex;
    int count = profile.GetTowarCountUNIVERSAL(wounded, SaveDataProfile::Hold);
    profile.DecTowarUNIVERSAL(wounded, count, SaveDataProfile::Hold);
  }
}

void Announce(const char* icon, const char* text) {
  V_Notify::AddNotify({.view = Assets::Load<Sprite>(icon), .text = text, .ColorGreen = true});
}

void RechargeArtefacts() {
  SavesManager::Profile()->currentArtefactPower = ConfigPanel::__ArtefMagicMax;
  NewControlling::singletone->CheckArtefactEnabing();
}

void Refit() {
  RechargeArtefacts();
  bool hasLacked = SeaStart::Replenish();
  Ship& ship = *B_Core::MyShip;
  if (!hasLacked && ship.case_HP >= ship.Max_HP_case && ship.parus_HP >= ship.Max_HP_parus) return;
  ship.case_HP = ship.Max_HP_case.Get();
  ship.parus_HP = ship.Max_HP_parus.Get();
  B_Core::HEAL_SHIP(true);
  Announce("icons/repair", "sea_refitted");
}

// Even in a fight, which could else never end.
void RefillEmptyMagazine() {
  constexpr Tovar::SlotType balls = Tovar::SlotType::Canonballs;
  if (SavesManager::Profile()->GetTowarCountTypeUNIVERSAL(balls, SaveDataProfile::Hold) > 0) return;
  if (Restock({balls})) Announce("icons/ball", "sea_restocked");
}

// ---- gifts: the player will buy these

constexpr int SpyglassSlot = 9, ArtefactSlot = 24, ShipSlot = 59;

const Tovar& Goods(std::string_view id) {
  return TowarListLoad::singletone->Tovars[TowarListLoad::singletone->GetTypeByID(id)];
}

// False when he has no room for them. He may have taken the same from an enemy.
bool Fit(const Tovar& goods, int slot) {
  SaveDataProfile& profile = *SavesManager::Profile();
  auto stack = [&] { return profile.FindStack(goods._SysIndex, SaveDataProfile::Hold); };
  if (stack() < 0 && !profile.AddTovarUNIVERSAL(goods._SysIndex, 1, SaveDataProfile::Hold, false, false))
    return false;
  profile.allSlotsEqIndx[slot] = stack();
  ConfigPanel::CalculateShipParametrs(true, true);
  NewControlling::singletone->UpdatemainPanel();
  return true;
}

void FitOutNewcomer() {
  for (auto [id, slot] : {std::pair{"Zoom03", SpyglassSlot}, std::pair{"Artef_meteor", ArtefactSlot}})
    if (SavesManager::Profile()->allSlotsEqIndx[slot] < 0) Fit(Goods(id), slot);
}

const Tovar& LargerShip() { return Goods("ShipS3"); }
bool HasLargerShip() { return B_Core::MyShip->hullIndex() >= LargerShip()._UnvrsalSysIndex; }

// Under the cover of a black screen.
void GiveLargerShip() {
  if (!Fit(LargerShip(), ShipSlot)) return;
  NewGlobalMap::MakeShipReady();
  RechargeArtefacts();
  V_Core::GLOBAL_SAVE(true, true, true, true);
  V_Notify::AddNotify({.view = ConfigPanel::GetIconTovar(&LargerShip()),
                       .HideTime = 10,
                       .text = "sea_new_ship",
                       .ColorGreen = true});
}

// ---- fights: the scripts of events will send them

bool IsInFight(const Ship& ship) { return !ship.DEFEATED && !ship.ESC_SURREND; }
bool IsMonster(const Ship& ship) { return SeaMonsters::IsMonster(ship.Sys_config); }

// Even one who has given up may still be chased. Who is left far behind is taken off the sea by the helm's
// watch.
bool IsCalm() {
  if (Now::Defeated() || Now::Boarding() || Events::init_count >= 0) return false;
  return std::ranges::none_of(Ship::ShipsArray, [](const Ref<Ship>& ship) {
    return ship && (!ship->IsTower || IsMonster(*ship)) && ship->IsEnemy() && !ship->DEFEATED;
  });
}

// Hulks and loot stay for one more fight.
void ClearAwayLeftovers() {
  constexpr int mostPickups = 12;
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (!ship || !ship->InitedFromHere || ship->InitedFromHere == Events::FightBarEventCurrent) continue;
    if (ship->DEFEATED && ship->case_HP > 0) ship->case_HP = 0;
  }
  for (int i = 0; i < PickUp::lst_go.Count() - mostPickups; ++i) World::Destroy(PickUp::lst_go[i]);
}

// Ahead of the player, or as near to that as there is open water.
Vec3 LairOfMonster() {
  constexpr float distance = 8, room = 3.5f;
  const Ship& mine = *B_Core::MyShip;
  Vec3 place;
  for (float offBow = 20; offBow < 360; offBow += 30) {
    Vec3 way = Quat::Yaw(mine.Ship_RotationCurr360 + offBow) * -Forward;
    place = mine.Owner().Position() + way * distance;
    if (!Physics::RayHits({mine.Owner().Position(), way}, distance + room, Physics::RayLayers, mine.Owner()))
      break;
  }
  return place;
}

// One fight after the other. The first one comes soon, and later there is time to look around. It begins anew
// with every start of the game.
class Voyage {
 public:
  void PassSecond();
  // Whoever comes out of the chart has the whole time before him.
  void BeginAnew() { calmSeconds = 0; }
  // What to do now, or what comes next. Empty when the fight speaks for itself.
  std::string Advice() const;

 private:
  static constexpr int RefitAfter = 15, Warning = 30;  // seconds
  static constexpr int LeastStrength = 100, StrengthStep = 50;
  static constexpr int VictoriesForShip = 3, FirstMonsterFight = 6, FightsPerMonster = 3;
  static constexpr const char* Monsters[] = {"SYS_kraken_small", "SYS_crab", "SYS_unicorn", "SYS_dragon"};

  int UntilNextFight() const { return (fights == 0 ? 30 : 90) - calmSeconds; }
  // Of the next fight; empty when ships will fight it.
  std::string_view NextMonster() const;
  void BeginFight();
  void SendSquadron();
  void WatchFight();
  void EndFight();

  int fights = 0, victories = 0, calmSeconds = 0;
  int strength = LeastStrength, faction = -1;  // of the last squadron
  bool isFighting = false, isSighted = false, isLost = false, hasBeatenAny = false;
  Ref<Ship> monster;
};

void Voyage::PassSecond() {
  RefillEmptyMagazine();
  if (isFighting) WatchFight();
  calmSeconds = IsCalm() ? calmSeconds + 1 : 0;
  if (calmSeconds == 1 && isFighting) EndFight();
  if (calmSeconds == RefitAfter) {
    Refit();
    SeaMonsters::Expect(NextMonster());
  }
  if (calmSeconds == RefitAfter + 1 && victories >= VictoriesForShip && !HasLargerShip())
    V_blackScreen::CallBlackScreen(GiveLargerShip);
  if (UntilNextFight() == 0) BeginFight();
}

std::string_view Voyage::NextMonster() const {
  int sinceFirst = fights + 1 - FirstMonsterFight;
  if (sinceFirst < 0 || sinceFirst % FightsPerMonster != 0) return {};
  return Monsters[sinceFirst / FightsPerMonster % std::ssize(Monsters)];
}

void Voyage::BeginFight() {
  ClearAwayLeftovers();
  isFighting = true;
  isSighted = isLost = hasBeatenAny = false;
  calmSeconds = 0;
  V_Sound_Music::PlayClipAt(B_Core::MySelf->AlarmBell, B_Core::MyShip->Owner().Position(), 0.4f, 3, 20);
  std::string_view beast = NextMonster();
  ++fights;
  if (beast.empty()) return SendSquadron();
  monster = SeaMonsters::Spawn(beast, LairOfMonster());
}

void Voyage::SendSquadron() {
  // His countrymen would come as friends.
  for (int last = faction; faction == last || faction == B_Core::MyShip->FracIndex;)
    faction = Chance::encounters.Range(0, NewGlobalMap::singletone->FractionFlags.Count());
  // From further abeam they would never catch up with one who sails straight on.
  constexpr int mostOffBow = 40;
  EventShipSpawner::SpawnEnemyShip(Squadron::LoneFight({.strength = strength, .faction = faction}), 0, false,
                                   mostOffBow);
}

// A little to the side, or the own sails would stand before her.
void LookAt(const Ship& enemy) {
  constexpr float aside = -9;
  Vec3 way = enemy.Owner().Position() - B_Core::MyShip->Owner().Position();
  V_camera::CurCamera->Rot_Z = std::atan2(way.x, way.z) * RadToDeg + aside;
}

// A newcomer's first enemies don't give up: he sees them sink, and gets what they carry.
void HoldToTheEnd() {
  for (const Ref<Ship>& ship : Ship::ShipsArray)
    if (ship && ship->InitedFromHere == Events::FightBarEventCurrent) ship->AI_surrender_value = 0;
}

void Voyage::WatchFight() {
  const Ship& mine = *B_Core::MyShip;
  Ref<Ship> seen = NewControlling::EnemyInVISION;
  if (seen && IsInFight(*seen) && !std::exchange(isSighted, true) && !Now::Zoom() && !Auto_camera::Rakurs)
    LookAt(*seen);
  isLost |= mine.DEFEATED;
  if (fights == 1) HoldToTheEnd();
  hasBeatenAny |= std::ranges::any_of(Ship::ShipsArray, [this](const Ref<Ship>& ship) {
    if (!ship || IsInFight(*ship)) return false;
    return monster ? ship == monster : ship->InitedFromHere == Events::FightBarEventCurrent;
  });
  // The helm's watch takes no tower off the sea.
  if (monster &&
      (monster->Owner().Position() - mine.Owner().Position()).LengthSquared() > NewControlling::OutOfSight)
    SeaMonsters::LeaveSea();
}

void Voyage::EndFight() {
  isFighting = false;
  monster = nullptr;
  if (isLost) strength = std::max(strength - StrengthStep, LeastStrength);
  if (isLost || !hasBeatenAny) return;
  ++victories;
  strength += StrengthStep;
}

// ---- the mate's advice: the academy and the journal will tell what is to be done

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
  return device == InputDevice::Touch ? "sea_look_finger"
         : device == InputDevice::Pad ? "sea_look_pad"
                                      : "sea_look_keys";
}

const char* HowToFight(const Ship& mine, const Ship& enemy) {
  if (NewControlling::singletone->FireCue->IsActive()) return "sea_fire";
  Vec3 way = mine.Owner().ToLocal(enemy.Owner().Position());
  if (mine.left.Telegraph_ && way.Length() > mine.left.Telegraph_->Radius) return "sea_close_in";
  auto isLoading = [](const Broadside& side) { return side.AUTO_reload < Ship::PlayersReloadTime(); };
  bool isToLeft = way.x > 0, isAhead = way.z < 0;
  if (isLoading(mine.left) && isLoading(mine.right)) return "sea_both_loading";
  if (isLoading(isToLeft ? mine.left : mine.right)) return "sea_loading";
  return isToLeft == isAhead ? "sea_turn_right" : "sea_turn_left";
}

std::string Voyage::Advice() const {
  constexpr int killsOfNewcomer = 3;
  const Ship& mine = *B_Core::MyShip;
  bool isNewcomer = fights <= 1 && SavesManager::Profile()->statistics.kills < killsOfNewcomer;
  if (mine.DEFEATED) return {};
  if (isNewcomer && fights == 0 && mine.Ship_TargetSpeed == 0) return Words("sea_set_sail");
  if (!isFighting)
    return UntilNextFight() > Warning ? "" : Words("sea_next_enemy") + " " + ToText(UntilNextFight());
  if (monster) return monster->lastHitedBy ? "" : Words("sea_monster");

  Ref<Ship> enemy = NewControlling::EnemyInVISION;
  if (!enemy || enemy->DEFEATED) return {};
  if (enemy->ESC_SURREND) return Words("sea_runaway");
  if (NewControlling::EnemyInAGR) return isNewcomer ? Words(HowToFight(mine, *enemy)) : "";
  return Words(CryFor(enemy->Owner().Position())) + (isNewcomer ? "\n" + Words(HowToLook()) : "");
}

}  // namespace

void SeaStart::Fields(FieldList& f) {
  f.Content("AdviceBoard", &SeaStart::AdviceBoard);
  f.Content("AdviceAtPeace", &SeaStart::AdviceAtPeace);
  f.Content("AdviceInFight", &SeaStart::AdviceInFight);
  f.Content("Advice", &SeaStart::Advice);
  f.Shared("sendsSquadrons", &sendsSquadrons);
}

void SeaStart::OnFirstRun() {
  if (V_Menu::opening == V_Menu::Opening::Nowhere) return SetEnabled(false);
  Start(KeepSeaAlive());
}

Routine SeaStart::KeepSeaAlive() {
  // When play has begun the screen is still black, and a script has had its say.
  do co_await NextFrame();
  while (!V_Core::Main_Gameplay || Now::Map());
  if (sendsSquadrons) FitOutNewcomer();
  for (Voyage voyage;;) {
    for (int quarter = 0; quarter < 4; ++quarter) {
      Advice->SetText(sendsSquadrons ? voyage.Advice() : "");
      co_await GameSeconds(0.25f);
      if (Now::Map()) voyage.BeginAnew();
    }
    while (Now::Map()) co_await NextFrame();
    if (sendsSquadrons) voyage.PassSecond();
  }
}

bool SeaStart::Replenish() {
  using enum Tovar::SlotType;
  DischargeWounded();
  bool hasLacked = Restock({Canonballs, Team_Canon, Team_Parus, Team_Abordage});
  if (hasLacked) ConfigPanel::CalculateShipParametrs(true, true);
  return hasLacked;
}

// Between the thumbs; in a fight that place is taken, and it goes above the helm, where no enemy is seen.
void SeaStart::ShowAdvice() const {
  const NEW_UI_aditional& hud = *NEW_UI_aditional::singletne;
  AdviceBoard->SetActive(!Advice->Text().empty() && hud.UI_fight_controll->IsActive());
  Ref<Object> place = Now::Fight() ? AdviceInFight : AdviceAtPeace;
  if (AdviceBoard->Parent() != place) AdviceBoard->SetParent(place, Keep::Local);
}

void SeaStart::OnLate() { ShowAdvice(); }
