/*
 * Keeps two totems in step by comparing how many faces of each are lit. OnFaceLit punishes a lead
 * of two, lets the other totem answer, and settles the power once both are full. OnFrame shows the
 * sign that fits the moment, and Waiting picks the totem to go to. Both totems need their other
 * set before any of this runs.
 */
#include "game/onfoot/landing_totem.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/v_sound_music.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/skeleton.h"

static const ComponentClass<LandingTotem, TotemPlace> registered("LandingTotem");

void LandingTotem::Fields(FieldList& f) {
  TotemPlace::Fields(f);
  f.Content("other", &LandingTotem::other);
  f.Content("Warning", &LandingTotem::Warning);
  f.Game("tot_destr_step", &LandingTotem::tot_destr_step);
}

void LandingTotem::OnFirstRun() {
  TotemPlace::OnFirstRun();
  if (Explore::AwaitTotEnergy < 0) Explore::PromisePower();
}

void LandingTotem::OnFrame() {
  TotemPlace::OnFrame();
  const bool isWanted = !IsAhead() && !other->IsBroken();
  Mark->SetActive(!IsFull() && isWanted);
  Warning->SetActive(!IsFull() && !isWanted);
}

Ref<LandingTotem> LandingTotem::Waiting() {
  for (LandingTotem& totem : World::All<LandingTotem>()) {
    bool isNext = totem.other->IsAhead() || (totem.lit == totem.other->lit && totem.IsNear(InSight));
    if (isNext && !totem.IsFull() && !totem.other->IsBroken()) return &totem;
  }
  return {};
}

bool LandingTotem::HasGuardNear() const {
  return std::ranges::any_of(Explore::AllEnemOrAllay, [this](const Ref<Skeleton>& unit) {
    return unit && !unit->Allay && unit->IsAlive() && unit->Owner().IsActiveInHierarchy() &&
           (unit->Owner().Position() - Owner().Position()).Length() < InSight;
  });
}

void LandingTotem::OnFaceLit() {
  // A lead of one is the ordinary turn. While the other one stays at 0, the second face lit here
  // raises tot_destr_step to 1 and the third raises it to 2, which is broken.
  bool isFarAhead = lit > other->lit + 1;
  if (isFarAhead) {
    // Counted before Shatter, whose argument depends on it.
    ++tot_destr_step;
    Shatter(IsBroken());
  }
  if (IsAhead() && !other->IsFull()) Later::After(1.2f, {this, [this] { other->Answer(); }});
  if (IsSettled()) Explore::EnaTotPow(!IsBroken() && !other->IsBroken());
}

// It wants to be next, and is heard from afar.
void LandingTotem::Answer() const { V_Sound_Music::PlayClipAt(LitSound, Owner().Position(), 0.8f, 1, 4); }
