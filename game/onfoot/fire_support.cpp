#include "game/onfoot/fire_support.h"

#include <algorithm>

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
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/land_shoot.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_notify.h"

static const ComponentClass<FireSupport> registered("FireSupport");

namespace {

constexpr float LoadedPerSecond = 0.05f;

Ref<Object> FortThatStands() {
  bool isFort =
      Explore::Level_Type == ExploreLevelName::TheSecretFort && ExploreLandingTotems::LandFortHP > 0;
  return isFort ? World::Find("FORT_HIT_HERE") : nullptr;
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
  bool isCalled = IsOffered() && HeroOrders::Now().callsGuns;
  HeroOrders::UIBTN_SignalCanons = false;
  if (Time::Frame() == 0) return;
  if (!IsOffered())
    CanonsReload = 1;
  else if (isCalled && !CaptainOnFoot::Singletone->LockForChest && CanonsReload >= 1)
    IsInRange() ? Begin() : TellOfRange();
  else
    CanonsReload = std::min(CanonsReload + LoadedPerSecond * Time::Frame(), 1.0f);
}

// Of a large island she reaches only the near side.
bool FireSupport::IsInRange() {
  constexpr float range = 24;
  return !Explore::Singletone->FREE_EXPLORE ||
         (MyShip()->Owner().Position() - Hero::figure->Position()).Length() < range;
}

void FireSupport::TellOfRange() {
  V_Notify::AddNotify({.view = V_Notify::singletone->No_targ,
                       .HideTime = 3,
                       .ReplaceSame = true,
                       .text = "notf_toofar",
                       .ColorRed = true});
}

void FireSupport::Begin() const {
  CanonsReload = 0;
  V_Sound_Music::PlayClipAt(signal, Hero::figure->Position(), 0.7f, 0.3f, 2);
  if (Ref<Object> walls = FortThatStands())
    FireAtFort(*walls);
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

// Whoever is still so far away that a shell which falls after so many seconds spares the captain: the place
// to which he will have come by then.
std::vector<Vec3> FireSupport::Marks(float seconds) {
  constexpr float farthest = 1.5f, safe = 0.16f;
  std::vector<Vec3> marks;
  Vec3 here = Hero::figure->Position();
  for (const Ref<Skeleton>& unit : Explore::AllEnemOrAllay) {
    if (!unit || unit->Allay || !unit->IsAlive() || !unit->Owner().IsActiveInHierarchy()) continue;
    Vec3 place = unit->Owner().Position();
    if ((place - here).Length() > farthest) continue;
    place += unit->MyRigid->velocity * seconds;
    if ((place - here).Length() > safe && Dot(place - here, Hero::figure->ForwardAxis()) > 0)
      marks.push_back(place);
  }
  return marks;
}

// On those whom he sees coming, in turn. Else each falls a little aside of the last one, and none so near
// that it would hurt him where he stands.
void FireSupport::FireAhead() {
  constexpr int shells = 5;
  constexpr float ahead = 0.65f, aimed = 0.07f, scattered = 0.35f, safe = 0.11f;
  Vec3 here = Hero::figure->Position(), way = Hero::figure->ForwardAxis();
  Vec3 aim = here + way * (ahead * Skeleton::Scaler);
  float wait = 0;
  for (size_t i = 0; i < shells; ++i, wait += LandShoot::UntilNext()) {
    std::vector<Vec3> marks = Marks(LandShoot::Strikes + wait);
    aim = marks.empty() ? LandShoot::Astray(aim, i == 0 ? aimed : scattered)
                        : LandShoot::Astray(marks[i % marks.size()], aimed);
    float missing = safe - Dot(aim - here, way);
    if (marks.empty() && missing > 0) aim += way * missing;
    LandShoot::MarkGround(aim).timer = -wait;
  }
}
