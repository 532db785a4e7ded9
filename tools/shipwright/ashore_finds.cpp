// What the captain finds ashore, as large as he is: chests, powder, and people behind bars.

#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stowage.h"

namespace {

const Color oak{0.46f, 0.31f, 0.19f}, bleached{0.62f, 0.49f, 0.35f}, tarred{0.25f, 0.17f, 0.12f};
const Color rust{0.38f, 0.24f, 0.17f}, iron{0.22f, 0.22f, 0.25f}, brass{0.92f, 0.70f, 0.28f};
const Color moss{0.42f, 0.52f, 0.25f}, sand{0.85f, 0.74f, 0.53f}, hemp{0.80f, 0.69f, 0.47f};
const Color lining{0.46f, 0.13f, 0.14f};

// ---- a sea chest that has lain there for years. Its lock looks along +z.

constexpr float Wide = 0.046f, Deep = 0.028f, High = 0.021f, Thick = 0.0022f;

// Around the planks of its box, which is open above.
void AddStrap(Part& part, float x) {
  for (float side : {1.0f, -1.0f}) {
    const float out = side * Deep / 2;
    part.Box({x, High / 2, out}, {0.0042f, High + 0.0004f, 0.0014f}, rust);
    for (float y : {0.0035f, 0.0105f, 0.0175f})
      part.Pole({x, y, out}, {x, y, out + side * 0.0013f}, 0.001f, 0.0006f, 7, iron);
  }
}

// A brass plate on its front, with a keyhole.
void AddLock(Part& part) {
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

// The ground has come up around it.
void AddDrift(Part& part) {
  Chance chance(9);
  for (int i = 0; i < 11; ++i) {
    float angle = 2 * Pi * Share(i, 11) + chance(-0.1f, 0.1f);
    Vec3 place{std::sin(angle) * 0.025f, 0, std::cos(angle) * 0.0165f};
    float size = chance(0.006f, 0.01f);
    part.Loft(
        {Ring(place - Up * 0.003f, size * 1.5f, 6, angle), Ring(place + Up * (size * 0.25f), size, 6, angle),
         Ring(place + Up * (size * 0.42f), size * 0.4f, 6, angle)},
        i % 4 == 1 ? moss : Darker(sand, chance(0.88f, 1)));
  }
}

// Half round, from `left` to `right`: staves of a lid, or a strap around them.
void AddArch(Part& part, Vec2 across, float inner, float outer, const Color (&colors)[2]) {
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

// What nobody has taken: a chart that is wrong, and a bottle that is empty.
void AddRest(Part& part) {
  const Vec3 chart{-0.012f, 0.0052f, 0.002f}, along = Quat::Yaw(62) * Forward * 0.0085f;
  part.Pole(chart - along, chart + along, 0.0021f, 0.0021f, 9, Color{0.90f, 0.82f, 0.62f});
  part.Pole(chart - along * 0.12f, chart + along * 0.12f, 0.0024f, 0.0024f, 9, Color{0.72f, 0.16f, 0.14f});
  const Vec3 bottle{0.004f, 0.0058f, -0.004f}, neck = Quat::Yaw(105) * Forward;
  const Color green{0.24f, 0.42f, 0.28f};
  part.Pole(bottle, bottle + neck * 0.009f, 0.0028f, 0.0028f, 9, green);
  part.Pole(bottle + neck * 0.009f, bottle + neck * 0.0115f, 0.0028f, 0.0011f, 9, green);
  part.Pole(bottle + neck * 0.0115f, bottle + neck * 0.015f, 0.0011f, 0.0011f, 7, green);
}

void SeaChest(Draft& model) {
  Part& box = model.Add("Box", "solid");
  constexpr int planks = 4;
  constexpr float height = High / planks;
  for (int plank = 0; plank < planks; ++plank) {
    const float up = height * (static_cast<float>(plank) + 0.5f);
    const Color color = Lerp(oak, bleached, plank % 2 ? 0.7f : 0.15f);
    for (float side : {1.0f, -1.0f}) {
      box.Box({0, up, side * (Deep - Thick) / 2}, {Wide, height - 0.0005f, Thick}, color);
      box.Box({side * (Wide - Thick) / 2, up, 0}, {Thick, height - 0.0005f, Deep - 2 * Thick},
              Darker(color, 0.9f));
    }
  }
  // Between its planks one sees the cloth that it is lined with.
  for (float side : {1.0f, -1.0f}) {
    box.Box({0, High / 2, side * (Deep / 2 - Thick)}, {Wide - 2 * Thick, High - 0.001f, 0.001f}, lining);
    box.Box({side * (Wide / 2 - Thick), High / 2, 0}, {0.001f, High - 0.001f, Deep - 2 * Thick}, lining);
  }
  box.Box({0, 0.002f, 0}, {Wide - 0.001f, 0.0025f, Deep - 0.001f}, Darker(lining, 0.8f));
  AddRest(box);
  for (float x : {-0.016f, 0.016f}) AddStrap(box, x);
  AddLock(box);
  for (float side : {-1.0f, 1.0f}) {
    constexpr int pieces = 6;
    auto handle = [&](int i) {
      float angle = Pi * Share(i, pieces), down = std::sin(angle);
      return Vec3{side * (Wide / 2 + 0.0015f * down), 0.014f - 0.006f * down, 0.006f * std::cos(angle)};
    };
    for (int i = 0; i < pieces; ++i) box.Pole(handle(i), handle(i + 1), 0.0009f, 0.0009f, 5, hemp);
  }
  // The hinge closes what would gape behind an open lid.
  box.Pole({-Wide / 2, High, -Deep / 2}, {Wide / 2, High, -Deep / 2}, 0.0013f, 0.0013f, 6, rust);
  AddDrift(box);
  AddGold(model.Add("Gold", "solid"));
  Part& lid = model.Add("Lid", "solid");
  AddLid(lid);
  for (Vec2 spot : {Vec2{-0.009f, 0.004f}, Vec2{0.006f, -0.006f}})
    lid.Loft({Ring({spot.x, High + 0.0105f, spot.y}, 0.005f, 6),
              Ring({spot.x, High + 0.0128f, spot.y}, 0.003f, 6)},
             moss);
  for (Part* part : {&box, &lid}) part->Shade(0.01f, [](int) { return 0; });
  model.ShadeGround();
}

// ---- powder, which nobody takes for rum: red bands, a flame, and a trail of grains

void PowderBarrel(Draft& model) {
  Part& part = model.Add("Barrel", "solid");
  const Color red{0.78f, 0.16f, 0.10f}, flame{1.0f, 0.72f, 0.20f}, grains{0.12f, 0.12f, 0.13f};
  AddCask(part, {}, 0.015f, 0.0368f, Darker(oak, 0.7f), red);
  // On all sides, for it may stand turned.
  for (int side = 0; side < 3; ++side) {
    Quat turn = Quat::Yaw(120 * static_cast<float>(side));
    auto at = [&](float x, float y) { return turn * Vec3{x, 0.0175f + y, 0.0153f}; };
    part.Face({at(-0.0036f, -0.0025f), at(-0.0028f, 0.0012f), at(-0.001f, 0), at(0.0004f, 0.0056f),
               at(0.0018f, 0.0008f), at(0.0032f, 0.002f), at(0.0034f, -0.0025f)},
              turn * Forward, flame);
  }
  part.Pole(Up * 0.036f, Vec3{0.002f, 0.042f, 0.001f}, 0.0012f, 0.0008f, 5, hemp);
  Chance chance(6);
  for (int i = 0; i < 6; ++i) {
    Vec3 place{0.013f + 0.0035f * static_cast<float>(i), 0, 0.005f + chance(-0.002f, 0.002f)};
    part.Loft({Ring(place, 0.0028f, 5), Ring(place + Up * 0.0012f, 0.0008f, 5)}, grains);
  }
  model.ShadeGround();
}

// ---- a cage of poles, tied with rope. Its door looks along +z, and turns about its left post.

constexpr float Half = 0.038f, Roof = 0.078f;

void AddBars(Part& part, Vec3 from, Vec3 to, int count) {
  Chance chance(3);
  for (int i = 0; i < count; ++i) {
    Vec3 foot = Lerp(from, to, Share(i, count - 1));
    Vec3 lean{chance(-0.001f, 0.001f), 0, chance(-0.001f, 0.001f)};
    part.Pole(foot, foot + lean + Up * Roof, 0.0021f, 0.0018f, 6, i % 2 ? bleached : oak);
  }
}

void Prison(Draft& model) {
  Part& part = model.Add("Prison", "solid");
  part.Box({0, 0.002f, 0}, {2 * Half + 0.01f, 0.004f, 2 * Half + 0.01f}, tarred);
  for (float side : {-1.0f, 1.0f}) {
    AddBars(part, {side * Half, 0, -Half}, {side * Half, 0, Half}, 7);
    for (float y : {0.02f, 0.058f})
      part.Pole({side * Half, y, -Half - 0.004f}, {side * Half, y, Half + 0.004f}, 0.0019f, 0.0019f, 6, oak);
    part.Pole({side * Half, 0, Half}, {side * Half, Roof + 0.006f, Half}, 0.0036f, 0.003f, 7, tarred);
    part.Pole({side * Half, 0, -Half}, {side * Half, Roof + 0.006f, -Half}, 0.0036f, 0.003f, 7, tarred);
  }
  AddBars(part, {-Half, 0, -Half}, {Half, 0, -Half}, 7);
  for (int i = 0; i < 8; ++i) {
    float z = Lerp(-Half, Half, Share(i, 7));
    part.Pole({-Half - 0.006f, Roof, z}, {Half + 0.006f, Roof, z}, 0.0022f, 0.0019f, 6,
              i % 2 ? oak : bleached);
  }
  part.Pole({-Half, Roof, Half}, {Half, Roof, Half}, 0.0028f, 0.0028f, 6, tarred);
  model.ShadeGround();

  Part& door = model.Add("Door", "solid");
  constexpr float gap = 0.004f;
  AddBars(door, {gap, 0.006f, 0}, {2 * Half - gap, 0.006f, 0}, 6);
  for (float y : {0.02f, 0.058f})
    door.Pole({gap, y, 0.002f}, {2 * Half - gap, y, 0.002f}, 0.0021f, 0.0021f, 6, tarred);
  door.Box({2 * Half - 0.007f, 0.039f, 0.004f}, {0.008f, 0.009f, 0.004f}, iron);
}

const PropList props{
    {"ashore/sea-chest", SeaChest}, {"ashore/powder-barrel", PowderBarrel}, {"ashore/prison", Prison}};

}  // namespace
