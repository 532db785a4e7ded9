#include <cstdio>

#include "bench/best.h"
#include "engine/base/random.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/world/sea_start.h"

// What ships cost that only sail, in the real game and without a window: the rest of a frame is the battle's.

namespace {

// In rows around the player, all under full sail, and near enough not to be taken off the sea.
void SpawnFleet(int count) {
  constexpr const char* classes[] = {"Cutter", "Xebec", "Brig", "Corvette", "Galleon", "Junk2"};
  constexpr int row = 20;
  Vec3 middle = B_Core::MyShip->Owner().Position();
  for (int i = 0; i < count; ++i) {
    float x = static_cast<float>(i % row - row / 2) + 0.5f, z = static_cast<float>(i / row - count / row / 2);
    B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::Find(classes[i % 6]), {.Flag = i % 2 * 100 + 5,
                                                                             .SpounX = middle.x + x * 2.2f,
                                                                             .SpounY = middle.z + z * 2.6f,
                                                                             .isAI = true,
                                                                             .TargetSpped = 1});
  }
}

void Clear() {
  Ship::ClearShips();
  Frame();
}

}  // namespace

int main() {
  Random::Seed(7);
  Scenes::Open("Game");
  SeaStart::sendsSquadrons = false;
  Frame();
  Frame();
  for (int count : {0, 50, 400}) {
    SpawnFleet(count);
    for (int i = 0; i < 120; ++i) Frame();
    double frame = Best(120, Frame);
    std::printf("%3d ships beside the player's: %.3f ms a frame\n", Ship::ShipsArray.Count() - 1, frame);
    Clear();
  }
  constexpr int few = 6;
  double life = Best(10, [] {
    SpawnFleet(few);
    Frame();
    Clear();
  });
  std::printf("one ship, from its spawn through its first run to its end: %.3f ms\n", life / few);
  Engine::Reset();
}
