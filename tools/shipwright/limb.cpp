/*
 * Shapes a rounded body from a chain of ribs. RibAt blends place and size between ribs, WayAt
 * takes the direction from two such places, and Surface joins both into a point on the skin. Build
 * strings these points into rings and closes them with faces. Nothing is kept between calls, so
 * each point is worked out from the ribs anew.
 */
#include "tools/shipwright/limb.h"

#include <algorithm>

#include "tools/shipwright/draft.h"

Limb::Rib Limb::RibAt(float along) const {
  int last = static_cast<int>(ribs.size()) - 1;
  float way = Clamp01(along) * static_cast<float>(last);
  // At the end `way` equals `last`, so the last stretch is taken with t = 1. With 4 ribs, along
  // 0.5 gives way 1.5, before 1, t 0.5 and the shares -1/16, 9/16, 9/16, -1/16.
  int before = std::min(Truncate(way), last - 1);
  float t = way - static_cast<float>(before);
  // A Catmull-Rom spline through the four nearest ribs.
  const float shares[] = {t * (t * (2 - t) - 1) / 2, (t * t * (3 * t - 5) + 2) / 2,
                          t * (t * (4 - 3 * t) + 1) / 2, t * t * (t - 1) / 2};
  Rib sum;
  for (int i = 0; i < 4; ++i) {
    const Rib& rib = ribs[static_cast<size_t>(std::clamp(before + i - 1, 0, last))];
    sum.place += rib.place * shares[i];
    sum.width += rib.width * shares[i];
    sum.height += (rib.height > 0 ? rib.height : rib.width) * shares[i];
  }
  // The outer shares are negative, so a thin rib beside a thick one could otherwise get a size
  // below zero.
  return {sum.place, std::max(sum.width, 0.0f), std::max(sum.height, 0.0f)};
}

Vec3 Limb::WayAt(float along) const { return (Middle(along + 0.005f) - Middle(along - 0.005f)).Normalized(); }

Vec3 Limb::Surface(float along, float around) const {
  // The back is carried along in small steps, so that it does not twist in a bend.
  constexpr int steps = 48;
  Vec3 way, top = back;
  for (int step = 0; step <= steps; ++step) {
    way = WayAt(along * Share(step, steps));
    top = (top - way * Dot(top, way)).Normalized();
  }
  Rib rib = RibAt(along);
  float angle = 2 * Pi * around;
  return rib.place + top * (rib.height * std::cos(angle)) + Cross(top, way) * (rib.width * std::sin(angle));
}

std::vector<Vec3> Limb::Joints(int count) const {
  std::vector<Vec3> places;
  for (int i = 0; i < count; ++i) places.push_back(Middle(Share(i, count)));
  return places;
}

void Limb::Build(Part& part, int rings, int sides, const std::function<Color(float, float)>& paint) const {
  std::vector<Vec3> before;
  for (int ring = 0; ring <= rings; ++ring) {
    float along = Share(ring, rings), between = Share(2 * ring - 1, 2 * rings);
    std::vector<Vec3> outline;
    for (int side = 0; side < sides; ++side) outline.push_back(Surface(along, Share(side, sides)));
    if (ring == 0 || ring == rings) part.Face(outline, ring == 0 ? -WayAt(0) : WayAt(1), paint(along, 0));
    // The first ring finds `before` empty and adds no sides. Later faces look away from the middle
    // line.
    for (size_t i = 0; i < before.size(); ++i) {
      size_t next = (i + 1) % before.size();
      Vec3 face[] = {before[i], before[next], outline[next], outline[i]};
      part.Face(face, (face[0] + face[1] + face[2] + face[3]) * 0.25f - Middle(between),
                paint(between, Share(2 * static_cast<int>(i) + 1, 2 * sides)));
    }
    before = outline;
  }
}

void Limb::Build(Part& part, int rings, int sides, Color color) const {
  Build(part, rings, sides, [&](float, float) { return color; });
}
