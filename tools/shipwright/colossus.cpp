// The colossus. Its trunk is bent around its axle and ends at the top, where its template puts the head on.
// Jaws, tusks, arms and flukes are built each around its own hinge.

#include "tools/shipwright/chance.h"
#include "tools/shipwright/hide.h"
#include "tools/shipwright/limb.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/swimmer.h"

namespace {

// Builds the colossus as seven separate parts and offers the whole under one name. BuildColossus
// asks the draft for each part and fills it before it asks for the next. The trunk is a girth
// swept around an axle, and its plates and thorns are placed through that same bent body, so they
// keep to its skin when the girth changes. Skull and lower jaw are made alike from ribs, teeth and
// lapping shields. What comes in pairs is written once, for +z, and mirrored by a side of +1 or
// -1.
constexpr Color Slate{0.25f, 0.32f, 0.44f}, Night{0.12f, 0.13f, 0.22f}, Steel{0.55f, 0.65f, 0.72f};
constexpr Color Pale{0.74f, 0.74f, 0.7f}, Horn{0.95f, 0.87f, 0.7f, 0.95f}, Ivory{1, 0.97f, 0.88f, 0.9f};
const Color Ember = Glowing({1, 0.42f, 0.08f}, 0.7f), Fire = Glowing({1, 0.6f, 0.14f});
const Color Gums = Glowing({0.3f, 0.04f, 0.09f}, 0.1f), Throat = Glowing({1, 0.33f, 0.08f}, 0.6f);
const FinColors Web{Night, Glowing({0.62f, 0.14f, 0.12f}, 0.12f), Steel};

// Bend is the distance from the axle to the trunk's middle, and Step the degrees from ring to
// ring. With 28 rings the trunk spans 84 degrees, from 0 at the neck to -84 at the tail.
constexpr float Bend = 7, Step = 3;
constexpr int Rings = 28;

// Turns an angle into a share of the trunk, so -42 degrees gives 0.5. The ribs are then read at a
// quarter of the way around for the half width and at the top for the height. The clamp matters
// because thorns reach past the last ring, where the girth simply stays that of the tail.
BentBody::Girth GirthAt(float degrees) {
  static const Limb trunk{.ribs = {{{0, 0, 0}, 1.3f, 1.25f},
                                   {{0, 0, 1}, 1.62f, 1.55f},
                                   {{0, 0, 2}, 1.5f, 1.42f},
                                   {{0, 0, 3}, 1.15f, 1.12f},
                                   {{0, 0, 4}, 0.72f, 0.78f},
                                   {{0, 0, 5}, 0.36f, 0.42f}}};
  float along = Clamp01(-degrees / (Rings * Step));
  return {Bend, std::abs(trunk.Surface(along, 0.25f).x), trunk.Surface(along, 0).y};
}

// Plates in rows, with the fire of its inside between them, and a ridge of thorns.
void AddArmour(Part& part, const BentBody& body) {
  // A plate row takes three rings, 9 degrees. The loop therefore runs from -3 to -75 and makes
  // nine rows; -84 itself is left out.
  constexpr float length = 3 * Step;
  Chance chance(7);
  for (float degrees = -Step; degrees > -Rings * Step; degrees -= length) {
    for (int row = -3; row <= 3; ++row) {
      // Odd rows sit half a length, 4.5 degrees, further back, so the plates are staggered like
      // bricks. The test is against 0 because -3 % 2 is -1, not 1.
      float around = 0.175f * static_cast<float>(row), at = degrees - (row % 2 == 0 ? 0 : length / 2);
      body.Scale(part, at, around, {0.68f * length, 0.098f}, 0.24f, Darker(Slate, chance(0.85f, 1.15f)),
                 Steel);
      // Thorns stand only on the middle row and on the second row to either side. Those at the
      // sides have a fixed height of 0.55 and draw nothing from chance.
      if (std::abs(row) != 0 && std::abs(row) != 2) continue;
      float height = row == 0 ? chance(1, 1.25f) : 0.55f;
      Hide::Horn(part,
                 {body.Surface(at + 1, around), body.Surface(at - 1.5f * height, around, 0.65f * height),
                  body.Surface(at - 6.5f * height, around, 1.1f * height)},
                 0.26f * height * body.girthAt(at).width, Slate, Horn);
    }
  }
}

void BuildTrunk(Part& part) {
  const BentBody body{GirthAt, Step, 24};
  // Seen from the top, the glow reaches to 0.55, just past the outermost plates at 0.525, so it
  // shows in the gaps between them. Below it comes a band that changes with each ring, then the
  // belly in stripes a twelfth wide: 0.7 * 12 truncates to 8 and stays pale, 0.8 * 12 to 9 and is
  // darkened.
  body.Skin(part, -Rings, 0, [](int ring, float around) {
    float down = std::abs(around);
    if (down < 0.55f) return Ember;
    if (down < 0.66f) return ring % 2 == 0 ? Night : Slate;
    return Darker(Pale, Truncate(down * 12) % 2 == 0 ? 1 : 0.72f);
  });
  AddArmour(part, body);
  // The gullet closes it: rings of teeth around a furnace.
  const Vec3 neck{0, Bend, 0};
  // The trunk ends at angle 0, straight above the axle, so this disc covers its open end and faces
  // along +x.
  part.Pole(neck, neck + Right * 0.25f, 1.3f, 0.95f, 12, Gums);
  // Each hotter disc is narrower and ends 0.025 further out than the one before, so none is hidden
  // and a cooler rim stays visible around it. The colour goes from gums to throat up to 0.5, and
  // from there to fire.
  for (float heat : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f})
    part.Pole(neck, neck + Right * (0.3f + 0.1f * heat), 0.9f - 0.6f * heat, 0.85f - 0.6f * heat, 12,
              heat < 0.5f ? Lerp(Gums, Throat, 0.3f + heat) : Lerp(Throat, Fire, 2 * heat - 1));
  // Twelve teeth, one each 30 degrees. They root at radius 1, on the gums, and lean inward to 0.42
  // while they come forward, so they ring the furnace without covering its middle.
  for (float degrees = 0; degrees < 360; degrees += 30) {
    Vec3 out = Quat::AxisAngle(Right, degrees) * Up;
    Hide::Horn(
        part,
        {neck + out + Right * 0.2f, neck + out * 0.8f + Right * 0.55f, neck + out * 0.42f + Right * 0.7f},
        0.13f, Gums, Ivory);
  }
}

