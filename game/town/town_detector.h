#pragma once

#include "engine/scene/component.h"

// Stands on a harbour at sea, and calms the water before it. Ships will enter the town by it.
class TownDetector : public Component {
 public:
  static void Fields(FieldList&) {}
  void OnFrame() override;
  void OnDestroyed() override;
};
