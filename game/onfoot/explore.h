#pragma once

#include "engine/assets/asset.h"
#include "engine/scene/component.h"

class Template;

// The captain on foot. Boarding fights, landings and walks over islands will be begun and ended here.
class Explore : public Component {
 public:
  static inline Ref<Explore> Singletone;
  static inline bool ExploreMode = false;   // on foot, wherever
  static inline bool AbordageMode = false;  // on an enemy's deck

  bool FREE_EXPLORE = false;             // on a walk over an island
  Asset<Template> HitFromShipTelegraph;  // marks where a ball will hit the deck

  // Onto the deck of the ship that the player's has grappled.
  static void InitBoarding() {}
  // Back to the helm, from wherever he is.
  void ExitBoarding(bool /*changeCamera*/, bool /*victory*/) {}
  // All ships but the player's and the towers, and what floats around a landing.
  static void DestroySeaContent();

  static void Fields(FieldList& f);
  void OnCreated() override { Singletone = this; }
};
