#include <cstdio>

#include "bench/best.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/showpiece_row.h"

// What it costs to compute the player's ship, as every ship that the computer launches asks for in depth, and
// to look at the next one in the shipyard.

int main() {
  Scenes::Open("Game");
  Frame();
  for (bool deep : {false, true})
    std::printf("the ship's numbers%s: %.3f ms\n", deep ? ", in depth" : "",
                Best(1000, [deep] { ConfigPanel::CalculateShipParametrs(deep, true); }));

  ConfigPanel::Singleton->CallDecor();
  for (int i = 0; i < 60; ++i) Frame();
  ShowpieceRow& ships = *World::First<ShowpieceRow>();
  double longest = 0;
  for (const ShowpieceRow::Tile& ship : ships.All())
    longest = std::max(longest, Milliseconds([&] { ships.Choose(ship); }));
  double all = Best(1, [&ships] {
    for (const ShowpieceRow::Tile& ship : ships.All()) ships.Choose(ship);
  });
  std::printf("another ship for sale: %.2f ms, at first up to %.2f ms\n", all / ships.All().Count(), longest);
  Engine::Reset();
}
