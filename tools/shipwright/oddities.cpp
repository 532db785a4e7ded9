// What travellers tell of, and nobody believes at home. Their fronts look along +z.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

// Builds four curiosities: a pair of stone boots, a frozen wave, a table laid on the ice and a
// kite with a man below it. For the boots a shape is a list of level cuts; On finds a point on it,
// Around a ring of such points, and Wrap and Hew lay skins over the rings. Strap, buckle, spur and
// windows ask On for their places, so they move when the leather's cuts change. Panes and candle
// flames are gathered in a Part of their own, kindled there and then joined. The table at the end
// names the four functions that fill a Draft.
const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, iron{0.17f, 0.16f, 0.18f},
    marble{0.90f, 0.84f, 0.72f}, veined{0.76f, 0.69f, 0.58f}, gold{1.0f, 0.78f, 0.28f},
    linen{0.97f, 0.95f, 0.90f}, vermilion{0.80f, 0.16f, 0.10f}, teal{0.14f, 0.46f, 0.50f},
    hemp{0.76f, 0.66f, 0.46f}, bone{0.93f, 0.89f, 0.78f};
const Color ember{1.0f, 0.66f, 0.26f}, snow{0.96f, 0.98f, 1.0f};

// Seen from both sides.
void Hang(Part& part, std::initializer_list<Vec3> outline, Color color) {
  // The same outline is given twice, with only the direction turned round, so that thin cloth can
  // be seen from before and behind.
  for (Vec3 side : {Forward, -Forward}) part.Face(outline, side, color);
}

// ---- the boots of a governor. The money lasted up to his knees.

// A level cut: half its width, and where heel and toe end. Both are round.
struct Cut {
  // Heel and toe are places on z, not lengths: {0.18, 0.25, -0.3, 0.66} is 0.5 wide and 0.96 long,
  // with its middle at z = 0.18.
  float height, width, heel, toe;
};
using Last = std::vector<Cut>;

// On its surface, or so far before it; `turns` go from the toe to the right.
Vec3 On(const Last& last, float turns, float height, float out = 0) {
  // Finds the two cuts around `height`. The list needs at least two, with heights that rise and
  // never repeat, or the division below is by zero. A height past either end is measured from the
  // nearest pair, and `up` then leaves 0 to 1.
  size_t above = 1;
  while (above + 1 < last.size() && last[above].height < height) ++above;
  const Cut &low = last[above - 1], &high = last[above];
  // At turns 0 `ahead` is 1, which gives the toe; 0.25 gives the full half width on the right,
  // midway between heel and toe; 0.5 gives the heel.
  float up = (height - low.height) / (high.height - low.height), aside = std::sin(2 * Pi * turns),
        ahead = std::cos(2 * Pi * turns);
  // `out` widens the sides and pushes heel and toe apart by the same amount, so a strap or a row
  // of weed can lie over the surface without sinking in.
  return {aside * (Lerp(low.width, high.width, up) + out), height,
          Lerp(Lerp(low.heel, high.heel, up) - out, Lerp(low.toe, high.toe, up) + out, (ahead + 1) / 2)};
}

// Around makes rings of this many points and Wrap reads as many from each, so both must use the
// same number.
constexpr int Sides = 40;

// All around it, at one height behind and at another one in front.
std::vector<Vec3> Around(const Last& last, float behind, float before, float out = 0) {
  std::vector<Vec3> ring;
  for (int side = 0; side < Sides; ++side) {
    // The minus makes the ring start at the toe and go round by the left. The first point is not
    // repeated at the end; point 20 of 40 is the heel.
    float turns = -Share(side, Sides);
    // The height follows the same cosine as the depth: `before` at the toe, `behind` at the heel,
    // halfway at the sides. With 0.42 and 0.56 the sides lie at 0.49.
    ring.push_back(On(last, turns, Lerp(behind, before, (std::cos(2 * Pi * turns) + 1) / 2), out));
  }
  return ring;
}

// Round, but for its ends.
void Wrap(Part& part, const std::vector<std::vector<Vec3>>& rings, Color color) {
  // Rings are matched point by point, so each needs Sides points in the same order, as Around
  // gives them. Both ends stay open.
  part.Tube(static_cast<int>(rings.size()), Sides, [&](int ring, int side) {
    Vec3 place = rings[static_cast<size_t>(ring)][static_cast<size_t>(side)];
    return Part::Knot{{place}, Hide::Mottled(color, place, 0.05f)};
  });
}

