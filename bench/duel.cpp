#include <algorithm>
#include <cstdio>
#include <functional>
#include <map>
#include <utility>

#include "bench/sea_fight.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/crew/team_managment_new.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/buoyancy.h"
#include "game/ships/other_captains.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/tactics.h"
#include "game/ships/telegraph.h"
#include "game/tutorial/mates_advice.h"
#include "game/tutorial/mates_words.h"

// The pace of fights: the test captain sails a new profile's ship against the computer's captains, in the
// real game and without a window. All numbers are medians of twenty seeds.
//
//   duel             a first squadron; a weaker, an equal and a stronger enemy; a melee at the islets; a
//                    fight among islands; a first squadron again, for which he only lies there; and what
//                    gives a clumsy captain most trouble
//   duel Xebec melee only these classes, "squadron", "melee", "isles" or "idler"
//   duel squadron200 one of twice the strength, as stories send them
//   duel Galleon+Brig both at once
//   duel like        the strongest single ship with at most 45 % of his hull
//   duel rival2      another captain: the weakest of three is rival0
//
// Whatever follows the word "clumsy" is fought by a captain who has just learned it, and whatever follows
// "heavy" by one who never does; whatever follows a hull that captains own, such as ShipM2, with her, fitted
// out as most have her; whatever follows Cannons03, with these; and whatever follows AmmoK02, with this shot,
// until the mate wants another.

namespace {

constexpr int Seeds = 20;
constexpr int Friend = 0;  // a flag

// ---- what is watched

// One of the two sides.
struct Gunnery {
  float firstVolley = -1;  // in seconds
  int volleys = 0;
  int balls = 0, hits = 0;
  float lowestChance = 100;  // at which a volley was fired, in percent
  // Seconds for which one of its ships had her enemy in range, and in the zone of a broadside. The player's
  // lanes see nothing while he loads, so for him that time is left out.
  float inRange = 0, inZone = 0;
};

struct Fight {
  float seconds = 0;
  Gunnery mine, theirs;
  int balls = 0;
  enum { Sunk, CrewOut, Boarded, Fled, Lost, Undecided } end = Undecided;
  float myHull = 0, mySails = 0, myCrew = 0, theirHull = 0;  // in percent
  int dead = 0, wounded = 0;                                 // of his men
  float mySailors = 0, myGunners = 0;                        // how well they do after it, in percent
  float gunnersLeft = 0;                                     // on their feet, in percent of those he had
  int gold = 0;                                              // that he has taken, or that still floats
  float longestTouch = 0;                                    // of any of the computer's ships, in seconds
  int stuck = 0;                                             // how many touched for more than five
  float longestLull = 0;     // since the first broadside: neither side could fire
  float lastAlone = 0;       // for which the last of several enemies held out, in seconds
  float longestAground = 0;  // of any ship, his too, at less than a walk's pace
  int aground = 0;
};

bool IsHers(const Object& part, const Object& ship) { return &part == &ship || part.IsBelow(ship); }

struct Touch {
  bool isAny = false, isLand = false;
};

// What lies within so much of her hull.
Touch TouchOf(const Ship& ship, float within) {
  Touch touch;
  Vec2 size = ship.Get<Buoyancy>()->size;
  for (float along : {-0.5f, -0.25f, 0.0f, 0.25f, 0.5f}) {
    Vec3 place = ship.Owner().ToWorld(Forward * (along * (size.y - size.x)));
    for (const Ref<Collider>& collider : Physics::InSphere(place, size.x / 2 + within, Physics::RayLayers)) {
      if (collider->IsTrigger() || IsHers(collider->Owner(), ship.Owner())) continue;
      touch.isAny = true;
      touch.isLand |= !collider->Carrier();
    }
  }
  return touch;
}

class Lookout {
 public:
  explicit Lookout(Fight& fight) : fight(fight) {}

