// What grows where the captain lands.

#include <cmath>

#include "tools/shipwright/carving.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/draft.h"
#include "tools/shipwright/greenery.h"
#include "tools/shipwright/props.h"

namespace {

// Grows several variants of each plant as separately named parts of a single draft, from grass and
// bushes to palms, firs and cacti. Plants calls the builders one after another, and each seeds its
// own Chance, so a change to one kind leaves the shapes of the others alone. Within a builder the
// variants share that Chance, which is what makes them differ, and an added draw alters whatever
// is drawn after it. Lengths are in whole units here, not in thousandths.
void Undergrowth(Draft& model) {
  Chance chance(31);
  for (int i = 0; i < 3; ++i) {
    Part& tuft = model.Add(Numbered("Grass", i), "plants");
    for (int blade = 0; blade < 5; ++blade) AddGrass(tuft, chance);
    AddRosette(model.Add(Numbered("Fern", i), "plants"), Up * -0.008f, 7 + i,
               {0.065f, 0.024f, 58, 85, 7, 0.2f, 0.35f, 0.6f}, chance);
    Part& broad = model.Add(Numbered("Broad", i), "plants");
    // Two rosettes in one part: the lower has 3, 4 or 5 leaves by variant, and the upper one,
    // 0.006 higher, has 5 each time.
    AddRosette(broad, Up * -0.022f, 3 + i, {0.135f, 0.036f, 80, 55, 6, 0.12f, 0.5f}, chance);
    AddRosette(broad, Up * -0.016f, 5, {0.1f, 0.033f, 62, 82, 5, 0.12f, 0.45f}, chance);
    AddRosette(model.Add(Numbered("Agave", i), "plants"), Up * -0.008f, 9 + i,
               {0.07f, 0.014f, 52, 8, 2, 0.6f, 0.3f}, chance, 0.2f);
  }
  // Low and thick, with berries.
  for (int i = 0; i < 2; ++i) {
    Part& bush = model.Add(Numbered("Bush", i), "plants");
    // Every tier sits 0.011 higher, with one leaf fewer and 0.006 shorter: 7, 6 and 5 leaves at
    // heights 0.006, 0.017 and 0.028. The berries begin at 0.03, just above the last.
    for (int tier = 0; tier < 3; ++tier) {
      float up = static_cast<float>(tier);
      AddRosette(bush, Up * (0.006f + 0.011f * up), 7 - tier,
                 {0.036f - 0.006f * up, 0.022f, 28 + 24 * up, 50, 4, 0.25f, 0.45f}, chance);
    }
    for (int berry = 0; berry < 5; ++berry) {
      // Steps of 72 degrees with 20 either way keep neighbouring berries at least 32 degrees
      // apart.
      Vec3 place =
          Quat::Yaw(72 * static_cast<float>(berry) + chance(-20, 20)) * Forward * chance(0.004f, 0.013f) +
          Up * chance(0.03f, 0.038f);
      Knob(bush, place, {0.0019f, 0.002f, 0.0019f},
           i ? Color{0.95f, 0.75f, 0.25f} : Color{0.85f, 0.18f, 0.16f}, 8);
    }
  }
  // What the snow leaves of grass.
  for (int i = 0; i < 2; ++i) {
    // The blades grow at full size in a loose part, because AddGrass is given no size, and are
    // made smaller as they are joined.
    Part tuft;
    for (int blade = 0; blade < 4; ++blade) AddGrass(tuft, chance);
    model.Add(Numbered("Sprig", i), "plants").Join(tuft, {}, 0.55f);
  }
}

// As high as a man's chest, and so dense that only a sword makes a way through. One knows it by its blossoms.
void Brambles(Draft& model) {
  Chance chance(37);
  for (int i = 0; i < 2; ++i) {
    // The far one is a single crown instead of five lumps, but gets its blossoms in the same loop
    // as the near one, so that both flower at the same places.
    Part &bramble = model.Add(Numbered("Bramble", i), "trees"),
         &far = model.Add(Numbered("FarBramble", i), "trees");
    Crown(far, Up * 0.018f, {0.033f, 0.03f, 0.033f}, chance, 0.3f);
    const Color blossom = i ? Color{1, 0.86f, 0.30f, 1} : Color{0.93f, 0.24f, 0.46f, 1};
    auto add = [&](Vec3 lump, float size, int blossoms) {
      Crown(bramble, lump, Vec3{0.02f, 0.016f, 0.02f} * size, chance, chance(0, 1));
      AddRosette(bramble, lump + Up * (0.009f * size), 5, {0.026f * size, 0.011f, 38, 45, 2, 0.5f, 0.4f},
                 chance, 0.6f);
      // After a random start each blossom turns 90 to 150 degrees on. Three of them turn 180 to
      // 300 in all, so the last stays at least 60 from the first.
      for (float yaw = chance(0, 360); blossoms > 0; --blossoms, yaw += chance(90, 150)) {
        Vec3 bud = lump + Quat::Yaw(yaw) * Forward * (0.009f * size) + Up * (0.0135f * size);
        bramble.Pole(bud, bud + Up * 0.0045f, 0.0012f, 0.0042f, 4, blossom);
        far.Pole(bud, bud + Up * 0.005f, 0.002f, 0.004f, 3, blossom);
      }
    };
    // The middle lump carries three blossoms and the four around it one each, seven in all.
    add(Up * 0.032f, 1, 3);
    for (int side = 0; side < 4; ++side)
      add(Quat::Yaw(90 * static_cast<float>(side) + chance(-25, 25)) * Forward * chance(0.013f, 0.018f) +
              Up * chance(0.01f, 0.02f),
          chance(0.8f, 1.1f), 1);
  }
}

void Palms(Draft& model) {
  Chance chance(8);
  for (int i = 0; i < 3; ++i) {
    Part& palm = model.Add(Numbered("Palm", i), "trees");
    float high = 0.3f + 0.07f * static_cast<float>(i), lean = chance(0.06f, 0.13f);
    std::vector<Vec3> line;
    for (int knot = 0; knot <= 6; ++knot) {
      // The lean grows with the square of the height, so the trunk starts upright: halfway up it
      // has gone only a quarter of the way aside.
      float up = Share(knot, 6);
      line.push_back({lean * up * up, high * up - 0.01f, lean * 0.3f * std::sin(up * 3)});
    }
    // The line above would begin 0.01 below the ground; the foot is put back to the origin, while
    // the other knots keep their shift.
    line.front() = {};
    Trunk(palm, line, 0.0125f, 0.008f, 8, bark, 1.6f);
    AddRosette(palm, line.back() - Up * 0.002f, 9, {0.17f, 0.056f, 42, 105, 8, 0.2f, 0.4f, 0.5f}, chance,
               0.6f);
    AddNuts(palm, line.back());
  }
}

// Broad trees of the jungle.
void Trees(Draft& model) {
  Chance chance(19);
  for (int i = 0; i < 3; ++i) {
    Part& tree = model.Add(Numbered("Tree", i), "trees");
    float high = chance(0.34f, 0.46f);
    Vec3 top{chance(-0.04f, 0.04f), high, chance(-0.04f, 0.04f)};
    // The trunk is pushed 0.012 aside at 0.6 of its height. Boughs start on the straight line at
    // 0.82, where the trunk is only about 0.005 off, and so still within its wood.
    Trunk(tree, {Vec3{}, Up * 0.05f, Lerp({}, top, 0.6f) + Right * 0.012f, top}, 0.028f, 0.017f, 8, darkBark);
    for (int part = 0; part < 4; ++part) {
      Vec3 out = Quat::Yaw(90 * static_cast<float>(part) + chance(-25, 25)) * Forward * chance(0.08f, 0.12f);
      Vec3 place = top + out + Up * chance(0, 0.06f);
      tree.Pole(Lerp({}, top, 0.82f), place, 0.009f, 0.005f, 5, darkBark);
      Crown(tree, place, Vec3{0.125f, 0.078f, 0.125f} * chance(0.85f, 1.15f), chance, chance(0, 1));
    }
    Crown(tree, top + Up * 0.09f, Vec3{0.14f, 0.09f, 0.14f}, chance, chance(0, 1));
  }
}

// Crooked pines, whose crowns are flat; and cherry trees, which differ by their leaves.
void Pines(Draft& model) {
  Chance chance(27);
  for (int i = 0; i < 3; ++i) {
    Part& pine = model.Add(Numbered("Pine", i), "trees");
    float bend = chance(0.04f, 0.08f);
    std::vector<Vec3> line{{}, {bend, 0.11f, 0}, {bend * 0.3f, 0.23f, bend * 0.5f}, {bend * 1.1f, 0.34f, 0}};
    Trunk(pine, line, 0.018f, 0.008f, 8, Color{0.47f, 0.30f, 0.22f, 1});
    for (int part = 0; part < 5; ++part) {
      // Two boughs to a knot: 0 and 1 start from knot 1, 2 and 3 from knot 2, and 4 from the top
      // itself. A seventh bough would ask for a knot beyond the end of the line.
      Vec3 root = Lerp(line[static_cast<size_t>(part / 2 + 1)], line.back(), part % 2 ? 0.5f : 0.1f);
      // Steps of 140 degrees give 0, 140, 280, 60 and 200, so that boughs which follow each other
      // up the trunk point different ways and none lies above another.
      Vec3 place =
          root + Quat::Yaw(140 * static_cast<float>(part)) * Forward * chance(0.04f, 0.085f) + Up * 0.015f;
      pine.Pole(root, place, 0.005f, 0.003f, 4, darkBark);
      Crown(pine, place, Vec3{0.085f, 0.024f, 0.07f} * chance(0.85f, 1.2f), chance, chance(0, 1));
    }
  }
  for (int i = 0; i < 2; ++i) {
    Part& cherry = model.Add(Numbered("Cherry", i), "blossoms");
    // All five boughs leave from this one fork, 72 degrees apart with 15 either way, so at least
    // 42 lie between neighbours.
    Vec3 fork{chance(-0.02f, 0.02f), 0.13f, 0.01f};
    Trunk(cherry, {Vec3{}, Lerp({}, fork, 0.5f) + Right * 0.01f, fork}, 0.017f, 0.012f, 8,
          Color{0.34f, 0.23f, 0.22f, 1});
    for (int part = 0; part < 5; ++part) {
      Vec3 place =
          fork + Quat::Yaw(72 * static_cast<float>(part) + chance(-15, 15)) * Forward * chance(0.06f, 0.1f) +
          Up * chance(0.05f, 0.1f);
      cherry.Pole(fork, place, 0.007f, 0.003f, 5, Color{0.34f, 0.23f, 0.22f, 1});
      Crown(cherry, place, Vec3{0.07f, 0.05f, 0.07f} * chance(0.85f, 1.2f), chance, chance(0, 1));
    }
  }
}

void Firs(Draft& model) {
  Chance chance(41);
  for (int i = 0; i < 3; ++i) {
    Part& fir = model.Add(Numbered("Fir", i), "trees");
    constexpr int tiers = 5, sides = 9;
    float high = chance(0.36f, 0.5f);
    // The trunk ends at 0.42 of the height, inside the lowest tier, which reaches from 0.27 to
    // 0.57; above that there are only leaves.
    Trunk(fir, {Vec3{}, Up * (high * 0.42f)}, 0.013f, 0.009f, 6, darkBark);
    for (int tier = 0; tier < tiers; ++tier) {
      // Tiers start 0.14 of the height apart but rise by 0.3, so each covers the point of the one
      // below. The width falls from 0.105 to 0.0336 at the fifth.
      float low = high * (0.27f + 0.14f * static_cast<float>(tier)),
            wide = 0.105f * (1 - 0.17f * static_cast<float>(tier)), luck = chance(0, 1);
      // Three rings: the underside, drawn in; the hem, whose corners go in and out by turns; and
      // the point. The tier is added to the angle, in radians, so that corners do not stand above
      // each other.
      fir.Tube(3, sides, [&](int ring, int side) {
        float angle = -2 * Pi * Share(side, sides) + static_cast<float>(tier),
              out = (ring == 0   ? 0.25f
                     : ring == 1 ? (side % 2 ? 0.42f : 0.52f)
                                 : 0.04f) *
                    wide;
        // Its underside lies within its twigs.
        float up = ring == 0 ? 0.05f : ring == 1 ? (side % 2 ? 0.042f : 0.026f) : high * 0.3f;
        // Leaves are drawn on all of it: what is plain on one side and snow on the other has holes between.
        Vec2 drawn{side % 2 ? 0.5f : -0.5f, 0.3f * static_cast<float>(ring - 1)};
        return Part::Knot{Loose({std::sin(angle) * out, low + up, std::cos(angle) * out}, 0.2f),
                          Spray(drawn, ring == 2 ? 0.9f : 0, luck)};
      });
      // Twigs hang over its edge, and fray it.
      const int twigs = 10 - tier;
      for (int i = 0; i < twigs; ++i) {
        // Out already has the length of the tier's width, and so has aside, being its cross
        // product with Up; the shares below are therefore shares of that width. This i hides the
        // one that counts the firs.
        Vec3 out = Quat::Yaw(360 * Share(i, twigs) + chance(-9, 9)) * Forward * wide, aside = Cross(Up, out);
        Vec3 root = out * 0.45f + Up * (low + high * 0.13f),
             tip = out * chance(1.15f, 1.35f) + Up * (low - high * chance(0.025f, 0.06f));
        // A square from -1 to 1 becomes a drooping leaf: y runs from root to tip, x to either
        // side. The order of the corners has to suit the two triangles below.
        std::vector<Part::Knot> corners;
        for (Vec2 edge : {Vec2{-1, -1}, {-1, 1}, {1, 1}, {1, -1}})
          corners.push_back({Loose(Lerp(root, tip, 0.5f + 0.5f * edge.y) + aside * (0.55f * edge.x), 0.3f),
                             Spray(edge, edge.y < 0 ? 0 : 0.85f, luck)});
        fir.Skin(corners, {0, 1, 2, 0, 2, 3});
      }
    }
  }
}

// Ribbed, and round at its end. It bends in the plane of its line and of what is up.
void Cactus(Part& part, const std::vector<Vec3>& line, Vec3 plane, float wide, float luck) {
  // The line needs two points at least, or it has no direction. The plane must be a unit vector
  // square to the line, as both callers give it, or the ribs are drawn out of shape.
  constexpr int sides = 16, dome = 4;
  auto last = static_cast<int>(line.size()) - 1;
  part.Tube(last + 1 + dome, sides, [&](int ring, int side) {
    const int knot = std::min(ring, last);
    // Zero along the line, then a quarter turn in four rings over the end. The cosine narrows the
    // ring while the sine pushes it on: halfway, a stem of 0.019 is 0.0134 wide and 0.0134 past
    // its last knot, and at the end it closes.
    const float round = Pi / 2 * Share(ring - knot, dome), angle = -2 * Pi * Share(side, sides);
    const Vec3 way = (line[static_cast<size_t>(std::min(knot + 1, last))] -
                      line[static_cast<size_t>(std::max(knot - 1, 0))])
                         .Normalized(),
               middle = line[static_cast<size_t>(knot)] + way * (wide * std::sin(round)),
               out = plane * std::sin(angle) + Cross(plane, way) * std::cos(angle);
    const bool isRib = side % 2 == 0;
    return Part::Knot{Loose(middle + out * (wide * std::cos(round) * (isRib ? 1 : 0.8f)), 0),
                      Leaf(isRib ? 0.8f : 0.15f, luck, 0.5f)};
  });
}

void Desert(Draft& model) {
  Chance chance(53);
  for (int i = 0; i < 3; ++i) {
    Part& cactus = model.Add(Numbered("Cactus", i), "trees");
    const float high = chance(0.2f, 0.32f), luck = chance(0, 1);
    Cactus(cactus, {Up * -RootDepth, Up * (high * 0.3f), Up * (high * 0.7f), Up * high}, Right, 0.019f, luck);
    // One, two or three arms by variant. The first knot of each lies on the axis of the stem and
    // the second 0.026 out, beyond the stem's 0.019, so that no joint shows.
    for (int side = 0; side < 1 + i; ++side) {
      Vec3 out = Quat::Yaw(170 * static_cast<float>(side) + chance(-30, 30)) * Forward,
           elbow = Up * (high * chance(0.3f, 0.5f));
      // An arm ends at most 0.018 above 0.86 of the stem's height, which is 0.19 for the lowest
      // stem of 0.2, so it stays below the top.
      float top = high * chance(0.2f, 0.36f);
      Cactus(cactus,
             {elbow, elbow + out * 0.026f, elbow + out * 0.04f + Up * 0.005f,
              elbow + out * 0.046f + Up * 0.018f, elbow + out * 0.048f + Up * (0.018f + top)},
             Cross(Up, out), 0.0125f, luck);
    }
    // Dry, and without a leaf.
    Part& dry = model.Add(Numbered("DryTree", i), "trees");
    const Color bleached{0.72f, 0.60f, 0.48f, 1};
    Vec3 fork{chance(-0.03f, 0.03f), 0.14f, 0};
    Trunk(dry, {Vec3{}, Lerp({}, fork, 0.5f) + Forward * 0.012f, fork}, 0.017f, 0.011f, 6, bleached);
    for (int branch = 0; branch < 4; ++branch) {
      Vec3 end =
          fork +
          Quat::Yaw(90 * static_cast<float>(branch) + chance(-30, 30)) * Forward * chance(0.05f, 0.1f) +
          Up * chance(0.05f, 0.12f);
      dry.Pole(fork, end, 0.008f, 0.004f, 5, bleached);
      // A twig leaves at 0.7 of the branch and ends 0.05 above its tip, so that the branch seems
      // to fork.
      dry.Pole(Lerp(fork, end, 0.7f), end + Vec3{chance(-0.04f, 0.04f), 0.05f, chance(-0.04f, 0.04f)}, 0.004f,
               0.001f, 4, bleached);
    }
  }
}

void Plants(Draft& model) {
  AddShade(model.Add("Shade", "shade-on-landing"), 0.06f, 0.7f, {0.13f, 0});
  Undergrowth(model);
  Brambles(model);
  Palms(model);
  Trees(model);
  Pines(model);
  Firs(model);
  Desert(model);
}

const PropList props{{"ashore/plants", Plants}};

}  // namespace
