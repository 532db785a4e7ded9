/*
 * Keeps land as a square net of heights and makes two things of it: a height at a place, blended
 * from the corners of its cell, and a hollow shape around what rises out of the water. SetHeights
 * stores the net before it calls Reshape, since MakeShape reads it. LayShallows covers a land with
 * pieces that give heights but no shape, and HeightAt takes the highest answer among the pieces.
 */
#include "engine/physics/ground.h"

#include <BulletCollision/CollisionShapes/btCollisionShape.h>

#include <algorithm>

#include "engine/physics/bullet.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<Ground, Collider> registered("Ground");

void Ground::Fields(FieldList& f) {
  CommonFields(f);
  f.Content("reach", &Ground::reach);
  f.Content("heights", &Ground::heights);
}

// The height comes back by scale and position alone, so pieces may be turned about y but have to
// stand upright.
float Ground::HeightAt(float x, float z) {
  float highest = None;
  for (const Ground& ground : World::All<Ground>()) {
    Vec3 place = ground.Owner().ToLocal({x, 0, z});
    float height = ground.LocalHeightAt(place.x, place.z);
    if (height != None)
      highest = std::max(highest, ground.Owner().Position().y + height * ground.Owner().Scale().y);
  }
  return highest;
}

// With a reach of 100 the pieces are 50 wide, and part 5 has its corner at (-50, -50). A height of
// 1.234 is kept as 1234, read as 12.34 and brought back by the scale of 0.1.
void Ground::LayShallows(Object& land, float reach, const std::function<float(Vec2)>& heightAt) {
  constexpr int parts = 4, steps = 48;
  constexpr float fine = 0.1f;  // a captain would see steps of a hundredth
  float side = 2 * reach / parts;
  for (int part = 0; part < parts * parts; ++part) {
    Vec2 corner =
        Vec2{static_cast<float>(part % parts), static_cast<float>(part / parts)} * side - Vec2{reach, reach};
    List<int> heights;
    for (int row = 0; row <= steps; ++row)
      for (int column = 0; column <= steps; ++column) {
        Vec2 way = Vec2{static_cast<float>(column), static_cast<float>(row)} * (side / steps);
        heights.push_back(RoundEven(heightAt(corner + way) * (100 / fine)));
      }
    Ref<Object> object = Object::Create("Shallows", Ref<Object>(&land));
    object->SetLocalPosition({corner.x + side / 2, 0, corner.y + side / 2});
    object->SetLocalScale({1, fine, 1});
    Ref<Ground> ground = object->Add<Ground>();
    ground->stopsShips = false;
    ground->SetHeights(side / 2, heights);
  }
}

void Ground::SetHeights(float newReach, List<int> newHeights) {
  reach = newReach;
  heights = std::move(newHeights);
  Reshape();
}

// The count must be a square number: 2401 heights make 49 columns.
int Ground::Columns() const { return RoundEven(std::sqrt(static_cast<float>(heights.Count()))); }

Vec3 Ground::CornerAt(int column, int row) const {
  int columns = Columns();
  float cell = 2 * reach / static_cast<float>(columns - 1);
  return {static_cast<float>(column) * cell - reach,
          static_cast<float>(heights[row * columns + column]) / 100, static_cast<float>(row) * cell - reach};
}

float Ground::LocalHeightAt(float x, float z, float highest) const {
  if (std::fabs(x) >= reach || std::fabs(z) >= reach) return None;
  int columns = Columns();
  float perUnit = static_cast<float>(columns - 1) / (2 * reach);
  x = (x + reach) * perUnit;
  z = (z + reach) * perUnit;
  // With a reach of 10 and 5 columns, x = 3 has become 2.6: column 2, and 0.6 of the way on.
  // Rounding may lift a place near the rim to the last column, where no cell begins; hence the
  // limit.
  int column = std::min(Truncate(x), columns - 2), row = std::min(Truncate(z), columns - 2);
  x -= static_cast<float>(column);
  z -= static_cast<float>(row);
  const int* near = &heights[row * columns + column];
  const int* far = &heights[(row + 1) * columns + column];
  auto between = [&](const int* pair) {
    auto corner = [&](int i) { return std::min(static_cast<float>(pair[i]) / 100, highest); };
    return Lerp(corner(0), corner(1), x);
  };
  return Lerp(between(near), between(far), z);
}

// A lid on all that lies above the water, and a wall around it: up a beach a ship would sail on.
std::unique_ptr<btCollisionShape> Ground::MakeShape(const Vec3& scale) const {
  constexpr float shore = -0.03f, lowest = 0.5f, highest = 3;  // no stretched land may be higher than 5
  constexpr float foot = -0.5f;
  if (!stopsShips) return nullptr;
  // As high as the sea's picture takes a cliff: else the wall would stand out before it, where nothing is
  // seen.
  const float cliff = 0.1f / scale.y;
  // Only for edges with one end above the shore and one not, so the divisor is not 0. From -0.5 to
  // 1 at scale 1, the upper end counts as 0.1, and the shore lies 0.47 / 0.6 = 0.78 of the way
  // along.
  auto shoreBetween = [cliff](const Vec3& from, const Vec3& to) {
    const float start = std::min(from.y, cliff), end = std::min(to.y, cliff);
    const Vec3 place = Lerp(from, to, (shore - start) / (end - start));
    return Vec3{place.x, shore, place.z};
  };
  List<Vec3> points;
  auto add = [&](std::initializer_list<Vec3> corners) { points.insert(points.end(), corners); };

  int columns = Columns();
  for (int row = 0; row + 1 < columns; ++row)
    for (int column = 0; column + 1 < columns; ++column) {
      // Around the cell, clockwise seen from above.
      const Vec3 cell[] = {CornerAt(column, row), CornerAt(column, row + 1), CornerAt(column + 1, row + 1),
                           CornerAt(column + 1, row)};
      Vec3 lid[8];
      bool isOnShore[8];
      int count = 0;
      auto put = [&](Vec3 point, bool isShore) {
        point.y = Clamp(point.y, lowest, highest);
        isOnShore[count] = isShore;
        lid[count++] = point;
      };
      // Cuts the cell at the shore and keeps its corners in order. Each edge puts at most two
      // points, so eight places are enough.
      for (int i = 0; i < 4; ++i) {
        const Vec3 &from = cell[i], &to = cell[(i + 1) % 4];
        if (from.y > shore) put(from, false);
        if ((from.y > shore) != (to.y > shore)) put(shoreBetween(from, to), true);
      }
      for (int i = 2; i < count; ++i) add({lid[0], lid[i - 1], lid[i]});
      // Two shore points in a row mean that corners under water were cut away between them, and
      // there a wall goes from foot to lid, clockwise seen from the water. With only corner 0 on
      // land the lid is land, shore, shore: one wall.
      for (int i = 0; i < count; ++i) {
        int next = (i + 1) % count;
        if (!isOnShore[i] || !isOnShore[next]) continue;
        Vec3 a = lid[i], b = lid[next], belowA{a.x, foot, a.z}, belowB{b.x, foot, b.z};
        add({a, belowA, belowB, a, belowB, b});
      }
    }
  return points.empty() ? nullptr : MakeWalls(points, scale);
}