  void Watch() {
    canAnyFire = false;
    int enemies = 0;
    for (const Ref<Ship>& ship : Ship::ShipsArray) {
      if (!ship || ship->DEFEATED) continue;
      enemies += ship->IsEnemy();
      Notes& notes = ships[ship->UniqueID];
      if (ship->is_Me || ship->IsEnemy()) WatchGuns(*ship, notes, ship->is_Me ? fight.mine : fight.theirs);
      if (!ship->IsTower) WatchHull(*ship, notes);
    }
    bool hasBegun = fight.mine.volleys + fight.theirs.volleys > 0;
    lull = canAnyFire || !hasBegun ? 0 : lull + FrameTime;
    fight.longestLull = std::max(fight.longestLull, lull);
    mostEnemies = std::max(mostEnemies, enemies);
    if (mostEnemies > 1 && enemies == 1) fight.lastAlone += FrameTime;
  }

 private:
  struct Notes {
    int balls = 0;  // that waited to leave, a frame ago
    float touch = 0, aground = 0;
    bool wasStuck = false, wasAground = false;
  };

  static bool IsLoaded(const Ship& ship, const Broadside& side) {
    return side.AUTO_reload >
           (ship.is_Me ? Ship::PlayersReloadTime() : static_cast<float>(ship.ParamsLink->Base_Reload));
  }

  void NoteVolley(const Ship& ship, Gunnery& guns) const {
    if (guns.volleys++ == 0) guns.firstVolley = fight.seconds;
    const Broadside& side = ship.left.AUTO_reload < ship.right.AUTO_reload ? ship.left : ship.right;
    guns.balls += side.canonBalls.Count();
    guns.hits += side.Hits();
    guns.lowestChance = std::min(guns.lowestChance, side.Zalp_Precission);
  }

  void WatchGuns(const Ship& ship, Notes& notes, Gunnery& guns) {
    int balls = ship.left.Zalp + ship.right.Zalp;
    if (balls > notes.balls) NoteVolley(ship, guns);
    notes.balls = balls;
    for (const Broadside* side : {&ship.left, &ship.right})
      canAnyFire |= IsLoaded(ship, *side) && side->Telegraph_->MyTargets[0];
    float range = ship.left.Telegraph_->Radius;
    if (!ship.NearestEnemyShip || ship.NearestEnemyShip_dst > range * range) return;
    if (ship.is_Me && !IsLoaded(ship, ship.left) && !IsLoaded(ship, ship.right)) return;
    guns.inRange += FrameTime;
    if (ship.left.Telegraph_->MyTargets[0] || ship.right.Telegraph_->MyTargets[0]) guns.inZone += FrameTime;
  }

  void WatchHull(const Ship& ship, Notes& notes) {
    constexpr float handsBreadth = 0.05f, soundings = 0.3f, crawl = 0.05f;
    if (ship.is_AI) {
      notes.touch = TouchOf(ship, handsBreadth).isAny ? notes.touch + FrameTime : 0;
      fight.longestTouch = std::max(fight.longestTouch, notes.touch);
      if (notes.touch > 5 && !std::exchange(notes.wasStuck, true)) ++fight.stuck;
    }
    bool isHeld = ship.Speed < crawl && ship.Ship_TargetSpeed > 0 && TouchOf(ship, soundings).isLand;
    notes.aground = isHeld ? notes.aground + FrameTime : 0;
    fight.longestAground = std::max(fight.longestAground, notes.aground);
    if (notes.aground > 5 && !std::exchange(notes.wasAground, true)) ++fight.aground;
  }

  Fight& fight;
  std::map<int, Notes> ships;
  bool canAnyFire = false;
  float lull = 0;
  int mostEnemies = 0;
};

// ---- one fight

int BallsAboard() {
  return SavesManager::Profile()->GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Canonballs,
                                                             SaveDataProfile::Hold);
}

int Gunners() {
  return SavesManager::Profile()->GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Team_Canon,
                                                             SaveDataProfile::Hold);
}

float Percent(const int_z& points, const int_z& most) {
  return 100 * std::max(static_cast<float>(points.Get()), 0.0f) / static_cast<float>(most.Get());
}

