/*
 * Animates arms around a ship in two phases. They start below their places and rise while GoAway
 * runs down, following the victim; then they let go once, sink where they are, and the object is
 * destroyed when all are down. The tops noted at creation are the measure for both ways. Losing
 * the victim early skips straight to the sinking.
 */
#include "game/ships/artefacts/octopus.h"

#include <utility>

#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/animation.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

static const ComponentClass<Octopus> registered("Octopus");

namespace {

constexpr float Depth = 0.62f;  // from which the arms come
constexpr float BoilingPause = 6;

// Against the hull for which the template is made.
float SizeOf(const Ref<Ship>& victim) {
  constexpr float usualHalfBeam = 0.15f;
  // Half the beam of her hull mesh against the usual: 0.3 gives 2. Without ship, hull or mesh the
  // size stays 1.
  Ref<MeshRenderer> hull = victim && victim->CaseLOD ? victim->CaseLOD->Get<MeshRenderer>() : nullptr;
  return hull && hull->mesh ? hull->mesh->Box().extents.x / usualHalfBeam : 1;
}

}  // namespace

void Octopus::Fields(FieldList& f) {
  f.Content("Tentacles", &Octopus::Tentacles);
  f.Content("EnragedHide", &Octopus::EnragedHide);
  f.Game("AttachTo", &Octopus::AttachTo);
  f.Game("GoAway", &Octopus::GoAway);
  f.Operation("Enrage", &Octopus::Enrage);
}

void Octopus::Enrage() {
  constexpr float growth = 1.3f;
  // A second call must not let it grow again, to 1.69 times its size.
  if (std::exchange(isEnraged, true)) return;
  Owner().SetLocalScale(Owner().LocalScale() * growth);
  for (const Ref<MeshRenderer>& skin : Owner().GetAllBelow<MeshRenderer>()) skin->Wear(EnragedHide);
}

void Octopus::Writhe(Animation& arm) {
  arm.Play("Take 001");
  // Each arm gets its own pace and moment, or all eight would move in step.
  arm.speed = Chance::show.Range(0.11f, 0.18f);
  arm.Seek(Chance::show.Range(0.0f, 1.0f));
}

void Octopus::OnCreated() {
  constexpr int askew = 30;
  for (int i = 0; i < TentacleCount; ++i) {
    Object& arm = Tentacles[i]->Owner();
    Vec3 top = arm.LocalPosition();
    upDownSpeed[i] = Chance::show.Range(0.08f, 0.31f);
    // Noted before the arm is lowered: MoveTentacles() measures from this top, not from where the
    // arm is.
    upLimit[i] = top.y;
    arm.SetLocalPosition(top - Up * Depth);
    // With its suckers to the hull.
    arm.SetLocalRotation(
        Quat::Yaw(static_cast<float>((top.x > 0 ? -90 : 90) + Chance::show.Range(-askew, askew))));
    Writhe(*Tentacles[i]);
  }
}

void Octopus::OnFirstRun() {
  // Without a victim there is nothing to fit the size to and no place for the splash.
  if (!AttachTo) return;
  Owner().SetLocalScale(Owner().LocalScale() * SizeOf(AttachTo->Get<Ship>()));
  B_Core::MySelf->PutEpicWaterSplash(AttachTo->Position(), 1.2f);
}

void Octopus::OnFrame() {
  SinkinFX -= Time::Frame();
  if (SinkinFX < 0) {
    SinkinFX = BoilingPause;
    B_Core::MySelf->PutSinkinFast(Owner().Position());
  }
  if (AttachTo) FollowVictim();
  // While this holds, the frame ends here. Later ones fall through to the sinking.
  if (GoAway >= 0 && AttachTo) {
    GoAway -= Time::Frame();
    MoveTentacles(0, 1);
    return;
  }
  // The flag is true until the first frame of sinking, so LetGo() runs once.
  if (std::exchange(FirstFrameGoAway, false)) LetGo();
  if (MoveTentacles(Depth, 1.25f)) World::Destroy(Ref<Object>(Owner()));
}

void Octopus::FollowVictim() const {
  Owner().SetPosition(AttachTo->Position());
  // Only her heading is taken over: the arms stay upright while she rolls and pitches.
  Owner().SetRotation(Quat::Yaw(AttachTo->Euler().y));
}

void Octopus::LetGo() {
  Ref<Ship> victim = AttachTo ? AttachTo->Get<Ship>() : nullptr;
  // A later one may have taken it over.
  if (victim && victim->OctoOnMe == this) victim->OctoOnMe = nullptr;
  // From now on the arms no longer follow her, so she can sail out of them.
  AttachTo = nullptr;
  for (int i = 0; i < TentacleCount; ++i) {
    upDownSpeed[i] = Chance::show.Range(0.07f, 0.25f);
    Tentacles[i]->Play("Let go");
    Tentacles[i]->speed = Chance::show.Range(0.2f, 0.25f);
  }
}

bool Octopus::MoveTentacles(float depth, float haste) const {
  bool areThere = true;
  for (int i = 0; i < TentacleCount; ++i) {
    Object& arm = Tentacles[i]->Owner();
    Vec3 place = arm.LocalPosition();
    // A depth of 0 leads up to the top, Depth back to the start, at the arm's own speed times
    // `haste`.
    V_math::Fade(place.y, upLimit[i] - depth, haste * upDownSpeed[i], false);
    arm.SetLocalPosition(place);
    // No early way out: every arm must move in each frame, even if one before it is not there yet.
    areThere &= std::fabs(place.y - (upLimit[i] - depth)) <= 0.01f;
  }
  return areThere;
}
