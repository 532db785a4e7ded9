#include "game/world/land_renderer.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/assets/errand.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/picture/ahead.h"
#include "engine/picture/camera.h"
#include "engine/picture/draw_list.h"
#include "engine/picture/picture.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/ships/ship_state.h"
#include "game/world/close_land.h"
#include "game/world/land.h"
#include "game/world/lane_end.h"

static const ComponentClass<LandRenderer, MeshRenderer> registered("LandRenderer");

// From each end to the nearest one that the quay can already be reached from.
static std::vector<Lane> LanesOn(const Object& isle) {
  std::vector<Lane> lanes;
  std::vector<Vec2> joined, others;
  if (!isle.Parent()) return lanes;
  for (const Ref<LaneEnd>& end : isle.Parent()->GetAllBelow<LaneEnd>()) {
    Vec3 place = isle.ToLocal(end->Owner().ToWorld({end->place.x, 0, end->place.y}));
    (end->isQuay ? joined : others).push_back({place.x, place.z});
  }
  while (!joined.empty() && !others.empty()) {
    Lane next;
    size_t number = 0;
    float nearest = 1e9f;
    for (Vec2 from : joined)
      for (size_t i = 0; i < others.size(); ++i)
        if (float way = (others[i] - from).Length(); way < nearest) {
          next = {from, others[i]};
          nearest = way;
          number = i;
        }
    lanes.push_back(next);
    joined.push_back(next.to);
    others.erase(others.begin() + static_cast<long>(number));
  }
  // None leads to a tower, but no tree stands in its way either.
  constexpr float beside = 0.35f;
  for (const Ref<ShipState>& tower : isle.Parent()->GetAllBelow<ShipState>()) {
    if (!tower->IsTower) continue;
    Vec3 place = isle.ToLocal(tower->Owner().Position());
    lanes.push_back({{place.x - beside, place.z}, {place.x + beside, place.z}});
  }
  return lanes;
}

static std::vector<Paving> PavingsOn(const Object& isle) {
  std::vector<Paving> pavings;
  if (!isle.Parent()) return pavings;
  for (const Ref<LaneEnd>& end : isle.Parent()->GetAllBelow<LaneEnd>()) {
    if (end->paved == Vec2{}) continue;
    Vec3 middle = isle.ToLocal(end->Owner().ToWorld(end->around));
    auto to = [&](Vec3 way) {
      Vec3 edge = isle.ToLocal(end->Owner().ToWorld(end->around + way)) - middle;
      return Vec2{edge.x, edge.z};
    };
    pavings.push_back({middle, to(Right * (end->paved.x / 2)), to(Forward * (end->paved.y / 2))});
  }
  return pavings;
}

// All pieces of the same model share it, but for those with lanes.
struct LandRenderer::Close {
  Errand<Mesh> work;
  std::optional<Mesh> mesh;

  const Mesh& Take() {
    if (!mesh) mesh.emplace(work.Take()).LeaveToCard();
    return *mesh;
  }
};

// "land/33-up" is the upper shore of the land "33". It may be done on any thread.
std::function<Mesh()> LandRenderer::Reckoning() const {
  const Material& woods = LookOf(1);
  Color low = woods.GetColor("_Low"), lobes = woods.GetColor("_Lobes"), heights = woods.GetColor("_Heights");
  size_t name = mesh->path.find('/') + 1, end = mesh->path.find('-');
  auto side = end == std::string::npos ? std::end(Land::SideNames)
                                       : std::ranges::find(Land::SideNames, mesh->path.substr(end + 1));
  return [model = std::make_shared<Mesh>(*mesh), name = mesh->path.substr(name, end - name),
          side = side - Land::SideNames,
          greenery = Greenery{{low.r, low.g}, {lobes.r, lobes.g}, {lobes.b, lobes.a}, heights.b},
          lanes = LanesOn(Owner()), pavings = PavingsOn(Owner())] {
    const Land& land = Land::Called(name);
    return CloseLand(*model, side < Land::Sides ? land.ShoreOn(side) : land, greenery, lanes, pavings);
  };
}

std::shared_ptr<LandRenderer::Close> LandRenderer::NewClose() const {
  static std::map<std::string, std::weak_ptr<Close>> all;
  std::string key = mesh->path + LookOf(0).path;
  for (const Lane& lane : LanesOn(Owner())) key += ToText(lane.to.x) + "/" + ToText(lane.to.y);
  std::weak_ptr<Close>& known = all[key];
  if (std::shared_ptr<Close> made = known.lock()) return made;
  auto made = std::make_shared<Close>(Errand<Mesh>(Reckoning()));
  known = made;
  return made;
}

const Mesh* LandRenderer::SeenIn(const View& view) const {
  // A coarse form that stands alone is the outline of a place from afar.
  if (mesh->path.ends_with("-far")) return MeshRenderer::SeenIn(view);
  // The shaders know how near it has to be, too.
  constexpr float near = 8.5f, soon = 12;
  Bounds bounds = WorldBounds();
  Vec3 away = view.eye - bounds.center;
  float way = std::hypot(std::max(std::fabs(away.x) - bounds.extents.x, 0.0f),
                         std::max(std::fabs(away.z) - bounds.extents.z, 0.0f));
  if (way > soon || view.camera.orthographic) {
    close.reset();
    return MeshRenderer::SeenIn(view);
  }
  // A tile comes near with all its shores: one of them in each frame.
  static int lastBegun = 0;
  if (!close && (way <= near || lastBegun != Time::FrameCount())) {
    close = NewClose();
    lastBegun = Time::FrameCount();
  }
  return way > near ? MeshRenderer::SeenIn(view) : &close->Take();
}

// Its shader does more for those who are near.
static const Material& NearLookOf(const Material& look) {
  static std::map<std::string, Material> all;
  auto [known, isNew] = all.try_emplace(look.path, look);
  if (isNew) known->second.shader += "+NEAR";
  return known->second;
}

void LandRenderer::ListParts(DrawList& list) const {
  const View& view = list.Looking();
  const Mesh* shown = SeenIn(view);
  if (!shown) return;
  // Trees have shrunk to nothing there (woods.glsl), and most of the land that one sees lies beyond.
  constexpr float lastWoods = 62;
  bool hasWoods = view.camera.orthographic || (Owner().Position() - view.eye).Length() < lastWoods,
       isNear = close && close->mesh && shown == &*close->mesh;
  Mat4 pose = Owner().WorldMatrix();
  for (int part = 0; part < (hasWoods ? static_cast<int>(shown->parts.size()) : 1); ++part) {
    if (!isNear) list.AddMesh(*this, *shown, part, LookOf(part), pose);
    if (isNear || Ahead::isDark) list.AddMesh(*this, *shown, part, NearLookOf(LookOf(part)), pose);
  }
}
