#pragma once

#include <functional>

// The three text files in which earlier versions kept settings, profile and quests. They are converted once,
// all or nothing, and are renamed to "*.old" when the new files are safe on the disk.
namespace OldSaves {

// Where there are some, they take the place of the game that `loadPresentGame` brings into the scene.
void Convert(const std::function<void()>& loadPresentGame);

}  // namespace OldSaves
