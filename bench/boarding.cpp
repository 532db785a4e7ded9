#include <algorithm>
#include <cmath>
#include <cstdio>
#include <string>
#include <utility>
#include <vector>

#include "bench/best.h"
#include "bench/drawn.h"
#include "engine/picture/camera.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/chance.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/onfoot/boarding_crews.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/gangway.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/skeleton.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ui/introductions.h"
#include "game/world/new_global_map.h"

// Boardings, in the real game and without a window.
//
//   boarding             all that follows
//   boarding pairs 5     each hull against each other one, five times: how long it takes, and who wins
//   boarding newcomer 50 Brig
//                        the first ship with her six boarders, led by a captain who stands idle, by one who
//                        never blocks, by one who blocks every second blow, and by one who blocks them all;
//                        or only against this class
//   boarding crossfire 50
//                        the same against brigs, while nobody fires at the two ships, and while a volley of
//                        nine balls falls on the first one's deck every ten seconds
//   boarding weary 20    as many men on both sides, and his more and more weary
//   boarding ring        with each hull into the ring beside a prize, from all sides: by a tap on it, and by
//                        somebody who steers there under full sail
//   boarding helm 40     by a clumsy captain under full sail into the ring of an enemy whose sails have just
//                        gone in the midst of a fight: how long it takes from then on
//   boarding past 20     the same by somebody who looks for no ring, and only comes alongside
//   boarding view 20     four foes around a captain without men: how far the view turns, and how often the
//                        next one is outside the picture
//   boarding cost        what two three-deckers with all their men take of a frame
//   boarding look        how long its picture takes, seen from behind the captain

namespace {

constexpr int Hulls = 14;
constexpr float Longest = 180;  // seconds

struct Boarding {
  bool isFeared = false;  // the mate would have warned him
  bool isWon = false, isDecided = false;
  float seconds = 0;
  int fallen = 0;  // of his men
  bool hasCaptainFallen = false;
};

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

const Tovar& ShipOfHull(int hull) {
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (goods._Type == Tovar::SlotType::SHIP && goods._UnvrsalSysIndex == hull) return goods;
  throw GameError("no captain can own hull " + std::to_string(hull));
}

void TakeHelmOf(int hull) {
  const Tovar& ship = ShipOfHull(hull);
  Profile().AddTovarUNIVERSAL(ship._SysIndex, 1, SaveDataProfile::Hold, false, false);
  for (EquipSlot_new& slot : World::All<EquipSlot_new>(Among::All))
    if (slot.EquipType == Tovar::SlotType::SHIP)
      Profile().allSlotsEqIndx[slot.Auto_InedxNumber] =
          Profile().FindStack(ship._SysIndex, SaveDataProfile::Hold);
  ConfigPanel::CalculateShipParametrs(true, true);
}

// As many of each rank as the enemy has.
void HireBoarders() {
  for (int rank = 1; rank <= 5; ++rank)
    Profile().AddTovarUNIVERSAL(TowarListLoad::TeamRank(Tovar::SlotType::Team_Abordage, rank)->_SysIndex, 3,
                                SaveDataProfile::Hold, false, false);
  ConfigPanel::CalculateShipParametrs(true, true);
}

void Begin(int seed) {
  Random::Seed(static_cast<uint64_t>(seed));
  Scenes::Open("Game");
  EventShipSpawner::sendsSquadrons = false;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
  for (int i = 0; i < 30; ++i) Frame();
}

ShipLaunch BesideMe() {
  Vec3 me = B_Core::MyShip->Owner().Position();
  return {.Flag = 105, .SpounX = me.x + 1, .SpounY = me.z, .isAI = true};
}

void Grapple(Ref<Ship> enemy) {
  for (int i = 0; i < 3; ++i) Frame();
  Ship& mine = *B_Core::MyShip;
  mine.UnderAbordage = enemy;
  enemy->UnderAbordage = enemy->lastHitedBy = mine;
  Explore::InitBoarding();
}

// The captain, as somebody plays him who never turns the view: one thumb on the stick, the other on the
// buttons.
class Player {
 public:
  static constexpr float Idle = -1;
  explicit Player(float blocks) : blocks(blocks) {}