// The enemies' end is that of the strongest of them.
void NoteEnd(Fight& fight) {
  const Ship& mine = *B_Core::MyShip;
  fight.myHull = Percent(mine.case_HP, mine.Max_HP_case);
  fight.mySails = Percent(mine.parus_HP, mine.Max_HP_parus);
  fight.myCrew = Percent(mine.team_HP, mine.Max_HP_team);
  fight.dead -= Team_managment_new::Recount();
  fight.wounded = SavesManager::Profile()->GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Team_wunded,
                                                                      SaveDataProfile::Hold);
  ConfigPanel::CalculateShipParametrs(true, false);
  fight.mySailors = 100 * ConfigPanel::Efective_Parus;
  fight.myGunners = 100 * ConfigPanel::Efective_Case;
  const Ship* enemy = nullptr;
  for (const Ref<Ship>& ship : Ship::ShipsArray)
    if (ship && ship->IsEnemy() && (!enemy || ship->Max_HP_case > enemy->Max_HP_case)) enemy = ship.Get();
  if (enemy) fight.theirHull = Percent(enemy->case_HP, enemy->Max_HP_case);

  if (mine.DEFEATED)
    fight.end = Fight::Lost;
  else if (mine.UnderAbordage)
    fight.end = Fight::Boarded;
  else if (enemy && enemy->DEFEATED)
    fight.end = enemy->case_HP < 1 ? Fight::Sunk : Fight::CrewOut;
  else if (fight.seconds < LongestFight)
    fight.end = Fight::Fled;
}

// What most captains have by the time they own such a hull. A new one has what he begins with.
constexpr struct {
  const char* ship;
  int equipment, rank, men;
} Outfits[] = {{"ShipCutter", 1, 1, 0},    {"ShipPrize", 1, 1, 0},   {"ShipS1", 2, 1, 12},
               {"ShipS3", 2, 2, 6},        {"ShipM1", 3, 2, 10},     {"ShipJunk", 3, 2, 12},
               {"ShipCorvette", 3, 3, 14}, {"ShipRaider", 3, 3, 12}, {"ShipGalleon", 3, 3, 20},
               {"ShipM2", 4, 3, 25},       {"ShipL1", 4, 4, 32},     {"ShipL2", 4, 4, 45},
               {"ShipGaleoDLC", 4, 4, 45}, {"ShipLs1", 4, 4, 45}};

struct Setting {
  std::string ship, cannons, shot;  // none: his first ones
  std::string hand;                 // none: a good one
};

Duellist::Skill SkillOf(const std::string& hand) {
  return hand == "clumsy" ? Duellist::Clumsy : hand == "heavy" ? Duellist::Heavy : Duellist::Skill{};
}

void ComeAboard(const Setting& setting) {
  for (auto [ship, equipment, rank, men] : Outfits) {
    if (setting.ship != ship) continue;
    // Beginners lose fewer men.
    SavesManager::Profile()->tutorialFinished = true;
    SavesManager::Profile()->statistics.kills = 1;
    std::string number = "0" + std::to_string(equipment);
    FitOut({.ship = ship,
            .equipment = {setting.cannons.empty() ? "Cannons" + number : setting.cannons, "Sails" + number,
                          "Hull" + number},
            .rank = rank,
            .men = men});
    return;
  }
  if (!setting.cannons.empty()) Equip(*FindTovar(TowarListLoad::singletone->Tovars, setting.cannons));
  ConfigPanel::CalculateShipParametrs(true, true);
}

void Load(const std::string& shot) {
  constexpr int enough = 4000;
  SaveDataProfile& profile = *SavesManager::Profile();
  int kind = TowarListLoad::singletone->GetTypeByID(shot);
  if (profile.GetTowarCountUNIVERSAL(shot, SaveDataProfile::Hold) == 0)
    profile.AddTovarUNIVERSAL(kind, enough, SaveDataProfile::Hold, false, false);
  NewControlling::singletone->SetAmunition(profile.FindStack(kind, SaveDataProfile::Hold), false);
}

