#pragma once

#include "engine/base/math.h"
#include "engine/scene/signal.h"

class Ship;
struct Broadside;

// What the ships tell of themselves. They know neither the helm nor its cameras: who acts on the news, and in
// which order, stands in game/session/listeners.cpp.
struct ShipNews {
  // The player has another ship, and she is complete.
  static inline Signal<Ship&> CaptainAboard;
  static inline Signal<> CaptainDefeated;
  // By the player.
  static inline Signal<const Ship&, const Broadside&> BroadsideFired;
  static inline Signal<> AmmunitionSpent;
  // Other artefacts can be used than before.
  static inline Signal<> ArtefactsChanged;
  // A ball will strike the deck on which the captain fights.
  static inline Signal<Vec3> DeckAimedAt;
};
