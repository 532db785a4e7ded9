/*
 * Appends the corners and triangles of tubes, clumps, trees, firs and palms to the mesh it was
 * given. Every corner starts as a copy of the plant's own vertex, and only the fields that place,
 * turn or light it within the plant are changed. Corners go in first and are then joined by index:
 * the helpers return the index of what they have just appended, and the shapes count on from
 * there. Nothing is cleared, so plants gather in one mesh.
 */
#include "game/world/nursery.h"

#include <cmath>

#include "game/world/land.h"

// The shader knows by these numbers what a corner belongs to.
static constexpr float crownMiddle = 10, firFoot = 20;

void Nursery::Add(uint32_t a, uint32_t b, uint32_t c) {
  mesh.triangles.insert(mesh.triangles.end(), {a, b, c});
}

// The corners lie one after another, so a caller finds side i at the returned index plus i. With
// hollows the odd sides are marked.
uint32_t Nursery::AddRing(const MeshVertex& plant, float ring, int sides, float turn, bool hasHollows) {
  auto first = static_cast<uint32_t>(mesh.vertices.size());
  for (int side = 0; side < sides; ++side) {
    float angle = turn - 2 * Pi * static_cast<float>(side) / static_cast<float>(sides);
    AddCorner(plant, ring, {std::sin(angle), std::cos(angle)}, hasHollows && side % 2);
  }
  return first;
}

// Overwrites cloth, which holds the plant's turn until then, so a caller must read the turn from
// the plant and not from a corner.
uint32_t Nursery::AddCorner(const MeshVertex& plant, float ring, Vec2 bearing, bool isHollow) {
  MeshVertex corner = plant;
  corner.color[2] = isHollow ? 0 : 255;
  corner.picture.x = ring;
  corner.cloth = bearing;
  mesh.vertices.push_back(corner);
  return static_cast<uint32_t>(mesh.vertices.size() - 1);
}

void Nursery::AddTube(const MeshVertex& plant, std::initializer_list<float> rings, int sides,
                      bool hasHollows) {
  float turn = std::atan2(plant.cloth.x, plant.cloth.y);
  constexpr uint32_t none = ~0u;
  // The first ring has nothing below it to join. Five rings of five sides thus make four bands, or
  // 40 triangles.
  uint32_t below = none;
  for (float ring : rings) {
    uint32_t above = AddRing(plant, ring, sides, turn, hasHollows);
    for (int side = 0; side < sides && below != none; ++side) {
      auto here = static_cast<uint32_t>(side), next = static_cast<uint32_t>((side + 1) % sides);
      Add(below + here, above + here, above + next);
      Add(below + here, above + next, below + next);
    }
    below = above;
  }
}

// A place in its crown, which reaches from -1 to 1 on each side; `light` is 0 deep within it.
uint32_t Nursery::AddToCrown(const MeshVertex& plant, Vec3 at, Vec3 facing, float light, float bottom) {
  MeshVertex corner = plant;
  corner.color[2] = static_cast<uint8_t>(255 * Clamp01(light));
  // Rings of a palm run from 0 to 3, a leafy crown from about 9 to 11 and a fir from 20 to 21, so
  // one number tells both kind and height.
  corner.picture.x = bottom + at.y;
  corner.cloth = {at.x, at.z};
  corner.normal = facing;
  mesh.vertices.push_back(corner);
  return static_cast<uint32_t>(mesh.vertices.size() - 1);
}

// Leaves, round and light on top.
void Nursery::AddClump(const MeshVertex& plant, Vec3 middle, float size, float turn, bool isOnGround) {
  constexpr int sides = 6;
  auto add = [&](float angle, float wide, float high) {
    Vec3 way{std::sin(angle) * wide, high, std::cos(angle) * wide};
    Vec3 at = middle + way * size;
    return AddToCrown(plant, at, (way + at * 0.4f + Up * 0.2f).Normalized(),
                      0.45f + 0.4f * high + 0.25f * at.y, crownMiddle);
  };
  // The loop below must follow at once: it appends an upper and a lower corner by turns, so side 2
  // has its upper one at first + 4 and its lower one at first + 5.
  uint32_t top = add(0, 0, 1), foot = add(0, 0, -0.5f), first = foot + 1;
  for (int side = 0; side < sides; ++side) {
    float angle = turn - 2 * Pi * static_cast<float>(side) / sides;
    add(angle, 0.8f, 0.55f);
    add(angle - Pi / sides, 0.95f, -0.2f);
  }
  for (uint32_t side = 0; side < sides; ++side) {
    uint32_t high = first + 2 * side, low = high + 1, next = first + 2 * ((side + 1) % sides);
    Add(high, top, next);
    Add(high, next, low);
    Add(low, next, next + 1);
    if (!isOnGround) Add(low, next + 1, foot);
  }
}

