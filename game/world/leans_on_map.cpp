#include "engine/scene/fields.h"
#include "engine/scene/object.h"

// Leans a model on the map away from whoever looks at it, as he sees it from above: so its side shows on any
// course.
class LeansOnMap : public Component {
 public:
  float angle = 40;

  static void Fields(FieldList& f) { f.Content("angle", &LeansOnMap::angle); }

  void OnLate() override {
    Owner().SetRotation(Quat::AxisAngle(Right, angle) * Owner().Parent()->Rotation());
  }
};

static const ComponentClass<LeansOnMap> registered("LeansOnMap");
