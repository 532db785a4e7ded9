#pragma once

#include "game/core/singleton.h"

// The veil with a spinner that keeps hands off the game while it waits for an outside service will live here.
class WaitLocker : public SingletonBehaviour<WaitLocker> {
 public:
  void Hide() {}
};
