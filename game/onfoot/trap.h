#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// Knifes in the ground. They spring when somebody comes near, and strike half a second later: whoever hears
// the click and runs on, or jumps back, gets away. They never lie in wait again, and are seen to lie broken.
class Trap : public Component {
 public:
  bool Pila = false;      // a saw, which runs along its groove and then stands in the way; else knives
  bool Actvated = false;  // it has sprung
  Ref<Object> Knifes;     // the knives, or the saw
  Ref<Object> Broken;     // what is left of knives
  Ref<Object> Glint;      // by which one notices it before,
  Ref<Object> Pfx;        // and dust and sparks from when it springs

  void Spring(bool isHeard);

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void LieInWait();
  void RaiseKnives();
  void Strike() const;
  void RunSaw();

  float TickTock = 0;  // seconds since it sprang
  Vec3 place;          // of the blades
  float stoodFor = 0;  // seconds, since they have struck
  float PilaDmgFreq = 0;
  bool PilaDmgPlayerOnce = true;  // the saw has not yet hurt the captain
};