  void Play() {
    HeroOrders::PimpaOffset = {};
    HeroOrders::UIBTN_SignalBlock = false;
    Ref<Skeleton> foe = NearestFoe();
    if (blocks == Idle || !foe || !Hero::IsFighting()) return;
    if (SeesBlowComing()) {
      HeroOrders::UIBTN_SignalBlock = true;
    } else if (Away(*foe) > reach) {
      PushTowards(Gangway::NextStep(Here(), foe->Owner().Position()));
    } else {
      HeroOrders::UIBTN_SignalAttakc = true;
    }
  }

  static Vec3 Here() { return Hero::figure->Position(); }
  static float Away(const Skeleton& unit) { return (unit.Owner().Position() - Here()).Length(); }

  static Ref<Skeleton> NearestFoe() {
    Ref<Skeleton> nearest;
    for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
      if (unit && !unit->Allay && unit->IsAlive() && (!nearest || Away(*unit) < Away(*nearest)))
        nearest = unit;
    return nearest;
  }

 private:
  static constexpr float reach = 0.06f;

  // He makes up his mind once for each blow, as soon as he has had the time to notice it.
  bool SeesBlowComing() {
    constexpr float noticed = 1.25f;
    bool isComing = std::ranges::any_of(Explore::AllEnemOrAllay, [](const Ref<Skeleton>& unit) {
      return unit && !unit->Allay && unit->IsAlive() && unit->NearestTargArg == Hero::figure &&
             unit->Attack > noticed && Away(*unit) < 0.09f;
    });
    if (isComing && !wasComing) willBlock = Chance::show.Range(0.0f, 1.0f) < blocks;
    wasComing = isComing;
    return isComing && willBlock;
  }

  static void PushTowards(const Vec3& place) {
    Vec3 way = place - Here();
    float aside = (std::atan2(way.x, way.z) * RadToDeg - CaptainOnFoot::Singletone->Rot) * DegToRad;
    HeroOrders::PimpaOffset = Vec2{std::sin(aside), std::cos(aside)} * HeroOrders::StickReach;
  }

  float blocks;  // so many of the blows that he sees coming
  bool wasComing = false, willBlock = false;
};

// A third ship's volley, of which some balls fall short.
void FireAtDeck() {
  constexpr int guns = 9, hits = 6;
  const Ship& mine = *B_Core::MyShip;
  for (int gun = 0; gun < guns; ++gun)
    if (Chance::gunnery.Range(0, guns) < hits)
      Explore::WarnFighters(mine.AnyPlaceOf(mine.CrewSpounPoints)->Position());
}

Boarding Watch(float blocks = 0.5f, bool isUnderFire = false) {
  Boarding fight{.isFeared = BoardingCrews::WouldBeat(*B_Core::MyShip, *B_Core::MyShip->UnderAbordage)};
  Player player(blocks);
  int men = 0, frame = 0;
  for (const Ref<Skeleton>& man : Explore::AllEnemOrAllay) men += man->Allay;
  for (; fight.seconds < Longest && !Explore::BoardingFinished; fight.seconds += 1 / 60.0f) {
    player.Play();
    constexpr int reload = 600;  // frames
    if (isUnderFire && ++frame % reload == reload / 2) FireAtDeck();
    Frame();
  }
  fight.isDecided = Explore::BoardingFinished;
  fight.isWon = Explore::theirs.men == 0;
  fight.hasCaptainFallen = !Hero::IsFighting();
  for (const Ref<Skeleton>& man : Explore::AllEnemOrAllay) men -= man && man->IsAlive() && man->Allay;
  fight.fallen = men;
  return fight;
}

// ---- what is asked of it

struct Tally {
  int fights = 0, feared = 0, won = 0, undecided = 0, fallen = 0, captains = 0;
  float longest = 0, seconds = 0;

