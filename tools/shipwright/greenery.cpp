#include "tools/shipwright/greenery.h"

#include <algorithm>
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
    float off = share / blade.widest - 1, beyond = (share - blade.widest) / (1 - blade.widest);
    // What has leaflets ends in a point.
    if (blade.cut == 0) beyond *= beyond;
    float wide = blade.width / 2 * (off < 0 ? 1 - 0.9f * off * off : 1 - beyond);
    float steep = (blade.rise - blade.droop * share) * DegToRad;
    Vec3 step =
        (out * std::cos(steep) + Up * std::sin(steep)) * (blade.length / static_cast<float>(blade.pieces));
    // Leaflets point ahead, so the cuts between them lead back. None is deep near the tip, which would end
    // like a key.
    float cut = i % 2 ? blade.cut * std::min(2 * (1 - share), 1.0f) : 0;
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

// It leaves the trunk as a buttress, winds a little, and goes into the earth.
static void AddRoot(Part& part, float yaw, float thick, float reach, Color color, float mossy) {
  struct Knee {
    float out, up, wide;
  };
  const Knee knees[] = {{0.6f, 2.5f, 0.2f},
                        {0.95f, 1.1f, 0.32f},
                        {Lerp(1.0f, reach, 0.45f), 0.32f, 0.34f},
                        {reach * 0.88f, 0.03f, 0.15f},
                        {reach * 1.15f, -0.2f, 0.07f},
                        {reach * 1.3f, -RootDepth / thick, 0.05f}};
  constexpr int sides = 4;
  const float wind = 14 * std::sin(yaw * 5);
  part.Tube(static_cast<int>(std::size(knees)), sides, [&](int ring, int side) {
    const Knee& knee = knees[ring];
    Quat turn = Quat::Yaw(yaw + wind * Share(ring * ring, 25));
    float angle = -2 * Pi * Share(side, sides), top = -std::cos(angle);
    // It stands on the ground all the way, and is widest there.
    float up = knee.up + top * knee.wide;
    if (top < 0.5f) up = std::min(up, top < -0.5f ? -RootDepth / thick : 0.3f * knee.up);
    Vec3 place = turn * Forward * knee.out + turn * Right * (1.2f * std::sin(angle) * knee.wide) + Up * up;
    Color own = Lerp(Darker(color, 0.88f), moss, mossy * Clamp01(0.4f + 0.4f * top) * Share(ring, 5));
    // Where it goes into the earth it is as dark as that, or its tip would be a claw.
    float light = Lerp(0.62f, 0.95f, Clamp01(0.5f + top)) * Lerp(1.0f, 0.4f, Share(ring, 5));
    return Part::Knot{Loose(place * thick, 0), Darker(own, light)};
  });
}

void Trunk(Part& part, const std::vector<Vec3>& line, float low, float high, int sides, Color color,
           float roots, float mossy) {
  struct Level {
    Vec3 place;
    float spread, light;  // of its foot, and of its bark
    float girth = 1;
  };
  const Vec3 upward = (line[1] - line[0]) * (low / (line[1].y - line[0].y));
  // What is below the ground shows on a slope. Its foot is as dark as the ground around it.
  std::vector<Level> levels{{line[0] - Up * RootDepth, 0.5f, 0.62f},
                            {line[0], 0.42f, 0.66f},
                            {line[0] + upward * 0.7f, 0.2f, 0.84f},
                            {line[0] + upward * 1.9f, 0.05f, 0.97f}};
  for (size_t i = 1; i + 1 < line.size(); ++i) levels.push_back({line[i], 0, i % 2 ? 1 : 0.92f});
  // Its top stands in the shade of its leaves.
  levels.push_back({line.back(), 0, 0.45f});
  // Nobody has sawn it off.
  levels.push_back({line.back() + Up * (high * 1.6f), 0, 0.45f, 0.1f});

  part.Tube(static_cast<int>(levels.size()), sides, [&](int ring, int side) {
    const auto& [middle, spread, light, girth] = levels[static_cast<size_t>(ring)];
    float angle = -2 * Pi * Share(side, sides) + 0.3f,
          up = Clamp01((middle.y - line[0].y) / (line.back().y - line[0].y)),
          wide = girth * Lerp(low, high, up) * (1 + spread);
    Vec3 place = middle + Vec3{std::sin(angle) * wide, 0, std::cos(angle) * wide};
    // Its bark is furrowed.
    Color own = Lerp(Darker(color, side % 3 ? 0.82f : 1), moss, mossy * std::sqrt(spread));
    return Part::Knot{Loose(place, 0), Darker(own, light)};
  });
  // Those of a palm are hidden.
  if (roots < 1.8f) return;
  constexpr int count = 6;
  for (int i = 0; i < count; ++i) {
    float luck = std::sin(2.3f * static_cast<float>(i) + 40 * high);
    AddRoot(part, 360 * Share(i, count) + 16 * luck, low, roots * (0.9f + 0.16f * luck), color, mossy);
  }
}

