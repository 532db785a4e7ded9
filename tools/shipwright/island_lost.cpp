// An island that has caught a cold, and what its people do about it. One sees each of these over the bushes.

#include <array>
#include <cmath>
#include <functional>

#include "tools/shipwright/carving.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/island_paint.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stonework.h"
#include "tools/shipwright/writing.h"

namespace {

using namespace IslandPaint;
using Stonework::Finish;

// ---- a head of stone, up to its nose in the ground. The nose is red, and runs.

// A sheet on which its material shows water and both banks. Beyond its shore the ground is wet.
void Pool(Part& part, Vec3 middle, float size) {
  // Each corner carries its distance from the middle as well, counted in sizes: 1 is the shore,
  // and the rim lies at 1.45. With a size of 0.15 the sheet is 0.2175 in radius. It floats 0.0028
  // above the ground, so that the two don't lie in one plane.
  constexpr int sides = 20;
  constexpr float wet = 1.45f, above = 0.0028f;
  std::vector<Corner> outline;
  for (int side = 0; side < sides; ++side) {
    float angle = 2 * Pi * Share(side, sides);
    Vec2 out = Vec2{std::sin(angle), std::cos(angle)} * wet;
    outline.push_back({middle + Vec3{out.x * size, above, out.y * size}, out});
  }
  part.Face(outline, Up, {});
}

// Without an edge, however near one stands; but whoever hewed it has left dents.
void Ball(Part& part, Vec3 middle, Vec3 size, int sides, const std::function<Color(Vec3)>& paint,
          float dents = 0) {
  // Half as many steps from pole to pole as there are sides keeps the patches even: 20 sides give
  // 11 rings, so one step is 18 degrees both ways.
  const int rings = sides / 2 + 1;
  part.Tube(rings, sides, [&](int ring, int side) {
    // Rings climb from the lower pole to the upper one while the angle runs backwards. The pepper
    // heap and the trodden earth are built in the same order, so their faces wind alike; turn one
    // of the two and the skin faces inwards. The floor of 0.001 keeps a pole from shrinking to a
    // point, where a patch would have no area.
    float high = Pi * Share(ring, rings - 1), angle = -2 * Pi * Share(side, sides),
          out = std::max(std::sin(high), 0.001f);
    Vec3 way{std::sin(angle) * out, -std::cos(high), std::cos(angle) * out};
    // Three sines multiplied stay between -1 and 1, so a place moves in or out by no more than the
    // share in dents: 0.03 means three in a hundred. It depends on the direction alone, and so the
    // dents meet where the ring closes.
    float dent = std::sin(7 * way.x + 2) * std::sin(8 * way.y) * std::sin(6 * way.z + 1);
    Vec3 place = middle + way * size * (1 + dents * dent);
    return Part::Knot{{place}, paint(place)};
  });
}
// For small plain things: one color, 20 sides and no dents.
void Ball(Part& part, Vec3 middle, Vec3 size, Color color) {
  Ball(part, middle, size, 20, [&](Vec3) { return color; });
}

void Round(Part& part, const Limb& limb, Color color) {
  constexpr int rings = 16, sides = 14;
  part.Tube(rings, sides, [&](int ring, int side) {
    return Part::Knot{{limb.Surface(Share(ring, rings - 1), Share(side, sides))}, color};
  });
}

// One chance serves the paint and the tufts, so another draw up here shifts what the tufts get.
void Skull(Part& part, Vec3 middle, Vec3 size) {
  Chance chance(13);
  // Earth and moss have climbed up on it.
  Ball(part, middle, size, 40, [&](Vec3 place) {
    // 1 is wholly under moss and 0 is bare stone. The edge is ragged, for its start is drawn anew
    // for each place: with a draw of 0.025, a place 0.07 high gets 1 - 0.045 / 0.09 = 0.5.
    float buried = Clamp01(1 - (place.y - chance(0, 0.05f)) / 0.09f);
    return Lerp(Darker(stone, chance(0.95f, 1.04f)), Darker(moss, 0.6f), buried);
  });
  // The lawn has grown around its chin.
  float low = -middle.y / size.y, wide = std::sqrt(1 - low * low);
  constexpr int tufts = 40;
  for (int i = 0; i < tufts; ++i) {
    float angle = 2 * Pi * (Share(i, tufts) + chance(-0.01f, 0.01f)), thick = chance(0.02f, 0.045f);
    // Here x counts from nought, not from the middle, so a skull has to stand at x = 0, as its one
    // caller has it.
    Vec3 place{std::sin(angle) * wide * size.x, 0.003f, middle.z + std::cos(angle) * wide * size.z};
    // One tuft in four takes the shade color, which is ten of the forty.
    Knob(part, place, {thick * 1.2f, chance(0.012f, 0.03f), thick},
         i % 4 ? Darker(moss, chance(0.6f, 0.8f)) : shade, 8);
  }
}

// Everything of stone goes into one part first and gets its finish and its shade. The pool and the
// drop are added after that, in materials of their own.
void Nose(Draft& model) {
  Part& part = model.Add("Nose", "masonry");
  const Color sore = Lerp(stone, red, 0.6f), lid = Lerp(stone, linen, 0.4f);
  Skull(part, {0, 0.3f, -0.25f}, {0.47f, 0.66f, 0.3f});
  Limb bridge{{{{0, 0.68f, -0.04f}, 0.05f}, {{0, 0.5f, 0.08f}, 0.075f}, {{0, 0.34f, 0.2f}, 0.12f}}, Forward};
  Round(part, bridge, Lerp(stone, sore, 0.35f));
  // It is sorest at its tip; rain has bleached it on top, and moss has settled where it never dries.
  Chance pores(17);
  // The color follows the place in the model, not the ball it belongs to, so the tip and both
  // wings run into each other without a seam. The edges for damp are given from high to low, so it
  // grows downwards, from none at 0.24 to full at 0.11. Multiplying by 1 - tip keeps moss off the
  // foremost part, however low that is.
  auto weathered = [&](Vec3 place) {
    float tip = SmoothStep(0.08f, 0.36f, place.z), top = SmoothStep(0.33f, 0.43f, place.y),
          damp = SmoothStep(0.24f, 0.11f, place.y) * (1 - tip);
    Color skin = Lerp(Lerp(Lerp(stone, sore, 0.55f), Darker(sore, 1.06f), tip), stone, 0.45f * top);
    return Darker(Lerp(skin, Darker(moss, 0.7f), 0.6f * damp), pores(0.97f, 1.02f));
  };
  Ball(part, {0, 0.27f, 0.22f}, {0.18f, 0.17f, 0.18f}, 40, weathered, 0.03f);
  for (float side : {1.0f, -1.0f}) {
    Ball(part, {side * 0.145f, 0.205f, 0.165f}, {0.1f, 0.09f, 0.13f}, 30, weathered, 0.03f);
    // Its nostrils are dark deep within, and as sore as the rest at their rims.
    const Vec3 nostril{side * 0.085f, 0.162f, 0.275f};
    // The sum grows forwards and downwards from the middle of the nostril, and reaches about 0.97
    // at most. Below 0.4 the ball stays sore, and above 0.9 it is quite hollow, so the dark patch
    // looks to the front and a little down.
    Ball(part, nostril, {0.052f, 0.045f, 0.062f}, 24, [&](Vec3 place) {
      Vec3 way = place - nostril;
      return Lerp(Darker(sore, 0.6f), hollow, SmoothStep(0.4f, 0.9f, 13 * way.z - 12 * way.y));
    });
    // It keeps its eyes shut, and is sorry for itself.
    Ball(part, {side * 0.21f, 0.57f, 0}, {0.12f, 0.08f, 0.05f}, lid);
    Limb lashes{{{{side * 0.1f, 0.545f, 0.03f}, 0.01f},
                 {{side * 0.21f, 0.505f, 0.055f}, 0.014f},
                 {{side * 0.32f, 0.535f, 0.01f}, 0.01f}}};
    Round(part, lashes, hollow);
    Limb brow{{{{side * 0.08f, 0.76f, 0}, 0.03f},
               {{side * 0.2f, 0.74f, 0.01f}, 0.042f},
               {{side * 0.36f, 0.64f, -0.04f}, 0.022f}}};
    Round(part, brow, moss);
  }
  Chance chance(21);
  // Moss on the crown, a tuft for each 40 degrees. The farther out, the lower it sits, to follow
  // the curve of the skull: 0.06 out it is 0.92 high, and 0.22 out it is 0.84. The offset of -0.25
  // in z is that of the skull's middle.
  for (int i = 0; i < 9; ++i) {
    Vec3 out = Quat::Yaw(40 * static_cast<float>(i)) * Forward * chance(0.06f, 0.22f);
    Knob(part, Vec3{out.x * 1.3f, 0.95f - 0.5f * out.Length(), out.z * 0.7f - 0.25f},
         {chance(0.08f, 0.13f), chance(0.05f, 0.09f), 0.09f}, Darker(moss, chance(0.8f, 1.1f)), 7);
  }
  // The stones and the pool share this middle, and the drop must land in it: it ends at z = 0.345,
  // about 0.055 away and well within the size of 0.15. Move one, and the others have to follow.
  const Vec3 middle{0.09f, 0, 0.4f};
  constexpr float size = 0.15f;
  // A few stones lie half in the earth around it.
  for (float angle : {20.0f, 34.0f, 95.0f, 118.0f, 200.0f, 262.0f, 275.0f, 318.0f}) {
    // Just beyond the shore, but still on the wet rim of the sheet, which reaches out to 1.45
    // sizes.
    const Vec3 place = middle + Quat::Yaw(angle) * Forward * (size * chance(1.02f, 1.14f));
    const Color color = Darker(stone, chance(0.6f, 0.85f));
    Ball(
        part, place, {chance(0.007f, 0.016f), chance(0.005f, 0.009f), chance(0.007f, 0.013f)}, 12,
        [&](Vec3) { return Darker(color, chance(0.9f, 1.05f)); }, 0.2f);
  }
  // This has to come before the next two parts are added, while the model holds nothing but stone.
  Finish(part);
  model.ShadeGround(3);

  // Water throws no shade.
  Pool(model.Add("Pool", "cold"), middle, size);
  // It hangs in a thick drop, and then runs straight down.
  const Limb spring{{{{0.085f, 0.152f, 0.318f}, 0.003f},
                     {{0.086f, 0.143f, 0.322f}, 0.017f, 0.012f},
                     {{0.087f, 0.118f, 0.324f}, 0.023f, 0.015f},
                     {{0.088f, 0.085f, 0.329f}, 0.027f, 0.017f},
                     {{0.089f, 0.05f, 0.335f}, 0.018f, 0.012f},
                     {{0.09f, 0.022f, 0.34f}, 0.022f, 0.016f},
                     {{0.09f, 0.006f, 0.343f}, 0.034f, 0.026f},
                     {{0.09f, -0.006f, 0.345f}, 0.055f, 0.045f}}};
  // The limb begins inside the nostril and ends below the ground, so neither end is seen. Across,
  // the picture swings from 0.15 to 0.85 and back again instead of running from 0 to 1, so it
  // meets itself where the tube closes. Along the limb it runs once from top to bottom.
  constexpr int rings = 36, sides = 18;
  model.Add("Cold", "waterfall").Tube(rings, sides, [&](int ring, int side) {
    float along = Share(ring, rings - 1), around = Share(side, sides);
    return Part::Knot{{spring.Surface(along, around), {0.5f + 0.35f * std::sin(2 * Pi * around), along}}, {}};
  });
}

// ---- a pepper mill. Somebody lives in it.

constexpr int MillSides = 24;

// Turned, of staves: two for each side.
void AddStaves(Part& part, std::initializer_list<Vec2> cuts, Color color) {
  // A cut is a height and the radius there. The first one has nothing below it: the radius is
  // still nought, so the loop is skipped and the cut is merely kept for the next. Each call
  // therefore starts a new body, not joined to the one before.
  Vec2 below;
  for (const Vec2& cut : cuts) {
    std::vector<Vec3> low = Ring(Up * below.x, below.y, MillSides), high = Ring(Up * cut.x, cut.y, MillSides);
    for (size_t i = 0; below.y > 0 && i < MillSides; ++i) {
      size_t next = (i + 1) % MillSides;
      // Counted in staves. Side 0 runs from -0.5 to 1.5, so the whole numbers fall within the side
      // and not on its corners. Side 23 ends at 47.5, a whole 48 from where side 0 began, and so
      // the count closes around the mill.
      float first = 2 * static_cast<float>(i) - 0.5f, last = first + 2;
      const Corner stave[] = {
          {low[i], {0, first}}, {low[next], {0, last}}, {high[next], {0, last}}, {high[i], {0, first}}};
      // A cut scarcely higher than the last makes a ledge, which looks up. Other faces look away
      // from the axis; multiplying by {1, 0, 1} drops the height.
      Vec3 out = cut.x < below.x + 0.001f ? Up : (low[i] + low[next]) * Vec3{1, 0, 1};
      part.Face(stave, out, color);
    }
    below = cut;
  }
}

// A hoop and its nails, around whatever is so thick there.
void AddHoop(Part& part, float up, float radius) {
  // The hoop stands 0.004 proud of the radius it is given, which should be that of the wall at
  // this height, or it sinks in or hangs loose.
  constexpr float high = 0.017f, thick = 0.004f;
  part.Loft({Ring(Up * up, radius + thick, MillSides), Ring(Up * (up + high), radius + thick, MillSides)},
            iron);
  // A nail on every other side, twelve in all, halfway up the hoop.
  for (int i = 0; i < MillSides; i += 2)
    Knob(part, Quat::Yaw(360 * Share(i, MillSides)) * Forward * (radius + thick) + Up * (up + high / 2),
         Vec3{1, 1, 1} * 0.0035f, Lerp(iron, bleached, 0.4f), 5);
}

// What lies on its tower leans as that does: a plate between two corners, which count from the middle of that
// side.
void AddPlate(Part& part, float yaw, Vec2 low, Vec2 high, float thick, Color color) {
  // How far the wall is from the axis at this height, which repeats the cuts of the tower: 0.21 at
  // 0.15 and 0.18 at 0.3. Above that the tower narrows a little faster, and the last term makes up
  // for it: at 0.362 both come to about 0.166. It holds up to 0.46, where the tower bends again.
  // Change those staves and this must change too, or door and windows come off the wall.
  auto cut = [&](float up) {
    const float wall = Lerp(0.21f, 0.18f, (up - 0.15f) / 0.15f) - (up > 0.3f ? (up - 0.3f) * 0.02f : 0);
    std::vector<Vec3> ring;
    // The back of the plate is sunk 0.012 into the wall, so that no gap shows where the wall is
    // flat and not round.
    for (Vec2 corner : {Vec2{low.x, -0.012f}, Vec2{high.x, -0.012f}, Vec2{high.x, thick}, Vec2{low.x, thick}})
      ring.push_back(Quat::Yaw(yaw) * Vec3{corner.x, up, wall + corner.y});
    return ring;
  };
  part.Loft({cut(low.y), cut(high.y)}, color);
}

// A frame, and what it holds.
void AddFrame(Part& part, float yaw, Vec2 low, Vec2 high, Color color) {
  // The posts stand outside the opening, and the lintel lies on them, wider and thicker than they
  // are. There is no sill; the windows get theirs from the caller.
  constexpr float beam = 0.009f, thick = 0.011f;
  AddPlate(part, yaw, {low.x - beam, low.y}, {low.x, high.y}, thick, color);
  AddPlate(part, yaw, {high.x, low.y}, {high.x + beam, high.y}, thick, color);
  AddPlate(part, yaw, {low.x - 1.7f * beam, high.y}, {high.x + 1.7f * beam, high.y + beam}, 1.3f * thick,
           color);
}

void PepperMill(Draft& model) {
  const Color glass{0.20f, 0.24f, 0.30f};
  // Panes are gathered in a part of their own, because Kindle is called on a whole part. Only then
  // are they joined to the walls, so that nothing else is lit.
  Part &part = model.Add("Mill", "walls"), lights;
  for (float yaw : {37.5f, -37.5f}) {
    const Vec2 low{-0.022f, 0.3f}, high{0.022f, 0.362f};
    AddPlate(lights, yaw, low, high, 0.003f, glass);
    AddFrame(part, yaw, low, high, oak);
    AddPlate(part, yaw, {-0.038f, 0.292f}, {0.038f, 0.3f}, 0.018f, bleached);
    // The upright bar is 0.006 thick and the crossbars are 0.0055, so their fronts don't lie in
    // one plane where they cross.
    AddPlate(part, yaw, {-0.002f, 0.3f}, {0.002f, 0.362f}, 0.006f, bleached);
    for (float up : {0.319f, 0.34f})
      AddPlate(part, yaw, {-0.022f, up}, {0.022f, up + 0.003f}, 0.0055f, bleached);
    for (float side : {-0.049f, 0.049f})
      AddPlate(part, yaw, {side - 0.015f, 0.3f}, {side + 0.015f, 0.362f}, 0.005f, mint);
  }
  lights.Kindle();
  part.Join(lights);
  const Color varnish{0.58f, 0.20f, 0.12f}, worn = Lerp(varnish, oak, 0.55f);
  // Three bodies one above the other: foot, tower and head. The gap between tower and head, from
  // 0.6 to 0.64, is closed by a brass ring further down.
  AddStaves(part, {{0.05f, 0.25f}, {0.11f, 0.27f}, {0.15f, 0.24f}, {0.151f, 0.2f}}, varnish);
  AddStaves(part, {{0.15f, 0.21f}, {0.3f, 0.18f}, {0.46f, 0.145f}, {0.54f, 0.15f}, {0.6f, 0.19f}}, varnish);
  AddStaves(part, {{0.64f, 0.19f}, {0.72f, 0.225f}, {0.82f, 0.21f}, {0.9f, 0.14f}, {0.94f, 0.06f}},
            Darker(varnish, 1.12f));
  AddHoop(part, 0.172f, 0.2055f);
  AddHoop(part, 0.385f, 0.1625f);
  AddHoop(part, 0.75f, 0.2205f);
  // Cuts are given as for AddStaves, a height and a radius, but the rings become one body without
  // staves.
  auto turned = [&](std::initializer_list<Vec2> cuts, Color color) {
    std::vector<std::vector<Vec3>> rings;
    for (Vec2 cut : cuts) rings.push_back(Ring(Up * cut.x, cut.y, MillSides));
    part.Loft(rings, color);
  };
  turned({{0.09f, 0.272f}, {0.105f, 0.277f}}, brass);
  turned({{0.6f, 0.2f}, {0.64f, 0.2f}}, brass);
  turned({{0.94f, 0.03f}, {0.98f, 0.055f}, {1.03f, 0.05f}, {1.06f, 0.02f}}, brass);
  part.Pole({0, 0.95f, 0}, {0.36f, 1.0f, 0.06f}, 0.016f, 0.014f, 6, iron);
  part.Pole({0.36f, 0.98f, 0.06f}, {0.36f, 1.12f, 0.06f}, 0.028f, 0.022f, 7, bleached);

  // Its varnish has come off in flakes, most of all where rain splashes up.
  struct Wall {
    Vec2 low, high;  // how high, and how thick there
    float edge;      // below which it has none
  };
  // Both walls repeat what the staves do at these heights, so the flakes lie on them. The tower's
  // edge of 0.189 is the top of the lowest hoop, 0.172 + 0.017; that of the base is just above its
  // lowest cut.
  const Wall base{{0.054f, 0.251f}, {0.086f, 0.262f}, 0.0505f}, tower{{0.2f, 0.2f}, {0.29f, 0.182f}, 0.189f};
  Chance chance(4);
  for (int i = 0; i < 70; ++i) {
    // Two in three go to the base: 46 of the 70, which leaves 24 for the tower.
    const Wall& wall = i % 3 ? base : tower;
    // Steps of seven scatter the flakes around all 24 sides. As 24 can be divided by three, the
    // flakes of the tower, where i can be too, land on sides 0, 3, 6 and so on, and those of the
    // base on the sixteen others.
    int side = i * 7 % MillSides;
    float share = chance(0, 1), up = Lerp(wall.low.x, wall.high.x, share),
          radius = Lerp(wall.low.y, wall.high.y, share);
    std::vector<Vec3> ring = Ring({}, radius, MillSides);
    Vec3 right = ring[static_cast<size_t>(side)], left = ring[static_cast<size_t>(side + 1) % MillSides],
         along = (left - right).Normalized(), out = (left + right).Normalized();
    // The slope leans with the wall, so a flake lies flat on it. It is lifted by 0.0008, or it
    // would flicker in the same plane as the varnish.
    Vec3 slope = (Up * (wall.high.x - wall.low.x) + out * (wall.high.y - wall.low.y)).Normalized(),
         middle = Lerp(right, left, chance(0.2f, 0.8f)) + Up * up + out * 0.0008f;
    std::vector<Vec3> flake;
    for (int corner = 0; corner < 7; ++corner) {
      float turn = 2 * Pi * Share(corner, 7);
      // The greater of the two cuts a flake off at its wall's edge. At a height of 0.2 on the
      // tower no corner goes more than 0.011 down, and so none hangs over the hoop.
      flake.push_back(middle + along * (std::sin(turn) * chance(0.004f, 0.011f)) +
                      slope * std::max(std::cos(turn) * chance(0.006f, 0.018f), wall.edge - up));
    }
    part.Face(flake, out, Darker(worn, chance(0.85f, 1.2f)));
  }

  // It stands on a ring of stones, and this has come out of it.
  turned({{-0.05f, 0.23f}, {0.05f, 0.23f}}, tarred);
  // The tarred drum just above is 0.23 in radius, a little less than where the stones sit, so one
  // sees dark between them and not through.
  constexpr int stones = 34;
  for (int i = 0; i < stones; ++i) {
    Vec3 place = Quat::Yaw(360 * Share(i, stones)) * Forward * chance(0.238f, 0.25f);
    Knob(part, place + Up * chance(0.004f, 0.012f), {chance(0.019f, 0.027f), chance(0.018f, 0.03f), 0.024f},
         Darker(stone, chance(0.65f, 0.95f)), 8);
  }
  const Color pepper{0.27f, 0.22f, 0.19f};
  const Vec3 heap{0.2f, 0, 0.2f};
  // The surface of the heap: out is 0 at its top and 1 at its rim. The height falls from 0.064 to
  // -0.004, and at 1.15 it is about 0.019 under the ground. The sines take whole multiples of the
  // turn, so the outline closes.
  auto heapAt = [&](float turn, float out) {
    float wide = out * (0.13f + 0.01f * std::sin(3 * turn) + 0.008f * std::sin(7 * turn + 1));
    return heap +
           Vec3{std::sin(turn) * wide, 0.068f * (1 - out) * (1 + 0.4f * out) - 0.004f, std::cos(turn) * wide};
  };
  // From the outside in, and so from the bottom up, as in Ball. The first ring is buried to hide
  // the edge, and the last stops short of 0 to keep the top from being a single point.
  constexpr float outs[] = {1.15f, 1, 0.8f, 0.55f, 0.3f, 0.12f, 0.01f};
  constexpr int around = 26;
  part.Tube(std::size(outs), around, [&](int ring, int side) {
    return Part::Knot{{heapAt(-2 * Pi * Share(side, around), outs[ring])},
                      Darker(pepper, chance(0.65f, 1.2f))};
  });
  for (int i = 0; i < 240; ++i) {
    float size = chance(0.003f, 0.0065f);
    // The root spreads the corns evenly over the area; without it they would crowd in the middle.
    // The draw goes up to 1.9, so a little under half of them fall beyond the rim, where the heap
    // is below ground. The next line lifts those onto it.
    Vec3 place = heapAt(chance(0, 2 * Pi), std::sqrt(chance(0.02f, 1.9f)));
    place.y = std::max(place.y, 0.3f * size);
    Knob(part, place, Vec3{1, 0.9f, 1} * size,
         Darker(Lerp(pepper, oak, chance(0, 0.4f)), chance(0.55f, 1.5f)), 5);
  }
  constexpr int planks = 5;
  for (int i = 0; i < planks; ++i) {
    // A plank is 0.0132 wide at steps of 0.014, which leaves a crack of 0.0008. The last one ends
    // at 0.0342, within the frame at 0.036.
    const float left = -0.035f + 0.014f * static_cast<float>(i);
    AddPlate(part, 0, {left, 0.153f}, {left + 0.0132f, 0.272f}, 0.004f, Darker(mint, i % 2 ? 0.88f : 1));
  }
  AddFrame(part, 0, {-0.036f, 0.15f}, {0.036f, 0.273f}, oak);
  for (float up : {0.172f, 0.245f}) AddPlate(part, 0, {-0.034f, up}, {0.024f, up + 0.008f}, 0.0055f, iron);
  Knob(part, {0.026f, 0.21f, 0.206f}, Vec3{1, 1, 1} * 0.005f, brass, 8);
  // Stairs lead to the door, and a shovel waits.
  const Vec3 landing{0, 0.148f, 0.29f}, foot{0, -0.006f, 0.42f}, side = Right * 0.052f;
  part.Box({0, landing.y, 0.24f}, {0.11f, 0.01f, 0.1f}, bleached);
  constexpr int steps = 6;
  // Neither end gets a step: the landing is the box above, and the foot is the ground. That makes
  // five, each about 0.026 lower than the last.
  for (int i = 1; i < steps; ++i)
    part.Box(Lerp(landing, foot, Share(i, steps)), {0.1f, 0.007f, 0.03f},
             Darker(bleached, i % 2 ? 0.86f : 0.96f));
  for (const Vec3& aside : {side, -side}) {
    // Posts stand beside the string, and carry the rail.
    const Vec3 rail = Up * 0.05f, beside = aside * 1.25f;
    part.Pole(landing + aside, foot + aside, 0.009f, 0.009f, 4, oak);
    part.Pole(landing + beside + rail, foot + beside + rail, 0.0045f, 0.0045f, 6, bleached);
    // From the landing the rail goes on level towards the wall.
    part.Pole(landing + beside + rail, Vec3{beside.x, landing.y + rail.y, 0.2f}, 0.0045f, 0.0045f, 6,
              bleached);
    for (float down : {0.0f, 0.5f, 1.0f}) {
      Vec3 post = Lerp(landing, foot, down) + beside;
      part.Pole({post.x, -0.02f, post.z}, post + rail, 0.0055f, 0.005f, 6, oak);
    }
  }
  // Built upright around its blade, then put in the heap and tilted as one piece.
  Part shovel;
  shovel.Box({}, {0.018f, 0.026f, 0.002f}, iron);
  shovel.Pole(Up * 0.004f, Up * 0.02f, 0.003f, 0.0028f, 6, iron);
  shovel.Pole(Up * 0.018f, Up * 0.07f, 0.0022f, 0.0022f, 6, bleached);
  shovel.Pole(Up * 0.07f - Right * 0.008f, Up * 0.07f + Right * 0.008f, 0.0024f, 0.0024f, 6, oak);
  part.Join(shovel, {heap + Vec3{-0.035f, 0.044f, 0.05f}, Quat::FromTo(Up, {-0.2f, 1, 0.2f})});
  Finish(part);
  model.ShadeGround(3);
}

// ---- what a ship lies in that was sneezed ashore: the earth that her keel threw up, and timbers to keep her
// from falling over. She is 1.15 long, and lies along z.

void Stranding(Draft& model) {
  Chance chance(6);
  // Red is trodden earth; where it runs out, grass has come back.
  Part &earth = model.Add("Earth", "island"), &part = model.Add("Timbers", "carved");
  struct Line {
    // Half its width and half its length.
    Vec2 half;
    // The height goes into the shape, and bare into the red of the color: 0.4 at the rim, 1 from
    // the third line inwards.
    float height, bare;
  };
  // From the rim inwards. The rim lies under the ground, the bank rises to 0.034, and the last
  // line drops back to 0, which leaves a trough for the keel.
  const Line lines[] = {{{0.30f, 0.74f}, -0.012f, 0.4f},
                        {{0.22f, 0.67f}, 0.012f, 0.85f},
                        {{0.16f, 0.62f}, 0.034f, 1},
                        {{0.11f, 0.56f}, 0.034f, 1},
                        {{0.02f, 0.4f}, 0, 1}};
  constexpr int sides = 36;
  earth.Tube(std::size(lines), sides, [&](int ring, int side) {
    const Line& line = lines[ring];
    // Both sines go around a whole number of times, so the outline closes. The same roughness
    // makes the bank wider and higher at once: it stays within 0.12, so a height of 0.034 varies
    // between about 0.022 and 0.046. The factor can't turn negative, and the rim stays buried.
    float angle = -2 * Pi * Share(side, sides),
          rough = 0.07f * std::sin(7 * angle) + 0.05f * std::sin(11 * angle + 2), out = 1 + rough;
    return Part::Knot{{{std::sin(angle) * line.half.x * out, line.height * (1 + 3 * rough),
                        std::cos(angle) * line.half.y * out}},
                      {line.bare, 0, 0}};
  });
  for (float side : {1.0f, -1.0f})
    for (float z : {-0.34f, 0.04f, 0.25f}) {
      // Three props on each side, which lean inwards from 0.28 to 0.12. What follows is placed
      // from the foot, so it moves along with it.
      const Vec3 foot{side * 0.28f, 0.012f, z + 0.02f}, head{side * 0.12f, 0.15f, z};
      AddTimber(part, foot, head, 0.017f, oak);
      for (float aside : {-0.0125f, 0.0125f})
        AddLog(part, chance, foot + Vec3{side * -0.032f, -0.006f, aside},
               foot + Vec3{side * chance(0.036f, 0.044f), -0.006f, aside}, 0.0125f);
      // A short block just outside the foot, so that the prop can't slide away from the ship.
      AddTimber(part, foot + Vec3{side * 0.017f, -0.002f, 0}, foot + Vec3{side * 0.017f, 0.018f, 0}, 0.014f,
                oak);
      for (float up : {0.78f, 0.82f, 0.86f}) {
        Vec3 turn = Lerp(foot, head, up), along = (head - foot) * 0.012f;
        part.Pole(turn - along, turn + along, 0.0125f, 0.0125f, 8, hemp);
      }
    }
  Finish(part);
}

// ---- the island's handkerchief, hung out to dry

// From -1 to 1: it hangs in folds.
float FoldAt(float across, float down) {
  // Five folds across the cloth, whose places sway a little with the height. Shape and color both
  // ask here, so that light and shade stay on the folds.
  return std::sin(2 * Pi * (5 * across + 0.12f * std::sin(4 * down)));
}

void Handkerchief(Draft& model) {
  Part &part = model.Add("Posts", "hull"), &stones = model.Add("Stones", "masonry"),
       &cloth = model.Add("Cloth", "hull");
  constexpr float half = 0.5f, top = 1.04f;
  Chance chance(9);
  for (float side : {1.0f, -1.0f}) {
    // A trunk as it grew, with pegs to climb it by, and rope around it.
    auto at = [&](float height) { return Vec3{side * (half + 0.04f * height), height, 0}; };
    Part trunk;
    // The flag belongs to a part made for the trunk alone, and is set before the trunk is built.
    trunk.isSeenClose = true;
    Comb(trunk,
         {{at(-0.1f), 0.037f},
          {at(0.06f), 0.032f},
          {at(0.34f) + Forward * 0.005f, 0.027f},
          {at(0.7f) - Forward * 0.004f, 0.025f},
          {at(top + 0.08f), 0.02f}},
         oak, 13, 0.16f);
    part.Join(trunk);
    for (int i = 0; i < 8; ++i) {
      // Pegs point left and right by turns, and a stub of three tenths of their length comes out
      // on the other side.
      const float peg = i % 2 ? 0.055f : -0.055f;
      part.Pole(at(0.17f + 0.1f * static_cast<float>(i)) - Right * peg * 0.3f,
                at(0.175f + 0.1f * static_cast<float>(i)) + Right * peg, 0.005f, 0.004f, 6, bleached);
    }
    // Two bindings, of four turns and of three. They grow narrower with height as the trunk does,
    // and stay just outside it: 0.033 around 0.031 at the lowest.
    for (float height : {0.115f, 0.124f, 0.133f, 0.142f, 0.53f, 0.539f, 0.548f})
      part.Pole(at(height), at(height + 0.009f), 0.0345f - height * 0.01f, 0.0345f - height * 0.01f, 12,
                Darker(hemp, chance(0.8f, 1)));
    // Stones are wedged around its foot.
    for (int i = 0; i < 7; ++i) {
      Vec3 out = Quat::Yaw(360 * Share(i, 7)) * Forward * 0.046f;
      const Color color = Darker(stone, chance(0.7f, 0.95f));
      Ball(
          stones, Vec3{side * half, 0.006f, 0} + out, {chance(0.018f, 0.026f), chance(0.016f, 0.03f), 0.022f},
          12, [&](Vec3) { return Darker(color, chance(0.85f, 1.1f)); }, 0.2f);
    }
    Hawser(part, {side * half, top, 0}, {side * (half + 0.24f), 0, -0.12f}, 0.006f, hemp);
  }
  Hawser(part, {-half, top, 0}, {half, top, 0}, 0.008f, hemp);
  for (float x : {-0.38f, 0.0f, 0.38f}) part.Box({x, top - 0.01f, 0.01f}, {0.035f, 0.11f, 0.045f}, oak);
  // In nine by seven squares, of which the outer ones are the hem.
  auto at = [](float across, float down) {
    // The cloth sags between its pegs: not at all at its ends and in the middle, and by 0.05 at a
    // quarter and three quarters. The sag fades out towards the lower edge, while the billow in z
    // grows from three tenths to its full size.
    float slack = 0.05f * std::sin(across * 2 * Pi) * std::sin(across * 2 * Pi);
    return Vec3{
        Lerp(-0.43f, 0.43f, across), top - slack * (1 - down) - 0.68f * down,
        (0.05f * std::sin(across * 14 + down * 2.5f) + 0.014f * FoldAt(across, down)) * (0.3f + 0.7f * down)};
  };
  // A rope is sewn into its edge, and its lower corners are tied to the trunks.
  std::vector<Vec3> edge;
  constexpr int stitches = 24;
  // Down the left side, along the bottom and up the right; the top is left open. The second and
  // third loops start at 1, because their corner is already there, and a doubled point would make
  // a piece of rope without length.
  for (int i = 0; i <= stitches; ++i) edge.push_back(at(0, Share(i, stitches)));
  for (int i = 1; i <= 2 * stitches; ++i) edge.push_back(at(Share(i, 2 * stitches), 1));
  for (int i = 1; i <= stitches; ++i) edge.push_back(at(1, 1 - Share(i, stitches)));
  Rail(part, edge, 0.0055f, hemp);
  for (float side : {0.0f, 1.0f})
    Hawser(part, at(side, 1), {(2 * side - 1) * (half + 0.01f), 0.3f, 0}, 0.004f, hemp);
  constexpr int columns = 9, rows = 7, strips = 5;
  for (int column = 0; column < columns; ++column)
    for (int row = 0; row < rows; ++row) {
      float left = Share(column, columns), right = Share(column + 1, columns), high = Share(row, rows),
            low = Share(row + 1, rows);
      // Counted from 0, this is the second square in from each edge. Outer squares are taken out
      // again below, so blue makes a closed frame of twenty squares and the outermost stay linen.
      bool isHem = row == 1 || row == rows - 2 || column == 1 || column == columns - 2;
      bool isOuter = row == 0 || row == rows - 1 || column == 0 || column == columns - 1;
      bool isPatch = column == 5 && row == 3;
      Color color = isPatch ? rose : isHem && !isOuter ? blue : linen;
      for (int strip = 0; strip < strips; ++strip) {
        // Five strips to a square make nine to a fold, each with one shade, taken at its middle.
        float from = Lerp(left, right, Share(strip, strips)),
              to = Lerp(left, right, Share(strip + 1, strips)),
              fold = FoldAt((from + to) / 2, (high + low) / 2);
        // The back is the same cloth with left and right exchanged, which turns its face around.
        // Its shade goes the other way too: a fold that bulges forwards is light in front and dark
        // behind.
        for (bool isBack : {false, true})
          cloth.Cloth(
              1, 3,
              [&](float x, float y) {
                return Corner{
                    at(isBack ? Lerp(to, from, x) : Lerp(from, to, x), Lerp(high, low, y)), {}, {}, {}};
              },
              Darker(color, isBack ? 0.86f - 0.07f * fold : 0.93f + 0.07f * fold));
      }
    }
  Finish(part);
  Finish(stones);
}

// ---- a feather on a crane, and the wheel that moves it to and fro under somebody's nose

void Feather(Part& part, Vec3 foot, Vec3 tip, Vec3 bend) {
  // A straight line with a bow in it. The sine is nought at both ends, so foot and tip stay where
  // they were asked for, and the middle is moved by the whole bend.
  auto at = [&](float along) { return Lerp(foot, tip, along) + bend * (std::sin(along * Pi)); };
  constexpr int barbs = 13;
  // The feather may not point along Forward, or the cross product is nought and there is no side
  // to speak of.
  Vec3 way = (tip - foot).Normalized(), side = Cross(way, Forward).Normalized();
  for (int i = 0; i < barbs; ++i) {
    // The lowest fifth is left as a bare quill.
    float from = 0.2f + 0.8f * Share(i, barbs), to = 0.2f + 0.8f * Share(i + 1, barbs);
    // Narrow at the bottom, widest in the middle and narrow again at the tip: about 0.085, 0.14
    // and 0.072.
    float wide = 0.14f * std::sqrt(std::sin(Pi * std::min(0.12f + 0.86f * Share(i, barbs), 1.0f)));
    Color color = i >= barbs - 3 ? red : i % 4 == 3 ? rose : linen;
    for (float left : {1.0f, -1.0f}) {
      Vec3 out = side * (left * wide), rise = way * 0.09f;
      // The outer edge lies 0.09 farther along, so the barbs slant towards the tip. Ending 0.008
      // early at the quill leaves a slit between one and the next.
      std::vector<Vec3> vane{at(from), at(to - 0.008f), at(to) + out + rise, at(from) + out * 0.94f + rise};
      // Drawn once for each side it can be seen from; one half is darker, so that the quill parts
      // them.
      for (Vec3 face : {Forward, -Forward}) part.Face(vane, face, Darker(color, left > 0 ? 1 : 0.9f));
    }
  }
  for (int i = 0; i < 6; ++i) part.Pole(at(Share(i, 6)), at(Share(i + 1, 6)), 0.011f, 0.009f, 5, hemp);
}

void Tickler(Draft& model) {
  Part& part = model.Add("Tickler", "walls");
  const Vec3 crown{0, 0.56f, 0};
  for (Vec3 foot : Oblong({}, 0.36f, 0.3f)) part.Pole(foot - Up * 0.05f, crown, 0.02f, 0.015f, 5, tarred);
  part.Pole({-0.25f, 0.03f, 0.16f}, {0.25f, 0.03f, 0.16f}, 0.018f, 0.018f, 5, oak);
  part.Pole({-0.25f, 0.03f, -0.16f}, {0.25f, 0.03f, -0.16f}, 0.018f, 0.018f, 5, oak);
  // The arm, its counterweight, and the feather.
  const Vec3 back{-0.4f, 0.36f, 0}, fore{0.3f, 0.72f, 0};
  part.Pole(back, fore, 0.028f, 0.02f, 6, oak);
  Hawser(part, back, back - Up * 0.08f, 0.008f, hemp);
  // Its top is at 0.15 - 0.07 = 0.08 below the arm, just where the rope ends.
  part.Box(back - Up * 0.15f, {0.16f, 0.14f, 0.14f}, stone, 12);
  part.Loft({Ring(fore - Up * 0.03f, 0.04f, 8), Ring(fore + Up * 0.03f, 0.04f, 8)}, iron);
  Feather(part, fore, fore + Vec3{0.12f, 0.66f, 0}, {-0.07f, 0, 0});
  // A wheel to walk in.
  const Vec3 hub{-0.02f, 0.2f, 0.27f};
  constexpr int spokes = 10;
  // A point on the wheel. An i of ten is a whole turn and comes back to 0, so the last piece of
  // the rim closes it.
  auto rim = [&](int i, float out, float z) {
    float turn = 2 * Pi * Share(i, spokes);
    return hub + Vec3{std::sin(turn) * out, std::cos(turn) * out, z};
  };
  for (int i = 0; i < spokes; ++i)
    for (float z : {-0.05f, 0.05f}) {
      part.Pole(rim(i, 0.19f, z), rim(i + 1, 0.19f, z), 0.01f, 0.01f, 4, bleached);
      // Odd ones only, which makes five spokes for each of the two rims. The treads reach from rim
      // to rim, and are laid in just one of the two passes, or each would be there twice.
      if (i % 2) part.Pole(hub + Forward * z, rim(i, 0.19f, z), 0.008f, 0.008f, 4, oak);
      if (z > 0) part.Pole(rim(i, 0.185f, -z), rim(i, 0.185f, z), 0.008f, 0.008f, 4, bleached);
    }
  part.Pole(hub - Forward * 0.27f, hub + Forward * 0.08f, 0.014f, 0.014f, 6, iron);
  Hawser(part, hub + Up * 0.02f, fore - Vec3{0.12f, 0.08f, 0}, 0.005f, hemp);
  Finish(part);
}

// ---- what its people have to say in writing

void Notice(Draft& model) {
  Part& part = model.Add("Notice", "carved");
  // Each piece of wood has its grain along it.
  auto board = [&](Vec3 middle, Vec3 size, Color color, const Quat& turn = {}) {
    // The wood is built standing, with width and height exchanged, and gets its grain while it is
    // alone in its part. Then it is laid down by 90 degrees, and the caller's turn comes after
    // that. So size and turn are given as for the finished board.
    Part wood;
    wood.Box({}, {size.y, size.x, size.z}, color);
    wood.Grain();
    part.Join(wood, {middle, turn * Quat::AxisAngle(Forward, 90)});
  };
  AddTimber(part, {0, -0.02f, -0.005f}, {0, 0.066f, -0.005f}, 0.006f, tarred);
  // Three boards on two battens, below a little roof of two on each side.
  for (int i = 0; i < 3; ++i) {
    // The middle board is a little shorter, thinner, darker and out of line.
    float odd = static_cast<float>(i % 2);
    board({0.0008f * odd, 0.0335f + 0.0108f * static_cast<float>(i), 0},
          {0.044f - 0.0016f * odd, 0.0103f, 0.003f - 0.0005f * odd}, Darker(oak, 1 - 0.14f * odd));
  }
  for (float x : {-0.015f, 0.015f})
    AddTimber(part, {x, 0.027f, -0.0024f}, {x, 0.061f, -0.0024f}, 0.003f, bleached);
  for (float side : {1.0f, -1.0f})
    for (int row = 0; row < 2; ++row) {
      // A board turned by 58 degrees from upright is 32 from level, and falls by about 0.62 for
      // each step outwards, which is the factor below. The upper row lies 0.0008 higher than that
      // line, and so laps over the lower.
      float out = row ? 0.003f : 0.0085f;
      board({0.0006f * side, (row ? 0.0709f : 0.0701f) - 0.62f * out, -0.002f + side * out},
            {0.052f - 0.002f * static_cast<float>(row), 0.0075f, 0.0016f},
            Darker(bleached, row ? 0.86f : 0.74f), Quat::AxisAngle(Right, side * -58));
    }
  part.Box({0, 0.044f, 0.003f}, {0.034f, 0.025f, 0.001f}, linen, -3);
  // It has the same tilt of -3 as the sheet, and lies just before it: the sheet's front is at
  // 0.0035.
  Write(part, {0, 0.0455f, 0.0042f}, {0.028f, 0.018f}, 5, iron, -3);
  // Its seal, and the nails that hold it.
  part.Pole({-0.0105f, 0.0365f, 0.003f}, {-0.0105f, 0.0365f, 0.0046f}, 0.0026f, 0.0022f, 11, red);
  // A smaller and darker disc, which starts where the seal ends and so stands out from it.
  part.Pole({-0.0105f, 0.0365f, 0.0046f}, {-0.0105f, 0.0365f, 0.0049f}, 0.0013f, 0.0012f, 9,
            Darker(red, 0.75f));
  for (float x : {-0.0155f, 0.0155f})
    part.Pole({x, 0.0548f, 0.003f}, {x, 0.0548f, 0.0047f}, 0.0006f, 0.0005f, 6, iron);
  model.ShadeGround();
}

// The builders can't be reached by name from outside this namespace, so a new one has to be
// entered here as well.
const PropList props{{"islands/notice", Notice},          {"islands/nose", Nose},
                     {"islands/pepper-mill", PepperMill}, {"islands/handkerchief", Handkerchief},
                     {"islands/stranding", Stranding},    {"islands/tickler", Tickler}};

}  // namespace
