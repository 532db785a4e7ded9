// What the first legend is known by: a lamp on a bare reef, with somebody who keeps it, and what the sea has
// made of another one.

#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"

namespace {

// Builds five props of the lamp legend as meshes out of rings, poles and faces. Each prop function
// adds named parts with a material to its Draft and lets helpers fill them. Pole, Lantern and Boat
// serve both the whole lamp and boat and the drowned ones, which Overgrow then covers with lumps.
// Hook is the shared measure that holds pole, lantern and flame together. The table at the end
// ties names to the prop functions.
const Color basalt{0.30f, 0.30f, 0.33f}, weed{0.17f, 0.19f, 0.14f}, timber{0.40f, 0.28f, 0.18f},
    darkTimber{0.24f, 0.17f, 0.12f}, iron{0.15f, 0.15f, 0.18f}, shells{0.86f, 0.82f, 0.74f};
const Color flame{1.0f, 0.50f, 0.14f}, soot{0.10f, 0.12f, 0.12f}, paint{0.78f, 0.80f, 0.76f},
    coat{0.16f, 0.26f, 0.38f}, skin{0.84f, 0.62f, 0.48f}, beard{0.95f, 0.95f, 0.92f},
    straw{0.84f, 0.68f, 0.34f};
const Color glass{0.16f, 0.46f, 0.30f}, paleGlass{0.32f, 0.64f, 0.42f}, cork{0.72f, 0.52f, 0.32f},
    paper{0.97f, 0.90f, 0.70f}, ribbon{0.78f, 0.14f, 0.12f};

// ---- the reef

// One back of black stone, as high as given, with weed where the tide reaches.
void Ledge(Part& part, Chance& chance, Vec3 place, float radius, float height) {
  // tide and top begin as copies of low, so corner i lies in the same direction in each ring and
  // the sides between them don't twist.
  std::vector<Vec3> low = Ring(place - Up * 0.5f, radius * 1.5f, 9, chance(0, 1)), tide = low, top = low;
  for (size_t i = 0; i < low.size(); ++i) {
    // Only the level part of the way out, as heights are given anew. The top keeps at most 0.54 of
    // it and the tide line at least 0.62, so the stone narrows upwards at each corner.
    Vec3 out = (low[i] - place) * Vec3{1, 0, 1};
    tide[i] = place + out * chance(0.62f, 0.8f) + Up * (height * 0.3f);
    top[i] = place + out * chance(0.34f, 0.54f) + Up * (height * chance(0.75f, 1.2f));
  }
  part.Loft({low, tide}, weed, false);
  part.Loft({tide, top}, Darker(basalt, chance(0.85f, 1.1f)), false);
  // A fan closes the top round a middle at the plain height. With a height of 0.2 the rim's
  // corners lie between 0.15 and 0.24.
  for (size_t i = 0; i < top.size(); ++i)
    part.Face({top[i], top[(i + 1) % top.size()], place + Up * height}, Up,
              Darker(basalt, chance(0.95f, 1.3f)));
}

void Reef(Draft& model) {
  Part& part = model.Add("Reef", "masonry");
  Chance chance(17);
  Ledge(part, chance, {}, 0.62f, 0.2f);
  Ledge(part, chance, {-0.85f, 0, 0.2f}, 0.42f, 0.12f);
  Ledge(part, chance, {0.85f, 0, -0.25f}, 0.36f, 0.15f);
  Ledge(part, chance, {-1.5f, 0, 0.05f}, 0.24f, 0.17f);
  Ledge(part, chance, {1.45f, 0, -0.1f}, 0.2f, 0.1f);
  Ledge(part, chance, {0.3f, 0, -0.75f}, 0.26f, 0.12f);
}

// ---- the lamp. Its pole stands on the origin, and its arm leads along +x.

constexpr float PoleTop = 1.5f;
// At 0.26, 1.41 now. Lantern measures from here and ReefLamp sets its flame by it, so they move
// together.
constexpr Vec3 Hook{0.26f, PoleTop - 0.09f, 0};

void Pole(Part& part) {
  // Two lengths meet off the axis with the same thickness, 0.036: the pole is crooked but has no
  // step.
  part.Pole(Up * -0.3f, {0.03f, 0.7f, 0.01f}, 0.042f, 0.036f, 6, timber);
  part.Pole({0.03f, 0.7f, 0.01f}, Up * PoleTop, 0.036f, 0.026f, 6, timber);
  part.Pole({-0.07f, PoleTop - 0.07f, 0}, Hook + Vec3{0.04f, 0.03f, 0}, 0.02f, 0.016f, 5, darkTimber);
  part.Pole({0.01f, PoleTop - 0.3f, 0}, {0.17f, PoleTop - 0.08f, 0}, 0.013f, 0.013f, 4, darkTimber);
  for (float height = 0.35f; height < 1.2f; height += 0.17f)
    part.Pole({-0.075f, height, 0}, {0.1f, height, 0}, 0.009f, 0.009f, 4, darkTimber);
}

// Hangs from the hook.
void Lantern(Part& frame, Part& panes, Color light) {
  // 1.32 and 1.10. Frame and panes may be one and the same part, as in DrownedLamp.
  const Vec3 top = Hook - Up * 0.09f, low = Hook - Up * 0.31f;
  frame.Pole(Hook + Up * 0.02f, top, 0.006f, 0.006f, 4, iron);
  frame.Loft({Ring(top - Up * 0.015f, 0.105f, 6), Ring(top + Up * 0.05f, 0.02f, 6)}, iron);
  frame.Loft({Ring(low - Up * 0.03f, 0.05f, 6), Ring(low, 0.08f, 6)}, iron);
  // Both rings have six corners and no turn of their own, so bar i doesn't slant round the lamp.
  // The panes are 0.01 narrower at either end and stay behind the bars.
  std::vector<Vec3> below = Ring(low, 0.074f, 6), above = Ring(top, 0.09f, 6);
  for (size_t i = 0; i < below.size(); ++i) frame.Pole(below[i], above[i], 0.007f, 0.007f, 4, iron);
  panes.Pole(low, top, 0.064f, 0.08f, 6, light);
}

void ReefLamp(Draft& model) {
  Part& part = model.Add("Pole", "hull");
  Pole(part);
  for (Vec3 stone : Ring(Up * 0.16f, 0.1f, 5))
    part.Loft({Ring(stone - Up * 0.1f, 0.09f, 5), Ring(stone + Up * 0.07f, 0.05f, 5)}, basalt);
  // The first part is still drawn on after the second Add, so adding parts must not move earlier
  // ones.
  Lantern(part, model.Add("Glass", "lantern"), flame);
  // Halfway up the panes: 1.21, between 1.10 and 1.32.
  model.AddPoint("Flame", Hook - Up * 0.2f);
}

// ---- the boat, with its bow along +z

void Boat(Part& part, Color planks) {
  std::vector<std::vector<Vec3>> rings;
  // Half width, height and half length of three outlines, from the bottom to the rim.
  for (Vec3 ring : {Vec3{0.05f, -0.05f, 0.26f}, {0.11f, 0.03f, 0.31f}, {0.125f, 0.085f, 0.34f}}) {
    rings.emplace_back();
    // Shares of those halves, beginning at the bow. Only the bow exceeds 1 and gets 0.4 of the
    // ring's height on top: the rim rises there from 0.085 to 0.119, while the lowest ring dips
    // from -0.05 to -0.07.
    for (Vec2 at : {Vec2{0, 1.08f}, Vec2{0.66f, 0.62f}, Vec2{1, 0.1f}, Vec2{0.94f, -0.5f}, Vec2{0.62f, -1},
                    Vec2{-0.62f, -1}, Vec2{-0.94f, -0.5f}, Vec2{-1, 0.1f}, Vec2{-0.66f, 0.62f}})
      rings.back().push_back({at.x * ring.x, ring.y + (at.y > 1 ? ring.y * 0.4f : 0), at.y * ring.z});
  }
  part.Loft({rings[0], rings[1]}, Darker(planks, 0.55f), false);
  part.Loft({rings[1], rings[2]}, planks, false);
  // Inside.
  for (size_t i = 0; i < rings[0].size(); ++i) {
    size_t next = (i + 1) % rings[0].size();
    // From here the way back to the middle, and a little upwards, tells the face that its inner
    // side is the one to show.
    Vec3 middle = (rings[0][i] + rings[2][next]) * 0.5f;
    part.Face({rings[0][i], rings[0][next], rings[2][next], rings[2][i]}, Up * 0.1f - middle * Vec3{1, 0, 1},
              timber);
    part.Pole(rings[2][i], rings[2][next], 0.008f, 0.008f, 4, darkTimber);
  }
  part.Face(rings[0], Up, darkTimber);
  part.Face(rings[0], -Up, darkTimber);
  for (float z : {-0.17f, 0.06f}) part.Box({0, 0.045f, z}, {0.17f, 0.012f, 0.05f}, timber);
}

// He sits in the stern and has laid up his oars.
void Keeper(Part& part) {
  // Just above the stern bench, so the two have to be moved together.
  const Vec3 seat{0, 0.05f, -0.16f};
  auto ring = [&](float height, float radius, float ahead = 0) {
    return Ring(seat + Vec3{0, height, ahead}, radius, 8);
  };
  part.Loft({ring(-0.01f, 0.062f, 0.02f), ring(0.05f, 0.056f), ring(0.115f, 0.05f, 0.005f),
             ring(0.14f, 0.02f, 0.01f)},
            coat);
  // The neck begins at 0.135, inside the coat that ends at 0.14, so that no gap shows between
  // them.
  part.Loft({ring(0.135f, 0.02f, 0.015f), ring(0.16f, 0.03f, 0.015f), ring(0.19f, 0.027f, 0.012f)}, skin);
  part.Loft({ring(0.06f, 0.006f, 0.065f), ring(0.12f, 0.028f, 0.038f), ring(0.158f, 0.026f, 0.028f)}, beard);
  part.Loft({ring(0.182f, 0.06f, 0.012f), ring(0.19f, 0.056f, 0.012f)}, straw);
  part.Loft({ring(0.188f, 0.034f, 0.01f), ring(0.222f, 0.022f, 0.006f)}, straw);
  for (float side : {1.0f, -1.0f}) {
    Vec3 shoulder = seat + Vec3{side * 0.045f, 0.11f, 0}, hand = seat + Vec3{side * 0.05f, 0.05f, 0.1f};
    part.Pole(shoulder, hand, 0.02f, 0.014f, 6, coat);
    part.Pole(hand, hand + Forward * 0.02f, 0.013f, 0.011f, 5, skin);
    part.Pole(seat + Vec3{side * 0.05f, 0.01f, 0.0f}, seat + Vec3{side * 0.045f, 0.005f, 0.12f}, 0.024f,
              0.02f, 6, darkTimber);
    // In the boat's measures, not from the seat: 0.34 out, well past the rim's 0.125, and above
    // it.
    Vec3 blade{side * 0.34f, 0.13f, 0.24f};
    part.Pole(seat + Vec3{side * 0.055f, 0.045f, 0.09f}, blade, 0.007f, 0.007f, 4, straw);
    part.Pole(blade, blade + (blade - hand).Normalized() * 0.12f, 0.012f, 0.022f, 4, straw);
  }
}

void KeepersBoat(Draft& model) {
  Part& part = model.Add("Boat", "hull");
  Boat(part, paint);
  Keeper(part);
}

// ---- what has lain in the sea for years

void Overgrow(Part& part, Chance& chance, Vec3 from, Vec3 to, int count, float around) {
  for (int i = 0; i < count; ++i) {
    // Pushed aside along x and z, but not in height. Every third lump from the first on is weed,
    // so 60 make 20 of weed and 40 shells.
    Vec3 place = Lerp(from, to, chance(0, 1)) + Vec3{chance(-around, around), 0, chance(-around, around)};
    float size = chance(0.012f, 0.026f);
    part.Loft({Ring(place - Up * size, size, 5, chance(0, 1)), Ring(place + Up * size, size * 0.35f, 5)},
              i % 3 ? shells : weed);
  }
}

// The same lamp, long gone out, and the same boat with nobody in it.
void DrownedLamp(Draft& model) {
  // pole and hull are drawn upright first, and only Join tilts them. So the growth can be placed
  // by the same Hook and heights as on the whole lamp, and leans with it.
  Part &lamp = model.Add("Lamp", "hull"), &boat = model.Add("Boat", "hull"), pole, hull;
  Chance chance(23);
  Pole(pole);
  Lantern(pole, pole, soot);
  Overgrow(pole, chance, {0.01f, 0.15f, 0}, {0.03f, 0.75f, 0}, 60, 0.034f);
  Overgrow(pole, chance, Hook - Up * 0.33f, Hook - Up * 0.2f, 16, 0.055f);
  for (float x : {-0.03f, 0.06f, 0.13f, 0.2f}) {
    Vec3 arm{x, PoleTop - 0.08f, 0.01f};
    pole.Pole(arm, arm - Up * chance(0.15f, 0.4f), 0.012f, 0.003f, 4, weed);
  }
  lamp.Join(pole, {Up * -0.12f, Quat::AxisAngle(Forward, -19)});
  Boat(hull, Darker(paint, 0.62f));
  Overgrow(hull, chance, {0, -0.05f, -0.05f}, {0, -0.05f, 0.2f}, 20, 0.045f);
  boat.Join(hull, {Up * 0.06f, Quat::Yaw(130) * Quat::AxisAngle(Right, -52)});
}

// Floats upright. The page in it is tied with a ribbon, and shines through the glass by night.
void Bottle(Draft& model) {
  constexpr int sides = 24;
  Part &part = model.Add("Bottle", "hull"), page;
  auto ring = [](float height, float radius) { return Ring(Up * height, radius, sides); };
  // The glass leaves a gap from 0.035 to 0.125, and the page closes it as a piece of the wall. The
  // ribbon lies 0.002 further out, or the paper would swallow it.
  page.Loft({ring(0.035f, 0.071f), ring(0.125f, 0.071f)}, paper, false);
  // Before the join, so that it touches the page alone.
  page.Kindle();
  part.Join(page);
  part.Loft({ring(0.073f, 0.073f), ring(0.087f, 0.073f)}, ribbon, false);
  // The sky is mirrored in it as two long strips.
  auto blow = [&](const std::vector<Vec2>& cuts, Color color) {
    part.Tube(static_cast<int>(cuts.size()), sides, [&](int cut, int side) {
      const Vec2& at = cuts[static_cast<size_t>(cut)];
      // Of 24 sides, 2 and 14 gleam strongly and 3 and 15 weakly, which puts the strips opposite
      // each other. The number of sides must stay a multiple of 12 for that.
      float angle = -2 * Pi * Share(side, sides), gleam = side % 12 == 2 ? 0.5f : side % 12 == 3 ? 0.25f : 0;
      return Part::Knot{{{std::sin(angle) * at.x, at.y, std::cos(angle) * at.x}}, Lerp(color, paper, gleam)};
    });
  };
  // Starts almost on the axis and 0.015 above the lowest edge, so the bottom is pushed in.
  blow({{0.001f, -0.085f}, {0.05f, -0.1f}, {0.064f, -0.09f}, {0.07f, -0.07f}, {0.07f, 0.035f}}, glass);
  blow({{0.07f, 0.125f}, {0.066f, 0.165f}, {0.05f, 0.19f}, {0.026f, 0.21f}, {0.022f, 0.29f}}, paleGlass);
  part.Loft({ring(0.28f, 0.031f), ring(0.3f, 0.031f)}, glass);
  part.Loft({ring(0.3f, 0.019f), ring(0.335f, 0.024f)}, cork);
}

// The functions can't be named outside this namespace, so a new prop needs its line here.
const PropList props{{"reef", Reef},
                     {"reef-lamp", ReefLamp},
                     {"keepers-boat", KeepersBoat},
                     {"drowned-lamp", DrownedLamp},
                     {"bottle", Bottle}};

}  // namespace
