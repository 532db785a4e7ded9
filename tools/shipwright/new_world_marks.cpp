// What the harbours of the New World are known by.

#include <algorithm>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

// Builds four landmarks out of poles, boxes, lofts and faces: a broken bridge, a palace under a
// crown, a standing pencil and a map on a frame. Each landmark has a function that takes a Draft,
// adds a single named part and fills it; the helpers draw into the part they are handed and keep
// nothing between calls. Joined houses, and the pencil's lit tip, are built by themselves first
// and then merged into that part. The table at the end ties a name to each of the four functions.
const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, stone{0.66f, 0.63f, 0.58f},
    darkStone{0.43f, 0.42f, 0.41f}, paleStone{0.86f, 0.80f, 0.68f}, white{0.96f, 0.94f, 0.88f},
    hemp{0.76f, 0.66f, 0.46f}, gold{1.0f, 0.78f, 0.28f}, bronze{0.56f, 0.36f, 0.18f},
    vermilion{0.76f, 0.16f, 0.10f}, ink{0.20f, 0.24f, 0.34f};

// ---- a bridge that was to lead home. The money lasted for three arches and a half.

constexpr int Slices = 10;  // of an arch
// Along z the piers stand at -0.8, 0.1, 1.0, 1.9 and 2.8, and the finished arches end at -0.8 +
// 3.5 * 0.9 = 2.35.
constexpr float BridgeStart = -0.8f, Span = 0.9f, Deck = 0.64f, BridgeWidth = 0.36f;

// Height of an arch's lower side, with `along` from 0 to 1 across one span. It is half an ellipse:
// 0.08 at the piers and 0.48 in the middle, which leaves 0.16 of stone up to the deck.
float Underside(float along) {
  float way = along * 2 - 1;
  // A sum such as along + 1.0f / Slices may come out a hair above 1; without the max, the root of
  // a negative number would give NaN.
  return 0.08f + 0.4f * std::sqrt(std::max(1 - way * way, 0.0f));
}

void Arches(Part& part) {
  Chance chance(11);
  auto cut = [&](int slice, float along) {
    float z = BridgeStart + Span * Share(slice, Slices), low = Underside(along), x = BridgeWidth / 2;
    return std::vector<Vec3>{{-x, low, z}, {x, low, z}, {x, Deck, z}, {-x, Deck, z}};
  };
  // Multiplied before it is divided: 10 * 7 / 2 is 35 slices, three arches and five slices of the
  // fourth. With 7 / 2 worked out first there would be 30, and no half arch.
  for (int i = 0; i < Slices * 7 / 2; ++i) {
    // `along` starts anew with each arch while z runs on to the middle of the slice, for the
    // parapet. Slice 12 has along 0.2 and z = -0.8 + 0.9 * 25 / 20 = 0.325.
    float along = Share(i % Slices, Slices), z = BridgeStart + Span * Share(2 * i + 1, 2 * Slices);
    part.Loft({cut(i, along), cut(i + 1, along + 1.0f / Slices)}, Darker(paleStone, chance(0.9f, 1.02f)));
    for (float x : {-BridgeWidth / 2, BridgeWidth / 2})
      part.Box({x, Deck + 0.05f, z}, {0.04f, 0.11f, Span / Slices}, Darker(stone, chance(0.95f, 1.1f)));
  }
  for (int pier = 0; pier < 5; ++pier) {
    // The fifth pier has no arch to carry yet and stops at 0.16.
    float high = pier < 4 ? Deck - 0.1f : 0.16f;
    // Centre and height together keep the foot at -0.7 whatever `high` is: 0.54 gives a centre of
    // -0.08 and a height of 1.24.
    part.Box({0, (high - 0.7f) / 2, BridgeStart + Span * static_cast<float>(pier)},
             {BridgeWidth + 0.06f, high + 0.7f, 0.2f}, Darker(stone, 0.9f));
  }
}

