#include "game/events/fights/event_ship_spawner.h"

#include <algorithm>
#include <array>
#include <optional>

#include "engine/app/fresh_start.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/physics/body.h"
#include "engine/physics/query.h"
#include "engine/scene/object.h"
#include "game/control/auto_camera.h"
#include "game/core/chance.h"
#include "game/core/locks.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/journal.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/expected_ship.h"
#include "game/ships/helm_state.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_black_screen.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"

namespace {

// Ships come on a circle around the player, so a bearing in degrees says where.
class Horizon {
 public:
  explicit Horizon(float radius)
      : center(MyShip()->Owner().Position()), radius(radius), ahead(MyShip()->Ship_RotationCurr360 + 180) {
    // Those of another fight, afloat or still waiting: two would lie inside each other.
    for (const Ref<ShipState>& ship : AllShips())
      if (ship && !ship->is_Me) ClaimFor(ship->Owner().Position());
    for (const Arrival& arrival : Events::Singletone->arrivals) ClaimFor(arrival.place);
  }

  float Ahead() const { return ahead; }
  Vec3 PlaceAt(float bearing) const {
    return {center.x + radius * V_math::GRADsin(bearing), 0, center.z + radius * V_math::GRADcos(bearing)};
  }

  // The first bearing from this one on, to port (-1) or to starboard (1), that has open water for `room`
  // degrees to either side. Best is one from which she can sail straight at the player, so that they fight
  // where there is room; after too long a search, land will do. Who was to come from ahead rather comes from
  // the other side than from astern.
  float Claim(float bearing, float side, float room) {
    constexpr int tries = 21;
    constexpr float turn = 7, abeam = 90;
    auto search = [&](auto isFit, float way) {
      float found = bearing;
      for (int i = 0; i < tries && !isFit(found); ++i) found += way * turn;
      return found;
    };
    auto offBow = [&](float found) { return std::fabs(SignedDegrees(found - ahead)); };
    const float most = std::max(offBow(bearing), abeam);
    auto isFree = [&](float found) { return IsFree(found, room); };
    auto isBest = [&](float found) { return isFree(found) && IsOpenWay(found, room); };
    auto isInView = [&](float found) { return offBow(found) <= most && isBest(found); };
    float chosen = bearing;
    for (float way : {side, -side})
      if (!isInView(chosen)) chosen = search(isInView, way);
    for (float way : {side, -side})
      if (!isBest(chosen)) chosen = search(isBest, way);
    if (!isBest(chosen)) chosen = search(isFree, side);
    claimed.push_back(chosen);
    return chosen;
  }

 private:
  void ClaimFor(const Vec3& place) {
    constexpr float near = 3;
    Vec2 way{place.x - center.x, place.z - center.z};
    if (std::fabs(way.Length() - radius) < near) claimed.push_back(std::atan2(way.x, way.y) * RadToDeg);
  }
  // Nobody comes from beyond the chart's frame.
  bool IsOpenWater(float bearing) const {
    const Vec3 place = PlaceAt(bearing), onMap = NewGlobalMap::ToMap(place);
    return onMap == SeaGrid::InFrame(onMap) && !Physics::RayHits({place + Up * 10, -Up}, 12);
  }
  // What floats there will have moved on.
  bool IsClearOfLand(float bearing) const {
    Ray way{center, (PlaceAt(bearing) - center).Normalized()};
    Physics::Hit hit = Physics::CastRay(way, radius, Physics::RayLayers, MyShip()->Owner());
    return !hit || hit.object->Get<Body>();
  }
  bool IsOpenWay(float bearing, float room) const {
    return IsClearOfLand(bearing) && IsClearOfLand(bearing - room) && IsClearOfLand(bearing + room);
  }
  // No ray finds the ships that still wait in the queue.
  bool IsFree(float bearing, float room) const {
    constexpr float berth = 4.5f;
    auto isTooNear = [&](float other) { return std::fabs(SignedDegrees(bearing - other)) < berth; };
    return std::ranges::none_of(claimed, isTooNear) && IsOpenWater(bearing) && IsOpenWater(bearing - room) &&
           IsOpenWater(bearing + room);
  }

  Vec3 center;
  float radius, ahead;
  List<float> claimed;
};

// How a group sails up, in degrees.
struct Formation {
  explicit Formation(int mostOffBow) : offBow(static_cast<float>(Chance::encounters.Range(10, mostOffBow))) {}