// Shields that lap over each other along a jaw, on both sides.
void AddShields(Part& part, const Jaw& jaw, Vec2 stretch, float low, float high) {
  // A shield reaches from 0.9 ahead of its place to 0.45 behind it, 1.35 in all, and the next one
  // starts after 0.7. That is why they overlap; a step above 1.35 would leave gaps.
  for (float along = stretch.x; along < stretch.y; along += 0.7f)
    for (float side : BothSides) {
      Vec3 middle = jaw.Surface(along, (low + high) / 2);
      // Without its x this points straight away from the jaw's axis, so lifting a corner doesn't
      // shift it along the jaw.
      Vec3 out = Vec3{0, middle.y, middle.z}.Normalized();
      auto at = [&](float back, float around, float lift) {
        return OnSide(jaw.Surface(along + back, around) + out * lift, side);
      };
      // The root lies almost on the skin and the tip stands 0.3 off it, pointing backward.
      Vec3 root = at(0.9f, (low + high) / 2, 0.02f), tip = at(-0.45f, (low + high) / 2, 0.3f);
      for (float edge : {low, high}) {
        part.Face({root, at(0.1f, edge, 0.04f), tip}, OnSide(out, side), edge == low ? Slate : Steel);
        // The underside glows, and is seen from behind, under the raised tip.
        part.Face({at(0.1f, edge, 0.04f), tip, at(0, (low + high) / 2, 0)}, -Right, Ember);
      }
    }
}