// With an edge at each cut.
void Hew(Part& part, const Last& last, Color color) {
  // Each pair of cuts is wrapped in a call of its own, so neighbouring bands do not share a ring,
  // and the edge between them stays sharp.
  for (size_t i = 1; i < last.size(); ++i) {
    const float low = last[i - 1].height, high = last[i].height;
    Wrap(part, {Around(last, low, low), Around(last, high, high)}, color);
  }
  const float top = last.back().height;
  // The top is closed here but the bottom is not; plinth, sole and cuff rely on something else to
  // hide their lower ends.
  part.Face(Around(last, top, top), Up, color);
}

// Without any: a soft line runs through all cuts.
Last Rounded(const Last& last) {
  // Runs two curves side by side, one through the heights and one through width, heel and toe
  // packed into a Vec3. Both are read at the same share, so each height keeps its shape. The
  // result has 51 cuts, and their heights must still rise, since On divides by the difference.
  constexpr int steps = 50;
  Limb heights, shapes;
  for (const Cut& cut : last) {
    heights.ribs.push_back({Up * cut.height});
    shapes.ribs.push_back({{cut.width, cut.heel, cut.toe}});
  }
  Last round;
  for (int step = 0; step <= steps; ++step) {
    const Vec3 shape = shapes.Middle(Share(step, steps));
    round.push_back({heights.Middle(Share(step, steps)).y, shape.x, shape.y, shape.z});
  }
  return round;
}

// The pieces meet or overlap: the plinth ends at 0.1, the sole made in Boot fills up to 0.18, the
// leather goes on to 1.5, and the wider cuff begins at 1.44 and hides the leather's open end. The
// widths that swell and shrink between 0.58 and 0.88 are the folds at the ankle. The leather is
// worked out as the program starts.
const Last plinth{{-0.6f, 0.42f, -0.5f, 0.9f}, {0.1f, 0.36f, -0.42f, 0.8f}},
    leather = Rounded({{0.18f, 0.25f, -0.3f, 0.66f},
                       {0.25f, 0.262f, -0.31f, 0.675f},
                       {0.34f, 0.25f, -0.3f, 0.61f},
                       {0.5f, 0.22f, -0.29f, 0.37f},
                       {0.58f, 0.2f, -0.265f, 0.28f},
                       {0.66f, 0.214f, -0.285f, 0.25f},
                       {0.73f, 0.19f, -0.25f, 0.19f},
                       {0.81f, 0.204f, -0.27f, 0.2f},
                       {0.88f, 0.19f, -0.25f, 0.18f},
                       {1.15f, 0.21f, -0.26f, 0.2f},
                       {1.5f, 0.25f, -0.29f, 0.24f}}),
    cuff{{1.44f, 0.27f, -0.31f, 0.26f}, {1.48f, 0.32f, -0.37f, 0.31f}, {1.53f, 0.32f, -0.37f, 0.31f},
         {1.55f, 0.29f, -0.34f, 0.28f}, {1.72f, 0.34f, -0.39f, 0.33f}, {1.73f, 0.37f, -0.42f, 0.36f},
         {1.78f, 0.37f, -0.42f, 0.36f}};

