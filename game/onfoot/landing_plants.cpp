/*
 * Grows the plants of a landing on its first run and merges them into one mesh for each square of
 * land and material. FillBands scatters them over the camp and the terraces, FillHills over the
 * slopes around, and both offer each spot to Squares::Plant, which may refuse it. Stems that
 * already stand hold back later plants, so the order of these calls matters. Edge then lines the
 * banks with grass, and Show turns the gathered meshes into objects.
 */
#include "game/onfoot/landing_plants.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "engine/physics/collider.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/kept_free.h"
#include "game/onfoot/landing_ground.h"
#include "game/world/land_look.h"

static const ComponentClass<LandingPlants> registered("LandingPlants");

void Flora::Fields(FieldList& f) {
  f.Content("grass", &Flora::grass);
  f.Content("low", &Flora::low);
  f.Content("middle", &Flora::middle);
  f.Content("big", &Flora::big);
  f.Content("large", &Flora::large);
  f.Content("huge", &Flora::huge);
  f.Content("woods", &Flora::woods);
  f.Content("shade", &Flora::shade).Optional();
}

void LandingPlants::Fields(FieldList& f) { f.Content("flora", &LandingPlants::flora); }

namespace {

using Kind = List<Asset<Mesh>> Flora::*;

// How near to the middle of a path it may stand, and how near to something that is kept free.
struct Manners {
  // A negative fromKept lets a plant reach into the circle: grass, with -0.02, may stand 0.02
  // inside the rim of a KeptFree.
  float fromPath, fromKept;
};

Manners MannersOf(Kind kind) {
  if (kind == &Flora::grass) return {0.035f, -0.02f};
  if (kind == &Flora::low) return {0.06f, 0};
  if (kind == &Flora::middle) return {0.075f, 0.01f};
  if (kind == &Flora::big) return {0.1f, 0.04f};
  return {0.11f, 0.05f};
}

struct Row {
  Kind kind;
  int fewest, most;  // exclusive
};

struct Band {
  // The second pair is the size, not the far corner: the area of the camp begins at x -2.195 *
  // 0.238 = -0.52 and is 3.613 * 0.238 = 0.86 wide.
  Rect area;  // in units of 0.238
  std::vector<Row> rows;
};

const std::vector<Band>& Bands() {
  using G = Flora;
  static const std::vector<Band> bands = {
      // around the camp, where nothing may hide a fight
      {{{-2.195f, 3.7f}, {3.613f, 1.58f}}, {{&G::low, 14, 26}}},
      // the first terrace, and its corner on the right
      {{{-2.316f, 5.703f}, {3.604f, 2.346f}},
       {{&G::low, 8, 14}, {&G::middle, 2, 6}, {&G::big, 1, 3}, {&G::large, 3, 6}}},
      {{{1.267f, 6.703f}, {0.903f, 1.346f}}, {{&G::low, 2, 5}, {&G::large, 0, 3}}},
      // the second one, and its corner on the left
      {{{-3.152f, 8.968f}, {7.23f, 3.106f}},
       {{&G::low, 30, 40}, {&G::middle, 20, 27}, {&G::big, 4, 6}, {&G::large, 12, 18}, {&G::huge, 1, 4}}},
      {{{-5.09f, 9.941f}, {1.576f, 2.133f}}, {{&G::low, 10, 15}, {&G::middle, 4, 8}}},
      // beyond the gorge: before the gate, on the right, and on the left
      {{{-2.197f, 14.858f}, {3.436f, 2.875f}},
       {{&G::low, 12, 20}, {&G::middle, 11, 15}, {&G::big, 2, 5}, {&G::large, 5, 7}, {&G::huge, 0, 2}}},
      {{{3.74f, 14.792f}, {1.574f, 1.418f}},
       {{&G::low, 4, 8}, {&G::middle, 5, 8}, {&G::big, 0, 2}, {&G::large, 0, 3}}},
      {{{-6.29f, 14.792f}, {1.552f, 1.418f}},
       {{&G::low, 4, 8}, {&G::middle, 5, 8}, {&G::big, 0, 2}, {&G::large, 0, 3}}},
  };
  return bands;
}

float Draw(float low, float high) { return Chance::land.Range(low, high); }
Vec2 DrawIn(const Rect& area) {
  float x = Draw(area.min.x, area.Max().x);
  return {x, Draw(area.min.y, area.Max().y)};
}

}  // namespace

