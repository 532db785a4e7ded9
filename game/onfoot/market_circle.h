#pragma once

#include "engine/scene/component.h"

// A circle on the ground, before a stall or a tavern. Whoever steps into it with his sword sheathed trades or
// hires there, and leaves it before he can do so again.
class MarketCircle : public Component {
 public:
  Ref<Object> OpenArea;
  bool OpenStore = false;   // hold, warehouse and market
  bool OpenTabern = false;  // the crew

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  bool OpenedOnce = false;
};
