// On what people stand, and how they get on.

#include <optional>

#include "engine/scene/object.h"
#include "game/onfoot/deck.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/gangway.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/side_by_side.h"
#include "game/onfoot/underfoot.h"
#include "game/ships/ship_state.h"

void Explore::SetZcoord(Object& what, float offset, bool /*checkPirs*/) {
  Vec3 place = what.Position();
  if (AbordageMode)
    what.SetPosition(CharacterMovementOnShip(place, offset));
  else if (ExploreMode)
    what.SetPosition(Underfoot::On(place) + Up * offset);
}

Vec3 Explore::StepTowards(const Vec3& from, const Vec3& to) {
  return AbordageMode ? Gangway::NextStep(from, to) : LandingWays::NextStep(from, to);
}

Vec3 Explore::StepShownTowards(const Vec3& to) {
  const Vec3 here = Hero::figure->Position();
  return AbordageMode ? Gangway::NextStep(here, to) : LandingWays::NextStep(here, to, true);
}

// In the ships' own space, for they lie there with any heading.
Vec3 Explore::CharacterMovementOnShip(const Vec3& place, float offset) {
  Ref<ShipState> mine = MyShip();
  if (!mine || !mine->UnderAbordage) return place;
  if (std::optional<float> planks = Gangway::HeightAt(place)) return {place.x, *planks + offset, place.z};

  const Object &myShip = mine->Owner(), &otherShip = StateOf(mine->UnderAbordage)->Owner();
  // The line between them is as far from the one as its BoardingSizer lies from its middle.
  float side = SideBySide::SideOf(otherShip, myShip);
  bool isOver = myShip.ToLocal(place).x * side > mine->BoardingSizer->LocalPosition().x;
  const Object& ship = isOver ? otherShip : myShip;
  Vec3 local = ship.ToLocal(place);
  local.y = ship.Get<Deck>()->HeightAt(local) + offset;
  return {place.x, ship.ToWorld(local).y, place.z};
}