// It lies over the instep, and holds the spur.
void Strap(Part& boot) {
  // `behind` and `before` are the heights of the strap's middle at heel and instep. Its four rings
  // go from the leather out by `thick`, up, and back to the leather, so the band has two edges and
  // a face but no gap beneath.
  constexpr float behind = 0.42f, before = 0.56f, half = 0.05f, thick = 0.018f;
  Wrap(boot,
       {Around(leather, behind - half, before - half), Around(leather, behind - half, before - half, thick),
        Around(leather, behind + half, before + half, thick), Around(leather, behind + half, before + half)},
       Darker(veined, 0.62f));
  // A frame with round corners, and its tongue.
  Part buckle;
  constexpr int corners = 32, edges = 10;
  // A tube closes around its edges but not along its length, so one more ring is needed: at corner
  // 32 the turn is full and the ring falls on the first.
  buckle.Tube(corners + 1, edges, [&](int corner, int edge) {
    // Pushes a circle out towards a rectangle. At 45 degrees 0.707 becomes about 0.856, so the
    // corner lies at (0.081, 0.064) instead of (0.067, 0.053). The sign is taken off and put back
    // because pow gives NaN for a negative base with such an exponent.
    auto squarely = [](float share) { return std::copysign(std::pow(std::abs(share), 0.45f), share); };
    const float turn = 2 * Pi * Share(corner, corners), around = 2 * Pi * Share(edge, edges);
    const Vec3 way{std::cos(turn), std::sin(turn), 0},
        middle{0.095f * squarely(way.x), 0.075f * squarely(way.y), 0.004f};
    return Part::Knot{{middle + way * (0.019f * std::cos(around)) + Forward * (0.016f * std::sin(around))},
                      gold};
  });
  buckle.Pole({-0.09f, 0, 0.008f}, {0.1f, 0, 0.022f}, 0.013f, 0.009f, 10, Darker(gold, 0.85f));
  // The line up the instep between the strap's two edges. Crossed with Right it gives the
  // direction away from the leather, forward and up, and the buckle lies flat on the strap.
  Vec3 rise = On(leather, 0, before + half) - On(leather, 0, before - half);
  boot.Join(buckle, {On(leather, 0, before, thick), Quat::LookRotation(Cross(Right, rise))});

  // The spur starts on the leather at the very back, half a turn from the toe, and its wheel sits
  // 0.17 behind that.
  const Vec3 heel = On(leather, 0.5f, behind), hub = heel + Vec3{0, 0.05f, -0.17f};
  for (float side : {0.03f, -0.03f})
    boot.Pole(heel + Right * side, hub + Right * side, 0.022f, 0.015f, 6, gold);
  boot.Pole(hub - Right * 0.045f, hub + Right * 0.045f, 0.02f, 0.02f, 8, gold);
  boot.Pole(hub - Right * 0.012f, hub + Right * 0.012f, 0.06f, 0.06f, 12, gold);
  // Eight points, from 0 to 315; 360 is left out because it would repeat the first.
  for (float turn = 0; turn < 360; turn += 45) {
    Vec3 out = Quat::AxisAngle(Right, turn) * Up;
    boot.Pole(hub + out * 0.05f, hub + out * 0.12f, 0.018f, 0.002f, 4, gold);
  }
}

// The sculptor lives in the right one. His porch stands on its toe.
void MoveIn(Part& boot) {
  // The panes are kept apart from the stone so that Kindle reaches nothing but them; they join the
  // boot afterwards.
  Part panes;
  for (float height : {0.98f, 1.3f}) {
    // Asking On for the toe side puts each window on the front of the shaft, even where the
    // leather swells.
    Vec3 pane = On(leather, 0, height);
    panes.Box(pane, {0.12f, 0.15f, 0.03f}, ember);
    boot.Box(pane - Up * 0.09f, {0.18f, 0.025f, 0.08f}, veined);
    boot.Box(pane + Up * 0.09f, {0.18f, 0.025f, 0.06f}, veined);
  }
  panes.Kindle();
  boot.Join(panes);
  boot.Box({0, 0.25f, 0.55f}, {0.23f, 0.3f, 0.3f}, veined);
  // From eaves 0.3 wide to a ridge 0.02 wide: a gable roof made of a single loft.
  boot.Loft({{{-0.15f, 0.38f, 0.44f}, {0.15f, 0.38f, 0.44f}, {0.15f, 0.38f, 0.75f}, {-0.15f, 0.38f, 0.75f}},
             {{-0.01f, 0.49f, 0.44f}, {0.01f, 0.49f, 0.44f}, {0.01f, 0.49f, 0.75f}, {-0.01f, 0.49f, 0.75f}}},
            vermilion);
  // Frame and door are thin boxes, each 0.01 further forward and the door narrower, so that the
  // frame shows around it.
  boot.Box({0, 0.25f, 0.7f}, {0.16f, 0.24f, 0.02f}, Darker(veined, 0.7f));
  boot.Box({0, 0.24f, 0.71f}, {0.11f, 0.2f, 0.02f}, teal);
  boot.Box({0, 0.115f, 0.76f}, {0.22f, 0.05f, 0.1f}, veined);
}

