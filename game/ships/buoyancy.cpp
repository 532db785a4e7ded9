/*
 * Keeps a body on the sea by pushing it at several floats, each by its own height over the water,
 * so that the differences between them make it roll and pitch. The first run finds the sea, the
 * renderer and the body and lays the floats; after that FloatStep runs from either OnStep or
 * OnFrame, never from both. A step first carries the floats, then adds drift and slide, and last
 * limits the tilt. Without a sea it does nothing.
 */
#include "game/ships/buoyancy.h"

#include <numeric>

#include "engine/physics/body.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "game/core/chance.h"
#include "game/core/log.h"

static const ComponentClass<Buoyancy> registered("Buoyancy");

void BuoyancyDescriptor::Fields(FieldList& f) {
  f.Content("size", &BuoyancyDescriptor::size);
  f.Content("ypos", &BuoyancyDescriptor::ypos);
  f.Content("magnitude", &BuoyancyDescriptor::magnitude);
  f.Content("CenterOfMassOffset", &BuoyancyDescriptor::CenterOfMassOffset);
}

void Buoyancy::Fields(FieldList& f) {
  f.Content("size", &Buoyancy::size);
  f.Content("ypos", &Buoyancy::ypos);
  f.Content("magnitude", &Buoyancy::magnitude);
  f.Content("CenterOfMassOffset", &Buoyancy::CenterOfMassOffset);
  f.Content("SlicesX", &Buoyancy::SlicesX);
  f.Content("SlicesZ", &Buoyancy::SlicesZ);
  f.Content("dampCoeff", &Buoyancy::dampCoeff);
  f.Content("interpolation", &Buoyancy::interpolation);
  f.Content("moreAccurate", &Buoyancy::moreAccurate);
  f.Content("useFixedUpdate", &Buoyancy::useFixedUpdate);
  f.Content("correction_enabled", &Buoyancy::correction_enabled);
  f.Game("sink", &Buoyancy::sink);
  f.Content("sinkForce", &Buoyancy::sinkForce);
  f.Content("ChoppynessAffectsPosition", &Buoyancy::ChoppynessAffectsPosition);
  f.Content("ChoppynessFactor", &Buoyancy::ChoppynessFactor);
  f.Content("WindAffectsPosition", &Buoyancy::WindAffectsPosition);
  f.Content("WindFactor", &Buoyancy::WindFactor);
  f.Content("xAngleAddsSliding", &Buoyancy::xAngleAddsSliding);
  f.Content("slideFactor", &Buoyancy::slideFactor);
  f.Content("cvisible", &Buoyancy::cvisible);
  f.Content("wvisible", &Buoyancy::wvisible);
  f.Content("svisible", &Buoyancy::svisible);
  f.Content("_renderer", &Buoyancy::_renderer).Optional();
  f.Content("renderQueue", &Buoyancy::renderQueue);
}

// ---- setting it afloat

void Buoyancy::LoadFromDescriptor(const BuoyancyDescriptor& desc) {
  // To be filled in before the first run: size, ypos and CenterOfMassOffset are read only then,
  // and a later change would not reach floats already laid.
  size = desc.size;
  ypos = desc.ypos;
  magnitude = desc.magnitude;
  CenterOfMassOffset = desc.CenterOfMassOffset;
}

void Buoyancy::OnFirstRun() {
  InGameEventManager::Subsribe(InGameEvents::OnOceanQualityChanged,
                               Hears<&Buoyancy::OnOceanQualityChanged>(this));
  ocean = World::First<Sea>();
  FindRenderer();
  // A negative coefficient would feed the motion instead of damping it.
  dampCoeff = std::fabs(dampCoeff);
  body = Get<Body>();
  // Remembered because FloatStep switches gravity off and on, and a body that came without it must
  // not be given any.
  useGravity = body->gravity;
  body->centerOfMass = {0, CenterOfMassOffset, 0};
  LayFloats();
  InitializeHeight();
}