  float offBow;
  float offCourse = static_cast<float>(Chance::encounters.Range(-30, 70));  // from straight at the player

  float OffBow(int place) const { return offBow + 5 * static_cast<float>(place); }
};

Squadron::Pool PoolOfThisSea() {
  bool isNewWorld = SavesManager::Profile()->map.currentMapNumber == static_cast<int>(MapTypes::NewWorld);
  return isNewWorld ? Squadron::Pool::NewWorld : Squadron::Pool::Ordinary;
}

// The class of the ship that led the last enemies.
std::string lastMet;
const FreshStart freshMeetings([] { lastMet.clear(); });

// Two of them never sail at once.
bool IsSecondGrimReaper(const ShipParams& params) {
  constexpr int hull = 13;
  return params.ID == "Grim_Reaper" && std::ranges::any_of(AllShips(), [](const Ref<ShipState>& ship) {
           return ship && !ship->is_Me && ship->hullNumber() == hull;
         });
}

Ref<Ship> Launch(const Arrival& arrival) {
  ShipLaunch launch{.Flag = arrival.flag,
                    .Frac = arrival.initialFlag,
                    .SpounX = arrival.place.x,
                    .SpounY = arrival.place.z,
                    .Angle = arrival.heading,
                    .isAI = true,
                    .TargetSpped = arrival.params->Base_Speed > 0 ? 0.7f : 0,
                    .isqwest = arrival.isOfQuest,
                    .isQwestChangeTeam = arrival.isHostile,
                    .Loot_Index = arrival.loot};
  Ref<Ship> ship = B_Core::MySelf->InitShipAsPlayer(*arrival.params, launch);
  if (!ship) return {};
  ShipState& state = *StateOf(ship);
  state.InitedFromHere = arrival.sender;
  state.isDisabledRepair = arrival.withholdsRepair;
  state.isDisabledRecruitment = arrival.withholdsRecruits;
  return ship;
}

// What is wrong with a step; empty when it makes a fight.
std::string FaultOf(const NewEvent& event, int index) {
  if (!B_Core::MyShip) return "B_Core.MyShip == null; ";
  if (index >= event.SCR.Count()) return "localEVE.SCR.Count <= localEx; ";
  const CMD& step = event.SCR[index];
  if (step.param_int.Count() < Squadron::Terms::IntegersOfStep)
    return "localEVE.SCR[localEx].param_int.Count < 5; ";
  int ships = step.param_ship.Count(), loots = step.param_loot.Count(), sides = step.param_int_extra1.Count();
  if (ships >= sides && loots >= sides) return {};
  return "localEVE.SCR[localEx].param_ship.Count: " + ToText(ships) +
         "\nlocalEVE.SCR[localEx].param_loot.Count: " + ToText(loots) +
         "\nlocalEVE.SCR[localEx].param_int_extra1.Count: " + ToText(sides) + "\n";
}

constexpr float RoomToFight = 20;  // before his bow

// Only behind a black screen, where nobody sees her turn.
void HeadFor(float heading) {
  NewGlobalMap::TurnShip(heading);
  Auto_camera::LookAhead();
}

void HeadForOpenWater() {
  HeadFor(MyShip()->Ship_RotationCurr360 + CourseToOpenWater(*MyShip(), RoomToFight));
}

// Whoever has chosen a fight begins it with his bow and his eye towards them: a little to the side, if there
// is room, so that a broadside soon bears.
void HeadForEnemy(float bearing) {
  const ShipState& ship = *MyShip();
  float way = SignedDegrees(bearing + 180 - ship.Ship_RotationCurr360);
  for (float offBow : {35.0f, 0.0f}) {
    float turn = way - Clamp(way, -offBow, offBow);
    if (WaterToward(ship, turn, RoomToFight) >= RoomToFight) return HeadFor(ship.Ship_RotationCurr360 + turn);
  }
}

void SetFullSail() {
  MyShip()->Ship_CurrentSpeed = 0.6f;
  MyShip()->Ship_TargetSpeed = 1;
}

}  // namespace

// The ships of one fight on their way onto the sea.
class EventShipSpawner::Approach {
 public:
  Approach(std::shared_ptr<NewEvent> event, bool isFromMap, int mostOffBow)
      : event(std::move(event)), isFromMap(isFromMap), mostOffBow(mostOffBow), horizon(isFromMap ? 23 : 32) {}

