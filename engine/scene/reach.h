#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// Draws a limb to its object: the limb's end comes to lie where this object is, and as it lies. So a clip
// only says where hands and feet go, and a foot stays where it stands, whatever the body above it does.
//
// At rest the limb hangs straight down.
class Reach : public Component {
 public:
  Ref<Object> upper, lower, end;  // its bones, each below the one before
  Ref<Object> shoulder;           // lies on it, and goes half as far
  Vec3 bend = Forward;            // where its knee or elbow goes while it hangs
  Vec3 shrug;                     // so far its joint itself goes while it is raised
  bool isCarried = false;         // goes with the body that has the limb, as a hand does
  float lift = 0;                 // by so much it ends higher, for whoever knows the ground there

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  Ref<Object> top;  // in which both move
  Pose bodyAtRest;
  Vec3 jointAtRest;
};
