#include <cstdio>

#include "bench/best.h"
#include "engine/scene/scenes.h"
#include "game/outfit/config_panel.h"

// What it costs to compute the player's ship. Every ship that the computer launches asks for it in depth.

int main() {
  Scenes::Open("Game");
  Frame();
  for (bool deep : {false, true})
    std::printf("the ship's numbers%s: %.3f ms\n", deep ? ", in depth" : "",
                Best(1000, [deep] { ConfigPanel::CalculateShipParametrs(deep, true); }));
  Engine::Reset();
}
