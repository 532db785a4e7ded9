#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "game/onfoot/underfoot.h"

namespace {

// Something flat that is drawn on the ground ashore: wherever it is put, its mesh follows each hump below it.
class LiesOnLand : public Component {
 public:
  static void Fields(FieldList& f) { f.Content("above", &LiesOnLand::above); }

  void OnLate() override {
    Vec3 place = Owner().Position();
    if (place == last) return;
    last = place;
    MeshRenderer& renderer = *Get<MeshRenderer>();
    const std::vector<MeshVertex>& flat = renderer.mesh->Whole().vertices;
    Mesh& bent = renderer.OwnMesh();
    for (size_t i = 0; i < flat.size(); ++i) {
      Vec3 corner = Owner().ToWorld(flat[i].position);
      corner.y = Underfoot::LandAt(corner) + above;
      bent.vertices[i].position = Owner().ToLocal(corner);
    }
    bent.Update();
  }

 private:
  float above = 0.002f;
  Vec3 last{0, -1e6f, 0};
};

const ComponentClass<LiesOnLand> registered("LiesOnLand");

}  // namespace
