#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// Somebody ashore who goes his own way: to a place, where he stays, or is seen no more. Nobody fights him
// meanwhile. It is there only as long as he walks.
class Stroll : public Component {
 public:
  static void Send(Object& person, Object& place, bool isFarewell);
  // A little more in each frame.
  static void Turn(Object& person, const Vec3& way);

  static void Fields(FieldList&) {}
  void OnFrame() override;

 private:
  void Arrive();

  Ref<Object> goal;
  bool isFarewell = false;
};
