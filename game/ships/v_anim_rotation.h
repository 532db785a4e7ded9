#pragma once

#include "engine/scene/component.h"

// Spins its object. Whoever wants it to turn gives it a speed, and that runs down again.
class V_AnimRotation : public Component {
 public:
  float RotX = 0, RotY = 0, RotZ = 0;                                   // degrees
  float SpeedX = 0, SpeedY = 0, SpeedZ = 0;                             // degrees a second
  float Decr_Speed_RotX = 0, Decr_Speed_RotY = 0, Decr_Speed_RotZ = 0;  // what they lose in a second
  bool useUnscaledTime = false;                                         // the object turns during a pause too

  static void Fields(FieldList& f);
  void OnFrame() override;
};
