// Boats that fish before the harbours. Whoever takes his spyglass sees into them. Their bows look along +z.

#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stowage.h"

namespace {

const Color timber{0.50f, 0.35f, 0.21f}, darkTimber{0.27f, 0.18f, 0.12f}, tar{0.15f, 0.12f, 0.12f},
    hemp{0.76f, 0.66f, 0.46f}, twine{0.34f, 0.44f, 0.42f}, cork{0.90f, 0.48f, 0.20f};

// Half as wide is she there, and her rim so high.
struct Rib {
  float along, wide, rim;
};
// Ordered from the stern to the stem, as the loops join each rib to the next. The first carries
// the transom. The last has no width, so that both sides meet there.
constexpr Rib ribs[] = {{-0.182f, 0.036f, 0.056f}, {-0.14f, 0.051f, 0.051f}, {-0.07f, 0.062f, 0.046f},
                        {0, 0.064f, 0.045f},       {0.07f, 0.057f, 0.048f},  {0.13f, 0.043f, 0.054f},
                        {0.18f, 0.023f, 0.063f},   {0.214f, 0, 0.074f}};
constexpr float Keel = -0.035f, Floor = 0.016f;

// From the keel up, as shares of her rim's height and width.
struct Strake {
  // The colour belongs to the plank between this edge and the next one up, so the topmost strake
  // needs none.
  float up, wide;
  Color color;
};

// Here up 0 is the keel and 1 the rim, and side is -1 or 1. Amidships, up 0.42 and wide 0.8 give x
// 0.051 and y -0.001, so the tar ends close to height 0.
Vec3 On(const Rib& rib, float side, float up, float wide) {
  return {side * rib.wide * wide, Lerp(Keel, rib.rim, up), rib.along};
}

void Planks(Part& part, Color paint) {
  const Strake strakes[] = {{0, 0.3f, tar},
                            {0.42f, 0.8f, paint},
                            {0.62f, 0.91f, Darker(paint, 0.88f)},
                            {0.82f, 0.98f, Darker(hemp, 1.1f)},
                            {1, 1.03f, {}}};
  for (size_t i = 0; i + 1 < std::size(ribs); ++i) {
    const Rib &rib = ribs[i], &next = ribs[i + 1];
    // The floor is level but the rims are not, so its share of the height is worked out for each
    // rib: 0.64 amidships and 0.47 at the stem.
    auto level = [](const Rib& at) { return (Floor - Keel) / (at.rim - Keel); };
    for (float side : {-1.0f, 1.0f}) {
      const Vec3 out{side, -0.2f, 0};
      for (size_t s = 0; s + 1 < std::size(strakes); ++s) {
        const Strake &low = strakes[s], &high = strakes[s + 1];
        part.Face({On(rib, side, low.up, low.wide), On(next, side, low.up, low.wide),
                   On(next, side, high.up, high.wide), On(rib, side, high.up, high.wide)},
                  out, low.color);
      }
      part.Face({On(rib, side, level(rib), 0.78f), On(next, side, level(next), 0.78f),
                 On(next, side, 1, 0.9f), On(rib, side, 1, 0.9f)},
                -out, i % 2 ? timber : Darker(timber, 0.9f));
      // The rail runs at 0.97 of the width and covers the gap between the inner planks, which end
      // at 0.9, and the outer ones at 1.03.
      part.Pole(On(rib, side, 1, 0.97f), On(next, side, 1, 0.97f), 0.0042f, 0.0042f, 5, darkTimber);
    }
    part.Face({On(rib, -1, level(rib), 0.8f), On(next, -1, level(next), 0.8f), On(next, 1, level(next), 0.8f),
               On(rib, 1, level(rib), 0.8f)},
              Up, Darker(timber, i % 2 ? 0.74f : 0.66f));
  }
  // The outline climbs the -1 side through half[0] to half[2] and comes down the other through
  // half[2] to half[0]. Its numbers repeat those of the strakes, so a change to the planks must be
  // made here too.
  auto transom = [](float thick) {
    constexpr Vec2 half[] = {{0, 0.3f}, {0.42f, 0.8f}, {1, 1.03f}};
    std::vector<Vec3> outline;
    for (int i = 0; i < 6; ++i) {
      const Vec2 at = half[i < 3 ? i : 5 - i];
      outline.push_back(On(ribs[0], i < 3 ? -1.0f : 1.0f, at.x, at.y) + Forward * thick);
    }
    return outline;
  };
  part.Loft({transom(0), transom(0.006f)}, Darker(paint, 0.8f));
}

void Fittings(Part& part) {
  // In each pair x is the place along the boat and y the width across. The widths follow the hull,
  // so the thwart nearest the bow is the shortest.
  for (Vec2 thwart : {Vec2{-0.115f, 0.086f}, {0.05f, 0.09f}, {0.12f, 0.062f}})
    part.Box({0, 0.037f, thwart.x}, {thwart.y, 0.006f, 0.022f}, timber);
  part.Box({0, 0.01f, -0.19f}, {0.006f, 0.1f, 0.022f}, darkTimber);
  part.Pole({0, 0.066f, -0.19f}, {0, 0.057f, -0.135f}, 0.003f, 0.0022f, 5, timber);
  for (float side : {-1.0f, 1.0f}) {
    part.Pole({side * 0.032f, 0.045f, 0.08f}, {side * 0.042f, 0.05f, -0.12f}, 0.003f, 0.003f, 5, hemp);
    part.Box({side * 0.031f, 0.045f, 0.1f}, {0.013f, 0.003f, 0.04f}, hemp);
  }
}

// It comes in over her right side, and floats on its corks where it is still out.
void Net(Part& part) {
  constexpr int meshes = 7;
  // Row 0 hangs on the rim and row 3 floats at y -0.004, 0.085 further out. The square root lets
  // the net drop steeply at the rim and then flatten towards the water, while it widens from 0.07
  // to 0.19.
  auto at = [](int i, int row) {
    const float share = Share(i, meshes) - 0.5f, out = Share(row, 3);
    return Vec3{0.058f + 0.085f * out, 0.052f - 0.056f * std::sqrt(out),
                -0.035f + share * (0.07f + 0.12f * out)};
  };
  for (int row = 0; row < 3; ++row)
    for (int i = 0; i < meshes; ++i) {
      // Two crossing ropes in each cell make the diamonds of the net.
      part.Rope(at(i, row), at(i + 1, row + 1), 0.0012f, twine);
      part.Rope(at(i + 1, row), at(i, row + 1), 0.0012f, twine);
    }
  for (int i = 0; i < meshes; ++i) {
    part.Rope(at(i, 3), at(i + 1, 3), 0.002f, hemp);
    part.Pole(at(i, 3) - Up * 0.003f, at(i, 3) + Up * 0.006f, 0.006f, 0.006f, 7, cork);
  }
  const Girth heap[] = {{0, 0.034f, 0.7f}, {0.012f, 0.03f}, {0.02f, 0.016f, 1.2f}, {0.023f, 0}};
  AddRound(part, {-0.022f, Floor, -0.035f}, heap, 9, twine);
  for (float turn : {20.0f, 140.0f, 250.0f})
    part.Box(Vec3{-0.022f, Floor + 0.016f, -0.035f} + Quat::Yaw(turn) * Forward * 0.02f,
             {0.01f, 0.008f, 0.008f}, cork, turn);
}

// Between its yard and the hand of whoever steers, and full of wind: in cloths, each sewn to the next.
void Canvas(Part& sail, Vec3 tack, Vec3 peak, Vec3 clew, Color canvas) {
  constexpr int cloths = 5;
  for (int cloth = 0; cloth < cloths; ++cloth)
    sail.Cloth(
        2, 6,
        [&](float x, float y) {
          // The last edge of one cloth and the first of the next give the same value, for instance
          // (0 + 1) / 5 and (1 + 0) / 5, so the seams stay closed. At y = 1 all cloths run
          // together in the clew.
          const float along = (static_cast<float>(cloth) + x) / cloths;
          const Vec3 place = Lerp(Lerp(tack, peak, along), clew, y);
          // The belly vanishes at tack, peak and clew, where the sail is held. Along the yard it
          // keeps about a third of its depth, as y = 0 starts at 0.12 of the curve. The min keeps
          // rounding from passing the end.
          const float belly =
              0.035f * std::sin(Pi * along) * std::sin(Pi * std::min(1.0f, 0.12f + y * 0.88f));
          return Corner{place + Right * belly};
        },
        Darker(canvas, cloth % 2 ? 0.93f : 1));
}

void Boat(Draft& model, Color paint, Color canvas, bool isAtRest = false) {
  Part &part = model.Add("Boat", "hull"), &sail = model.Add("Sail", "leaf");
  Chance chance(21);
  Planks(part, paint);
  Fittings(part);
  AddFishBasket(part, chance, {-0.02f, Floor, 0.085f});
  const Vec3 masthead{0, 0.37f, 0.02f};
  part.Pole({0, 0, 0.04f}, masthead, 0.006f, 0.004f, 7, timber);
  // The sail has the other side for itself.
  for (float z : {-0.03f, 0.02f}) part.Rope(masthead, {-0.06f, 0.046f, z}, 0.0014f, hemp);
  // At rest the yard lies lengthwise in the boat with the sail rolled up beside it as a plain
  // pole. The return leaves out the net and the set sail.
  if (isAtRest) {
    part.Pole({0.012f, 0.08f, 0.23f}, {0.012f, 0.1f, -0.2f}, 0.005f, 0.003f, 6, timber);
    sail.Pole({0.014f, 0.07f, 0.19f}, {0.014f, 0.088f, -0.17f}, 0.013f, 0.009f, 8, canvas);
    return;
  }
  Net(part);
  // Tack and peak in the next line lie on this yard, 0.002 to its side. If the yard is moved, they
  // must follow.
  part.Pole({0, 0.13f, 0.2f}, {0, 0.43f, -0.1f}, 0.005f, 0.003f, 6, timber);
  Canvas(sail, {0.002f, 0.14f, 0.19f}, {0.002f, 0.42f, -0.09f}, {0.045f, 0.13f, -0.15f}, canvas);
}

void FishingBoat(Draft& model) { Boat(model, {0.20f, 0.40f, 0.46f}, {0.80f, 0.42f, 0.24f}); }
void HerringBoat(Draft& model) { Boat(model, {0.66f, 0.24f, 0.16f}, {0.90f, 0.84f, 0.70f}); }
void RestingBoat(Draft& model) { Boat(model, {0.84f, 0.70f, 0.42f}, {0.90f, 0.84f, 0.70f}, true); }

const PropList props{
    {"fishing-boat", FishingBoat}, {"herring-boat", HerringBoat}, {"resting-boat", RestingBoat}};

}  // namespace
