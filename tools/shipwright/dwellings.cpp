// Where people live: rows of houses as each sea builds them, huts, tents and cabins.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stowage.h"

namespace {

const Color timber{0.42f, 0.28f, 0.17f}, darkTimber{0.27f, 0.18f, 0.12f}, straw{0.80f, 0.66f, 0.38f},
    canvas{0.90f, 0.84f, 0.70f}, ember{1.0f, 0.55f, 0.20f}, snow{0.93f, 0.95f, 0.98f},
    vermilion{0.70f, 0.16f, 0.11f}, chimneyPot{0.62f, 0.34f, 0.24f};

// How a people builds, and what grows at its doors.
struct Manner {
  // Street picks the walls by the house's place in the row, and a tile colour by chance, which
  // also shifts the choice of roof.
  Color walls[4];
  Color tiles[3];
  Roof roofs[3];
  // Pitch is the rise of the roof for each unit from eave to ridge: 1.5 on a house 0.30 wide makes
  // the roof 0.225 high. Width and height are middle values that Street varies for each house.
  float pitch, width, height;
  Color paving, leaves;
  Vec2 tree;  // how wide and high
};
// Streets picks a row by its index, so the order here must match its list of peoples.
const Manner Manners[] = {
    // the west
    {{{0.95f, 0.90f, 0.80f}, {0.93f, 0.74f, 0.48f}, {0.86f, 0.56f, 0.46f}, {0.62f, 0.76f, 0.78f}},
     {{0.74f, 0.32f, 0.20f}, {0.60f, 0.25f, 0.18f}, {0.80f, 0.44f, 0.26f}},
     {Roof::Eaves, Roof::Hip, Roof::Gable},
     0.72f,
     0.36f,
     0.30f,
     {0.80f, 0.74f, 0.62f},
     {0.34f, 0.56f, 0.24f},
     {0.11f, 0.24f}},
    // the east
    {{{0.93f, 0.90f, 0.82f}, {0.62f, 0.20f, 0.14f}, {0.88f, 0.82f, 0.68f}, {0.50f, 0.30f, 0.19f}},
     {{0.20f, 0.36f, 0.36f}, {0.26f, 0.30f, 0.36f}, {0.34f, 0.42f, 0.34f}},
     {Roof::Curved, Roof::Curved, Roof::Hip},
     0.85f,
     0.34f,
     0.22f,
     {0.66f, 0.65f, 0.62f},
     {0.93f, 0.66f, 0.72f},
     {0.19f, 0.12f}},
    // the north
    {{{0.55f, 0.16f, 0.12f}, {0.80f, 0.62f, 0.30f}, {0.36f, 0.27f, 0.20f}, {0.30f, 0.40f, 0.46f}},
     {snow, {0.86f, 0.89f, 0.94f}, {0.78f, 0.82f, 0.88f}},
     {Roof::Gable, Roof::Gable, Roof::Eaves},
     1.5f,
     0.30f,
     0.22f,
     {0.58f, 0.60f, 0.64f},
     {0.24f, 0.42f, 0.36f},
     {0.13f, 0.26f}},
    // the south
    {{{0.89f, 0.70f, 0.50f}, {0.95f, 0.88f, 0.76f}, {0.82f, 0.56f, 0.38f}, {0.92f, 0.78f, 0.58f}},
     {{0.72f, 0.40f, 0.26f}, {0.72f, 0.40f, 0.26f}, {0.66f, 0.34f, 0.22f}},
     {Roof::Flat, Roof::Flat, Roof::Eaves},
     0.5f,
     0.36f,
     0.25f,
     {0.86f, 0.70f, 0.52f},
     {0.42f, 0.56f, 0.30f},
     {0.06f, 0.17f}},
    // the Black Flame, on every sea
    {{{0.30f, 0.27f, 0.26f}, {0.40f, 0.22f, 0.16f}, {0.24f, 0.23f, 0.25f}, {0.46f, 0.33f, 0.25f}},
     {{0.16f, 0.15f, 0.17f}, {0.50f, 0.15f, 0.10f}, {0.22f, 0.20f, 0.22f}},
     {Roof::Gable, Roof::Hip, Roof::Gable},
     1.1f,
     0.32f,
     0.27f,
     {0.36f, 0.33f, 0.33f},
     {0.36f, 0.30f, 0.24f},
     {0.09f, 0.14f}},
};

// What lies before the doors of a street. It may stand on a slope, so a wall holds it, and stairs lead down.
class Lane {
 public:
  // The lane reaches 0.05 past the row of houses at both ends. It keeps references to the part and
  // the manner, so both must outlive it.
  Lane(Part& part, const Manner& manner, float length, unsigned seed)
      : part(part), manner(manner), half(length / 2 + 0.05f), chance(seed) {}

