// What an old people has left on the islands. Each fits into a circle of 200 thousandths, and is seen from
// all sides.

#include "tools/shipwright/chest.h"
#include "tools/shipwright/flesh.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stonework.h"

namespace {

using namespace Stonework;

// Builds ten props of old stone, nine ruins and a treasury, each in a function that seeds its own
// Chance. They pile up tiers, discs and blocks in a stone part, and put what needs another
// material, such as eyes, water or gold, into a second one. Whatever leans is built upright in a
// loose Part and then joined by a Pose; where two materials lean together, both must get the same
// Pose. Finish comes last, when nothing more is added to the part. Block is placed by its foot and
// Box by its middle, which matters wherever the two meet.
const Color gold{0.95f, 0.70f, 0.22f}, jade{0.16f, 0.78f, 0.58f}, water{0.10f, 0.34f, 0.36f},
    bone{0.93f, 0.89f, 0.78f}, clay{0.72f, 0.36f, 0.22f};

// A level rectangle of stone with sloping sides; all in thousandths.
void Tier(Part& part, float low, float high, float width, float depth, Color color, float slope = 0.05f) {
  // The slope is what each side draws in per unit of height, so the width loses it twice: from -30
  // to 16 at 0.05, a width of 130 ends as 125.4. A slope of 0 gives upright sides.
  part.Loft({Oblong(Up * (low * 0.001f), width * 0.001f, depth * 0.001f),
             Oblong(Up * (high * 0.001f), (width - (high - low) * slope * 2) * 0.001f,
                    (depth - (high - low) * slope * 2) * 0.001f)},
            color);
}

// A lying disc that fits into the hand of a giant.
void Coin(Part& part, float low, float high, float radius, int sides, Color color) {
  // Low and high are both heights, not a height and a thickness, so a pile is made by starting
  // each disc where the last one ended.
  part.Loft(
      {Ring(Up * (low * 0.001f), radius * 0.001f, sides), Ring(Up * (high * 0.001f), radius * 0.001f, sides)},
      color);
}

// Steps that lead up to nothing any more.
void Steps(Draft& model) {
  Part& part = Add(model);
  Chance chance(3);
  constexpr int tiers = 4;
  constexpr float rise = 27;
  // Each tier is a body of 20 under a slab of 7 that juts out a little. The lowest body begins at
  // -30 instead of 0, to stand in uneven ground.
  for (int i = 0; i < tiers; ++i) {
    float low = rise * static_cast<float>(i), wide = 150 - 31 * static_cast<float>(i);
    Tier(part, i ? low : -30, low + rise - 7, wide, wide, i % 2 ? worn : rough);
    Tier(part, low + rise - 7, low + rise, wide + 5, wide + 5, hewn, 0);
  }
  constexpr int steps = 9;
  // The tops rise by 108 / 9 = 12, and each step lies 7.6 further in than the last. The ninth ends
  // at 108 with its front at 31.2, right at the edge of the uppermost slab, which is 62 wide. All
  // of them reach down to -10, so there is no hollow beneath.
  for (int i = 0; i < steps; ++i) {
    float top = rise * tiers * Share(i + 1, steps), out = 92 - 7.6f * static_cast<float>(i);
    Block(part, chance, {0, -10, out - 12}, {38, top + 10, 24}, i % 2 ? hewn : worn);
  }
  for (float side : Hide::Sides) {
    part.Loft({{Milli(side * 19, -10, 96), Milli(side * 28, -10, 96), Milli(side * 28, 10, 96),
                Milli(side * 19, 10, 96)},
               {Milli(side * 19, 80, 24), Milli(side * 28, 80, 24), Milli(side * 28, 115, 24),
                Milli(side * 19, 115, 24)}},
              worn);
    Block(part, chance, {side * 20, rise * tiers, -12}, {9, 30, 9}, hewn);
    Block(part, chance, {side * 20, rise * tiers, 12}, {9, side > 0 ? 30.0f : 12.0f, 9}, hewn);
  }
  // It lies 1 lower than the tops of the three posts of 30, so that they still touch it when it is
  // tilted. The fourth post is only 12 high and carries nothing.
  Block(part, chance, {8, rise * tiers + 29, -2}, {44, 8, 40}, rough, Quat::AxisAngle(Forward, -4));
  Rubble(part, chance, 88, 96, 5);
  Overgrow(
      model, chance,
      {{{62, 54, -24}, 90, 44}, {{-30, 54, -62}, 180, 46}, {{-46, 81, 20}, -90, 66}, {{40, 81, 47}, 0, 30}});
  Finish(part);
}

// They carried a roof.
void Pillars(Draft& model) {
  Part& part = Add(model);
  Chance chance(8);
  Coin(part, -30, 8, 92, 10, rough);
  Coin(part, 8, 18, 82, 10, hewn);
  // The first two must stay equal and above 149: they are the ones that count as whole below, and
  // the beam is laid across them at 150.
  constexpr float heights[] = {150, 150, 92, 34, 118};
  constexpr int count = std::size(heights);
  Vec3 places[count];
  for (int i = 0; i < count; ++i) {
    places[i] = Quat::Yaw(72 * static_cast<float>(i) + 18) * Forward * 62 + Up * 18;
    Column(part, chance, places[i], 11, heights[i], heights[i] > 149);
  }
  // The pillars stand 72 degrees apart on a circle of 62, so these two are about 73 apart, and the
  // beam, with 30 more, juts out 15 at each end. Its long side is x, while the yaw turns +z along
  // the way; hence the 90 degrees.
  Vec3 way = places[1] - places[0];
  Block(part, chance, Lerp(places[0], places[1], 0.5f) + Up * 150, {way.Length() + 30, 15, 24}, worn,
        Quat::Yaw(std::atan2(way.x, way.z) * RadToDeg + 90));
  // One lies across the floor, in pieces.
  for (int i = 0; i < 3; ++i) {
    // Pieces are 24 long but start 27 apart, which leaves the gaps. Their middle is at 28, since
    // the floor is at 18 and they are about 10 thick from the middle.
    Vec3 from = Milli(-38 + 27 * static_cast<float>(i), 28, -12 + 9 * static_cast<float>(i)),
         along = Milli(24, 0, 5);
    part.Pole(from, from + along, 0.0105f, 0.0102f, 8, i % 2 ? worn : hewn);
  }
  Overgrow(model, chance, {{{23, 150, 72}, 18, 84}, {{23, 104, -71}, 162, 74}, {{-72, 118, -26}, -110, 60}});
  Finish(part);
}

// Nobody remembers its name.
void Idol(Draft& model) {
  Part& part = Add(model);
  Part& eyes = model.Add("Eyes", "lantern");
  Chance chance(5);
  Tier(part, -30, 16, 130, 120, rough);
  Tier(part, 16, 24, 116, 106, worn, 0);
  // The head and its glowing eyes are of different materials, so they are built side by side and
  // joined by the same pose further down; otherwise the eyes would slip out of their sockets.
  Part head, shine;
  auto slab = [&](Vec3 foot, Vec3 size, Color color) { Block(head, chance, foot, size, color); };
  head.Loft({Oblong(Milli(0, 0, 0), 0.078f, 0.066f), Oblong(Milli(0, 34, 3), 0.088f, 0.078f),
             Oblong(Milli(0, 84, 1), 0.082f, 0.07f), Oblong(Milli(0, 108, -2), 0.068f, 0.058f)},
            worn);
  slab({0, 74, 32}, {84, 13, 20}, hewn);  // brows
  slab({0, 40, 38}, {19, 36, 20}, hewn);  // nose
  slab({0, 36, 42}, {29, 11, 20}, worn);  // and its wings
  slab({0, 13, 37}, {50, 19, 14}, hewn);  // lips
  slab({0, 20, 41}, {38, 4, 12}, hollow);
  for (float side : Hide::Sides) {
    slab({side * 24, 55, 36}, {23, 18, 6}, hollow);
    // The socket stands on 55 and is 18 high, so its middle is at 64; the eye is placed by its own
    // middle, at 63. Being smaller, it leaves a dark rim, and it reaches 2.5 out of the socket.
    shine.Box(Milli(side * 24, 63, 40), Milli(11, 9, 3), jade);
    slab({side * 47, 22, 0}, {12, 58, 26}, hewn);  // ears, with rings in them
    head.Pole(Milli(side * 50, 26, 0), Milli(side * 58, 26, 0), 0.014f, 0.012f, 8, worn);
  }
  // A crown of feathers.
  slab({0, 102, -2}, {88, 15, 74}, hewn);
  // Feathers shrink with the square of their distance from the middle, 38, 35.8, 29.2 and 18.2,
  // and each leans 5 degrees further out. For odd i below zero the remainder is -1, which still
  // counts as true, so both halves get the same stones.
  for (int i = -3; i <= 3; ++i) {
    auto at = static_cast<float>(i);
    Block(head, chance, {at * 11.5f, 113, -8}, {10, 38 - at * at * 2.2f, 12}, i % 2 ? worn : hewn,
          Quat::AxisAngle(Forward, -at * 5));
  }
  for (float up : {16.0f, 44.0f, 72.0f}) slab({0, up, -38}, {58, 14, 8}, up > 40 && up < 60 ? hewn : rough);
  // The foot is at 21, while the base ends at 24: leaning lifts one edge, and the 3 below the
  // surface help to hide that.
  const Pose leaning{Milli(0, 21, -4), Quat::FromEuler({-5, 0, 3})};
  part.Join(head, leaning);
  eyes.Join(shine, leaning);
  Rubble(part, chance, 76, 90, 5);
  Overgrow(model, chance,
           {{{-49, 128, 12}, -90, 76},
            {{14, 128, -44}, 180, 84},
            {{34, 126, 40}, 0, 34},
            {{48, 128, -22}, 90, 60}});
  Finish(part);
}

// Somebody still brings gifts.
void Altar(Draft& model) {
  Part& part = Add(model);
  Part& gifts = model.Add("Gifts", "hull");
  Chance chance(21);
  Tier(part, -30, 9, 168, 130, rough);
  Tier(part, 9, 19, 138, 102, hewn, 0.3f);
  for (float side : Hide::Sides) Block(part, chance, {side * 33, 18, 0}, {20, 26, 38}, worn);
  // Darkness between the two supports. It ends at 42, a little below the table at 43, while the
  // supports reach 44 and so run into it.
  Block(part, chance, {0, 18, 0}, {46, 24, 26}, hollow);
  Block(part, chance, {0, 43, 0}, {100, 10, 52}, hewn);
  for (float side : Hide::Sides)
    for (float end : Hide::Sides) {
      // Only the post at the right and the back is broken. It is 30 high instead of 74, and its
      // top rises by 2 instead of 12, so that it looks snapped and not pointed.
      bool isWhole = side < 0 || end > 0;
      float height = isWhole ? 74 : 30;
      // The foot is scaled here already, but the height is not, so only the height is multiplied
      // below.
      Vec3 foot = Milli(side * 70, 6, end * 50);
      part.Loft({Oblong(foot, 0.018f, 0.018f), Oblong(foot + Up * (height * 0.001f), 0.013f, 0.013f),
                 Oblong(foot + Up * (height * 0.001f + (isWhole ? 0.012f : 0.002f)), 0.001f, 0.001f)},
                worn);
    }
  gifts.Loft(
      {Ring(Milli(0, 54, 0), 0.007f, 9), Ring(Milli(0, 60, 0), 0.017f, 9), Ring(Milli(0, 63, 0), 0.018f, 9)},
      gold);
  Hide::Boss(gifts, Ring(Milli(0, 63, 0), 0.015f, 7), Milli(0, 7, 0), Color{0.80f, 0.20f, 0.16f});
  for (Vec3 jar : {Vec3{-34, 54, 8}, Vec3{-25, 54, -9}, Vec3{54, 19, 31}}) {
    // The jar is a copy, scaled once for all its rings. The third stands at 19, on the step and
    // not on the table.
    jar = jar * 0.001f;
    gifts.Loft({Ring(jar, 0.004f, 7), Ring(jar + Up * 0.006f, 0.0075f, 7), Ring(jar + Up * 0.013f, 0.004f, 7),
                Ring(jar + Up * 0.016f, 0.005f, 7)},
               clay);
  }
  // Unlike the jars, the skulls stay in thousandths, and every use scales them for itself.
  for (Vec3 skull : {Vec3{30, 54, 6}, Vec3{39, 54, -6}}) {
    Ball(gifts, (skull + Up * 6) * 0.001f, 0.0065f, bone);
    gifts.Box((skull + Vec3{0, 2, 3}) * 0.001f, Milli(7, 4, 6), bone);
    for (float side : Hide::Sides)
      gifts.Box((skull + Vec3{side * 2.5f, 6, 6}) * 0.001f, Milli(2.6f, 2.6f, 1.4f), {0.16f, 0.12f, 0.10f});
  }
  Finish(gifts);
  Overgrow(model, chance, {{{42, 53, 27}, 0, 34}, {{-30, 53, -27}, 180, 34}, {{-79, 66, 50}, -90, 50}});
  Finish(part);
}

// A house that has lost its roof, and one of its walls to a cannon.
void Walls(Draft& model) {
  Part& part = Add(model);
  Chance chance(34);
  Tier(part, -30, 7, 172, 136, rough);
  constexpr float high = 19, thick = 15;
  // Courses of blocks along a wall, whose top falls from one end to the other.
  auto wall = [&](Vec3 from, Vec3 to, float start, float end, float gapFrom, float gapTo, float gapLow,
                  float gapHigh) {
    // The stretch of the gap is measured along the wall from its first end, and the heights of the
    // gap from the foot of the lowest course.
    Vec3 way = to - from;
    float length = way.Length(), yaw = std::atan2(way.x, way.z) * RadToDeg;
    for (int course = 0; course < 7; ++course) {
      float low = high * static_cast<float>(course);
      // Odd courses start at -13, so that their first block is cut to 13.4 and the joints do not
      // meet. Blocks are 26.4 long in steps of 27, and none begins within the last 4, where only a
      // sliver would fit.
      for (float at = course % 2 ? -13 : 0; at < length - 4; at += 27) {
        float left = std::max(at, 0.0f), right = std::min(at + 26.4f, length), middle = (left + right) / 2;
        // A block stays if 0.6 of its height is below the falling top. At the low end of the back
        // wall, where the top is about 80, the course from 57 stays, for it is tested at 68.4, and
        // the one from 76 goes.
        if (low + high * 0.6f > Lerp(start, end, middle / length)) continue;
        if (middle > gapFrom && middle < gapTo && low >= gapLow && low < gapHigh) continue;
        Block(part, chance, from + way * (middle / length) + Up * (low + 6),
              {thick, high - 0.5f, right - left},
              chance(0, 1) < 0.4f   ? hewn
              : chance(0, 1) < 0.5f ? worn
                                    : rough,
              Quat::Yaw(yaw));
      }
    }
  };
  // The gap takes the courses that begin at 19, 38 and 57, and leaves the lowest as a sill. The
  // other two walls pass 200 twice: no middle lies between equal bounds, so they have no gap.
  wall({-74, 0, -52}, {74, 0, -52}, 140, 78, 52, 92, high, high * 4);
  wall({-74, 0, -44}, {-74, 0, 58}, 140, 40, 200, 200, 0, 0);
  wall({74, 0, -44}, {74, 0, 30}, 62, 18, 200, 200, 0, 0);
  // The lintel lies over the gap, whose middle is 72 from the corner at -74, which is -2. At 6 +
  // 76 = 82 it is level with the first course above the gap, and with 52 it is wider than the 40
  // it spans.
  Block(part, chance, {-2, 6 + high * 4, -52}, {52, 11, 19}, worn);
  for (Vec3 fallen : {Vec3{30, 4, 30}, Vec3{48, 4, 52}, Vec3{6, 4, 50}, Vec3{22, 4, 8}})
    Block(part, chance, fallen, {25, 15, 15}, worn,
          Quat::FromEuler({chance(-12, 12), chance(0, 180), chance(-9, 9)}));
  Overgrow(model, chance,
           {{{-44, 126, -61}, 180, 96},
            {{-52, 124, -44}, 0, 60},
            {{-83, 96, 6}, -90, 78},
            {{83, 56, -20}, 90, 44}});
  Finish(part);
}

void Well(Draft& model) {
  Part& part = Add(model);
  Part& deep = model.Add("Water", "hull");
  Chance chance(13);
  Coin(part, -30, 6, 88, 12, rough);
  Coin(part, 6, 13, 76, 12, worn);
  constexpr int stones = 11;
  // Eleven stones of 27 just close a ring of 46. With another number of them, the width must
  // change too, or they gape or overlap.
  for (int i = 0; i < stones; ++i) {
    float yaw = 360 * Share(i, stones);
    Block(part, chance, Quat::Yaw(yaw) * Forward * 46 + Up * 11, {27, i % 3 ? 30.0f : 26.0f, 15},
          i % 2 ? hewn : worn, Quat::Yaw(yaw));
  }
  // The water reaches 42 out, beneath the stones, whose inner faces are at 38.5, so that its edge
  // is hidden. Its level of 26 lies well below their tops at 37 and 41.
  deep.Face(Ring(Milli(0, 26, 0), 0.042f, 12), Up, water);
  // Serpents' heads on two posts still carry the beam.
  for (float side : Hide::Sides) {
    Block(part, chance, {side * 64, 8, 0}, {17, 92, 17}, hewn);
    Block(part, chance, {side * 66, 98, 3}, {21, 18, 30}, worn);
    Block(part, chance, {side * 66, 98, 18}, {15, 8, 16}, hewn);
  }
  const Color timber{0.40f, 0.27f, 0.16f}, hemp{0.78f, 0.66f, 0.44f};
  // The beam runs through both posts and comes out 1.5 beyond each, as their outer faces are at
  // 72.5.
  deep.Pole(Milli(-74, 93, 0), Milli(74, 93, 0), 0.0045f, 0.0045f, 6, timber);
  deep.Rope(Milli(0, 91, 0), Milli(0, 55, 0), 0.0011f, hemp);
  deep.Loft({Ring(Milli(0, 38, 0), 0.008f, 8), Ring(Milli(0, 53, 0), 0.0105f, 8)}, timber);
  Overgrow(model, chance, {{{-64, 100, 10}, 0, 62}, {{66, 96, -10}, 180, 54}, {{30, 38, 46}, 30, 26}});
  Finish(part);
}

// One of its posts has given way.
void Gate(Draft& model) {
  Part& part = Add(model);
  Chance chance(55);
  Tier(part, -30, 8, 176, 84, rough);
  // Five stones reach 142 here, each 1 narrower than the one below; on the other side, two reach
  // only 61. The slant of the lintel follows from these two heights.
  for (int i = 0; i < 5; ++i)
    Block(part, chance, {-56, 7 + 27 * static_cast<float>(i), 0}, {32 - static_cast<float>(i), 27, 34},
          i % 2 ? worn : hewn);
  for (int i = 0; i < 2; ++i)
    Block(part, chance, {56, 7 + 27 * static_cast<float>(i), 0}, {32, 27, 34}, i % 2 ? hewn : worn);
  // The lintel leans from the one to what is left of the other.
  Part lintel;
  Block(lintel, chance, {0, 0, 0}, {152, 22, 30}, hewn);
  for (int i = -3; i <= 3; ++i)
    for (float side : Hide::Sides)
      lintel.Box(Milli(static_cast<float>(i) * 19, 11, side * 15), Milli(11, 11, 2.4f),
                 i % 2 ? hollow : worn);
  // Half of its 152 at 27 degrees is about 68 across and 34 up or down. So one end lies near 134,
  // at the head of the tall post, and the other near 66, just above the stump. If a post changes
  // its height, this pose has to follow.
  part.Join(lintel, {Milli(6, 100, 0), Quat::AxisAngle(Forward, -27)});
  Block(part, chance, {-56, 141, 0}, {42, 13, 40}, worn);
  Part disc;
  Coin(disc, 0, 9, 27, 12, hewn);
  Coin(disc, 9, 12, 19, 12, worn);
  Coin(disc, 12, 14, 8, 8, hewn);
  part.Join(disc, {Milli(14, 9, 26), Quat::FromEuler({62, 20, 0})});
  Rubble(part, chance, 58, 80, 4);
  Overgrow(model, chance, {{{-64, 146, 21}, 0, 104}, {{-46, 146, -21}, 180, 90}, {{62, 60, 19}, 0, 46}});
  Finish(part);
}

// It knew the day on which this people would end.
void SunStone(Draft& model) {
  Part& part = Add(model);
  Part& sun = model.Add("Sun", "hull");
  Chance chance(89);
  Tier(part, -30, 12, 148, 92, rough);
  Tier(part, 12, 24, 118, 64, hewn, 0.2f);
  Part disc;
  Coin(disc, -10, 10, 66, 16, worn);
  for (float side : Hide::Sides) {
    // One face is made lying, looking up, and used for both sides of the disc: for the second it
    // is turned over by 180 degrees. Its layers end at 14, 16 and 18, each smaller than the last.
    Part face;
    Coin(face, 0, 14, 56, 16, hewn);
    Coin(face, 14, 16, 46, 16, worn);
    Coin(face, 16, 18, 26, 12, hewn);
    for (int i = 0; i < 12; ++i) {
      // Every third mark of the inner ring is light, which makes the four quarters. The outer ring
      // lies at 61, on the rim left free between the face of 56 and the disc of 66.
      Vec3 out = Quat::Yaw(30 * static_cast<float>(i)) * Forward;
      face.Box((out * 36 + Up * 16) * 0.001f, Milli(7, 4, 12), i % 3 ? hollow : hewn,
               30 * static_cast<float>(i));
      face.Box((out * 61 + Up * 10) * 0.001f, Milli(9, 4, 7), i % 2 ? hollow : hewn,
               30 * static_cast<float>(i));
    }
    Pose there{{}, Quat::AxisAngle(Forward, side > 0 ? 0 : 180)};
    disc.Join(face, there);
    Part middle;
    Coin(middle, 18, 21, 13, 10, gold);
    // The gold belongs to another part, so it repeats the pose that the disc gets below, and the
    // two must be changed together. The face is turned over first and stood upright after that.
    sun.Join(middle, Pose{Milli(0, 86, 0), Quat::FromEuler({90, 0, 4})} * there);
  }
  part.Join(disc, {Milli(0, 86, 0), Quat::FromEuler({90, 0, 4})});
  // The disc reaches down to 86 - 66 = 20, into the base that ends at 24, and these two blocks
  // seem to hold it.
  for (float side : Hide::Sides)
    Block(part, chance, {side * 44, 22, 0}, {26, side > 0 ? 34.0f : 26.0f, 44}, worn);
  Rubble(part, chance, 66, 86, 6);
  Overgrow(model, chance, {{{-26, 142, 13}, 0, 50}, {{38, 136, -14}, 180, 74}, {{50, 54, 23}, 0, 32}});
  Finish(part);
}

// A serpent of stone that swims through the ground.
void Serpent(Draft& model) {
  Part& part = Add(model);
  Part& eyes = model.Add("Eyes", "lantern");
  Chance chance(144);
  Limb body{.back = Up};
  constexpr int ribs = 13;
  for (int i = 0; i < ribs; ++i) {
    // The body goes round 300 degrees, from 150 to -150, and leaves 60 open between tail and neck.
    float along = Share(i, ribs - 1), turn = -300 * along + 150;
    // Two and a half waves swing 34 about a height of 4, so the body dips under the ground between
    // its humps. The shift of -0.5 starts the tail at about -12, where it is buried, and ends at
    // 20, already above the ground for the neck.
    Vec3 place =
        Quat::Yaw(turn) * Forward * 0.066f + Up * (0.004f + 0.034f * std::sin(along * 5 * Pi - 0.5f));
    body.ribs.push_back({place, Lerp(0.006f, 0.016f, along)});
  }
  // A copy of the last rib on the ring: both ribs of the neck, and later the head, are measured
  // from it, and not from whichever rib was added last.
  Vec3 neck = body.ribs.back().place;
  body.ribs.push_back({neck + Milli(-4, 52, -8), 0.0155f});
  body.ribs.push_back({neck + Milli(-6, 84, 6), 0.014f});
  // Zero is the ridge of the back, where the horns below stand, so what lies within 0.2 of 0.5 is
  // the belly.
  body.Build(part, 30, 7, [](float, float around) { return std::fabs(around - 0.5f) < 0.2f ? rough : worn; });
  // Seventeen horns, from 0.06 to 0.94. Each starts 2 beneath the skin, so that no gap shows, and
  // rises by 0.7 of the body's thickness at that place, so they grow towards the neck.
  for (float along = 0.06f; along < 0.97f; along += 0.055f)
    Hide::Horn(part,
               {body.Surface(along, 0) - Up * 0.002f,
                body.Surface(along, 0) + (body.Surface(along, 0) - body.Middle(along)) * 0.7f},
               0.007f, hewn, hewn);
  Part head, shine;
  head.Loft({Oblong(Milli(0, 0, -16), 0.028f, 0.012f), Oblong(Milli(0, 16, -14), 0.03f, 0.018f)}, worn);
  Block(head, chance, {0, 8, 8}, {34, 15, 48}, hewn);
  Block(head, chance, {0, 20, 2}, {26, 9, 28}, worn);
  Block(head, chance, {0, -7, 6}, {28, 8, 40}, worn, Quat::AxisAngle(Right, 13));
  for (float side : Hide::Sides) {
    for (float ahead : {28.0f, 20.0f, 11.0f})
      Hide::Horn(head, {Milli(side * 13, 9, ahead), Milli(side * 13, ahead > 25 ? -3 : 2, ahead + 1)}, 0.003f,
                 hewn, hewn);
    shine.Box(Milli(side * 16.5f, 17, 12), Milli(3, 6, 8), jade);
    for (int i = 0; i < 4; ++i)
      Hide::Horn(head,
                 {Milli(side * 10, 6 + 5 * static_cast<float>(i), -10),
                  Milli(side * (34 - 5 * static_cast<float>(i)), 2 + 14 * static_cast<float>(i), -26)},
                 0.0075f, worn, hewn);
  }
  // The head sits at the height of the last rib and 6 ahead of it. Both parts take this one pose,
  // for the eyes have to stay in the head.
  const Pose there{neck + Milli(-6, 84, 12), Quat::FromEuler({8, 0, 0})};
  part.Join(head, there);
  eyes.Join(shine, there);
  Finish(part);
}

// Behind the gate, into the hill. Whoever opens it sees why he came.
void Treasury(Draft& model) {
  Part &part = Add(model), &hoard = model.Add("Hoard", "loot");
  Chance chance(233);
  // The floor is placed by its middle at -12 and is 24 thick, so its surface is at 0, where the
  // heaps and chests stand.
  part.Box(Milli(0, -12, -110), Milli(250, 24, 240), worn);
  for (float side : Hide::Sides)
    for (int i = 0; i < 5; ++i)
      Block(part, chance, {side * 116, -20, -22 - 44 * static_cast<float>(i)}, {26, 196, 43.5f},
            i % 2 ? rough : worn);
  for (int i = 0; i < 5; ++i)
    Block(part, chance, {-92 + 46 * static_cast<float>(i), -20, -226}, {45.5f, 196, 26},
          i % 2 ? worn : rough);
  // The roof begins at 172 and the walls end at 176, so they run into each other and let no light
  // between. Only the foremost slab is hewn, as it is the one seen from outside.
  for (int i = 0; i < 5; ++i)
    Block(part, chance, {0, 172, -18 - 47 * static_cast<float>(i)}, {268, 26, 46.5f}, i ? rough : hewn);

  auto heap = [&](Vec3 foot, float radius, float height) {
    std::vector<std::vector<Vec3>> rings;
    // The profile of a heap, from foot to top: x is the share of the radius, y that of the height.
    for (Vec2 cut : {Vec2{1, 0}, Vec2{0.78f, 0.3f}, Vec2{0.5f, 0.68f}, Vec2{0.2f, 0.94f}}) {
      rings.push_back(
          Ring((foot + Up * (height * cut.y)) * 0.001f, radius * cut.x * 0.001f, 11, chance(0, 0.5f)));
      // Points are moved before the rings are joined into bands, so neighbouring bands share the
      // same uneven edge and no crack opens.
      for (Vec3& point : rings.back()) point += Milli(chance(-3, 3), chance(-2.5f, 2.5f), chance(-3, 3));
    }
    for (size_t i = 0; i + 1 < rings.size(); ++i)
      hoard.Loft({rings[i], rings[i + 1]}, Darker(gold, chance(0.6f, 0.7f)), i + 2 == rings.size());
    // Some have rolled off.
    const int coins = static_cast<int>(radius * radius / 10);
    for (int i = 0; i < coins; ++i) {
      // The root spreads the coins evenly over the area, and the turns of 137.5 degrees keep them
      // out of rows. About a fifth come to lie beyond the radius, on the floor. Halfway out, low
      // is 0.33, so on the heap of 74 a coin lies at about 51.
      const float out = 1.12f * std::sqrt(Share(i, coins)), low = std::pow(out, 1.6f);
      const Vec3 aside = Quat::Yaw(static_cast<float>(i) * 137.5f + chance(-7, 7)) * Forward,
                 place = foot + aside * (radius * out) + Up * std::max(height * (1 - low) + 1.5f, 0.5f),
                 facing = out < 1 ? Up + aside * (1.6f * low / std::max(out, 0.1f) * height / radius) : Up;
      Part coin;
      coin.Pole({}, Up * 0.0014f, 0.0052f, 0.005f, 9, Darker({1, 0.80f, 0.34f}, chance(0.84f, 1.12f)));
      // On the heap a coin follows the slope and may tilt by 30 degrees more; on the floor it lies
      // almost flat.
      const float tilt = out < 1 ? 30 : 3;
      hoard.Join(coin, {place * 0.001f, Quat::FromTo(Up, facing) *
                                            Quat::FromEuler({chance(-tilt, tilt), 0, chance(-tilt, tilt)})});
    }
  };
  heap({8, 0, -150}, 72, 74);
  heap({-68, 0, -92}, 36, 34);
  heap({66, 0, -74}, 32, 27);
  const Color ruby{0.86f, 0.10f, 0.16f}, sapphire{0.14f, 0.36f, 0.86f};
  for (Vec3 gem :
       {Vec3{-16, 48, -104}, Vec3{34, 38, -110}, Vec3{-62, 30, -74}, Vec3{58, 26, -60}, Vec3{10, 66, -126}})
    hoard.Loft({Ring(gem * 0.001f, 0.001f, 6), Ring((gem + Up * 6) * 0.001f, 0.0068f, 6),
                Ring((gem + Up * 9) * 0.001f, 0.0045f, 6)},
               gem.x < 0    ? ruby
               : gem.x < 20 ? jade
                            : sapphire);
  // Two chests that are too full to be closed.
  for (float side : Hide::Sides) {
    // The side turns both chests towards the middle, and sets the left one at -30 and the right
    // one at -46, so that they do not stand in a line. The coins are given the same place, or they
    // would lie beside their chest.
    Pose place{Milli(side * 58, 0, -38 - 8 * side), Quat::Yaw(-side * 28)};
    Chest::Add(hoard, place, 100);
    Part coins;
    Chest::AddGold(coins);
    hoard.Join(coins, place);
  }
  Finish(hoard);
  Finish(part);
}

const PropList props{{"ashore/ruins/steps", Steps},     {"ashore/ruins/pillars", Pillars},
                     {"ashore/ruins/idol", Idol},       {"ashore/ruins/altar", Altar},
                     {"ashore/ruins/walls", Walls},     {"ashore/ruins/well", Well},
                     {"ashore/ruins/gate", Gate},       {"ashore/ruins/sun-stone", SunStone},
                     {"ashore/ruins/serpent", Serpent}, {"ashore/treasury", Treasury}};

}  // namespace
