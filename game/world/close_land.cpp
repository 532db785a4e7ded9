#include "game/world/close_land.h"

#include <algorithm>
#include <array>
#include <map>

#include "game/world/land.h"
#include "game/world/nursery.h"

namespace {

constexpr int Pieces = 3;  // of each side of a triangle

// What its corners say to the shaders is a table in content/shaders/woods.glsl.
class LandRefiner {
 public:
  LandRefiner(const Mesh& model, const Land& land, const std::vector<Lane>& lanes,
              const std::vector<Paving>& pavings)
      : model(model), land(land), lanes(lanes), pavings(pavings) {
    mesh.path = model.path + " from nearby";
  }

  void AddGround(const Mesh::Part& part) {
    for (const MeshVertex& corner : model.vertices)
      sunk.push_back(HeightAt({corner.position.x, corner.position.z}) - corner.position.y);
    corners.assign(model.vertices.size(), None);
    MeasureRocks(part);
    for (int i = part.first; i < part.first + part.count; i += 3)
      Divide(&model.triangles[static_cast<size_t>(i)]);
    for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
      MeshVertex &a = At(i), &b = At(i + 1), &c = At(i + 2);
      Vec3 normal = Cross(b.position - a.position, c.position - a.position);
      for (MeshVertex* corner : {&a, &b, &c}) corner->normal += normal;
    }
    for (MeshVertex& corner : mesh.vertices) corner.normal = corner.normal.Normalized();
    groundCorners = mesh.vertices.size();
    Close(part);
  }

  void AddWoods(const Mesh::Part& part, const Greenery& greenery) {
    int last = -1;
    for (int i = part.first; i < part.first + part.count; ++i) {
      // Each plant begins with the first corner of its lowest ring.
      auto number = static_cast<int>(model.triangles[static_cast<size_t>(i)]);
      const MeshVertex& corner = model.vertices[static_cast<size_t>(number)];
      if (number <= last || corner.picture.x > 0 || corner.position == LastFoot()) continue;
      last = number;
      feet.push_back(corner.position);
      // A lane leads along each quay, and palms would grow through that.
      float felled = corner.color[3] > 127 ? 0.9f : 0.35f;
      const Vec2 foot{corner.position.x, corner.position.z};
      if (WayToLane(foot) < felled || IsPaved(foot)) continue;
      Grow(corner, greenery);
    }
    AddUndergrowth(greenery);
    ShadeBelow();
    Close(part);
  }

  Mesh Take() {
    mesh.Update();
    return std::move(mesh);
  }

 private:
  using Shares = std::array<int, 3>;
  static constexpr uint32_t None = ~0u;

  MeshVertex& At(size_t corner) { return mesh.vertices[mesh.triangles[corner]]; }

  void Close(const Mesh::Part& part) {
    int first = mesh.parts.empty() ? 0 : mesh.parts.back().first + mesh.parts.back().count;
    mesh.parts.push_back({part.material, first, static_cast<int>(mesh.triangles.size()) - first});
  }

  // ---- ground

  float HeightAt(Vec2 place) const {
    if (land.IsShore()) return land.ShoreAt(place);
    return land.IsTile() ? land.MountainAt(place) : land.SurfaceAt(place);
  }

  // Steep rock breaks off in steps.
  float LedgeAt(Vec2 place, float height) const {
    constexpr float step = 0.42f, aside = 0.1f;
    if (height < 0.15f) return 0;
    Vec2 rise{HeightAt(place + Vec2{aside, 0}) - height, HeightAt(place + Vec2{0, aside}) - height};
    float steep = SmoothStep(0.8f, 1.5f, rise.Length() / aside) * SmoothStep(0.15f, 0.4f, height);
    if (steep <= 0) return 0;
    float steps = height / step + 0.9f * Land::Rolling(place * 0.9f), within = steps - std::floor(steps);
    return (SmoothStep(0.35f, 0.85f, within) - within) * step * steep;
  }

  void Divide(const uint32_t* triangle) {
    auto corner = [&](int i) -> const MeshVertex& { return model.vertices[triangle[i]]; };
    constexpr float deep = -0.16f;
    bool isDeep = std::max({corner(0).position.y, corner(1).position.y, corner(2).position.y}) < deep;
    if (isDeep || IsOfRock(triangle[0])) {
      for (int i = 0; i < 3; ++i) mesh.triangles.push_back(CornerAt(triangle[i]));
      return;
    }
    uint32_t all[Pieces + 1][Pieces + 1];
    for (int b = 0; b <= Pieces; ++b)
      for (int c = 0; b + c <= Pieces; ++c) all[b][c] = Between(triangle, {Pieces - b - c, b, c});
    for (int b = 0; b < Pieces; ++b)
      for (int c = 0; b + c < Pieces; ++c) {
        Add(all[b][c], all[b + 1][c], all[b][c + 1]);
        if (b + c + 1 < Pieces) Add(all[b + 1][c], all[b + 1][c + 1], all[b][c + 1]);
      }
  }

