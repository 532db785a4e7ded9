#pragma once

#include "engine/base/math.h"
#include "engine/scene/signal.h"

class Ship;
class ShipState;
struct Broadside;

// What the ships tell of themselves. They know neither the helm nor its cameras: who acts on the news, and in
// which order, stands in game/session/listeners.cpp.
struct ShipNews {
  // The player has another ship, and she is complete.
  static inline Signal<Ship&> CaptainAboard;
  static inline Signal<> CaptainDefeated;
  // The player's ship is under water, and boats have taken him off.
  static inline Signal<> CaptainRescued;
  // The player's ship has come so much farther at sea that the chart notes it.
  static inline Signal<> CameFarther;
  // The player wants to fire, whether a gun can or not.
  static inline Signal<> FireOrdered;
  // A ship or a tower is beaten, and a ship is taken: whoever asks for such deeds counts them.
  static inline Signal<const ShipState&> Destroyed, Boarded;
  // Another ship, a tower or a beast is beaten, by whomever, and meets its end now. A prize does that only
  // when the captain has let go of her.
  static inline Signal<const ShipState&> Fallen;
  // In a room: this game has taken the helm of a ship that another one has driven.
  static inline Signal<> HelmTaken;
  // The player's faction has changed: the tile of its flag.
  static inline Signal<int> ColoursChanged;
  // By the player.
  static inline Signal<const Ship&, const Broadside&> BroadsideFired;
  static inline Signal<> AmmunitionSpent;
  // Other artefacts can be used than before.
  static inline Signal<> ArtefactsChanged;
  // A ball will strike the deck on which the captain fights.
  static inline Signal<Vec3> DeckAimedAt;
};
