// What hangs from the lamp posts on a holiday. Each has its hook at the origin.

#include "tools/shipwright/props.h"

namespace {

// Builds two ornaments that hang down from their hook, so nothing in them rises above zero. Ribbed
// makes the round body of both, stacking rings and joining neighbours with bands. The pumpkin's
// face and the lantern's paper are parts of their own, added with a second name that the other
// parts lack.
const Color orange{0.93f, 0.46f, 0.08f}, stalk{0.36f, 0.42f, 0.16f}, fire{1.0f, 0.80f, 0.28f},
    scarlet{0.90f, 0.12f, 0.08f}, gold{1.0f, 0.78f, 0.28f}, iron{0.15f, 0.15f, 0.18f};

// With ribs, as a pumpkin or a lantern of paper has them.
void Ribbed(Part& part, Vec3 middle, float radius, float height, float depth, const Color& color) {
  constexpr int sides = 16;
  std::vector<std::vector<Vec3>> rings;
  for (float up : {-0.96f, -0.7f, -0.25f, 0.25f, 0.7f, 0.96f}) {
    std::vector<Vec3> ring = Ring(Up * (up * height), radius * std::sqrt(1 - up * up * 0.92f), sides);
    for (size_t i = 0; i < ring.size(); ++i) {
      // Every second corner is drawn in, so sixteen make eight ribs: a depth of 0.09 puts those
      // corners at 0.91 of the radius. With an odd number of sides two outer corners would meet.
      float in = i % 2 ? 1 - depth : 1;
      ring[i] = middle + Vec3{ring[i].x * in, ring[i].y, ring[i].z * in};
    }
    rings.push_back(ring);
  }
  // Light from within shines through its middle.
  constexpr float shades[] = {0.6f, 0.82f, 1, 0.82f, 0.6f};
  // Six rings make five bands, one for each shade. A ring added without a shade would stay
  // unjoined.
  for (size_t i = 0; i < std::size(shades); ++i)
    part.Loft({rings[i], rings[i + 1]}, Darker(color, shades[i]), i % 4 == 0);
}

// It grins along +z and -z.
void Pumpkin(Draft& model) {
  Part& part = model.Add("Pumpkin");
  const Vec3 middle = Up * -0.045f;
  part.Pole({}, Up * -0.02f, 0.0012f, 0.0012f, 4, iron);
  part.Pole(Up * -0.022f, Up * -0.012f, 0.006f, 0.0035f, 5, stalk);
  Ribbed(part, middle, 0.031f, 0.025f, 0.09f, orange);
  Part& face = model.Add("Grin", "lantern");
  for (float z : {1.0f, -1.0f}) {
    auto at = [&](float x, float y) {
      // The face lies on a slightly larger ball than the skin, 0.0322 against 0.031, or it would
      // sink into the pumpkin.
      return middle + Vec3{x, y, z * std::sqrt(0.0322f * 0.0322f - x * x - y * y * 0.7f)};
    };
    for (float s : {1.0f, -1.0f})
      face.Face({at(s * 0.005f, 0.002f), at(s * 0.018f, 0.003f), at(s * 0.011f, 0.013f)}, {0, 0, z}, fire);
    face.Face({at(-0.003f, -0.002f), at(0.003f, -0.002f), at(0, 0.004f)}, {0, 0, z}, fire);
    // Four teeth, each 0.009 wide, span x from -0.018 to 0.018. A tip hangs 0.007 under its left
    // corner, not under the middle, which makes the grin lopsided.
    for (int tooth = -2; tooth < 2; ++tooth) {
      float left = static_cast<float>(tooth) * 0.009f, right = left + 0.009f;
      auto curve = [](float x) { return -0.011f + x * x * 18; };
      face.Face(
          {at(left, curve(left)), at(right, curve(right)), at((left + right) / 2, curve(left) - 0.007f)},
          {0, 0, z}, fire);
    }
  }
}

void RedLantern(Draft& model) {
  Part& part = model.Add("Fittings");
  part.Pole({}, Up * -0.016f, 0.001f, 0.001f, 4, gold);
  part.Pole(Up * -0.021f, Up * -0.015f, 0.014f, 0.011f, 8, gold);
  part.Pole(Up * -0.069f, Up * -0.063f, 0.011f, 0.014f, 8, gold);
  part.Pole(Up * -0.08f, Up * -0.069f, 0.0025f, 0.0025f, 5, gold);
  part.Pole(Up * -0.108f, Up * -0.08f, 0.0055f, 0.003f, 6, scarlet);
  Ribbed(model.Add("Paper", "paper-lantern"), Up * -0.042f, 0.032f, 0.023f, 0.06f, scarlet);
}

const PropList props{{"pumpkin", Pumpkin}, {"red-lantern", RedLantern}};

}  // namespace
