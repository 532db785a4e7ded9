#pragma once

// The lines of content/scenes/main.txt. Each of these scenes opens the next.
namespace MainScenes {

constexpr int Loader = 0, Logos = 1, Game = 2;

}  // namespace MainScenes
