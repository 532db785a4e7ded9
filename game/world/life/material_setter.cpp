#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"

// Gives all that its object shows one look: a living thing becomes a statue. The shade at its feet is none of
// it.
class MaterialSetter : public Component {
 public:
  Asset<Material> m;

  static void Fields(FieldList& f) { f.Content("m", &MaterialSetter::m); }

  void OnFirstRun() override {
    for (const Ref<MeshRenderer>& renderer : Owner().GetAllBelow<MeshRenderer>()) {
      if (renderer->Owner().Name() == "Shade") continue;
      for (int part = 0; part < std::ssize(renderer->mesh->parts); ++part) renderer->Wear(m, part);
    }
  }
};

static const ComponentClass<MaterialSetter> registered("MaterialSetter");
