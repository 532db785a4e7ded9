#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/scene.h"

// Loading and closing scenes: the files of content/scenes. A main scene takes the place of everything but
// what Object::KeepAcrossScenes has kept; others are loaded beside it. One that is missing or cannot be read
// is logged, and all stays as it was.
namespace Scenes {

struct Task;

// What is on its way over several frames, always the same number of them:
//
//   auto loading = Scenes::AddLater("Harbour");
//   while (!loading->IsDone()) co_await NextFrame();
class Loading {
 public:
  // The progress once the file is read, and all that is left is to open the scene.
  static constexpr float Read = 0.9f;

  // Also when there is nothing to load.
  bool IsDone() const { return progress >= 1; }
  float Progress() const { return progress; }
  // None until it is done, and when it failed.
  Ref<Scene> Result() const { return result; }
  // While it is held, a scene that has been read waits.
  void Hold(bool on) { isHeld = on; }

 private:
  friend struct Task;

  float progress = 0;
  bool isHeld = false;
  Ref<Scene> result;
};
using LoadingPointer = std::shared_ptr<Loading>;

// Whoever plays opens a scene once, and tests a thousand times: for these, main scenes are kept as they were
// read.
inline bool keepsRead = false;

// The main scenes have numbers: the lines of content/scenes/main.txt, from 0.
std::string MainName(int number);

// Replaces the scenes at the start of the next frame, before its first runs: whoever asks finishes its own
// frame.
void Open(std::string_view name);
inline void Open(int number) { Open(MainName(number)); }
LoadingPointer OpenLater(std::string_view name);
inline LoadingPointer OpenLater(int number) { return OpenLater(MainName(number)); }

// At once; none when there is no such scene. New objects go on belonging to the active scene, which stays the
// same.
Ref<Scene> Add(std::string_view name);
LoadingPointer AddLater(std::string_view name);

// With all its objects, at once.
void Close(Ref<Scene> scene);
LoadingPointer CloseLater(Ref<Scene> scene);

// The loaded scene of this name.
Ref<Scene> Find(std::string_view name);

// For the engine's loop.
void Advance();
void Reset();

}  // namespace Scenes
