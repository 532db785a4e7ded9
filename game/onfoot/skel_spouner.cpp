#include "game/onfoot/skel_spouner.h"

#include <cmath>

#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/market_circle.h"
#include "game/onfoot/skeleton.h"

static const ComponentClass<SkelSpouner> registered("SkelSpouner");

void SkelSpouner::Fields(FieldList& f) {
  f.Content("LoopPoint", &SkelSpouner::LoopPoint);
  f.Game("AlreadySpuned", &SkelSpouner::AlreadySpuned);
}

void SkelSpouner::OnFirstRun() { LoopSize = Chance::encounters.Range(3.0f, 5.0f); }

void SkelSpouner::OnFrame() {
  constexpr float near = 1.34f;
  if (LoopPoint && Hero::figure) GoAlong();
  if (AlreadySpuned || !Hero::IsFighting()) return;
  if ((Hero::figure->Position() - Owner().Position()).Length() >= near) return;
  AlreadySpuned = true;
  if (MayRise()) Release();
}

void SkelSpouner::GoAlong() {
  constexpr float footing = 0.0015f;
  Vec3 eye = Hero::figure->Position(), here = Owner().Position(), place = here;
  for (float Vec3::*axis : {&Vec3::x, &Vec3::z}) {
    float off = here.*axis - eye.*axis;
    if (std::abs(off) > LoopSize) place.*axis -= std::copysign(2 * LoopSize, off);
  }
  if (place.x == here.x && place.z == here.z) return;
  Owner().SetPosition(place);
  Explore::SetZcoord(Owner(), footing, false);
  if (Chance::encounters.Range(0.0f, 1.0f) > 0.2f) AlreadySpuned = false;
}

// Neither in the surf nor among people who trade; and whoever steps ashore to look around shall have the time
// for it.
bool SkelSpouner::MayRise() const {
  constexpr float surf = 0.05f, town = 5.2f, beach = 3;
  if (Owner().Position().y < surf) return false;
  Ref<AbstractExploreLogic> landing = Explore::Singletone->exploreLogic;
  Ref<Object> boat = LoopPoint && landing ? landing->escaper : nullptr;
  if (boat && (boat->Position() - Owner().Position()).Length() < beach) return false;
  for (const MarketCircle& market : World::All<MarketCircle>())
    if ((market.Owner().Position() - Owner().Position()).Length() < town) return false;
  return true;
}

void SkelSpouner::Release() {
  Explore::SpounFX = true;
  Explore::SpounSFX = false;
  Quat turn = Quat::Yaw(Chance::encounters.Range(0.0f, 360.0f));
  Ref<Skeleton> risen =
      World::Copy(*Explore::Singletone->CrewTemplateSkel, Pose{Owner().Position(), turn}, Owner().Parent())
          ->Get<Skeleton>();
  risen->AutoSpouned = true;
  Explore::Muster();
}
