// Where people and beasts live ashore, in small: each fits into a circle of 200 thousandths.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/flesh.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stonework.h"
#include "tools/shipwright/stowage.h"

namespace {

using Stonework::Finish;

const Color timber{0.50f, 0.34f, 0.20f}, darkTimber{0.30f, 0.20f, 0.13f}, bamboo{0.78f, 0.64f, 0.36f},
    straw{0.84f, 0.68f, 0.34f}, hemp{0.78f, 0.66f, 0.44f}, canvas{0.93f, 0.87f, 0.73f};
const Color red{0.74f, 0.17f, 0.14f}, black{0.13f, 0.12f, 0.14f}, iron{0.20f, 0.20f, 0.23f},
    gold{0.95f, 0.72f, 0.26f}, bone{0.93f, 0.89f, 0.78f}, glass{0.20f, 0.44f, 0.30f},
    blanket{0.22f, 0.42f, 0.52f}, lamp{1.0f, 0.76f, 0.34f};

// Cloth between four corners that hangs through, in strips of two colours.
void Awning(Part& part, const Vec3 (&corners)[4], float slack, int strips, Color one, Color other) {
  constexpr int rows = 4;
  // Across runs from corner 0 to corner 1, down runs from that edge to the edge between corners 3
  // and 2, so the corners must go round the cloth in order. The product of the four factors peaks
  // at 1/16 in the middle, which makes slack the full sag there, and it is zero on the edges, so
  // the cloth stays tied to its corners.
  auto at = [&](float across, float down) {
    Vec3 place = Lerp(Lerp(corners[0], corners[1], across), Lerp(corners[3], corners[2], across), down);
    return place - Up * (slack * 16 * across * (1 - across) * down * (1 - down));
  };
  for (int strip = 0; strip < strips; ++strip)
    for (int row = 0; row < rows; ++row) {
      float left = Share(strip, strips), right = Share(strip + 1, strips), top = Share(row, rows),
            low = Share(row + 1, rows);
      std::vector<Vec3> face{at(left, top), at(right, top), at(right, low), at(left, low)};
      Color color = strip % 2 ? other : one;
      part.Face(face, Up, color);
      // The underside takes the same corners with the opposite direction and a darker shade.
      part.Face(face, -Up, Darker(color, 0.62f));
    }
}

// The foot is in thousandths and is scaled here, unlike the places given to AddSack and AddBottle,
// which arrive scaled. A foot passed through Milli would shrink twice.
void Barrel(Part& part, Vec3 foot, float size) {
  AddCask(part, foot * 0.001f, 0.0115f * size, 0.024f * size, timber, iron, 20);
}

// A black flag with a skull on it, on a crooked pole.
void SkullFlag(Part& part, Vec3 foot, float height) {
  // The small sideways offsets of 3 and 2 make the pole lean. It starts 0.02 below the foot, so no
  // gap opens at the ground.
  Vec3 root = foot * 0.001f, top = root + Milli(3, height, 2);
  part.Pole(root - Up * 0.02f, top, 0.0027f, 0.002f, 5, timber);
  Ball(part, top, 0.0036f, gold);
  // The flag is built around its own upper corner at the pole, so that cloth and skull can be hung
  // and turned as one piece at the end.
  Part flag;
  constexpr int strips = 5;
  // Cloth and skull share this curve. Along goes from 0 to 1 over a length of 0.062, which is why
  // the patches divide their x in thousandths by 62.
  auto wave = [](float along) { return 0.005f * std::sin(along * 5); };
  for (int i = 0; i < strips; ++i) {
    float from = Share(i, strips), to = Share(i + 1, strips);
    // Only the last strip narrows: its outer edge loses 0.007 above and below, going from 0.040 to
    // 0.026 high.
    float torn = i == strips - 1 ? 0.007f : 0;
    std::vector<Vec3> face{{from * 0.062f, 0, wave(from)},
                           {to * 0.062f, -torn, wave(to)},
                           {to * 0.062f, torn - 0.04f, wave(to)},
                           {from * 0.062f, -0.04f, wave(from)}};
    for (float side : Hide::Sides) flag.Face(face, Forward * side, black);
  }
  for (float side : Hide::Sides) {
    auto patch = [&](float x, float y, float wide, float high, Color color, float out) {
      flag.Box({x * 0.001f, y * 0.001f, wave(x / 62) + side * out * 0.001f}, Milli(wide, high, 0.8f), color);
    };
    patch(27, -16, 14, 11, bone, 1);
    patch(27, -23, 8, 5, bone, 1);
    // The eyes stand 1.6 out from the cloth and the bone only 1, so the black lies in front of the
    // bone on both sides.
    for (float eye : {23.5f, 30.5f}) patch(eye, -16, 3.6f, 4, black, 1.6f);
    patch(27, -30, 24, 2.6f, bone, 1);
  }
  part.Join(flag, {top - Up * 0.005f, Quat::Yaw(25)});
}

// A sail on two oars, and what whoever sleeps under it owns.
void RoversCamp(Draft& model) {
  Part& part = model.Add("Camp", "hull");
  // The lamp is kindled as a part of its own before it joins the camp, so Kindle touches nothing
  // but this box.
  Part lights;
  lights.Box(Milli(-44, 62, 31), Milli(8, 11, 8), lamp);
  lights.Kindle();
  part.Join(lights);
  Chance chance(9);
  // In the order Awning expects: the first two corners are the high edge on the oars, the last two
  // the edge near the ground. The loop over the oars relies on this too.
  const Vec3 corners[4] = {Milli(-62, 88, 34), Milli(58, 94, 30), Milli(66, 5, -66), Milli(-66, 5, -62)};
  // With an odd number of strips both outer ones are canvas.
  Awning(part, corners, 0.011f, 7, canvas, red);
  for (int i : {0, 1}) {
    Vec3 foot{corners[i].x * 1.08f, -0.01f, corners[i].z + 0.008f};
    // The oar runs from below the ground through the corner and on by 0.22 of that length. For the
    // first corner it rises from -10 through 88 to about 110, and the blade, centred at 0.3, sits
    // around 117 and covers the end.
    part.Pole(foot, corners[i] + (corners[i] - foot) * 0.22f, 0.0026f, 0.0026f, 5, timber);
    part.Box(corners[i] + (corners[i] - foot) * 0.3f, Milli(9, 24, 2.4f), timber);
    part.Rope(corners[i], {corners[i].x * 1.35f, 0, 0.074f}, 0.0009f, hemp);
  }
  part.Rope(Milli(-44, 86, 32), Milli(-44, 68, 31), 0.0008f, hemp);
  // The two plates lie 6.5 below and above the lamp's middle at 62, half the lamp's height of 11
  // plus half their own of 2, so they close it exactly.
  part.Box(Milli(-44, 55.5f, 31), Milli(9.5f, 2, 9.5f), iron);
  part.Box(Milli(-44, 68.5f, 31), Milli(9.5f, 2, 9.5f), iron);
  // A bed, sacks, a barrel, and a keg to sit on. What looks like a chest, one could open.
  part.Box(Milli(14, 4, -10), Milli(32, 8, 66), blanket, 8);
  part.Box(Milli(18, 9, -36), Milli(24, 7, 13), canvas, 8);
  AddSack(part, Milli(-40, 0, -22), 0.0135f, 0.027f, canvas, 20);
  AddSack(part, Milli(-30, 0, -2), 0.012f, 0.022f, Darker(canvas, 0.85f), -50);
  Barrel(part, {44, 0, 20}, 1.15f);
  Barrel(part, {60, 0, 2}, 0.9f);
  // Last night's bottles, and a sabre in a block of wood.
  part.Pole(Milli(-16, -5, 62), Milli(-16, 15, 62), 0.013f, 0.0115f, 8, timber);
  // The blade is 40 long around a middle of 33, so it reaches down to about 13, below the top of
  // the block at 15, and seems to stick in it.
  part.Box(Milli(-15, 33, 62), Milli(1.2f, 40, 4.6f), {0.74f, 0.78f, 0.83f}, 20);
  part.Box(Milli(-15, 52, 62), Milli(3, 2.4f, 13), gold, 20);
  part.Pole(Milli(-15, 53, 62), Milli(-15, 63, 62), 0.0018f, 0.002f, 5, darkTimber);
  for (Vec3 place : {Vec3{8, 0, 58}, Vec3{15, 0, 66}, Vec3{24, 0, 50}})
    AddBottle(part, place * 0.001f, 0.014f, glass);
  SkullFlag(part, {-78, 0, -22}, 168);
  Finish(part);
  model.ShadeGround();
}

// Palm leaves over a frame, so many in each row.
void Thatch(Part& part, Chance& chance, float low, float high, float wide, float narrow, int leaves,
            Color color) {
  for (int i = 0; i < leaves; ++i) {
    // Half a leaf is 190 degrees over the count, so a whole one is slightly wider than its share
    // of the circle and neighbours overlap. With 15 leaves, each spans about 25.3 degrees at a
    // spacing of 24.
    float yaw = 360 * Share(i, leaves), half = 190 / static_cast<float>(leaves),
          ragged = chance(-0.004f, 0.004f);
    auto at = [&](float turn, float out, float up) {
      return Quat::Yaw(yaw + turn) * Forward * out + Up * up;
    };
    Color shade = Darker(color, chance(0.82f, 1.06f));
    // The fifth point, in the middle of the lower edge, hangs further out and 0.006 to 0.014 lower
    // than its neighbours, which gives the row a ragged, pointed hem.
    std::vector<Vec3> leaf{at(-half, narrow, high), at(half, narrow, high), at(half, wide, low + 0.006f),
                           at(0, wide + 0.008f, low - 0.004f + ragged), at(-half, wide, low + 0.006f)};
    part.Face(leaf, at(0, 1, 1), shade);
    part.Face(leaf, at(0, -1, -1), Darker(shade, 0.6f));
  }
}

// A round hut on a floor of logs.
void PalmHut(Draft& model) {
  Part& part = model.Add("Hut", "hull");
  Part lights;
  lights.Box(Milli(0, 40, 54.5f), Milli(21, 39, 3), lamp);
  lights.Kindle();
  part.Join(lights);
  Chance chance(10);
  part.Loft({Ring(Milli(0, -30, 0), 0.08f, 10), Ring(Milli(0, 14, 0), 0.078f, 10)}, darkTimber);
  part.Loft({Ring(Milli(0, 14, 0), 0.083f, 10), Ring(Milli(0, 19, 0), 0.083f, 10)}, timber);
  constexpr int canes = 26;
  for (int i = 0; i < canes; ++i) {
    float yaw = 360 * Share(i, canes);
    // The canes stand about 13.8 degrees apart, so only the one at 0 is left out; the next, at
    // 13.8 and 346.2, stay. That gap is the doorway, and another number of canes would change its
    // width.
    if (yaw < 12 || yaw > 348) continue;
    Vec3 foot = Quat::Yaw(yaw) * Forward * 0.056f;
    // The canes start at 0.018, just under the top of the floor at 0.019, so no slit shows, and
    // lean inwards by two hundredths.
    part.Pole(foot + Up * 0.018f, foot * 0.98f + Up * 0.086f, 0.0072f, 0.0068f, 5,
              Darker(bamboo, chance(0.82f, 1.05f)));
  }
  for (float up : {0.034f, 0.07f})
    part.Loft({Ring(Up * up, 0.0645f, 13), Ring(Up * (up + 0.004f), 0.0645f, 13)}, hemp, false);
  // Each higher row begins below the upper edge of the one beneath it, 0.094 against 0.108 and
  // 0.124 against 0.138, and reaches further out than that edge, so the roof has no gaps.
  Thatch(part, chance, 0.068f, 0.108f, 0.096f, 0.056f, 15, straw);
  Thatch(part, chance, 0.094f, 0.138f, 0.068f, 0.028f, 11, Darker(straw, 1.06f));
  Thatch(part, chance, 0.124f, 0.168f, 0.038f, 0.003f, 8, straw);
  part.Pole(Milli(0, 158, 0), Milli(0, 184, 0), 0.0022f, 0.0012f, 5, timber);
  for (int step : {0, 1})
    part.Box(Milli(0, 4 + 7 * static_cast<float>(step), 92 - 9 * static_cast<float>(step)), Milli(26, 8, 10),
             timber);
  // Fish to dry, and a pot.
  for (float side : Hide::Sides)
    part.Pole(Milli(-62, -5, 62 + side * 16), Milli(-66, 46, 62 + side * 14), 0.002f, 0.0018f, 5, timber);
  part.Pole(Milli(-66, 44, 44), Milli(-66, 44, 80), 0.0016f, 0.0016f, 4, timber);
  for (float z : {52.0f, 59.0f, 66.0f, 73.0f}) {
    part.Box(Milli(-66, 34, z), Milli(2, 15, 4.6f), {0.66f, 0.72f, 0.74f});
    part.Box(Milli(-66, 25, z), Milli(1.4f, 4, 6.4f), {0.52f, 0.58f, 0.62f});
  }
  part.Loft({Ring(Milli(62, 0, 58), 0.006f, 8), Ring(Milli(62, 9, 58), 0.0125f, 8),
             Ring(Milli(62, 17, 58), 0.008f, 8), Ring(Milli(62, 20, 58), 0.0095f, 8)},
            {0.70f, 0.36f, 0.22f});
  Finish(part);
  model.ShadeGround();
}

void Egg(Part& part, Chance& chance, Vec3 foot) {
  // The factor 0.001 is already in size, so the profile below is written in thousandths. An egg
  // ends up between 14 and about 20 high.
  float size = 0.001f * chance(0.8f, 1.15f);
  const Girth shell[] = {{0, 4.5f * size, 0.7f},
                         {4 * size, 8 * size},
                         {8 * size, 8.4f * size},
                         {14 * size, 5.6f * size},
                         {17.5f * size, 0.5f * size}};
  AddRound(part, foot * 0.001f, shell, 10,
           Lerp(Color{0.95f, 0.55f, 0.34f}, Color{0.98f, 0.80f, 0.62f}, chance(0, 1)));
}

// A heap of rocks with a hole in it, under what is left of the largest meal.
void CrabsLair(Draft& model) {
  Part& rocks = Stonework::Add(model);
  Part& part = model.Add("Bones", "hull");
  Chance chance(11);
  using namespace Stonework;
  // Nine rocks at steps of 33 degrees run from 48 to 312, which leaves 96 degrees open around 0.
  // That is the hole, and the eggs lie before it.
  for (int i = 0; i < 9; ++i) {
    float yaw = 48 + 33 * static_cast<float>(i), size = chance(40, 54);
    Vec3 place = Quat::Yaw(yaw) * Forward * 52;
    Block(rocks, chance, place - Up * 12, {size, chance(50, 74), size * 0.8f}, i % 3 ? rough : worn,
          Quat::FromEuler({chance(-9, 9), yaw + chance(-20, 20), chance(-9, 9)}));
  }
  Block(rocks, chance, {0, 36, -12}, {86, 34, 78}, rough, Quat::FromEuler({-7, 20, 4}));
  // This block fills the middle of the ring, so one looks through the hole at the hollow finish.
  Block(rocks, chance, {0, -10, 4}, {70, 50, 60}, hollow);
  for (Vec3 egg : {Vec3{-17, 0, 50}, Vec3{-4, 0, 58}, Vec3{10, 0, 48}, Vec3{20, 0, 57}, Vec3{2, 5, 44}})
    Egg(part, chance, egg);
  // Ribs arch over it from both sides, and a jaw lies before it.
  for (int i = 0; i < 4; ++i) {
    // The two middle pairs rise to 143.5, the outer ones to 130.5.
    float z = -52 + 31 * static_cast<float>(i), high = 150 - 13 * std::fabs(static_cast<float>(i) - 1.5f);
    for (float side : Hide::Sides) {
      // One rib of the last pair is a stump. Both sides share high, so the other stays whole only
      // as long as the negative side comes first in Hide::Sides.
      if (i == 3 && side > 0) high = 62;
      // Each rib starts below the ground, bulges from 76 to 90 and bends in to 16 near the spine,
      // thinning on the way.
      Limb rib{{{Milli(side * 76, -12, z), 0.0062f},
                {Milli(side * 90, high * 0.42f, z + 4), 0.0056f},
                {Milli(side * 62, high * 0.86f, z + 7), 0.0044f},
                {Milli(side * 16, high, z + 9), 0.0016f}},
               Forward};
      rib.Build(part, 7, 5, Darker(bone, chance(0.86f, 1)));
    }
  }
  for (int i = 0; i < 7; ++i) {
    // The spine is arched: 152 high in the middle and 134 at both ends, since three steps squared
    // times 2 takes off 18.
    Vec3 place = Milli(0, 152 - 0.4f * std::pow(static_cast<float>(i) - 3, 2.0f) * 5,
                       -62 + 19 * static_cast<float>(i));
    part.Box(place, Milli(13, 9, 12), Darker(bone, 0.92f));
    part.Box(place + Up * 0.008f, Milli(3, 10, 7), bone);
  }
  for (Vec3 shell : {Vec3{-44, 0, 78}, Vec3{46, 0, 74}, Vec3{62, 0, 52}}) {
    Color color = shell.x < 0 ? Color{0.94f, 0.62f, 0.56f} : Color{0.96f, 0.86f, 0.70f};
    part.Join(
        [&] {
          Part spiral;
          // Four turns, each narrower than the last. One is 0.0065 long but the next begins after
          // 0.006, so they overlap slightly.
          for (int turn = 0; turn < 4; ++turn) {
            float wide = 0.0105f - 0.0026f * static_cast<float>(turn),
                  along = 0.006f * static_cast<float>(turn);
            spiral.Loft({Ring(Up * along, wide * 0.8f, 7), Ring(Up * (along + 0.003f), wide, 7),
                         Ring(Up * (along + 0.0065f), wide * 0.72f, 7)},
                        turn % 2 ? Darker(color, 0.86f) : color);
          }
          return spiral;
        }(),
        {(shell + Up * 7) * 0.001f, Quat::FromEuler({70, shell.z * 3, 0})});
  }
  Finish(part);
  Finish(rocks);
}

// ---- what lies around them

void Flag(Draft& model) {
  Part& part = model.Add("Flag", "hull");
  SkullFlag(part, {}, 172);
  Finish(part);
  model.ShadeGround();
}

void Stores(Draft& model) {
  Part& part = model.Add("Stores", "hull");
  Barrel(part, {-17, 0, 0}, 1.25f);
  Barrel(part, {14, 0, -6}, 1.1f);
  // The crate is built upright around its own origin, so that Join can turn its boards and battens
  // together.
  Part crate;
  crate.Box(Milli(0, 12, 0), Milli(28, 23, 22), timber);
  for (float x : {-12.5f, 12.5f}) {
    for (float z : {-10.0f, 10.0f}) crate.Box(Milli(x, 12, z), Milli(4, 24, 3.4f), darkTimber);
    crate.Box(Milli(x, 23, 0), Milli(4, 2.4f, 17), darkTimber);
  }
  for (float up : {2.0f, 22.0f})
    for (float z : {-10.0f, 10.0f}) crate.Box(Milli(0, up, z), Milli(22, 4, 3), Darker(timber, 0.8f));
  part.Join(crate, {Milli(2, 0, 27), Quat::Yaw(14)});
  AddSack(part, Milli(38, 0, 14), 0.0125f, 0.024f, hemp, 30);
  // The crate's top is at 23.5, 12 plus half of 23, and the bottle stands on it.
  AddBottle(part, Milli(2, 23.5f, 22), 0.0135f, glass);
  Finish(part);
  model.ShadeGround();
}

void Nest(Draft& model) {
  Part& part = model.Add("Nest", "hull");
  Chance chance(12);
  for (int i = 0; i < 9; ++i) {
    Vec3 out = Quat::Yaw(40 * static_cast<float>(i)) * Forward;
    // Each stick ends further out and 0.022 to the side of where it starts, so the ring looks
    // woven instead of rayed.
    part.Pole(out * 0.034f + Up * -0.004f,
              out * 0.046f + Quat::Yaw(90) * out * 0.022f + Up * chance(0.006f, 0.022f), 0.0042f, 0.0026f, 5,
              i % 3 ? Darker(bone, chance(0.8f, 1)) : darkTimber);
  }
  // Even eggs lie 21 from the middle and odd ones 9, all sunk by 2 thousandths.
  for (int i = 0; i < 6; ++i)
    Egg(part, chance, Quat::Yaw(60 * static_cast<float>(i)) * Forward * (i % 2 ? 9.0f : 21.0f) - Up * 2);
  Finish(part);
  model.ShadeGround();
}

// The bow of a ship that came too near.
void StrandedBow(Draft& model) {
  Part& part = model.Add("Wreck", "hull");
  Chance chance(14);
  // The hull as a surface: side is -1 or 1 at the planks and 0 on the middle line, along goes from
  // 0 at the broken end to 1 at the stem, up from 0 at the bottom to 1 at the rail. The width
  // shrinks to 0 at the stem, where both sides meet. Along must not pass 1, or the root gets a
  // negative number; up may, and the ribs use that.
  auto at = [](float side, float along, float up) {
    float wide = 78 * std::sqrt(1 - along * along) * std::sqrt(0.1f + 0.9f * up);
    return Milli(side * wide, -14 + 92 * up + 26 * along * along, -70 + 190 * along + 16 * up * along);
  };
  constexpr int strakes = 5, frames = 6;
  for (float side : Hide::Sides) {
    for (int strake = 0; strake < strakes; ++strake)
      for (int frame = 0; frame < frames; ++frame) {
        // Planks are missing more often the higher they are: 0.04 in the lowest strake on both
        // sides, but 0.40 in the highest on the positive side and 0.22 on the other.
        if (chance(0, 1) < 0.04f + 0.09f * static_cast<float>(strake) * (side > 0 ? 1.0f : 0.5f)) continue;
        // Taking 0.015 off the upper edge leaves a thin seam between strakes.
        float low = Share(strake, strakes), high = Share(strake + 1, strakes) - 0.015f;
        float from = Share(frame, frames) * 0.97f, to = Share(frame + 1, frames) * 0.97f;
        std::vector<Vec3> plank{at(side, from, low), at(side, to, low), at(side, to, high),
                                at(side, from, high)};
        Color color = Darker(strake == 3 ? Color{0.24f, 0.42f, 0.44f} : timber, chance(0.75f, 1.05f));
        part.Face(plank, Right * side, color);
        part.Face(plank, Right * -side, Darker(color, 0.6f));
      }
    for (int frame = 0; frame < frames; ++frame) {
      // Ribs end anywhere from 0.75 to 1.35 of the hull's height, so some stand out above the
      // planks. Two poles each let them follow the curve, and 0.95 of the width keeps them inside.
      float along = Share(frame, frames) * 0.97f, top = chance(0.75f, 1.35f);
      for (float up : {0.0f, 0.5f})
        part.Pole(at(side * 0.95f, along, up * top), at(side * 0.95f, along, (up + 0.5f) * top), 0.004f,
                  0.0036f, 5, darkTimber);
    }
  }
  part.Pole(at(0, 1, 0), at(0, 1, 1.2f), 0.0065f, 0.005f, 6, darkTimber);
  part.Pole(at(0, 0.95f, 1), at(0, 1, 1.2f) + Milli(0, 34, 84), 0.005f, 0.003f, 6, timber);
  Finish(part);
  model.ShadeGround();
}

// Nothing in this file calls the builders directly, and the list cannot be named from outside, so
// a builder takes part only through its pair here, which PropList receives when it is constructed.
const PropList props{{"ashore/rovers-camp", RoversCamp}, {"ashore/palm-hut", PalmHut},
                     {"ashore/crabs-lair", CrabsLair},   {"ashore/skull-flag", Flag},
                     {"ashore/stores", Stores},          {"ashore/nest", Nest},
                     {"ashore/wreck", StrandedBow}};

}  // namespace
