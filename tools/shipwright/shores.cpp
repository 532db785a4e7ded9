// What sea, fire and ice have made.

#include <algorithm>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

namespace {

const Color rock{0.56f, 0.52f, 0.47f}, weed{0.27f, 0.32f, 0.25f}, grass{0.44f, 0.58f, 0.28f},
    sinter{0.95f, 0.90f, 0.78f}, pool{0.20f, 0.74f, 0.76f}, rim{0.94f, 0.62f, 0.26f};
const Color ice{0.80f, 0.92f, 0.97f}, blueIce{0.42f, 0.72f, 0.88f}, snow{0.96f, 0.98f, 1.0f};

// Corners that no two stones share.
std::vector<Vec3> Rough(Chance& chance, Vec3 center, float radius, int sides, float by) {
  std::vector<Vec3> ring = Ring(center, radius, sides, chance(0, 1));
  for (Vec3& point : ring) {
    point = center + (point - center) * chance(1 - by, 1 + by);
    point.y += chance(-by, by) * radius * 0.4f;
  }
  return ring;
}

void Stack(Part& part, Chance& chance, Vec3 foot, float radius, float height) {
  std::vector<Vec3> below = Rough(chance, foot - Up * 0.5f, radius * 1.35f, 8, 0.15f);
  constexpr int layers = 5;
  for (int i = 0; i < layers; ++i) {
    float up = Share(i, layers - 1);
    std::vector<Vec3> ring = below;
    for (Vec3& point : ring) {
      Vec3 out = (point - foot) * Vec3{1, 0, 1};
      point = foot + out.Normalized() * (radius * chance(0.78f, 1.1f) * (1 - 0.35f * up)) +
              Up * (0.03f + height * up + (i == layers - 1 ? 0 : chance(-0.03f, 0.03f)));
    }
    part.Loft({below, ring}, i == 0 ? weed : Darker(rock, chance(0.82f, 1.08f)), false);
    below = ring;
  }
  part.Face(below, Up, grass);
}

void Stacks(Draft& model) {
  Part& part = model.Add("Stacks", "hull");
  Chance chance(31);
  Stack(part, chance, {}, 0.3f, 1.5f);
  Stack(part, chance, {0.75f, 0, 0.35f}, 0.2f, 0.95f);
  Stack(part, chance, {-0.65f, 0, 0.45f}, 0.16f, 0.62f);
  Stack(part, chance, {0.3f, 0, -0.75f}, 0.22f, 0.4f);
}

void Arch(Draft& model) {
  Part& part = model.Add("Arch", "hull");
  Chance chance(5);
  constexpr int cuts = 13, sides = 8;
  std::vector<Vec3> before;
  for (int i = 0; i < cuts; ++i) {
    float angle = Lerp(-0.18f, Pi + 0.12f, Share(i, cuts - 1)),
          thick = 0.2f + 0.16f * std::fabs(std::cos(angle));
    Vec3 middle{-std::cos(angle) * 0.95f, std::sin(angle) * 1.05f, 0.05f * std::sin(angle * 3)},
        out = middle.Normalized();
    std::vector<Vec3> cut;
    for (int side = 0; side < sides; ++side) {
      float turn = 2 * Pi * Share(side, sides);
      cut.push_back(middle +
                    (out * std::cos(turn) + Forward * std::sin(turn)) * (thick * chance(0.8f, 1.15f)));
    }
    if (i > 0) {
      for (size_t side = 0; side < sides; ++side) {
        size_t next = (side + 1) % sides;
        Vec3 quad[] = {before[side], before[next], cut[next], cut[side]}, center = (quad[0] + quad[2]) * 0.5f;
        bool isTop = center.y > 1.12f && center.y > middle.y;
        part.Face(quad, center - middle,
                  isTop              ? grass
                  : center.y < 0.08f ? weed
                                     : Darker(rock, chance(0.8f, 1.08f)));
      }
    }
    before = cut;
  }
}

// Water runs from step to step, and leaves its colours behind.
void Springs(Draft& model) {
  Part& part = model.Add("Springs", "hull");
  Chance chance(8);
  const Color streaked{0.90f, 0.66f, 0.40f};
  auto basin = [&](Vec3 place, float radius, float height) {
    std::vector<Vec3> foot = Rough(chance, place - Up * Footing, radius * 1.2f, 11, 0.06f), edge = foot,
                      water = foot;
    for (size_t i = 0; i < foot.size(); ++i) {
      Vec3 out = (foot[i] - place) * Vec3{1, 0, 1};
      edge[i] = place + out * 0.86f + Up * height;
      water[i] = place + out * 0.76f + Up * (height + 0.006f);
    }
    // Below it is stained, above it white; the water runs over in front.
    std::vector<Vec3> stain = foot;
    for (size_t i = 0; i < foot.size(); ++i) stain[i] = Lerp(foot[i], edge[i], 0.72f);
    part.Loft({foot, stain}, Darker(streaked, chance(0.85f, 1.05f)), false);
    part.Loft({stain, edge}, Darker(sinter, chance(0.93f, 1.02f)), false);
    part.Face(edge, Up, rim);
    part.Face(water, Up, pool);
    for (float x : {-0.4f, 0.1f, 0.5f}) {
      Vec3 lip = place + Vec3{x * radius, height + 0.008f, radius * 0.84f};
      Vec3 foam = lip + Vec3{0, -height - 0.05f, radius * 0.3f}, aside{radius * 0.13f, 0, 0};
      part.Loft(
          {{lip - aside, lip + aside, lip + aside - Forward * 0.05f, lip - aside - Forward * 0.05f},
           {foam - aside, foam + aside, foam + aside - Forward * 0.05f, foam - aside - Forward * 0.05f}},
          Lerp(pool, snow, 0.45f));
    }
  };
  basin({0, 0, -0.3f}, 0.34f, 0.42f);
  basin({-0.36f, 0, -0.02f}, 0.28f, 0.3f);
  basin({0.34f, 0, 0.02f}, 0.3f, 0.27f);
  basin({0.02f, 0, 0.2f}, 0.26f, 0.19f);
  basin({-0.42f, 0, 0.4f}, 0.22f, 0.11f);
  basin({0.4f, 0, 0.46f}, 0.26f, 0.09f);
  basin({0, 0, 0.6f}, 0.2f, 0.05f);
}

// A wall of blue with a white back.
void Iceberg(Draft& model) {
  Part& part = model.Add("Iceberg", "hull");
  Chance chance(26);
  auto peak = [&](Vec3 foot, float radius, float height, float lean) {
    std::vector<Vec3> low = Rough(chance, foot - Up * 0.5f, radius * 1.1f, 9, 0.12f), before = low;
    for (int i = 0; i < 4; ++i) {
      std::vector<Vec3> ring = low;
      float up = Share(i, 3);
      for (Vec3& point : ring) {
        Vec3 out = (point - foot) * Vec3{1, 0, 1};
        point = foot + out * (1 - 0.62f * up * up) +
                Vec3{lean * up, 0.02f + height * up * chance(0.85f, 1.12f), 0};
      }
      part.Loft({before, ring},
                i == 0 ? blueIce : Darker(Lerp(blueIce, ice, 0.45f + 0.3f * up), chance(0.93f, 1.04f)),
                false);
      before = ring;
    }
    part.Face(before, Up, snow);
  };
  peak({-0.3f, 0, 0}, 0.75f, 1.25f, -0.25f);
  peak({0.6f, 0, 0.1f}, 0.55f, 0.7f, 0.2f);
  peak({0.1f, 0, 0.75f}, 0.34f, 0.3f, 0);
}

void Floes(Draft& model) {
  Part& part = model.Add("Floes", "hull");
  Chance chance(40);
  for (int i = 0; i < 13; ++i) {
    Vec3 place = Quat::Yaw(static_cast<float>(i) * 137.5f) * Forward *
                 (0.33f * std::sqrt(static_cast<float>(i) + 0.4f));
    std::vector<Vec3> low = Rough(chance, place - Up * 0.06f, chance(0.14f, 0.26f), 7, 0.2f), high = low;
    for (Vec3& point : low) point.y = -0.06f;
    for (Vec3& point : high) point = {point.x, 0.035f, point.z};
    part.Loft({low, high}, blueIce, false);
    part.Face(high, Up, snow);
  }
}

}  // namespace

static const PropList props{
    {"stacks", Stacks}, {"arch", Arch}, {"springs", Springs}, {"iceberg", Iceberg}, {"floes", Floes}};