// The timber that the fourth arch was to be laid on still waits, and so does a stone on its rope.
void LastWorks(Part& part) {
  // Takes up the count where Arches left it: ribs 5 to 9 of the fourth arch, from z = 2.35 to the
  // last pier, 0.03 below the line of its stones.
  for (float x : {-0.12f, 0.12f})
    for (int i = Slices / 2; i < Slices; ++i) {
      auto rib = [&](int k) {
        return Vec3{x, Underside(Share(k, Slices)) - 0.03f, BridgeStart + Span * (3 + Share(k, Slices))};
      };
      part.Pole(rib(i), rib(i + 1), 0.018f, 0.018f, 4, timber);
      // One plank spans both ribs, so it is laid in the pass for the left one and shifted by -x,
      // from -0.12 to the middle.
      if (x < 0) part.Box(rib(i) + Vec3{-x, 0.02f, 0}, {0.34f, 0.015f, 0.06f}, hemp);
    }
  // The foot stands on finished stone at z = 2.125, and the tip reaches 2.545, over the gap.
  const Vec3 crane{0, Deck, BridgeStart + Span * 3.25f}, tip = crane + Vec3{0, 0.78f, 0.42f};
  part.Pole(crane, crane + Up * 0.7f, 0.025f, 0.02f, 5, darkTimber);
  part.Pole(crane + Up * 0.3f, tip, 0.02f, 0.015f, 5, darkTimber);
  part.Rope(tip, tip - Up * 0.58f, 0.006f, hemp);
  part.Box(tip - Up * 0.64f, {0.16f, 0.11f, 0.12f}, paleStone, 20);
}

// From the shore out to sea, along +z. A ramp leads up to the house in which one pays for crossing.
void HalfBridge(Draft& model) {
  Part& part = model.Add("Bridge", "masonry");
  Arches(part);
  LastWorks(part);
  auto end = [](float top, float z) {
    float x = BridgeWidth / 2;
    return std::vector<Vec3>{{-x, -0.2f, z}, {x, -0.2f, z}, {x, top, z}, {-x, top, z}};
  };
  // The ramp reaches Deck at BridgeStart, just where the first slice begins.
  part.Loft({end(0.1f, BridgeStart - 0.9f), end(Deck, BridgeStart)}, stone);
  House toll{0.2f, 0.22f, 0.2f, white, vermilion, Roof::Gable, 1.2f, false, 0.05f};
  part.Join(toll.Build(), {{0.2f, Deck, BridgeStart + 0.3f}, Quat::Yaw(-90)});
}

// ---- a crown that nobody has ever worn

void Crown(Part& part, Vec3 foot, float radius) {
  part.Loft({Ring(foot, radius * 0.8f, 12), Ring(foot + Up * (radius * 0.85f), radius * 0.7f, 12),
             Ring(foot + Up * (radius * 1.2f), radius * 0.1f, 12)},
            vermilion);
  part.Loft({Ring(foot, radius, 16), Ring(foot + Up * (radius * 0.35f), radius * 1.1f, 16)}, gold);
  for (int i = 0; i < 8; ++i) {
    // `out` is already as long as the radius, so the factors on it below are shares of the radius,
    // not distances.
    Vec3 out = Quat::Yaw(static_cast<float>(i) * 45) * Forward * radius;
    if (i % 2) {
      // The odd four are hoops that bow inwards and meet over the middle at 1.3 radii, where the
      // knob begins.
      Limb{{{foot + out * 1.08f + Up * (radius * 0.3f), radius * 0.1f},
            {foot + out * 1.1f + Up * (radius * 0.9f), radius * 0.08f},
            {foot + out * 0.6f + Up * (radius * 1.35f), radius * 0.08f},
            {foot + Up * (radius * 1.3f), radius * 0.08f}}}
          .Build(part, 7, 5, gold);
      continue;
    }
    Vec3 tip = foot + out * 1.25f + Up * (radius * 1.05f);
    part.Pole(foot + out * 1.08f + Up * (radius * 0.3f), tip, radius * 0.24f, 0.004f, 4, gold);
    // The pearl has a fixed size and does not grow with the radius.
    part.Pole(tip - Up * 0.02f, tip + Up * 0.03f, 0.03f, 0.02f, 6, white);
  }
  part.Pole(foot + Up * (radius * 1.3f), foot + Up * (radius * 1.6f), radius * 0.13f, radius * 0.13f, 8,
            gold);
  Cross(part, foot + Up * (radius * 1.55f), radius * 0.7f, gold);
}