// Made at the origin with its toe along +z, and returned to be set in place by Boots. `isHome`
// adds windows and porch; the rest is the same for both feet.
Part Boot(bool isHome) {
  Part boot;
  Hew(boot, plinth, Darker(veined, 0.7f));
  Hew(boot, {{0.1f, 0.285f, -0.34f, 0.72f}, {0.18f, 0.275f, -0.33f, 0.7f}}, veined);
  std::vector<std::vector<Vec3>> rings;
  // One ring for each of the smoothed cuts, all in a single skin, where Hew would have left an
  // edge at each.
  for (const Cut& cut : leather) rings.push_back(Around(leather, cut.height, cut.height));
  Wrap(boot, rings, marble);
  Hew(boot, cuff, veined);
  // Weed hangs where the tide leaves it.
  std::vector<Vec3> weed = Around(plinth, 0.02f, 0.02f, 0.012f);
  // Two sines of different pace make the edge ragged. The term adds between 0.008 and 0.032, so
  // the weed ends between 0.028 and 0.052, below the plinth's top at 0.1.
  for (size_t i = 0; i < weed.size(); ++i)
    weed[i].y +=
        0.02f + 0.012f * std::sin(1.1f * static_cast<float>(i)) * std::sin(0.7f * static_cast<float>(i));
  Wrap(boot, {Around(plinth, -0.2f, -0.2f, 0.02f), weed}, {0.24f, 0.32f, 0.18f});
  // Ten studs, from 0.05 to 0.95. The next step would be 1.05, far enough past 1 that rounding
  // cannot add an eleventh.
  for (float turns = 0.05f; turns < 1; turns += 0.1f) {
    auto at = [&](float aside, float height) { return On(cuff, turns + aside, height, 0.001f); };
    // A diamond from 1.57 to 1.7, which stays inside the cuff's upright band between 1.55 and
    // 1.72.
    Hide::Boss(boot, {at(0, 1.57f), at(0.036f, 1.635f), at(0, 1.7f), at(-0.036f, 1.635f)},
               Vec3{std::sin(2 * Pi * turns), 0, std::cos(2 * Pi * turns)} * 0.025f, marble);
  }
  if (isHome) MoveIn(boot);
  Strap(boot);
  return boot;
}

// Where his knees were to be.
void Scaffold(Part& part, Vec3 foot) {
  std::vector<Vec3> corners = Oblong(foot - Forward * 0.03f, 0.5f, 0.54f);
  for (Vec3 corner : corners) part.Pole(corner, corner + Up * 1.15f, 0.02f, 0.016f, 5, darkTimber);
  for (float height : {0.35f, 0.95f}) part.Box(foot + Up * height, {0.68f, 0.025f, 0.74f}, timber);
  // The braces need corners 0 and 1, and 2 and 3, to be neighbours in the order that Oblong gives.
  part.Pole(corners[0], corners[1] + Up * 0.9f, 0.012f, 0.012f, 4, timber);
  part.Pole(corners[2], corners[3] + Up * 0.9f, 0.012f, 0.012f, 4, timber);
  // The mast stands on the upper platform, and the arm leans towards the other boot.
  Vec3 mast = foot + Up * 0.95f, arm = foot + Vec3{0.75f, 1.75f, 0.2f};
  part.Pole(mast, mast + Up * 0.75f, 0.03f, 0.024f, 5, darkTimber);
  part.Pole(mast + Up * 0.25f, arm, 0.024f, 0.018f, 5, darkTimber);
  part.Rope(mast + Up * 0.75f, arm, 0.008f, hemp);
  part.Rope(arm, arm - Up * 0.6f, 0.006f, hemp);
  // The rope is 0.6 long and the stone's top lies 0.68 - 0.08 = 0.6 below the arm, so the two just
  // touch.
  part.Box(arm - Up * 0.68f, {0.22f, 0.16f, 0.2f}, marble, 20);
}

