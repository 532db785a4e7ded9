#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// What is seen of a shot that cannot miss: it flies from where it appears to its target, and is gone there.
class Lob : public Component {
 public:
  float height = 0;  // of its arc
  Ref<Object> target;
  float seconds = 1;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  Vec3 from;
  float age = 0;
};