  void Add(const Boarding& fight) {
    ++fights;
    feared += fight.isFeared;
    won += fight.isWon;
    undecided += !fight.isDecided;
    fallen += fight.fallen;
    captains += fight.hasCaptainFallen;
    seconds += fight.seconds;
    longest = std::max(longest, fight.seconds);
  }
  void Print(const char* what) const {
    float count = static_cast<float>(fights);
    std::printf(
        "%-28s feared %3.0f %%, won %3.0f %%, %3.0f s on average, %3.0f s at most, %4.1f men fallen, the "
        "captain in %3.0f "
        "%%%s\n",
        what, 100 * static_cast<float>(feared) / count, 100 * static_cast<float>(won) / count,
        seconds / count, longest, static_cast<float>(fallen) / count,
        100 * static_cast<float>(captains) / count, undecided > 0 ? ", SOME NEVER DECIDED" : "");
    std::fflush(stdout);
  }
};

void BoardEachOther(int rounds) {
  Tally all;
  for (int mine = 0; mine < Hulls; ++mine) {
    Tally tally;
    for (int theirs = 0; theirs < Hulls; ++theirs)
      for (int round = 0; round < rounds; ++round) {
        Begin(1 + round);
        TakeHelmOf(mine);
        HireBoarders();
        B_Core::MySelf->InitShipAsPlayer(theirs, BesideMe());
        Grapple(B_Core::LastSpounedShip);
        Boarding fight = Watch();
        if (!fight.isDecided)
          std::printf("  undecided: hull %d against %d, seed %d\n", mine, theirs, 1 + round);
        tally.Add(fight);
        all.Add(fight);
        Engine::Reset();
      }
    tally.Print(("hull " + std::to_string(mine)).c_str());
  }
  all.Print("all pairs");
}

void BoardAsNewcomer(int rounds, const std::vector<std::string>& classes) {
  for (const std::string& id : classes)
    for (float crewLeft : {1.0f, 0.5f})
      for (float blocks : {Player::Idle, 0.0f, 0.5f, 1.0f}) {
        Tally tally;
        for (int seed = 1; seed <= rounds; ++seed) {
          Begin(seed);
          Ref<Ship> enemy = B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find(id), BesideMe());
          for (int i = 0; i < 3; ++i) Frame();
          enemy->team_HP = RoundEven(static_cast<float>(enemy->Max_HP_team) * crewLeft);
          Grapple(enemy);
          Boarding fight = Watch(blocks);
          if (!fight.isDecided) std::printf("  undecided: %s, seed %d\n", id.c_str(), seed);
          tally.Add(fight);
          Engine::Reset();
        }
        std::string crew = crewLeft < 1 ? ", half a crew" : "", style = blocks == Player::Idle ? ", idle"
                                                                        : blocks < 0.5f        ? ", strikes"
                                                                        : blocks < 1           ? ", blocks"
                                                                                     : ", blocks all";
        tally.Print((id + crew + style).c_str());
      }
}

// As many on either side, and so much of his crew's points left.
void BoardWeary(int rounds) {
  for (int hull : {2, 9})
    for (float crewLeft : {1.0f, 0.7f, 0.45f, 0.2f})
      for (float blocks : {0.1f, 0.5f}) {
        Tally tally;
        for (int seed = 1; seed <= rounds; ++seed) {
          Begin(seed);
          TakeHelmOf(hull);
          HireBoarders();
          B_Core::MySelf->InitShipAsPlayer(hull, BesideMe());
          Ship& mine = *B_Core::MyShip;
          mine.team_HP = RoundEven(static_cast<float>(mine.Max_HP_team) * crewLeft);
          Grapple(B_Core::LastSpounedShip);
          tally.Add(Watch(blocks));
          Engine::Reset();
        }
        tally.Print(("hull " + std::to_string(hull) + ", " + std::to_string(RoundEven(100 * crewLeft)) +
                     " % left" + (blocks < 0.5f ? ", strikes" : ""))
                        .c_str());
      }
}

void BoardUnderFire(int rounds) {
  for (bool isUnderFire : {false, true}) {
    Tally tally;
    for (int seed = 1; seed <= rounds; ++seed) {
      Begin(seed);
      Ref<Ship> enemy = B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find("Brig"), BesideMe());
      Grapple(enemy);
      tally.Add(Watch(0.5f, isUnderFire));
      Engine::Reset();
    }
    tally.Print(isUnderFire ? "under fire" : "undisturbed");
  }
}

