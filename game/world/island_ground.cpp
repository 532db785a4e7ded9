/*
 * Covers an island with square meshes that grow finer towards the camera. When the eye has moved
 * far enough, the whole division is worked out again from the coarsest squares down. Squares that
 * are still wanted move over from former to squares, new ones are woven, and what remains in
 * former is destroyed.
 */
#include "game/world/island_ground.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/physics/ground.h"
#include "engine/picture/camera.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/world/land_square.h"
#include "game/world/relief.h"

static const ComponentClass<IslandGround> registered("IslandGround");

static constexpr int Steps = 16;    // of a square's triangles along its side
// Every square has the same number of steps, so those of size 3 have sides of 128 grains and
// triangles eight times as long as the finest.
static constexpr int Coarsest = 3;  // each has sides twice as long as the one before

void IslandGround::Fields(FieldList& f) {
  f.Content("island", &IslandGround::island);
  f.Content("look", &IslandGround::look);
}

float IslandGround::SideOf(int coarse) { return Relief::Grain * static_cast<float>(Steps << coarse); }

Vec2 IslandGround::MiddleOf(const Square& square) {
  auto [coarse, column, row] = square;
  // Columns and rows count from the origin and may be negative: column -1 has its middle at -0.5
  // sides.
  return Vec2{static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f} * SideOf(coarse);
}

void IslandGround::OnFrame() {
  constexpr float step = 0.1f;
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  // Done once, in the first frame that has a camera.
  if (!relief) {
    relief = &Relief::Of(island);
    Ground::LayShallows(Owner(), relief->Reach(), [this](Vec2 place) { return relief->HeightAt(place); });
  }
  Vec3 place = Owner().ToLocal(camera->Eye().position);
  // Small movements keep the division. OnEnabled puts the eye very far away, so the first frame
  // after it passes this test.
  if ((Vec2{place.x, place.z} - eye).Length() < step) return;
  eye = {place.x, place.z};

  // Former was emptied at the end of the last pass, so squares starts empty here and is filled by
  // Divide.
  former.swap(squares);
  // Rounded up, so the squares reach past the relief: a reach of 1.5 sides gives columns -2 to 1.
  int half = static_cast<int>(std::ceil(relief->Reach() / SideOf(Coarsest)));
  for (int row = -half; row < half; ++row)
    for (int column = -half; column < half; ++column) Divide({Coarsest, column, row});
  for (const auto& [square, object] : former) World::Destroy(object);
  former.clear();
}

// The nearer it is to the eye, the more often.
void IslandGround::Divide(const Square& square) {
  constexpr float near = 0.62f;  // of its side
  auto [coarse, column, row] = square;
  float side = SideOf(coarse);
  Vec2 away = MiddleOf(square) - eye;
  // How far the eye is outside the square along each axis, and 0 within it. With a side of 10, an
  // eye 8 from the middle along one axis is 3 beyond, less than 6.2, so the square is divided; at
  // 12 it is 7 beyond and stays whole.
  Vec2 beyond{std::max(std::fabs(away.x) - side / 2, 0.0f), std::max(std::fabs(away.y) - side / 2, 0.0f)};
  if (coarse > 0 && beyond.Length() < near * side) {
    // The four children halve the side and double the indices, which holds for negative ones too:
    // column -1 becomes -2 and -1.
    for (int child = 0; child < 4; ++child) Divide({coarse - 1, 2 * column + child % 2, 2 * row + child / 2});
    return;
  }
  // The entry is moved, not woven again. Squares without triangles are kept as empty references,
  // which spares them a new attempt at each step.
  auto known = former.extract(square);
  if (known)
    squares.insert(std::move(known));
  else
    squares[square] = Weave(square);
}

// Its shader leaves out beaches and rock.
static Asset<Material> GentleLookOf(const Material& look) {
  // One copy for each path, made at first use. A std::map keeps its elements in place, so the
  // addresses handed out stay valid as others are added.
  static std::map<std::string, Material> all;
  auto [known, isNew] = all.try_emplace(look.path, look);
  if (isNew) known->second.shader += "+GENTLE";
  return Asset<Material>(&known->second);
}

// Most of an island is neither steep nor near the water, and costs less to colour there.
static void PartByLook(Mesh& mesh, const Asset<Material>& look) {
  // The y of a unit normal is the cosine of the slope, so 0.85 is about 32 degrees.
  constexpr float aboveBeaches = 0.2f, belowRock = 0.85f;
  auto isGentle = [&](uint32_t corner) {
    const MeshVertex& vertex = mesh.vertices[corner];
    return vertex.position.y > aboveBeaches && vertex.normal.y > belowRock;
  };
  std::vector<uint32_t> gentle, others;
  for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
    auto first = mesh.triangles.begin() + static_cast<long>(i);
    // One steep or low corner is enough to put a triangle among the others, which keep the full
    // look.
    std::vector<uint32_t>& part = std::all_of(first, first + 3, isGentle) ? gentle : others;
    part.insert(part.end(), first, first + 3);
  }
  auto count = static_cast<int>(gentle.size());
  // Each part is a start and a count of indices. The gentle ones begin at 0 and the others right
  // after them, so the lists must be joined in this order below.
  mesh.parts = {{look ? GentleLookOf(*look) : look, 0, count},
                {look, count, static_cast<int>(others.size())}};
  std::erase_if(mesh.parts, [](const Mesh::Part& part) { return part.count == 0; });
  gentle.insert(gentle.end(), others.begin(), others.end());
  mesh.triangles = std::move(gentle);
}

Ref<Object> IslandGround::Weave(const Square& square) const {
  float side = SideOf(std::get<0>(square)), step = side / Steps;
  Vec2 middle = MiddleOf(square);
  Mesh mesh = LandSquare{.side = side, .steps = Steps, .rim = 0.4f * step}.Weave([&](Vec2 way) {
    Vec2 place = middle + way;
    MeshVertex corner{{way.x, relief->HeightAt(place), way.y}};
    // The path goes into the first colour byte and the woods into the second, from 0 to 1 as 0 to
    // 255.
    corner.color[0] = static_cast<uint8_t>(255 * relief->WayAt(place));
    corner.color[1] = static_cast<uint8_t>(255 * relief->WoodsAt(place));
    return corner;
  });
  if (mesh.triangles.empty()) return {};
  PartByLook(mesh, look);
  Ref<Object> object = Object::Create("Square", Ref<Object>(&Owner()));
  // The corners are measured from the square's middle but hold their full height, so the object is
  // moved sideways only.
  object->SetLocalPosition({middle.x, 0, middle.y});
  object->SetLayer(Owner().Layer());
  Mesh& shown = object->Add<MeshRenderer>()->OwnMesh();
  shown = std::move(mesh);
  shown.Update();
  return object;
}