void Buoyancy::OnDestroyed() {
  InGameEventManager::Unsubsribe(InGameEvents::OnOceanQualityChanged,
                                 Hears<&Buoyancy::OnOceanQualityChanged>(this));
}

void Buoyancy::FindRenderer() {
  if (!_renderer) _renderer = Owner().GetBelow<Renderer>();
  if (_renderer) {
    Ref<MeshRenderer> mesh = _renderer->Get<MeshRenderer>();
    if (mesh && renderQueue > 0) mesh->OwnLook().queue = renderQueue;
    return;
  }
  if (cvisible || wvisible || svisible) Log::Out("Renderer to check visibility not assigned.");
  // Without a renderer the body would count as hidden for ever, and whatever these flags govern
  // would never run.
  cvisible = wvisible = svisible = false;
}

// The weights are uneven, so that no two hulls go down alike.
void Buoyancy::LayFloats() {
  // At least two each way, because the offset divides by slices - 1. Three slices give -0.5, 0 and
  // 0.5, so the outer floats lie on the edge of the grid.
  SlicesX = std::max(SlicesX, 2);
  SlicesZ = std::max(SlicesZ, 2);
  auto offset = [](int i, int slices) {
    return static_cast<float>(i) / static_cast<float>(slices - 1) - 0.5f;
  };
  float total = 0;
  for (int i = 0; i < SlicesX; ++i)
    for (int j = 0; j < SlicesZ; ++j) {
      float root = Chance::weather.Range(0.0f, 1.0f);
      blobs.push_back({.place = {size.x * offset(i, SlicesX), ypos, size.y * offset(j, SlicesZ)},
                       .weight = root * root,
                       .springs = std::vector<float>(static_cast<size_t>(std::max(interpolation, 1)))});
      total += blobs.back().weight;
    }
  // Makes the weights add up to sinkForce: 0.1 and 0.3 with a force of 0.1 become 0.025 and 0.075.
  for (Float& blob : blobs) blob.weight *= sinkForce / total;
}

void Buoyancy::InitializeHeight() {
  // This runs again when the ocean's quality changes. Until the sea has data the body stays where
  // it is.
  if (!ocean || !ocean->HasData()) return;
  Vec3 place = Owner().Position();
  place.y = ocean->Height(place.x + 0.01f, place.z + 0.01f);
  Owner().SetPosition(place);
}

// ---- floating

void Buoyancy::OnStep() {
  if (useFixedUpdate) FloatStep();
}

void Buoyancy::OnFrame() {
  if (!useFixedUpdate) FloatStep();
}

void Buoyancy::FloatStep() {
  if (!ocean) return;
  // Asked only by those who care: where the camera looks has no say in how a battle goes.
  bool isHidden = (cvisible || wvisible || svisible) && !(_renderer && _renderer->IsVisible());
  bool floats = !(cvisible && isHidden), blows = !(wvisible && isHidden), slides = !(svisible && isHidden);
  // Gravity rests together with the floats. Left on alone, it would pull the unseen body down with
  // nothing to hold it.
  if (cvisible && useGravity) body->gravity = floats;
  if (!floats && !blows && !slides) return;

  if (floats)
    for (Float& blob : blobs) Carry(blob);
  // Counted after the floats, so that all of them write to the same slot of their rings in one
  // step.
  ++tick;
  Drift(ChoppynessAffectsPosition && floats && ocean->choppiness > 0, WindAffectsPosition && blows);
  if (xAngleAddsSliding && slides) Slide();
  if (correction_enabled) CorretionShipAngle();
}

// Downward.
float Buoyancy::Spring(const Float& blob, const Vec3& at) {
  if (sink) return blob.weight;
  // With the sea switched off, height 0 serves as its surface.
  if (!ocean->IsEnabled()) return magnitude * at.y;
  if (moreAccurate) return magnitude * (at.y - ocean->Height(at.x, at.z));
  // prevBuoyancy is shared by the whole body, so half of a float's spring comes from the float
  // asked before it.
  return prevBuoyancy = Lerp(prevBuoyancy, magnitude * (at.y - ocean->RoughHeight(at.x, at.z)), 0.5f);
}

