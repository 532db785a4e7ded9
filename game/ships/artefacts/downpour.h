#pragma once

#include "game/ships/artefacts/artefact_kind.h"

// What an artefact calls down from the sky for some seconds, on friend and foe alike.
struct Downpour {
  float lead;  // it is aimed at where the target will be after so many seconds
  float radius;
  float from, until, every;  // seconds

  // Whoever stays in it is struck so many times.
  constexpr int Strikes() const { return 1 + static_cast<int>((until - from) / every); }
};

constexpr Downpour Meteors{.lead = 3.9f, .radius = 1, .from = 3.7f, .until = 5.3f, .every = 0.75f};
constexpr Downpour Hail{.lead = 3.5f, .radius = 1.5f, .from = 1.5f, .until = 6.5f, .every = 0.3f};

constexpr int StrikesOfCast(ArtefactKind kind) {
  return kind == ArtefactKind::Meteor ? Meteors.Strikes() : kind == ArtefactKind::Freeze ? Hail.Strikes() : 1;
}
