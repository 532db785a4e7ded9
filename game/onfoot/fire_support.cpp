#include "game/onfoot/fire_support.h"

#include <algorithm>
#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/figure.h"
#include "game/onfoot/fire_trail.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/land_shoot.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/ship_state.h"
#include "game/ui/in_front.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_notify.h"

static const ComponentClass<FireSupport> registered("FireSupport");

namespace {

constexpr float LoadedPerSecond = 0.05f;

Ref<Object> FortThatStands() {
  return ExploreLandingTotems::IsFortFiring() ? World::Find("FORT_HIT_HERE") : nullptr;
}

// Before a story has roused them, they are none.
bool IsFoe(const Skeleton& unit) {
  return !unit.Allay && unit.IsAlive() && !Explore::Singletone->exploreLogic->IsTruce();
}

// Whom his shells must spare: himself, one of his own men, or somebody who only talks.
struct Friend {
  Vec3 place, way;  // to his foe

  // When it falls, or on his way until then.
  bool IsNear(const Vec3& mark, float seconds) const {
    constexpr float safe = 0.1f, reach = 0.06f, run = 0.7f * Skeleton::Scaler;
    float length = way.Length(), walked = std::min(length - reach, run * seconds);
    Vec3 there = mark - place, ahead = way.Normalized();
    return (there - ahead * Clamp(Dot(there, ahead), 0, std::max(walked, 0.0f))).Length() < safe;
  }
};

List<Friend> Friends() {
  List<Friend> friends;
  for (const Figure& figure : World::All<Figure>()) {
    Ref<Skeleton> unit = figure.Owner().GetAbove<Skeleton>();
    Vec3 place = figure.Owner().Position();
    if (!unit)
      friends.push_back({place});
    else if (unit->IsAlive() && !IsFoe(*unit))
      friends.push_back({place, unit->NearestTargArg ? unit->NearestTargArg->Position() - place : Vec3{}});
  }
  return friends;
}

}  // namespace

void FireSupport::Fields(FieldList& f) {
  f.Content("signal", &FireSupport::signal);
  f.Shared("CanonsReload", &CanonsReload);
  f.Operation("Call", &FireSupport::Call);
}

void FireSupport::Call() { HeroOrders::UIBTN_SignalCanons = true; }

bool FireSupport::IsOffered() {
  const Ref<AbstractExploreLogic>& mission = Explore::Singletone->exploreLogic;
  return mission && mission->canUseCannons && Hero::IsFighting();
}

void FireSupport::OnFrame() {
  bool isAshore = Explore::Singletone->exploreLogic && Hero::IsFighting();
  bool isCalled = isAshore && HeroOrders::Now().callsGuns;
  bool isByButton = std::exchange(HeroOrders::UIBTN_SignalCanons, false);
  // Whoever presses a page away by a key may do so twice, and hasn't called them.
  constexpr float moment = 1;
  bool isFree = isAshore && V_blackScreen::IsClear() && !InFront::Holds(InFront::Orders);
  freeFor = isFree ? freeFor + Time::Frame() : 0;
  if (Time::Frame() == 0) return;
  CanonsReload = IsOffered() ? std::min(CanonsReload + LoadedPerSecond * Time::Frame(), 1.0f) : 1;
  if (!isCalled || (!isByButton && freeFor < moment)) return;
  const char* reason = WhySilent();
  if (!reason) return Begin();
  V_Notify::AddNotify({.view = Assets::Load<Sprite>("icons/cannon"),
                       .HideTime = 3,
                       .ReplaceSame = true,
                       .text = reason,
                       .ColorRed = true});
}

// None when they can fire.
const char* FireSupport::WhySilent() {
  if (!IsOffered()) return "land_guns_none";
  if (CaptainOnFoot::Singletone->LockForChest) return "land_guns_busy";
  if (CanonsReload < 1) return "guns_loading";
  return IsInRange() ? nullptr : "land_guns_far";
}

// Of a large island she reaches only the near side.
bool FireSupport::IsInRange() {
  constexpr float range = 24;
  return !Explore::Singletone->FREE_EXPLORE ||
         (MyShip()->Owner().Position() - Hero::figure->Position()).Length() < range;
}

