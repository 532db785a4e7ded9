#include <cstdio>

#include "bench/best.h"
#include "engine/picture/gl.h"
#include "engine/picture/picture.h"
#include "engine/scene/scenes.h"
#include "game/world/fog_of_war_system.h"

// What it costs to lift the fog of the map: at sea every few seconds, on the map in each frame.

int main() {
  Scenes::Open("Game");
  Frame();
  FogOfWarSystem& fog = *FogOfWarSystem::Instance;
  float x = -2.2f;
  auto sail = [&] { fog.ExternalUpdate({x += 0.0004f, 0, 0}); };
  std::printf("the ship sees more: %.3f ms\n", Best(1000, sail));
  x = -2.2f;
  fog.ClearPersistenFog();
  std::printf("its picture is painted too: %.3f ms\n", Best(1000, [&] {
                sail();
                fog.OnFrame();
              }));

  Picture::Read();  // or there would be no card
  Texture picture{.width = 256, .height = 128, .painted = std::vector<uint8_t>(256 * 128 * 4, 200)};
  std::printf("and sent to the card: %.3f ms more\n", Best(100, [&] {
                picture.Changed();
                CardTexture::Of(Asset<Texture>(&picture));
              }));
  Engine::Reset();
}