  void Add(uint32_t a, uint32_t b, uint32_t c) { mesh.triangles.insert(mesh.triangles.end(), {a, b, c}); }

  bool IsOfRock(uint32_t number) const { return model.vertices[number].color[2] > 0 && !land.IsBare(); }

  // How high each rock rises above where one may stand. Its triangles follow each other, and share their
  // corners.
  void MeasureRocks(const Mesh::Part& part) {
    rocks.assign(model.vertices.size(), None);
    for (int i = part.first; i < part.first + part.count; i += 3) {
      const uint32_t* triangle = &model.triangles[static_cast<size_t>(i)];
      if (!IsOfRock(triangle[0])) continue;
      if (std::all_of(triangle, triangle + 3, [&](uint32_t number) { return rocks[number] == None; }))
        above.push_back(0);
      for (int corner = 0; corner < 3; ++corner) {
        Vec3 place = model.vertices[triangle[corner]].position;
        rocks[triangle[corner]] = static_cast<uint32_t>(above.size() - 1);
        above.back() = std::max(above.back(), place.y - HighestAt({place.x, place.z}));
      }
    }
  }

  // One of the model's own.
  uint32_t CornerAt(uint32_t number) {
    if (corners[number] != None) return corners[number];
    MeshVertex& made = mesh.vertices.emplace_back(model.vertices[number]);
    made.normal = {};
    // A rock that may not stand there is buried as a whole, or splinters of it would lie on the slope.
    constexpr float buried = 0.15f;
    if (rocks[number] != None && above[rocks[number]] > 0) made.position.y -= above[rocks[number]] + buried;
    return corners[number] = static_cast<uint32_t>(mesh.vertices.size() - 1);
  }

  // Triangles that meet at an edge share what lies on it.
  uint32_t Between(const uint32_t* triangle, const Shares& shares) {
    std::array<std::pair<uint32_t, int>, 3> way;
    for (size_t i = 0; i < 3; ++i) way[i] = {shares[i] ? triangle[i] : None, shares[i]};
    std::ranges::sort(way);
    auto [known, isNew] = places.try_emplace(way, static_cast<uint32_t>(mesh.vertices.size()));
    if (isNew) mesh.vertices.push_back(Made(triangle, shares));
    return known->second;
  }

  MeshVertex Made(const uint32_t* triangle, const Shares& shares) const {
    MeshVertex made;
    float below = 0;
    Vec3 color;
    for (size_t i = 0; i < 3; ++i) {
      const MeshVertex& corner = model.vertices[triangle[i]];
      float share = static_cast<float>(shares[i]) / Pieces;
      made.position += corner.position * share;
      below += sunk[triangle[i]] * share;
      color += Vec3{static_cast<float>(corner.color[0]), static_cast<float>(corner.color[1]),
                    static_cast<float>(corner.color[2])} *
               share;
    }
    for (int i = 0; i < 3; ++i) made.color[i] = static_cast<uint8_t>((&color.x)[i] + 0.5f);
    Vec2 place{made.position.x, made.position.z};
    float height = HeightAt(place), highest = HighestAt(place),
          close = std::min(height + LedgeAt(place, height) - below, highest);
    made.color[1] = static_cast<uint8_t>(255 * Clamp01(WayToLane(place) / wayside));
    // The foot of a quay is rock, and no beach.
    float dug = highest + 0.45f * Land::Rolling(place * 4),
          atQuay = (1 - SmoothStep(0.2f, 0.8f, dug)) * (1 - SmoothStep(0.1f, 0.3f, close));
    made.color[2] = std::max(made.color[2], static_cast<uint8_t>(255 * atQuay));
    made.color[3] = static_cast<uint8_t>(254 * Land::LevelAt(place, [&](Vec2 at) { return HeightAt(at); }));
    // What has been levelled is level from afar, too.
    made.picture = {std::min(made.position.y, highest) - close, 1};
    made.position.y = close;
    return made;
  }

  float HighestAt(Vec2 place) const {
    float highest = 1000;
    for (const Paving& paving : pavings) highest = std::min(highest, paving.HighestAt(place));
    return highest;
  }

  // Nor does a crown hang over the goods on a quay.
  bool IsPaved(Vec2 foot) const {
    constexpr float crown = 0.15f;
    return std::ranges::any_of(pavings, [foot](const Paving& paving) { return paving.WayTo(foot) < crown; });
  }

