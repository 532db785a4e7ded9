// What the captain finds ashore, as large as he is: chests, powder, and people behind bars.

#include <cmath>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/chest.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stonework.h"
#include "tools/shipwright/stowage.h"

namespace {

const Color oak{0.46f, 0.31f, 0.19f}, bleached{0.62f, 0.49f, 0.35f}, tarred{0.25f, 0.17f, 0.12f};
const Color rust{0.38f, 0.24f, 0.17f}, iron{0.22f, 0.22f, 0.25f}, brass{0.92f, 0.70f, 0.28f};
const Color sand{0.85f, 0.74f, 0.53f}, hemp{0.80f, 0.69f, 0.47f};

// ---- a sea chest that has lain there for years. Its lock looks along +z.

// Stones of the place have come up around it.
void AddDrift(Part& part) {
  Chance chance(9);
  for (int i = 0; i < 11; ++i) {
    float angle = 2 * Pi * Share(i, 11) + chance(-0.1f, 0.1f);
    Vec3 place{std::sin(angle) * 0.025f, 0, std::cos(angle) * 0.0165f};
    float size = chance(0.006f, 0.01f);
    part.Loft(
        {Ring(place - Up * 0.003f, size * 1.5f, 6, angle), Ring(place + Up * (size * 0.25f), size, 6, angle),
         Ring(place + Up * (size * 0.42f), size * 0.4f, 6, angle)},
        i % 2 ? Stonework::rough : Stonework::worn);
  }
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
  Part &box = model.Add("Box", "solid"), &gold = model.Add("Gold", "solid"), &lid = model.Add("Lid", "solid");
  Chest::AddBox(box);
  AddRest(box);
  AddDrift(Stonework::Add(model));
  Chest::AddGold(gold);
  Chest::AddLid(lid);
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