void Boots(Draft& model) {
  constexpr float stride = 0.82f;
  Part& part = model.Add("Boots", "gate");
  // The right boot is the one lived in. The turn of 7 degrees takes the sign of the side, so both
  // toes point outwards.
  for (float side : {1.0f, -1.0f}) part.Join(Boot(side > 0), {{side * stride, 0, 0}, Quat::Yaw(side * 7)});
  // The roof's eaves lie at 1.76, a little under the cuff's top at 1.78, so that no slit shows
  // between them.
  part.Loft({Oblong({stride, 1.76f, 0}, 0.8f, 0.84f), Oblong({stride, 2.15f, 0}, 0.02f, 0.4f)}, vermilion);
  part.Pole({stride + 0.16f, 1.8f, -0.1f}, {stride + 0.16f, 2.3f, -0.1f}, 0.05f, 0.045f, 6, iron);
  Scaffold(part, {-stride, 1.78f, 0});

  // The sculptor's washing dries between the boots.
  const Vec3 from{-stride + 0.33f, 1.66f, 0.1f}, to{stride - 0.33f, 1.66f, 0.1f};
  part.Rope(from, to, 0.008f, hemp);
  const Color cloths[] = {linen, vermilion, linen, teal, linen};
  // Pegs are about 0.17 apart and each cloth is 0.11 wide, so they hang free of one another; the
  // last ends at x 0.4, before the line does at 0.49.
  for (int i = 0; i < 5; ++i) {
    Vec3 peg = Lerp(from, to, 0.12f + 0.17f * static_cast<float>(i)), edge = Right * 0.11f;
    Vec3 fall = Vec3{0, i % 2 ? -0.24f : -0.17f, 0.05f};
    Hang(part, {peg, peg + edge, peg + edge + fall, peg + fall}, cloths[i]);
  }
}

// ---- a wave that froze while it broke

constexpr Vec2 WaveProfile[] = {{-1.3f, -0.4f}, {-0.9f, 0.3f},  {-0.52f, 0.85f}, {-0.16f, 1.3f},
                                {0.15f, 1.55f}, {0.46f, 1.62f}, {0.76f, 1.46f},  {0.94f, 1.16f},
                                {0.72f, 1.26f}, {0.45f, 1.18f}, {0.25f, 0.95f},  {0.15f, 0.6f},
                                {0.22f, 0.28f}, {0.45f, 0.04f}, {0.95f, -0.4f}};
// Index of the foremost point of the crest, (0.94, 1.16). The profile holds depth and height, from
// the back over the top to here and then down the hollow front. A point added before it must raise
// this number.
constexpr int Lip = 7;

void FrozenWave(Draft& model) {
  constexpr float sizes[] = {0.02f, 0.3f,  0.52f, 0.74f, 0.9f,  1,    1.03f,
                             0.98f, 0.86f, 0.7f,  0.5f,  0.28f, 0.02f};
  constexpr int cuts = std::size(sizes), points = std::size(WaveProfile);
  const Color deep{0.16f, 0.44f, 0.56f}, pale{0.62f, 0.86f, 0.92f}, foam{0.97f, 0.99f, 1};
  Part& part = model.Add("Wave", "ice");
  Chance chance(31);
  // The jittered points are stored first and the faces are drawn from them afterwards.
  // Neighbouring faces thus share their corners; shaking each face by itself would tear the ice
  // open.
  std::vector<std::vector<Vec3>> net;
  for (int cut = 0; cut < cuts; ++cut) {
    // Runs from -1 to 1 over the thirteen cuts. Its square, halved, is taken off the depth, so the
    // ends of the wave bend back by 0.5.
    float aside = Share(cut, cuts - 1) * 2 - 1, size = sizes[cut];
    net.emplace_back();
    for (Vec2 at : WaveProfile)
      net.back().push_back({aside * 2.1f + chance(-0.05f, 0.05f), at.y * size + chance(-0.03f, 0.03f),
                            at.x * size - aside * aside * 0.5f + chance(-0.04f, 0.04f)});
  }
  for (size_t cut = 0; cut + 1 < cuts; ++cut)
    for (size_t i = 0; i + 1 < points; ++i) {
      // One step along the profile, in depth and height. Turned by a quarter it points out of the
      // ice: the first step (0.4, 0.7) gives 0.4 up and 0.7 back, and below the lip the direction
      // turns downwards.
      Vec2 along = WaveProfile[i + 1] - WaveProfile[i];
      // 1.62 is the highest point of the profile, so the shade runs from 0 to 1; what lies under
      // water counts as 0.
      float height = std::max(WaveProfile[i].y, 0.0f) / 1.62f;
      // Strips 4 to 7 take in the top, the lip and the first stretch beneath it.
      bool isCrest = i >= Lip - 3 && i <= Lip;
      part.Face({net[cut][i], net[cut][i + 1], net[cut + 1][i + 1], net[cut + 1][i]}, {0, along.x, -along.y},
                isCrest ? foam : Darker(Lerp(deep, pale, height), chance(0.92f, 1.08f)));
    }
  // The wave's spray, and what has dripped since.
  for (size_t cut = 2; cut + 2 < cuts; ++cut)
    for (float share : {0.1f, 0.4f, 0.7f}) {
      Vec3 edge = Lerp(net[cut][Lip], net[cut + 1][Lip], share);
      part.Pole(edge, edge - Up * chance(0.12f, 0.42f), 0.035f, 0.002f, 4, pale);
      part.Pole(edge + Up * 0.1f, edge + Vec3{chance(-0.1f, 0.1f), chance(0.15f, 0.36f), chance(0.1f, 0.3f)},
                0.03f, 0.003f, 4, foam);
    }
}