// As newcomers play: he pushes the stick ahead until somebody is near, or all the while, and strikes. Whoever
// has been hit a few times comes back on another side.
void LookAtFourFoes(int rounds) {
  constexpr size_t foes = 4;
  constexpr float near = 0.25f, reach = 0.08f, hale = 10000, beaten = 100, away = 0.15f, chest = 0.03f,
                  farSway = 60;
  constexpr int second = 60, length = 60 * second, window = 3 * second;
  for (bool pushesOn : {false, true}) {
    float turned = 0;
    int frames = 0, unseen = 0, windows = 0, swayed = 0;
    for (int seed = 1; seed <= rounds; ++seed) {
      Begin(seed);
      Grapple(B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find("Brig"), BesideMe()));
      List<Ref<Skeleton>> men;
      for (const Ref<Skeleton>& man : Explore::AllEnemOrAllay)
        if (man->Allay || men.size() == foes)
          World::DestroyNow(Ref<Object>(man->Owner()));
        else
          men.push_back(man);
      Explore::AllEnemOrAllay = men;
      for (const Ref<Skeleton>& man : men) man->HP = hale;
      float before = ShoulderView::singleton->Yaw(), way = 0, least = 0, most = 0;
      for (int frame = 0; frame < length; ++frame) {
        Hero::health = Hero::Hale;
        for (const Ref<Skeleton>& man : men)
          if (man->HP < hale - beaten) {
            man->HP = hale;
            const Vec3 side = Quat::Yaw(Chance::show.Range(0.0f, 360.0f)) * Forward * away;
            man->Owner().SetPosition(Explore::CharacterMovementOnShip(Player::Here() + side, 0));
          }
        const Ref<Skeleton> next = Player::NearestFoe();
        const bool isNear = Player::Away(*next) < reach;
        HeroOrders::PimpaOffset = {0, isNear && !pushesOn ? 0 : HeroOrders::StickReach};
        HeroOrders::UIBTN_SignalAttakc = isNear;
        Frame();
        const float yaw = ShoulderView::singleton->Yaw(),
                    step = SignedDegrees(yaw - std::exchange(before, yaw));
        if (Player::Away(*next) > near) continue;
        unseen += !Camera::Main()->HasInView(next->Owner().Position() + Up * chest, 0);
        turned += std::abs(step);
        way += step;
        least = std::min(least, way);
        most = std::max(most, way);
        if (++frames % window != 0) continue;
        ++windows;
        swayed += most - least > farSway;
        way = least = most = 0;
      }
      Engine::Reset();
    }
    const float all = static_cast<float>(frames);
    std::printf(
        "%s: the view turns by %.1f degrees a second, by more than %.0f within three in %.1f %% of the time, "
        "and the next foe is outside the picture for %.1f %%\n",
        pushesOn ? "pushes on" : "stands and strikes", turned * second / all, farSway,
        100 * static_cast<float>(swayed) / static_cast<float>(windows),
        100 * static_cast<float>(unseen) / all);
  }
}

// ---- into the ring

Ref<Ship> LayPrize(float bearing) {
  constexpr float away = 6;
  Vec3 place = B_Core::MyShip->Owner().ToWorld(Quat::Yaw(bearing) * -Forward * away);
  ShipLaunch launch{.Flag = 105, .SpounX = place.x, .SpounY = place.z, .Angle = bearing * 3, .isAI = true};
  Ref<Ship> prize = B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find("Brig"), launch);
  Frame();
  prize->hasCaptain = false;
  prize->parus_HP = 0;
  prize->RefreshDebuffs();
  return prize;
}

// A key for each side, and no hand for the sails.
void SteerToward(const Vec3& ring) {
  constexpr float rough = 0.25f;
  Vec3 way = B_Core::MyShip->Owner().ToLocal(ring);
  bool isAhead = way.z < 0;
  NewControlling::Pressed_Left = way.x > (isAhead ? -way.z * rough : 0);
  NewControlling::Pressed_Right = !NewControlling::Pressed_Left && way.x < (isAhead ? way.z * rough : 0);
}

