/*
 * Carves props out of boxes, poles, sheets and lofted rings into a Draft, and keeps the list that
 * ties each prop's name to the function that carves it. AllProps fills that list from List on
 * first use; a PropList in another source file appends to it, and Props hands it out to be read.
 * Irregular shapes draw from a Chance with a fixed seed, so one draw more or less alters whatever
 * is drawn after it. The parts of the tower share measures across several functions, which have to
 * change together.
 */
#include "tools/shipwright/props.h"

#include <algorithm>
#include <array>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/chest.h"
#include "tools/shipwright/figures.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/stowage.h"

namespace {

const Color stone{0.62f, 0.60f, 0.56f}, darkStone{0.45f, 0.44f, 0.43f}, wood{0.50f, 0.33f, 0.19f},
    darkWood{0.32f, 0.20f, 0.12f};
const Color iron{0.20f, 0.20f, 0.23f}, brass{0.90f, 0.70f, 0.30f}, roof{0.68f, 0.30f, 0.20f},
    sandstone{0.82f, 0.75f, 0.62f}, wall{0.93f, 0.87f, 0.74f};
const Color leaf{0.36f, 0.58f, 0.22f}, grass{0.45f, 0.60f, 0.28f}, sand{0.90f, 0.80f, 0.58f},
    glow{1.0f, 0.80f, 0.40f}, charred{0.07f, 0.06f, 0.06f};

// From the middle of a tower to one of so many places around it.
Vec3 Outward(int i, int count) {
  // The half step of turn keeps every place off the front, where the tower's door is. Of 12 places
  // the first is at 15 degrees, over the middle of a side of a twelve-sided ring; of 6 it is at
  // 30, over a corner.
  return Ring({}, 1, count, Pi / static_cast<float>(count))[static_cast<size_t>(i)];
}
// In degrees, 0 along +z and 90 along +x, as Box takes its turn, while Ring takes radians.
float YawOf(const Vec3& way) { return std::atan2(way.x, way.z) * RadToDeg; }

// Walls in courses, which lean, and become dark near the ground.
void TowerWall(Part& part, std::initializer_list<Vec2> rings, Vec2 block, Color color) {
  // The stones are laid on this part alone, before it joins what `part` already holds. Its name
  // hides the colour `wall`, so the colour has to come in as an argument.
  Part wall;
  std::vector<std::vector<Vec3>> around;
  // Each pair is a radius and then a height, from the bottom up.
  for (Vec2 ring : rings) around.push_back(Ring(Up * ring.y, ring.x, 12));
  wall.Loft(around, color, false);
  wall.LayStones(block);
  part.Join(wall);
}

// A ledge around it, so far from its middle.
void TowerLedge(Part& part, float radius, float foot, float high, Color color) {
  // The lowest ring is 0.025 narrower, so that the underside slopes back to the wall.
  part.Loft({Ring(Up * (foot - 0.015f), radius - 0.025f, 12), Ring(Up * foot, radius, 12),
             Ring(Up * (foot + high), radius, 12)},
            color);
}

// On which it is built: one sees it where a slope falls away, and in the sea. It is as the cliffs of the land
// around: steep walls, with something that grows on the ledges between them.
void TowerRock(Draft& model) {
  constexpr int sides = 40;
  // Radius and height, from the bottom up. Flat and steep stretches take turns: from 1.06 to 0.9
  // it rises by only 0.06, then from 0.9 to 0.84 by 0.16.
  constexpr Vec2 ledges[] = {{1.5f, -0.95f}, {1.2f, -0.62f},  {1.06f, -0.42f}, {0.9f, -0.36f},
                             {0.84f, -0.2f}, {0.68f, -0.14f}, {0.62f, -0.04f}, {0.4f, 0}};
  constexpr Color wild{0, 1, 0, 1}, bare{0, 1, 1, 1};
  Part& part = model.Add("Rock", "land");
  Chance chance(9);
  part.Tube(std::size(ledges), sides, [&](int ring, int side) {
    // Both waves go around a whole number of times, 5 and 8, so they meet without a seam. `ring`
    // shifts the second a little, so that the ribs do not run straight up.
    float turn = -2 * Pi * Share(side, sides), out = ledges[ring].x,
          rib = 0.09f * std::sin(5 * turn + 1) + 0.06f * std::sin(8 * turn + static_cast<float>(ring) * 0.4f);
    // The innermost ring, at 0.4, gets a factor of 0 and stays round, hidden inside the tower's
    // foot, which is about 0.45 wide at the ground. From 1 outward the factor is 0.6: with a rib
    // of 0.15 and a chance of 0.05, 1.5 grows by 12 percent to 1.68.
    out *= 1 + std::min(out - 0.4f, 0.6f) * (rib + chance(-0.05f, 0.05f));
    return Part::Knot{{{std::sin(turn) * out, ledges[ring].y + chance(-0.03f, 0.01f), std::cos(turn) * out}},
                      wild};
  });
  // The outline of a boulder as radius and height, in units of its `size`. The last radius is 0,
  // which closes the top. It hides the colour `stone` in here.
  constexpr Vec2 stone[] = {{1.3f, -1.2f}, {1.15f, -0.2f}, {1.05f, 0.25f},
                            {0.8f, 0.7f},  {0.4f, 0.95f},  {0, 1}};
  constexpr int stones = 14, edges = 8;
  for (int i = 1; i < stones; ++i) {  // none before its door
    float size = chance(0.045f, 0.1f), lean = chance(0, 2 * Pi);
    // Place 0 would lie at the front. The nearest one left, 1 of 14, is at 25.7 degrees and strays
    // by at most 7.2, so it stays at least 18 degrees from the door.
    Vec3 place = Quat::Yaw(360 * (Share(i, stones) + chance(-0.02f, 0.02f))) * Forward * chance(0.5f, 0.6f) -
                 Up * 0.03f;
    // One bump for each edge, shared by all rings, gives the boulder a shape of its own; the
    // smaller chance at each knot only roughens it.
    std::array<float, edges> bumps;
    for (float& bump : bumps) bump = chance(0.75f, 1.3f);
    part.Tube(std::size(stone), edges, [&](int ring, int side) {
      float turn = -2 * Pi * Share(side, edges),
            out = stone[ring].x * bumps[static_cast<size_t>(side)] * chance(0.85f, 1.15f),
            up = stone[ring].y + 0.3f * out * std::cos(turn - lean) * chance(0.8f, 1.2f);
      return Part::Knot{{place + Vec3{std::sin(turn) * out, up, std::cos(turn) * out} * size}, bare};
    });
  }
}

// Up to this height of its wall.
void TowerFoot(Part& part, float top) {
  // The foot begins at -0.2, well below the ground.
  TowerWall(part, {{0.5f, -0.2f}, {0.43f, 0.09f}}, {0.12f, 0.055f}, stone);
  TowerLedge(part, 0.45f, 0.085f, 0.025f, sandstone);
  // The upper wall narrows from 0.262 at height 0.2 to 0.215 at 0.67. A lower `top` cuts the same
  // slope short: the ruin's 0.37 gives about 0.245, so its stump fits the whole tower's. `top`
  // must be above 0.2.
  TowerWall(part, {{0.3f, 0.11f}, {0.262f, 0.2f}, {Lerp(0.262f, 0.215f, (top - 0.2f) / 0.47f), top}},
            {0.09f, 0.045f}, sandstone);
  // Its porch stands before the wall's foot, which leans out.
  part.Box({0, 0.185f, 0.275f}, {0.125f, 0.16f, 0.056f}, stone);
  // The door's front is at 0.308 and the porch's at 0.303, so that the door shows before its
  // frame.
  part.Box({0, 0.175f, 0.283f}, {0.085f, 0.13f, 0.05f}, darkWood);
}

// A gun tower on a round terrace.
void Tower(Draft& model) {
  Part& part = model.Add("Tower", "masonry");
  TowerFoot(part, 0.67f);
  TowerLedge(part, 0.25f, 0.475f, 0.02f, stone);
  TowerLedge(part, 0.28f, 0.69f, 0.07f, stone);
  for (int i = 0; i < 12; ++i)
    part.Box(Outward(i, 12) * 0.25f + Up * 0.79f, {0.085f, 0.07f, 0.05f}, sandstone, YawOf(Outward(i, 12)));
  TowerWall(part, {{0.125f, 0.76f}, {0.12f, 0.9f}}, {0.07f, 0.035f}, wall);
  part.Loft({Ring(Up * 0.885f, 0.175f, 12), Ring(Up * 0.935f, 0.11f, 12), Ring(Up * 1.06f, 0.005f, 12)},
            roof);
  // Kept apart until the end, so that Kindle works on these windows and not on the rest of the
  // tower.
  Part windows;
  for (int i = 0; i < 6; ++i) {
    Vec3 out = Outward(i, 6);
    part.Box(out * 0.214f + Up * 0.585f, {0.088f, 0.09f, 0.03f}, stone, YawOf(out));
    part.Box(out * 0.22f + Up * 0.582f, {0.056f, 0.062f, 0.03f}, charred, YawOf(out));
    // The barrel ends 0.31 from the middle. TowerGuns sets its points at 0.32, at the same height
    // and the same six places, so both must move together.
    part.Pole(out * 0.2f + Up * 0.575f, out * 0.31f + Up * 0.585f, 0.02f, 0.016f, 6, iron);
    windows.Box(out * 0.243f + Up * 0.37f, {0.022f, 0.06f, 0.02f}, charred, YawOf(out));
  }
  windows.Kindle();
  part.Join(windows);
}

// Nothing but their muzzles.
void TowerGuns(Draft& model) {
  for (int i = 0; i < 6; ++i)
    model.AddPoint(Numbered("Gun", i), Outward(i, 6) * 0.32f + Up * 0.585f, YawOf(Outward(i, 6)));
}

void TowerRuin(Draft& model) {
  Chance chance(3);
  Part& part = model.Add("Ruin", "masonry");
  TowerFoot(part, 0.37f);
  // Lies 0.002 above the end of the broken wall, so as not to share a plane with it.
  part.Face(Ring(Up * 0.372f, 0.21f, 12), Up, charred);
  for (int i = 0; i < 12; ++i) {
    Vec3 out = Outward(i, 12);
    // What is left of the wall rises toward +x, by up to 0.23 more than its chance height, and
    // stays low on the other side.
    float height = chance(0.02f, 0.1f) + 0.24f * std::max(out.x, 0.0f), size = chance(0.04f, 0.09f);
    part.Box(out * 0.21f + Up * (0.37f + height / 2), {0.12f, height, 0.045f},
             Darker(sandstone, chance(0.45f, 0.85f)), YawOf(out));
    // Rubble, which lies about the ledge around the foot, whose top is at 0.11.
    part.Box(out * chance(0.32f, 0.45f) + Up * 0.115f, {size * 1.4f, size, size},
             Darker(sandstone, chance(0.6f, 1)), chance(0, 90));
  }
}

// One unit wide and high, for what a shader paints on it.
void Sheet(Draft& model) {
  // Each corner has its place and then its place in the picture, which runs from 0, 0 at the lower
  // left to 1, 1 at the upper right.
  Corner corners[] = {{{-0.5f, -0.5f, 0}, {0, 0}},
                      {{0.5f, -0.5f, 0}, {1, 0}},
                      {{0.5f, 0.5f, 0}, {1, 1}},
                      {{-0.5f, 0.5f, 0}, {0, 1}}};
  model.Add("Sheet", "chart").Face(corners, -Forward, Color{});
}

void Rock(Draft& model, unsigned seed, float height) {
  Chance chance(seed);
  Part& part = model.Add("Rock", "masonry");
  int sides = 9, layers = 4;
  std::vector<std::vector<Vec3>> rings;
  std::vector<float> bumps;
  // Each side keeps its bump through all layers, so that ridges run up the rock instead of noise.
  for (int i = 0; i < sides; ++i) bumps.push_back(chance(0.72f, 1.2f));
  Vec3 lean{chance(-0.15f, 0.15f), 0, chance(-0.15f, 0.15f)};
  for (int layer = 0; layer <= layers; ++layer) {
    float t = static_cast<float>(layer) / static_cast<float>(layers), y = Lerp(-0.25f, height, t);
    // The radius shrinks with the square of the height, from 1.05 of its measure at the foot to
    // 0.3 at the top: steep below, then drawn in quickly.
    std::vector<Vec3> ring =
        Ring(lean * t, (0.34f + height * 0.14f) * (1.05f - 0.75f * t * t), sides, chance(-0.12f, 0.12f));
    for (int i = 0; i < sides; ++i) {
      Vec3& point = ring[static_cast<size_t>(i)];
      // Scaling comes first, as it would also scale the height, which the next line sets afresh.
      // The lowest layer gets no chance and stays level at -0.25, under the ground.
      point = point * bumps[static_cast<size_t>(i)];
      point.y = y + (layer == 0 ? 0 : chance(-0.08f, 0.08f) * height);
    }
    rings.push_back(ring);
  }
  // The lowest band is the darkest; above it `stone` and a lighter or darker grey take turns.
  for (size_t i = 0; i + 1 < rings.size(); ++i)
    part.Loft({rings[i], rings[i + 1]},
              i == 0  ? Color{0.30f, 0.33f, 0.30f}
              : i % 2 ? stone
                      : Color{0.55f, 0.53f, 0.50f},
              false);
  // Of the six rocks in List, whose heights go from 0.12 to 1.12 in steps of 0.2, the third and
  // higher ones bear grass. Only the first is under 0.3 and goes without loose stones at its foot.
  part.Face(rings.back(), Up, height > 0.5f ? grass : stone);
  if (height < 0.3f) return;
  for (int i = 0; i < 3; ++i) {
    float angle = chance(0, 2 * Pi), far = chance(0.35f, 0.5f) + height * 0.12f, size = chance(0.06f, 0.16f);
    Vec3 place{std::sin(angle) * far, -0.05f, std::cos(angle) * far};
    part.Loft({Ring(place, size, 6, angle),
               Ring(place + Vec3{size * 0.2f, size * 1.2f, 0}, size * 0.55f, 6, angle + 0.4f)},
              darkStone);
  }
}

// It bends down so far. Between its fingers one sees through.
void PalmLeaf(Part& part, Vec3 root, float yaw, float droop, Color color) {
  constexpr int fingers = 6;
  Vec3 out = Quat::Yaw(yaw) * Forward, side = Quat::Yaw(yaw) * Right;
  // The leaf rises and then bends over: at its end it is 0.35 - droop above its root, so a droop
  // of 0.48 brings it to 0.13 below.
  auto spine = [&](float along) {
    return root + out * (0.36f * along) + Up * (0.35f - droop * along) * along;
  };
  for (int i = 0; i < fingers; ++i) {
    // The fingers are longest in the middle of the leaf, 0.1 where `to` is a half, and shrink to
    // 0.03 at its end.
    float from = Share(i, fingers), to = Share(i + 1, fingers), wide = 0.03f + 0.07f * std::sin(Pi * to);
    for (float half : {1.0f, -1.0f}) {
      // A triangle whose base is a piece of the spine and whose tip points outward, forward and
      // down. The spaces between neighbouring tips are the gaps.
      Corner finger[] = {{spine(from)}, {spine(to)}, {spine(to + 0.12f) + (side * half - Up * 0.5f) * wide}};
      part.Sheet(finger, Darker(color, half > 0 ? 1 : 0.88f));
    }
  }
}

void Palm(Draft& model) {
  Chance chance(5);
  Part& part = model.Add("Palm", "leaf");
  Vec3 at, lean{0.06f, 0.13f, 0.02f};
  float thick = 0.026f;
  // It leans over a slope, and its foot swells and goes down steeply.
  part.Loft({Ring(Up * -0.2f, thick * 1.7f, 8), Ring({}, thick * 1.45f, 8),
             Ring(lean * 0.25f, thick * 1.15f, 8), Ring(lean * 0.55f, thick * 0.9f, 8)},
            wood);
  // Each section begins where the last ended and a little thicker than that end, 0.86 against
  // 0.78, which leaves the rings of a palm's trunk. `lean` grows with every step and bends it.
  // Afterwards `at` is the top, about 0.42, 0.71, 0.06, from which leaves and nuts hang.
  for (int i = 0; i < 5; ++i) {
    Vec3 next = at + lean;
    part.Pole(at, next, thick, thick * 0.78f, 6, i % 2 ? wood : Color{0.56f, 0.39f, 0.23f});
    lean = (lean + Vec3{0.012f, 0.006f, -0.004f});
    thick *= 0.86f;
    at = next;
  }
  // Neighbours are 45 degrees apart and stray by at most 12, so two leaves never fall together.
  for (int i = 0; i < 8; ++i)
    PalmLeaf(part, at, 45 * static_cast<float>(i) + chance(-12, 12), chance(0.38f, 0.48f),
             i % 2 ? Color{0.50f, 0.66f, 0.27f} : Color{0.42f, 0.58f, 0.24f});
  for (int i = 0; i < 3; ++i) {
    float angle = 2 * Pi * static_cast<float>(i) / 3;
    Vec3 place = at + Vec3{std::sin(angle) * 0.028f, -0.025f, std::cos(angle) * 0.028f};
    part.Loft({Ring(place, 0.006f, 6), Ring(place + Vec3{0, 0.018f, 0}, 0.02f, 6),
               Ring(place + Vec3{0, 0.036f, 0}, 0.006f, 6)},
              darkWood);
  }
}

void House(Draft& model, float width, float length, float height, const Color& walls) {
  Part& part = model.Add("House", "walls");
  part.Box({0, height * 0.06f, 0}, {width * 1.06f, height * 0.14f, length * 1.06f}, stone);
  part.Box({0, height / 2, 0}, {width, height, length}, walls);
  // The roof reaches beyond the walls: its eaves are at 0.62 of the width and its ends at 0.56 of
  // the length, where the walls stop at a half.
  float eaves = width * 0.62f, ridge = height + width * 0.48f, end = length * 0.56f, thick = height * 0.06f;
  // `side` serves twice: as a slope of the roof and a long wall along x, and as a gable along z.
  for (float side : {1.0f, -1.0f}) {
    Vec3 low{side * eaves, height - thick, 0}, top{0, ridge, 0}, along{0, 0, end}, down{0, -thick, 0};
    part.Face({low - along, low + along, top + along, top - along}, {side, 1, 0}, roof);
    // The same slope again, lower by `thick` and facing down, for whoever looks up under the
    // eaves. The next face closes the edge between both.
    part.Face({low - along + down, low + along + down, top + along + down, top - along + down},
              {-side, -1, 0}, darkWood);
    part.Face({low - along, low + along, low + along + down, low - along + down}, {side, 0, 0},
              Color{0.55f, 0.23f, 0.15f});
    // Gables, with the timber that carries the roof.
    part.Face({{-width / 2, height, side * length / 2},
               {width / 2, height, side * length / 2},
               {0, ridge - thick, side * length / 2}},
              {0, 0, side}, walls);
    part.Box({0, height, side * length * 0.505f}, {width, thick, length * 0.02f}, darkWood);
    for (float x : {-0.28f, 0.28f})
      part.Box({x * width, height * 0.6f, side * length * 0.5f},
               {width * 0.16f, height * 0.26f, length * 0.02f}, glow);
    for (float z : {-0.25f, 0.25f})
      part.Box({side * width * 0.5f, height * 0.6f, z * length},
               {width * 0.02f, height * 0.26f, length * 0.12f}, glow);
  }
  // Only the end toward +z has a door.
  part.Box({0, height * 0.27f, length * 0.5f}, {width * 0.2f, height * 0.5f, length * 0.03f}, darkWood);
  part.Box({width * 0.28f, ridge, -length * 0.2f}, {width * 0.14f, height * 0.55f, width * 0.14f}, darkStone);
}

// What stands on the ground is a third as large; what swims there has no use for its shade.
constexpr float Ashore = 3;

void Barrel(Draft& model) {
  AddCask(model.Add("Barrel", "wood"), {}, 0.039f, 0.1f, Color{0.54f, 0.36f, 0.21f}, iron, 22);
  model.ShadeGround(Ashore);
}

// A striped cone with a cage on top, to be seen from afar.
void Buoy(Draft& model) {
  Part& part = model.Add("Buoy", "wood");
  const Color red{0.80f, 0.17f, 0.12f}, white{0.95f, 0.92f, 0.84f};
  static constexpr Vec2 outline[] = {{0.03f, -0.08f}, {0.085f, -0.02f}, {0.085f, 0.03f},
                                     {0.065f, 0.08f}, {0.045f, 0.14f},  {0.02f, 0.21f}};  // radius and height
  // Six points give five bands: two of iron, then red, white and red. Only the uppermost passes
  // true, as the others meet a neighbour there.
  for (int i = 0; i < 5; ++i)
    part.Loft({Ring(Up * outline[i].y, outline[i].x, 10), Ring(Up * outline[i + 1].y, outline[i + 1].x, 10)},
              i == 3  ? white
              : i < 2 ? iron
                      : red,
              i == 4);
  part.Pole(Up * 0.21f, Up * 0.32f, 0.007f, 0.006f, 5, iron);
  part.Loft({Ring(Up * 0.29f, 0.002f, 6), Ring(Up * 0.33f, 0.035f, 6), Ring(Up * 0.38f, 0.002f, 6)}, brass);
}

// A half round over the chest's box, from `left` to `right`.
void ChestArch(Part& part, float left, float right, float grow, const Color& color) {
  // Two outlines of seven points, one for each end, which go over the chest from front to back.
  // `grow` widens the arch for the bands: with 0.002 the crest rises from 0.08 to 0.0814, while
  // the ends go down to 0.0494, just below the edge of the box.
  std::vector<std::vector<Vec3>> ends(2);
  for (int i = 0; i <= 6; ++i) {
    float angle = Pi * static_cast<float>(i) / 6;
    // What lies around a lid also stands out below it.
    Vec3 point{0, 0.05f + std::sin(angle) * (0.03f + grow) - 0.3f * grow, std::cos(angle) * (0.0325f + grow)};
    ends[0].push_back(point + Vec3{left, 0, 0});
    ends[1].push_back(point + Vec3{right, 0, 0});
  }
  part.Loft(ends, color);
}

void ChestBox(Part& part) {
  part.Box({0, 0.025f, 0}, {0.1f, 0.05f, 0.065f}, wood);
  for (float x : {-0.035f, 0.035f}) part.Box({x, 0.025f, 0}, {0.01f, 0.051f, 0.069f}, brass);
}

void ChestLid(Part& part) {
  ChestArch(part, -0.05f, 0.05f, 0, Color{0.58f, 0.38f, 0.21f});
  // At the same places and as wide as the bands of ChestBox, so that they run on over the lid.
  for (float x : {-0.035f, 0.035f}) ChestArch(part, x - 0.005f, x + 0.005f, 0.002f, brass);
  // The lock spans 0.037 to 0.059 and so covers the joint at 0.05.
  part.Box({0, 0.048f, 0.034f}, {0.018f, 0.022f, 0.006f}, brass);
}

void Chest(Draft& model) {
  Part& part = model.Add("Chest", "wood");
  ChestBox(part);
  ChestLid(part);
}

// One whose lid and gold are parts of their own.
void FullChest(Draft& model) {
  // Carves into a part of its own, then joins it at such a scale that ::Chest::High becomes 0.05,
  // as high as the box of the simple chest. ::Chest is what chest.h brings, not the function
  // above.
  auto add = [&](const char* name, void (*carve)(Part&)) {
    Part part;
    carve(part);
    model.Add(name, "wood").Join(part, {}, 0.05f / ::Chest::High);
  };
  add("Box", ::Chest::AddBox);
  add("Gold", ::Chest::AddGold);
  add("Lid", ::Chest::AddLid);
}

void Crate(Draft& model) {
  Part& part = model.Add("Crate", "wood");
  // The battens' middles lie a little inside the edge, so that they stand out from the boards by
  // 0.0024 only.
  constexpr float side = 0.08f, batten = 0.012f, edge = side / 2 - batten * 0.3f;
  const Vec3 middle{0, side / 2, 0};
  // Four boards on each side, and the dark between them.
  constexpr int boards = 4;
  const Color pale{0.74f, 0.56f, 0.33f};
  // A dark core, slightly smaller than the boards, which shows through the 0.0012 between them.
  part.Box(middle, Vec3{1, 0.98f, 1} * (side - 0.003f), Darker(pale, 0.35f));
  for (int i = 0; i < boards; ++i)
    part.Box({0, side * (static_cast<float>(i) + 0.5f) / boards, 0}, {side, side / boards - 0.0012f, side},
             Darker(pale, i % 2 ? 0.9f : 1));
  // The four pairs of signs give the four edges along each axis, twelve battens in all. The
  // upright ones are a tenth thicker, so that their faces do not fall into those of the others.
  for (float a : {-edge, edge}) {
    for (float b : {-edge, edge}) {
      part.Box(middle + Vec3{0, a, b}, {side, batten, batten}, wood);
      part.Box(middle + Vec3{a, b, 0}, {batten, batten, side}, wood);
      part.Box(middle + Vec3{a, 0, b}, {batten * 1.1f, side + batten / 2, batten * 1.1f}, darkWood);
    }
    float out = a * 1.08f;
    // The braces run from one lower corner to the upper one across. As `a` changes its sign, those
    // on opposite sides slant in opposite ways.
    part.Pole(middle + Vec3{-a, -edge, out}, middle + Vec3{a, edge, out}, batten / 2, batten / 2, 4, wood);
    part.Pole(middle + Vec3{out, -edge, a}, middle + Vec3{out, edge, -a}, batten / 2, batten / 2, 4, wood);
  }
  model.ShadeGround(Ashore);
}

void Mine(Draft& model) {
  Part& part = model.Add("Mine", "iron");
  constexpr float radius = 0.05f;
  part.Loft({Ring({0, -radius, 0}, radius * 0.35f, 10), Ring({0, -radius * 0.55f, 0}, radius * 0.85f, 10),
             Ring({}, radius, 10), Ring({0, radius * 0.55f, 0}, radius * 0.85f, 10),
             Ring({0, radius * 0.95f, 0}, radius * 0.35f, 10)},
            iron);
  part.Loft(
      {Ring({0, radius * 0.15f, 0}, radius * 1.02f, 10), Ring({0, radius * 0.4f, 0}, radius * 0.96f, 10)},
      roof, false);
  std::vector<Vec3> horns = Ring({0, radius * 1.05f, 0}, radius * 1.15f, 6);
  horns.push_back({0, radius * 1.55f, 0});
  // A horn starts half way between the middle and its tip, about 0.039 out, which is inside the
  // body of 0.05, so no gap shows at its root.
  for (const Vec3& tip : horns) part.Pole(tip * 0.5f, tip, 0.008f, 0.003f, 5, brass);
}

void Ball(Draft& model) {
  Part& part = model.Add("Ball", "iron");
  constexpr float radius = 0.012f;
  std::vector<std::vector<Vec3>> rings;
  for (int i = 0; i <= 4; ++i) {
    float angle = Pi * (static_cast<float>(i) / 4 - 0.5f);
    // At both poles the cosine is about 0 and may even fall just below it, so a small radius is
    // kept there.
    rings.push_back(Ring({0, std::sin(angle) * radius, 0}, std::max(std::cos(angle), 0.01f) * radius, 8));
  }
  part.Loft(rings, iron);
}

// Flies toward +z. Its wings beat around their shoulders.
struct Plumage {
  Color body, wing, tip, beak;
  // How far behind the middle the tail ends. It has to be more than the body's 0.016 to be seen.
  float tail;
};

void Bird(Draft& model, const Plumage& p) {
  Part& body = model.Add("Body", "leaf");
  body.Pole({0, 0.001f, 0.015f}, {0, 0, 0.002f}, 0.0025f, 0.0045f, 5, p.body);
  body.Pole({0, 0, 0.002f}, {0, 0.001f, -0.016f}, 0.0045f, 0.001f, 5, p.body);
  body.Pole({0, 0.001f, 0.015f}, {0, 0, 0.02f}, 0.0015f, 0.0002f, 4, p.beak);
  body.Sheet(
      std::array<Corner, 3>{
          {{{0, 0.001f, -0.01f}}, {{-0.005f, 0.001f, -p.tail}}, {{0.005f, 0.001f, -p.tail}}}},
      p.body);
  for (int i = 0; i < 2; ++i) {
    float out = i == 0 ? 1.0f : -1.0f;
    Part& wing = model.Add(Numbered("Wing", i), "leaf");
    // The part's origin is the shoulder and all points below are relative to it, so turning the
    // part beats the wing.
    wing.pose.position = {0.002f * out, 0.002f, 0};
    // Mirrors x for the second wing, so that one set of points serves both.
    auto point = [&](float x, float y, float z) { return Corner{{x * out, y, z}}; };
    Corner shoulder = point(0, 0, 0.007f), armpit = point(0, 0, -0.007f),
           elbow = point(0.018f, 0.006f, 0.01f), behindElbow = point(0.018f, 0.006f, -0.004f),
           wrist = point(0.034f, 0.004f, 0.004f), behindWrist = point(0.032f, 0.004f, -0.004f),
           tip = point(0.045f, 0, -0.008f);
    // The three sheets share their corners at elbow and wrist, so that the wing has no gaps.
    wing.Sheet(std::array{shoulder, elbow, behindElbow, armpit}, p.body);
    wing.Sheet(std::array{elbow, wrist, behindWrist, behindElbow}, p.wing);
    wing.Sheet(std::array{wrist, tip, behindWrist}, p.tip);
  }
}

void Gull(Draft& model) {
  Bird(model, {{0.96f, 0.96f, 0.94f}, {0.70f, 0.74f, 0.78f}, iron, {0.95f, 0.70f, 0.20f}, 0.022f});
}

void RedParrot(Draft& model) {
  Bird(model, {{0.86f, 0.14f, 0.10f}, {0.96f, 0.78f, 0.16f}, {0.12f, 0.30f, 0.78f}, wall, 0.046f});
}

void BlueParrot(Draft& model) {
  Bird(model, {{0.10f, 0.36f, 0.82f}, {0.08f, 0.60f, 0.72f}, {0.98f, 0.76f, 0.12f}, iron, 0.046f});
}

void GreenParrot(Draft& model) {
  Bird(model, {{0.20f, 0.66f, 0.16f}, {0.50f, 0.80f, 0.18f}, {0.86f, 0.16f, 0.12f}, wall, 0.036f});
}

void Pier(Draft& model) {
  Part& part = model.Add("Pier", "wood");
  // The 5.5 centres twelve boards on the origin. They are 0.062 apart and 0.054 wide, which leaves
  // gaps of 0.008.
  for (int i = 0; i < 12; ++i)
    part.Box({0, 0.06f, (static_cast<float>(i) - 5.5f) * 0.062f}, {0.2f, 0.012f, 0.054f},
             i % 3 == 0 ? Color{0.56f, 0.40f, 0.24f} : wood);
  for (float x : {-0.09f, 0.09f})
    for (float z : {-0.34f, -0.11f, 0.11f, 0.34f})
      part.Pole({x, -0.25f, z}, {x, 0.1f, z}, 0.014f, 0.012f, 6, darkWood);
}

// Stands where a model is missing, and cannot be overlooked.
void Missing(Draft& model) {
  Part& part = model.Add("Missing", "wood");
  // Eight cubes make one of 0.4 around the origin. Neighbours differ in one sign, hence in that of
  // the product, so the two colours alternate like a chessboard.
  const Color shrill{1, 0, 1}, dark{0.1f, 0.1f, 0.1f};
  for (float x : {-1.0f, 1.0f})
    for (float y : {-1.0f, 1.0f})
      for (float z : {-1.0f, 1.0f})
        part.Box(Vec3{x, y, z} * 0.1f, {0.2f, 0.2f, 0.2f}, x * y * z > 0 ? shrill : dark);
}

std::vector<Prop> List() {
  std::vector<Prop> props = {{"tower", Tower}, {"palm", Palm},      {"barrel", Barrel}, {"chest", Chest},
                             {"ball", Ball},   {"flag", FlagCloth}, {"pier", Pier},     {"missing", Missing}};
  props.push_back({"ensign", Ensign});
  props.push_back({"chest-full", FullChest});
  props.push_back({"tower-guns", TowerGuns});
  props.push_back({"tower-ruin", TowerRuin});
  props.push_back({"tower-rock", TowerRock});
  props.push_back({"sheet", Sheet});
  props.push_back({"buoy", Buoy});
  props.push_back({"gull", Gull});
  props.push_back({"red-parrot", RedParrot});
  props.push_back({"blue-parrot", BlueParrot});
  props.push_back({"green-parrot", GreenParrot});
  props.push_back({"mermaid", Mermaid});
  props.push_back({"sea-dragon", SeaDragon});
  props.push_back({"swan", Swan});
  props.push_back({"unicorn", Unicorn});
  props.push_back({"white-bear", WhiteBear});
  props.push_back({"feathered-serpent", FeatheredSerpent});
  props.push_back({"crate", Crate});
  props.push_back({"mine", Mine});
  props.push_back({"house", [](Draft& model) { House(model, 0.3f, 0.42f, 0.2f, wall); }});
  props.push_back({"warehouse", [](Draft& model) {
                     House(model, 0.42f, 0.75f, 0.24f, Color{0.80f, 0.64f, 0.46f});
                   }});
  // Makes rock1 to rock6, with seeds 11 to 16. `i` is captured by value, as the functions are
  // called long after this loop.
  for (int i = 0; i < 6; ++i)
    props.push_back({"rock" + std::to_string(i + 1), [i](Draft& model) {
                       Rock(model, static_cast<unsigned>(i) + 11, 0.12f + 0.2f * static_cast<float>(i));
                     }});
  return props;
}

std::vector<Prop>& AllProps() {
  // Made on the first call rather than as a global, since the PropLists of other source files are
  // constructed in no certain order and may need it first.
  static std::vector<Prop> props = List();
  return props;
}

}  // namespace

