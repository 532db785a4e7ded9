#include "tools/shipwright/greenery.h"

#include <cmath>

#include "tools/shipwright/carving.h"
#include "tools/shipwright/chance.h"

void AddBlade(Part& part, Vec3 root, float yaw, const Blade& blade, float luck, float sway) {
  Vec3 out = Quat::Yaw(yaw) * Forward, side = Quat::Yaw(yaw) * Right;
  std::vector<Part::Knot> knots;
  std::vector<uint32_t> triangles;
  Vec3 at = root;
  for (int i = 0; i <= blade.pieces; ++i) {
    float share = Share(i, blade.pieces);
    float off = share / blade.widest - 1, beyond = (share - blade.widest) / (1 - blade.widest),
          wide = blade.width / 2 * (off < 0 ? 1 - 0.9f * off * off : 1 - beyond * beyond);
    float steep = (blade.rise - blade.droop * share) * DegToRad;
    Vec3 step =
        (out * std::cos(steep) + Up * std::sin(steep)) * (blade.length / static_cast<float>(blade.pieces));
    // Leaflets point ahead, so the cuts between them lead back.
    float cut = i % 2 ? blade.cut : 0;
    wide *= 1 - cut;
    for (float edge : {-1.0f, 0.0f, 1.0f}) {
      Vec3 place = at + side * (edge * wide) + (Up * (wide * blade.fold) - step * cut) * std::fabs(edge);
      knots.push_back({Loose(place, share * share * sway),
                       Leaf(share * (edge == 0 ? 0.85f : 1), luck, edge == 0 ? 1 : 0.5f)});
    }
    at += step;
  }
  for (uint32_t i = 0; i < static_cast<uint32_t>(blade.pieces) * 3; i += 3)
    for (uint32_t half : {0u, 1u}) {
      uint32_t a = i + half, b = a + 1, c = a + 3, d = a + 4;
      triangles.insert(triangles.end(), {a, c, b, b, c, d});
    }
  part.Skin(knots, triangles);
}

void AddGrass(Part& part, Chance& chance) {
  Vec3 root = Quat::Yaw(chance(0, 360)) * Forward * chance(0, 0.008f),
       out = Quat::Yaw(chance(0, 360)) * Forward;
  float wide = chance(0.0018f, 0.003f);
  Vec3 side = Cross(Up, out) * wide, tip = root + out * chance(0.003f, 0.012f) + Up * chance(0.013f, 0.03f);
  float luck = chance(0, 1);
  // It is folded: a flat one would be a row of dots when seen from its side.
  part.Skin({{Loose(root - side, 0), Leaf(0.35f, luck)},
             {Loose(tip, 1), Leaf(1, luck)},
             {Loose(root + out * wide, 0), Leaf(0.25f, luck)},
             {Loose(root + side, 0), Leaf(0.35f, luck)}},
            {0, 1, 2, 2, 1, 3});
}

void AddRosette(Part& part, Vec3 root, int count, const Blade& blade, Chance& chance, float sway) {
  for (int i = 0; i < count; ++i) {
    Blade own = blade;
    own.length *= chance(0.8f, 1.15f);
    // Neighbours lie above and below each other.
    own.rise += (i % 2 ? 8.0f : -8.0f) + chance(-4, 4);
    AddBlade(part, root, 360 * (Share(i, count) + chance(-0.03f, 0.03f)), own, chance(0, 1), sway);
  }
}

void Trunk(Part& part, const std::vector<Vec3>& line, float low, float high, int sides, Color color,
           float roots, float mossy) {
  struct Level {
    Vec3 place;
    float spread, light;  // of its roots, and of its bark
    float girth = 1;
  };
  const Vec3 upward = (line[1] - line[0]) * (low / (line[1].y - line[0].y));
  // What is below the ground shows on a slope. Its foot is as dark as the ground around it.
  std::vector<Level> levels{{line[0] - Up * RootDepth, 1.5f, 0.7f},
                            {line[0] - upward * 0.2f, 1.05f, 0.74f},
                            {line[0] + upward * 0.2f, 0.72f, 0.82f},
                            {line[0] + upward * 0.7f, 0.34f, 0.88f},
                            {line[0] + upward * 1.7f, 0.1f, 0.97f}};
  const int apart = std::max(sides / 4, 2);  // its roots
  for (size_t i = 1; i < line.size(); ++i) levels.push_back({line[i], 0, i % 2 ? 1 : 0.92f});
  // Nobody has sawn it off.
  levels.push_back({line.back() + Up * (high * 1.6f), 0, 0.8f, 0.1f});

  part.Tube(static_cast<int>(levels.size()), sides, [&](int ring, int side) {
    const auto& [middle, spread, light, girth] = levels[static_cast<size_t>(ring)];
    // Each root is a ridge with hollows beside it, and no two are equally long.
    float fromRoot = std::fabs(static_cast<float>((side + apart / 2) % apart - apart / 2)),
          ridge = fromRoot == 0 ? 0.86f + 0.2f * std::sin(2.3f * static_cast<float>(side))
                                : 0.3f / (fromRoot * fromRoot);
    float angle = -2 * Pi * Share(side, sides) + 0.3f,
          up = Clamp01((middle.y - line[0].y) / (line.back().y - line[0].y)),
          wide = girth * Lerp(low, high, up) * (1 + (roots - 1) * spread * ridge);
    Vec3 place = middle + Vec3{std::sin(angle) * wide, 0, std::cos(angle) * wide};
    // Its bark is furrowed.
    Color own = Lerp(Darker(color, fromRoot == 0 ? 1 : 0.78f), moss, mossy * std::sqrt(spread));
    return Part::Knot{Loose(place, 0), Darker(own, light)};
  });
}

void AddNuts(Part& part, Vec3 top) {
  for (float yaw : {20.0f, 150.0f, 260.0f})
    Knob(part, top + Quat::Yaw(yaw) * Forward * 0.0105f - Up * 0.012f, {0.0075f, 0.009f, 0.0075f},
         {0.34f, 0.21f, 0.12f, 1}, 7);
}

void Crown(Part& part, Vec3 middle, Vec3 size, Chance& chance, float luck) {
  constexpr int rings = 5, sides = 8;
  constexpr float heights[] = {-0.7f, -0.42f, 0.1f, 0.62f, 0.95f}, widths[] = {0.05f, 0.82f, 1, 0.66f, 0.04f};
  float turn = chance(0, 2 * Pi);
  std::vector<float> bumps;
  for (int i = 0; i < rings * sides; ++i) bumps.push_back(chance(0.86f, 1.14f));
  part.Tube(rings, sides, [&](int ring, int side) {
    float angle = turn - 2 * Pi * Share(side, sides) + 0.35f * static_cast<float>(ring),
          wide = widths[ring] * bumps[static_cast<size_t>(ring * sides + side)];
    Vec3 place = middle + Vec3{std::sin(angle) * wide * size.x, heights[ring] * size.y,
                               std::cos(angle) * wide * size.z};
    return Part::Knot{Loose(place, 0.35f), Leaf(Share(ring, rings - 1), luck)};
  });
}

void AddShade(Part& part, float wide, float dark, Vec2 plant) {
  constexpr float away[] = {0.01f, 0.3f, 0.6f, 1}, darkness[] = {1, 0.92f, 0.62f, 0};
  part.Tube(4, 10, [&](int ring, int side) {
    return Part::Knot{{Quat::Yaw(-36 * static_cast<float>(side)) * Forward * (away[ring] * wide), {}, plant},
                      {darkness[ring] * dark, 0, 0, 1}};
  });
}
