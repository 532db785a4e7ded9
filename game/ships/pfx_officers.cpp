#include "game/ships/pfx_officers.h"

#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"

static const ComponentClass<PFX_Officers> registered("PFX_Officers");

// The pictures of a figure.
constexpr int Missing = 2, FirstSide = 5, Sides = 36;
// Seconds for which a picture lasts: until the next glance, also across the longest frame.
constexpr float Spare = Glance::LongestWait + 0.5f;

void PFX_Officers::Fields(FieldList& f) {
  f.Shared("angle", &angle);
  f.Content("Rotation", &PFX_Officers::Rotation);
  f.Content("PercentHP", &PFX_Officers::PercentHP);
}

void PFX_Officers::OnCreated() { MyPFX = Get<ParticleSystem>(); }

static float CameraYaw() {
  Ref<Camera> eye = Camera::Main();
  return eye ? eye->Owner().Euler().y : 0;
}

void PFX_Officers::OnLate() {
  if (!glance.IsDue(Owner())) return;
  int seen = Truncate(Sides - CameraYaw() / 10) + Rotation;
  float standing = PercentHP * static_cast<float>(MyPFX->LivingCount());
  int i = 0;
  for (Particle& man : MyPFX->Living()) {
    int side = ((seen + angle[i % Slots]) % Sides + Sides) % Sides;
    man.left = static_cast<float>(static_cast<float>(i) < standing ? FirstSide + side : Missing) + Spare;
    man.look = i++;  // each place keeps its man
  }
}
