#pragma once

#include <string>

#include "engine/scene/signal.h"

// What scripts and fights tell whoever stands above them. Who hears it is in game/session/listeners.cpp.
struct EventNews {
  // The captain has won something: a good moment to ask him for a favour. The reports call it by this name.
  static inline Signal<const std::string&> GoodMoment;
  // A fight is over, and its task wants no more of it, whoever may be left.
  static inline Signal<> TaskMet;
  // A fight is over, but not as its task wants it: this line says what is missing.
  static inline Signal<const std::string&> TaskMissed;
  // The ship is too battered to fight without her captain.
  static inline Signal<> AutoFightRefused;
};