// By the mate, once chain shot has done its work.
bool IsToldToSink() {
  std::string told = World::First<MatesAdvice>()->Advice->Text();
  return !told.empty() && told == MatesWords::Words("mate_round_shot");
}

Fight Play(int seed, const std::function<void()>& sendEnemies, const Setting& setting, bool isIdle) {
  BeginFight(seed, [&] {
    ComeAboard(setting);
    if (!setting.shot.empty()) Load(setting.shot);
    sendEnemies();
  });
  Duellist captain(SkillOf(setting.hand));
  int purse = SavesManager::Profile()->piastresAmount, gunners = Gunners();
  Fight fight{.balls = BallsAboard(), .dead = Team_managment_new::Recount()};
  Lookout lookout(fight);
  fight.seconds = SailFight(captain, isIdle, [&](float seconds) {
    fight.seconds = seconds;
    lookout.Watch();
    if (IsToldToSink()) Load("AmmoB02");
  });
  fight.balls -= BallsAboard();
  NoteEnd(fight);
  fight.gunnersLeft = 100.0f * static_cast<float>(Gunners()) / static_cast<float>(gunners);
  // The last one drops her cargo when she goes down.
  for (int i = 0; i < 60; ++i) Frame();
  fight.gold =
      SavesManager::Profile()->piastresAmount - purse + NewControlling::CalculatePendingAutoCollectPiastres();
  Engine::Reset();
  return fight;
}

// ---- who comes

void Launch(const std::string& id, int flag, Vec2 place) {
  const ShipParams* params = ShipListLoader::Find(id);
  if (!params) throw GameError("no class of ships is called " + id);
  float heading = Tactics::Heading(place, PlaceOf(B_Core::MyShip->Owner())) * RadToDeg +
                  Chance::encounters.Range(-30.0f, 70.0f);
  B_Core::MySelf->InitShipAsPlayer(*params, {.Flag = flag,
                                             .SpounX = place.x,
                                             .SpounY = place.y,
                                             .Angle = heading,
                                             .isAI = true,
                                             .TargetSpped = 0.7f});
}

// Off the bow, as a squadron does.
void SendThem(const std::string& ids) {
  constexpr float apart = 10;
  PutToSea();
  const Ship& mine = *B_Core::MyShip;
  float bearing = mine.Ship_RotationCurr360 + 180 - Chance::encounters.Range(10.0f, 90.0f);
  for (const std::string& id : Split(ids, '+')) {
    Launch(id, Foe, Tactics::Around(PlaceOf(mine.Owner()), 32, bearing * DegToRad));
    bearing -= apart;
  }
}

void SendLike() {
  const ShipParams* like = nullptr;
  for (const ShipParams& params : ShipListLoader::SingletoneEnemy->ShipParams) {
    if (params.ID == "Titanic") break;
    bool isLike =
        params.Base_MaxHP_Case <= B_Core::MyShip->Max_HP_case * 9 / 20 && params.Fraction == Foe % 100;
    if (isLike && (!like || params.Base_MaxHP_Case > like->Base_MaxHP_Case)) like = &params;
  }
  SendThem(like->ID);
}

void SendRival(int place) {
  List<PlayerShipConfig> captains;
  for (const auto& [id, text] : OtherCaptains::Make(3))
    captains.push_back(PlayerShipConfig::CreateFromJson(text));
  std::ranges::sort(captains, {}, &PlayerShipConfig::Max_HP_case);
  PutToSea();
  captains[place].fracIndex = Foe;
  EventShipSpawner::SendPlayersShip(Squadron::LoneFight({.strength = 100, .faction = Foe % 100}),
                                    captains[place]);
}

void SendSquadronToIdler() {
  SendSquadron();
  B_Core::MyShip->Ship_TargetSpeed = B_Core::MyShip->Ship_CurrentSpeed = 0;
}