// ---- a table on the ice

void Candle(Part& wax, Part& flames, Vec3 foot) {
  // Wax and flame go into two parts, so that the caller can kindle the flames together and leave
  // the wax dark.
  wax.Pole(foot, foot + Up * 0.09f, 0.011f, 0.009f, 5, linen);
  flames.Pole(foot + Up * 0.09f, foot + Up * 0.135f, 0.011f, 0.002f, 5, ember);
}

// Stands at the origin and looks along +z. Nobody has brushed the snow off it.
void Chair(Part& part, const Pose& there, float back) {
  // Built around the origin in its own Part, then joined in the given pose. `back` is the height
  // of the back above the seat.
  constexpr float half = 0.058f, seat = 0.11f, leans = 0.03f;
  Part chair;
  chair.Box(Up * (seat - 0.006f), {0.13f, 0.014f, 0.13f}, darkTimber);
  chair.Box(Up * (seat + 0.008f), {0.112f, 0.016f, 0.112f}, vermilion);
  // `up` is a share of the back, which leans as it rises: with a back of 0.26, up 1 lies at height
  // 0.37 and 0.03 behind the seat's edge. Values above 1 are for the knobs.
  auto onBack = [&](float x, float up) { return Vec3{x, seat + back * up, -half - leans * up}; };
  for (float x : {half, -half}) {
    chair.Pole({x, 0, half}, {x, seat, half}, 0.007f, 0.011f, 5, darkTimber);
    chair.Pole({x, 0, -half}, onBack(x, 0), 0.008f, 0.011f, 5, darkTimber);
    chair.Pole(onBack(x, 0), onBack(x, 1.04f), 0.011f, 0.009f, 5, darkTimber);
    chair.Pole(onBack(x, 1.04f), onBack(x, 1.12f), 0.015f, 0.004f, 5, gold);
  }
  for (float x : {-0.03f, 0.0f, 0.03f})
    chair.Pole(onBack(x, 0.2f), onBack(x, 0.8f), 0.008f, 0.008f, 4, timber);
  chair.Box(onBack(0, 0.2f), {half * 2, 0.018f, 0.012f}, darkTimber);
  chair.Box(onBack(0, 0.87f), {half * 2, back * 0.2f, 0.014f}, darkTimber);
  // The board below ends at 0.97 of the back, so the snow lies on its upper edge.
  chair.Box(onBack(0, 0.98f), {half * 1.8f, 0.014f, 0.022f}, snow);
  part.Join(chair, there);
}

