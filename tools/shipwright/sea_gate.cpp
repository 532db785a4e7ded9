// A gate across a channel: two towers, and between them two wings that slide into the towers.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"

namespace {

const Color masonry{0.62f, 0.58f, 0.50f}, darkStone{0.38f, 0.37f, 0.35f}, weed{0.26f, 0.34f, 0.20f},
    timber{0.36f, 0.23f, 0.13f}, iron{0.17f, 0.17f, 0.20f}, brass{0.86f, 0.64f, 0.26f},
    shade{0.08f, 0.07f, 0.07f};

constexpr float Top = 1.25f, HalfWidth = 0.3f,
                Middle = 0.76f;  // of a tower; its middle is so far from that of the gate

std::vector<Vec3> Square(Vec3 middle, float half) { return Ring(middle, half * std::sqrt(2.0f), 4, Pi / 4); }

void Tower(Part& part, float side, Chance& chance) {
  Vec3 foot{side * Middle, 0, 0};
  auto half = [](float height) { return HalfWidth - 0.035f * height; };
  // It widens towards the bottom of the sea, and rubble lies against it on all sides but that of the channel.
  part.Loft({Square(foot - Up * 0.7f, 0.5f), Square(foot - Up * 0.04f, 0.355f),
             Square(foot + Up * 0.1f, half(0.1f))},
            weed, false);
  constexpr int stones = 15;
  for (int i = 0; i < stones; ++i) {
    float bearing = side * Pi * (Share(i, stones - 1) * 1.3f - 0.15f), size = chance(0.07f, 0.15f);
    float turn = chance(0, 1);
    Vec3 way{std::sin(bearing), 0, std::cos(bearing)};
    Vec3 stone =
        foot + way * (0.39f / std::max(std::fabs(way.x), std::fabs(way.z))) + Up * chance(-0.04f, 0.04f);
    part.Loft(
        {Ring(stone - Up * 0.2f, size * 1.3f, 6, turn), Ring(stone + Up * size * 0.2f, size, 6, turn + 0.2f),
         Ring(stone + Up * size * 0.75f, size * 0.5f, 6, turn + 0.5f)},
        Darker(i % 3 ? darkStone : weed, chance(0.85f, 1.15f)));
  }
  Part wall;
  wall.Loft({Square(foot, half(0)), Square(foot + Up * (Top * 0.11f), half(Top * 0.11f))}, weed, false);
  wall.Loft({Square(foot + Up * (Top * 0.11f), half(Top * 0.11f)), Square(foot + Up * Top, half(Top))},
            masonry, false);
  wall.LayStones({0.13f, 0.065f});
  part.Join(wall);
  part.Loft({Square(foot + Up * Top, half(Top)), Square(foot + Up * (Top + 0.07f), HalfWidth + 0.03f),
             Square(foot + Up * (Top + 0.12f), HalfWidth + 0.03f)},
            darkStone);
  for (float x : {-1.0f, 0.0f, 1.0f})
    for (float z : {-1.0f, 0.0f, 1.0f})
      if (x != 0 || z != 0)
        part.Box(foot + Vec3{x * 0.27f, Top + 0.17f, z * 0.27f}, {0.12f, 0.11f, 0.12f}, masonry);
  Part windows;
  for (float z : {-1.0f, 1.0f})
    for (float height : {0.5f, 0.95f})
      windows.Box(foot + Vec3{0, height, z * (half(height) - 0.004f)}, {0.05f, 0.13f, 0.02f}, shade);
  windows.Kindle();
  part.Join(windows);
}

// The gate looks along +z, and is open 0.9 wide.
void Gatehouse(Draft& model) {
  Chance chance(4);
  Part& part = model.Add("Towers", "gate");
  for (float side : {1.0f, -1.0f}) {
    Tower(part, side, chance);
    model.AddPoint(side > 0 ? "RightTop" : "LeftTop", {side * Middle, Top + 0.12f, 0});
  }
}

// From the middle along +x. Its beams end in spikes, and half of a brass ring lies on it.
void Wing(Draft& model) {
  Part& part = model.Add("Wing", "gate");
  constexpr int beams = 6;
  constexpr float width = 0.46f;
  for (int i = 0; i < beams; ++i) {
    float x = width * (Share(i, beams) + 0.5f / beams), top = 0.72f + 0.05f * static_cast<float>(i % 2);
    part.Box({x, top / 2 - 0.3f, 0}, {width / beams * 0.94f, top + 0.6f, 0.05f},
             Darker(timber, i % 2 ? 1 : 0.85f));
    part.Pole({x, top, 0}, {x, top + 0.09f, 0}, 0.022f, 0.002f, 4, iron);
  }
  // Nobody looks through between them.
  part.Box({width / 2, 0.05f, 0}, {width, 1.28f, 0.03f}, Darker(timber, 0.5f));
  for (float height : {0.1f, 0.36f, 0.6f}) part.Box({width / 2, height, 0}, {width, 0.045f, 0.075f}, iron);
  for (float height : {0.1f, 0.6f})
    for (float x : {0.08f, 0.2f, 0.32f})
      for (float z : {-0.04f, 0.04f})
        part.Pole({x, height, z * 0.8f}, {x, height, z * 1.25f}, 0.013f, 0.008f, 6, brass);
  constexpr int bends = 12, sides = 8;
  for (float z : {-0.045f, 0.045f})
    part.Tube(bends + 1, sides, [&](int bend, int side) {
      float along = Pi * Share(bend, bends), around = 2 * Pi * Share(side, sides),
            out = 0.15f + 0.017f * std::cos(around);
      return Part::Knot{
          {{std::sin(along) * out, 0.36f + std::cos(along) * out, z + 0.017f * std::sin(around)}}, brass};
    });
}

const PropList props{{"gatehouse", Gatehouse}, {"gate-wing", Wing}};

}  // namespace