void BuildSkull(Part& part) {
  // The ribs run from behind the hinge at x = 0 to the snout. The last has no size, which closes
  // the jaw in a point.
  const Jaw skull{.ribs = {{-0.7f, 0.1f, 0.5f, 0.5f},
                           {-0.2f, -0.1f, 1.42f, 1.35f},
                           {0.7f, 0, 1.5f, 1.4f},
                           {1.5f, 0.14f, 1.28f, 1.05f},
                           {2.3f, 0.08f, 1.05f, 0.8f},
                           {3, -0.05f, 0.72f, 0.66f},
                           {3.4f, -0.2f, 0.3f, 0.5f},
                           {3.55f, -0.55f, 0, 0}},
                  .up = 1,
                  .crown = Slate,
                  .cheek = Night,
                  .lips = Steel,
                  .gums = Gums,
                  .throat = Throat};
  skull.Build(part);
  skull.Teeth(part, {5.7f, 1.9f}, 10, {0.6f, 1, 0.5f, 0.6f, 0.85f}, Ivory);
  // Two bands on each side: a long one high on the skull and a short one, of three shields, just
  // beneath its lower edge.
  AddShields(part, skull, {1.2f, 5.5f}, 0.72f, 1);
  AddShields(part, skull, {1, 3}, 0.5f, 0.74f);
  Hide::Horn(part, {{2.8f, 0.5f, 0}, {3.1f, 1.05f, 0}, {2.9f, 1.65f, 0}}, 0.3f, Slate, Horn);
  for (float side : BothSides) {
    // Horns are mirrored here, before they are built. Eye is handed the side itself, so its place
    // is given unmirrored.
    auto at = [&](float x, float y, float z) { return Vec3{x, y, z * side}; };
    Eye(part, {1.85f, 0.55f, 1.17f}, 0.3f, side, Fire);
    Eye(part, {1.15f, 0.62f, 1.36f}, 0.22f, side, Fire);
    Eye(part, {0.58f, 0.62f, 1.46f}, 0.16f, side, Fire);
    Hide::Horn(part, {at(2.4f, 0.55f, 0.8f), at(1.7f, 0.92f, 1.15f), at(0.7f, 1.25f, 1.6f)}, 0.22f, Slate,
               Steel);
    Hide::Horn(part, {at(0.7f, 1, 0.8f), at(0.1f, 1.6f, 1.5f), at(0.3f, 2.2f, 2.15f), at(1.4f, 2.6f, 2.2f)},
               0.42f, Slate, Horn);
    Hide::Horn(part, {at(0.2f, 0.3f, 1.3f), at(-0.3f, 0.45f, 1.9f), at(-1.1f, 0.6f, 2.3f)}, 0.28f, Slate,
               Horn);
  }
}

void BuildLowerJaw(Part& part) {
  // Built closed, in the same frame as the skull, with up turned to -1 so that it opens toward the
  // other jaw.
  const Jaw jaw{.ribs = {{-0.7f, 0, 0.5f, 0.5f},
                         {-0.2f, 0.05f, 1.35f, 1.15f},
                         {0.8f, -0.1f, 1.45f, 1.05f},
                         {1.7f, -0.2f, 1.3f, 0.75f},
                         {2.6f, -0.15f, 1.05f, 0.62f},
                         {3.25f, 0, 0.6f, 0.62f},
                         {3.55f, 0.15f, 0, 0}},
                .up = -1,
                .crown = Pale,
                .cheek = Slate,
                .lips = Steel,
                .gums = Gums,
                .throat = Throat};
  jaw.Build(part);
  jaw.Teeth(part, {5.5f, 2}, 10, {0.55f, 0.6f, 1.05f, 0.5f, 0.7f}, Ivory);
  AddShields(part, jaw, {1, 4.5f}, 0.2f, 0.55f);
  // The tongue, a horn laid flat along the jaw's floor, glowing at its root.
  Hide::Horn(part, {{0, -0.3f, 0}, {1, -0.15f, 0}, {1.8f, -0.15f, 0}, {2.5f, 0.1f, 0}}, 0.5f, Throat, Gums);
  for (float x : {1.2f, 2.0f, 2.8f})
    Hide::Horn(part, {{x, -0.6f, 0}, {x - 0.1f, -1.1f, 0}, {x - 0.55f, -1.5f, 0}}, 0.2f, Pale, Horn);
}

