#include "tools/shipwright/chest.h"

#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace Chest {

static const Color oak{0.46f, 0.31f, 0.19f}, bleached{0.62f, 0.49f, 0.35f}, lining{0.46f, 0.13f, 0.14f},
    hemp{0.80f, 0.69f, 0.47f}, rust{0.38f, 0.24f, 0.17f}, iron{0.22f, 0.22f, 0.25f},
    brass{0.92f, 0.70f, 0.28f};

// Around the planks of its box, which is open above.
static void AddStrap(Part& part, float x) {
  for (float side : {1.0f, -1.0f}) {
    const float out = side * Deep / 2;
    part.Box({x, High / 2, out}, {0.0042f, High + 0.0004f, 0.0014f}, rust);
    for (float y : {0.0035f, 0.0105f, 0.0175f})
      part.Pole({x, y, out}, {x, y, out + side * 0.0013f}, 0.001f, 0.0006f, 7, iron);
  }
}

// A brass plate on its front, with a keyhole.
static void AddLock(Part& part) {
  const Vec3 middle{0, 0.0125f, Deep / 2};
  auto shield = [&](float out, float grow) {
    std::vector<Vec3> outline;
    for (Vec2 corner : {Vec2{-1, 1}, Vec2{1, 1}, Vec2{1.1f, 0}, Vec2{0.75f, -0.75f}, Vec2{0, -1.25f},
                        Vec2{-0.75f, -0.75f}, Vec2{-1.1f, 0}})
      outline.push_back(middle + Vec3{corner.x * 0.0045f * grow, corner.y * 0.0048f * grow, out});
    return outline;
  };
  part.Loft({shield(0, 1), shield(0.0007f, 1), shield(0.0011f, 0.86f)}, Darker(brass, 0.8f));
  for (Vec2 corner : {Vec2{-0.003f, 0.0033f}, Vec2{0.003f, 0.0033f}, Vec2{0, -0.0042f}})
    part.Pole(middle + Vec3{corner.x, corner.y, 0}, middle + Vec3{corner.x, corner.y, 0.0016f}, 0.0006f,
              0.0004f, 6, iron);
  const Vec3 hole = middle + Vec3{0, -0.0004f, 0.0008f};
  part.Pole(hole, hole + Forward * 0.0005f, 0.001f, 0.001f, 8, iron);
  part.Box(hole + Vec3{0, -0.0014f, 0.0002f}, {0.0009f, 0.0024f, 0.0006f}, iron);
}

// Half round: staves of a lid, or a strap around them.
static void AddArch(Part& part, Vec2 across, float inner, float outer, const Color (&colors)[2]) {
  constexpr int staves = 7;
  auto at = [](float x, float grow, int i) {
    float angle = Pi * Share(i, staves);
    return Vec3{x, High + std::sin(angle) * (0.012f + grow), std::cos(angle) * (Deep / 2 + grow)};
  };
  for (int i = 0; i < staves; ++i) {
    auto cut = [&](float x) {
      return std::vector<Vec3>{at(x, outer, i), at(x, outer, i + 1), at(x, inner, i + 1), at(x, inner, i)};
    };
    part.Loft({cut(across.x), cut(across.y)}, colors[i % 2]);
  }
}

void AddBox(Part& part) {
  constexpr int planks = 4;
  constexpr float height = High / planks;
  for (int plank = 0; plank < planks; ++plank) {
    const float up = height * (static_cast<float>(plank) + 0.5f);
    const Color color = Lerp(oak, bleached, plank % 2 ? 0.7f : 0.15f);
    for (float side : {1.0f, -1.0f}) {
      part.Box({0, up, side * (Deep - Thick) / 2}, {Wide, height - 0.0005f, Thick}, color);
      part.Box({side * (Wide - Thick) / 2, up, 0}, {Thick, height - 0.0005f, Deep - 2 * Thick},
               Darker(color, 0.9f));
    }
  }
  // Between its planks one sees the cloth that it is lined with.
  for (float side : {1.0f, -1.0f}) {
    part.Box({0, High / 2, side * (Deep / 2 - Thick)}, {Wide - 2 * Thick, High - 0.001f, 0.001f}, lining);
    part.Box({side * (Wide / 2 - Thick), High / 2, 0}, {0.001f, High - 0.001f, Deep - 2 * Thick}, lining);
  }
  part.Box({0, 0.002f, 0}, {Wide - 0.001f, 0.0025f, Deep - 0.001f}, Darker(lining, 0.8f));
  for (float x : {-0.016f, 0.016f}) AddStrap(part, x);
  AddLock(part);
  for (float side : {-1.0f, 1.0f}) {
    constexpr int pieces = 6;
    auto handle = [&](int i) {
      float angle = Pi * Share(i, pieces), down = std::sin(angle);
      return Vec3{side * (Wide / 2 + 0.0015f * down), 0.014f - 0.006f * down, 0.006f * std::cos(angle)};
    };
    for (int i = 0; i < pieces; ++i) part.Pole(handle(i), handle(i + 1), 0.0009f, 0.0009f, 5, hemp);
  }
  // The hinge closes what would gape behind an open lid.
  part.Pole({-Wide / 2, High, -Deep / 2}, {Wide / 2, High, -Deep / 2}, 0.0013f, 0.0013f, 6, rust);
}

