// What the harbours of the Eastern Waters are known by.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/hearth.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stowage.h"

namespace {

// Builds seven landmark models out of simple solids, one function for each. Each function takes a
// Draft, adds one or two named parts to it and fills them with lofts, boxes and poles around the
// origin, with Up as height and the ground at zero. Whatever needs its own treatment, such as laid
// stones or kindled lamps, is first gathered in a loose Part, treated there and only then joined.
// The functions share nothing but these colours and the helpers Turn and Candle. The table at the
// end ties each function to a name.
const Color timber{0.46f, 0.32f, 0.20f}, darkTimber{0.27f, 0.18f, 0.12f}, tar{0.20f, 0.17f, 0.16f},
    stone{0.70f, 0.67f, 0.61f}, brick{0.66f, 0.33f, 0.21f}, hemp{0.76f, 0.66f, 0.46f};
const Color white{0.96f, 0.94f, 0.88f}, copper{0.80f, 0.46f, 0.26f}, ember{1.0f, 0.52f, 0.16f},
    flame{1.0f, 0.76f, 0.30f}, gold{1.0f, 0.78f, 0.28f}, vermilion{0.78f, 0.18f, 0.12f},
    wax{0.97f, 0.91f, 0.76f}, jade{0.20f, 0.42f, 0.40f}, marble{0.90f, 0.87f, 0.80f};

// Rings around one axis: each cut is a radius and a height.
void Turn(Part& part, std::initializer_list<Vec2> cuts, int sides, Color color, Vec3 foot = {}) {
  // The cuts are lofted in the order given. A profile may turn back down at its end, which makes a
  // hollow, as in the gulls' nest.
  std::vector<std::vector<Vec3>> rings;
  for (Vec2 cut : cuts) rings.push_back(Ring(foot + Up * cut.y, cut.x, sides));
  part.Loft(rings, color);
}

// ---- Teagate: whoever comes in gets a cup

void Kettle(Draft& model) {
  Part& part = model.Add("Kettle", "walls");
  for (float x : {-0.2f, 0.2f}) part.Join(FireHole(stone), {{x, 0.06f, 0.32f}});
  // The bricks and their footing get a Part of their own because LayStones works on a whole Part;
  // the fire holes and the kettle are left out of it.
  Part hearth;
  hearth.Box({0, 0.12f, 0}, {0.92f, 0.24f, 0.64f}, brick);
  hearth.Loft({Oblong(Up * -Footing, 1.16f, 0.88f), Oblong(Up * 0.03f, 1.02f, 0.74f)}, Darker(stone, 0.85f));
  hearth.LayStones();
  part.Join(hearth);
  // A box is given by its middle and full size, so this slab runs from 0.23 to 0.27. It bites 0.01
  // into the bricks, whose top is at 0.24, and the kettle is set on it at 0.27.
  part.Box({0, 0.25f, 0}, {0.98f, 0.04f, 0.7f}, stone);
  part.Join(CopperKettle(), {Up * 0.27f});
}

// ---- Candlereach: a lighthouse that grows shorter

void Candle(Part& part, Part& flames, Vec3 foot, float radius, float height) {
  // Radii scale with the candle, but the spread foot ends at a fixed 0.1, so the height must not
  // be less than that or the wax would fold back into itself.
  Turn(part, {{radius * 1.5f, -Footing}, {radius * 1.35f, 0.03f}, {radius, 0.1f}, {radius * 0.92f, height}},
       9, wax, foot);
  Vec3 wick = foot + Up * height;
  part.Pole(wick, wick + Up * (radius * 0.5f), radius * 0.08f, radius * 0.08f, 4, tar);
  // The flame is measured from the top of the wax and starts at 0.3 of the radius, below the
  // wick's tip at 0.5, so that no gap shows between them.
  Turn(flames,
       {{0.1f * radius, 0.3f * radius},
        {0.42f * radius, 0.75f * radius},
        {0.3f * radius, 1.3f * radius},
        {0.01f, 2.3f * radius}},
       7, flame, wick);
}

void GreatCandle(Draft& model) {
  Part &part = model.Add("Wax", "masonry"), &flames = model.Add("Flames", "lantern"), panes;
  constexpr float radius = 0.23f, height = 1.4f;
  Chance chance(9);
  // The windows climb in a spiral, 80 degrees and 0.15 at a time: the first is at 0.25, the
  // seventh at 1.15, after one turn and a third.
  for (int i = 0; i < 7; ++i) {
    Vec3 out = Quat::Yaw(static_cast<float>(i) * 80) * Forward;
    panes.Box(out * (radius * 0.97f) + Up * (0.25f + 0.15f * static_cast<float>(i)), {0.045f, 0.075f, 0.03f},
              {0.30f, 0.26f, 0.24f}, static_cast<float>(i) * 80);
  }
  // Kindle comes before the join, so that it touches the panes and not the wax.
  panes.Kindle();
  part.Join(panes);
  Candle(part, flames, {}, radius, height);
  part.Box({0, 0.07f, 0.24f}, {0.08f, 0.14f, 0.08f}, darkTimber);
  // The wax has run down on all sides.
  for (int i = 0; i < 11; ++i) {
    Vec3 out = Quat::Yaw(static_cast<float>(i) * 33) * Forward * (radius * 0.95f);
    // A run of wax ends 0.12 to 0.6 below the rim, which is between 1.28 and 0.8 here. The second
    // pole adds 0.05 more and narrows to a drop.
    float end = height - chance(0.12f, 0.6f);
    part.Pole(out + Up * (height + 0.02f), out * 1.03f + Up * end, 0.042f, 0.03f, 6, Darker(wax, 0.97f));
    part.Pole(out * 1.03f + Up * end, out * 1.03f + Up * (end - 0.05f), 0.036f, 0.008f, 6,
              Darker(wax, 0.97f));
  }
  // The small candles stand every 40 degrees, beginning at 20, so that none is straight ahead,
  // where the door is.
  for (int i = 0; i < 9; ++i)
    Candle(part, flames, Quat::Yaw(static_cast<float>(i) * 40 + 20) * Forward * chance(0.42f, 0.6f),
           chance(0.03f, 0.045f), chance(0.1f, 0.3f));
}

// ---- Crookmast: it has taken root where she ran aground, and leans a little further every year

void CrookedMast(Draft& model) {
  Part &part = model.Add("Mast", "hull"), lamps;
  // The bends also carry the barrel, the yards and the ropes, by index 2 and 3. Moving a bend
  // moves what hangs on it; adding one before them shifts those indices and needs a new count in
  // the loop below.
  const Vec3 mast[] = {
      {0, -0.3f, 0}, {-0.04f, 0.45f, 0}, {0.07f, 0.92f, 0}, {0.34f, 1.34f, 0}, {0.76f, 1.62f, 0}};
  Limb trunk{{}, Forward};
  // The trunk thins from 0.085 at the root to 0.025 at the tip. A sixth rib would still have 0.01
  // left, a seventh would fall below zero.
  for (int i = 0; i < 5; ++i) trunk.ribs.push_back({mast[i], 0.085f - 0.015f * static_cast<float>(i)});
  Forge(part, trunk, 20, 10, Darker(timber, 1.1f));
  // What is left of her deck holds it, and somebody lives in the barrel.
  Part hull;
  auto outline = [](float high, float wide) {
    std::vector<Vec3> ring;
    for (int i = 0; i < 20; ++i) {
      float angle = 2 * Pi * Share(i, 20);
      ring.push_back({0.44f * wide * std::sin(angle), high, 0.5f * wide * std::cos(angle)});
    }
    return ring;
  };
  hull.Loft({outline(-0.3f, 0.7f), outline(-0.06f, 0.9f), outline(0.1f, 1)}, Darker(timber, 0.9f));
  hull.LayStones({2, 0.045f});
  part.Join(hull);
  // Twelve planks, 0.07 apart and 0.064 wide, leave narrow gaps. The root shortens them towards
  // the sides, from about 1.04 near the middle to 0.61 at the edge. It needs x to stay below about
  // 0.47, or it would be taken of a negative number.
  for (float x = -0.385f; x < 0.4f; x += 0.07f)
    part.Box({x, 0.1f, 0}, {0.064f, 0.018f, 2 * 0.52f * std::sqrt(1 - x * x * 4.4f)},
             Darker(timber, 1.15f - x * 0.3f));
  for (float side : {1.0f, -1.0f})
    for (float z = -0.4f; z < 0.45f; z += 0.16f) {
      // The ribs follow the curve of the hull in the same way: at z = 0.4 the root is about 0.65,
      // which puts the rib 0.29 from the middle. Each leans outwards and ends above the deck.
      float out = side * 0.45f * std::sqrt(1 - z * z * 3.6f);
      part.Pole({0.92f * out, -0.2f, z}, {1.06f * out, 0.22f, z}, 0.016f, 0.01f, 6, darkTimber);
    }
  Turn(part, {{0.11f, 0}, {0.15f, 0.1f}, {0.14f, 0.2f}}, 9, timber, mast[2] + Vec3{0.03f, -0.06f, 0});
  // The roof starts 0.04 above the barrel's rim, since its foot is set that much higher; the gap
  // is left open.
  Turn(part, {{0.19f, 0.2f}, {0.02f, 0.36f}}, 9, {0.74f, 0.60f, 0.34f}, mast[2] + Vec3{0.03f, -0.02f, 0});

  for (int yard : {2, 3}) {
    float half = yard == 2 ? 0.52f : 0.34f;
    // The direction is scaled to half the yard's length, so the places of the lamps below are
    // shares of that half, from -1 at one end to 1 at the other.
    Vec3 middle = mast[yard] + Up * 0.02f, along = Vec3{0.2f, -0.25f, 1}.Normalized() * half;
    part.Pole(middle - along, middle + along, 0.022f, 0.016f, 5, darkTimber);
    for (float at : {-0.9f, -0.45f, 0.5f, 0.95f}) {
      Vec3 hook = middle + along * at;
      part.Rope(hook, hook - Up * 0.13f, 0.004f, hemp);
      lamps.Pole(hook - Up * 0.2f, hook - Up * 0.13f, 0.026f, 0.032f, 6, at < 0 ? vermilion : flame);
      // From nearby, light alone would be a patch in the air.
      part.Pole(hook - Up * 0.135f, hook - Up * 0.11f, 0.04f, 0.01f, 6, darkTimber);
      part.Pole(hook - Up * 0.21f, hook - Up * 0.198f, 0.024f, 0.032f, 6, darkTimber);
      // Starting at a half gives six bars, at 30, 90 and so on up to 330 degrees. They keep 0.002
      // outside the glass, at the bottom as at the top.
      for (float bar = 0.5f; bar < 6; ++bar) {
        const Vec3 out = Quat::Yaw(60 * bar) * Forward;
        part.Pole(hook - Up * 0.2f + out * 0.028f, hook - Up * 0.13f + out * 0.034f, 0.003f, 0.003f, 3,
                  darkTimber);
      }
    }
  }
  // The ropes hold the mast from the side away from its lean.
  for (float z : {-0.42f, -0.3f, 0.3f, 0.42f}) part.Rope(mast[3], {-0.34f, 0.08f, z}, 0.005f, hemp);
  // Only the glasses were gathered in this Part; lids, bottoms and bars went straight to the mast
  // and stay unlit.
  lamps.Kindle();
  part.Join(lamps);
}

// ---- Ninth Stone: eight were moved over night, one after the other

void BoundaryStones(Draft& model) {
  Part& part = model.Add("Stones", "masonry");
  // The shaft narrows to 0.66 of its width at the given height, and the point adds half a width on
  // top: the ninth, on its base of 0.1, reaches 1.94.
  auto obelisk = [&](Vec3 foot, float wide, float height, Color color) {
    part.Loft(
        {Oblong(foot - Up * Footing, wide, wide), Oblong(foot + Up * height, wide * 0.66f, wide * 0.66f),
         Oblong(foot + Up * (height + wide * 0.5f), 0.004f, 0.004f)},
        color);
  };
  for (int i = 0; i < 8; ++i) {
    float size = 0.16f + 0.03f * static_cast<float>(i);
    obelisk({1.05f - 0.2f * static_cast<float>(i), 0, 0}, 0.09f, size, Darker(stone, i % 2 ? 0.9f : 1));
  }
  const Vec3 ninth{-0.84f, 0, 0};
  part.Box(ninth + Up * ((0.1f - Footing) / 2), {0.5f, 0.1f + Footing, 0.5f}, Darker(stone, 0.8f));
  obelisk(ninth + Up * 0.1f, 0.28f, 1.7f, marble);
  for (int band = 0; band < 9; ++band) {
    // The bands narrow at the rate of the shaft and stay slightly wider than it, or they would
    // vanish inside. Whoever changes the ninth stone's width or height must change these numbers
    // too.
    float up = 0.3f + 0.17f * static_cast<float>(band), wide = 0.288f - 0.056f * up;
    part.Box(ninth + Up * up, {wide, 0.02f, wide}, band == 8 ? gold : jade);
  }
}

// ---- Queen's Patience: she has been told that somebody will come soon

void WaitingQueen(Draft& model) {
  Part& part = model.Add("Queen", "masonry");
  part.Loft({Oblong(Up * -Footing, 1.06f, 1.14f), Oblong(Up * 0.1f, 1, 1.08f)}, stone);
  part.Loft({Oblong(Up * 0.1f, 0.84f, 0.92f), Oblong(Up * 0.24f, 0.8f, 0.88f)}, Darker(stone, 1.1f));
  const Color throne = Darker(marble, 0.8f);
  // The back ends at 1.25, just where the gable of the next line begins, and its foot sinks 0.01
  // into the step.
  part.Box({0, 0.74f, -0.32f}, {0.62f, 1.02f, 0.1f}, throne);
  part.Loft({Oblong({0, 1.25f, -0.32f}, 0.62f, 0.1f), Oblong({0, 1.45f, -0.32f}, 0.2f, 0.08f)}, throne);
  for (float side : {1.0f, -1.0f}) part.Box({side * 0.29f, 0.46f, -0.07f}, {0.09f, 0.46f, 0.46f}, throne);

  // The queen's gown falls from the knees to the step.
  part.Loft({Oblong({0, 0.23f, 0.2f}, 0.62f, 0.44f), Oblong({0, 0.4f, 0.16f}, 0.44f, 0.36f),
             Oblong({0, 0.62f, 0.12f}, 0.4f, 0.32f), Oblong({0, 0.68f, 0.06f}, 0.34f, 0.24f)},
            marble);
  part.Loft({Oblong({0, 0.5f, -0.12f}, 0.4f, 0.3f), Oblong({0, 0.78f, -0.14f}, 0.24f, 0.19f),
             Oblong({0, 0.98f, -0.12f}, 0.36f, 0.2f), Oblong({0, 1.04f, -0.12f}, 0.24f, 0.15f)},
            marble);
  // The queen's chin rests on one hand; the fingers of the other drum.
  const Vec3 head{0.07f, 1.2f, -0.05f};
  part.Pole({0, 1, -0.12f}, head - Up * 0.08f, 0.06f, 0.05f, 7, marble);
  Turn(part, {{0.05f, -0.12f}, {0.095f, -0.03f}, {0.1f, 0.04f}, {0.07f, 0.1f}}, 9, marble, head);
  Turn(part, {{0.11f, 0.0f}, {0.12f, 0.06f}, {0.08f, 0.12f}}, 9, Darker(marble, 0.7f),
       head - Forward * 0.035f);
  // Around the origin the ring yields plain offsets, 0.1 long. They set the foot of each point
  // and, made longer by a fifth, lean its tip outwards. The band below covers the feet.
  for (Vec3 out : Ring({}, 0.1f, 8))
    part.Pole(head + out + Up * 0.06f, head + out * 1.2f + Up * 0.2f, 0.032f, 0.006f, 4, gold);
  Turn(part, {{0.1f, 0.05f}, {0.108f, 0.1f}}, 10, gold, head);
  const Vec3 elbow{0.29f, 0.72f, 0.06f}, hand{0.29f, 0.71f, 0.14f};
  part.Pole({0.16f, 0.96f, -0.12f}, elbow, 0.07f, 0.055f, 7, marble);
  part.Pole(elbow, head + Vec3{0.05f, -0.1f, 0.06f}, 0.05f, 0.035f, 7, marble);
  // Multiplying by parts mirrors the elbow and brings its z to zero. The next line must use the
  // same factor, or upper arm and forearm would come apart.
  part.Pole({-0.16f, 0.96f, -0.12f}, elbow * Vec3{-1, 1, 0}, 0.07f, 0.055f, 7, marble);
  part.Pole(elbow * Vec3{-1, 1, 0}, hand * Vec3{-1, 1, 1}, 0.05f, 0.04f, 7, marble);
  // Gulls have built a nest in her lap.
  Turn(part, {{0.05f, 0.68f}, {0.09f, 0.73f}, {0.05f, 0.72f}}, 8, hemp, {-0.06f, 0, 0.12f});
}

// ---- The Kilns

void Kilns(Draft& model) {
  Part& part = model.Add("Kilns", "masonry");
  const Vec3 places[] = {{0, 0, -0.12f}, {0.62f, 0, 0}, {-0.6f, 0, 0.04f}};
  // Places and sizes belong together by index.
  const float sizes[] = {1.25f, 0.9f, 1};
  // Like bottles, in courses of brick, each with its fire behind a porch.
  constexpr Vec2 cuts[] = {{0.33f, -0.2f}, {0.33f, 0.02f}, {0.35f, 0.18f},  {0.33f, 0.36f},
                           {0.26f, 0.54f}, {0.17f, 0.7f},  {0.115f, 0.86f}, {0.1f, 1.02f}},
                 lip[] = {{0.1f, 1.0f}, {0.13f, 1.03f}, {0.125f, 1.1f}, {0.08f, 1.1f}, {0.08f, 1.0f}};
  for (int kiln = 0; kiln < 3; ++kiln) {
    const float size = sizes[kiln];
    // Only the profile is scaled here, around the origin; the join moves the kiln to its place.
    auto turn = [&](std::span<const Vec2> line) {
      std::vector<std::vector<Vec3>> rings;
      for (Vec2 cut : line) rings.push_back(Ring(Up * (cut.y * size), cut.x * size, 18));
      return rings;
    };
    Part bricks;
    bricks.Loft(turn(cuts), Darker(brick, 0.94f), false);
    bricks.Box(Vec3{0, 0, 0.31f} * size, Vec3{0.27f, 0.46f, 0.12f} * size, Darker(brick, 0.8f));
    // These measures are not scaled, so the large kiln gets more bricks, not larger ones.
    bricks.LayStones({0.07f, 0.034f});
    part.Join(bricks, {places[kiln]});
    Part rim;
    // The lip climbs outside and returns inside, which gives the chimney a thick edge. It starts
    // 0.02 below the end of the bricks, so no seam opens.
    rim.Loft(turn(lip), Darker(brick, 0.42f), false);
    part.Join(rim, {places[kiln]});
    // On a sill of stone, which reaches the ground wherever that begins.
    part.Box(places[kiln] + Vec3{0, (0.02f - Footing) / 2, 0.38f} * size,
             Vec3{0.25f, 0.02f + Footing, 0.05f} * size, Darker(stone, 0.85f));
    // The porch ends at 0.37 of the size, and the fire hole sits exactly on that face, on top of
    // the sill.
    part.Join(FireHole(stone), {places[kiln] + Vec3{0, 0.02f, 0.37f} * size}, size);
  }
  // Pots that are to cool.
  const Color glazes[] = {white, {0.24f, 0.42f, 0.62f}, {0.86f, 0.58f, 0.38f}};
  for (int i = 0; i < 11; ++i) {
    // Two rows in a zigzag, 0.085 apart along x, which is more than a pot's greatest width of
    // 0.072.
    Vec3 pot{-0.42f + 0.085f * static_cast<float>(i), 0, i % 2 ? 0.4f : 0.47f};
    const Girth shape[] = {{-0.1f, 0.018f}, {0, 0.02f},       {0.02f, 0.033f},  {0.036f, 0.036f},
                           {0.052f, 0.03f}, {0.066f, 0.018f}, {0.076f, 0.026f}, {0.07f, 0.014f, 0.4f}};
    AddRound(part, pot, shape, 12, glazes[i % 3]);
  }
}

// ---- the forts

// White storeys, each smaller than the one below, on a foot of dark stones with a gatehouse before it.
void Castle(Draft& model) {
  Part &part = model.Add("Castle", "masonry"), foot;
  constexpr int bends = 5;
  std::vector<std::vector<Vec3>> rings{Oblong(Up * -Footing, 1.5f, 1.36f)};
  for (int i = 0; i <= bends; ++i) {
    float up = Share(i, bends);
    // The root draws the wall in quickly near the ground and slowly higher up: the width falls
    // from 1.34 to 1.12 in the first fifth and ends at 0.84, a little wider than the first storey.
    rings.push_back(Oblong(Up * (0.5f * up), 1.34f - 0.5f * std::sqrt(up), 1.2f - 0.5f * std::sqrt(up)));
  }
  foot.Loft(rings, Darker(stone, 0.72f));
  foot.LayStones({0.11f, 0.05f});
  part.Join(foot);
  House gatehouse{0.36f, 0.24f, 0.16f, white, {0.24f, 0.28f, 0.34f}, Roof::Curved, 0.7f, false};
  part.Join(gatehouse.Build(), {{0, 0, 0.56f}, {}});
  float height = 0.5f;
  for (float size : {1.0f, 0.78f, 0.56f, 0.38f}) {
    House storey{0.76f * size, 0.62f * size, 0.17f, white, {0.24f, 0.28f, 0.34f},
                 Roof::Curved, 0.55f,        false, 0.02f};
    part.Join(storey.Build(), {Up * height, {}});
    // A storey's wall is 0.17 high whatever its size, while the share for the roof shrinks with
    // it. The floors start at 0.5, 0.76, 1.0 and 1.22; after the loop, height is about 1.42, where
    // the gold ornaments go.
    height += 0.17f + 0.09f * size;
  }
  for (float side : {1.0f, -1.0f}) {
    Vec3 ridge{side * 0.08f, height + 0.02f, 0};
    part.Pole(ridge, ridge + Vec3{side * 0.03f, 0.09f, 0}, 0.022f, 0.006f, 5, gold);
  }
}

}  // namespace

// Nothing else here refers to the model functions, so a new one needs its entry in this table.
static const PropList props{
    {"kettle", Kettle},
    {"great-candle", GreatCandle},
    {"crooked-mast", CrookedMast},
    {"boundary-stones", BoundaryStones},
    {"waiting-queen", WaitingQueen},
    {"kilns", Kilns},
    {"castle", Castle},
};
