/*
 * Builds a small ship out of two parts, a hull and its sails. A few ribs give the outline, from
 * which the body, the deck and the rails are made in turn; two masts follow, each with two sails
 * that SquareSail hangs from a point at their head. The bow lies toward negative z, and heights on
 * a mast are shares of its own height.
 */
#include "tools/shipwright/props.h"

namespace {

const Color gilt{0.93f, 0.70f, 0.26f}, planks{0.80f, 0.58f, 0.34f}, spar{0.36f, 0.21f, 0.12f},
    canvas{0.80f, 0.17f, 0.12f}, painted{0, 0, 0, 0};

// Filled from astern, and braced so far that she shows her sails from the side as well.
void SquareSail(Part& part, Vec3 head, float width, float footWidth, float drop) {
  const Quat braced = Quat::FromEuler({0, 38, 0});
  part.Cloth(
      4, 3,
      [&](float across, float down) {
        // Nothing at the four corners, and 1.3 in the middle, which pushes the cloth 0.13 forward
        // before it is turned.
        float belly = std::sin(across * Pi) * 0.5f + std::sin(down * Pi) * 0.8f;
        float half = Lerp(width, footWidth, down) / 2;
        return Corner{head + braced * Vec3{(across * 2 - 1) * half, -drop * down, -0.1f * belly}};
      },
      canvas);
}

// The captain's ship as a toy for the chart: few and large shapes, for it is as small there as a thumbnail.
void ChartShip(Draft& model) {
  // Both references are used side by side further down, so the first must still hold after the
  // second part is added.
  Part& hull = model.Add("Hull", "hull");
  Part& sails = model.Add("Sails", "sail");
  struct Rib {
    float z, half, rail;
  };
  static constexpr Rib ribs[] = {{-0.72f, 0.02f, 0.32f},
                                 {-0.5f, 0.17f, 0.26f},
                                 {-0.15f, 0.25f, 0.22f},
                                 {0.3f, 0.25f, 0.24f},
                                 {0.66f, 0.19f, 0.34f}};
  std::vector<std::vector<Vec3>> body;
  for (const Rib& rib : ribs)
    body.push_back({{-rib.half, rib.rail, rib.z},
                    {-rib.half * 0.75f, 0.02f, rib.z * 0.94f},
                    {rib.half * 0.75f, 0.02f, rib.z * 0.94f},
                    {rib.half, rib.rail, rib.z}});
  hull.Loft(body, painted);
  // Each turn spans the stretch from the rib before to this one, so five ribs give four pieces of
  // deck.
  for (size_t i = 1; i < body.size(); ++i) {
    Vec3 lift = Up * 0.02f;
    hull.Face({body[i - 1][0] + lift, body[i][0] + lift, body[i][3] + lift, body[i - 1][3] + lift}, Up,
              planks);
    // Corners 0 and 3 of a rib are its two upper ends.
    for (int side : {0, 3})
      hull.Pole(body[i - 1][side] + lift, body[i][side] + lift, 0.035f, 0.035f, 5, gilt);
  }
  hull.Box({0, 0.4f, 0.55f}, {0.34f, 0.14f, 0.2f}, painted);
  hull.Box({0, 0.48f, 0.55f}, {0.42f, 0.03f, 0.3f}, gilt);
  hull.Box({0, 0.5f, 0.55f}, {0.32f, 0.03f, 0.2f}, planks);
  hull.Pole({0, 0.3f, -0.6f}, {0, 0.46f, -1}, 0.035f, 0.02f, 5, spar);
  for (auto [z, height] : {std::pair{-0.34f, 1.0f}, {0.14f, 1.16f}}) {
    hull.Pole({0, 0.2f, z}, {0, height * 1.08f, z}, 0.035f, 0.022f, 5, spar);
    SquareSail(sails, {0, height * 0.68f, z - 0.05f}, 0.62f, 0.74f, height * 0.36f);
    // On a mast of height 1 its foot is at 0.71, just clear of the lower sail, whose head is at
    // 0.68.
    SquareSail(sails, {0, height * 0.96f, z - 0.05f}, 0.4f, 0.6f, height * 0.25f);
  }
}

const PropList chartShip{{"chart-ship", ChartShip}};

}  // namespace
