// What a harbour is made of, besides its houses and quays.

#include <algorithm>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stowage.h"

namespace {

const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, stone{0.66f, 0.62f, 0.56f},
    darkStone{0.46f, 0.44f, 0.42f}, iron{0.17f, 0.16f, 0.18f}, hemp{0.76f, 0.66f, 0.46f};
const Color white{0.96f, 0.94f, 0.88f}, slate{0.30f, 0.34f, 0.40f}, tiles{0.74f, 0.32f, 0.20f},
    gold{1.0f, 0.78f, 0.28f}, adobe{0.93f, 0.80f, 0.62f}, vermilion{0.74f, 0.17f, 0.11f},
    jade{0.16f, 0.40f, 0.36f}, lamp{1.0f, 0.72f, 0.34f};

// ---- where ships lie; the middle is the shore

constexpr float QuayTop = 0.09f;

// Five pieces in turn, crate and cask. The crates at i = 0, 2 and 4 take wares 0, 2 and 1, and
// both casks take ware 1. The caller gives as middle the top of the planks they stand on.
void Cargo(Part& part, Chance& chance, Vec3 middle) {
  const Color wares[] = {{0.72f, 0.54f, 0.33f}, {0.55f, 0.38f, 0.23f}, {0.86f, 0.76f, 0.56f}};
  for (int i = 0; i < 5; ++i) {
    Vec3 place = middle + Vec3{chance(-0.11f, 0.11f), 0, chance(-0.07f, 0.07f)};
    if (i % 2)
      AddCask(part, place, 0.024f, 0.056f, wares[1], darkTimber, 10);
    else
      AddCrate(part, place, {0.05f, 0.05f, 0.045f}, wares[i % 3], chance(0, 90));
  }
}

// Planks that lead from there down into the sand, so steeply that none of them shows as a splinter where the
// beach slants. They lie on two beams.
void Ramp(Part& part, Chance& chance, Vec3 from, float width) {
  // It goes towards -z and falls by 0.75 for each unit of way, so over the whole reach of 0.36 it
  // comes down by 0.27.
  constexpr float slope = 0.75f, plank = 0.045f, reach = 0.36f;
  for (float side : {-0.43f, 0.43f}) {
    // The cross-section of a beam after so much way, and two of them make the beam. Its top is
    // 0.01 below the line of the ramp while the planks are 0.014 thick, so it bites 0.004 into
    // them and no gap shows between.
    auto beam = [&](float way) {
      const Vec3 top = from + Vec3{side * width, -0.01f - slope * way, -way}, aside = Right * 0.011f;
      return std::vector{top - aside, top + aside, top + aside - Up * 0.035f, top - aside - Up * 0.035f};
    };
    part.Loft({beam(0), beam(reach)}, darkTimber);
  }
  for (float way = 0; way < reach; way += plank) {
    // Far follows near along the same slope, so every plank lies in the plane of the ramp. It
    // covers 0.86 of its share, about 0.039 of 0.045, and the rest is the gap to the next.
    Vec3 near = from - Vec3{chance(-0.006f, 0.006f), slope * way, way},
         far = near - Vec3{0, slope, 1} * (plank * 0.86f), aside = Right * (width / 2), thick = Up * 0.014f;
    // Underside first, then top. Both name their corners in the same order, for Loft joins each
    // corner to its fellow in the next outline.
    part.Loft({{near - aside - thick, near + aside - thick, far + aside - thick, far - aside - thick},
               {near - aside, near + aside, far + aside, far - aside}},
              Darker(timber, chance(0.85f, 1.3f)));
  }
}

// What a village has before it has a quay: planks on piles, with room for one ship.
void Landing(Draft& model) {
  // The front deck reaches from about z = 0.085 to 0.415, just short of front. From its back edge
  // a narrower gangway leads to shore, and from there the ramp goes on.
  constexpr float front = 0.42f, shore = -0.3f, plank = 0.062f;
  Part& part = model.Add("Landing", "masonry");
  Chance chance(12);
  for (float x = -0.72f; x < 0.73f; x += plank)
    part.Box({x, QuayTop, 0.25f + chance(-0.012f, 0.012f)}, {plank * 0.88f, 0.016f, 0.33f},
             Darker(timber, chance(0.9f, 1.35f)));
  // The gangway lies 0.004 lower than the deck. Its last plank, at z = 0.072, reaches under the
  // deck's edge, and at one height the two tops would fall into the same plane.
  for (float z = shore; z < 0.08f; z += plank)
    part.Box({chance(-0.012f, 0.012f), QuayTop - 0.004f, z}, {0.32f, 0.016f, plank * 0.88f},
             Darker(timber, chance(0.9f, 1.35f)));
  // The ramp starts level with the gangway: its planks lie at QuayTop - 0.004 and are 0.016 thick,
  // so their tops are at QuayTop + 0.004. Half a plank beyond shore is where the last of them
  // ends.
  Ramp(part, chance, {0, QuayTop + 0.004f, shore - plank / 2}, 0.27f);
  // Five pairs of piles. Those in front, at z = 0.41, stand 0.055 above QuayTop, and those behind
  // end at QuayTop, within the thickness of the planks, so that they do not show on the deck.
  for (float x = -0.7f; x < 0.75f; x += 0.35f)
    for (float z : {0.12f, front - 0.01f})
      part.Pole({x, -0.6f, z}, {x, QuayTop + (z > 0.3f ? 0.055f : 0), z}, 0.019f, 0.015f, 6, darkTimber);
  for (float z : {-0.06f, -0.27f})
    for (float x : {-0.165f, 0.165f})
      part.Pole({x, -0.5f, z}, {x, QuayTop + 0.045f, z}, 0.019f, 0.015f, 6, darkTimber);
  for (float x : {-0.1376f, 0.1376f})
    part.Box({x, QuayTop - 0.028f, -0.11f}, {0.022f, 0.036f, 0.42f}, darkTimber);
  // 0.008 is half the thickness of the deck's planks, so the wares stand on their tops and not in
  // their middle.
  Cargo(part, chance, {0.45f, QuayTop + 0.008f, 0.24f});
  DryingNet(part, {-0.66f, QuayTop, 0.14f}, 0.36f);
}

// A roof on two posts, and a bucket under it, in the middle of a paved place.
void Well(Draft& model) {
  Part& part = model.Add("Well", "masonry");
  // The paving begins Footing below the ground, as do the other feet here, so that no gap opens
  // under it where the ground slopes.
  part.Loft({Ring(Up * -Footing, 0.26f, 12), Ring(Up * 0.012f, 0.25f, 12)}, Darker(stone, 0.92f));
  RoundTower(part, {}, 0.085f, 0.08f, 0.085f, 10, stone);
  // The water is a single face 0.003 above the top of the wall, which ends at 0.085. In the same
  // plane the two would flicker. Its radius of 0.058 leaves a rim of stone around it.
  part.Face(Ring(Up * 0.088f, 0.058f, 10), Up, {0.10f, 0.16f, 0.20f});
  for (float x : {-0.075f, 0.075f}) part.Pole({x, 0.05f, 0}, {x, 0.23f, 0}, 0.009f, 0.008f, 5, darkTimber);
  part.Pole({-0.085f, 0.17f, 0}, {0.1f, 0.17f, 0}, 0.011f, 0.011f, 6, timber);
  part.Rope({0, 0.17f, 0}, {0, 0.125f, 0}, 0.003f, hemp);
  // The bucket hangs from the end of the rope, at 0.125, and its bottom at 0.09 stays just above
  // the water at 0.088.
  part.Pole({0, 0.09f, 0}, {0, 0.125f, 0}, 0.015f, 0.019f, 7, timber);
  // A solid prism between two triangles. The posts end at 0.23, inside it, since its underside is
  // at 0.215.
  part.Loft({{{-0.13f, 0.215f, -0.085f}, {-0.13f, 0.215f, 0.085f}, {-0.13f, 0.29f, 0}},
             {{0.13f, 0.215f, -0.085f}, {0.13f, 0.215f, 0.085f}, {0.13f, 0.29f, 0}}},
            tiles);
}

// A market day: stalls under awnings of many colours.
void Stalls(Draft& model) {
  Part& part = model.Add("Stalls", "hull");
  const Color cloths[] = {{0.80f, 0.18f, 0.14f},
                          {0.16f, 0.42f, 0.60f},
                          {0.96f, 0.72f, 0.22f},
                          {0.30f, 0.50f, 0.24f}},
              wares[] = {{0.86f, 0.48f, 0.16f}, {0.62f, 0.70f, 0.26f}, {0.72f, 0.54f, 0.33f}};
  constexpr float width = 0.24f, depth = 0.16f, low = 0.135f, high = 0.185f;
  Chance chance(5);
  for (int i = 0; i < 4; ++i) {
    // Each stall is built around its own origin and only then joined to the rest, so that one turn
    // and one shift move posts, table and awning together.
    Part stall;
    for (float x : {-width / 2, width / 2})
      for (float z : {-depth / 2, depth / 2})
        stall.Pole({x, -Footing, z}, {x, z < 0 ? high : low, z}, 0.006f, 0.005f, 4, timber);
    stall.Box({0, 0.04f, 0.03f}, {width * 0.92f, 0.012f, depth * 0.6f}, timber);
    stall.Box({0, 0.05f, 0.06f}, {width * 0.9f, 0.03f, 0.012f}, Darker(timber, 1.2f));
    // Four heaps, at -0.08, -0.027, 0.026 and 0.079. The draw ends below 3, so cutting off its
    // fraction gives 0, 1 or 2 and never an index past the wares.
    for (float x = -0.08f; x < 0.1f; x += 0.053f)
      stall.Box({x, 0.06f, 0.03f}, {0.045f, 0.03f, 0.06f}, wares[static_cast<int>(chance(0, 2.99f))]);
    constexpr int stripes = 6;
    for (int stripe = 0; stripe < stripes; ++stripe) {
      // The awning is 0.3 wide, 0.03 more on each side than the posts. The first stripe goes from
      // -0.15 to -0.1, and each next one begins where the last ended.
      float from = (Share(stripe, stripes) - 0.5f) * 0.3f, to = from + 0.3f / stripes;
      const Vec3 cloth[] = {{from, high, -0.1f}, {to, high, -0.1f}, {to, low, 0.11f}, {from, low, 0.11f}};
      Color color = stripe % 2 ? white : cloths[i];
      // The cloth has no thickness, so it is laid twice, once to be seen from above and once from
      // below, where it is in its own shade.
      stall.Face(cloth, Up, color);
      stall.Face(cloth, -Up, Darker(color, 0.6f));
    }
    // The middles are 0.33 apart, at -0.495, -0.165, 0.165 and 0.495, and every other stall stands
    // back a little. A stall's awning is 0.3 wide, so there is little room to turn them further.
    part.Join(stall, {{(static_cast<float>(i) - 1.5f) * 0.33f, 0, i % 2 ? -0.07f : 0.07f},
                      Quat::Yaw(chance(-9, 9))});
  }
}

// Two men walk in its wheel.
void Crane(Draft& model) {
  Part& part = model.Add("Crane", "hull");
  part.Loft({Ring(Up * -Footing, 0.15f, 8), Ring(Up * 0.06f, 0.14f, 8)}, stone);
  House cabin{0.17f, 0.2f, 0.17f, timber, slate, Roof::Gable, 1, false};
  part.Join(cabin.Build(), {Up * 0.06f, {}});
  Vec3 tip{0, 0.62f, 0.42f}, mast = Up * 0.46f;
  // A place on one leg of the jib, from its foot at 0 to the tip at 1. Both legs end in the tip,
  // so the crosspieces taken at the same share of each grow shorter by themselves: 0.084 wide at
  // 0.4, about 0.053 at 0.62.
  auto leg = [&](float side, float share) { return Lerp(Vec3{side * 0.07f, 0.07f, 0.115f}, tip, share); };
  for (float side : {1.0f, -1.0f}) part.Pole(leg(side, 0), tip, 0.014f, 0.009f, 5, darkTimber);
  for (float share : {0.4f, 0.62f}) part.Pole(leg(-1, share), leg(1, share), 0.007f, 0.007f, 4, timber);
  // What hangs from the jib pulls at the mast on its roof, and that at the back of the house.
  part.Pole(Up * 0.28f, mast, 0.012f, 0.009f, 5, darkTimber);
  part.Rope(tip, mast, 0.003f, hemp);
  for (float x : {-0.07f, 0.07f}) part.Rope(mast, {x, 0.08f, -0.13f}, 0.003f, hemp);
  for (float x : {-0.1f, 0.1f})
    for (int i = 0; i < 10; ++i) {
      // Ten corners, 36 degrees apart, on a circle of radius 0.1. rim(10) comes round to rim(0),
      // which closes the wheel. Its lowest corner is at 0.07, just above the stone at 0.06.
      auto rim = [&](int k) {
        float angle = static_cast<float>(k) * Pi / 5;
        return Vec3{x, 0.17f + std::cos(angle) * 0.1f, std::sin(angle) * 0.1f};
      };
      part.Pole(rim(i), rim(i + 1), 0.008f, 0.008f, 4, hemp);
    }
  part.Rope(tip, {0, 0.2f, 0.42f}, 0.003f, hemp);
  AddCrate(part, {0, 0.135f, 0.42f}, {0.08f, 0.07f, 0.08f}, {0.72f, 0.54f, 0.33f}, 25);
}

// From the shore out into the water.
void Jetty(Draft& model) {
  Part& part = model.Add("Jetty", "hull");
  Chance chance(9);
  for (float z = -0.14f; z < 0.78f; z += 0.055f)
    part.Box({chance(-0.006f, 0.006f), 0.075f, z}, {0.17f, 0.012f, 0.047f},
             Darker(timber, chance(0.85f, 1.25f)));
  // 0.081 is the top of the planks, 0.075 and half of 0.012. The ramp begins just beyond the edge
  // of the first one, which is at z = -0.1635.
  Ramp(part, chance, {0, 0.081f, -0.165f}, 0.14f);
  // Who comes from the water does not see the ramp: so her end rests on stones, or she would hang over the
  // sand.
  for (float x : {-0.088f, -0.03f, 0.031f, 0.087f})
    part.Box({x, -0.12f + chance(-0.008f, 0.004f), -0.135f + chance(-0.008f, 0.008f)}, {0.056f, 0.36f, 0.06f},
             Darker(stone, chance(0.8f, 1.05f)));
  // The beams end at 0.069, which is where the planks begin. Whoever changes the height or
  // thickness of one must change the other.
  for (float x : {-0.073f, 0.073f}) part.Box({x, 0.057f, 0.305f}, {0.022f, 0.024f, 0.94f}, darkTimber);
  for (float x : {-0.08f, 0.08f})
    for (float z : {-0.13f, 0.09f, 0.31f, 0.53f, 0.75f})
      part.Pole({x, -0.4f, z}, {x, 0.13f, z}, 0.012f, 0.01f, 5, darkTimber);
  // A boat is tied up to it.
  const Vec3 boat{0.19f, 0.03f, 0.5f};
  std::vector<std::vector<Vec3>> hull;
  // Each ring holds half the width and the height, first of the bottom, then of the upper edge.
  // Seven corners go round from the pointed bow, in the same order for both. The square of at.y
  // lifts the upper edge at bow and stern from 0.05 to 0.07.
  for (Vec2 ring : {Vec2{0.018f, -0.06f}, Vec2{0.05f, 0.05f}}) {
    hull.emplace_back();
    for (Vec2 at : {Vec2{0, 1}, Vec2{1, 0.4f}, Vec2{1, -0.5f}, Vec2{0.7f, -1}, Vec2{-0.7f, -1},
                    Vec2{-1, -0.5f}, Vec2{-1, 0.4f}})
      hull.back().push_back(boat + Vec3{at.x * ring.x, ring.y * (1 + 0.4f * at.y * at.y), at.y * 0.15f});
  }
  part.Loft(hull, {0.30f, 0.50f, 0.54f}, false);
  // Within her planks there is a floor, above the water.
  std::vector<Vec3> floor;
  for (size_t i = 0, count = hull[0].size(); i < count; ++i) {
    // After the last corner comes the first again, so the lining closes at the bow.
    size_t next = (i + 1) % count;
    Vec3 side[] = {hull[0][i], hull[0][next], hull[1][next], hull[1][i]};
    // Every corner moves 8 percent towards the upright line through the middle of the boat and
    // keeps its height. So the lining stays clear of the planks outside it.
    for (Vec3& corner : side) corner = Lerp(corner, {boat.x, corner.y, boat.z}, 0.08f);
    // The second argument points from the lower edge of this piece to the middle of the boat, so
    // that the lining is seen from within.
    part.Face(side, boat - (side[0] + side[1]) * 0.5f, darkTimber);
    // The floor takes its corners from the hull itself and not from the lining, so it reaches
    // through the lining and leaves no slit along it.
    floor.push_back(Lerp(hull[0][i], hull[1][i], 0.78f));
  }
  part.Face(floor, Up, darkTimber);
  for (float z : {-0.06f, 0.04f}) part.Box(boat + Vec3{0, 0.042f, z}, {0.09f, 0.008f, 0.02f}, timber);
}

// From the bow of a merchantman into the water.
void AnchorCable(Draft& model) {
  Part& part = model.Add("Cable", "hull");
  // It goes out to -z and ends below the water. It falls 0.07 over the first 0.12, but only 0.09
  // over the last 0.2, so that it hangs in a curve.
  const Vec3 way[] = {
      {0.035f, 0.12f, -0.56f}, {0.05f, 0.05f, -0.68f}, {0.062f, -0.03f, -0.84f}, {0.07f, -0.12f, -1.04f}};
  for (size_t i = 0; i + 1 < std::size(way); ++i)
    part.Pole(way[i], way[i + 1], 0.0045f, 0.0045f, 5, Darker(hemp, 0.85f));
}

void Flagpole(Draft& model) {
  Part& part = model.Add("Flagpole", "hull");
  part.Loft({Ring(Up * -Footing, 0.08f, 6), Ring(Up * 0.05f, 0.06f, 6)}, stone);
  // This comes before the pole, while the part holds nothing but stone: the call has no argument
  // that would tell it what to leave alone.
  part.LayStones();
  part.Pole({}, Up, 0.015f, 0.008f, 6, white);
  part.Pole(Up, Up * 1.03f, 0.016f, 0.004f, 6, gold);
}

// A ship that is being built: keel and ribs on their ways.
void Frames(Part& part, float length, float broken) {
  // Both the ship on the slip and the wreck come from here. Broken is the chance of each half rib
  // to have lost its upper end: 0 leaves all of them whole. The Chance is made anew on each call,
  // so the length or the wreck's other parts do not touch its start.
  constexpr int ribs = 11;
  Chance chance(3);
  part.Pole({0, 0.03f, -length / 2}, {0, 0.03f, length / 2}, 0.022f, 0.022f, 5, darkTimber);
  for (float end : {1.0f, -1.0f})
    part.Pole({0, 0.03f, end * length / 2}, {0, 0.32f, end * length * 0.56f}, 0.02f, 0.016f, 5, darkTimber);
  for (int i = 0; i < ribs; ++i) {
    // At goes from -1 at one end to 1 at the other. The 0.8 keeps the root above 0 there: the rib
    // in the middle is 0.21 wide to each side, the outermost still about 0.094.
    float at = Share(i, ribs - 1) * 2 - 1, wide = 0.21f * std::sqrt(1 - at * at * 0.8f);
    for (float side : {1.0f, -1.0f}) {
      Vec3 foot{0, 0.04f, at * length * 0.46f}, bilge{side * wide * 0.85f, 0.1f, foot.z},
          head{side * wide, 0.3f, foot.z};
      // A broken rib ends somewhere between a tenth and seven tenths of its way up from the bilge,
      // at a height of 0.12 to 0.24 in place of 0.3.
      if (chance(0, 1) < broken) head = Lerp(bilge, head, chance(0.1f, 0.7f));
      part.Pole(foot, bilge, 0.013f, 0.012f, 4, timber);
      part.Pole(bilge, head, 0.012f, 0.008f, 4, Darker(timber, 1.2f));
    }
  }
}

void Slip(Draft& model) {
  Part& part = model.Add("Slip", "hull");
  Part ship;
  Frames(ship, 1.1f, 0);
  for (float side : {1.0f, -1.0f})
    for (float y : {0.13f, 0.19f})
      ship.Box({side * 0.215f, y, -0.05f}, {0.012f, 0.05f, 0.62f}, {0.78f, 0.60f, 0.38f});
  // Frame and planks were built level in a part of their own, so that they tilt as one. The ways
  // and the scaffold are added straight to the model and stay upright.
  part.Join(ship, {{0, 0.1f, 0}, Quat::AxisAngle(Right, 6)});
  // A box is given by its middle and its size. With these two sums the beam reaches from -Footing
  // up to 0.055, whatever Footing is.
  for (float x : {-0.1f, 0.1f})
    part.Box({x, (0.055f - Footing) / 2, 0.15f}, {0.035f, 0.055f + Footing, 1.6f}, darkTimber);
  for (float x : {-0.3f, 0.3f}) {
    for (float z : {-0.5f, -0.1f, 0.3f})
      part.Pole({x, -Footing, z}, {x, 0.52f, z}, 0.009f, 0.007f, 4, timber);
    part.Box({x, 0.3f, -0.1f}, {0.07f, 0.01f, 0.95f}, timber);
  }
}

// Under a whole ship that has come to lie on land: shores hold her, and walls wherever the ground falls away.
void Cradle(Draft& model) {
  // Only part is a reference here; bed is a Part of its own. It gets its stones laid before it is
  // joined, and so the timber added later has no share in that.
  Part &part = model.Add("Cradle", "masonry"), bed;
  bed.Loft({Oblong(Up * -1.1f, 1.1f, 1.96f), Oblong(Up * 0.01f, 0.6f, 1.6f)}, stone);
  bed.LayStones();
  part.Join(bed);
  for (float z : {-0.66f, -0.33f, 0.0f, 0.33f, 0.66f}) {
    part.Box({0, 0.03f, z}, {0.36f, 0.05f, 0.07f}, darkTimber);
    // The shores lean inwards. Their feet, at -0.16, are hidden in the stone, whose sides slope
    // outwards below its top.
    for (float side : {1.0f, -1.0f})
      part.Pole({side * 0.32f, -0.16f, z}, {side * 0.13f, 0.2f, z}, 0.02f, 0.016f, 5, timber);
  }
}

// Some planks are left on her, and she lies on one side.
void Ribs(Draft& model) {
  Part ship;
  Frames(ship, 1.3f, 0.3f);
  // Three planks to a side, each higher, further out and shorter than the last: 0.72, 0.55 and
  // 0.38 long. Side also shifts them fore or aft, so the two flanks are not each other's mirror
  // image.
  for (float side : {1.0f, -1.0f})
    for (int plank = 0; plank < 3; ++plank)
      ship.Box({side * (0.19f + 0.012f * static_cast<float>(plank)),
                0.1f + 0.055f * static_cast<float>(plank), -0.12f + 0.1f * side * static_cast<float>(plank)},
               {0.014f, 0.05f, 0.72f - 0.17f * static_cast<float>(plank)}, Darker(timber, 1.1f));
  // This deepens the keel by Footing, from 0.03 downwards, so that she does not float above the
  // sand when she is tilted.
  ship.Box(Up * (0.03f - Footing / 2), {0.036f, Footing, 1.36f}, darkTimber);
  model.Add("Ribs", "hull").Join(ship, {Up * -0.07f, Quat::AxisAngle(Forward, 16)});
}

// ---- what one sees first

// Ten past ten, on a wall so far from the middle of its tower.
void Clock(Part& part, Vec3 middle, float out, float yaw) {
  constexpr float radius = 0.056f;
  Quat turn = Quat::Yaw(yaw);
  // A place on the dial: hour from 0 to 12 goes once round, way is how far from the middle, lift
  // how far before the wall. Hour 3 gives a quarter turn, which is -x before yaw is applied. Dial,
  // marks and hands all use it, so they agree on every wall.
  auto at = [&](float hour, float way, float lift) {
    float angle = hour / 6 * Pi;
    return middle + turn * Vec3{-std::sin(angle) * way, std::cos(angle) * way, out + lift};
  };
  Vec3 facing = turn * Forward;
  auto disc = [&](float size, float lift, Color color) {
    std::vector<Vec3> ring;
    // Sixteen corners in steps of 0.75 hours make the 12 hours of a full round.
    for (int i = 0; i < 16; ++i) ring.push_back(at(static_cast<float>(i) * 0.75f, size, lift));
    part.Face(ring, facing, color);
  };
  // Gold at 0.004, the pale dial at 0.006, marks and hands at 0.008: each layer needs a lift of
  // its own, or they would flicker through one another.
  disc(radius, 0.004f, gold);
  disc(radius * 0.86f, 0.006f, {0.97f, 0.95f, 0.88f});
  // As a line from one place on its face to another.
  auto hand = [&](float hour, float from, float to, float width) {
    // Three hours further is a right angle. Taking away the middle leaves a bare direction, as
    // long as half the width of the hand.
    Vec3 near = at(hour, from, 0.008f), far = at(hour, to, 0.008f),
         aside = at(hour + 3, width, 0) - at(hour, 0, 0);
    part.Face({near - aside, near + aside, far + aside, far - aside}, facing, {0.13f, 0.12f, 0.15f});
  };
  for (int hour = 0; hour < 12; ++hour)
    hand(static_cast<float>(hour), radius * (hour % 3 ? 0.7f : 0.6f), radius * 0.8f,
         hour % 3 ? 0.0014f : 0.0026f);
  // A start below 0 lets the tail of a hand reach past the middle. The long one at 2 shows ten
  // minutes, and the short one stands a little after 10.
  hand(10.1f, -0.006f, radius * 0.45f, 0.0032f);
  hand(2, -0.008f, radius * 0.7f, 0.0022f);
}

void Church(Draft& model) {
  Part& part = model.Add("Church", "walls");
  House nave{0.36f, 0.62f, 0.3f, white, tiles, Roof::Gable, 1.15f, false, 0.6f},
      tower{0.2f, 0.2f, 0.78f, white, slate, Roof::Hip, 0, false};
  part.Join(nave.Build(), {{0, 0, -0.34f}, {}});
  part.Join(tower.Build());
  // The spire begins at the height of the tower, 0.78, and is wider than its 0.2, so that eaves
  // stand out before it rises steeply. The last outline is small but not a point.
  part.Loft({Oblong(Up * 0.78f, 0.25f, 0.25f), Oblong(Up * 0.84f, 0.17f, 0.17f),
             Oblong(Up * 1.24f, 0.006f, 0.006f)},
            slate);
  Cross(part, Up * 1.22f, 0.13f, gold);
  // 0.1 is half the width of the tower. It is square, so one distance serves all four walls.
  for (int side = 0; side < 4; ++side) Clock(part, Up * 0.705f, 0.1f, static_cast<float>(side) * 90);
}

// White columns under a golden dome: here one learns to be a captain.
void Academy(Draft& model) {
  Part& part = model.Add("Academy", "walls");
  House wing{0.62f, 0.36f, 0.34f, white, slate, Roof::Hip, 0.7f, false},
      middle{0.46f, 0.46f, 0.42f, white, slate, Roof::Flat, 0, false, Footing, false, 0.42f};
  // Each wing is 0.62 wide and so ends at 0.54 - 0.31 = 0.23 from the middle, where the wall of
  // the middle house stands.
  for (float side : {1.0f, -1.0f}) part.Join(wing.Build(), {{side * 0.54f, 0, 0}, {}});
  part.Join(middle.Build(), {{0, 0, 0.02f}, {}});
  for (float x : {-0.21f, -0.08f, 0.08f, 0.21f})
    part.Pole({x, 0, 0.34f}, {x, 0.36f, 0.34f}, 0.019f, 0.016f, 7, white);
  // This beam lies from 0.36, the top of the columns, to 0.4, where the gable above it begins.
  part.Box({0, 0.38f, 0.3f}, {0.5f, 0.04f, 0.14f}, white);
  part.Loft({{{-0.25f, 0.4f, 0.37f}, {0.25f, 0.4f, 0.37f}, {0, 0.52f, 0.37f}},
             {{-0.25f, 0.4f, 0.2f}, {0.25f, 0.4f, 0.2f}, {0, 0.52f, 0.2f}}},
            white);
  part.Box({0, (0.025f - Footing) / 2, 0.4f}, {0.56f, 0.025f + Footing, 0.2f}, stone);
  RoundTower(part, Up * 0.44f, 0.17f, 0.17f, 0.16f, 12, white);
  std::vector<std::vector<Vec3>> dome;
  for (int i = 0; i <= 5; ++i) {
    float angle = Share(i, 5) * Pi / 2;
    // Six rings on a quarter circle, from 0.6, the top of the drum, to 0.8. At the last the cosine
    // is about 0 and might even fall below it, so the bound keeps a tiny ring and no collapsed or
    // negative one.
    dome.push_back(Ring(Up * (0.6f + std::sin(angle) * 0.2f), std::max(std::cos(angle), 0.03f) * 0.185f, 12));
  }
  part.Loft(dome, gold);
  part.Pole(Up * 0.8f, Up * 0.98f, 0.009f, 0.004f, 5, gold);
}

void Pagoda(Draft& model) {
  Part& part = model.Add("Pagoda", "walls");
  // The pagoda stands on two steps, and a stairway leads up to its door.
  part.Loft({Oblong(Up * -Footing, 0.76f, 0.76f), Oblong(Up * -0.04f, 0.68f, 0.68f)}, Darker(stone, 0.8f));
  part.Loft({Oblong(Up * -0.04f, 0.56f, 0.56f), Oblong(Up * 0.06f, 0.54f, 0.54f)}, stone);
  constexpr int steps = 13;
  constexpr float rise = 0.028f, tread = 0.03f, deepest = -0.8f;
  for (int i = 0; i < steps; ++i) {
    // The tops go from 0.04, one small step below the platform at 0.06, down to -0.296. Every step
    // is a block that reaches to deepest, so none hangs in the air where the hill falls away.
    float top = 0.04f - rise * static_cast<float>(i);
    part.Box({0, (top + deepest) / 2, 0.27f + tread * (static_cast<float>(i) + 0.5f)},
             {0.15f, top - deepest, tread}, Darker(white, i % 2 ? 0.78f : 0.84f));
  }
  for (float side : {1.0f, -1.0f}) {
    std::vector<std::vector<Vec3>> wall;
    for (float x : {0.072f, 0.098f}) {
      float end = 0.27f + tread * steps;
      wall.push_back({{side * x, 0.085f, 0.26f},
                      {side * x, 0.085f - rise * steps, end},
                      {side * x, deepest, end},
                      {side * x, deepest, 0.26f}});
    }
    // On the left the outlines would run from -0.072 to -0.098, against the order on the right.
    // Turned round, both walls are lofted towards growing x, and their faces look outwards alike.
    if (side < 0) std::ranges::reverse(wall);
    part.Loft(wall, Darker(stone, 1.05f));
  }
  part.LayStones();
  float height = 0.06f;
  for (int floor = 0; floor < 5; ++floor) {
    float size = 0.36f - 0.045f * static_cast<float>(floor);
    House storey{size, size, 0.15f, floor % 2 ? white : vermilion, jade, Roof::Curved, 0.5f, false, 0.02f};
    part.Join(storey.Build(), {Up * height, {}});
    // A storey has walls 0.15 high, and the other 0.055 is room for its roof. After five of them
    // height is 1.085, so the spike, which begins 0.06 lower, is rooted in the topmost roof.
    height += 0.205f;
  }
  part.Pole(Up * (height - 0.06f), Up * (height + 0.2f), 0.012f, 0.003f, 6, gold);
  for (float ring : {0.02f, 0.06f, 0.1f})
    part.Loft({Ring(Up * (height + ring), 0.03f - ring * 0.15f, 8),
               Ring(Up * (height + ring + 0.015f), 0.03f - ring * 0.15f, 8)},
              gold);
}

// Bells hang in its gable.
void Mission(Draft& model) {
  Part& part = model.Add("Mission", "walls");
  House nave{0.42f, 0.7f, 0.34f, adobe, tiles, Roof::Gable, 0.6f, false};
  part.Join(nave.Build(), {{0, 0, -0.36f}, {}});
  const Vec2 outline[] = {{0.27f, -Footing}, {0.27f, 0.4f},     {0.2f, 0.44f},  {0.2f, 0.54f},
                          {0.13f, 0.6f},     {0.13f, 0.7f},     {0.06f, 0.8f},  {-0.06f, 0.8f},
                          {-0.13f, 0.7f},    {-0.13f, 0.6f},    {-0.2f, 0.54f}, {-0.2f, 0.44f},
                          {-0.27f, 0.4f},    {-0.27f, -Footing}};
  std::vector<std::vector<Vec3>> wall(2);
  // The outline once at the back of the wall and once at its front, 0.07 apart. The front of the
  // nave, at z = -0.01, ends inside it.
  for (Vec2 point : outline)
    for (size_t side : {0u, 1u}) wall[side].push_back({point.x, point.y, side ? 0.05f : -0.02f});
  part.Loft(wall, white);
  // Pillars and cornices part its front; whatever is open in it ends in an arch.
  const Color trim{0.84f, 0.62f, 0.42f}, shade{0.24f, 0.16f, 0.13f};
  for (float side : {-1.0f, 1.0f})
    part.Box({side * 0.235f, (0.39f - Footing) / 2, 0.055f}, {0.045f, 0.39f + Footing, 0.02f},
             Darker(white, 0.94f));
  // Each cornice is 0.03 wider than the wall at its height, for example 0.57 on 0.54, so that it
  // stands out at both ends.
  for (auto [wide, high] : {std::pair{0.57f, 0.4f}, {0.43f, 0.55f}, {0.29f, 0.71f}})
    part.Box({0, high, 0.02f}, {wide, 0.018f, 0.1f}, trim);
  part.Box({0, (0.045f - Footing) / 2, 0.055f}, {0.57f, 0.045f + Footing, 0.026f}, trim);
  // Left foot, right foot, then half a circle from right to left: so the corners go round once
  // without crossing. It is height + half high in all, 0.236 for the trim of the door.
  auto arch = [&](Vec3 foot, float half, float height, Color color) {
    std::vector<Vec3> outline{foot - Right * half, foot + Right * half};
    for (int i = 0; i <= 8; ++i)
      outline.push_back(
          foot + Vec3{half * std::cos(Pi * Share(i, 8)), height + half * std::sin(Pi * Share(i, 8)), 0});
    part.Face(outline, Forward, color);
  };
  // Trim, shade and gate lie at 0.07, 0.0715 and 0.073, each before the last, and all before the
  // plinth, whose front is at 0.068.
  arch({0, 0, 0.07f}, 0.076f, 0.16f, trim);
  arch({0, 0, 0.0715f}, 0.058f, 0.16f, shade);
  Gate(part, {0, 0, 0.073f}, 0.116f, 0.16f, Darker(timber, 1.2f));
  part.Pole({0, 0.32f, 0.045f}, {0, 0.32f, 0.06f}, 0.045f, 0.045f, 14, trim);
  part.Pole({0, 0.32f, 0.05f}, {0, 0.32f, 0.062f}, 0.032f, 0.032f, 14, {0.20f, 0.26f, 0.36f});
  for (Vec2 bell : {Vec2{0, 0.635f}, Vec2{-0.1f, 0.46f}, Vec2{0.1f, 0.46f}}) {
    Vec3 sill{bell.x, bell.y - 0.035f, 0.051f};
    arch(sill, 0.04f, 0.052f, trim);
    arch(sill + Forward * 0.0015f, 0.032f, 0.052f, shade);
    // The bell is hung by its top, and its shape is measured down from there: its mouth, 0.045
    // lower, is still 0.015 above the sill.
    const Vec3 hung = sill + Vec3{0, 0.06f, 0.014f};
    const Girth shape[] = {{-0.045f, 0.024f, 0.8f}, {-0.036f, 0.018f}, {-0.01f, 0.013f, 1.1f}, {0, 0.002f}};
    AddRound(part, hung, shape, 10, gold);
  }
  Cross(part, {0, 0.79f, 0.015f}, 0.14f, darkTimber);
}

// Beams carved as beasts look out of its gables.
void Longhouse(Draft& model) {
  Part& part = model.Add("Longhouse", "walls");
  House hall{0.46f, 1.0f, 0.2f, {0.40f, 0.24f, 0.15f}, {0.90f, 0.93f, 0.97f}, Roof::Gable, 1.35f};
  part.Join(hall.Build());
  for (float end : {1.0f, -1.0f}) {
    Vec3 ridge{0, 0.53f, end * 0.52f};
    for (float side : {1.0f, -1.0f})
      part.Pole({side * 0.26f, 0.17f, end * 0.53f}, ridge + Up * 0.03f, 0.014f, 0.012f, 4, darkTimber);
    // The neck rises out of the ridge, and from its end the head goes forward and a little down,
    // tapering to the snout. End turns both outwards at either gable.
    part.Pole(ridge, ridge + Vec3{0, 0.12f, end * 0.09f}, 0.02f, 0.014f, 5, vermilion);
    part.Pole(ridge + Vec3{0, 0.12f, end * 0.09f}, ridge + Vec3{0, 0.1f, end * 0.2f}, 0.024f, 0.006f, 5,
              vermilion);
  }
  // The bound lies between 0.4 and 0.6, so that rounding in the sums cannot cost the fifth shield
  // or add a sixth.
  for (float z = -0.4f; z < 0.45f; z += 0.2f)
    for (float side : {1.0f, -1.0f}) part.Box({side * 0.24f, 0.11f, z}, {0.012f, 0.075f, 0.075f}, vermilion);
}

}  // namespace

// The builders are hidden in the unnamed namespace, and this list is the one place that names them
// to the outside. A new one needs its entry here, with the signature they share: it takes the
// Draft and adds its own part.
static const PropList props{
    {"landing", Landing}, {"flagpole", Flagpole}, {"anchor-cable", AnchorCable},
    {"crane", Crane},     {"jetty", Jetty},       {"cradle", Cradle},
    {"well", Well},       {"stalls", Stalls},     {"slip", Slip},
    {"ribs", Ribs},       {"church", Church},     {"academy", Academy},
    {"pagoda", Pagoda},   {"mission", Mission},   {"longhouse", Longhouse},
};
