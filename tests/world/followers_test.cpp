/*
 * Checks that a sleeping child wakes when its place moves from Beside(5.3f, 0) to Beside(4.8f, 0),
 * and that it is not woken again once put back to sleep there.
 */
#include "engine/scene/type.h"
#include "tests/ships/fleet_test.h"

namespace {

using Followers = FleetTest;

TEST_F(Followers, SomethingAwaitsThePlayerOnce) {
  Ref<Object> place = Object::Create("Place"), surprise = Object::Create("Surprise", place);
  place->SetPosition(Beside(5.3f, 0));
  surprise->SetActive(false);
  place->Add(*ComponentType::Find("PlayFromDst"));
  Frames(2);
  EXPECT_FALSE(surprise->IsActive());
  place->SetPosition(Beside(4.8f, 0));
  Frames(2);
  EXPECT_TRUE(surprise->IsActive());
  surprise->SetActive(false);
  Frames(2);
  EXPECT_FALSE(surprise->IsActive());
}

}  // namespace