// It hangs in folds from all four edges of a table.
void Tablecloth(Part& part, Vec3 middle, float width, float depth, float fall) {
  std::vector<Vec3> top = Oblong(middle, width, depth);
  part.Face(top, Up, linen);
  for (size_t i = 0; i < top.size(); ++i) {
    Vec3 from = top[(i + 1) % top.size()], to = top[i], along = (to - from).Normalized(),
         out = ((from + to) * 0.5f - middle).Normalized();
    // A whole number of folds, so that the wave stands at its crest at both ends of each side: 1.6
    // gives 16 folds and 64 strips, 0.4 gives 4 and 16.
    float folds = std::round((to - from).Length() / 0.1f);
    part.Cloth(
        static_cast<int>(folds) * 4, 2,
        [&](float across, float down) {
          // Close to 0 along most of the side, but -1 and 1 at its ends. There the cloth also
          // moves along the edge by as much as it moves out, and so meets the next side on the
          // diagonal instead of gaping at the corner.
          float corner = std::pow(across * 2 - 1, 7.0f),
                wave = 0.022f + 0.014f * std::cos(2 * Pi * folds * across);
          return Corner{Lerp(from, to, across) + (out + along * corner) * (wave * down) - Up * (fall * down)};
        },
        linen);
  }
}

// `inward` is the sign of z towards the middle of the table and shifts the glass that way; 0
// leaves it level with the plate, for the head of the table.
void Cover(Part& part, Vec3 place, float inward) {
  part.Pole(place, place + Up * 0.008f, 0.034f, 0.05f, 10, gold);
  part.Pole(place + Up * 0.006f, place + Up * 0.01f, 0.036f, 0.036f, 10, linen);
  Vec3 glass = place + Vec3{0.07f, 0, inward * 0.04f};
  part.Pole(glass, glass + Up * 0.03f, 0.012f, 0.004f, 5, gold);
  part.Pole(glass + Up * 0.03f, glass + Up * 0.06f, 0.008f, 0.017f, 6, vermilion);
}

// Stands on ice of its own. The jaws of a whale hold a chandelier above it.
void Feast(Draft& model) {
  constexpr float ice = 0.1f, top = ice + 0.2f;
  Part &part = model.Add("Feast", "hull"), flames;
  Tablecloth(part, Up * top, 1.6f, 0.4f, 0.15f);
  for (float x : {-0.7f, 0.0f, 0.7f})
    for (float z : {-0.12f, 0.12f})
      part.Pole({x, ice, z}, {x, top - 0.01f, z}, 0.016f, 0.022f, 6, darkTimber);
  // Five places from -0.6 to 0.6. The bound of 0.7 leaves room for rounding, so the last one is
  // not lost.
  for (float x = -0.6f; x < 0.7f; x += 0.3f) {
    for (float side : {1.0f, -1.0f}) {
      bool isDrawnBack = x > 0.5f && side > 0;  // for whoever comes
      // A chair looks along +z, so those on the +z side are turned by 180 to face the table.
      Chair(part,
            {{x, ice, side * (isDrawnBack ? 0.46f : 0.33f)},
             Quat::Yaw((side > 0 ? 180 : 0) + (isDrawnBack ? 35 : 0))},
            0.26f);
      Cover(part, {x, top, side * 0.13f}, -side);
    }
    // Half a step beyond each cover; the last stands at x 0.75, still on the table, which ends at
    // 0.8.
    Candle(part, flames, {x + 0.15f, top, 0});
  }
  // The head of the table has a chair with a higher back, turned by 90 to look along +x.
  Chair(part, {{-0.98f, ice, 0}, Quat::Yaw(90)}, 0.44f);
  Cover(part, {-0.72f, top, 0}, 0);
  part.Pole({0.02f, top, 0}, {0.02f, top + 0.08f, 0}, 0.05f, 0.07f, 8, gold);

  const Vec3 hook{0, 1.5f, 0}, crown{0, 1.12f, 0};
  for (float side : {1.0f, -1.0f}) {
    // Both jaws begin below the ice and end in the same point, 0.1 above the hook, where the
    // chandelier's rope begins.
    Vec3 jaw[] = {{side * 1.12f, -0.1f, -0.26f},
                  {side * 1.16f, 0.6f, -0.2f},
                  {side * 0.8f, 1.25f, -0.08f},
                  hook + Up * 0.1f};
    JawBone(part, jaw, 0.075f);
  }
  part.Rope(hook + Up * 0.1f, crown, 0.008f, iron);
  part.Loft({Ring(crown, 0.26f, 8), Ring(crown + Up * 0.025f, 0.27f, 8)}, gold);
  for (Vec3 arm : Ring(crown + Up * 0.025f, 0.24f, 8)) {
    part.Rope(hook - Up * 0.1f, arm, 0.005f, iron);
    Candle(part, flames, arm);
  }
  // Comes after the last candle and before the join, since the flames must all be gathered by then
  // and nothing else of the feast may be lit.
  flames.Kindle();
  part.Join(flames);
}

