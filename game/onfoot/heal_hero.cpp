/*
 * Gives the captain his health back at fires. Every frame each fire checks for itself whether he
 * rests there, shows its ring and comfort accordingly and raises the health that Hero shares with
 * everybody. The static queries go through the fires of the world and count only enabled ones.
 */
#include "game/onfoot/heal_hero.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/fight_effects.h"
#include "game/onfoot/hero.h"

static const ComponentClass<HealHero> registered("HealHero");

void HealHero::Fields(FieldList& f) {
  f.Content("Comfort", &HealHero::Comfort);
  f.Content("Ring", &HealHero::Ring);
}

Ref<Object> HealHero::Nearest() {
  Ref<Object> nearest;
  float way = INFINITY;
  for (const HealHero& fire : World::All<HealHero>()) {
    // Measured before the fire is known to be enabled, so the figure must exist as soon as there
    // is one fire.
    float there = (fire.Owner().Position() - Hero::figure->Position()).Length();
    if (!fire.IsEnabled() || there >= way) continue;
    way = there;
    nearest = fire.Owner();
  }
  return nearest;
}

bool HealHero::Shelters(const Vec3& place) {
  for (const HealHero& fire : World::All<HealHero>())
    if (fire.IsEnabled() && (fire.Owner().Position() - place).Length() < Reach) return true;
  return false;
}

bool HealHero::IsCaptainResting() {
  for (const HealHero& fire : World::All<HealHero>())
    if (fire.IsEnabled() && fire.Heals()) return true;
  return false;
}

bool HealHero::Heals() const {
  // IsFighting comes first: it makes sure of the figure that the distance needs, and leaves out a
  // captain whose health is 0.
  return Hero::IsFighting() && Hero::health < Hero::Hale && !CaptainOnFoot::Singletone->Weapon &&
         (Hero::figure->Position() - Owner().Position()).Length() < Reach;
}

void HealHero::OnFrame() {
  constexpr float perSecond = 3, head = 0.06f;
  constexpr Color green{0.55f, 1, 0.45f, 1};
  if (Time::Frame() == 0) return;
  Ring->SetActive(Hero::IsFighting() && Hero::health < Hero::Hale);
  Comfort->SetActive(Heals());
  if (!Comfort->IsActive()) return;
  Comfort->SetPosition(Hero::figure->Position());
  Hero::health = std::min(Hero::health + perSecond * Time::Frame(), Hero::Hale);
  // This grows only while he heals. The text names what perSecond adds in one second, so the two
  // have to change together.
  if ((sinceTold += Time::Frame()) < 1) return;
  sinceTold = 0;
  FightEffects::Write(Hero::figure->Position() + Up * head, "+3", green);
}