  void SendMustered(const CMD& step, const Enemies& offered);
  void SendListed(const CMD& step);
  void SendWave(const WaterFightTasks& wave);
  // Where she comes from, if any does.
  std::optional<float> FirstEnemy() const { return firstEnemy; }

 private:
  // Off the course straight at the player by so much, if he comes from the map.
  void Send(Arrival arrival, float bearing, float offCourse);
  void LaunchInSight(Arrival arrival) const;

  std::shared_ptr<NewEvent> event;
  bool isFromMap, isMustered = false;  // else the script has listed them
  int mostOffBow;
  Horizon horizon;
  std::optional<float> firstEnemy;
};

// The first faction comes from port, the second from starboard.
void EventShipSpawner::Approach::SendMustered(const CMD& step, const Enemies& offered) {
  using namespace Squadron;
  constexpr float room = 13;
  isMustered = true;
  float side = -1;
  bool isSought = isFromMap || !step.param_flo.empty();
  const List<Group> groups = DrawGroups(step, isSought ? Meeting::Sought : Meeting::ByChance);
  for (const Group& group : groups) {
    Formation formation(mostOffBow);
    List<Member> ships;
    if (groups.Count() == 1)
      for (const ShipParams* one : offered) ships.push_back({one, ships.Count()});
    if (ships.empty())
      ships = Muster(ShipListLoader::SingletoneEnemy->ShipParams, group, DrawPools(PoolOfThisSea()));
    for (auto [params, place] : ships)
      Send({.params = params, .flag = group.flag, .initialFlag = group.initialFlag, .loot = CargoOf(step)},
           horizon.Claim(horizon.Ahead() + side * formation.OffBow(place), side, room), formation.offCourse);
    side = -side;
  }
}

// Each is placed from the one before: a friend to port of it, an enemy to starboard.
void EventShipSpawner::Approach::SendListed(const CMD& step) {
  constexpr float room = 8;
  Formation formation(mostOffBow);
  float bearing = horizon.Ahead();
  int friends = 0, enemies = 0;
  for (int i = 0; i < step.param_int_extra1.Count(); ++i) {
    const ShipParams* params = ListedShip(*event, step, i);
    if (!params) continue;
    int kind = step.param_int_extra1[i];
    float side = kind == 0 ? -1 : 1;
    bearing = horizon.Claim(bearing + side * formation.OffBow(kind == 0 ? friends++ : enemies++), side, room);
    int flag = params->Fraction + (kind == 1 || kind == 2 ? 100 * kind : 0);
    bool hasRewards = i < step.param_reward_repair.Count() && i < step.param_reward_recruitment.Count();
    Send({.params = params,
          .flag = flag,
          .initialFlag = flag,
          .loot = step.param_loot[i],
          .withholdsRepair = hasRewards && step.param_reward_repair[i],
          .withholdsRecruits = hasRewards && step.param_reward_recruitment[i]},
         bearing, formation.offCourse);
  }
}

void EventShipSpawner::Approach::SendWave(const WaterFightTasks& wave) {
  constexpr float room = 8, apart = 12, offCourse = 20;
  int count = wave.paramInt[0];
  bool areFriends = wave.paramBool[0], areAstern = wave.paramBool[1];
  int flag = wave.shipParams->Fraction + (areFriends ? 0 : 100);
  float bearing = horizon.Ahead() + (areAstern ? 180 : 0) - apart * static_cast<float>(count - 1) / 2;
  for (int i = 0; i < count; ++i, bearing += apart) {
    bearing = horizon.Claim(bearing, 1, room);
    Send({.params = wave.shipParams, .flag = flag, .initialFlag = flag}, bearing, offCourse);
  }
}

// Those that he meets at sea wait for the helm. One for whom there is no room stays at home.
void EventShipSpawner::Approach::Send(Arrival arrival, float bearing, float offCourse) {
  constexpr float usualOffCourse = 20;
  constexpr int hostile = 100;  // and above
  if (!firstEnemy && arrival.flag >= hostile) {
    firstEnemy = bearing;
    lastMet = arrival.params->NameLang;
  }
  arrival.place = horizon.PlaceAt(bearing);
  arrival.heading = bearing + (isFromMap ? offCourse : usualOffCourse);
  arrival.isOfQuest = event->HAVE_QWEST || event->IS_LEGEND;
  arrival.isHostile = isMustered && !isFromMap;
  arrival.sender = event;
  if (isFromMap) return LaunchInSight(std::move(arrival));
  List<Arrival>& arrivals = Events::Singletone->arrivals;
  if (arrivals.Count() == Events::MostArrivals) return;
  ExpectShip(*arrival.params);
  arrivals.push_back(std::move(arrival));
}

