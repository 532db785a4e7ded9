// Quays. Ships lie along their front; the middle of a quay is the shore.

#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stowage.h"

namespace {

// A quay runs along x from -Half to Half, and z grows from Back on the land to Front over the
// water. Top is the height of the stone, and what lies on it is lifted by a few thousandths so
// that no two faces share one plane.
constexpr float Top = 0.09f, Front = 0.42f, Back = -0.7f, Half = 1.5f;

const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, iron{0.17f, 0.16f, 0.18f},
    hemp{0.76f, 0.66f, 0.46f}, white{0.96f, 0.94f, 0.88f}, lamp{1.0f, 0.72f, 0.34f}, gold{1.0f, 0.78f, 0.28f},
    scarlet{0.72f, 0.13f, 0.13f}, snow{0.93f, 0.96f, 1.0f}, teak{0.52f, 0.36f, 0.24f};

// Faces of blocks take the first colour, and paving and edge the second. The rough core and the
// steps are darker shades of the second as well.
struct Stone {
  Color wall, paving;
};
const Stone plain{{0.62f, 0.58f, 0.52f}, {0.70f, 0.66f, 0.59f}},
    marble{{0.86f, 0.82f, 0.74f}, {0.94f, 0.91f, 0.84f}},
    sandstone{{0.78f, 0.58f, 0.42f}, {0.84f, 0.68f, 0.50f}},
    granite{{0.36f, 0.40f, 0.47f}, {0.50f, 0.55f, 0.62f}}, boarded{{0.46f, 0.50f, 0.48f}, teak};

// Where stairs lead down to the boats, one slab of the edge is left out.
constexpr float Slab = 0.3f, Ledge = 0.05f, StairsBegin = -0.6f, StairsEnd = StairsBegin + Slab;

// ---- what each of them has

// A face of blocks in courses, which its shader draws.
void Lay(Part& part, Vec3 from, Vec3 to, Vec3 out, Color stone) {
  // The height of both ends is ignored: the face reaches from deep up to Top whatever from.y and
  // to.y hold.
  constexpr float course = 0.0467f, deep = -0.6f;
  // LayStones sets the size of blocks for a part, so the wall gets a part of its own and is joined
  // only when that is done.
  Part wall;
  wall.Face({{from.x, deep, from.z}, {to.x, deep, to.z}, {to.x, Top, to.z}, {from.x, Top, from.z}}, out,
            Darker(stone, 0.94f));
  wall.LayStones({0.16f, course});
  part.Join(wall);
}

// Body ends 0.004 behind front and this face stands 0.004 before it, so the core never shows
// through the blocks.
void Wall(Part& part, const Stone& stone, float from, float to, float front = Front) {
  Lay(part, {from, 0, front + 0.004f}, {to, 0, front + 0.004f}, Forward, stone.wall);
}

// The same on the side that looks to +x or -x.
void EndWall(Part& part, Chance& chance, const Stone& stone, float x) {
  // The sign of x alone decides which way the wall looks. An end at x = 0 or below looks to -x, so
  // a right-hand end has to lie above zero.
  Vec3 out{x > 0 ? 1.0f : -1.0f, 0, 0};
  Lay(part, {x + 0.004f * out.x, 0, Back}, {x + 0.004f * out.x, 0, Front}, out, stone.wall);
  // Stones fill what was dug for it.
  for (float z = Back; z < 0.3f; z += 0.09f)
    for (float away : {0.05f, 0.14f}) {
      // Two rows lie 0.05 and 0.14 away from the wall, and their tops slope down from it: at 0.14
      // the slope takes off 0.035. One draw scales all three sides, so a stone keeps its
      // proportions.
      Vec3 size = Vec3{0.075f, 0.16f, 0.075f} * chance(0.65f, 1.3f),
           top{x + out.x * (away + chance(-0.02f, 0.02f)), Top - chance(0.01f, 0.03f) - 0.25f * away, z};
      // The place is given as far below the wanted top as the stone is high, so a big stone goes
      // deeper into the heap instead of rising above the quay.
      Cobble(part, chance, top - Up * size.y + Forward * chance(-0.03f, 0.03f), size,
             Darker(stone.wall, chance(0.7f, 1)));
    }
}

// Lays seven rows of stones from Back to the inner side of the edge, then the slabs of the edge
// itself. With hasStairs the slab that begins at StairsBegin is left out, which needs a from that
// lies a whole number of slabs before it, as -Half does: three of 0.3 make 0.9.
void Pave(Part& part, Chance& chance, const Stone& stone, float from, float to, bool hasStairs = false) {
  constexpr int rows = 7;
  constexpr float joint = 0.005f;
  for (int row = 0; row < rows; ++row) {
    float near = Lerp(Back, Front - Ledge, Share(row, rows)),
          far = Lerp(Back, Front - Ledge, Share(row + 1, rows)) - joint;
    // Odd rows begin half a stone early and are cut off at from, so that joints do not line up.
    // From -1.5 such a row starts at -1.61, and its first stone reaches from -1.5 to -1.395. The
    // 0.02 at the end keeps out a last stone too narrow to see.
    for (float x = from - (row % 2 ? 0.11f : 0); x < to - 0.02f; x += 0.22f) {
      float left = std::max(x, from), right = std::min(x + 0.22f, to) - joint;
      // Body's top lies at Top exactly, so the paving floats 0.002 above it, and the dark core
      // shows in the joints.
      part.Face({{left, Top + 0.002f, near},
                 {right, Top + 0.002f, near},
                 {right, Top + 0.002f, far},
                 {left, Top + 0.002f, far}},
                Up, Darker(stone.paving, chance(0.82f, 1.03f)));
    }
  }
  Part edge;
  // Slabs cover z from Front - Ledge, where the rows end, to 0.01 beyond Front, and stand 0.011
  // above the paving. Since x is a sum of floats, the stairs are found with a tolerance, and the
  // bound stops 0.01 short, lest rounding add one more slab.
  for (float x = from; x < to - 0.01f; x += Slab)
    if (!hasStairs || std::fabs(x - StairsBegin) > 0.01f)
      edge.Box({x + Slab / 2, Top - 0.002f, Front - 0.02f}, {Slab - 0.006f, 0.03f, Ledge + 0.01f},
               Darker(stone.paving, chance(0.95f, 1.08f)));
  // Each is one stone.
  edge.LayStones({10, 10});
  part.Join(edge);
}

// All but its paving: a block of stone that ends in the land.
void Body(Part& part, const Stone& stone, float from, float to, float front = Front) {
  // Centre and height are chosen so that the block reaches from -0.6 to Top. It is moved back by
  // 0.004 to leave room for the faces that Wall lays before it.
  part.Box({(from + to) / 2, (Top - 0.6f) / 2, (front + Back) / 2 - 0.004f},
           {to - from, Top + 0.6f, front - Back}, Darker(stone.paving, 0.6f));
}

// They end below the edge, over which ropes lead to the ships.
constexpr float PileTop = Top - 0.012f;

// A round trunk with an iron band.
void Piles(Part& part, std::initializer_list<float> places) {
  for (float x : places) {
    // With a radius of 0.018 the trunk comes no nearer than Front + 0.008, just clear of the
    // wall's face at Front + 0.004.
    const Vec3 foot{x, 0, Front + 0.026f};
    // The foot is at height 0, so these heights are those of the quay itself, from -0.5 up to
    // PileTop. The last radius of 0 closes the trunk.
    const Girth trunk[] = {{-0.5f, 0.018f},
                           {PileTop - 0.004f, 0.0165f},
                           {PileTop, 0.0135f, 1.25f},
                           {PileTop + 0.001f, 0, 1.5f}},
                band[] = {
                    {PileTop - 0.022f, 0.0185f}, {PileTop - 0.014f, 0.0185f}, {PileTop - 0.013f, 0.016f}};
    // The band is about 0.002 wider than the trunk, or the two surfaces would run into each other.
    AddRound(part, foot, trunk, 10, darkTimber);
    AddRound(part, foot, band, 10, iron);
  }
}

// Each turn is a strip of three rings, wide in the middle and drawn in above and below, which from
// outside looks like a round rope. The second turn lies 0.008 higher and is 0.86 as wide: for a
// radius of 0.027 the widest rings are 0.027 and 0.0232.
void Coil(Part& part, Vec3 place, float radius) {
  for (int turn = 0; turn < 2; ++turn)
    part.Tube(3, 8, [&](int ring, int side) {
      float angle = -2 * Pi * Share(side, 8), out = radius * (ring == 1 ? 1 : 0.72f) * (turn ? 0.86f : 1);
      return Part::Knot{{place + Vec3{std::sin(angle) * out,
                                      0.008f * static_cast<float>(turn) + 0.005f * static_cast<float>(ring),
                                      std::cos(angle) * out}},
                        Darker(hemp, ring == 1 ? 1 : 0.7f)};
    });
}

// Tongues of fire over embers.
void Flames(Part& part, Vec3 foot) {
  const Color ember{0.86f, 0.26f, 0.08f}, blaze{1.0f, 0.50f, 0.14f}, heart{1.0f, 0.84f, 0.42f};
  part.Pole(foot, foot + Up * 0.007f, 0.021f, 0.014f, 7, ember);
  constexpr int tongues = 5;
  for (int i = 0; i < tongues; ++i) {
    // Each tongue starts 0.011 from the middle, bulges to 0.014 and closes in to 0.005 at its tip.
    // They stand 72 degrees apart.
    Vec3 out = Quat::Yaw(360 * Share(i, tongues)) * Forward, root = foot + out * 0.011f,
         bend = root + out * 0.003f + Up * 0.014f;
    part.Pole(root, bend, 0.007f, 0.0075f, 5, blaze);
    // Tongues 0, 2 and 4 are tall and bright, 1 and 3 short and darker. As the number is odd, two
    // tall ones stand side by side, which keeps the ring from looking regular.
    part.Pole(bend, foot + out * 0.005f + Up * (i % 2 ? 0.032f : 0.041f), 0.0075f, 0.0004f, 5,
              i % 2 ? blaze : lamp);
  }
  // The bright middle rises to 0.055, above the tallest tongue at 0.041, and its tip leans a
  // little to +x.
  part.Pole(foot + Up * 0.006f, foot + Up * 0.026f, 0.008f, 0.01f, 5, heart);
  part.Pole(foot + Up * 0.026f, foot + Vec3{0.004f, 0.055f, 0}, 0.01f, 0.0004f, 5, heart);
}

// A stump of timber with an iron pin, which no rope slips over.
void Bollard(Part& part, float x) {
  // At 0.07 behind Front the stump stands on the paving, just inside the slabs of the edge, which
  // begin 0.05 behind it.
  Vec3 foot{x, Top, Front - 0.07f};
  part.Pole(foot, foot + Up * 0.046f, 0.0125f, 0.0115f, 8, darkTimber);
  part.Pole(foot + Up * 0.046f, foot + Up * 0.049f, 0.0115f, 0.009f, 8, timber);
  part.Pole(foot + Up * 0.034f - Right * 0.024f, foot + Up * 0.034f + Right * 0.024f, 0.0035f, 0.0035f, 5,
            iron);
}

// Each quay has the two that ships are made fast to.
void Bollards(Part& part, std::initializer_list<float> others) {
  // These two are placed here and not by the callers, so a quay that calls this cannot forget or
  // move them. The others must not repeat them.
  for (float x : {-0.8f, 0.8f}) Bollard(part, x);
  for (float x : others) Bollard(part, x);
}

// Only the glass goes into lights, since Finish kindles that whole part; post and roof go into the
// other. FarQuay draws its lamps at the same heights, 0.15 to 0.185 above the foot, so both have
// to change together.
void Lantern(Part& lights, Part& part, Vec3 foot, Color post) {
  part.Pole(foot, foot + Up * 0.014f, 0.013f, 0.008f, 6, post);
  part.Pole(foot, foot + Up * 0.15f, 0.005f, 0.004f, 5, post);
  lights.Pole(foot + Up * 0.15f, foot + Up * 0.185f, 0.011f, 0.016f, 6, lamp);
  part.Pole(foot + Up * 0.185f, foot + Up * 0.205f, 0.02f, 0.003f, 6, post);
}

// With stairs down to the boats, which lie within it.
void Walls(Part& part, Chance& chance, const Stone& stone) {
  constexpr float landing = 0.07f, low = 0.01f;
  // The middle stretch stands back by Ledge, which leaves a notch 0.3 long and 0.05 deep for the
  // stairs. Only the first entry names its type; the others take it over.
  for (auto [from, to, front] : {std::tuple{-Half, StairsBegin, Front},
                                 {StairsBegin, StairsEnd, Front - Ledge},
                                 {StairsEnd, Half, Front}}) {
    Body(part, stone, from, to, front);
    Wall(part, stone, from, to, front);
  }
  // The two cheeks of the notch look at each other: the one at StairsBegin to +x, the one at
  // StairsEnd to -x.
  for (float x : {StairsBegin, StairsEnd})
    Lay(part, {x, 0, Front - Ledge}, {x, 0, Front}, x < StairsEnd ? Right : -Right, stone.wall);
  constexpr int steps = 5;
  // What the landing leaves of the slab is shared by the steps: 0.3 less 0.07, divided by five,
  // makes 0.046 for each.
  constexpr float tread = (Slab - landing) / steps;
  Part stairs;
  // The loop runs once more than there are steps, and the last round makes the landing. Heights
  // fall towards +x in sixths of the way from Top to low: the first step lies at about 0.077, one
  // riser below the quay, and the landing at 0.01.
  for (int i = 0; i <= steps; ++i) {
    float high = Lerp(low, Top, Share(steps - i, steps + 1)), wide = i < steps ? tread : landing;
    // Each is a block down to -0.3, not a thin tread. Its front is flush with the walls on both
    // sides, at Front + 0.004, and its back goes into the recessed wall, so no gap opens behind
    // it.
    stairs.Box({StairsBegin + tread * static_cast<float>(i) + wide / 2, (high - 0.3f) / 2, Front - Ledge / 2},
               {wide, high + 0.3f, Ledge + 0.008f}, Darker(stone.paving, i % 2 ? 0.94f : 1));
  }
  // The same size of block as in Lay, so that stairs and walls look built of one stone.
  stairs.LayStones({0.16f, 0.0467f});
  part.Join(stairs);
  for (float end : {-Half, Half}) EndWall(part, chance, stone, end);
}

// Comes last for each quay. The lights are kindled while they are still a part of their own, for
// once they are joined nothing tells them from stone.
void Finish(Part& part, Part& body, Part& lights) {
  lights.Kindle();
  part.Join(lights);
  part.Join(body);
}

// All of an ordinary quay that is stone.
void Stonework(Part& body, Chance& chance, const Stone& stone) {
  // Walls, rubble and paving draw from one Chance in turn, so a draw that is added or moved here
  // changes the look of whatever comes after it.
  Walls(body, chance, stone);
  Pave(body, chance, stone, -Half, Half, true);
}

// Each half-way between two bollards, or it would seem to grow out of one. No pile stands where ropes lead
// from the two at the ends to a ship.
constexpr float lampPlaces[] = {-1, -0.4f, 0.2f, 1};
// A list and not an array, because Piles takes one, and HalfQuay gives it places of its own in
// braces.
constexpr std::initializer_list<float> pilePlaces = {-1.4f, -1, 0.2f, 1, 1.4f};

// Together with the two from Bollards they stand at -1.2, -0.8, 0, 0.4, 0.8 and 1.2. The
// lampPlaces are the middles of gaps in this row, so whoever moves a bollard must look at them
// too.
void Berths(Part& body) {
  Bollards(body, {-1.2f, 0, 0.4f, 1.2f});
  for (float x : {-1.12f, -0.05f, 0.72f}) Coil(body, {x, Top + 0.002f, 0.26f}, 0.027f);
}

void Quay(Draft& model) {
  // The reference belongs to part alone; body and lights are empty parts of this function. They
  // are filled apart and come together in Finish.
  Part &part = model.Add("Quay", "masonry"), body, lights;
  Chance chance(6);
  Stonework(body, chance, plain);
  Piles(body, pilePlaces);
  Berths(body);
  for (float x : lampPlaces) Lantern(lights, body, {x, Top, Front - 0.14f}, iron);
  Finish(part, body, lights);
}

// Boards on stone, and round paper lanterns between lacquered posts.
void EasternQuay(Draft& model) {
  Part &part = model.Add("Quay", "masonry"), body, lights;
  Chance chance(31);
  Walls(body, chance, boarded);
  constexpr int boards = 34;
  for (int i = 0; i < boards; ++i) {
    float left = Lerp(-Half, Half, Share(i, boards)),
          right = Lerp(-Half, Half, Share(i + 1, boards)) - 0.006f, high = Top + 0.002f,
          end = Front + chance(0, 0.012f);
    // Boards that touch the stairs end at the ledge, or they would cover the way down: these are
    // 10 to 13. The draw for the ragged end is made before, so it is used up for these boards as
    // well.
    if (right > StairsBegin && left < StairsEnd) end = Front - Ledge;
    body.Face({{left, high, Back}, {right, high, Back}, {right, high, end}, {left, high, end}}, Up,
              Darker(teak, chance(0.78f, 1.12f)));
  }
  // A beam along the ends of the boards, with a gap at the stairs. It reaches 0.014 beyond Front,
  // and the boards at most 0.012, so it hides how uneven they are.
  for (auto [from, to] : {std::pair{-Half, StairsBegin}, {StairsEnd, Half}})
    body.Box({(from + to) / 2, Top - 0.004f, Front + 0.006f}, {to - from, 0.03f, 0.016f}, Darker(teak, 0.7f));
  for (float x : pilePlaces) {
    body.Pole({x, -0.5f, Front + 0.028f}, {x, Top + 0.06f, Front + 0.028f}, 0.016f, 0.016f, 6, scarlet);
    body.Pole({x, Top + 0.06f, Front + 0.028f}, {x, Top + 0.085f, Front + 0.028f}, 0.02f, 0.003f, 6, gold);
  }
  Berths(body);
  for (float x : lampPlaces) {
    // The lantern does not stand on its post but hangs 0.045 beside it, from a cross-piece that
    // sticks out a little on both sides.
    Vec3 foot{x, Top, Front - 0.14f}, arm = foot + Up * 0.2f, hung = arm + Right * 0.045f;
    body.Pole(foot, arm, 0.007f, 0.006f, 5, scarlet);
    body.Rope(arm - Right * 0.02f, hung + Right * 0.01f, 0.004f, scarlet);
    // Four rings from the bottom up, narrow, wide, wide and narrow, give the paper its belly. The
    // highest stays 0.008 below the arm.
    lights.Loft({Ring(hung - Up * 0.055f, 0.01f, 7), Ring(hung - Up * 0.042f, 0.02f, 7),
                 Ring(hung - Up * 0.022f, 0.02f, 7), Ring(hung - Up * 0.008f, 0.01f, 7)},
                {1.0f, 0.46f, 0.26f});
  }
  Finish(part, body, lights);
}

// Somebody has swept the way to the ships, and no more.
void NorthernQuay(Draft& model) {
  Part &part = model.Add("Quay", "masonry"), body, lights;
  Chance chance(44);
  Stonework(body, chance, granite);
  Piles(body, pilePlaces);
  for (float x : pilePlaces)
    body.Pole({x, PileTop - 0.002f, Front + 0.026f}, {x, PileTop + 0.015f, Front + 0.026f}, 0.019f, 0.008f, 6,
              snow);
  // Thirteen heaps along the land side. Their middles lie at most 0.16 from Back and they are at
  // most 0.21 wide to each side, so the front half stays swept.
  for (float x = -1.4f; x < 1.45f; x += 0.22f) {
    Vec3 middle{x + chance(-0.05f, 0.05f), Top, Back + chance(0.04f, 0.16f)};
    float size = chance(0.12f, 0.21f);
    // Heights and widths grow with size, so heaps differ in scale and not in shape: one of 0.2 is
    // 0.043 high. The lowest ring lies below the paving, so no gap shows under the snow.
    const Girth heap[] = {{-0.01f, size, 0.93f},
                          {0.08f * size, 0.87f * size},
                          {0.17f * size, 0.58f * size},
                          {0.21f * size, 0.22f * size},
                          {0.215f * size, 0}};
    AddRound(body, middle, heap, 10, Darker(snow, chance(0.95f, 1)), chance(0.7f, 1), chance(0, 180));
  }
  Berths(body);
  // Fire in iron baskets.
  for (float x : lampPlaces) {
    Vec3 foot{x, Top, Front - 0.14f}, fire = foot + Up * 0.1f;
    // Three legs, 120 degrees apart, meet in the point on which the basket stands.
    for (int leg = 0; leg < 3; ++leg)
      body.Rope(foot + Quat::Yaw(static_cast<float>(leg) * 120) * Forward * 0.025f, fire, 0.004f, iron);
    body.Pole(fire, fire + Up * 0.03f, 0.014f, 0.024f, 7, iron);
    // The flames begin just below the rim, where the basket is about 0.023 wide and the embers
    // 0.021, so these fill it without coming through the iron.
    Flames(lights, fire + Up * 0.027f);
  }
  Finish(part, body, lights);
}

// Red stone and white posts, with a band of tiles.
void SouthernQuay(Draft& model) {
  Part &part = model.Add("Quay", "masonry"), body, lights;
  Chance chance(52);
  Stonework(body, chance, sandstone);
  // White comes twice, so that it parts the two colours. The 48 tiles are a multiple of four, and
  // the pattern comes out even at the end.
  const Color tiles[] = {{0.16f, 0.44f, 0.56f}, white, {0.80f, 0.36f, 0.20f}, white};
  constexpr int count = 48;
  for (int i = 0; i < count; ++i) {
    float left = Lerp(-Half, Half, Share(i, count)), right = Lerp(-Half, Half, Share(i + 1, count)) - 0.004f;
    // At 0.004 above Top the tiles lie over the paving, which is at 0.002; at the same height the
    // two would flicker.
    body.Face({{left, Top + 0.004f, 0.3f},
               {right, Top + 0.004f, 0.3f},
               {right, Top + 0.004f, 0.35f},
               {left, Top + 0.004f, 0.35f}},
              Up, tiles[i % 4]);
  }
  for (float x : pilePlaces) {
    body.Pole({x, -0.5f, Front + 0.028f}, {x, Top + 0.02f, Front + 0.028f}, 0.022f, 0.02f, 7, white);
    body.Pole({x, Top + 0.02f, Front + 0.028f}, {x, Top + 0.04f, Front + 0.028f}, 0.021f, 0.01f, 7, tiles[0]);
  }
  Berths(body);
  for (float x : lampPlaces) Lantern(lights, body, {x, Top, Front - 0.14f}, white);
  Finish(part, body, lights);
}

// As the stone is a template argument, each FarQuay<...> is a plain function of a Draft, like the
// other quays, and fits into the list below. The argument has to be an object with static storage,
// as the stones above are.
template <const Stone& stone>
void FarQuay(Draft& model) {
  // No Chance is needed: one block, one front and one top stand for the courses, stairs and
  // paving.
  Part &part = model.Add("Quay", "masonry"), body, lights;
  Body(body, stone, -Half, Half);
  body.Face({{-Half, -0.6f, Front}, {Half, -0.6f, Front}, {Half, Top, Front}, {-Half, Top, Front}}, Forward,
            Darker(stone.wall, 0.9f));
  body.Face({{-Half, Top + 0.002f, Back},
             {Half, Top + 0.002f, Back},
             {Half, Top + 0.002f, Front},
             {-Half, Top + 0.002f, Front}},
            Up, Darker(stone.paving, 0.94f));
  for (float x : {-1.4f, -1.0f, 0.2f, 1.0f})
    body.Rope({x, -0.3f, Front + 0.02f}, {x, PileTop, Front + 0.02f}, 0.02f, darkTimber);
  // Just the glass, without posts, at the places and heights that Lantern gives it, so the lights
  // do not jump when one model takes the place of the other.
  for (float x : lampPlaces)
    lights.Rope({x, Top + 0.15f, Front - 0.14f}, {x, Top + 0.185f, Front - 0.14f}, 0.014f, lamp);
  Finish(part, body, lights);
}

// ---- two that nobody takes for each other

// Money and stone have run out in the middle. What is missing is planks, scaffolding, and blocks that wait.
void HalfQuay(Draft& model) {
  Part &part = model.Add("Quay", "masonry"), body, lights;
  Chance chance(9);
  // The stone ends here, and planks go on to Half. It must stay above zero, since EndWall tells
  // from the sign of x which way to look.
  constexpr float end = 0.15f;
  Body(body, sandstone, -Half, end);
  Wall(body, sandstone, -Half, end);
  for (float side : {-Half, end}) EndWall(body, chance, sandstone, side);
  Pave(body, chance, sandstone, -Half, end);
  // Every other stone of the end waits for its neighbour.
  for (int row = 0; row < 3; ++row)
    for (float z = Back + (row % 2 ? 0.08f : 0.16f); z < Front - 0.1f; z += 0.32f) {
      // Each sticks out from the end by its own length. Odd rows start 0.08 nearer to Back, so the
      // teeth of one row do not stand right above those of the next.
      float length = chance(0.05f, 0.1f);
      body.Box({end + length / 2, Top - 0.026f - 0.045f * static_cast<float>(row), z + 0.078f},
               {length, 0.041f, 0.15f}, Darker(sandstone.wall, chance(0.8f, 1.05f)));
    }
  // Planks of 0.052 every 0.06, so one sees through between them. They are flush with Top and
  // shifted by up to 0.012 along z, which makes their ends uneven.
  for (float x = end + 0.03f; x < Half; x += 0.06f)
    body.Box({x, Top - 0.008f, (Front - 0.25f) / 2 + chance(-0.012f, 0.012f)},
             {0.052f, 0.016f, Front + 0.25f}, Darker(timber, chance(0.95f, 1.5f)));
  // A rough fill on the land side, up to z = -0.2. The planks begin near -0.25 and so rest on it.
  body.Box({(end + Half) / 2, -0.2f, -0.45f}, {Half - end, 0.56f, 0.5f}, Darker(sandstone.wall, 0.75f));
  Piles(body, {-1.4f, -0.9f, -0.4f, 0.3f, 0.9f, 1.2f, 1.46f});
  Bollards(body, {-1.2f, -0.2f, 0.4f});
  // Poles, ledgers and boards, as high as the wall that was to stand here.
  for (float x : {0.35f, 0.7f, 1.05f})
    for (float z : {-0.5f, -0.32f})
      body.Pole({x, 0, z}, {x, 0.5f, z}, 0.009f, 0.007f, 5, Darker(timber, 1.2f));
  for (float y : {0.2f, 0.34f}) {
    // The boards fit between the two rows of poles, at z = -0.5 and -0.32, and go 0.05 beyond the
    // outer ones.
    body.Box({0.7f, y, -0.41f}, {0.8f, 0.01f, 0.17f}, Darker(timber, 1.5f));
    body.Rope({0.3f, y + 0.05f, -0.32f}, {1.1f, y + 0.05f, -0.32f}, 0.005f, hemp);
  }
  body.Rope({0.35f, 0, -0.31f}, {0.7f, 0.34f, -0.31f}, 0.006f, timber);
  // Five blocks, then four, then three. Each row begins one block later and is moved back by half
  // a block, so every block lies across a joint of the row below.
  for (int row = 0; row < 3; ++row)
    for (int i = row; i < 5; ++i)
      body.Box({0.42f + 0.11f * (static_cast<float>(i) - 0.5f * static_cast<float>(row)),
                0.13f + 0.055f * static_cast<float>(row), -0.6f},
               {0.1f, 0.052f, 0.09f}, Darker(sandstone.paving, chance(0.85f, 1.1f)));
  // Nobody is to fall off: red and white.
  for (int i = 0; i < 8; ++i)
    body.Box({end + 0.05f, Top + 0.055f, Lerp(-0.2f, 0.36f, Share(i, 7))}, {0.01f, 0.022f, 0.08f},
             i % 2 ? white : scarlet);
  // The boards are as long as they are far apart, 0.08, and so form one rail from -0.24 to 0.40,
  // which these three posts carry.
  for (float z : {-0.22f, 0.08f, 0.38f})
    body.Rope({end + 0.05f, Top, z}, {end + 0.05f, Top + 0.07f, z}, 0.006f, timber);
  for (float x : {-0.95f, -0.45f}) Lantern(lights, body, {x, Top, Front - 0.14f}, iron);
  Lantern(lights, body, {1.35f, Top, Front - 0.1f}, timber);
  Finish(part, body, lights);
}

// White stone, and a carpet from the gangway up to whoever receives one.
void RoyalQuay(Draft& model) {
  Part &part = model.Add("Quay", "masonry"), body, lights;
  Chance chance(21);
  Stonework(body, chance, marble);
  // Half the width, as the faces reach from -wide to wide.
  constexpr float carpet = 0.11f;
  // The gold lies lower and is 0.012 wider on each side, so all one sees of it is a border around
  // the scarlet. Both lie above the paving.
  for (auto [wide, up, color] : {std::tuple{carpet, 0.004f, gold}, {carpet - 0.012f, 0.006f, scarlet}})
    body.Face(
        {{-wide, Top + up, Back}, {wide, Top + up, Back}, {wide, Top + up, Front}, {-wide, Top + up, Front}},
        Up, color);
  // The places leave free the carpet in the middle and the stairs between -0.6 and -0.3.
  for (float x : {-1.45f, -1.05f, -0.65f, -0.25f, 0.25f, 0.65f, 1.05f, 1.45f}) {
    body.Pole({x, -0.4f, Front + 0.02f}, {x, Top + 0.03f, Front + 0.02f}, 0.016f, 0.016f, 6, white);
    body.Pole({x, Top + 0.03f, Front + 0.02f}, {x, Top + 0.055f, Front + 0.02f}, 0.018f, 0.003f, 6, gold);
  }
  // A balustrade, with a tub between each two of its posts.
  for (float side : {1.0f, -1.0f}) {
    float from = side * 0.24f, to = side * 1.44f;
    body.Box({(from + to) / 2, Top + 0.062f, Back + 0.34f}, {1.2f, 0.012f, 0.03f}, white);
    // Seventeen balusters, 0.075 apart. Each fourth, from the first to the last, is a thick post.
    for (int i = 0; i <= 16; ++i) {
      float x = Lerp(from, to, Share(i, 16));
      body.Rope({x, Top, Back + 0.34f}, {x, Top + 0.058f, Back + 0.34f}, i % 4 ? 0.007f : 0.016f, white);
    }
    for (float x : {0.42f, 0.78f, 1.14f}) {
      Vec3 foot{side * x, Top, Back + 0.42f};
      body.Pole(foot, foot + Up * 0.035f, 0.026f, 0.032f, 6, Darker(scarlet, 0.9f));
      Shrub(body, foot + Up * 0.03f, 0.09f, 0.09f, {0.30f, 0.52f, 0.26f}, 0.03f);
    }
    // These lie beside the carpet and between bollards, which stand at 0.4 and 0.8 on both sides
    // here, so lampPlaces would not do.
    for (float x : {0.17f, 0.6f, 1.3f}) Lantern(lights, body, {side * x, Top, Front - 0.13f}, gold);
  }
  Bollards(body, {-0.4f, 0.4f});
  Finish(part, body, lights);
}

// Each quay has a second entry with "-far" added to its name. Two of these share
// FarQuay<sandstone>, so a change for one shows in both.
const PropList props{{"quay", Quay},
                     {"quay-far", FarQuay<plain>},
                     {"quay-east", EasternQuay},
                     {"quay-east-far", FarQuay<boarded>},
                     {"quay-north", NorthernQuay},
                     {"quay-north-far", FarQuay<granite>},
                     {"quay-south", SouthernQuay},
                     {"quay-south-far", FarQuay<sandstone>},
                     {"half-quay", HalfQuay},
                     {"half-quay-far", FarQuay<sandstone>},
                     {"royal-quay", RoyalQuay},
                     {"royal-quay-far", FarQuay<marble>}};

}  // namespace