// The plants of each square of land that wear the same material.
class LandingPlants::Squares {
 public:
  // The places to leave free are noted once, here, so whatever appears in the world later is not
  // heeded.
  Squares(Object& owner, const Flora& flora) : owner(owner), flora(flora), look(owner.GetAbove<LandLook>()) {
    for (const KeptFree& free : World::All<KeptFree>())
      kept.push_back({free.Owner().Position(), free.radius});
    for (const ClearView& view : World::All<ClearView>())
      views.push_back({view.Owner().Position(), view.radius});
  }

  // Unless there is no room.
  void Plant(Kind kind, Vec2 place, float size) {
    const List<Asset<Mesh>>& choice = flora.*kind;
    float height = LandingGround::LandAt(place);
    // A refused spot is given up without another try, so the counts in Bands are upper bounds.
    if (choice.empty() || height < 0.02f || IsSteep(place) || !HasRoom(place, kind)) return;
    const Mesh& plant = choice[Chance::land.Range(0, choice.Count())]->Whole();
    Vec3 foot{place.x, height - 0.002f, place.y};
    Quat turn = Quat::Yaw(Draw(0, 360));
    constexpr float roots = 0.07f;
    // Asked a second time with a wider reach, for a trunk with its roots covers more ground than a
    // bush.
    if (IsTree(kind) && IsSteep(place, roots)) return;
    // Bushes are noted with radius 0: they do not hinder one another, but a later tree keeps its
    // trunk off them. Grass is not noted at all.
    if (kind != &Flora::grass) stems.push_back({foot, IsTree(kind) ? trunk : 0});
    for (const Mesh::Part& part : plant.parts) Add(plant, part, foot, turn, size);
    if (kind != &Flora::grass && flora.shade) AddShade(plant, foot, size);
    // Trees away from the terraces stand where nobody walks, and go without a collider.
    if (IsTree(kind) && LandingGround::WayToTerrace(place) < 0.03f) AddTrunk(foot);
  }

  // Without blades along its edges it would be as straight as a ruler.
  void Edge(const Rect& bank) {
    constexpr float besidePath = 0.06f;
    Random& chance = Chance::show;
    for (float edge : {bank.min.y, bank.Max().y})
      for (float x = bank.min.x; x < bank.Max().x; x += chance.Range(0.006f, 0.035f)) {
        Vec2 place{x, edge + chance.Range(-0.004f, 0.008f)};
        if (LandingGround::WayToPath(place) < besidePath || !HasRoom(place, &Flora::grass)) continue;
        const Mesh& blades = flora.grass[chance.Range(0, flora.grass.Count())]->Whole();
        Vec3 foot{place.x, LandingGround::LandAt(place) - 0.002f, place.y};
        Quat turn = Quat::Yaw(chance.Range(0.0f, 360.0f));
        float size = chance.Range(0.6f, 1.2f);
        for (const Mesh::Part& part : blades.parts) Add(blades, part, foot, turn, size);
      }
  }

  // Comes last and only once, since it moves the meshes out of the map.
  void Show() {
    for (auto& [square, mesh] : meshes) {
      Ref<Object> object = Object::Create("Plants", Ref<Object>(&owner));
      Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
      mesh.Update();
      renderer->OwnMesh() = std::move(mesh);
    }
  }

 private:
  struct Kept {
    Vec3 place;
    float radius;
  };

