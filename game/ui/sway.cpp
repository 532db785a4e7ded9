#include "engine/base/time.h"
#include "engine/scene/fields.h"

// Keeps an ornament of the interface in motion: it turns, rocks like a ship, or comes slowly nearer.
class Sway : public Component {
 public:
  float turn = 0;    // degrees a second, clockwise
  float rock = 0;    // degrees to either side
  float period = 2;  // seconds, there and back
  float from = 1;    // the scale with which it appears; it settles at 1

  static void Fields(FieldList& f) {
    f.Content("turn", &Sway::turn);
    f.Content("rock", &Sway::rock);
    f.Content("period", &Sway::period);
    f.Content("from", &Sway::from);
  }

  void OnFirstRun() override { Show(); }
  void OnFrame() override {
    age += Time::RealFrame();
    Show();
  }

 private:
  void Show() {
    float scale = Lerp(1.0f, from, std::exp(-age));
    Owner().SetLocalScale({scale, scale, 1});
    Owner().SetLocalEuler({0, 0, rock * std::sin(age / period * 360 * DegToRad) - turn * age});
  }

  float age = 0;
};

static const ComponentClass<Sway> registered("Sway");
