#pragma once

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/scene/template.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "tests/game_test.h"

// The game at sea, and ships to put beside the player's.
class FleetTest : public GameTest {
 protected:
  void SetUp() override {
    atSea = true;
    Start();
    Frames(1);
  }

  static Ship& Me() { return *B_Core::MyShip; }
  // For whoever asks no more of her.
  static ShipState& Mine() { return *MyShip(); }
  static Vec3 Beside(float x, float z) {
    Vec3 me = MyShip()->Owner().Position();
    return {me.x + x, 0, me.z + z};
  }
  static const ShipParams& Class(std::string_view id) { return *ShipListLoader::Find(id); }

  static Ref<Object> PutIslet(const Vec3& place) {
    return World::Copy(*Assets::Load<Template>("islet"), Pose{place});
  }
  // None of these has had its first run, or has a captain. Their places are counted from the player's.
  static Ref<Ship> Spawn(const ShipParams& params, ShipLaunch launch);
  static Ref<Ship> Spawn(int flag, float x = 5, float z = 0);
  // Without any looks.
  static Ref<Ship> Bare(int guns, bool isTower, float x = 5, float z = 0);

  template <class T>
  static int CountOf() {
    int count = 0;
    for ([[maybe_unused]] T& one : World::All<T>(Among::All)) ++count;
    return count;
  }
};