// Three friends and four foes, who have an islet between them.
void SendMelee() {
  Vec2 islet = PlaceOf(*World::Copy(*Assets::Load<Template>("islet"), Pose{{-9, 0, 17}}));
  float bearing = Chance::encounters.Range(0.0f, 360.0f);
  auto next = [&](float distance) { return Tactics::Around(islet, distance, (bearing += 22) * DegToRad); };
  Vec2 start = next(7);
  B_Core::MyShip->Owner().SetPosition({start.x, 0, start.y});
  for (const char* id : {"Brig", "Xebec", "Brigantine"}) Launch(id, Friend, next(9));
  bearing += 90;
  for (const char* id : {"Corvette", "Brig", "Xebec", "Cutter"}) Launch(id, Foe, next(12));
}

// Three against him and a friend, in the channels between ragged islands.
void SendAmongIsles() {
  constexpr float apart = 14;
  constexpr const char* names[] = {"horseshoe", "islets", "fangs", "hook", "cove", "skerry", "sickle"};
  Ref<Object> isles = Object::Create("Isles");
  Vec2 start = PlaceOf(B_Core::MyShip->Owner()) + Vec2{200, 0};
  for (int column = -2; column <= 1; ++column)
    for (int row = -2; row <= 1; ++row) {
      Vec2 place = start + Vec2{static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f} * apart;
      std::string name = names[Chance::encounters.Range(0, static_cast<int>(std::size(names)))];
      World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-" + name),
                  {{place.x, 0, place.y}, Quat::Yaw(Chance::encounters.Range(0.0f, 360.0f))}, isles);
    }
  B_Core::MyShip->Owner().SetPosition({start.x, 0, start.y});
  Launch("Brig", Friend, start + Vec2{0, apart});
  Launch("Brig", Foe, start + Vec2{apart, 0});
  Launch("Xebec", Foe, start + Vec2{-apart, 0});
  Launch("Cutter", Foe, start + Vec2{0, -apart});
}

// ---- the report

List<Fight> PlayAll(const std::string& enemy, const Setting& setting) {
  const std::function<void()> send =
      enemy == "squadron"             ? std::function([] { SendSquadron(); })
      : enemy == "idler"              ? SendSquadronToIdler
      : enemy == "like"               ? SendLike
      : enemy == "melee"              ? SendMelee
      : enemy == "isles"              ? SendAmongIsles
      : enemy.starts_with("rival")    ? std::function([&] { SendRival(enemy.back() - '0'); })
      : enemy.starts_with("squadron") ? std::function([&] { SendSquadron(std::atoi(enemy.c_str() + 8)); })
                                      : std::function([&] { SendThem(enemy); });
  List<Fight> fights;
  for (int seed = 1; seed <= Seeds; ++seed) fights.push_back(Play(seed, send, setting, enemy == "idler"));
  return fights;
}

template <class Measure>
List<double> Sorted(const List<Fight>& fights, Measure measure) {
  List<double> values;
  for (const Fight& fight : fights) values.push_back(std::invoke(measure, fight));
  std::ranges::sort(values);
  return values;
}

template <class Measure>
double Median(const List<Fight>& fights, Measure measure) {
  List<double> values = Sorted(fights, measure);
  return (values[(values.Count() - 1) / 2] + values[values.Count() / 2]) / 2;
}

// In nine fights of ten it is no more than that.
template <class Measure>
double MostOfNine(const List<Fight>& fights, Measure measure) {
  return Sorted(fights, measure)[fights.Count() * 9 / 10 - 1];
}

void PrintGunnery(const char* whose, const List<Fight>& fights, Gunnery Fight::*side) {
  auto first = [&](const Fight& fight) {
    return (fight.*side).volleys ? (fight.*side).firstVolley : fight.seconds;
  };
  auto rate = [&](const Fight& fight) {
    return 60.0 * (fight.*side).volleys / std::max(fight.seconds - first(fight), 10.0f);
  };
  std::printf("  %s first broadside after %.0f s, then %.1f a minute", whose, Median(fights, first),
              Median(fights, rate));
  std::printf(
      "; of eight balls %.1f hit, and %.0f %% was the least chance; an enemy in range lay in %s for %.0f %% "
      "of the time\n",
      Median(fights,
             [&](const Fight& fight) { return 8.0 * (fight.*side).hits / std::max((fight.*side).balls, 1); }),
      Median(fights, [&](const Fight& fight) { return (fight.*side).lowestChance; }),
      side == &Fight::mine ? "a lane" : "a cone", Median(fights, [&](const Fight& fight) {
        return 100 * (fight.*side).inZone / std::max((fight.*side).inRange, 1.0f);
      }));
}

