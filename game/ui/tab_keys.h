#pragma once

#include "engine/scene/component.h"

// On the tabs of a window: Q and E, or the pad's triggers, go from one to the next. A list in that window can
// be long, and its tabs far away for the cursor.
class TabKeys : public Component {
 public:
  static void Fields(FieldList&) {}
  void OnFrame() override;

 private:
  void Turn(int by) const;
};