void CoarseTrunk(Part& part, Vec3 knee, Vec3 top, float low, float high, Color color, float roots) {
  struct Level {
    Vec3 place;
    float ridge, valley, light;  // how far its roots stand out, and what is between them
  };
  // Its foot is as dark as the ground around it, or it would end there like something sawn off.
  const Level levels[] = {{Up * -RootDepth, low * roots * 1.3f, low * 1.6f, 0.3f},
                          {Up * (low * 0.15f), low * roots * 0.8f, low * 1.35f, 0.33f},
                          {Up * (low * 0.9f), low * Lerp(1.0f, roots, 0.25f), low * 1.12f, 0.66f},
                          {Up * (low * 2.2f), low * 1.05f, low, 0.95f},
                          {knee, Lerp(low, high, 0.4f), Lerp(low, high, 0.4f), 1},
                          {top, high, high, 0.45f}};
  constexpr int sides = 12;
  part.Tube(static_cast<int>(std::size(levels)), sides, [&](int ring, int side) {
    const auto& [middle, ridge, valley, light] = levels[ring];
    bool isRoot = side % 2 == 0;
    Vec3 out = Quat::Yaw(-360 * Share(side, sides)) * Forward * (0.92f * (isRoot ? ridge : valley));
    Color own = Lerp(moss, color, Clamp01(2 * light - 0.6f));
    return Part::Knot{Loose(middle + out, 0), Darker(own, isRoot ? light : 0.82f * light)};
  });
}

void AddNuts(Part& part, Vec3 top) {
  for (float yaw : {20.0f, 150.0f, 260.0f})
    Knob(part, top + Quat::Yaw(yaw) * Forward * 0.0105f - Up * 0.012f, {0.0075f, 0.009f, 0.0075f},
         {0.34f, 0.21f, 0.12f, 1}, 7);
}

// A sheet that looks there. Its shader draws leaves on it, and frays it towards its edge.
static void AddSpray(Part& part, Vec3 place, Vec3 facing, Vec3 aside, float half, Vec2 light, float luck) {
  Vec3 along = Cross(aside, facing).Normalized();
  if (along.y < 0) aside = -aside, along = -along;
  std::vector<Part::Knot> corners;
  for (Vec2 edge : {Vec2{-1, -1}, {-1, 1}, {1, 1}, {1, -1}})
    corners.push_back({Loose(place + aside * (edge.x * half) + along * (edge.y * half), 0.5f),
                       Spray(edge, edge.y < 0 ? light.x : light.y, luck)});
  part.Skin(corners, {0, 1, 2, 0, 2, 3});
}

static void AddSprays(Part& part, Vec3 middle, Vec3 size, int count, Chance& chance, float luck) {
  // They are higher than a flat crown, and would hang below it.
  const float lowest = std::max(-0.55f, 1.1f - 3 * size.y / size.x);
  for (int i = 0; i < count; ++i) {
    constexpr float golden = 137.5f;
    float up = Lerp(lowest, 1.0f, Share(i, count - 1)), wide = std::sqrt(1 - up * up);
    Quat turn = Quat::Yaw(golden * static_cast<float>(i) + chance(-14, 14));
    Vec3 out = turn * Forward,
         facing = (out * (wide / size.x) + Up * ((up + chance(-0.25f, 0.35f)) / size.y)).Normalized();
    float half = std::sqrt(size.x * size.y) * chance(0.82f, 1.02f) *
                 std::sqrt(5.0f / static_cast<float>(count + 3)),
          light = 0.6f + 0.4f * up;
    AddSpray(part, middle + out * (wide * size.x * 0.94f) + Up * (up * size.y * 0.94f), facing, turn * Right,
             half, {light, light}, Clamp01(luck + chance(-0.16f, 0.16f)));
  }
}

void FarCrown(Part& part, Vec3 middle, Vec3 size, Chance& chance, float luck) {
  constexpr int sides = 4;
  for (int i = 0; i < sides; ++i) {
    Quat turn = Quat::Yaw(360 * Share(i, sides) + chance(-15, 15));
    Vec3 out = turn * Forward;
    AddSpray(part, middle + out * (0.45f * size.x) + Up * (0.1f * size.y), (out + Up * 0.8f).Normalized(),
             turn * Right, std::sqrt(size.x * size.y) * chance(0.85f, 1.05f), {0.25f, 0.9f},
             Clamp01(luck + chance(-0.16f, 0.16f)));
  }
}

void Crown(Part& part, Vec3 middle, Vec3 size, Chance& chance, float luck, const Foliage& foliage) {
  constexpr float heights[] = {-0.72f, -0.42f, 0.1f, 0.62f, 0.95f},
                  widths[] = {0.05f, 0.82f, 1, 0.68f, 0.04f};
  const int rings = foliage.rings, sides = foliage.sides;
  // What shows between its sprays lies in their shade.
  const float turn = chance(0, 2 * Pi), within = 0.82f;
  part.Tube(rings, sides, [&](int ring, int side) {
    // Whatever is left out, its top is round.
    int level = ring == 0 ? 0 : ring + 5 - rings;
    float angle = turn - 2 * Pi * Share(side, sides) + 0.35f * static_cast<float>(ring),
          wide = within * widths[level] * chance(0.9f, 1.1f);
    Vec3 place = middle + Vec3{std::sin(angle) * wide * size.x, within * heights[level] * size.y,
                               std::cos(angle) * wide * size.z};
    // To and fro around it: so nothing is drawn out anywhere, if its sides are even.
    Vec2 drawn{(side % 2 ? 0.6f : -0.6f) * widths[level], heights[level]};
    return Part::Knot{Loose(place, 0.35f),
                      Spray(drawn, Lerp(foliage.below, foliage.light, Share(level, 4)), luck)};
  });
  // They come last: what is within hides those on its other side, and they need not be drawn.
  AddSprays(part, middle, size, foliage.sprays, chance, luck);
}

void AddShade(Part& part, float wide, float dark, Vec2 plant) {
  constexpr float away[] = {0.01f, 0.3f, 0.6f, 1}, darkness[] = {1, 0.92f, 0.62f, 0};
  part.Tube(4, 10, [&](int ring, int side) {
    return Part::Knot{{Quat::Yaw(-36 * static_cast<float>(side)) * Forward * (away[ring] * wide), {}, plant},
                      {darkness[ring] * dark, 0, 0, 1}};
  });
}