  // The shader of land knows how far that is, too.
  static constexpr float wayside = 0.4f;
  float WayToLane(Vec2 place) const {
    float nearest = 1000;
    for (const Lane& lane : lanes) {
      Vec2 along = lane.to - lane.from, way = place - lane.from;
      float share = Clamp01(Dot(way, along) / std::max(along.LengthSquared(), 0.0001f));
      nearest = std::min(nearest, (way - along * share).Length());
    }
    return nearest;
  }

  // ---- what grows there

  Vec3 LastFoot() const { return feet.empty() ? Vec3{0, -1000, 0} : feet.back(); }

  void Grow(const MeshVertex& plant, const Greenery& greenery) {
    constexpr float feathered = 0.4f;  // hollows so deep are the gaps between the leaves of a palm
    float kind = static_cast<float>(plant.color[0]) / 255;
    bool isLow = kind < (plant.color[3] > 127 ? greenery.low.y : greenery.low.x);
    float crown = isLow ? greenery.crowns.y : greenery.crowns.x;
    if (crown > 0) return crown > 1 ? nursery.AddFir(plant) : nursery.AddTree(plant);
    if ((isLow ? greenery.lobes.y : greenery.lobes.x) > feathered)
      return nursery.AddTube(plant, {0, 1, 2, 2.6f, 3}, 8, true);
    nursery.AddPalm(plant, 8, 9);
  }

  // No sun reaches the foot of a tree.
  void ShadeBelow() {
    constexpr float reach = 0.3f;
    for (size_t i = 0; i < groundCorners; ++i) {
      MeshVertex& corner = mesh.vertices[i];
      float nearest = reach * reach;
      for (Vec3 foot : feet) {
        Vec2 way{foot.x - corner.position.x, foot.z - corner.position.z};
        nearest = std::min(nearest, way.LengthSquared());
      }
      float shade = 1 - std::sqrt(nearest) / reach;
      corner.color[0] = std::max(corner.color[0], static_cast<uint8_t>(255 * shade));
    }
  }

  // Low and round, and more of it where woods begin. A size below 0 says that it grows as one comes nearer.
  void AddUndergrowth(const Greenery& greenery) {
    auto count = static_cast<size_t>(mesh.parts.front().count);
    for (size_t i = 0; i < count; i += 3) {
      const MeshVertex corner = At(i);
      auto luck = [&, x = RoundEven(corner.position.x * 100), y = RoundEven(corner.position.z * 100)](
                      int number) { return Land::ChanceAt(x + 6151 * number, y); };
      float woods = static_cast<float>(corner.color[0]) / 255, height = corner.position.y;
      float area =
          Cross(At(i + 1).position - corner.position, At(i + 2).position - corner.position).Length() / 2;
      if (corner.color[1] < 128 || height < 0.1f || corner.normal.y < 0.6f ||
          luck(0) > area * (4 + 13 * woods))
        continue;
      float size = Lerp(0.1f, 0.26f, luck(1) * luck(2));
      // Without a trunk, which ends below the ground.
      float sunk = greenery.crowns.x == 1 ? greenery.middle * (0.7f + 0.6f * luck(3)) : 0.45f;
      MeshVertex plant{corner.position - Up * (sunk * size), Up};
      plant.color[0] = 255;
      plant.color[1] = static_cast<uint8_t>(255 * luck(3));
      plant.color[3] = 0;
      plant.picture.y = -size;
      plant.cloth = {std::sin(luck(4) * 6), std::cos(luck(4) * 6)};
      if (greenery.crowns.x == 1)
        nursery.AddClump(plant, {}, 1, luck(4) * 6, true);
      else
        nursery.AddTube(plant, {1, 2, 3}, 6, true);
    }
  }

  const Mesh& model;
  const Land& land;
  const std::vector<Lane>& lanes;
  const std::vector<Paving>& pavings;
  std::vector<float> sunk;        // how far each corner of the model lies below the land's measures
  std::vector<uint32_t> corners;  // of the model: their numbers in the mesh
  std::vector<uint32_t> rocks;    // and to which rock each belongs
  std::vector<float> above;
  std::map<std::array<std::pair<uint32_t, int>, 3>, uint32_t> places;
  std::vector<Vec3> feet;
  size_t groundCorners = 0;
  Mesh mesh;
  Nursery nursery{mesh};
};

}  // namespace

Mesh CloseLand(const Mesh& model, const Land& land, const Greenery& greenery, const std::vector<Lane>& lanes,
               const std::vector<Paving>& pavings) {
  LandRefiner refiner(model, land, lanes, pavings);
  refiner.AddGround(model.parts.front());
  if (model.parts.size() > 1) refiner.AddWoods(model.parts[1], greenery);
  return refiner.Take();
}