void Nursery::AddTree(const MeshVertex& plant) {
  constexpr int sides = 4, clumps = 3;
  float turn = std::atan2(plant.cloth.x, plant.cloth.y);
  // The trunk's foot is a ring, but its top belongs to the crown, so that the two stay joined
  // wherever the crown is drawn.
  uint32_t below = AddRing(plant, 0, sides, turn, false), above = 0;
  for (int side = 0; side < sides; ++side) {
    float angle = turn - 2 * Pi * static_cast<float>(side) / sides;
    Vec3 out{std::sin(angle), 0, std::cos(angle)};
    uint32_t corner = AddToCrown(plant, out * 0.08f + Up * 0.1f, out, 0, crownMiddle);
    if (side == 0) above = corner;
  }
  for (uint32_t side = 0; side < sides; ++side) {
    uint32_t next = (side + 1) % sides;
    Add(below + side, above + side, above + next);
    Add(below + side, above + next, below + next);
  }
  // Two colour bytes make the seed, up to 65535. The numbers 0 to 2, 5 to 7 and 9 to 11 do not
  // overlap, so angle, size and height are each drawn by their own.
  auto luck = [&](int number) { return Land::ChanceAt(number, plant.color[1] * 256 + plant.color[0]); };
  AddClump(plant, Up * 0.3f, 0.66f, turn);
  for (int i = 0; i < clumps; ++i) {
    float angle = turn + 2 * Pi * (static_cast<float>(i) + 0.4f * luck(i)) / clumps;
    AddClump(plant, Vec3{std::sin(angle) * 0.5f, Lerp(-0.12f, 0.2f, luck(i + 9)), std::cos(angle) * 0.5f},
             Lerp(0.46f, 0.62f, luck(i + 5)), angle);
  }
}

// Skirts of branches, each smaller than the one below it.
void Nursery::AddFir(const MeshVertex& plant) {
  constexpr int skirts = 4, points = 10;
  float turn = std::atan2(plant.cloth.x, plant.cloth.y);
  for (int skirt = 0; skirt < skirts; ++skirt) {
    // The lowest skirt spans 0.05 to 0.51 and the next begins at 0.23, so they overlap and no
    // trunk shows between. The topmost would reach 1.05 and is cut to 1.
    float share = static_cast<float>(skirt) / skirts, low = 0.05f + 0.72f * share,
          high = std::min(low + 0.46f, 1.0f), wide = 1 - 0.78f * share;
    uint32_t top = AddToCrown(plant, Up * high, Up, 0.75f, firFoot),
             inside = AddToCrown(plant, Up * (low + 0.06f), -Up, 0, firFoot), first = inside + 1;
    for (int point = 0; point < points; ++point) {
      bool isTip = point % 2 == 0;
      // Each skirt is turned by one radian more, about 57 degrees, while tips stand 72 apart, so
      // they do not line up. The count of points must stay even for tips and notches to alternate
      // all the way round.
      float angle = turn + static_cast<float>(skirt) - 2 * Pi * static_cast<float>(point) / points;
      Vec3 out{std::sin(angle), 0, std::cos(angle)};
      AddToCrown(plant, out * (wide * (isTip ? 1 : 0.7f)) + Up * (isTip ? low : low + 0.035f),
                 (out + Up * 0.7f).Normalized(), isTip ? 1 : 0.25f, firFoot);
    }
    for (uint32_t point = 0; point < points; ++point) {
      uint32_t here = first + point, next = first + (point + 1) % points;
      Add(here, top, next);
      Add(here, next, inside);
    }
  }
}

void Nursery::AddPalm(const MeshVertex& plant, int leaves, int fingers) {
  // Its trunk ends in the middle of its crown.
  AddTube(plant, {0, 0.35f, 0.7f, 1, 3}, 5, false);
  for (int i = 0; i < leaves; ++i) {
    // A chance between 0 and 1 moves a leaf only within its own share of the circle.
    float share = (static_cast<float>(i) + Land::ChanceAt(i, plant.color[1])) / static_cast<float>(leaves);
    AddLeaf(plant, 2 * Pi * share, fingers);
  }
}

// From the middle of the crown to its edge, folded along the middle, and seen from both sides. It is torn
// into fingers that point outward.
void Nursery::AddLeaf(const MeshVertex& plant, float angle, int fingers) {
  constexpr float fold = 0.05f;
  // How much of the width stays uncut between fingers: 0.45 with four of them, 0.3 with nine.
  const float whole = 0.9f / std::sqrt(static_cast<float>(fingers));
  Vec2 out{std::sin(angle), std::cos(angle)}, aside{out.y, -out.x};
  auto add = [&](float along, float wide) {
    // The ring falls from 3 at the middle to 2 at the edge and may not go below. What reaches past
    // 1 lengthens the bearing instead: at 1.07 the ring is 2 and the bearing 1.07 long.
    float ring = 3 - std::min(along, 1.0f) - fold * std::abs(wide) / 0.2f;
    return AddCorner(plant, std::max(ring, 2.0f), out * std::max(along, 1.0f) + aside * wide);
  };
  auto widthAt = [](float along) {
    return 0.1f + 0.24f * std::sin(Pi * std::min(0.15f + 0.8f * along, 1.0f));
  };
  for (float side : {1.0f, -1.0f}) {
    uint32_t spine = add(0, 0), edge = spine;
    for (int i = 1; i <= fingers; ++i) {
      float along = static_cast<float>(i) / static_cast<float>(fingers), wide = side * widthAt(along);
      // The last edge is the spine's own end, which closes the leaf in a point.
      uint32_t nextSpine = add(along, 0), nextEdge = i < fingers ? add(along, whole * wide) : nextSpine;
      AddBothSides(spine, edge, nextEdge);
      AddBothSides(spine, nextEdge, nextSpine);
      AddBothSides(edge, add(along + 0.07f, wide), nextEdge);
      spine = nextSpine, edge = nextEdge;
    }
  }
}
void Nursery::AddBothSides(uint32_t a, uint32_t b, uint32_t c) {
  // Where edge and spine share a corner, at the leaf's start and end, the triangle has no area and
  // is dropped. Three fingers so leave 7 of 9 triangles on each half.
  if (a == b || b == c || a == c) return;
  Add(a, b, c);
  Add(a, c, b);
}
