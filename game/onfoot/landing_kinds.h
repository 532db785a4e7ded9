#pragma once

#include <span>

#include "game/events/landings.h"
#include "game/onfoot/landing_clutter.h"

// Whom and what the captain meets on each kind of treasure landing, beside its own scenery.
struct LandingKind {
  ExploreLevelName name;
  enum Friends { None, Crew, Village } friends;
  int leastGuards, mostGuards;
  LandingClutter::Rules clutter;

  static std::span<const LandingKind> All();
  // The one that Explore::Level_Type names.
  static const LandingKind& Current();
};