float SecondsToRing(int hull, float bearing, bool byTap) {
  Begin(1);
  TakeHelmOf(hull);
  Ship::isDisabledEnemyFiring = true;
  NewControlling::singletone->OrderSails(100);
  for (int i = 0; i < 240; ++i) Frame();
  Ref<Ship> prize = LayPrize(bearing);
  float seconds = 0;
  for (; seconds < Longest && !B_Core::MyShip->UnderAbordage; seconds += 1 / 60.0f) {
    Ref<Object> ring = BoardingRing::Of(*prize);
    if (ring && !byTap) SteerToward(ring->Position());
    if (ring && byTap && !NewControlling::PointTarget) {
      NewControlling::PointTarget = true;
      HelmState::BoundFor = ring;
      NewControlling::Patch = {ring->Position().x, -ring->Position().z};
    }
    Frame();
  }
  NewControlling::Pressed_Left = NewControlling::Pressed_Right = false;
  Engine::Reset();
  return seconds;
}

void SailIntoRings() {
  for (bool byTap : {true, false})
    for (int hull = 0; hull < Hulls; ++hull) {
      std::printf("hull %2d %s:", hull, byTap ? "by a tap  " : "by the helm");
      for (float bearing : {0.0f, 60.0f, 120.0f, 180.0f, 240.0f, 300.0f})
        std::printf(" %4.0f", SecondsToRing(hull, bearing, byTap));
      std::printf(" s\n");
      std::fflush(stdout);
    }
}

// As a stick is held by somebody who has just learned it: he looks up only now and then, steers hard over,
// never thinks of his sails, and sees his fault when he has run past.
class ClumsyHelm {
 public:
  void SteerToward(const Vec3& ring) {
    if ((untilNextLook -= FrameTime) > 0) return;
    constexpr float straight = 12, astray = 20;
    untilNextLook = Chance::show.Range(0.5f, 1.5f);
    Vec3 way = B_Core::MyShip->Owner().ToLocal(ring);
    float offBow = std::atan2(way.x, -way.z) * RadToDeg + Chance::show.Range(-astray, astray);
    NewControlling::Pressed_Left = offBow > straight;
    NewControlling::Pressed_Right = offBow < -straight;
  }
  ~ClumsyHelm() { NewControlling::Pressed_Left = NewControlling::Pressed_Right = false; }

 private:
  static constexpr float FrameTime = 1 / 60.0f;
  float untilNextLook = 0;
};

// On his side of her, as far off as ships pass each other. There he goes straight on.
Vec3 PlaceAlongside(const Ship& prize) {
  constexpr float clear = 1.8f, near = 2.5f;
  const Object& mine = B_Core::MyShip->Owner();
  if ((prize.Owner().Position() - mine.Position()).Length() < near) return mine.ToWorld(Forward * -9);
  float side = prize.Owner().ToLocal(mine.Position()).x > 0 ? 1 : -1;
  return prize.Owner().ToWorld({side * clear, 0, 0});
}

float SecondsToBoard(int seed, int hull, const std::string& enemy, bool seeksRing) {
  Begin(seed);
  TakeHelmOf(hull);
  Ship::isDisabledEnemyFiring = true;
  NewControlling::singletone->OrderSails(100);
  for (int i = 0; i < 240; ++i) Frame();
  auto draw = [](float least, float most) { return Chance::encounters.Range(least, most); };
  Vec3 place = B_Core::MyShip->Owner().ToWorld(Quat::Yaw(draw(0, 360)) * Forward * draw(3, 9));
  ShipLaunch launch{.Flag = 105, .SpounX = place.x, .SpounY = place.z, .Angle = draw(0, 360), .isAI = true};
  Ref<Ship> prize = B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find(enemy), launch);
  for (int i = 0; i < 300; ++i) Frame();
  Introductions::Meet(Topic::Boarding);
  prize->parus_HP = prize->Max_HP_parus / 10;
  prize->RefreshDebuffs();
  float seconds = 0;
  {
    ClumsyHelm helm;
    for (; seconds < Longest && prize && !B_Core::MyShip->UnderAbordage; seconds += 1 / 60.0f) {
      if (Ref<Object> ring = BoardingRing::Of(*prize))
        helm.SteerToward(seeksRing ? ring->Position() : PlaceAlongside(*prize));
      Frame();
    }
  }
  Engine::Reset();
  return seconds;
}

