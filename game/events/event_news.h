#pragma once

#include <string>

#include "engine/scene/signal.h"

// What scripts and fights tell whoever stands above them. Who hears it is in game/session/listeners.cpp.
struct EventNews {
  // The captain has won something: a good moment to ask him for a favour. The reports call it by this name.
  static inline Signal<const std::string&> GoodMoment;
  // The ship is too battered to fight without her captain.
  static inline Signal<> AutoFightRefused;
};
