// An island that keeps a birthday every day, and doesn't know whose. One sees each of these over the bushes.

#include <cmath>

#include "tools/shipwright/carving.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/island_paint.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stonework.h"

namespace {

using namespace IslandPaint;
using Stonework::Finish;

// Builds seven party props for one island from boxes, poles, lofts and limbs. Each builder adds
// its Part to the Draft by name, fills it and calls Finish() at the end. Pieces that need a
// treatment of their own, such as flames, panes or stonework, are gathered in a separate Part,
// treated there and only then joined. Bunting() and Balloon() add to a Part they are given, and
// the table at the end ties a path to every builder. These colours are picked with % 5, so that
// number has to follow the length of the list.
const Color sweets[] = {red, brass, mint, rose, blue};

// Little flags on a line that hangs through.
void Bunting(Part& part, Vec3 from, Vec3 to, float slack, int flags) {
  // The factor 4 makes the sag exactly `slack` in the middle, where along * (1 - along) is 0.25. A
  // negative slack bows the line upward: Welcome() passes -0.04, which lifts the middle from 0.7
  // to 0.74.
  auto at = [&](float along) { return Lerp(from, to, along) - Up * (slack * 4 * along * (1 - along)); };
  for (int i = 0; i < flags; ++i) {
    Vec3 left = at(Share(i, flags)), right = at(Share(i + 1, flags));
    part.Rope(left, right, 0.003f, hemp);
    Vec3 edge = (right - left) * 0.12f, tip = (left + right) * 0.5f - Up * 0.075f,
         face = Cross(right - left, Up).Normalized();
    // The triangle goes in twice, facing either way, so that a flag shows from both sides.
    for (Vec3 side : {face, -face}) part.Face({left + edge, right - edge, tip}, side, sweets[i % 5]);
  }
}

// ---- the way in. The name on the board is still missing.

void Balloon(Part& part, Vec3 foot, Vec3 place, float size, Color color) {
  constexpr int rings = 16, sides = 18;
  Limb skin{.back = Forward};
  // Each cut is a height from the middle and a radius, both in units of `size`. The lowest, at
  // -1.25, dips below the top of the knot at -1.22, so no gap opens between skin and knot.
  for (Vec2 cut : {Vec2{-1.25f, 0.12f}, Vec2{-0.85f, 0.5f}, Vec2{-0.2f, 0.95f}, Vec2{0.3f, 0.95f},
                   Vec2{0.75f, 0.62f}, Vec2{0.98f, 0.02f}})
    skin.ribs.push_back({place + Up * (cut.x * size), cut.y * size});
  // 16 spans need 17 rings; with the last one Share() reaches 1, the end of the limb.
  part.Tube(rings + 1, sides, [&](int ring, int side) {
    return Part::Knot{{skin.Surface(Share(ring, rings), Share(side, sides))}, color};
  });
  part.Loft(
      {Ring(place - Up * (size * 1.4f), size * 0.14f, 6), Ring(place - Up * (size * 1.22f), size * 0.05f, 6)},
      Darker(color, 0.8f));
  // The string begins inside the knot, which spans 1.22 to 1.4 sizes below the middle.
  part.Rope(place - Up * (size * 1.38f), foot, 0.003f, hemp);
}

void Welcome(Draft& model) {
  Part& part = model.Add("Arch", "masonry");
  part.isSeenClose = true;
  for (float side : {1.0f, -1.0f}) {
    for (int i = 0; i < 7; ++i) {
      float low = 0.1f * static_cast<float>(i);
      // Bands of 0.1 in turn red and linen. Only the lowest starts deeper, at -0.1, so that the
      // post is sunk into the ground.
      part.Pole({side * 0.34f, low - (i ? 0 : 0.1f), 0}, {side * 0.34f, low + 0.1f, 0}, 0.032f, 0.032f, 18,
                i % 2 ? linen : red);
    }
    Knob(part, {side * 0.34f, 0.73f, 0}, {0.05f, 0.05f, 0.05f}, brass, 8);
  }
  part.Box({0, 0.6f, 0}, {0.62f, 0.17f, 0.03f}, linen);
  // Wider and higher than the linen board but 0.006 further back in front, so that only a blue rim
  // shows around it.
  part.Box({0, 0.6f, -0.002f}, {0.66f, 0.21f, 0.022f}, blue);
  // A word, a gap, and somebody's brush.
  for (int i = 0; i < 6; ++i)
    part.Box({0.25f - 0.042f * static_cast<float>(i), 0.6f, 0.018f},
             {i % 2 ? 0.012f : 0.026f, i % 3 ? 0.09f : 0.07f, 0.004f}, red);
  for (float x : {-0.05f, -0.12f, -0.19f, -0.26f})
    part.Box({x, 0.555f, 0.018f}, {0.045f, 0.008f, 0.004f}, iron);
  Bunting(part, {-0.34f, 0.7f, 0.02f}, {0.34f, 0.7f, 0.02f}, -0.04f, 9);
  Chance chance(5);
  for (float side : {1.0f, -1.0f})
    for (int i = 0; i < 4; ++i) {
      float turn = static_cast<float>(i) * 1.7f;
      // The heights go 0.98, 1.08, 1.18 and 0.98 again; the turn of 1.7 radians a step sets the
      // fourth apart from the first. The second post starts two colours later, so balloons with
      // the same number differ in colour.
      Balloon(part, {side * 0.34f, 0.7f, 0},
              {side * 0.36f + std::sin(turn) * 0.1f, 0.98f + 0.1f * static_cast<float>(i % 3),
               std::cos(turn) * 0.09f},
              chance(0.075f, 0.095f), sweets[(i + (side > 0 ? 0 : 2)) % 5]);
    }
  Finish(part);
}

// ---- a temple, since somebody has iced it

void Cake(Draft& model) {
  // The flames have their own Part because Kindle() works on a whole Part, and the dough must not
  // be kindled with them.
  Part &part = model.Add("Cake", "walls"), flames;
  const Color dough{0.80f, 0.60f, 0.38f}, icing{0.98f, 0.93f, 0.90f};
  constexpr Vec2 tiers[] = {{0.5f, 0.24f}, {0.36f, 0.22f}, {0.22f, 0.2f}};
  Chance chance(30);
  // Height at which the current tier stands: 0, then 0.24, then 0.46.
  float foot = 0;
  for (int tier = 0; tier < 3; ++tier) {
    auto [wide, high] = tiers[tier];
    constexpr int sides = 14;
    // Only the lowest tier reaches below its foot, by 0.1, to stand firm on uneven ground.
    part.Loft(
        {Ring(Up * (foot - (tier ? 0 : 0.1f)), wide, sides), Ring(Up * (foot + high), wide * 0.98f, sides)},
        dough);
    part.Loft({Ring(Up * (foot + high * 0.44f), wide * 1.01f, sides),
               Ring(Up * (foot + high * 0.54f), wide * 1.01f, sides)},
              tier % 2 ? mint : rose, false);
    part.Loft({Ring(Up * (foot + high - 0.03f), wide * 1.05f, sides),
               Ring(Up * (foot + high + 0.015f), wide * 1.03f, sides),
               Ring(Up * (foot + high + 0.03f), wide * 0.94f, sides)},
              icing);
    // It has run down its sides.
    int drops = 13 - 2 * tier;
    // 13, 11 and 9 drops, thinner on each higher tier. Each starts at the upper edge and hangs
    // down by a length drawn by chance.
    for (int i = 0; i < drops; ++i) {
      Vec3 out = Quat::Yaw(360 * Share(i, drops)) * Forward * wide;
      float runs = chance(0.05f, 0.12f), thick = 0.044f - 0.006f * static_cast<float>(tier);
      part.Pole(out + Up * (foot + high), out + Up * (foot + high - runs), thick, 0.022f, 4, icing);
    }
    // 8 candles, then 6, then a single one for the top.
    int candles = tier == 2 ? 1 : 8 - 2 * tier;
    for (int i = 0; i < candles; ++i) {
      // At 0.86 of the radius a candle stands on the ledge that the next tier leaves free: 0.43
      // against 0.36 below, 0.31 against 0.22 above. The factor 0 puts the last candle in the
      // middle.
      Vec3 place = Quat::Yaw(360 * Share(i, candles) + 22) * Forward * (tier == 2 ? 0 : wide * 0.86f) +
                   Up * (foot + high + 0.02f);
      float tall = tier == 2 ? 0.2f : 0.11f, thick = tier == 2 ? 0.03f : 0.017f;
      part.Pole(place, place + Up * tall, thick, thick * 0.9f, 5, sweets[(i + tier) % 5]);
      flames.Loft({Ring(place + Up * tall, thick * 0.4f, 5),
                   Ring(place + Up * (tall + thick * 1.2f), thick * 0.8f, 5),
                   Ring(place + Up * (tall + thick * 3.4f), thick * 0.1f, 5)},
                  lamp);
    }
    foot += high;
  }
  // One piece has been cut out: behind it the old stones show.
  part.Box({0, 0.1f, 0.46f}, {0.17f, 0.2f, 0.1f}, shade);
  // Its front lies at 0.525 and that of the stones at 0.51, so the dark hole stays visible with a
  // rim of stone at its sides and above.
  part.Box({0, 0.085f, 0.5f}, {0.12f, 0.17f, 0.05f}, hollow);
  flames.Kindle();
  part.Join(flames);
  Finish(part);
}

// ---- a present. Nobody may open it before it is known whose it is.

void Present(Draft& model) {
  Part& part = model.Add("Present", "walls");
  constexpr float half = 0.3f, high = 0.5f;
  // Reaches from -0.08 up to 0.5, so the bottom is sunk while the top stays at `high`.
  part.Box({0, high / 2 - 0.04f, 0}, {half * 2, high + 0.08f, half * 2}, mint, 0);
  part.Box({0, high + 0.02f, 0}, {half * 2.12f, 0.11f, half * 2.12f}, Darker(mint, 1.12f));
  for (float yaw : {0.0f, 90.0f}) {
    // One box through the whole present makes the ribbon on two opposite walls; the quarter turn
    // gives the other two. It is 1% deeper than the paper and so stands out by 0.003 on either
    // side.
    part.Box({0, high / 2, 0}, {0.1f, high + 0.01f, half * 2.02f}, red, yaw);
    part.Box({0, high + 0.025f, 0}, {0.1f, 0.115f, half * 2.15f}, red, yaw);
  }
  // The ribbon has golden hems, and the paper dots, so that it is paper from near by, too.
  for (float yaw : {0.0f, 90.0f})
    for (float side : {-0.046f, 0.046f})
      part.Box(Quat::Yaw(yaw) * Vec3{side, 0, 0} + Up * (high / 2), {0.006f, high, half * 2.025f}, brass,
               yaw);
  constexpr float apart = 0.042f;
  for (int wall = 0; wall < 4; ++wall) {
    Quat turn = Quat::Yaw(90 * static_cast<float>(wall));
    for (int row = 0; row < 11; ++row)
      for (int i = -6; i <= 6; ++i) {
        float x = (static_cast<float>(i) + (row % 2 ? 0.5f : 0)) * apart;
        // Keeps the dots off the ribbon: its half width of 0.05 and the largest dot's 0.011 stay
        // under 0.065.
        if (std::abs(x) < 0.065f || std::abs(x) > half - 0.02f) continue;
        // Lifted 0.002 off the wall, so that dot and paper do not fight for the same plane.
        Vec3 place = turn * Vec3{x, 0.01f + apart * static_cast<float>(row), half + 0.002f};
        std::vector<Vec3> dot;
        // Ring() lies flat, so its z is used as height to stand the dot upright. Where row + i
        // divides by 3 the dot is larger and of brass; a negative remainder counts like a positive
        // one, as only zero matters.
        for (Vec3 corner : Ring({}, (row + i) % 3 ? 0.007f : 0.011f, 16))
          dot.push_back(place + turn * Vec3{corner.x, corner.z, 0});
        part.Face(dot, turn * Forward, (row + i) % 3 ? linen : brass);
      }
  }
  // The bow: two loops and two ends.
  const Vec3 knot{0, high + 0.12f, 0};
  for (float side : {1.0f, -1.0f}) {
    // The loop leaves the knot and comes back to it. The factor `side` mirrors it to make the
    // second.
    Limb loop{{{knot, 0.03f, 0.05f},
               {knot + Vec3{side * 0.12f, 0.15f, 0}, 0.018f, 0.085f},
               {knot + Vec3{side * 0.28f, 0.2f, 0}, 0.018f, 0.095f},
               {knot + Vec3{side * 0.3f, 0.08f, 0}, 0.018f, 0.09f},
               {knot + Vec3{side * 0.14f, 0.0f, 0}, 0.018f, 0.06f},
               {knot, 0.02f, 0.04f}},
              Forward};
    loop.Build(part, 10, 6, side > 0 ? red : Darker(red, 0.92f));
    // The end has to clear the lid, whose front is at 0.318 and whose top is at 0.575: at z 0.33
    // it is still 0.56 high, and only then does it drop.
    Limb end{{{knot, 0.012f, 0.05f},
              {knot + Vec3{side * 0.1f, -0.02f, 0.16f}, 0.012f, 0.05f},
              {knot + Vec3{side * 0.15f, -0.06f, 0.33f}, 0.01f, 0.055f},
              {knot + Vec3{side * 0.17f, -0.28f, 0.36f}, 0.01f, 0.05f}},
             Right};
    end.Build(part, 6, 5, Darker(red, 1.08f));
  }
  // Covers the place where loops and ends all start.
  Knob(part, knot + Up * 0.015f, {0.065f, 0.06f, 0.065f}, red, 8);
  // The card: to, and then nothing.
  part.Box({0.2f, 0.36f, half + 0.012f}, {0.13f, 0.085f, 0.008f}, linen);
  part.Box({0.17f, 0.375f, half + 0.018f}, {0.04f, 0.008f, 0.004f}, iron);
  // Its upper end is at z 0.32, just in front of the lid, so that the string does not vanish
  // inside it.
  part.Rope({0.14f, 0.4f, half + 0.012f}, {0.04f, 0.48f, half + 0.02f}, 0.003f, hemp);
  Finish(part);
}

// ---- the town hall. It wears the hat, so that nobody else has to.

void PartyHall(Draft& model) {
  Part &part = model.Add("Hall", "walls"), panes;
  constexpr int sides = 12;
  for (int i = 0; i < 4; ++i) {
    float yaw = 45 + 90 * static_cast<float>(i);
    // The wall narrows from 0.24 to 0.21, which makes about 0.222 at this height. The panes
    // therefore sit half in the wall and half out.
    panes.Box(Quat::Yaw(yaw) * Forward * 0.222f + Up * 0.34f, {0.05f, 0.09f, 0.02f}, lamp, yaw);
  }
  panes.Kindle();
  part.Join(panes);
  // Laid by itself, since LayStones() takes the whole Part and the plastered wall is to stay
  // smooth.
  Part foot;
  foot.Loft({Ring(Up * -0.2f, 0.28f, sides), Ring(Up * 0.05f, 0.26f, sides)}, shade);
  foot.LayStones();
  part.Join(foot);
  part.Loft({Ring(Up * 0.05f, 0.24f, sides), Ring(Up * 0.52f, 0.21f, sides)}, linen);
  part.Box({0, 0.14f, 0.235f}, {0.1f, 0.2f, 0.04f}, red);
  part.Box({0.03f, 0.14f, 0.258f}, {0.012f, 0.012f, 0.012f}, brass);
  part.Loft({Ring(Up * 0.51f, 0.29f, sides), Ring(Up * 0.54f, 0.29f, sides)}, brass);
  // A pointed hat in stripes, a little aslant, with a ball on top.
  constexpr int rings = 7;
  // The square of `along` bends the hat: halfway up it has moved 0.0225 aside, at the tip 0.09.
  // The radius ends at 0.012 rather than zero, and the ball hides that end.
  auto cut = [](int ring) {
    float along = Share(ring, rings);
    return Ring({0.09f * along * along, 0.54f + 0.62f * along, 0}, 0.25f * (1 - along) + 0.012f, sides);
  };
  // Neighbouring stripes use the same cut, so they meet without a gap.
  for (int i = 0; i < rings; ++i) part.Loft({cut(i), cut(i + 1)}, i % 2 ? linen : sweets[i / 2 % 5], false);
  Knob(part, {0.095f, 1.19f, 0}, {0.06f, 0.06f, 0.06f}, rose, 9);
  // No pole stands at 0 degrees, where the door is.
  for (float yaw : {60.0f, 180.0f, 300.0f}) {
    Vec3 out = Quat::Yaw(yaw) * Forward;
    part.Pole(out * 0.62f - Up * 0.1f, out * 0.62f + Up * 0.3f, 0.012f, 0.01f, 5, red);
    Bunting(part, out * 0.28f + Up * 0.5f, out * 0.62f + Up * 0.29f, 0.05f, 5);
  }
  Finish(part);
}

// ---- a table that is never cleared

void PartyTable(Draft& model) {
  Part& part = model.Add("Table", "hull");
  constexpr float length = 0.6f, high = 0.029f;
  part.Box({0, high, 0}, {length, 0.004f, 0.1f}, linen);
  // The cloth's hem hangs just outside the edge at 0.05 and stops at 0.004, short of the ground.
  for (float side : {1.0f, -1.0f})
    part.Box({0, high - 0.013f, side * 0.0505f}, {length, 0.024f, 0.001f}, rose);
  for (float x : {-0.27f, 0.0f, 0.27f}) part.Box({x, high / 2, 0}, {0.012f, high, 0.07f}, oak);
  for (int i = 0; i < 7; ++i) {
    float x = -0.255f + 0.085f * static_cast<float>(i);
    for (float side : {1.0f, -1.0f}) {
      part.Pole({x, -0.005f, side * 0.085f}, {x, 0.014f, side * 0.085f}, 0.012f, 0.013f, 6,
                i % 2 ? red : oak);
      // Each pair of plates is turned 20 degrees further than the last, so that the table looks
      // used.
      part.Box({x, high + 0.003f, side * 0.032f}, {0.02f, 0.003f, 0.02f}, brass, 20 * static_cast<float>(i));
    }
    // Hats, cakes and bottles take turns.
    Vec3 place{x, high, 0};
    // Of the seven places three get a hat, two a cake and two a bottle.
    if (i % 3 == 0) part.Pole(place, place + Up * 0.032f, 0.012f, 0.001f, 7, sweets[i % 5]);
    if (i % 3 == 1) part.Pole(place, place + Up * 0.014f, 0.016f, 0.015f, 8, sweets[i % 5]);
    if (i % 3 == 2) part.Pole(place, place + Up * 0.026f, 0.006f, 0.0025f, 6, moss);
  }
  Finish(part);
}

// ---- a horn for one song

void Horn(Draft& model) {
  Part& part = model.Add("Horn", "hull");
  // Its stage is of boards.
  Part stage;
  stage.Loft({Ring(Up * -0.1f, 0.42f, 12), Ring(Up * 0.05f, 0.4f, 12)}, oak);
  stage.LayStones({0.19f, 0.05f});
  part.Join(stage);
  std::vector<Corner> floor;
  // A floor of its own, 0.001 above the stage. The second pair gives the position on the pattern,
  // which repeats every 0.3 along z and every 0.05 along x, so the boards run along z.
  for (Vec3 place : Ring(Up * 0.051f, 0.37f, 12)) floor.push_back({place, {place.z / 0.3f, place.x / 0.05f}});
  part.Face(floor, Up, bleached);
  Limb tube{{{{0.02f, 0.14f, 0.3f}, 0.012f},
             {{-0.02f, 0.15f, 0.12f}, 0.02f},
             {{-0.1f, 0.14f, -0.1f}, 0.028f},
             {{0.02f, 0.2f, -0.24f}, 0.036f},
             {{0.14f, 0.38f, -0.16f}, 0.046f},
             {{0.07f, 0.6f, -0.04f}, 0.06f},
             {{0, 0.76f, 0.02f}, 0.09f}},
            Up};
  tube.Build(part, 16, 9, brass);
  // Its bell opens toward whoever comes.
  const Quat lean = Quat::FromEuler({48, 0, 0});
  // A ring of the bell: made upright around the origin, moved `along` its axis, then leaned and
  // set on the end of the tube. The 14 corners must match the loop over the sides below.
  auto ring = [&](float along, float radius) {
    std::vector<Vec3> points = Ring({}, radius, 14);
    for (Vec3& point : points) point = Vec3{0, 0.73f, 0.01f} + lean * (point + Up * along);
    return points;
  };
  part.Loft({ring(0, 0.085f), ring(0.12f, 0.13f), ring(0.22f, 0.21f), ring(0.28f, 0.32f)}, brass, false);
  // The lining, from the mouth inward and slightly narrower than the brass around it. As it widens
  // toward the mouth, all its faces can be given the bell's axis as the side they look to.
  std::vector<std::vector<Vec3>> inner{ring(0.28f, 0.315f), ring(0.22f, 0.2f), ring(0.1f, 0.12f)};
  for (size_t i = 0; i + 1 < inner.size(); ++i)
    for (size_t side = 0; side < 14; ++side) {
      size_t next = (side + 1) % 14;
      part.Face({inner[i][side], inner[i][next], inner[i + 1][next], inner[i + 1][side]}, lean * Up,
                Darker(red, i ? 0.6f : 0.95f));
    }
  // Closes the throat with darkness, 0.1 deep in the bell.
  part.Face(inner.back(), lean * Up, hollow);
  for (float x : {-0.12f, 0.16f})
    part.Pole({x, 0.04f, -0.1f}, {x * 0.6f, 0.62f, 0}, 0.016f, 0.012f, 5, tarred);
  // A stand with the notes; the last line is empty.
  part.Pole({0.24f, 0.05f, 0.24f}, {0.24f, 0.13f, 0.24f}, 0.005f, 0.005f, 4, iron);
  part.Box({0.24f, 0.145f, 0.235f}, {0.075f, 0.055f, 0.005f}, linen);
  for (float up : {0.132f, 0.145f, 0.158f}) part.Box({0.24f, up, 0.239f}, {0.06f, 0.003f, 0.003f}, iron);
  Finish(part);
}

// ---- what is needed for candles that are too large to be blown out

void Bellows(Draft& model) {
  // Both references stay in use to the end, so adding the legs must not move the first Part.
  Part &part = model.Add("Bellows", "hull"), &legs = model.Add("Legs", "carved");
  for (float side : {1.0f, -1.0f}) {
    AddTimber(legs, {side * 0.24f, -0.05f, 0.16f}, {side * 0.1f, 0.5f, 0}, 0.034f, oak);
    AddTimber(legs, {side * 0.24f, -0.05f, -0.16f}, {side * 0.1f, 0.5f, 0}, 0.034f, oak);
    AddTimber(legs, {side * 0.2f, 0.12f, 0.13f}, {side * 0.2f, 0.12f, -0.13f}, 0.024f, tarred);
  }
  // Two boards shaped like a pear, folds between them, and a nozzle.
  constexpr Vec2 pear[] = {{-0.44f, 0.06f}, {-0.36f, 0.2f}, {-0.16f, 0.28f},
                           {0.06f, 0.24f},  {0.28f, 0.12f}, {0.4f, 0.05f}};
  const Pose frame{{0, 0.72f, 0}, Quat::AxisAngle(Forward, 17)};
  Part bag;
  // A layer of the bag, with the pear run along one edge and back along the other. The height
  // shrinks from `up` at x = -0.44 to nothing at 0.4, so all layers meet at the nozzle and gape at
  // the handles.
  auto outline = [&](float up, float grow) {
    std::vector<Vec3> points;
    for (Vec2 at : pear) points.push_back({at.x, up * (0.4f - at.x) / 0.84f, at.y * grow});
    // The index is signed, for an unsigned one would never fall below zero and end the loop.
    for (int i = std::size(pear) - 1; i >= 0; --i)
      points.push_back({pear[i].x, up * (0.4f - pear[i].x) / 0.84f, -pear[i].y * grow});
    return points;
  };
  constexpr int folds = 6;
  for (int i = 0; i < folds; ++i) {
    float low = Lerp(-0.24f, 0.24f, Share(i, folds)), high = Lerp(-0.24f, 0.24f, Share(i + 1, folds));
    // Wide and narrow edges alternate between 0.98 and 0.8, and each fold begins with the width at
    // which the last one ended.
    bag.Loft({outline(low, i % 2 ? 0.98f : 0.8f), outline(high, i % 2 ? 0.8f : 0.98f)},
             i % 2 ? Darker(red, 0.7f) : red, false);
  }
  for (float side : {1.0f, -1.0f}) bag.Loft({outline(side * 0.24f, 1.06f), outline(side * 0.3f, 1.06f)}, oak);
  bag.Pole({0.38f, 0, 0}, {0.66f, 0, 0}, 0.06f, 0.028f, 8, brass);
  bag.Pole({-0.4f, 0.28f, 0}, {-0.62f, 0.37f, 0}, 0.02f, 0.016f, 5, oak);
  bag.Pole({-0.4f, -0.28f, 0}, {-0.56f, -0.35f, 0}, 0.02f, 0.016f, 5, oak);
  // The bag was made lying around the origin; the frame lifts it by 0.72 and tilts it by 17
  // degrees as a whole.
  part.Join(bag, frame);
  Hawser(part, {-0.66f, 0.9f, 0}, {-0.62f, 0.08f, 0.02f}, 0.008f, hemp);
  Finish(legs);
  Finish(part);
}

// The builders are hidden in this namespace, so a new one can be reached from elsewhere only when
// it is listed here.
const PropList props{{"islands/welcome", Welcome},        {"islands/cake", Cake},
                     {"islands/present", Present},        {"islands/party-hall", PartyHall},
                     {"islands/party-table", PartyTable}, {"islands/horn", Horn},
                     {"islands/bellows", Bellows}};

}  // namespace
