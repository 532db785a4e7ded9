/*
 * Checks which ships the shared list holds after a frame, and which of them outlast ClearShips.
 */
#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/scene/world.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

TEST(ShipList, ClearingLeavesThePlayerAndTheTowers) {
  auto launch = [] { return Object::Create("ship")->Add<Ship>(); };
  Ref<Ship> sunk = launch(), enemy = launch(), tower = launch(), hidden = launch();
  B_Core::MyShip = launch();
  tower->IsTower = true;
  // An inactive ship stays out of the list.
  hidden->Owner().SetActive(false);
  Engine::RunFrame(0.02);
  EXPECT_EQ(Ship::ShipsArray, (List<Ref<Ship>>{sunk, enemy, tower, B_Core::MyShip}));

  World::DestroyNow(Ref<Object>(sunk->Owner()));
  Ship::ClearShips();
  Engine::RunFrame(0.02);
  EXPECT_FALSE(enemy);
  EXPECT_EQ(Ship::ShipsArray, (List<Ref<Ship>>{tower, B_Core::MyShip}));
  // No fixture does this here.
  Engine::Reset();
}
