#include "engine/scene/fields.h"
#include "engine/scene/object.h"

// Keeps its object where another one is, however that turns.
class Position_fallow : public Component {
 public:
  Ref<Object> align_to;

  static void Fields(FieldList& f) { f.Content("align_to", &Position_fallow::align_to); }
  void OnLate() override { Owner().SetPosition(align_to->Position()); }
};

static const ComponentClass<Position_fallow> registered("Position_fallow");
