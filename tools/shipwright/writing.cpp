#include "tools/shipwright/writing.h"

#include "tools/shipwright/chance.h"
#include "tools/shipwright/draft.h"

// For whoever reads it, +x is on the left.
void Write(Part& part, Vec3 middle, Vec2 size, int lines, Color ink, float yaw) {
  Chance chance(static_cast<unsigned>(lines));
  const Quat turn = Quat::Yaw(yaw);
  const float apart = size.y / static_cast<float>(lines), letter = apart * 0.32f, stroke = apart * 0.11f;
  auto draw = [&](Vec2 from, Vec2 to) {
    const Vec2 way = to - from, broad = Vec2{-way.y, way.x} * (stroke / 2 / way.Length());
    auto at = [&](Vec2 place) { return middle + turn * Vec3{-place.x, place.y, 0}; };
    part.Face({at(from - broad), at(to - broad), at(to + broad), at(from + broad)}, turn * Forward, ink);
  };
  for (int line = 0; line < lines; ++line) {
    const float foot = size.y / 2 - apart * (static_cast<float>(line) + 0.75f),
                end = size.x * (line == lines - 1 ? 0.1f : chance(0.36f, 0.5f));
    int left = 4;  // letters of the word
    for (float at = -size.x / 2; at + letter < end; at += letter * 1.35f) {
      if (left-- == 0) {
        left = static_cast<int>(chance(2, 7));
        continue;
      }
      // Each is a stem with an arm.
      const float high = apart * (chance(0, 1) < 0.3f ? 0.66f : 0.42f), low = apart * chance(0, 0.4f);
      draw({at, foot}, {at, foot + high});
      draw({at, foot + apart * 0.4f - low}, {at + letter * 0.9f, foot + low});
    }
  }
}
