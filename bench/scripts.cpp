#include <cstdio>

#include "bench/best.h"
#include "engine/scene/scenes.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/world/new_global_map.h"

// What it costs to let 400 scripts of 25 steps go on, to load them with all their markers on the map, and to
// see anew what each marker tells.

namespace {

constexpr int Scripts = 400, Steps = 25;

// Half of the scripts wait at a condition, the others at their place on the map.
NewEvent Story(int number) {
  using enum CommandTypes;
  CMD rich{.type = IfHasItem, .IF = true, .param_int = {-2, 1'000'000'000}};
  CMD place{.type = Town,
            .WAIT = true,
            .param_int = {0, 5, 9},
            .param_flo = {0.01f * static_cast<float>(number), 0}};
  NewEvent story{.ID = "story_" + std::to_string(number), .NAME = "story", .HAVE_QWEST = true, .ENABLE = 1};
  story.SCR.push_back(number % 2 ? rich : place);
  story.SCR.resize(Steps, rich);
  return story;
}

}  // namespace

int main() {
  Scenes::Open("Game");
  Frame();
  List<NewEvent> stories;
  for (int i = 0; i < Scripts; ++i) stories.push_back(Story(i));
  Events::SetAsset(std::move(stories));
  std::printf("all go on: %.3f ms\n",
              Best(100, [] { Events::Singletone->NEW_DisablingEnablingEventsPoint(); }));
  std::printf("all are loaded: %.1f ms\n", Best(1, [] { Events::ResetEvents(); }));
  NewGlobalMap::MapShowed = true;
  std::printf("all markers are refreshed: %.3f ms\n", Best(100, [] {
                Events::Singletone->Refresh_small_icons();
                Events::Singletone->OnLate();
              }));
  Engine::Reset();
}
