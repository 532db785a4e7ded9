#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "game/onfoot/underfoot.h"

namespace {

// Something flat that is drawn on the ground ashore: wherever it is put, its mesh follows each hump below it.
class LiesOnLand : public Component {
 public:
  static void Fields(FieldList& f) {
    f.Content("above", &LiesOnLand::above);
    f.Content("leans", &LiesOnLand::leans);
  }

  void OnLate() override {
    Vec3 place = Owner().Position();
    if (place == last) return;
    last = place;
    MeshRenderer& renderer = *Get<MeshRenderer>();
    std::vector<Vec3> corners;
    for (const MeshVertex& flat : renderer.mesh->Whole().vertices) {
      Vec3& corner = corners.emplace_back(Owner().ToWorld(flat.position));
      corner.y = Underfoot::LandAt(corner) + above;
    }
    if (leans) Lean(corners);
    Mesh& bent = renderer.OwnMesh();
    for (size_t i = 0; i < corners.size(); ++i) bent.vertices[i].position = Owner().ToLocal(corners[i]);
    bent.Update();
  }

 private:
  // Down a bank or a cliff its lines would be torn wide apart: it leans on the edge above instead.
  static void Lean(std::vector<Vec3>& corners) {
    constexpr float steepest = 0.6f, level = 0.01f;
    auto [low, high] = std::ranges::minmax(corners, {}, &Vec3::y);
    if (high.y - low.y < level) return;
    const std::vector<Vec3> land = corners;
    for (Vec3& corner : corners)
      for (const Vec3& other : land)
        corner.y =
            std::max(corner.y, other.y - steepest * std::hypot(other.x - corner.x, other.z - corner.z));
  }

  float above = 0.002f;
  bool leans = true;  // a great ring would stand in the air there
  Vec3 last{0, -1e6f, 0};
};

const ComponentClass<LiesOnLand> registered("LiesOnLand");

}  // namespace
