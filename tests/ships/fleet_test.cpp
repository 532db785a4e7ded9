/*
 * Puts ships near the player for the tests, either through the game's own launch or, with Bare,
 * assembled by hand from the few parts needed.
 */
#include "tests/ships/fleet_test.h"

#include "game/ships/buoyancy.h"
#include "game/ships/ship.h"

Ref<Ship> FleetTest::Spawn(const ShipParams& params, ShipLaunch launch) {
  // The launch brings offsets and leaves with a world position, whose z goes into SpounY.
  Vec3 place = Beside(launch.SpounX, launch.SpounY);
  launch.SpounX = place.x;
  launch.SpounY = place.z;
  launch.isAI = true;
  Ref<Ship> ship = B_Core::MySelf->InitShipAsPlayer(params, launch);
  // The launch may yield no ship, which is passed on to the caller.
  if (ship) ship->hasCaptain = false;
  return ship;
}

Ref<Ship> FleetTest::Spawn(int flag, float x, float z) {
  return Spawn(Class("Brig"), {.Flag = flag, .SpounX = x, .SpounY = z});
}

Ref<Ship> FleetTest::Bare(int guns, bool isTower, float x, float z) {
  Ref<Object> object = Object::Create("Bare");
  // Kept inactive until the guns, targets and class are in place.
  object->SetActive(false);
  object->SetPosition(Beside(x, z));
  object->Add<Body>()->kinematic = isTower;
  object->Add<BoxCollider>()->SetSize({0.3f, 0.2f, 1});
  if (!isTower) object->Add<Buoyancy>();
  Ref<Ship> ship = object->Add<Ship>();
  ship->IsTower = isTower;
  ship->hasCaptain = false;
  ship->MyShootPoints = Object::Create("Guns", object);
  ship->MyShootTargets = Object::Create("Targets", object);
  while (guns-- > 0) Object::Create("Gun", ship->MyShootPoints);
  Object::Create("Target", ship->MyShootTargets);
  if (!isTower) ship->ParamsLink = &Class("Brig");
  object->SetActive(true);
  return ship;
}
