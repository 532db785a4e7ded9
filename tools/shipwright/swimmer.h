#pragma once

#include <functional>
#include <vector>

#include "engine/base/math.h"

class Part;

// What the sea serpent and the colossus are made of. Both swim by turning around their z, so their bodies are
// bent around it; a head or a fin is built straight, looking along +x, and joined on. They wear the material
// "wet-hide", in which a colour glows the more, the lower its alpha is.

inline Color Glowing(const Color& color, float share = 1) { return color.WithAlpha(1 - share); }
// Whatever is built for the side of +z, times this, stands on either.
constexpr float BothSides[] = {-1, 1};
inline Vec3 OnSide(const Vec3& place, float side) { return {place.x, place.y, place.z * side}; }

// Places along it are degrees from the top, forward. `around` goes from -1 on the belly by 0 on the back
// to 1.
struct BentBody {
  struct Girth {
    float bend;  // from the axle to its middle
    float width, height;
  };
  using Paint = std::function<Color(int ring, float around)>;

  std::function<Girth(float degrees)> girthAt;
  float step;  // degrees from ring to ring
  int sides;

  // In its middle, looking forward along it.
  Pose PoseAt(float degrees) const;
  // `lift` is a share of its girth.
  Vec3 Surface(float degrees, float around, float lift = 0) const;
  float DegreesOf(int ring) const { return step * static_cast<float>(ring); }

  void Skin(Part& part, int firstRing, int lastRing, const Paint& paint) const;
  // A shield whose tip points backward and stands off by `lift`. `size` is half its length and breadth.
  void Scale(Part& part, float degrees, float around, Vec2 size, float lift, Color color, Color rim) const;
};

// The upper or the lower half of a head, from its hinge to its tip.
struct Jaw {
  struct Rib {
    float x, lip;  // where it is, and how high the line of the mouth is there
    float width, height;
  };

  std::vector<Rib> ribs;
  float up;  // 1 for the upper one, -1 for the lower
  Color crown, cheek, lips, gums, throat;

  // `along` counts ribs, `around` goes from 0 on the lip of the side of +z to 1 on the crown.
  Vec3 Surface(float along, float around) const;
  void Build(Part& part) const;
  // In a row on both sides, from one place along it to another. Their lengths repeat.
  void Teeth(Part& part, Vec2 stretch, int count, const std::vector<float>& lengths, Color color) const;
};

// Skin between spines, each from its root to its tip.
struct Spine {
  Vec3 root, tip;
};
struct FinColors {
  Color inner, outer, spine;
};
void Fin(Part& part, const std::vector<Spine>& spines, float thickness, const FinColors& colors);
// Spines that spread from one place.
std::vector<Spine> Fan(const Vec3& root, const std::vector<Vec3>& ways, float side = 1);
// A slanted gem with a slit, looking out to that side.
void Eye(Part& part, const Vec3& place, float size, float side, Color color);
