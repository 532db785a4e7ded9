#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/routine.h"

class Camera;
class Ship;

// The living sea behind the main menu: the captain's own ship as he left her, under sail at the hour of his
// calendar, and what passes by. Its camera looks past her toward the light, and is the player's eye until
// play begins and all of it is destroyed.
class MenuView : public Component {
 public:
  float speed = 0.3f;    // of the ship, in units a second; the view sails along
  float lightAside = 0;  // degrees from the sun, or the moon, to the middle of the view
  float passage = 140;   // what has fallen so far astern comes up again ahead
  Ref<Camera> Eye;
  Ref<Object> Berth;      // where a ship of length 1 would sail; larger ones are farther off
  Ref<Object> PassingBy;  // islands and sails

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  Routine LookAfterShip();
  void Launch(Ship& ship);
  void FaceTheLight();
  void SailOn();

  Vec3 berth;
  Ref<Ship> shown;
  Ref<Object> likeness;  // of that ship
};