void SteerToPrizes(int rounds, bool seeksRing) {
  constexpr float soon = 30;
  for (int hull : {0, 2, 5, 8, 10, 13})
    for (const char* enemy : {"Xebec", "Brig", "Galleon"}) {
      std::vector<float> times;
      for (int seed = 1; seed <= rounds; ++seed)
        times.push_back(SecondsToBoard(seed, hull, enemy, seeksRing));
      std::ranges::sort(times);
      auto late = std::ranges::count_if(times, [](float seconds) { return seconds > soon; });
      std::printf("hull %2d, %-8s %3.0f s in the middle, %3.0f s at most, %2d of %d later than %.0f s\n",
                  hull, enemy, times[times.size() / 2], times.back(), static_cast<int>(late), rounds, soon);
      std::fflush(stdout);
    }
}

// Two three-deckers side by side, with and without their men. Tells how many these are.
int Crowd(bool withMen) {
  constexpr int threeDecker = 10;
  Begin(1);
  TakeHelmOf(threeDecker);
  HireBoarders();
  B_Core::MySelf->InitShipAsPlayer(threeDecker, BesideMe());
  Grapple(B_Core::LastSpounedShip);
  int men = 0;
  for (const Ref<Skeleton>& man : Explore::AllEnemOrAllay) {
    if (withMen)
      man->HP = 1e6f;  // nobody falls while we look
    else
      World::Destroy(man->Owner());
    ++men;
  }
  Explore::BoardingFinished = !withMen;
  for (int i = 0; i < 600; ++i) Frame();
  return men;
}

void Weigh() {
  constexpr int frames = 120;
  auto weigh = [](bool withMen) {
    int men = Crowd(withMen);
    double cost = Best(frames, Frame);
    Engine::Reset();
    return std::pair(cost, men);
  };
  auto [empty, none] = weigh(false);
  auto [full, men] = weigh(true);
  std::printf("two three-deckers with %d people: %.2f ms a frame, %.2f ms more than empty\n", men, full,
              full - empty);
}

void Look() {
  if (!OpenUnseenWindow()) throw GameError("nothing can be drawn");
  for (bool withMen : {false, true}) {
    Crowd(withMen);
    std::vector<double> pictures, efforts;
    constexpr int drawn = 90, first = 10;  // which fetch what has not been seen before
    for (int i = 0; i < drawn; ++i) {
      Frame();
      const PictureTime time = DrawPicture();
      if (i < first) continue;
      pictures.push_back(time.onClock);
      efforts.push_back(time.ofAllProcessors);
    }
    std::ranges::sort(pictures);
    std::ranges::sort(efforts);
    std::printf("%s their men: a picture takes %.1f ms, and all processors together %.1f ms\n",
                withMen ? "with" : "without", pictures[pictures.size() / 2], efforts[efforts.size() / 2]);
    Engine::Reset();
  }
}

}  // namespace

int main(int count, char** arguments) {
  std::string what = count > 1 ? arguments[1] : "all";
  int rounds = count > 2 ? std::stoi(arguments[2]) : 0;
  if (what == "all" || what == "cost") Weigh();
  if (what == "all" || what == "look") Look();
  if (what == "all" || what == "newcomer") {
    std::vector<std::string> classes{"Cutter", "Brigantine", "Xebec", "Brig", "Corvette"};
    if (count > 3) classes = {arguments[3]};
    BoardAsNewcomer(rounds ? rounds : 20, classes);
  }
  if (what == "all" || what == "weary") BoardWeary(rounds ? rounds : 20);
  if (what == "all" || what == "crossfire") BoardUnderFire(rounds ? rounds : 50);
  if (what == "all" || what == "view") LookAtFourFoes(rounds ? rounds : 20);
  if (what == "all" || what == "ring") SailIntoRings();
  if (what == "all" || what == "helm") SteerToPrizes(rounds ? rounds : 20, true);
  if (what == "all" || what == "past") SteerToPrizes(rounds ? rounds : 20, false);
  if (what == "all" || what == "pairs") BoardEachOther(rounds ? rounds : 3);
}