  // On the rim of the gorge it would stand in the air.
  static bool IsSteep(Vec2 place, float aside = 0.025f) {
    // The two samples are 2 * aside apart, so the limit is a slope of 0.8: with 0.025, a rise of
    // more than 0.04 over a distance of 0.05.
    const float most = 1.6f * aside;
    auto rise = [](Vec2 from, Vec2 to) {
      return std::fabs(LandingGround::LandAt(from) - LandingGround::LandAt(to));
    };
    return rise(place + Vec2{aside, 0}, place - Vec2{aside, 0}) > most ||
           rise(place + Vec2{0, aside}, place - Vec2{0, aside}) > most;
  }
  static bool IsTree(Kind kind) { return kind == &Flora::large || kind == &Flora::huge; }
  // Nothing grows inside a trunk, and no trunk through a neighbour's crown.
  bool IsInTree(Vec2 place, Kind kind) const {
    constexpr float crown = 0.16f;
    float own = IsTree(kind) ? trunk : 0;
    return std::ranges::any_of(stems, [&](const Kept& other) {
      // Two trees stay 0.16 apart, a tree and anything else 0.045, and two plants without a trunk
      // get 0, which no distance is less than.
      float apart = own > 0 && other.radius > 0 ? crown : std::max(own, other.radius);
      return std::hypot(other.place.x - place.x, other.place.z - place.y) < apart;
    });
  }
  static bool IsNear(const std::vector<Kept>& all, Vec2 place, float room) {
    return std::ranges::any_of(all, [&](const Kept& some) {
      return std::hypot(some.place.x - place.x, some.place.z - place.y) < some.radius + room;
    });
  }
  bool HasRoom(Vec2 place, Kind kind) const {
    Manners manners = MannersOf(kind);
    return LandingGround::WayToPath(place) >= manners.fromPath && !IsNear(kept, place, manners.fromKept) &&
           !IsInTree(place, kind) && !((IsTree(kind) || kind == &Flora::big) && IsNear(views, place, 0));
  }

  // It follows the ground, and fades where that is much higher or lower than the plant's foot.
  void AddShade(const Mesh& plant, const Vec3& foot, float size) {
    constexpr float highest = 0.06f;
    Mesh shade = *flora.shade;
    // The shade shrinks for a narrow plant, to half for one half as wide, but is not stretched for
    // a wide one.
    size *= std::min(plant.Box().extents.x / shade.Box().extents.x, 1.0f);
    for (MeshVertex& vertex : shade.vertices) {
      Vec3 corner = foot + vertex.position * size;
      float rise = LandingGround::LandAt({corner.x, corner.z}) - foot.y;
      // Add multiplies by size again, so the rise is divided by it here, and the corner comes to
      // lie at the height of the land.
      vertex.position.y = rise / size;
      // A rise of 0.03 halves the value, and 0.06 or more, up or down, makes it 0.
      vertex.color[0] = static_cast<uint8_t>(vertex.color[0] * Clamp01(1 - std::fabs(rise) / highest));
    }
    Add(shade, shade.parts.front(), foot, {}, size);
  }

  // Nobody walks through it.
  void AddTrunk(const Vec3& foot) {
    Ref<Object> trunk = Object::Create("Trunk", Ref<Object>(&owner));
    trunk->SetPosition(foot);
    trunk->Add<CapsuleCollider>()->SetSize(0.012f, 0.3f);
  }