void AddLid(Part& part) {
  const Color boards[] = {oak, Lerp(oak, bleached, 0.6f)}, inside[] = {lining, Darker(lining, 0.88f)},
              straps[] = {rust, rust};
  constexpr float end = Wide / 2;
  AddArch(part, {-end, end}, -Thick / 2, 0, boards);
  AddArch(part, {-end + Thick, end - Thick}, -Thick, -Thick / 2, inside);
  for (float x : {-0.016f, 0.016f}) {
    AddArch(part, {x - 0.0021f, x + 0.0021f}, 0, 0.0007f, straps);
    for (float degrees : {35.0f, 90.0f, 145.0f}) {
      Vec3 out{0, std::sin(degrees * DegToRad), std::cos(degrees * DegToRad)},
          nail{x, High + out.y * 0.0122f, out.z * (Deep / 2 + 0.0002f)};
      part.Pole(nail, nail + out * 0.0012f, 0.001f, 0.0006f, 7, iron);
    }
  }
  // Both its ends are boards.
  for (float side : {1.0f, -1.0f}) {
    std::vector<std::vector<Vec3>> faces(2);
    for (int i = 0; i <= 7; ++i) {
      float angle = Pi * Share(i, 7);
      for (size_t face : {0u, 1u})
        faces[face].push_back({side * (end - (face ? Thick : 0.0002f)),
                               High + std::sin(angle) * (0.012f - Thick / 2),
                               std::cos(angle) * (Deep - Thick) / 2});
    }
    part.Loft(faces, Darker(oak, 0.9f));
  }
  // A tongue, which the lock holds.
  const Vec3 hasp{0, High + 0.0024f, Deep / 2 + 0.0007f};
  part.Loft({Oblong(hasp + Vec3{0, -0.0056f, 0.0006f}, 0.0022f, 0.0008f),
             Oblong(hasp + Vec3{0, -0.0036f, 0.0006f}, 0.0034f, 0.0008f),
             Oblong(hasp + Up * 0.0006f, 0.0034f, 0.001f),
             Oblong(hasp + Vec3{0, 0.0022f, -0.0012f}, 0.0026f, 0.0008f)},
            rust);
}

void AddGold(Part& part) {
  Chance chance(4);
  part.Box({0, High - 0.003f, 0}, {Wide - 2 * Thick, 0.004f, Deep - 2 * Thick}, Darker(brass, 0.7f));
  for (int i = 0; i < 24; ++i) {
    Vec3 place{chance(-0.018f, 0.018f), High + 0.0001f, chance(-0.009f, 0.009f)};
    place.y += 0.004f * (1 - std::fabs(place.x) / 0.02f);
    part.Loft({Ring(place, 0.0032f, 7), Ring(place + Up * 0.0013f, 0.0028f, 7)},
              Darker(brass, chance(0.8f, 1.1f)));
  }
  part.Pole({0.011f, High - 0.002f, 0.004f}, {0.014f, High + 0.004f, 0.003f}, 0.0022f, 0.0034f, 7, brass);
  part.Box({-0.012f, High + 0.0005f, -0.003f}, {0.003f, 0.003f, 0.003f}, Color{0.75f, 0.12f, 0.16f}, 45);
}

void Add(Part& part, const Pose& there, float opened) {
  const Vec3 hinge{0, High, -Deep / 2};
  const Quat turn = Quat::AxisAngle(Right, -opened);
  Part chest, lid;
  AddBox(chest);
  AddLid(lid);
  chest.Join(lid, {hinge - turn * hinge, turn});
  part.Join(chest, there);
}

}  // namespace Chest