void Report(const std::string& enemy, const Setting& setting) {
  List<Fight> fights = PlayAll(enemy, setting);
  auto ended = [&](auto end) { return static_cast<int>(std::ranges::count(fights, end, &Fight::end)); };
  std::printf("%s%s%s: over after %.0f s; sunk %d, crew out %d, boarded %d, fled %d, lost %d, undecided %d\n",
              setting.hand.c_str(), setting.hand.empty() ? "" : " captain, ", enemy.c_str(),
              Median(fights, &Fight::seconds), ended(Fight::Sunk), ended(Fight::CrewOut),
              ended(Fight::Boarded), ended(Fight::Fled), ended(Fight::Lost), ended(Fight::Undecided));
  std::printf(
      "  in nine fights of ten: over after %.0f s at most; nobody could fire for %.0f s at most, and the "
      "last of "
      "several enemies held out for %.0f s at most\n",
      MostOfNine(fights, &Fight::seconds), MostOfNine(fights, &Fight::longestLull),
      MostOfNine(fights, &Fight::lastAlone));
  PrintGunnery("his", fights, &Fight::mine);
  PrintGunnery("their", fights, &Fight::theirs);
  std::printf(
      "  he has left: hull %.0f %%, sails %.0f %%, crew %.0f %%; the enemy: hull %.0f %%; he used %.0f "
      "balls, and won %.0f gold\n",
      Median(fights, &Fight::myHull), Median(fights, &Fight::mySails), Median(fights, &Fight::myCrew),
      Median(fights, &Fight::theirHull), Median(fights, &Fight::balls), Median(fights, &Fight::gold));
  std::printf(
      "  men: %.0f dead, %.0f wounded; the others do %.0f %% at the sails, %.0f %% at the guns; of ten "
      "gunners %.0f are on their feet, and in nine fights of ten at least %.0f\n",
      Median(fights, &Fight::dead), Median(fights, &Fight::wounded), Median(fights, &Fight::mySailors),
      Median(fights, &Fight::myGunners), Median(fights, &Fight::gunnersLeft) / 10,
      Sorted(fights, &Fight::gunnersLeft)[fights.Count() / 10] / 10);
  int stuck = 0, aground = 0;
  for (const Fight& fight : fights) {
    stuck += fight.stuck;
    aground += fight.aground;
  }
  std::printf(
      "  ships that touched land or each other for more than 5 s, in all fights: %d (longest %.1f s)\n",
      stuck, std::ranges::max(fights, {}, &Fight::longestTouch).longestTouch);
  std::printf("  ships, his too, that land held for more than 5 s: %d (longest %.1f s)\n", aground,
              std::ranges::max(fights, {}, &Fight::longestAground).longestAground);
}

}  // namespace

int main(int count, char** arguments) {
  List<std::string> enemies(arguments + 1, arguments + count);
  if (enemies.empty())
    enemies = {"squadron", "Brig",     "Corvette", "Galleon", "melee",  "isles",      "idler",
               "clumsy",   "squadron", "Brig",     "isles",   "ShipM2", "squadron200"};
  Setting setting;
  for (const std::string& word : enemies)
    if (word == "clumsy" || word == "heavy")
      setting.hand = word;
    else if (word.starts_with("Ship"))
      setting.ship = word;
    else if (word.starts_with("Cannons"))
      setting.cannons = word;
    else if (word.starts_with("Ammo"))
      setting.shot = word;
    else
      Report(word, setting);
}
