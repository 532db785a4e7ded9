// What looks about: a stone face whose eyes follow the ship, and a turtle.

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/v_math.h"
#include "game/ships/ship_state.h"
#include "game/world/life/whim.h"

// Looks along its z, mostly at the player's ship, and never quite still.
class Eye : public Component {
 public:
  void OnFirstRun() override { Eye_Forward = Owner().ForwardAxis() * 2.5f; }

  void OnFrame() override {
    if (randomizerLook.Comes(0.3f, 2))
      randomFactorTarg = {Chance::show.Range(-0.3f, 0.3f), Chance::show.Range(-0.3f, 0.3f),
                          Chance::show.Range(-0.15f, 0.7f)};
    V_math::Flow(randomFactor, randomFactorTarg, 2, 3, false);
    if (!MyShip()) return;
    Vec3 place = Owner().Position(), ship = MyShip()->Owner().Position();
    Vec3 target = randomFactor + Lerp(place + Eye_Forward, ship, 0.25f);
    Owner().SetRotation(Quat::LookRotation(target - place));
  }

 private:
  Whim randomizerLook;
  Vec3 Eye_Forward, randomFactor, randomFactorTarg;
};

// Turns aside now and then. The neck of its model leads along z, so it lies on its back.
class Turtle_Head : public Component {
 public:
  void OnFrame() override {
    if (TimeToRot.Comes(2.1f, 4.5f)) {
      TargRot = Chance::show.Range(-16.0f, 16.0f);
      TargRotX = Chance::show.Range(-5.0f, 5.0f);
    }
    V_math::Flow(RotX, TargRotX, 12, 13, false);
    V_math::Flow(Rot, TargRot, 19, 20, false);
    Owner().SetLocalEuler({RotX - 90, Rot, 2 * RotX});
  }

 private:
  Whim TimeToRot{2};
  float RotX = 0, Rot = 0, TargRotX = 0, TargRot = 0;  // degrees
};

static const ComponentClass<Eye> registeredEye("Eye");
static const ComponentClass<Turtle_Head> registeredHead("Turtle_Head");
