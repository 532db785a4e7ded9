#pragma once

#include <span>

#include "game/events/landings.h"
#include "game/onfoot/landing_clutter.h"

// Whom and what the captain meets on each kind of treasure landing, beside its own scenery.
struct LandingKind {
  ExploreLevelName name;
  const char* id;  // as the scripts of `drive` call it
  enum Friends { None, Crew, Village } friends;
  int leastGuards, mostGuards;
  float seconds;  // that its task takes: a bench reckons with them
  LandingClutter::Rules clutter;

  static std::span<const LandingKind> All();
  // The one that Explore::Level_Type names.
  static const LandingKind& Current();
};
