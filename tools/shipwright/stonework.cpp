/*
 * Builds weathered masonry from blocks, round drums and scattered stones, and hangs leaves over
 * it. Measures are given in thousandths of the model's unit and scaled down only where corners are
 * made, so Column and Rubble hand theirs on to Block as they are. Add gives the part that the
 * pieces are drawn into, and Finish comes after the last of them, because it shades only what is
 * already there. Overgrow puts its leaves in a part of their own.
 */
#include "tools/shipwright/stonework.h"

#include <cmath>

#include "tools/shipwright/flesh.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/props.h"

Part& Stonework::Add(Draft& model) { return model.Add("Stone", "landing"); }

void Stonework::Finish(Part& part) {
  // One group for everything, so that stones also darken their neighbors.
  part.Shade(0.03f, [](int) { return 0; });
}

void Stonework::Block(Part& part, Chance& chance, Vec3 foot, Vec3 size, Color color, const Quat& turn) {
  size = size * 0.001f;
  // The bevel is 0.12 of the shortest side. Corners stray by at most 0.4 of it, so two neighboring
  // rings cannot cross.
  float edge = 0.12f * std::min({size.x, size.y, size.z});
  auto ring = [&](float up, float inward) {
    std::vector<Vec3> corners = Oblong(Up * up, size.x - 2 * inward, size.z - 2 * inward);
    for (Vec3& corner : corners)
      corner = foot * 0.001f +
               turn * (corner + Vec3{chance(-1, 1), chance(-0.7f, 0.7f), chance(-1, 1)} * (edge * 0.4f));
    return corners;
  };
  part.Loft({ring(0, 0), ring(size.y - edge, 0), ring(size.y, edge)}, color);
}

void Stonework::Column(Part& part, Chance& chance, Vec3 foot, float radius, float height, bool hasHead) {
  constexpr int sides = 8;
  Block(part, chance, foot, {radius * 2.7f, radius * 0.7f, radius * 2.7f}, rough);
  // The head takes 1.3 radii: 0.6 for the flare and 0.7 for the slab. So the column ends at
  // `height` either way.
  float drum = radius * 2.2f, top = hasHead ? height - radius * 1.3f : height;
  // Stopping 1 short of the top avoids a sliver of a drum from rounding. With radius 10, height
  // 100 and a head, drums start at 7, 29, 51 and 73, and the last is cut at 87.
  for (float up = radius * 0.7f; up < top - 1; up += drum) {
    float end = std::min(up + drum, top), turn = chance(0, 0.8f);
    Vec3 aside = foot + Vec3{chance(-0.05f, 0.05f), 0, chance(-0.05f, 0.05f)} * radius;
    part.Loft({Ring((aside + Up * up) * 0.001f, radius * 0.00096f, sides, turn),
               Ring((aside + Up * (end - radius * 0.15f)) * 0.001f, radius * 0.00092f, sides, turn),
               Ring((aside + Up * end) * 0.001f, radius * 0.0008f, sides, turn)},
              chance(0, 1) < 0.5f ? hewn : worn);
  }
  if (!hasHead) return;
  part.Loft({Ring((foot + Up * top) * 0.001f, radius * 0.0009f, sides),
             Ring((foot + Up * (top + radius * 0.6f)) * 0.001f, radius * 0.0014f, sides)},
            worn);
  Block(part, chance, foot + Up * (top + radius * 0.6f), {radius * 2.9f, radius * 0.7f, radius * 2.9f}, hewn);
}

void Stonework::Rubble(Part& part, Chance& chance, float from, float to, int count) {
  for (int i = 0; i < count; ++i) {
    Vec3 place = Quat::Yaw(360 * Share(i, count) + chance(-20, 20)) * Forward * chance(from, to);
    float size = chance(7, 15);
    // Sunk by 3, so that a tilted stone does not show a gap beneath it.
    Block(part, chance, place - Up * 3, {size * chance(1, 1.6f), size, size}, i % 2 ? rough : worn,
          Quat::FromEuler({chance(-14, 14), chance(0, 180), chance(-14, 14)}));
  }
}

void Stonework::Overgrow(Draft& model, Chance& chance, std::initializer_list<Strand> strands) {
  Part& ivy = model.Add("Ivy", "plants");
  for (const Strand& strand : strands) {
    Vec3 out = Quat::Yaw(strand.yaw) * Forward, aside = Quat::Yaw(strand.yaw) * Right;
    float bends = chance(0, 6);
    // A leaf every 4.5 down the strand. A length of zero gives none, so the division below is
    // never by zero.
    for (float down = 0; down < strand.length; down += 4.5f) {
      float size = Lerp(18, 10, down / strand.length) * chance(0.8f, 1.2f), luck = chance(0, 1);
      Vec3 root = strand.top - Up * down + aside * (7 * std::sin(down * 0.12f + bends)) + out;
      // The leaf hangs down, turned by up to 75 degrees, and stays flat along the wall.
      Vec3 way = Quat::AxisAngle(out, chance(-75, 75)) * -Up, side = Cross(way, out) * (size * 0.4f);
      auto corner = [&](Vec3 place, float up) {
        // The color carries no color here, but how far up the leaf the corner is and one random
        // value for the whole leaf.
        return Part::Knot{{place * 0.001f, {}, {0.1f, 0}}, {up, luck, 0, 0}};
      };
      // The middle stands out further than root and tip, so the leaf is arched.
      Vec3 middle = root + way * (size * 0.45f) + out * 4;
      ivy.Skin({corner(root, 0.25f), corner(middle + side, 0.7f), corner(root + way * size + out * 3, 1),
                corner(middle - side, 0.6f)},
               {0, 1, 2, 0, 2, 3});
    }
  }
}
