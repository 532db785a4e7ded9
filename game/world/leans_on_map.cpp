#include <cmath>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"

// Leans a ship on the map away from whoever looks at it, as he sees it from above, and turns her no farther
// north or south than that her side still shows: from astern nobody knows her.
class LeansOnMap : public Component {
 public:
  float angle = 40;

  static void Fields(FieldList& f) { f.Content("angle", &LeansOnMap::angle); }

  void OnLate() override {
    constexpr float steepest = 32, clearly = 0.2f, pace = 0.15f;
    const Vec3 bow = Owner().Parent()->Rotation() * -Forward;
    if (std::abs(bow.x) > clearly) side = std::copysign(1.0f, bow.x);
    const float north = Clamp(std::atan2(bow.z, std::abs(bow.x)) * RadToDeg, -steepest, steepest) * DegToRad;
    const Vec3 shown{side * std::cos(north), 0, std::sin(north)};
    const Quat wanted = Quat::AxisAngle(Right, angle) * Quat::LookRotation(-shown);
    Owner().SetRotation(Blend(Owner().Rotation(), wanted, pace));
    // Her yards are braced for one tack; on the other one they would be seen from their ends.
    Owner().SetLocalScale({side * north > 0 ? -1.0f : 1.0f, 1, 1});
  }

 private:
  float side = 1;  // east, or west at -1
};

static const ComponentClass<LeansOnMap> registered("LeansOnMap");
