#pragma once

#include "engine/scene/component.h"

// The end of the road when a main scene cannot be loaded: the player is told so, and can leave. If even the
// scene that tells him is damaged, a box of the desktop does.
class LoadFailure : public Component {
 public:
  static void Tell(int mainScene);
  // That box. It needs none of the game's files, and so speaks English.
  static void Alert();

 private:
  Routine ShowMessage();
};
