#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/ships/ship_state.h"

// Takes the helm of a ship that a script has spawned, steers it from mark to mark, and keeps the times.
class Helmsman : public Component {
 public:
  List<Vec2> legs;    // each from the mark before, along x and z
  List<float> times;  // in seconds, of those that are sailed
  bool hasArrived = false;

  static void Fields(FieldList& f) {
    f.Content("legs", &Helmsman::legs);
    f.Game("times", &Helmsman::times);
    f.Game("hasArrived", &Helmsman::hasArrived);
  }

  void OnFirstRun() override {
    StateOf(Owner())->hasCaptain = false;
    lastMark = Place();
  }

  void OnFrame() override {
    if (hasArrived) return;
    clock += Time::Frame();
    Vec2 leg = legs[times.Count()], toMark = lastMark + leg - Place();
    if (Dot(toMark, leg) > 0) return Steer(toMark);
    times.push_back(std::exchange(clock, 0.0f));
    lastMark += leg;
    hasArrived = times.Count() == legs.Count();
  }

 private:
  Vec2 Place() const { return {Owner().Position().x, Owner().Position().z}; }

  void Steer(Vec2 toMark) {
    constexpr float HardOver = 20;  // degrees off the course
    ShipState& ship = *StateOf(Owner());
    float course = std::atan2(-toMark.x, -toMark.y) * RadToDeg;
    ship.Ship_RotationChange = Clamp(SignedDegrees(course - ship.Ship_RotationCurr360) / HardOver, -1, 1);
  }

  Vec2 lastMark;
  float clock = 0;
};

static const ComponentClass<Helmsman> registered("Helmsman");