void EventShipSpawner::Approach::LaunchInSight(Arrival arrival) const {
  std::shared_ptr<const ShipParams> weakened;
  if (isMustered && IsBeginner()) {
    weakened = std::make_shared<const ShipParams>(DecreaseShipParams(*arrival.params));
    arrival.params = weakened.get();
  }
  Ref<Ship> ship = Launch(arrival);
  if (!ship) return;
  StateOf(ship)->ownParams = weakened;
  // The enemy is seen, and not yet near enough for a fight.
  HelmState::EnemyInVISION = ship;
  if (Now::Journal()) Journal::singletone->Close_Journal();
}

void EventShipSpawner::LetNextCome() {
  List<Arrival>& arrivals = Events::Singletone->arrivals;
  if (arrivals.empty()) return;
  const Arrival next = std::move(arrivals.back());
  arrivals.pop_back();
  bool isLocked = Now::Tournament() || locks.isDisabledEnemyShipSpawning;
  if (!isLocked && !IsSecondGrimReaper(*next.params)) Launch(next);
}

void EventShipSpawner::SpawnEnemyShip(const std::shared_ptr<NewEvent>& localEVE, int localEx,
                                      bool MapOpenedPass, int mostOffBow, const Enemies& offered) {
  if (Events::InTown) return;
  if (std::string fault = FaultOf(*localEVE, localEx); !fault.empty())
    return EngineLog::Error(fault + "localEVE.name: " + localEVE->NAME);
  Events::FightBarEventCurrent = localEVE;
  bool isUnseen = MapOpenedPass || V_blackScreen::WasShown;
  if (isUnseen) {
    HeadForOpenWater();
    SetFullSail();
  }
  if (Now::Tournament()) return;
  Events::RequestEscape = 1;
  FightCounters::Forget(*localEVE);

  const CMD& step = localEVE->SCR[localEx];
  Approach approach(localEVE, MapOpenedPass, mostOffBow);
  step.param_int_extra1.empty() ? approach.SendMustered(step, offered) : approach.SendListed(step);
  if (isUnseen && approach.FirstEnemy()) HeadForEnemy(*approach.FirstEnemy());
}

void EventShipSpawner::SetSail() {
  if (MyShip()->Ship_TargetSpeed == 0) MyShip()->Ship_TargetSpeed = 1;
}

void EventShipSpawner::SendWave(const std::shared_ptr<NewEvent>& event, const WaterFightTasks& wave) {
  const std::string& shipClass = wave.shipParams->ID;
  if (SeaMonsters::IsMonster(shipClass)) return SendBeasts(event, shipClass, wave.paramInt[0]);
  Approach(event, true, 0).SendWave(wave);
}

Ref<ShipState> EventShipSpawner::SendPlayersShip(const std::shared_ptr<NewEvent>& event,
                                                 const PlayerShipConfig& config) {
  constexpr float distance = 32, room = 13, mostOffBow = 60;
  const bool isUnseen = V_blackScreen::WasShown;
  if (isUnseen) {
    HeadForOpenWater();
    SetFullSail();
  }
  Horizon horizon(distance);
  float bearing = horizon.Claim(horizon.Ahead() + Chance::encounters.Range(-mostOffBow, mostOffBow), 1, room);
  Vec3 place = horizon.PlaceAt(bearing);
  Ref<Ship> ship = B_Core::MySelf->SpawnPlayerShipFromConfig(&config, event, place.x, place.z, true, bearing);
  if (!ship) return {};
  if (isUnseen) HeadForEnemy(bearing);
  HelmState::EnemyInVISION = ship;
  Events::FightBarEventCurrent = event;
  Events::RequestEscape = 1;
  FightCounters::Forget(*event);
  return StateOf(ship);
}

void EventShipSpawner::SendBeasts(const std::shared_ptr<NewEvent>& event, std::string_view classId,
                                  int count) {
  constexpr float distance = 8, offBow = 20, room = 25, apart = 65;
  Horizon horizon(distance);
  float bearing = horizon.Ahead() + offBow;
  for (int i = 0; i < count; ++i, bearing += apart) {
    bearing = horizon.Claim(bearing, 1, room);
    if (Ref<Ship> host = SeaMonsters::Spawn(classId, horizon.PlaceAt(bearing)))
      StateOf(host)->InitedFromHere = event;
  }
}

