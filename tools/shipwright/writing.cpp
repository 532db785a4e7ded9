/*
 * Draws rows of make-believe handwriting as thin flat strokes on a part. Each letter is a list of
 * points, x across its cell and y up from the foot, which a quill joins in order. The quill keeps
 * its place from letter to letter, so a word is one unbroken line until a gap moves it.
 */
#include "tools/shipwright/writing.h"

#include <span>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/draft.h"

// Written in haste: each begins where the one before it has ended.
static constexpr Vec2 u[]{{0.2f, 1}, {0.25f, 0.1f}, {0.5f, 0.05f}, {0.75f, 1}, {0.75f, 0.1f}, {1, 0.3f}},
    n[]{{0.2f, 0.95f}, {0.2f, 0}, {0.3f, 0.7f}, {0.55f, 1}, {0.7f, 0.7f}, {0.75f, 0.05f}, {1, 0.3f}},
    e[]{{0.65f, 0.6f}, {0.5f, 1}, {0.25f, 0.6f}, {0.4f, 0}, {1, 0.3f}},
    l[]{{0.65f, 1.5f}, {0.5f, 1.8f}, {0.35f, 1.3f}, {0.4f, 0.05f}, {1, 0.3f}},
    g[]{{0.65f, 0.95f}, {0.25f, 0.7f}, {0.35f, 0.1f}, {0.7f, 0.8f}, {0.6f, -0.8f}, {0.35f, -0.5f}, {1, 0.3f}};
static constexpr std::span<const Vec2> letters[]{u, n, e, l, u, n, e, g};

// For whoever reads it, +x is on the left.
void Write(Part& part, Vec3 middle, Vec2 size, int lines, Color ink, float yaw) {
  Chance chance(static_cast<unsigned>(lines));
  const Quat turn = Quat::Yaw(yaw);
  const float apart = size.y / static_cast<float>(lines), letter = apart * 0.36f, thick = apart * 0.08f;
  auto draw = [&](Vec2 from, Vec2 to) {
    // Across the stroke and half as long as it is thick; `from` and `to` must differ, or this
    // divides by zero.
    const Vec2 way = to - from, broad = Vec2{-way.y, way.x} * (thick / 2 / way.Length());
    auto at = [&](Vec2 place) { return middle + turn * Vec3{-place.x, place.y, 0}; };
    part.Face({at(from - broad), at(to - broad), at(to + broad), at(from + broad)}, turn * Forward, ink);
  };
  for (int line = 0; line < lines; ++line) {
    const float foot = size.y / 2 - apart * (static_cast<float>(line) + 0.75f),
                end = size.x * (line == lines - 1 ? 0.1f : chance(0.36f, 0.5f));
    int left = 4;  // letters of the word
    Vec2 quill{-size.x / 2, foot};
    for (float at = -size.x / 2; at + letter < end; at += letter) {
      // From 4, four letters are drawn and the fifth cell stays blank; without moving the quill, a
      // stroke would cross the gap.
      if (left-- == 0) {
        left = static_cast<int>(chance(2, 7));
        quill = {at + letter, foot};
        continue;
      }
      // With eight entries the top is 7.99, which is cut to 7, the last index.
      for (Vec2 stroke : letters[static_cast<size_t>(chance(0, std::size(letters) - 0.01f))]) {
        const Vec2 next{at + (stroke.x + 0.2f * stroke.y) * letter, foot + stroke.y * apart * 0.36f};
        draw(quill, next);
        quill = next;
      }
    }
  }
}
