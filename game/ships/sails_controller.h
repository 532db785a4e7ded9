#pragma once

#include <optional>

#include "engine/scene/component.h"

// Shows how much canvas a ship carries. Each kind of rig has its own way of doing that.
class SailsController : public Component {
 public:
  // From 0, furled, to 1.
  virtual void SetSails(float value) = 0;
  // What stands along the ship goes over, and yards are braced round, if this rig has that.
  virtual void GoOver() {}
  // Whether the canvas may flutter.
  bool WindAllowed() const { return windAllowed; }
  // From 1, the wind from the left, to -1: where those sails are that stand along the ship.
  std::optional<float> tack;
  // The same for how yards are braced.
  std::optional<float> yards;

  static void Fields(FieldList& f);

 protected:
  bool windAllowed = false;
};