// The first corner is at +z and the next ones go toward +x, all at the height of `center`. `turn`
// is in radians. Loft joins rings corner by corner, so those of one call need the same `sides`.
std::vector<Vec3> Ring(Vec3 center, float radius, int sides, float turn) {
  std::vector<Vec3> ring;
  for (int i = 0; i < sides; ++i) {
    float angle = 2 * Pi * static_cast<float>(i) / static_cast<float>(sides) + turn;
    ring.push_back(center + Vec3{std::sin(angle) * radius, 0, std::cos(angle) * radius});
  }
  return ring;
}

void JawBone(Part& part, std::span<const Vec3> line, float thick) {
  const Color bone{0.93f, 0.89f, 0.78f}, old{0.62f, 0.50f, 0.34f};
  Limb jaw;
  // Needs at least two points, as one alone would divide 0 by 0 here. The bone tapers from full
  // thickness to 0.4 of it, and the other way across from 0.75 to 0.35.
  for (size_t i = 0; i < line.size(); ++i) {
    float along = static_cast<float>(i) / static_cast<float>(line.size() - 1);
    jaw.ribs.push_back({line[i], thick * Lerp(1.0f, 0.4f, along), thick * Lerp(0.75f, 0.35f, along)});
  }
  jaw.Build(part, 14, 8, [&](float along, float around) {
    // `around` counts in whole waves, two for a full turn, so that the streaks close; `along`
    // winds them about the bone.
    float streak = 0.5f + 0.5f * std::sin(2 * Pi * (2 * around + along));
    // The root is the most stained, 0.65 and up to 0.2 more for the streaks; at the tip only the
    // streaks remain.
    return Lerp(bone, old, 0.65f * (1 - along) * (1 - along) + 0.2f * streak);
  });
}

PropList::PropList(std::initializer_list<Prop> props) : PropList(std::vector(props)) {}
PropList::PropList(const std::vector<Prop>& props) {
  // Appends without looking for a name that is already there. The list may move as it grows, so a
  // pointer to a single prop must not be kept while PropLists are still being constructed.
  AllProps().insert(AllProps().end(), props.begin(), props.end());
}

const std::vector<Prop>& Props() { return AllProps(); }
