#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "bench/first_sight.h"
#include "engine/interface/control.h"
#include "engine/picture/ahead.h"
#include "game/save/saves_manager.h"

// What it costs to open the shop by its button, when its pictures are no more on the card, and to turn from
// card to card: of the frames that follow the longest, against an ordinary one before. Processor time of the
// game's thread.

namespace {

constexpr int Cards = 8;

void Press(const char* button) { World::Find(button)->Get<Button>()->Click(); }

// Prints an ordinary frame, the longest one after the shop was opened, and one for each further card.
int Visit() {
  if (!OpenSea()) return 1;
  SavesManager::Profile()->tutorialAsked = SavesManager::Profile()->tutorialFinished = true;
  // To draw them takes long where no graphics card does it.
  for (int i = 0; i < 300; ++i) Frame();
  Ahead::LetGo();
  for (int i = 0; i < 30; ++i) ShowFrame();
  std::printf("%f\n", LongestAfter([] {}));
  std::printf("%f\n", LongestAfter([] { Press("ShopHudButton"); }));
  for (int card = 1; card < Cards; ++card) {
    for (int i = 0; i < 20; ++i) ShowFrame();
    std::printf("%f\n", LongestAfter([] { Press("Next"); }));
  }
  Window::Close();
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  if (count > 1) return Visit();
  auto least = LeastOfRuns<1 + Cards>(arguments[0]);
  std::printf(
      "beyond an ordinary frame of %.2f ms:\n  %.2f ms to open the shop\n  %.2f ms to turn to another card\n",
      least[0], least[1] - least[0], *std::max_element(least.begin() + 2, least.end()) - least[0]);
}