// It closes toward +z.
void BuildTusk(Part& part) {
  Hide::Horn(part, {{-0.3f, 0, 0.2f}, {0.7f, 0, -0.55f}, {1.6f, 0, -0.7f}, {2.4f, 0, -0.1f}}, 0.32f, Slate,
             Horn);
  // Small teeth on the hollow of the curve, the side toward which the tusk closes.
  for (float x : {0.8f, 1.2f, 1.6f})
    Hide::Horn(part, {{x, 0, -0.65f}, {x + 0.1f, 0, -0.35f}, {x, 0, -0.05f}}, 0.11f, Steel, Ivory);
}

// Half wing, half paw.
void BuildArm(Part& part, float side) {
  auto at = [&](float x, float y, float z) { return Vec3{x, y, z * side}; };
  const Vec3 wrist{0.1f, 0.15f, 1.7f};
  // Wrist and fingers are kept for the +z side, as Fan mirrors them by side. The limb and the
  // claws have no such argument and must go through at or OnSide.
  const std::vector<Vec3> fingers = {
      {-0.3f, 0, 2.5f}, {-1.4f, -0.3f, 2}, {-2.1f, -0.55f, 1}, {-2.3f, -0.6f, -0.4f}, {-1.9f, -0.2f, -1.7f}};
  Limb{.ribs = {{at(0, 0, -0.4f), 0.7f, 0.5f},
                {at(0.25f, 0.15f, 0.8f), 0.45f, 0.32f},
                {OnSide(wrist, side), 0.3f}}}
      .Build(part, 4, 7, Slate);
  Fin(part, Fan(wrist, fingers, side), 0.14f, Web);
  // The spread moves a claw's tip more than its middle, so the three fan out: the tips lie at z
  // 1.45, 2 and 2.55.
  for (float spread : {-0.35f, 0.2f, 0.75f})
    Hide::Horn(part,
               {OnSide(wrist, side), at(0.8f, 0.2f, 1.8f + spread * 0.6f), at(1.3f, -0.3f, 1.8f + spread)},
               0.19f, Slate, Horn);
}

void BuildFlukes(Part& part) {
  // Both side fins and the upright one start from the same two points on the midline, so they meet
  // there without a gap.
  for (float side : BothSides)
    Fin(part,
        Fan({0.5f, 0, 0}, {{-1.9f, 0, 0}, {-2.3f, -0.25f, 0.8f}, {-2.6f, -0.7f, 1.7f}, {-2.4f, -1.4f, 2.7f}},
            side),
        0.15f, Web);
  Fin(part, Fan({0.5f, 0, 0}, {{-1.9f, 0, 0}, {-2.1f, 0.7f, 0}, {-1.9f, 1.5f, 0}}), 0.16f, Web);
}

void BuildColossus(Draft& model) {
  auto add = [&](const char* name) -> Part& { return model.Add(name, "wet-hide"); };
  BuildTrunk(add("Trunk"));
  BuildSkull(add("Skull"));
  BuildLowerJaw(add("LowerJaw"));
  BuildTusk(add("Tusk"));
  BuildArm(add("LeftArm"), 1);
  BuildArm(add("RightArm"), -1);
  BuildFlukes(add("Flukes"));
}

}  // namespace

// The name to ask for is "leviathan", which appears nowhere else in the code here.
static const PropList props{{"leviathan", BuildColossus}};
