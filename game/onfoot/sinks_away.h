#pragma once

#include "engine/scene/component.h"

// Whoever has fallen, and the pieces that he has lost, lie there for a while. Then the ground takes them, so
// that nobody fights in a heap of them for long.
class SinksAway : public Component {
 public:
  // After so many seconds.
  static void Let(Object& thing, float after);

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  float left = 0;
};