ShipParams EventShipSpawner::DecreaseShipParams(const ShipParams& params) {
  ShipParams weak = params.Copy();
  for (int* number : {&weak._PrecissionOnUs, &weak.Base_Speed, &weak.Base_Shoot_count, &weak.Base_Precission,
                      &weak.Base_MaxHP_Case, &weak.Base_MaxHP_Team})
    *number = Truncate(std::floor(static_cast<float>(*number) * 0.7f));
  return weak;
}

List<Squadron::Group> EventShipSpawner::GroupsFor(const CMD& step, Squadron::Meeting meeting, float share) {
  const ShipState& mine = *MyShip();
  Squadron::Player player{.faction = mine.FracIndex,
                          .hull = mine.case_HP,
                          .maxHull = mine.Max_HP_case,
                          .difficulty = SavesManager::Instance->Settings().difficulty};
  return Squadron::GroupsOf(Squadron::Terms::Of(step), meeting, player, share);
}

// Whoever has just fought one class meets another, where their purse leaves that open; and nobody sells him
// his own ship, to have her taken as a prize at the next corner.
List<Squadron::Group> EventShipSpawner::DrawGroups(const CMD& step, Squadron::Meeting meeting) {
  const Squadron::Pool pool = PoolOfThisSea();
  auto isKnown = [&](const List<Squadron::Group>& groups) {
    const Enemies enemies = EnemiesOf(step, groups, {{pool}});
    if (enemies.empty()) return 0;
    const bool isHis = MyShip() && enemies[0]->hullIndex() == MyShip()->hullIndex();
    return 2 * (enemies[0]->NameLang == lastMet) + isHis;
  };
  std::array<List<Squadron::Group>, 3> choice;
  std::ranges::transform(std::array{Squadron::DrawShare(), Squadron::LeastShare, Squadron::MostShare},
                         choice.begin(), [&](float share) { return GroupsFor(step, meeting, share); });
  return *std::ranges::min_element(choice, {}, isKnown);
}

// Named ones, or a whole squadron. Those who fight on the captain's side are none of them.
EventShipSpawner::Enemies EventShipSpawner::EnemiesOf(const CMD& fight, const List<Squadron::Group>& groups,
                                                      const Squadron::Pools& pools) {
  Enemies enemies;
  for (int i = 0; i < fight.param_int_extra1.Count(); ++i)
    if (fight.param_int_extra1[i] > 0 && fight.param_ship[i]) enemies.push_back(fight.param_ship[i]);
  if (!fight.param_int_extra1.empty()) return enemies;
  for (const Squadron::Group& group : groups)
    if (!group.IsAlly())
      for (const Squadron::Member& one : Muster(ShipListLoader::SingletoneEnemy->ShipParams, group, pools))
        enemies.push_back(one.params);
  return enemies;
}

// They are of those whom he would meet himself, or his crew would bring home more than he.
EventShipSpawner::Enemies EventShipSpawner::DrawForCrew(const CMD& fight) {
  return EnemiesOf(fight, DrawGroups(fight, Squadron::Meeting::LeftToCrew),
                   Squadron::DrawPools(PoolOfThisSea()));
}

EventShipSpawner::Enemies EventShipSpawner::ForecastOfEnemies(const CMD& fight) {
  if (fight.type != CommandTypes::Fight) return {};
  Squadron::Pool pool = PoolOfThisSea();
  return EnemiesOf(fight, GroupsFor(fight, Squadron::Meeting::Sought, Squadron::MostShare), {{pool, pool}});
}

bool EventShipSpawner::IsBeginner() {
  constexpr float halfAnHour = 1800;
  return SavesManager::Profile()->analitics.mainGameplayTime < halfAnHour;
}

const Loot* EventShipSpawner::CargoOf(const CMD& step) {
  return step.param_loot.empty() ? nullptr : step.param_loot[0];
}

const ShipParams* EventShipSpawner::ListedShip(const NewEvent& event, const CMD& step, int index) {
  if (!step.param_ship[index])
    EngineLog::Error("Ship " + ToText(index) +
                     " of the fight is of no known class; localEVE.name: " + event.NAME);
  return step.param_ship[index];
}