  void Add(const Mesh& plant, const Mesh::Part& part, const Vec3& foot, const Quat& turn, float size) {
    Asset<Material> material = look ? look->LookOf(part.material->path) : part.material;
    // A plant belongs wholly to the square of its foot. With floor, x -0.3 falls into square -1
    // and 0.3 into square 0, where a plain cast would put both into 0.
    Mesh& mesh =
        meshes[{static_cast<int>(std::floor(foot.x)), static_cast<int>(std::floor(foot.z)), material->path}];
    if (mesh.parts.empty()) mesh.parts.push_back({material, 0, 0});
    // For each corner of the plant its number in the merged mesh, or -1 while it is not copied.
    // Shared corners are copied once: triangles 5 6 7 and 5 7 8 add four vertices and six indices.
    std::vector<int> numbers(plant.vertices.size(), -1);
    for (int i = part.first; i < part.first + part.count; ++i) {
      uint32_t corner = plant.triangles[static_cast<size_t>(i)];
      int& number = numbers[corner];
      if (number < 0) {
        number = static_cast<int>(mesh.vertices.size());
        MeshVertex vertex = plant.vertices[corner];
        Vec3 away = turn * vertex.position * size;
        vertex.position = foot + away;
        vertex.normal = turn * vertex.normal;
        // Added to the position, this gives the foot again, which the merged mesh does not hold
        // otherwise.
        vertex.morph = -away;
        mesh.vertices.push_back(vertex);
      }
      mesh.triangles.push_back(static_cast<uint32_t>(number));
    }
    mesh.parts.front().count = static_cast<int>(mesh.triangles.size());
  }

  Object& owner;
  const Flora& flora;
  Ref<LandLook> look;
  static constexpr float trunk = 0.045f;  // with the beginning of its roots
  std::vector<Kept> kept, views, stems;
  std::map<std::tuple<int, int, std::string>, Mesh> meshes;
};

void LandingPlants::OnFirstRun() {
  Ref<LandLook> look = Owner().GetAbove<LandLook>();
  // Without a LandLook, or with a negative number, the flora of sea 0 is taken. A number beyond
  // the list leaves the land bare.
  int sea = look ? std::max(look->sea, 0) : 0;
  if (sea >= flora.Count()) return;
  Squares squares(Owner(), flora[sea]);
  FillBands(squares);
  FillHills(squares, flora[sea].woods);
  for (const Rect& bank : LandingGround::Banks()) squares.Edge(bank);
  squares.Show();
}

void LandingPlants::FillBands(Squares& squares) const {
  constexpr float scale = 0.238f;
  for (const Band& band : Bands())
    for (const Row& row : band.rows)
      for (int count = Chance::land.Range(row.fewest, row.most); count > 0; --count)
        squares.Plant(row.kind, DrawIn({band.area.min * scale, band.area.size * scale}), Draw(0.8f, 1.15f));
}

// Thickets where nobody can walk, and grass everywhere.
void LandingPlants::FillHills(Squares& squares, float woods) const {
  constexpr Rect land{{-2.1f, 0.75f}, {4, 3.9f}};
  constexpr float rocks = 0.11f;  // they lie around all terraces, as wide as that
  for (int tries = 1500; tries > 0; --tries) {
    Vec2 place = DrawIn(land);
    float away = LandingGround::WayToTerrace(place), luck = Draw(0, 1);
    if (away < rocks || away > 0.95f) continue;
    // One draw of luck settles both whether something grows and what. At 0.3 from a terrace, 0.1
    // gives a low plant, 0.3 a middle one, 0.4 a big one and 0.5 nothing. With woods at 1, luck
    // above 0.87 gives a large tree, and above 0.93 a huge one.
    if (away < 0.4f && luck < 0.35f)
      squares.Plant(luck < 0.2f ? &Flora::low : &Flora::middle, place, Draw(0.9f, 1.4f));
    else if (away < 0.5f && luck < 0.42f)
      squares.Plant(&Flora::big, place, Draw(0.9f, 1.4f));
    else if (luck > 1 - 0.13f * woods)
      squares.Plant(luck > 1 - 0.07f * woods ? &Flora::huge : &Flora::large, place, Draw(0.9f, 1.3f));
  }
  // Grass comes after the trees, because it keeps out of their trunks but is not noted itself, and
  // so would not keep them away. Unlike the thickets it grows among the rocks, too.
  for (int tries = 2600; tries > 0; --tries) {
    Vec2 place = DrawIn(land);
    if (LandingGround::WayToTerrace(place) < 0.35f) squares.Plant(&Flora::grass, place, Draw(0.8f, 1.4f));
  }
}