void Buoyancy::Carry(Float& blob) {
  Vec3 at = Owner().ToWorld(blob.place);
  std::vector<float>& ring = blob.springs;
  // Overwrites the oldest spring. A new ring holds zeros, so the force grows to its full size over
  // the first steps.
  ring[tick % ring.size()] = Spring(blob, at);
  float spring = std::accumulate(ring.begin(), ring.end(), 0.0f) / static_cast<float>(ring.size());
  // Below the surface the spring is negative and so pushes up: half a unit deep with a magnitude
  // of 2 gives -1, an upward force of 1 at rest. A sinking weight is positive and pushes down.
  body->PushAt(-Up * (dampCoeff * body->VelocityAt(at).y + spring), at);
}

// Now and then a push comes at one of the floats, which makes the body turn.
void Buoyancy::Drift(bool byWaves, bool byWind) {
  if (!byWaves && !byWind) return;
  // The draw starts at 2, so it cannot match 1, and the wind's turn off centre follows that of the
  // waves. A count that passes 9 unmatched goes on at 1 and leaves the waves' turn out.
  if (++tack == Chance::weather.Range(2, 9)) tack = 0;
  if (tack > 9) tack = 1;

  // What is fast does not feel them.
  float share = 1 - body->velocity.Length() * 0.02f;
  // A speed of 10 leaves 0.8 of the push. Beyond 50 the share would be negative and turn the push
  // round.
  if (share <= 0) return;
  Vec3 middle = Owner().Position();
  Vec3 side = Owner().ToWorld(blobs[Chance::weather.Range(0, static_cast<int>(blobs.size()) - 1)].place);
  if (byWaves) {
    float push =
        ocean->Displacement(middle.x, middle.z).x * ChoppynessFactor * Chance::weather.Range(0.5f, 1.3f);
    body->PushAt(Right * (push * share), tack == 0 ? side : middle);
  }
  if (byWind) {
    Vec2 push = ocean->Wind() * (WindFactor * share);
    body->PushAt({push.x, 0, push.y}, tack == 1 ? side : middle);
  }
}

void Buoyancy::Slide() {
  constexpr float Most = 20, Friction = 0.05f;
  float pitch = Owner().LocalEuler().x;
  // Only a change of the whole degree adds to the slide, so a body lying still on a slope
  // gradually comes to rest.
  if (int whole = Truncate(pitch); whole != prevAngleX) {
    prevAngleX = whole;
    float slope = SignedDegrees(pitch);
    // Within 5 degrees it counts as level. A slope of 10 with a slideFactor of 0.1 adds 0.1.
    if (std::fabs(slope) > 5) accel = Clamp(accel + slope * 0.1f * slideFactor, -Most, Most);
  }
  if (Truncate(accel) != 0) body->PushLocal(Forward * accel, By::Acceleration);
  // Takes off at most 0.05 and never passes zero: 0.03 ends at exactly 0.
  accel -= Clamp(accel, -Friction, Friction);
}

void Buoyancy::CorretionShipAngle() {
  // The early exit below depends on this angle: the cosine of 45 degrees is about 0.707, so with
  // the up axis above 0.71 neither tilt can be past it. Change the two together.
  constexpr float Most = 45;
  // Nearly always it is upright enough for neither angle to be in question.
  if (Owner().UpAxis().y > 0.71f) return;
  // The angles are made signed before the clamp, or 350 degrees would be cut to 45 instead of
  // counting as -10.
  Vec3 angles = Owner().Euler();
  Owner().SetEuler(
      {Clamp(SignedDegrees(angles.x), -Most, Most), angles.y, Clamp(SignedDegrees(angles.z), -Most, Most)});
}