  void Pave() {
    constexpr float slab = 0.12f;
    // Only whole slabs are counted, and Share then stretches them to fill the lane: a length of
    // 1.5 gives 1.6 / 0.12, so 13 slabs of about 0.123 each.
    int count = static_cast<int>(2 * half / slab);
    Part lane;
    for (int i = 0; i < count; ++i) {
      float from = Lerp(-half, half, Share(i, count)), to = Lerp(-half, half, Share(i + 1, count));
      for (float row : {0.0f, 1.0f}) {
        // Two rows of slabs, from z 0.1 to 0.2 and from there to 0.3. The 0.004 left off each slab
        // is the joint.
        float near = Lerp(back, front, row / 2), far = Lerp(back, front, (row + 1) / 2);
        lane.Face({{from, top, near},
                   {to - 0.004f, top, near},
                   {to - 0.004f, top, far - 0.004f},
                   {from, top, far - 0.004f}},
                  Up, Darker(manner.paving, chance(0.84f, 1.04f)));
      }
      // The wall that holds the lane, in lengths that match the slabs above it and darker than
      // they are.
      lane.Face({{from, top, front}, {to, top, front}, {to, -deep, front}, {from, -deep, front}}, Forward,
                Darker(manner.paving, chance(0.62f, 0.74f)));
    }
    for (float side : {1.0f, -1.0f})
      lane.Face({{side * half, top, back},
                 {side * half, top, front},
                 {side * half, -deep, front},
                 {side * half, -deep, back}},
                {side, 0, 0}, Darker(manner.paving, 0.66f));
    // The lane is gathered in a part of its own, so that LayStones works on it alone and not on
    // the houses.
    lane.LayStones();
    part.Join(lane);
  }

  void Fence() {
    // The gate stays within 45 percent of the half length from the middle, so there is a piece of
    // wall on both sides of it.
    float gate = half * chance(-0.45f, 0.45f);
    constexpr float wide = 0.055f, high = 0.026f;
    for (auto [from, to] : {std::pair{-half, gate - wide}, {gate + wide, half}})
      part.Box({(from + to) / 2, top + high / 2, front - 0.008f}, {to - from, high, 0.016f},
               Darker(manner.paving, 0.86f));
    // The sign turns the stairs toward the middle of the street, away from the nearer end, and
    // they go down as far as the wall.
    StairsAlong(part, {gate, top, front}, 2 * wide, 0.075f, gate > 0 ? -1.0f : 1.0f, deep, manner.paving);
  }

  void Plant(const std::vector<float>& doors) {
    for (float side : {1.0f, -1.0f}) {
      // One tree near each end of the lane, with its foot on the paving.
      Vec3 foot{side * (half - 0.03f), top, chance(0.2f, 0.25f)};
      Shrub(part, foot, manner.tree.x * chance(0.9f, 1.2f), manner.tree.y * chance(0.8f, 1.15f),
            manner.leaves, 0.05f);
    }
    for (float door : doors) {
      // A pot stands on either side of each door by an even chance, 0.055 from its middle, so the
      // way in stays free.
      Vec3 foot{door + (chance(0, 1) < 0.5f ? 0.055f : -0.055f), top, 0.185f};
      part.Rope(foot, foot + Up * 0.016f, 0.011f, {0.66f, 0.36f, 0.24f});
      Shrub(part, foot + Up * 0.014f, 0.034f, 0.032f, Lerp(manner.leaves, Color{0.36f, 0.58f, 0.26f}, 0.5f));
    }
  }

 private:
  // The lane lies just above the ground to avoid sharing a plane with it, from back to front along
  // z. The houses stand around z 0, with their doors toward it.
  static constexpr float top = 0.006f, back = 0.1f, front = 0.3f;
  static constexpr float deep = 0.55f;  // behind a quay the slope begins far below