Ref<Object> FireSupport::WallsUnderFire() {
  constexpr float volley = 0.35f;  // so far they are loaded again when its last shell has struck
  return CanonsReload < volley ? target : nullptr;
}

void FireSupport::Begin() const {
  CanonsReload = 0;
  V_Sound_Music::PlayClipAt(signal, Hero::figure->Position(), 0.7f, 0.3f, 2);
  target = FortThatStands();
  if (target)
    FireAtFort(*target);
  else
    FireAhead();
}

void FireSupport::FireAtFort(const Object& walls) {
  constexpr int shells = 8;
  float wait = 0;
  for (int i = 0; i < shells; ++i, wait += LandShoot::UntilNext()) {
    LandShoot& shell = LandShoot::Mark(walls.Child(Chance::gunnery.Range(0, walls.ChildCount()))->Position());
    shell.timer = -wait;
    shell.Owner().SetRotation(Quat::AxisAngle(Right, 90));
    shell.Owner().SetLocalScale({2, 2, 2});
  }
}

// On all that he sees before him, the nearest first: foes, where they will have come to by then, pyres that
// have to burn, and the pots among barrels from which fire runs there. What is at arm's length is struck from
// behind, which spares the captain.
std::vector<Vec3> FireSupport::Marks(float seconds) {
  constexpr float farthest = 1.5f, farthestPyre = 0.7f, safe = 0.11f;
  std::vector<Vec3> marks;
  Vec3 here = Hero::figure->Position();
  auto add = [&](const Object& target, float within, const Vec3& velocity) {
    Vec3 way = target.Position() - here;
    if (way.Length() > within || Dot(way, Hero::figure->ForwardAxis()) <= 0) return;
    // Nobody runs past him.
    Vec3 then = way + velocity * seconds;
    bool isClose = Dot(then, way) <= 0 || then.Length() < safe;
    marks.push_back(here + (isClose ? way.Normalized() * safe : then));
  };
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay)
    if (unit && IsFoe(*unit) && unit->Owner().IsActiveInHierarchy())
      add(unit->Owner(), farthest, unit->MyRigid->velocity);
  for (const FireTrail& piece : World::All<FireTrail>())
    if (!piece.Trail && !piece.Burned) add(piece.Owner(), farthestPyre, {});
  std::ranges::sort(marks, {}, [&](const Vec3& mark) { return (mark - here).Length(); });
  return marks;
}

bool FireSupport::HasFort() { return FortThatStands() != nullptr; }

bool FireSupport::HasTarget() { return HasFort() || !Marks(LandShoot::Strikes).empty(); }

// On those whom he sees coming, in turn. Else each falls a little aside of the last one, and none so near
// that it would hurt him where he stands. Beside a friend it goes astray until it spares him.
void FireSupport::FireAhead() {
  constexpr int shells = 5, tries = 20;
  constexpr float ahead = 0.65f, aimed = 0.07f, scattered = 0.35f, safe = 0.11f, farther = 1.15f;
  Vec3 here = Hero::figure->Position(), way = Hero::figure->ForwardAxis();
  Vec3 aim = here + way * (ahead * Skeleton::Scaler);
  List<Friend> friends = Friends();
  float wait = 0;
  for (size_t i = 0; i < shells; ++i, wait += LandShoot::UntilNext()) {
    float seconds = LandShoot::Strikes + wait;
    auto isSpared = [&](const Vec3& mark) {
      return std::ranges::none_of(friends, [&](const Friend& one) { return one.IsNear(mark, seconds); });
    };
    std::vector<Vec3> marks = Marks(seconds);
    float scatter = !marks.empty() || i == 0 ? aimed : scattered;
    for (int left = tries; left > 0; --left, scatter *= farther) {
      Vec3 spot = LandShoot::Astray(marks.empty() ? aim : marks[i % marks.size()], scatter);
      float missing = safe - Dot(spot - here, way);
      if (marks.empty() && missing > 0) spot += way * missing;
      if (!isSpared(spot)) continue;
      LandShoot::MarkGround(aim = spot).timer = -wait;
      break;
    }
  }
}