void Palace(Draft& model) {
  const Color walls{0.97f, 0.86f, 0.66f}, tiles{0.70f, 0.30f, 0.20f};
  Part& part = model.Add("Palace", "walls");
  House wing{0.66f, 0.4f, 0.4f, walls, tiles, Roof::Hip, 0.6f, false},
      hall{0.66f, 0.54f, 0.6f, white, tiles, Roof::Flat, 0, false, Footing, false, 0.47f},
      tower{0.24f, 0.24f, 0.66f, white, tiles, Roof::Hip, 1.6f, false};
  part.Join(hall.Build());
  for (float side : {1.0f, -1.0f}) {
    part.Join(wing.Build(), {{side * 0.64f, 0, -0.03f}, {}});
    part.Join(tower.Build(), {{side * 1.06f, 0, 0.03f}, {}});
  }
  for (float x : {-0.28f, -0.1f, 0.1f, 0.28f})
    part.Pole({x, 0, 0.36f}, {x, 0.42f, 0.36f}, 0.022f, 0.018f, 7, white);
  part.Box({0, 0.44f, 0.32f}, {0.62f, 0.05f, 0.18f}, white);
  // Half of Footing is taken off so that the tops lie at 0.06, 0.01 and -0.04 however deep Footing
  // is.
  for (int step = 0; step < 3; ++step)
    part.Box(
        {0, 0.06f - 0.05f * static_cast<float>(step) - Footing / 2, 0.4f + 0.06f * static_cast<float>(step)},
        {0.66f, Footing, 0.14f}, Darker(stone, 1 - 0.08f * static_cast<float>(step)));
  // A drum 0.16 high on a foot at 0.6 ends at 0.76, where the crown starts; if one height changes,
  // the other has to follow.
  RoundTower(part, Up * 0.6f, 0.27f, 0.27f, 0.16f, 12, walls);
  Crown(part, Up * 0.76f, 0.3f);
}

// Where all lines have come from. By night its tip is lit.
void Pencil(Draft& model) {
  // Heights at which the paint begins, the bare wood begins and the lead begins.
  constexpr float foot = 0.42f, cut = 1.9f, lead = 2.38f;
  const Color red{0.80f, 0.13f, 0.10f}, wood{0.90f, 0.72f, 0.48f};
  // `part` refers into the model, but `tip` is a Part of its own: Kindle takes no argument to
  // single out a face, so the lead is kindled alone and joined afterwards.
  Part &part = model.Add("Pencil", "masonry"), tip;
  tip.Loft({Ring(Up * lead, 0.066f, 6), Ring(Up * (lead + 0.22f), 0.004f, 6)}, {0.95f, 0.16f, 0.10f});
  tip.Kindle();
  part.Join(tip);
  part.Loft({Ring(Up * -Footing, 0.42f, 12), Ring(Up * 0.05f, 0.4f, 12)}, darkStone);
  part.Loft({Ring(Up * 0.05f, 0.33f, 12), Ring(Up * 0.1f, 0.32f, 12)}, darkStone);
  part.Loft({Ring(Up * 0.1f, 0.24f, 12), Ring(Up * foot, 0.24f, 12)}, gold);
  for (float height : {0.16f, 0.26f, 0.36f})
    part.Loft({Ring(Up * height, 0.255f, 12), Ring(Up * (height + 0.04f), 0.255f, 12)}, bronze);
  std::vector<Vec3> low = Ring(Up * foot, 0.25f, 6), high = Ring(Up * cut, 0.25f, 6),
                    top = Ring(Up * lead, 0.07f, 6);
  part.Loft({high, top}, wood);
  for (size_t i = 0; i < 6; ++i) {
    size_t next = (i + 1) % 6;
    // Both points lie at the height `foot`, so taking it off twice leaves a level direction out
    // through the middle of the side.
    Vec3 out = low[i] + low[next] - Up * (foot * 2);
    part.Face({low[i], low[next], high[next], high[i]}, out, Darker(red, i % 2 ? 1 : 0.86f));
    // The paint ends in a bow on each side, as a knife leaves it.
    Vec3 bow = Lerp((high[i] + high[next]) * 0.5f, (top[i] + top[next]) * 0.5f, 0.3f) + out * 0.01f;
    // The bow's point lies three tenths of the way up the wood, lifted by about 0.004. Without
    // that lift the paint would share a plane with the wood and flicker.
    part.Face({high[i], high[next], bow}, out, red);
  }
  // x 0.108 and z 0.19 lie 0.2185 from the axis at about 30 degrees, just outside a flat side of
  // the hexagon, which is 0.25 * cos 30 = 0.2165 away.
  for (int letter = 0; letter < 7; ++letter)
    part.Box({0.108f, 0.7f + 0.13f * static_cast<float>(letter), 0.19f},
             {0.06f, letter % 3 ? 0.08f : 0.05f, 0.012f}, gold, 30);
}

