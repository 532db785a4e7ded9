#include "game/onfoot/fire_support.h"

#include <algorithm>
#include <utility>

#include "engine/base/time.h"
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

static const ComponentClass<FireSupport> registered("FireSupport");

namespace {

constexpr float LoadedPerSecond = 0.05f;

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
  if (!IsOffered()) {
    CanonsReload = 1;
    setSeveralCnt = 0;
    return;
  }
  bool isBusy = CaptainOnFoot::Singletone->LockForChest;
  if (!isBusy && setSeveralCnt > 0) GoOn();
  if (isCalled && !isBusy && CanonsReload >= 1)
    Begin();
  else
    CanonsReload = std::min(CanonsReload + LoadedPerSecond * Time::Frame(), 1.0f);
}

void FireSupport::Begin() {
  constexpr int shells = 5, atFort = 8;
  constexpr float ahead = 0.65f, scatter = 0.07f;
  CanonsReload = 0;
  setSeveralCnt = (FortTargets() ? atFort : shells) - 1;
  setSeveral = LandShoot::UntilNext();
  trace = Hero::figure->Position() + Hero::figure->ForwardAxis() * (ahead * Skeleton::Scaler);
  V_Sound_Music::PlayClipAt(signal, Hero::figure->Position(), 0.7f, 0.3f, 2);
  Aim(scatter);
}

void FireSupport::GoOn() {
  constexpr float scatter = 0.35f;
  if ((setSeveral -= Time::Frame()) >= 0) return;
  --setSeveralCnt;
  setSeveral = LandShoot::UntilNext();
  Aim(scatter);
}

void FireSupport::Aim(float scatter) {
  if (Ref<Object> walls = FortTargets()) {
    Vec3 spot = walls->Child(Chance::gunnery.Range(0, walls->ChildCount()))->Position();
    LandShoot& shell = LandShoot::Mark(spot);
    shell.Owner().SetRotation(Quat::AxisAngle(Right, 90));
    shell.Owner().SetLocalScale({2, 2, 2});
    return;
  }
  trace = LandShoot::MarkGround(trace, scatter);
}

// While it stands.
Ref<Object> FireSupport::FortTargets() const {
  bool isFort =
      Explore::Level_Type == ExploreLevelName::TheSecretFort && ExploreLandingTotems::LandFortHP > 0;
  return isFort ? World::Find("FORT_HIT_HERE") : nullptr;
}
