#pragma once

#include "engine/scene/component.h"

// Water that burns with a pale fire. It spares the living, and consumes the ships of the Returned.
class BurnReturners : public Component {
 public:
  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnStep() override;

 private:
  float fracDmg = 0;  // seconds since the last burn
};