// One side of it is drawn; those who live here are still busy with the other. It looks along +z.
void BlankMap(Draft& model) {
  constexpr float side = 1.08f, low = 0.3f, high = 1.42f;
  Part& part = model.Add("Map", "hull");
  for (float x : {-side, side}) {
    part.Pole({x, -Footing, -0.02f}, {x, high + 0.16f, -0.02f}, 0.04f, 0.03f, 6, darkTimber);
    part.Pole({x, -0.2f, -0.42f}, {x, high * 0.7f, -0.04f}, 0.025f, 0.02f, 5, timber);
  }
  part.Pole({-side - 0.1f, high + 0.04f, -0.02f}, {side + 0.1f, high + 0.04f, -0.02f}, 0.03f, 0.03f, 6,
            timber);
  const Color paper{1.0f, 0.98f, 0.92f};
  // The map's lower corner has come loose.
  for (float facing : {1.0f, -1.0f}) {
    // Five points, not four: the slant from (1.08, 0.66) to (0.66, 0.3) leaves the corner out. The
    // loop draws the sheet once for each direction, so that it shows from behind too.
    part.Face(
        {{-side, high, 0}, {side, high, 0}, {side, low + 0.36f, 0}, {side - 0.42f, low, 0}, {-side, low, 0}},
        Forward * facing, paper);
    // The fold hangs on that same slant, and its third point comes 0.14 forward.
    part.Face({{side, low + 0.36f, 0.01f}, {side - 0.42f, low, 0.01f}, {side - 0.36f, low + 0.32f, 0.14f}},
              Forward * facing, Darker(paper, 0.8f));
  }
  auto draw = [&](std::initializer_list<Vec2> points, float thick, const Color& color) {
    std::vector<Vec3> line;
    for (Vec2 point : points) line.push_back({point.x, point.y, 0.01f});
    Rail(part, line, thick, color);
  };
  draw({{1.0f, 1.3f},
        {0.82f, 1.22f},
        {0.86f, 1.05f},
        {0.6f, 0.98f},
        {0.66f, 0.82f},
        {0.48f, 0.74f},
        {0.52f, 0.56f},
        {0.34f, 0.42f}},
       0.016f, ink);
  // The first point comes again at the end, to close the outline.
  draw({{0.42f, 1.28f}, {0.3f, 1.2f}, {0.36f, 1.08f}, {0.5f, 1.14f}, {0.42f, 1.28f}}, 0.014f, ink);
  draw({{0.16f, 0.9f}, {0.05f, 0.84f}, {0.0f, 0.72f}}, 0.014f, ink);
  // This stroke and the next cross at (0.85, 0.79).
  draw({{0.78f, 0.72f}, {0.92f, 0.86f}}, 0.018f, vermilion);
  draw({{0.78f, 0.86f}, {0.92f, 0.72f}}, 0.018f, vermilion);
  // Whoever holds the brush has gone to look.
  for (float x : {-0.1f, 0.06f}) part.Pole({x, -0.1f, 0.34f}, {x, 0.9f, 0.04f}, 0.012f, 0.012f, 4, timber);
  // Height and depth both follow from `up`, so the rungs keep close to the slope of the rails:
  // 0.45 gives y 0.405 and z 0.18, where the rails are at 0.19.
  for (float up = 0.05f; up < 0.95f; up += 0.1f)
    part.Pole({-0.1f, up * 0.9f, 0.31f - up * 0.29f}, {0.06f, up * 0.9f, 0.31f - up * 0.29f}, 0.008f, 0.008f,
              4, timber);
  part.Pole({-0.3f, -0.05f, 0.3f}, {-0.3f, 0.1f, 0.3f}, 0.07f, 0.08f, 8, ink);
}

}  // namespace

static const PropList props{
    {"half-bridge", HalfBridge}, {"palace", Palace}, {"red-pencil", Pencil}, {"blank-map", BlankMap}};
