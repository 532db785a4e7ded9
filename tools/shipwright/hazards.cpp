// What the sky sends: a meteor with its fire, and a waterspout. Their shaders set them in motion.

#include "engine/base/curve.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/props.h"

namespace {

// A skin around the y axis, through an outline of radii and heights. Its picture goes once around it, and
// once along.
void Turn(Part& part, int sides, int rings, const std::function<Vec2(float)>& outline) {
  auto corner = [&](float around, float along) {
    Vec2 at = outline(along);
    Vec3 out{std::sin(around * 2 * Pi), 0, std::cos(around * 2 * Pi)};
    return Corner{.position = out * at.x + Up * at.y, .picture = {around, along}};
  };
  part.Cloth(sides, rings, corner, Color{});
}

// Black crust that glows in its hollows.
void MeteorStone(Draft& model) {
  constexpr int sides = 12, rings = 8;
  constexpr float radius = 0.17f;
  const Color crust{0.10f, 0.07f, 0.06f}, molten{1, 0.42f, 0.08f};
  Chance chance(3);
  Vec3 points[rings + 1][sides];
  for (int ring = 0; ring <= rings; ++ring)
    for (int side = 0; side < sides; ++side) {
      float down = Pi * static_cast<float>(ring) / rings;
      float around = 2 * Pi * (static_cast<float>(side) + 0.5f * static_cast<float>(ring)) / sides;
      float bump = ring == 0 || ring == rings ? 1 : chance(0.78f, 1.18f);
      points[ring][side] =
          Vec3{std::sin(around) * std::sin(down), std::cos(down), std::cos(around) * std::sin(down)} *
          (radius * bump);
    }

  Part& part = model.Add("Stone", "lantern");
  auto facet = [&](Vec3 a, Vec3 b, Vec3 c) {
    float high = (a.Length() + b.Length() + c.Length()) / 3 / radius;
    part.Face({a, b, c}, a + b + c, Lerp(molten, crust, Clamp01((high - 0.86f) / 0.1f)));
  };
  for (int ring = 0; ring < rings; ++ring)
    for (int side = 0; side < sides; ++side) {
      int next = (side + 1) % sides;
      if (ring > 0) facet(points[ring][side], points[ring][next], points[ring + 1][side]);
      if (ring + 1 < rings) facet(points[ring][next], points[ring + 1][next], points[ring + 1][side]);
    }
}

// A drop of fire around the stone, drawn out along +y.
void MeteorFire(Draft& model) {
  Turn(model.Add("Fire", "meteor-fire"), 12, 16, [](float along) {
    float back = along * along;
    return Vec2{0.32f * std::sqrt(Clamp01(back * 11)) * (1 - 0.8f * back), back * 3.6f - 0.26f};
  });
}

Vec2 FunnelAt(float up) {
  return {0.48f + 0.55f * std::exp(-up * 18) + 0.55f * up + 3 * std::pow(up, 6.0f), up * 10.4f - 0.3f};
}

// Shelves, one above the other, around the funnel's mouth.
Vec2 CloudAt(float out) {
  static const List<float> radii{1.5f, 3.6f, 5.4f, 5.6f, 7.6f, 9.2f, 9.2f, 11.5f, 14, 15};
  static const List<float> heights{9.3f, 8.6f, 8.8f, 9.4f, 9.4f, 9.7f, 10.3f, 10.4f, 11, 12.5f};
  return {Along(radii, out, 0.0f), Along(heights, out, 0.0f)};
}

// Its parts are drawn in this order. The spray stands where the harm begins, and where it gets worse.
void Waterspout(Draft& model) {
  Turn(model.Add("Cloud", "spout-cloud"), 48, 18, [](float along) { return CloudAt(1 - along); });
  Turn(model.Add("Funnel", "spout"), 24, 40, FunnelAt);
  Turn(model.Add("Veil", "spout-veil"), 24, 40, [](float up) {
    Vec2 inner = FunnelAt(up);
    return Vec2{inner.x * 1.15f + 0.3f, inner.y};
  });
  Turn(model.Add("Foot", "spout-foot"), 32, 8, [](float up) {
    return Vec2{1.2f + 1.4f * std::pow(up, 0.8f), 1.9f * up * std::sqrt(up) - 0.25f};
  });
  Part& walls = model.Add("Walls", "spout-wall");
  Turn(walls, 64, 2, [](float up) { return Vec2{5.5f - 0.4f * up, 1.15f * up - 0.25f}; });
  Turn(walls, 64, 2, [](float up) { return Vec2{7.1f - 0.3f * up, 0.75f * up - 0.25f}; });
}

const PropList props{{"meteor-stone", MeteorStone}, {"meteor-fire", MeteorFire}, {"waterspout", Waterspout}};

}  // namespace
