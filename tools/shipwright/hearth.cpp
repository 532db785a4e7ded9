/*
 * Builds two props as parts returned by value: a fire in an arched opening, laid as flat faces one
 * before the other, and a kettle turned from a stack of hoops, with limbs for its spout and
 * handle. Depth along z decides what covers what in the fire, and the place of Kindle among the
 * calls matters there. In the kettle the heights and radii of the hoops decide where the other
 * pieces can take root.
 */
#include "tools/shipwright/hearth.h"

#include "tools/shipwright/limb.h"

namespace {

const Color darkTimber{0.27f, 0.18f, 0.12f}, tar{0.20f, 0.17f, 0.16f}, copper{0.80f, 0.46f, 0.26f},
    ember{1.0f, 0.52f, 0.16f}, flame{1.0f, 0.76f, 0.30f};

// Metal that has been beaten round: from its foot up.
struct Hoop {
  float radius, height;
  Color color;
};
// Each hoop becomes one ring of 32 knots, in the order given. The angle runs backwards: side 8 of
// 32 is a quarter turn to -x.
void Beat(Part& part, const std::vector<Hoop>& hoops) {
  constexpr int sides = 32;
  part.Tube(static_cast<int>(hoops.size()), sides, [&](int ring, int side) {
    const Hoop& hoop = hoops[static_cast<size_t>(ring)];
    float angle = -2 * Pi * Share(side, sides);
    return Part::Knot{{{std::sin(angle) * hoop.radius, hoop.height, std::cos(angle) * hoop.radius}},
                      hoop.color};
  });
}

}  // namespace

Part FireHole(Color frame) {
  // Two corners on the sill, then nine points over a half circle from right to left. The circle's
  // middle is at `high - half`, so `high` must not be less than `half`, or the arch would start
  // below its sill.
  auto arch = [](float half, float high, float out) {
    std::vector<Vec3> outline = {{-half, 0, out}, {half, 0, out}};
    for (int i = 0; i <= 8; ++i) {
      float angle = Pi * Share(i, 8);
      outline.push_back({std::cos(angle) * half, high - half + std::sin(angle) * half, out});
    }
    return outline;
  };
  Part part;
  part.Face(arch(0.07f, 0.075f, 0.008f), Forward, {0.72f, 0.24f, 0.08f});
  for (int i = 0; i < 5; ++i) {
    // The five flames stand at x from -0.06 to 0.06. The middle one is 0.105 high, its neighbours
    // 0.07, the outer two 0.045.
    float x = 0.03f * static_cast<float>(i - 2), high = i % 2 ? 0.07f : 0.105f - std::fabs(x);
    for (auto [size, color] : {std::pair{1.0f, ember}, {0.55f, flame}}) {
      // The smaller flame lies in front of its ember: 0.0109 against 0.010. The bed is behind both
      // at 0.008.
      float out = 0.012f - 0.002f * size;
      part.Face({{x - 0.02f * size, 0.004f, out},
                 {x + 0.02f * size, 0.004f, out},
                 {x + 0.012f * size, high * size * 0.6f, out},
                 {x + 0.004f, high * size, out},
                 {x - 0.016f * size, high * size * 0.5f, out}},
                Forward, color);
    }
  }
  // Called while the part holds just the bed and the flames; frame, hole and grate follow, so keep
  // this order.
  part.Kindle();
  part.Face(arch(0.105f, 0.18f, 0.004f), Forward, frame);
  part.Face(arch(0.08f, 0.15f, 0.006f), Forward, {0.13f, 0.07f, 0.05f});
  for (float x : {-0.048f, -0.016f, 0.016f, 0.048f})
    part.Box({x, 0.035f, 0.016f}, {0.006f, 0.07f, 0.006f}, tar);
  part.Box({0, 0.07f, 0.016f}, {0.15f, 0.007f, 0.008f}, tar);
  return part;
}

Part CopperKettle() {
  Part part;
  // Sooty where the fire licks it; a band holds its two halves together.
  const Color soot{0.27f, 0.18f, 0.14f}, band = Darker(copper, 0.72f);
  // Two hoops close together in height but not in radius make a ledge: from 0.458 to 0.47 within
  // 0.005 for the band. The last radius is nearly nothing, which closes the top.
  Beat(part, {{0.29f, 0, soot},
              {0.36f, 0.03f, soot},
              {0.42f, 0.09f, Lerp(soot, copper, 0.5f)},
              {0.45f, 0.16f, copper},
              {0.458f, 0.22f, copper},
              {0.47f, 0.225f, band},
              {0.47f, 0.255f, band},
              {0.458f, 0.26f, copper},
              {0.44f, 0.33f, Darker(copper, 1.08f)},
              {0.4f, 0.4f, Darker(copper, 1.12f)},
              {0.33f, 0.47f, Darker(copper, 1.12f)},
              {0.25f, 0.515f, copper},
              {0.25f, 0.53f, band},
              {0.22f, 0.565f, copper},
              {0.15f, 0.6f, copper},
              {0.05f, 0.62f, copper},
              {0.001f, 0.62f, copper}});
  part.Pole(Up * 0.62f, Up * 0.67f, 0.02f, 0.05f, 8, darkTimber);
  part.Pole(Up * 0.67f, Up * 0.72f, 0.05f, 0.02f, 8, darkTimber);
  // Its spout grows out of the belly.
  const Limb spout{{{{0.36f, 0.26f, 0}, 0.115f},
                    {{0.45f, 0.265f, 0}, 0.1f},
                    {{0.54f, 0.3f, 0}, 0.08f},
                    {{0.62f, 0.39f, 0}, 0.063f},
                    {{0.68f, 0.52f, 0}, 0.048f},
                    {KettleSpout, 0.036f}}};
  // The first rib is at 0.36, inside the belly's 0.458, so no gap shows at the root. The last one
  // is the header's KettleSpout, which keeps that constant true.
  spout.Build(part, 20, 16, copper);
  // Its handle hangs in two ears.
  Limb handle;
  for (int i = 0; i <= 12; ++i) {
    float angle = Lerp(-2.0f, 2.0f, Share(i, 12));
    handle.ribs.push_back({{std::sin(angle) * 0.41f, 0.61f + std::cos(angle) * 0.36f, 0}, 0.028f});
  }
  handle.Build(part, 28, 8, darkTimber);
  // An ear starts at about 0.32 from the axis and 0.40 up, where the wall's radius is 0.4: its
  // root is hidden in the copper.
  for (const Limb::Rib& end : {handle.ribs.front(), handle.ribs.back()})
    part.Pole(end.place * Vec3{0.86f, 0.87f, 1}, end.place + Up * 0.035f, 0.06f, 0.045f, 12, band);
  return part;
}