  Part& part;
  const Manner& manner;
  float half;
  // Pave, Fence and Plant draw from this one in turn, so calling them in another order changes the
  // look of the street for the same seed.
  Chance chance;
};

// Wall to wall along a street, but no two of one height.
void Street(Part& part, const Manner& manner, int count, unsigned seed, bool isFar) {
  // The houses are chosen first and placed afterwards, because the row can be centred only once
  // its length is known. A new draw anywhere in here shifts all that follow, and so the look of
  // every street.
  Chance chance(seed);
  std::vector<House> houses;
  float length = 0;
  for (int i = 0; i < count; ++i) {
    float width = manner.width * chance(0.85f, 1.3f);
    // The cast cuts off the fraction, so the 2.99 gives 0, 1 or 2 and never leaves the three
    // tiles.
    int look = static_cast<int>(chance(0, 2.99f));
    // About one house in five is a third taller than the others.
    float tall = chance(0, 1) < 0.2f ? 1.35f : 1;
    // The draws inside the braces are made from left to right, so their order is fixed. Neighbours
    // differ in their walls, since the index moves on by one with each house.
    houses.push_back({width, chance(0.24f, 0.32f), manner.height * chance(0.75f, 1.3f) * tall,
                      manner.walls[(i + static_cast<int>(seed)) % 4],
                      Darker(manner.tiles[look], chance(0.9f, 1.08f)), manner.roofs[(look + i) % 3],
                      manner.pitch * chance(0.85f, 1.15f)});
    houses.back().isDressed = true;
    length += width + 0.03f;
  }
  std::vector<float> doors;
  // The row starts half its length to the left, so its middle is at x 0. The stack is at least
  // 0.56 high.
  float at = -length / 2, stack = 0.56f;
  for (const House& house : houses) {
    doors.push_back(at + house.width / 2);
    // A small step forward or back and a turn of up to 3 degrees keep the fronts from forming one
    // flat wall.
    Pose there{{doors.back(), 0, chance(-0.03f, 0.015f)}, Quat::Yaw(chance(-3, 3))};
    part.Join(isFar ? house.BuildFar() : house.Build(), there);
    // Only houses near the middle can hide the stack, so only they raise it, to 0.07 above their
    // ridge. A height of 0.3, a width of 0.36 and a pitch of 0.72 ask for about 0.5, which leaves
    // the 0.56.
    if (std::fabs(doors.back()) < house.width)
      stack = std::max(stack, house.height + house.width / 2 * house.pitch + 0.07f);
    at += house.width + 0.03f;
  }
  // From afar the houses alone are enough. All draws for them come before this, so the far street
  // has the same row as the near one with its seed.
  if (isFar) return;
  // A hearth in the middle of the street has its smoke there.
  if (manner.roofs[0] != Roof::Curved) {
    // The box runs from 0.2 up to the top of the stack; its lower end is hidden in the house. A
    // manner whose first roof is curved goes without a chimney.
    part.Box({0, stack / 2 + 0.1f, 0}, {0.055f, stack - 0.2f, 0.045f}, Darker(manner.paving, 0.75f));
    part.Box({0, stack, 0}, {0.067f, 0.014f, 0.057f}, Darker(manner.paving, 0.6f));
    for (float x : {-0.014f, 0.014f})
      part.Pole({x, stack, 0}, {x, stack + 0.03f, 0}, 0.01f, 0.008f, 6, chimneyPot);
  }
  Lane before(part, manner, length, seed);
  before.Pave();
  before.Fence();
  before.Plant(doors);
}

// ---- with their own hands

void ThatchedHut(Part& part, Vec3 foot, float size) {
  // The door is kindled as a part of its own, because walls and straw must not be kindled with it.
  Part door;
  door.Box(foot + Vec3{0, 0.05f, 0.125f} * size, Vec3{0.05f, 0.09f, 0.02f} * size, darkTimber);
  door.Kindle();
  part.Join(door);
  StairsAlong(part, foot + Vec3{0, 0.005f, 0.12f} * size, 0.075f * size, 0.055f * size, 1, 0.3f, timber);
  part.Loft({Ring(foot - Up * Footing, 0.125f * size, 9), Ring(foot + Up * (0.12f * size), 0.125f * size, 9)},
            timber);
  // Three cones of straw, each turned by 0.3 and starting below the top of the one beneath. For
  // size 1 the first spans heights 0.09 to 0.20 and the second begins at 0.165, where it is wider,
  // so it hangs over.
  for (float layer : {0.0f, 1.0f, 2.0f})
    part.Loft(
        {Ring(foot + Up * ((0.09f + 0.075f * layer) * size), (0.2f - 0.055f * layer) * size, 9, layer * 0.3f),
         Ring(foot + Up * ((0.2f + 0.075f * layer) * size), (0.09f - 0.035f * layer) * size, 9,
              layer * 0.3f)},
        Darker(straw, 1 - layer * 0.07f));
}

void Hut(Draft& model) {
  Part& part = model.Add("Hut", "hull");
  ThatchedHut(part, {}, 1.35f);
  ThatchedHut(part, {0.37f, 0.035f, 0.08f}, 1.0f);
  // A boat's rib frame to dry fish on.
  for (float x : {-0.34f, -0.2f}) {
    part.Pole({x, -Footing, 0.2f}, {x, 0.16f, 0.2f}, 0.007f, 0.006f, 4, timber);
    part.Pole({x, -Footing, 0.08f}, {x, 0.16f, 0.08f}, 0.007f, 0.006f, 4, timber);
  }
  for (float z : {0.08f, 0.2f}) part.Pole({-0.37f, 0.15f, z}, {-0.17f, 0.15f, z}, 0.005f, 0.005f, 4, timber);
  // Four fish, at x -0.33, -0.295, -0.26 and -0.225, hung between the two bars.
  for (float x = -0.33f; x < -0.2f; x += 0.035f)
    part.Box({x, 0.12f, 0.14f}, {0.012f, 0.06f, 0.1f}, Color{0.78f, 0.70f, 0.62f});
}

// Straw on a gabled roof: each course hangs over the end of the one below, and bundles are tied along the
// ridge.
Part Thatch(const House& house) {
  constexpr int courses = 4;
  constexpr float over = 0.03f, thick = 0.013f, tiles = 0.015f;
  float steep = house.pitch, half = house.width / 2 + over;
  Vec3 along = Forward * (house.depth / 2 + over);
  Part thatch;
  // A point on the slope: share 0 is the eave, 1 the ridge. The eave lies outside the wall, so it
  // comes out lower than the wall's top: with a width of 0.32 and a pitch of 1.25 it drops by
  // 0.0375, before the tiles' thickness is added.
  auto on = [&](float side, float share, float above) {
    float out = half * (1 - share);
    return Vec3{side * out, house.height + (house.width / 2 - out) * steep + tiles + above, 0};
  };
  for (float side : {1.0f, -1.0f})
    for (int i = 0; i < courses; ++i) {
      // A course's lower edge is raised by its thickness but its upper edge is not, so each one
      // lies 0.013 above the end of the course below.
      Vec3 low = on(side, Share(i, courses), thick), high = on(side, Share(i + 1, courses), 0),
           end = Up * thick;
      Color color = Darker(house.tiles, i % 2 ? 0.9f : 1.04f);
      thatch.Face({low - along, low + along, high + along, high - along}, {side * steep, 1, 0}, color);
      // The dark strip under the lower edge makes the thickness of the straw visible.
      thatch.Face({low - along - end, low + along - end, low + along, low - along}, {side, 0, 0},
                  Darker(color, 0.55f));
    }
  // At share 1 the distance from the middle is 0, so either side gives the same ridge.
  Vec3 ridge = on(1, 1, 0);
  thatch.Pole(ridge - along, ridge + along, 0.018f, 0.018f, 6, Darker(house.tiles, 0.72f));
  return thatch;
}

// A village that stands in the water.
void StiltHuts(Draft& model) {
  Part& part = model.Add("Village", "village");
  const Vec3 places[] = {
      {0, 0, 0}, {0.75f, 0, 0.25f}, {-0.7f, 0, 0.35f}, {0.3f, 0, -0.65f}, {-0.45f, 0, -0.5f}};
  constexpr float floor = 0.2f;
  int number = 0;
  for (const Vec3& place : places) {
    // The piles go 0.5 below the water, so their ends stay out of sight.
    for (Vec3 corner : Oblong(place, 0.42f, 0.36f))
      part.Pole(corner - Up * 0.5f, corner + Up * floor, 0.014f, 0.012f, 5, darkTimber);
    part.Box(place + Up * floor, {0.52f, 0.016f, 0.46f}, timber);
    House house{0.32f,
                0.26f,
                0.13f,
                number % 2 ? Color{0.66f, 0.48f, 0.30f} : Color{0.58f, 0.40f, 0.25f},
                Darker(straw, 1 - 0.06f * static_cast<float>(number)),
                Roof::Gable,
                1.25f,
                false,
                0.02f};
    // The number is raised only here, after the colours above have used it. The yaws are -40, -3,
    // 34, 71 and 108 degrees.
    Pose there{place + Up * floor, Quat::Yaw(static_cast<float>(number++ * 37 - 40))};
    part.Join(house.Build(), there);
    part.Join(Thatch(house), there);
  }
  // Footbridges from the middle hut to the four others. Planks lie from 0.3 to 0.72 of the way,
  // seven to a bridge, since the decks cover the rest; each is turned along the way it leads.
  for (int i : {1, 2, 3, 4}) {
    Vec3 way = places[i] - places[0];
    for (float at = 0.3f; at < 0.75f; at += 0.07f)
      part.Box(places[0] + way * at + Up * (floor - 0.01f), {0.1f, 0.01f, 0.05f}, Darker(timber, at + 0.45f),
               std::atan2(way.x, way.z) * RadToDeg);
  }
  // A ladder down to the boats.
  for (float x : {-0.03f, 0.03f})
    part.Pole({x, -0.1f, 0.36f}, {x, floor + 0.03f, 0.22f}, 0.006f, 0.006f, 4, timber);
}

void Tent(Part& part, Vec3 foot, float yaw) {
  Part tent;
  // The hems lie 0.15 below the foot, so no gap shows on uneven ground. At the height of the foot
  // the tent is about 0.24 wide.
  Vec3 top{0, 0.2f, 0}, along{0, 0, 0.17f}, side{0.213f, -0.15f, 0};
  for (float s : {1.0f, -1.0f}) {
    Vec3 out{side.x * s, side.y, 0};
    // The second outline is slightly larger than the first, which gives the canvas its thickness.
    tent.Loft(
        {{out - along, out + along, top + along * 0.9f, top - along * 0.9f},
         {out * 1.05f - along, out * 1.05f + along, top * 1.03f + along * 0.9f, top * 1.03f - along * 0.9f}},
        Darker(canvas, s > 0 ? 1 : 0.86f));
    // Each flap reaches from the hem to a quarter of the half width, so the entrance stays open in
    // the middle.
    Corner flap[] = {
        {Vec3{side.x * s, side.y, 0.16f}}, {Vec3{side.x * s * 0.25f, side.y, 0.17f}}, {top + along * 0.88f}};
    tent.Sheet(flap, Darker(canvas, 0.75f));
  }
  Corner back[] = {{Vec3{side.x, side.y, -0.15f}}, {Vec3{-side.x, side.y, -0.15f}}, {top - along * 0.86f}};
  tent.Sheet(back, Darker(canvas, 0.8f));
  tent.Pole({0, -0.05f, 0.165f}, {0, 0.24f, 0.165f}, 0.006f, 0.004f, 4, timber);
  part.Join(tent, {foot, Quat::Yaw(yaw)});
}

// Tents around a fire, with what was saved from the sea.
void Camp(Draft& model) {
  Part& part = model.Add("Camp", "hull");
  part.Loft({Ring(Up * 0.0f, 0.035f, 6), Ring(Up * 0.08f, 0.004f, 6, 0.4f)}, ember);
  // Kindled while the fire is still all there is in the part; called later, it would take in
  // stones and tents too.
  part.Kindle();
  for (int i = 0; i < 7; ++i) {
    // Seven stones in a circle, each turned by 51 degrees more, about a seventh of a full turn.
    Vec3 out = Ring({}, 0.06f, 7)[static_cast<size_t>(i)];
    part.Box(out, {0.03f, 0.035f, 0.03f}, Color{0.45f, 0.43f, 0.41f}, static_cast<float>(i) * 51);
  }
  Tent(part, {-0.27f, 0, -0.12f}, 40);
  Tent(part, {0.25f, 0, -0.17f}, -35);
  Tent(part, {0.02f, 0, -0.38f}, 4);
  // A fixed seed, so the camp looks the same each time it is built.
  Chance chance(4);
  for (int i = 0; i < 6; ++i)
    part.Box({chance(-0.36f, 0.36f), -0.04f, chance(0.1f, 0.32f)}, {0.07f, 0.2f, 0.06f},
             Darker(Color{0.70f, 0.52f, 0.32f}, chance(0.7f, 1)), chance(0, 90));
  // A spar with a shirt on it calls for help.
  part.Pole({0.4f, -Footing, 0.1f}, {0.43f, 0.62f, 0.1f}, 0.01f, 0.006f, 5, timber);
  Corner shirt[] = {
      {{0.43f, 0.6f, 0.1f}}, {{0.62f, 0.57f, 0.12f}}, {{0.6f, 0.46f, 0.1f}}, {{0.425f, 0.47f, 0.1f}}};
  part.Sheet(shirt, vermilion);
}

// Logs, under a load of snow.
void Cabin(Draft& model) {
  Part& part = model.Add("Cabin", "walls");
  House house{0.42f, 0.32f, 0.16f, {0.46f, 0.31f, 0.20f}, snow, Roof::Gable, 1.1f};
  part.Join(house.Build());
  // A plinth that goes down from the floor by Footing, so the cabin can stand on a slope.
  part.Box(Up * (-Footing / 2), {0.5f, Footing, 0.41f}, {0.52f, 0.50f, 0.47f});
  for (float y = 0.02f; y < 0.16f; y += 0.035f)
    for (float s : {1.0f, -1.0f}) {
      // The logs run 0.03 past the corners, and those of the end walls lie 0.015 higher, so the
      // two sets interlock as in a log house.
      part.Pole({-0.24f, y, s * 0.16f}, {0.24f, y, s * 0.16f}, 0.012f, 0.012f, 5, timber);
      part.Pole({s * 0.21f, y + 0.015f, -0.19f}, {s * 0.21f, y + 0.015f, 0.19f}, 0.012f, 0.012f, 5,
                darkTimber);
    }
  // Firewood on a bed of stones, and a sledge that leans at the wall.
  part.Box({0.31f, (0.008f - Footing) / 2, -0.02f}, {0.075f, 0.008f + Footing, 0.17f}, {0.52f, 0.50f, 0.47f});
  // Three layers of three logs: the remainder gives the column and the quotient the layer.
  for (int i = 0; i < 9; ++i)
    part.Pole({0.29f + 0.02f * static_cast<float>(i % 3), 0.02f + 0.025f * static_cast<float>(i / 3), -0.1f},
              {0.29f + 0.02f * static_cast<float>(i % 3), 0.02f + 0.025f * static_cast<float>(i / 3), 0.06f},
              0.011f, 0.011f, 5, Color{0.66f, 0.48f, 0.30f});
  for (float z : {-0.02f, 0.05f})
    part.Pole({-0.262f, -Footing, z}, {-0.238f, 0.15f, z}, 0.006f, 0.006f, 4, vermilion);
  part.Box({-0.236f, 0.085f, 0.015f}, {0.014f, 0.11f, 0.09f}, timber);
}

// Many barrels and beams: what a harbour sells passes through here. No hoist is as far with its load as the
// next one.
template <int look>
void Warehouses(Draft& model) {
  Part& part = model.Add("Warehouses", "walls");
  const Color bricks[] = {{0.62f, 0.28f, 0.20f},
                          {0.72f, 0.44f, 0.28f},
                          {0.55f, 0.32f, 0.24f},
                          {0.70f, 0.60f, 0.44f}},
              paint{0.20f, 0.34f, 0.28f}, crate{0.70f, 0.52f, 0.32f};
  // Load is the height at which the goods hang, and 0 means an empty hook.
  struct {
    float height, load;
  } const rows[][3] = {{{0.34f, 0.1f}, {0.31f, 0}, {0.37f, 0.33f}},
                       {{0.30f, 0.22f}, {0.38f, 0.42f}, {0.33f, 0}}};
  for (int i = 0; i < 3; ++i) {
    auto [height, load] = rows[look][i];
    House house{0.36f,       0.5f, height, bricks[(i + 3 * look) % 4], {0.34f, 0.32f, 0.34f},
                Roof::Gable, 1.1f, false};
    house.landing = 0.13f;
    // The houses are 0.36 wide and stand 0.38 apart, which leaves a narrow gap. The beam lies a
    // little below the ridge, which is 0.198 above the walls.
    float x = (static_cast<float>(i) - 1) * 0.38f, beam = height + 0.155f;
    part.Join(house.Build(), {{x, 0, 0}, {}});
    // Each has its gate, its hatch under the roof, and a beam to hoist by.
    Gate(part, {x, 0.012f, 0.256f}, 0.11f, 0.128f, paint);
    Gate(part, {x, height + 0.04f, 0.256f}, 0.07f, 0.08f, paint);
    part.Pole({x, beam, 0.2f}, {x, beam, 0.38f}, 0.01f, 0.01f, 4, darkTimber);
    // The hook hangs just over its load, or 0.07 under the beam if there is none.
    Vec3 hook{x, load > 0 ? load + 0.03f : beam - 0.07f, 0.36f};
    part.Rope({x, beam, 0.36f}, hook, 0.002f, canvas);
    part.Pole(hook, hook - Up * 0.012f, 0.004f, 0.002f, 4, darkTimber);
    // A load that hangs above 0.3 is a cask, a lower one a crate, so each row shows one of both.
    if (load > 0.3f)
      AddCask(part, hook - Up * 0.066f, 0.025f, 0.06f, Darker(crate, 0.8f), darkTimber, 10);
    else if (load > 0)
      AddCrate(part, hook - Up * 0.055f, {0.06f, 0.05f, 0.06f}, crate, 20);
  }
}

// Each street has several looks, so that a town does not repeat itself (OneOfMeshes).
std::vector<Prop> Streets() {
  // In the order of Manners, whose index is the same.
  constexpr const char* peoples[] = {"west", "east", "north", "south", "soot"};
  constexpr int looks = 2;
  std::vector<Prop> streets;
  for (int manner = 0; manner < 5; ++manner)
    for (int number = 1; number <= (manner < 4 ? 2 : 1); ++number)
      for (int look = 0; look < looks; ++look)
        for (bool isFar : {false, true}) {
          // The names are what a prop is asked for by, such as "houses-west2-other-far". The last
          // manner has a single street and so no number.
          std::string name = "houses-" + std::string(peoples[manner]) +
                             (manner < 4 ? std::to_string(number) : "") + (look ? "-other" : "") +
                             (isFar ? "-far" : "");
          // Captured by value, because the loop variables are gone when the builder runs.
          streets.push_back({name, [=](Draft& model) {
                               // The first street of a manner has four houses and the second
                               // three. The seeds 5, 10, 36 and 41 all differ, and isFar has no
                               // part in them, so a street keeps its houses when it is swapped for
                               // its far form.
                               Street(model.Add("Houses", "walls"), Manners[manner], number == 1 ? 4 : 3,
                                      static_cast<unsigned>(number * 5 + look * 31), isFar);
                             }});
        }
  return streets;
}

// What two crews have washed, on a rope between their masts, 0.7 apart.
void WashingLine(Draft& model) {
  constexpr int pieces = 8;
  constexpr float length = 0.7f, sag = 0.09f;
  const Color colors[] = {snow, vermilion, canvas, {0.30f, 0.46f, 0.66f}};
  Part& part = model.Add("Washing");
  // The ends are level, at x 0 and 0.7, and the rope sinks along a sine to its full 0.09 at the
  // fourth peg of eight.
  auto peg = [](int i) {
    float share = Share(i, pieces);
    return Vec3{share * length, -sag * std::sin(share * Pi), 0};
  };
  for (int i = 0; i < pieces; ++i) {
    // Every third piece is longer, 0.16 instead of 0.1.
    Vec3 from = peg(i), to = peg(i + 1), way = to - from, drop = Up * (i % 3 ? -0.1f : -0.16f);
    part.Rope(from, to, 0.002f, canvas);
    // Cloth is seen from both sides, so each piece is laid once for either direction.
    for (Vec3 side : {Forward, -Forward})
      part.Face({from + way * 0.1f, to - way * 0.1f, to - way * 0.2f + drop, from + way * 0.05f + drop}, side,
                colors[i % 4]);
  }
}

}  // namespace

static const PropList props{
    {"hut", Hut},
    {"stilt-huts", StiltHuts},
    {"camp", Camp},
    {"cabin", Cabin},
    {"warehouses", Warehouses<0>},
    {"warehouses-other", Warehouses<1>},
    {"washing-line", WashingLine},
};
// Only names and builders are made at program start; a street's mesh is built when its builder is
// called.
static const PropList streets(Streets());
