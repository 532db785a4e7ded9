#include "game/ships/pfx_officers.h"

#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

static const ComponentClass<PFX_Officers> registered("PFX_Officers");

// The pictures of a figure.
constexpr int Missing = 2, FirstSide = 5, Sides = 36;
// Seconds for which a picture lasts: until the next glance, also across the longest frame.
constexpr float Spare = Glance::LongestWait + 0.5f;

// The looks of a ship have their +z at the bow, and she herself at the stern: there her men's turns begin.
constexpr float Astern = 180;

void PFX_Officers::Fields(FieldList& f) {
  f.Shared("angle", &angle);
  f.Content("Rotation", &PFX_Officers::Rotation);
  f.Content("PercentHP", &PFX_Officers::PercentHP);
  f.Content("hands", &PFX_Officers::hands).Optional();
  f.Game("men", &PFX_Officers::men);
}

void PFX_Officers::OnCreated() { MyPFX = Get<ParticleSystem>(); }

// ---- from nearby

Ref<Object> PFX_Officers::Bring(int number, const Vec3& middle, const Ref<Object>& parent) const {
  // Each is turned by so much more than the one before, as in the pictures.
  constexpr float high = 0.032f, turn = 126.05f;
  const int row = number % hands.Count();
  Ref<Object> hand = World::Copy(*hands[row], parent);
  hand->SetPosition(Owner().ToWorld(middle - Up * high));
  hand->SetRotation(Owner().Rotation() *
                    Quat::Yaw(Astern + static_cast<float>(Rotation * 10) + turn * static_cast<float>(row)));
  for (const Ref<Renderer>& part : hand->GetAllBelow<Renderer>(Among::All))
    part->Owner().SetLayer(Owner().Layer());
  return hand;
}

bool PFX_Officers::IsInTheRound(int number, const Particle& man) {
  constexpr float near = 2.1f, stays = 2.3f;
  while (men.Count() <= number) men.push_back({});
  Ref<Object>& hand = men[number];
  const bool isThere = hand && hand->IsActive();
  float away = (Owner().ToWorld(man.position) - Camera::Main()->Owner().Position()).Length();
  const bool isWanted = away < (isThere ? stays : near);
  if (isWanted && !hand && !hasBrought) {
    hand = Bring(number, man.position, Owner());
    hasBrought = true;
  }
  if (hand && hand->IsActive() != isWanted) hand->SetActive(isWanted);
  return hand && isWanted;
}

// ---- from afar

void PFX_Officers::OnLate() {
  if (!glance.IsDue(Owner())) return;
  Ref<Camera> eye = Camera::Main();
  float turned = eye ? eye->Owner().Euler().y - Owner().Euler().y - Astern : 0;
  int seen = Truncate(3 * Sides - turned / 10) + Rotation;
  float standing = PercentHP * static_cast<float>(MyPFX->LivingCount());
  int i = 0;
  hasBrought = false;
  for (Particle& man : MyPFX->Living()) {
    int side = ((seen + angle[i % Slots]) % Sides + Sides) % Sides;
    bool stands = static_cast<float>(i) < standing;
    if (stands && eye && !hands.empty())
      stands = !IsInTheRound(i, man);
    else if (i < men.Count() && men[i])
      men[i]->SetActive(false);
    man.left = static_cast<float>(stands ? FirstSide + side : Missing) + Spare;
    man.look = i++;  // each place keeps its man
  }
}
