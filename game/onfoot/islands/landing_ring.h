#pragma once

#include "engine/scene/component.h"

// The ring on the water before an island that the captain can explore: a ship that sails into it lands there.
// Whoever finds himself in it, after a walk, a fight or a look at the chart, has to leave it first.
class LandingRing : public Component {
 public:
  static inline Ref<LandingRing> inSight;  // of the ship, and near; none elsewhere

  Ref<Object> Open, Closed;  // what is seen of it

  bool IsOpen() const { return isOpen; }
  // She sails for one, and so for the land behind it.
  static bool IsAhead();

  static void Fields(FieldList& f);
  void OnEnabled() override { isOpen = false; }
  void OnDisabled() override;
  void OnFrame() override;

 private:
  bool isOpen = false;
};
