// An island with one door, and no end of keys. One sees each of these over the bushes.

#include <cmath>

#include "tools/shipwright/carving.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/island_paint.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stonework.h"

namespace {

using namespace IslandPaint;
using Stonework::Finish;

// ---- the door. There is no house, and never was one.

void RedDoor(Draft& model) {
  // Lamp, masonry and leaf are gathered in parts of their own, so that Kindle and LayStones are
  // called on them alone before they join the rest.
  Part &part = model.Add("Door", "walls"), lights, masonry, leaf;
  lights.Loft({Ring({0.34f, 0.73f, 0.1f}, 0.03f, 6), Ring({0.34f, 0.8f, 0.1f}, 0.035f, 6)}, lamp);
  lights.Kindle();
  part.Join(lights);
  constexpr float sill = 0.06f, high = 0.86f, half = 0.24f;
  // The captain comes up from every side: the door's place names these measures as a Doorstep. None is as
  // high as the lawn: that would flicker through it.
  constexpr int steps = 5;
  constexpr float rise = sill / steps, tread = 0.02f, belowLawn = 0.1f;
  for (int i = 0; i < steps; ++i) {
    auto down = static_cast<float>(i);
    // The tops go down from 0.06 by 0.012 each, to 0.012 for the last. That one is 0.112 deep and
    // ends at -0.1, so no gap shows where the ground is uneven.
    float top = sill - rise * down, deep = i == steps - 1 ? rise + belowLawn : rise;
    masonry.Box({0, top - deep / 2, 0}, {0.84f + 2 * tread * down, deep, 0.54f + 2 * tread * down},
                i % 2 ? Darker(stone, 0.9f) : stone);
  }
  for (float side : {1.0f, -1.0f}) {
    // The post's middle is at 0.29 and it is 0.1 wide, so its inner face is at 0.24, right at the
    // edge of the leaf.
    masonry.Box({side * (half + 0.05f), sill + high / 2, 0}, {0.1f, high, 0.13f}, linen);
    masonry.Box({side * (half + 0.05f), sill + 0.04f, 0}, {0.13f, 0.08f, 0.16f}, stone);
  }
  masonry.LayStones();
  part.Join(masonry);
  // Lies on the leaf and the posts at 0.92 and is 0.08 high; the gable begins at 1.0, where it
  // ends, and peaks at 1.17.
  part.Box({0, sill + high + 0.04f, 0}, {0.72f, 0.08f, 0.17f}, linen);
  part.Loft({{{-0.36f, sill + high + 0.08f, 0.08f},
              {0.36f, sill + high + 0.08f, 0.08f},
              {0, sill + high + 0.25f, 0.08f}},
             {{-0.36f, sill + high + 0.08f, -0.08f},
              {0.36f, sill + high + 0.08f, -0.08f},
              {0, sill + high + 0.25f, -0.08f}}},
            stone);
  // It is built of planks.
  leaf.Box({0, sill + high / 2, 0}, {half * 2, high, 0.05f}, red);
  leaf.LayStones({0.06f, 4});
  part.Join(leaf);
  // Both of its sides look alike.
  for (float face : {1.0f, -1.0f}) {
    for (float x : {-0.11f, 0.11f})
      for (Vec2 panel : {Vec2{0.2f, 0.22f}, Vec2{0.66f, 0.34f}}) {
        // A panel is its middle above the sill and its height: one from 0.09 to 0.31, the other
        // from 0.49 to 0.83, both within the leaf's 0.86.
        part.Box({x, sill + panel.x, face * 0.028f}, {0.15f, panel.y, 0.012f}, Darker(red, 0.78f));
        // Smaller by 0.02 on each edge and 0.006 further out, so the darker plate behind stays
        // visible as a frame.
        part.Box({x, sill + panel.x, face * 0.034f}, {0.11f, panel.y - 0.05f, 0.012f}, Darker(red, 1.12f));
      }
    part.Box({0.19f, sill + 0.41f, face * 0.03f}, {0.06f, 0.1f, 0.014f}, brass);
    // Its front is at 0.041 and that of the brass plate at 0.037, so the hole lies on top of the
    // plate.
    part.Box({0.19f, sill + 0.4f, face * 0.036f}, {0.013f, 0.035f, 0.01f}, hollow);
    Knob(part, {0.19f, sill + 0.46f, face * 0.05f}, {0.024f, 0.024f, 0.024f}, brass, 7);
  }
  // A lion's ring to knock with, a lamp, a mat, and the post of some years.
  Knob(part, {0, sill + 0.6f, 0.045f}, {0.035f, 0.035f, 0.03f}, brass, 7);
  // Six short poles make a ring of radius 0.035. Point 6 falls on point 0 and closes it. Its top
  // is at 0.585 above the sill, just under the middle of the knob that holds it.
  for (int i = 0; i < 6; ++i) {
    auto at = [](int point) {
      float turn = 2 * Pi * Share(point, 6);
      return Vec3{std::sin(turn) * 0.035f, sill + 0.55f + std::cos(turn) * 0.035f, 0.06f};
    };
    part.Pole(at(i), at(i + 1), 0.007f, 0.007f, 4, brass);
  }
  part.Pole({0.31f, 0.87f, 0.06f}, {0.34f, 0.86f, 0.1f}, 0.008f, 0.008f, 4, iron);
  // Wider than the light below it, 0.045 against 0.035, and starting at the height where the light
  // ends, 0.8.
  part.Loft({Ring({0.34f, 0.8f, 0.1f}, 0.045f, 6), Ring({0.34f, 0.85f, 0.1f}, 0.01f, 6)}, iron);
  part.Box({0, sill + 0.002f, 0.2f}, {0.3f, 0.004f, 0.13f}, hemp);
  Chance chance(40);
  // The letters lie in five layers 0.0015 apart, each 0.0014 thick, so that those that cross don't
  // share a surface. The lowest starts just above the mat's top at 0.004. Every fifth one is rose,
  // and these are in the lowest layer.
  for (int i = 0; i < 16; ++i)
    part.Box({chance(-0.2f, 0.2f), sill + 0.005f + 0.0015f * static_cast<float>(i % 5), chance(0.12f, 0.24f)},
             {0.055f, 0.0014f, 0.036f}, i % 5 ? linen : rose, chance(0, 180));
  Finish(part);
}

// ---- keys

// Its ring is above. So long from end to end.
void Key(Part& part, Vec3 foot, float size, Color color) {
  // Measured in shares of `size`: the foot is at 0, the ring's middle at 0.8 and its outer radius
  // 0.2, which brings the top to exactly 1.
  constexpr int sides = 12;
  auto rim = [&](float out, float aside, int i) {
    float turn = 2 * Pi * Share(i, sides);
    return foot + Vec3{std::sin(turn) * out, 0.8f + std::cos(turn) * out, aside} * size;
  };
  // A cut through the ring, as a rectangle between the radii 0.11 and 0.2. Neighbouring cuts are
  // joined, and cut 12 falls on cut 0.
  auto cut = [&](int i) {
    return std::vector<Vec3>{rim(0.11f, 0.03f, i), rim(0.2f, 0.03f, i), rim(0.2f, -0.03f, i),
                             rim(0.11f, -0.03f, i)};
  };
  for (int i = 0; i < sides; ++i) part.Loft({cut(i), cut(i + 1)}, color, false);
  // Goes up to 0.61 while the ring's lower edge is at 0.6, so the two run into each other.
  part.Pole(foot, foot + Up * (0.61f * size), 0.035f * size, 0.035f * size, 7, color);
  for (float up : {0.54f, 0.6f})
    part.Loft({Ring(foot + Up * (up * size), 0.055f * size, 8),
               Ring(foot + Up * ((up + 0.025f) * size), 0.055f * size, 8)},
              color);
  // A tooth is its height and its length. It begins 0.02 from the axis, inside the shaft's 0.035,
  // and the longest ends at 0.19.
  for (Vec2 tooth : {Vec2{0.06f, 0.17f}, Vec2{0.12f, 0.09f}, Vec2{0.18f, 0.14f}})
    part.Box(foot + Vec3{tooth.y / 2 + 0.02f, tooth.x, 0} * size, Vec3{tooth.y, 0.055f, 0.035f} * size,
             color);
}

// As one sees it from a few steps away, seen from both sides.
void SmallKey(Part& part, Vec3 ring, float size, float yaw, Color color) {
  // The key hangs down from `ring`, which is also the point it turns about. With a size of 0.1 its
  // end is 0.1 below.
  Quat turn = Quat::Yaw(yaw);
  auto at = [&](float x, float y) { return ring + turn * Vec3{x * size, y * size, 0}; };
  // It has no thickness: the same three outlines are added once for each direction, or it would be
  // missing from behind.
  for (Vec3 face : {turn * Forward, turn * -Forward}) {
    part.Face(
        {at(0, 0), at(0.2f, -0.12f), at(0.16f, -0.36f), at(0, -0.42f), at(-0.16f, -0.36f), at(-0.2f, -0.12f)},
        face, color);
    // Starts at -0.4 while the bow ends at -0.42; the overlap hides the seam.
    part.Face({at(-0.04f, -0.4f), at(0.04f, -0.4f), at(0.04f, -1), at(-0.04f, -1)}, face, color);
    part.Face({at(0.04f, -0.76f), at(0.24f, -0.76f), at(0.24f, -0.94f), at(0.04f, -0.94f)}, face, color);
  }
}

// Its bark is furrowed, and its roots go into the ground, where it is dark.
void DryTrunk(Part& part, Chance& chance) {
  struct Level {
    Vec3 place;
    float wide, root, light;
  };
  // Each level has its middle, its radius, how far the roots stand out, and how light it is. The
  // first is below the ground, so the roots run into it without an edge, and the darker low levels
  // make the shade there.
  constexpr Level levels[] = {{{0, -0.08f, 0}, 0.1f, 0.13f, 0.4f},
                              {{0, 0, 0}, 0.094f, 0.075f, 0.5f},
                              {{0.01f, 0.05f, 0}, 0.085f, 0.03f, 0.8f},
                              {{0.02f, 0.12f, 0}, 0.077f, 0.008f, 1},
                              {{0, 0.25f, 0.01f}, 0.067f, 0, 0.94f},
                              {{-0.03f, 0.4f, 0.02f}, 0.06f, 0, 1},
                              {{0, 0.55f, 0.01f}, 0.052f, 0, 0.94f},
                              {{0.02f, 0.68f, 0}, 0.045f, 0, 1},
                              {{0, 0.86f, 0}, 0.02f, 0, 1}};
  constexpr int sides = 48, roots = 5;
  part.Tube(std::size(levels), sides, [&](int ring, int side) {
    const auto& [middle, wide, root, light] = levels[ring];
    // Every third side is a furrow, up to a tenth deeper and up to 0.55 darker. The cosine makes
    // five roots, 72 degrees apart, and is cut off at 0 between them: at the ground the radius is
    // 0.169 on a root and 0.094 beside it, before any furrow.
    float turn = -2 * Pi * Share(side, sides), furrow = side % 3 ? 0 : chance(0.4f, 1),
          out = wide * (1 - 0.1f * furrow) + root * std::max(std::cos(roots * turn), 0.0f);
    return Part::Knot{{middle + Vec3{std::sin(turn), 0, std::cos(turn)} * out},
                      Darker(bleached, light * (1 - 0.55f * furrow) * chance(0.86f, 1.06f))};
  });
}

// Those that didn't fit hang here.
void KeyTree(Draft& model) {
  Part& part = model.Add("Tree", "hull");
  Chance chance(400);
  DryTrunk(part, chance);
  constexpr int branches = 9;
  for (int i = 0; i < branches; ++i) {
    // Each branch turns 137.5 degrees further, so the first four point to 0, 137.5, 275 and 52.5
    // and don't hang over each other. They start from 0.36 to 0.8 up, below the trunk's top at
    // 0.86, and get shorter on the way, from 0.44 to about 0.23.
    float yaw = 137.5f * static_cast<float>(i), up = 0.36f + 0.055f * static_cast<float>(i),
          reach = Lerp(0.44f, 0.2f, Share(i, branches));
    Vec3 out = Quat::Yaw(yaw) * Forward, root = Up * up;
    // The root lies on the middle line, where the trunk hides the start of the branch. The outer
    // stretch climbs more steeply than the inner one.
    Vec3 elbow = root + out * (reach * 0.55f) + Up * 0.08f, tip = root + out * reach + Up * 0.2f;
    part.Pole(root, elbow, 0.026f, 0.018f, 5, bleached);
    part.Pole(elbow, tip, 0.018f, 0.006f, 5, Darker(bleached, 1.06f));
    for (int hung = 0; hung < 7; ++hung) {
      // From a little beyond the elbow up to the tip, so the keys keep clear of the trunk and of
      // the thick end of the branch.
      float along = chance(0.15f, 1);
      Vec3 from = Lerp(elbow, tip, along) - Up * 0.012f;
      float size = chance(0.07f, 0.13f);
      Color color = hung % 3 == 0 ? iron : Darker(brass, chance(0.82f, 1.08f));
      // The cord is 0.03 long, and the key's ring begins at the point where it ends.
      part.Rope(from, from - Up * 0.03f, 0.002f, hemp);
      SmallKey(part, from - Up * 0.03f, size, chance(0, 180), color);
    }
  }
  // And here lie those that didn't fit on the tree, flat on their heap.
  constexpr Vec3 heap{0.3f, 0, 0.22f};
  // The heap's outline from the foot up, as radius and height. The keys below are laid on the same
  // numbers, so they follow when the heap is changed.
  constexpr Vec2 slope[] = {{0.17f, -0.02f}, {0.1f, 0.05f}, {0.02f, 0.085f}};
  part.Loft({Ring(heap + Up * slope[0].y, slope[0].x, 10), Ring(heap + Up * slope[1].y, slope[1].x, 10),
             Ring(heap + Up * slope[2].y, slope[2].x, 10)},
            Darker(brass, 0.4f));
  for (int i = 0; i < 110; ++i) {
    // Every third key goes on the upper slope, the others on the lower and wider one.
    const bool isHigh = i % 3 == 0;
    const Vec2 low = slope[isHigh ? 1 : 0], high = slope[isHigh ? 2 : 1],
               at = Lerp(low, high, chance(0.2f, 0.95f));
    const Quat around = Quat::Yaw(chance(0, 360));
    // Square to the slope: run and rise change places. On the lower slope both are 0.07, so the
    // keys there lean by 45 degrees; on the upper one it is 0.035 against 0.08, about 24 degrees.
    const Vec3 out = around * Forward, upward = out * (high.y - low.y) + Up * (low.x - high.x);
    const float size = chance(0.05f, 0.08f);
    Part key;
    // Its ring is put half a length above the origin, so the key's middle is at the origin and
    // Join turns it about that.
    SmallKey(key, Up * (size / 2), size, 0, i % 4 ? Darker(brass, chance(0.7f, 1.1f)) : iron);
    // The turns apply from right to left: lay the key flat, spin it in that plane, then tilt the
    // plane to the slope. The small random lift keeps crossing keys out of one plane.
    part.Join(key, {heap + out * at.x + Up * (at.y + chance(0.002f, 0.008f)),
                    Quat::FromTo(Up, upward) * Quat::Yaw(chance(0, 360)) * Quat::FromEuler({90, 0, 0})});
  }
  Finish(part);
}

// The sign of a smithy, and its master's hope: whoever makes it large enough can't have made it too small.
void GreatKey(Draft& model) {
  // The embers get a part of their own, as Kindle has to be called before they are joined with the
  // forge.
  Part &part = model.Add("Smithy", "walls"), glow;
  glow.Loft({Ring({-0.34f, 0.1f, 0.02f}, 0.07f, 8), Ring({-0.34f, 0.125f, 0.02f}, 0.03f, 8)}, lamp);
  glow.Kindle();
  part.Join(glow);
  // With its foot at 0.06 and a size of 1.05 it reaches up to 1.11. The mound around it goes up to
  // 0.13, so the end of the shaft is buried and the key seems stuck in the ground.
  Key(part, {0, 0.06f, 0}, 1.05f, brass);
  part.Loft({Ring(Up * -0.05f, 0.2f, 9), Ring(Up * 0.1f, 0.16f, 9), Ring(Up * 0.13f, 0.1f, 9)}, shade);
  // A forge under a roof of its own, with an anvil before it.
  part.Loft({Ring({-0.34f, -0.05f, 0.02f}, 0.13f, 8), Ring({-0.34f, 0.11f, 0.02f}, 0.1f, 8)}, stone);
  // The posts end at 0.26, where the roof begins, and the roof stands out by 0.05 past them on
  // each side.
  for (Vec3 post : Oblong({-0.34f, 0, 0.02f}, 0.3f, 0.26f))
    part.Pole(post, post + Up * 0.26f, 0.012f, 0.01f, 5, tarred);
  part.Loft({Oblong({-0.34f, 0.26f, 0.02f}, 0.4f, 0.36f), Oblong({-0.34f, 0.4f, 0.02f}, 0.1f, 0.05f)}, red);
  part.Pole({-0.34f, 0.3f, 0}, {-0.34f, 0.47f, 0}, 0.03f, 0.03f, 6, shade);
  part.Pole({-0.1f, -0.02f, 0.26f}, {-0.1f, 0.035f, 0.26f}, 0.035f, 0.03f, 7, oak);
  // Foot, waist, and a wider top moved by 0.01 to the right, which gives the anvil its overhang on
  // one side.
  part.Loft({Oblong({-0.1f, 0.035f, 0.26f}, 0.04f, 0.025f), Oblong({-0.1f, 0.05f, 0.26f}, 0.03f, 0.02f),
             Oblong({-0.09f, 0.06f, 0.26f}, 0.08f, 0.03f), Oblong({-0.09f, 0.07f, 0.26f}, 0.09f, 0.032f)},
            iron);
  // Samples in a row, each 0.02 smaller than the one before: 0.13, 0.11, 0.09 and 0.07.
  for (int i = 0; i < 4; ++i)
    Key(part, {0.24f + 0.045f * static_cast<float>(i), 0, 0.2f}, 0.13f - 0.02f * static_cast<float>(i),
        i % 2 ? iron : brass);
  part.Pole({0.22f, 0.13f, 0.19f}, {0.42f, 0.13f, 0.19f}, 0.005f, 0.005f, 4, oak);
  Finish(part);
}

// ---- a gate in the shape of what its builders missed most

void Keyhole(Draft& model) {
  Part& part = model.Add("Wall", "masonry");
  constexpr float thick = 0.13f;
  // From the left foot of the hole over its top to the right one, and the same way around the wall.
  const std::vector<Vec2> hole = [] {
    std::vector<Vec2> line{{-0.17f, -0.05f}, {-0.075f, 0.44f}};
    for (int i = 0; i <= 8; ++i) {
      // Runs from 1.22 to -0.22 half turns, clockwise over the top. Point 4 is at a quarter turn,
      // the highest of the hole at 0.73; the lower part is left open for the slot.
      float turn = Pi * (1.22f - 1.44f * Share(i, 8));
      line.push_back({std::cos(turn) * 0.16f, 0.57f + std::sin(turn) * 0.16f});
    }
    line.push_back({0.075f, 0.44f});
    line.push_back({0.17f, -0.05f});
    return line;
  }();
  const std::vector<Vec2> wall{{-0.52f, -0.05f}, {-0.5f, 0.34f}, {-0.47f, 0.52f}, {-0.45f, 0.66f},
                               {-0.38f, 0.78f},  {-0.24f, 0.9f}, {0, 0.98f},      {0.24f, 0.9f},
                               {0.38f, 0.78f},   {0.43f, 0.62f}, {0.45f, 0.5f},   {0.47f, 0.34f},
                               {0.52f, -0.05f}};
  // Twelve blocks, each with its front and back, its share of the rim, and its inner and outer
  // edge. Every other one is darker, so that one sees the joints.
  for (size_t i = 0; i + 1 < hole.size(); ++i) {
    auto at = [](Vec2 place, float z) { return Vec3{place.x, place.y, z}; };
    Color color = Darker(stone, i % 2 ? 0.9f : 1);
    // The sign of `z` picks the side and is also the direction in which the face looks.
    for (float z : {thick / 2, -thick / 2}) {
      part.Face({at(hole[i], z), at(hole[i + 1], z), at(wall[i + 1], z), at(wall[i], z)}, {0, 0, z}, color);
      // A worn rim, as around any lock.
      Vec2 from = Lerp(hole[i], wall[i], 0.16f), to = Lerp(hole[i + 1], wall[i + 1], 0.16f);
      part.Face({at(hole[i], z * 1.12f), at(hole[i + 1], z * 1.12f), at(to, z * 1.12f), at(from, z * 1.12f)},
                {0, 0, z}, brass);
    }
    Vec2 middle = (hole[i] + hole[i + 1]) * 0.5f, outer = (wall[i] + wall[i + 1]) * 0.5f;
    // The rim stands at 1.12 times half the thickness, which is 0.56 of the whole: both are
    // 0.0728, so this edge meets the rim without a gap. It looks toward the middle of the hole, at
    // a height of 0.5.
    part.Face({at(hole[i], thick * 0.56f), at(hole[i + 1], thick * 0.56f), at(hole[i + 1], -thick * 0.56f),
               at(hole[i], -thick * 0.56f)},
              Vec3{-middle.x, 0.5f - middle.y, 0}, Darker(brass, 0.7f));
    // Looks away from a point low in the wall, so the sides face outward and the top faces up.
    // Where a block's edge is above 0.7, moss grows on it.
    part.Face({at(wall[i], thick / 2), at(wall[i + 1], thick / 2), at(wall[i + 1], -thick / 2),
               at(wall[i], -thick / 2)},
              Vec3{outer.x, outer.y - 0.3f, 0}, outer.y > 0.7f ? moss : shade);
  }
  Chance chance(8);
  // Fallen blocks, by turns to the right and to the left, at least 0.3 from the middle. Each
  // middle is at 0.3 of the block's height, so a fifth of it is sunk into the ground.
  for (int i = 0; i < 9; ++i) {
    float side = i % 2 ? 1.0f : -1.0f, size = chance(0.06f, 0.13f);
    part.Box({side * chance(0.3f, 0.62f), size * 0.3f, chance(-0.26f, 0.26f)}, {size * 1.4f, size, size},
             i % 3 ? stone : moss, chance(0, 90));
  }
  Finish(part);
}

// ---- whose turn it is. Four cards with a figure each, in strokes. Who reads them has +x on his left.

void Figure(Part& part, Vec3 middle, int figure, Color color) {
  // Top, middle, bottom; upper left and right, lower left and right.
  constexpr const char* strokes[] = {"1011111", "0000101", "1110110", "1110101", "0101101",
                                     "1111001", "1111011", "1000101", "1111111", "1111101"};
  // In the order of the strokes above. The third number is no depth: 1 is a lying stroke, 0 an
  // upright one. Since +x is on the reader's left, the left strokes have a positive x.
  constexpr Vec3 places[] = {{0, 0.07f, 1},        {0, 0, 1},
                             {0, -0.07f, 1},       {0.036f, 0.035f, 0},
                             {-0.036f, 0.035f, 0}, {0.036f, -0.035f, 0},
                             {-0.036f, -0.035f, 0}};
  // The figure has to be from 0 to 9. For 3 the row is 1110101: the three lying strokes and both
  // upright ones on the right.
  for (int i = 0; i < 7; ++i)
    if (strokes[figure][i] == '1')
      part.Box(middle + Vec3{places[i].x, places[i].y, 0.012f},
               places[i].z > 0 ? Vec3{0.072f, 0.018f, 0.006f} : Vec3{0.018f, 0.07f, 0.006f}, color);
}

void Counter(Draft& model) {
  Part& part = model.Add("Counter", "hull");
  const Vec3 board{0, 0.8f, 0};
  for (float side : {1.0f, -1.0f}) {
    // Goes below the ground and ends at 1.02, inside the roof that starts at 1.0.
    part.Pole({side * 0.36f, -0.1f, 0}, {side * 0.36f, 1.02f, 0}, 0.026f, 0.022f, 6, tarred);
    part.Pole({side * 0.36f, 0, 0.2f}, {side * 0.36f, 0.4f, 0}, 0.014f, 0.014f, 5, tarred);
  }
  part.Box(board, {0.82f, 0.34f, 0.06f}, oak);
  part.Loft({Oblong({0, 1, 0}, 0.94f, 0.2f), Oblong({0, 1.12f, 0}, 0.9f, 0.02f)}, red);
  constexpr int figures[] = {0, 0, 0, 3};
  for (int i = 0; i < 4; ++i) {
    // From the reader's left to his right, at 0.276, 0.092, -0.092 and -0.276. Cards are 0.16 wide
    // and 0.184 apart, which leaves a slit of 0.024 between them.
    Vec3 card = board + Vec3{0.276f - 0.184f * static_cast<float>(i), 0, 0.034f};
    part.Box(card, {0.16f, 0.25f, 0.014f}, linen);
    // The fold between the halves of a card. Its front is at 0.0425, just before the card's 0.041
    // and behind the figure, which starts at 0.043.
    part.Box(card + Up * 0.001f, {0.16f, 0.004f, 0.017f}, shade);
    Figure(part, card, figures[i], i == 3 ? red : iron);
  }
  // Where one takes a number, and the way on which one waits.
  part.Pole({0.36f, 0.12f, 0.03f}, {0.36f, 0.12f, 0.11f}, 0.05f, 0.05f, 9, red);
  part.Box({0.36f, 0.065f, 0.09f}, {0.035f, 0.05f, 0.003f}, linen);
  // In pairs: a rope goes from the first to the second, from the third to the fourth, and so on.
  // Their number has to stay even, as each even post reads the one after it.
  const Vec2 posts[] = {{-0.2f, 0.3f},  {0.2f, 0.3f},   {0.2f, 0.48f},
                        {-0.2f, 0.48f}, {-0.2f, 0.66f}, {0.2f, 0.66f}};
  for (size_t i = 0; i < std::size(posts); ++i) {
    Vec3 foot{posts[i].x, 0, posts[i].y};
    part.Pole(foot, foot + Up * 0.032f, 0.005f, 0.004f, 5, brass);
    part.Loft({Ring(foot - Up * 0.01f, 0.016f, 7), Ring(foot + Up * 0.006f, 0.012f, 7)}, brass);
    if (i % 2 == 0) {
      // The rope's ends are at 0.03 and its middle at 0.018, so two straight pieces are enough to
      // let it sag.
      Vec3 next{posts[i + 1].x, 0, posts[i + 1].y}, middle = (foot + next) * 0.5f + Up * 0.018f;
      Hawser(part, foot + Up * 0.03f, middle, 0.004f, red);
      Hawser(part, middle, next + Up * 0.03f, 0.004f, red);
    }
  }
  Finish(part);
}

// ---- a birdcage, for somebody who is no bird

void Birdcage(Draft& model) {
  Part& part = model.Add("Cage", "hull");
  constexpr int bars = 18;
  constexpr float wide = 0.3f, shoulder = 0.52f, top = 0.86f;
  part.Loft({Ring(Up * -0.05f, wide + 0.04f, 18), Ring(Up * 0.002f, wide + 0.03f, 18)}, oak);
  for (float up : {0.3f, shoulder})
    for (int i = 0; i < bars; ++i) {
      // Leaves the lower hoop open from bar 16 over bar 0 to bar 2, which is 80 degrees. These two
      // bars are the door's posts; the hoop at the shoulder goes all the way around.
      if (up < 0.4f && (i < 2 || i >= bars - 2)) continue;
      auto at = [&](int bar) { return Quat::Yaw(360 * Share(bar, bars)) * Forward * wide + Up * up; };
      part.Pole(at(i), at(i + 1), 0.008f, 0.008f, 4, brass);
    }
  for (int i = 0; i < bars; ++i) {
    Vec3 out = Quat::Yaw(360 * Share(i, bars)) * Forward;
    // The door stands open: three bars are missing.
    bool isDoor = i < 2 || i == bars - 1;
    // Bars 17, 0 and 1 start at 0.3, above the doorway; the others stand on the floor. The opening
    // is therefore centred on Forward. It has to fit the gap in the lower hoop.
    Vec3 foot = out * wide + Up * (isDoor ? 0.3f : 0), bend = out * wide + Up * shoulder;
    part.Pole(foot, bend, 0.0075f, 0.0075f, 4, brass);
    // The dome is two straight pieces for each bar: in to 0.216 at a height of 0.72, then to the
    // middle at 0.86.
    part.Pole(bend, out * (wide * 0.72f) + Up * (shoulder + 0.2f), 0.0075f, 0.007f, 4, brass);
    part.Pole(out * (wide * 0.72f) + Up * (shoulder + 0.2f), Up * top, 0.007f, 0.005f, 4, brass);
  }
  // Hides the point where all eighteen bars run together.
  part.Loft({Ring(Up * (top - 0.02f), 0.05f, 8), Ring(Up * (top + 0.03f), 0.02f, 8)}, brass);
  for (int i = 0; i < 8; ++i) {
    auto at = [](int point) {
      // The ring's middle is 0.085 above the top and its radius 0.06, so it dips to 0.885, into
      // the cap that ends at 0.89.
      float turn = 2 * Pi * Share(point, 8);
      return Vec3{std::sin(turn) * 0.06f, top + 0.085f + std::cos(turn) * 0.06f, 0};
    };
    part.Pole(at(i), at(i + 1), 0.011f, 0.011f, 4, iron);
  }
  // A swing, and a mirror: he has a right to both.
  for (float x : {-0.06f, 0.06f}) Hawser(part, {x, 0.7f, -0.1f}, {x, 0.3f, -0.1f}, 0.004f, hemp);
  // Longer than the ropes are apart, so it sticks out by 0.02 on both sides.
  part.Pole({-0.08f, 0.3f, -0.1f}, {0.08f, 0.3f, -0.1f}, 0.009f, 0.009f, 5, oak);
  Finish(part);
}

// ---- the bell of the door

void Doorbell(Draft& model) {
  Part& part = model.Add("Bell", "walls");
  for (float side : {1.0f, -1.0f}) {
    // The pillar leans in and gets thinner, from 0.36 at the foot to 0.33 under its capital, and
    // starts below the ground.
    part.Loft({Oblong({side * 0.36f, -0.05f, 0}, 0.2f, 0.24f), Oblong({side * 0.35f, 0.3f, 0}, 0.14f, 0.17f),
               Oblong({side * 0.33f, 0.9f, 0}, 0.1f, 0.12f)},
              stone);
    part.Box({side * 0.33f, 0.93f, 0}, {0.17f, 0.06f, 0.18f}, shade);
  }
  // From 0.95 to 1.03: it sinks 0.01 into the capitals, and the roof begins on its upper side.
  part.Box({0, 0.99f, 0}, {0.94f, 0.08f, 0.13f}, tarred);
  part.Loft({Oblong({0, 1.03f, 0}, 1.02f, 0.24f), Oblong({0, 1.14f, 0}, 0.98f, 0.02f)}, red);
  std::vector<std::vector<Vec3>> rings;
  // The bell's outline from the mouth up, as height and radius. It flares at the bottom and closes
  // to 0.05 at the crown.
  for (Vec2 cut : {Vec2{0.46f, 0.24f}, Vec2{0.49f, 0.235f}, Vec2{0.56f, 0.18f}, Vec2{0.72f, 0.145f},
                   Vec2{0.84f, 0.12f}, Vec2{0.89f, 0.05f}})
    rings.push_back(Ring(Up * cut.x, cut.y, 14));
  part.Loft(rings, brass);
  // Reaches from inside the crown, at 0.88, into the beam, whose lower side is at 0.95.
  part.Pole(Up * 0.88f, Up * 0.97f, 0.03f, 0.03f, 6, iron);
  // A disc facing down stands for the inside of the bell. It is 0.002 below the mouth, so it
  // doesn't share a plane with the rim.
  part.Face(Ring(Up * 0.458f, 0.21f, 14), -Up, hollow);
  Knob(part, Up * 0.43f, {0.045f, 0.05f, 0.045f}, iron, 8);
  // The rope hangs from the clapper and ends at 0.13, and the red grip around 0.11 covers its end.
  Hawser(part, Up * 0.4f, {0, 0.13f, 0.03f}, 0.009f, hemp);
  Knob(part, {0, 0.11f, 0.03f}, {0.022f, 0.035f, 0.022f}, red, 7);
  // Somebody has laid a mat under it, too.
  part.Box({0, 0.005f, 0.08f}, {0.3f, 0.012f, 0.2f}, hemp);
  Finish(part);
}

// The functions above can't be named from outside this file. This table pairs each with the name
// of its prop, so a new one needs an entry here.
const PropList props{{"islands/red-door", RedDoor},   {"islands/key-tree", KeyTree},
                     {"islands/great-key", GreatKey}, {"islands/keyhole", Keyhole},
                     {"islands/counter", Counter},    {"islands/birdcage", Birdcage},
                     {"islands/doorbell", Doorbell}};

}  // namespace
