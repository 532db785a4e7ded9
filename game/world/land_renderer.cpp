#include "game/world/land_renderer.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/assets/errand.h"
#include "engine/picture/camera.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "game/world/close_land.h"
#include "game/world/land.h"

static const ComponentClass<LandRenderer, MeshRenderer> registered("LandRenderer");

// All pieces of the same model share it.
struct LandRenderer::Close {
  Errand<Mesh> work;
  std::optional<Mesh> mesh;

  const Mesh& Take() {
    if (!mesh) mesh.emplace(work.Take());
    return *mesh;
  }
};

// "land/33-up" is the upper shore of the land "33".
std::shared_ptr<LandRenderer::Close> LandRenderer::NewClose() const {
  static std::map<std::string, std::weak_ptr<Close>> all;
  std::weak_ptr<Close>& known = all[mesh->path + LookOf(0).path];
  if (std::shared_ptr<Close> made = known.lock()) return made;
  const Material& woods = LookOf(1);
  Color low = woods.GetColor("_Low"), lobes = woods.GetColor("_Lobes");
  size_t name = mesh->path.find('/') + 1, side = mesh->path.find('-');
  auto made = std::make_shared<Close>(Errand<Mesh>(
      [model = std::make_shared<Mesh>(*mesh), land = mesh->path.substr(name, side - name),
       isShore = side != std::string::npos, greenery = Greenery{{low.r, low.g}, {lobes.r, lobes.g}}] {
        return CloseLand(*model, Land::Called(land), isShore, greenery);
      }));
  known = made;
  return made;
}

const Mesh* LandRenderer::SeenIn(const View& view) const {
  // The shaders know how near it has to be, too.
  constexpr float near = 10, soon = 13;
  Bounds bounds = WorldBounds();
  Vec3 away = view.eye - bounds.center;
  float way = std::hypot(std::max(std::fabs(away.x) - bounds.extents.x, 0.0f),
                         std::max(std::fabs(away.z) - bounds.extents.z, 0.0f));
  if (way > soon || view.camera.orthographic) {
    close.reset();
    return MeshRenderer::SeenIn(view);
  }
  if (!close) close = NewClose();
  return way > near ? MeshRenderer::SeenIn(view) : &close->Take();
}