// ---- a kite as large as a topsail, and who hangs from it. All that flies is a part of its own.

void Kite(Draft& model) {
  Part& rock = model.Add("Post", "masonry");
  rock.Pole(Up * -0.2f, Up * 0.5f, 0.06f, 0.05f, 6, darkTimber);
  rock.Pole(Up * 0.3f, Up * 0.42f, 0.1f, 0.1f, 8, hemp);

  Part &flight = model.Add("Flight", "hull"), kite;
  // The origin of the flying part lies inside the hemp on the post, and its rope starts there; if
  // the part is turned, the rope's lower end stays on the post.
  flight.pose.position = Up * 0.36f;
  const Vec3 aloft{0, 2, -2.2f};
  // The keel stands forward and the wing tips lie back, so the four triangles that meet at the
  // keel make a folded sail and not a flat one.
  const Vec3 head{0, 1.1f, 0}, left{-0.85f, 0.35f, -0.12f}, right{0.85f, 0.35f, -0.12f}, keel{0, 0.3f, 0.1f},
      tail{0, -1, 0};
  Hang(kite, {head, left, keel}, vermilion);
  Hang(kite, {head, keel, right}, Darker(vermilion, 1.15f));
  Hang(kite, {left, tail, keel}, Darker(vermilion, 0.9f));
  Hang(kite, {keel, tail, right}, vermilion);
  kite.Pole(head, tail, 0.018f, 0.014f, 4, timber);
  kite.Pole(left, right, 0.014f, 0.014f, 4, timber);
  // The kite has eyes.
  for (float x : {-0.24f, 0.24f}) {
    kite.Pole({x, 0.5f, 0.02f}, {x, 0.5f, 0.075f}, 0.13f, 0.13f, 9, linen);
    kite.Pole({x, 0.48f, 0.07f}, {x, 0.48f, 0.1f}, 0.06f, 0.06f, 7, iron);
  }
  Vec3 before = tail;
  for (int i = 1; i < 7; ++i) {
    // Reckoned from the tail's root, not from the last knot, so the sideways swing does not add
    // up; `before` serves for the rope between knots.
    Vec3 next = tail + Vec3{0.22f * std::sin(static_cast<float>(i) * 0.9f), -0.26f * static_cast<float>(i),
                            -0.08f * static_cast<float>(i)};
    kite.Rope(before, next, 0.012f, hemp);
    for (float side : {-1.0f, 1.0f})
      Hang(kite, {next, next + Vec3{side * 0.15f, 0.07f, 0}, next + Vec3{side * 0.15f, -0.07f, 0}},
           i % 2 ? gold : teal);
    before = next;
  }
  // The man below holds on to the spar with both hands.
  const Vec3 neck{0, -0.22f, 0.24f};
  for (float x : {-0.09f, 0.09f}) {
    kite.Pole(neck + Vec3{x * 0.6f, 0, 0}, Vec3{x * 2, 0.3f, 0.1f}, 0.022f, 0.016f, 5, linen);
    kite.Pole(neck + Vec3{x * 0.5f, -0.24f, 0}, neck + Vec3{x, -0.5f, -0.08f}, 0.03f, 0.022f, 5, teal);
  }
  kite.Loft({Ring(neck - Up * 0.26f, 0.055f, 7), Ring(neck, 0.07f, 7)}, linen);
  kite.Loft({Ring(neck + Up * 0.02f, 0.03f, 7), Ring(neck + Up * 0.08f, 0.05f, 7),
             Ring(neck + Up * 0.14f, 0.03f, 7)},
            {0.84f, 0.62f, 0.48f});
  // Tilts the kite with its tail and the man as one piece around the kite's own middle, and then
  // lifts it to its place above and behind the post.
  flight.Join(kite, {aloft, Quat::FromEuler({-24, 0, 0})});
  flight.Rope({}, aloft + Up * 0.15f, 0.012f, hemp);
}

const PropList props{{"boots", Boots}, {"frozen-wave", FrozenWave}, {"feast", Feast}, {"kite", Kite}};

}  // namespace
