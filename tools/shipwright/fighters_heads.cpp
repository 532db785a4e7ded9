// Faces, hair and hats of those who fight on foot.

#include "tools/shipwright/fighters.h"
#include "tools/shipwright/hide.h"

namespace Wardrobe {

static const Color linen{0.95f, 0.92f, 0.84f}, pupil{0.10f, 0.08f, 0.09f};

// A flat oval that looks ahead.
static void Oval(Part& part, Vec3 middle, float wide, float high, Color color) {
  std::vector<Vec3> outline;
  for (int i = 0; i < 8; ++i) {
    float angle = 2 * Pi * (static_cast<float>(i) + 0.5f) / 8;
    outline.push_back(middle + Milli(std::sin(angle) * wide, std::cos(angle) * high, 0));
  }
  part.Face(outline, Forward, color);
}

Piece Head(Color skin, Color brows) {
  return [=](Fighter& f) {
    Part& part = f.wood;
    Carve(part,
          {Milli(0, 40.5f, 0, 3, 3), Milli(0, 43, 0.8f, 4.4f, 4.4f), Milli(0, 45.4f, 0.6f, 6.3f, 6.2f),
           Milli(0, 50, 0.2f, 7, 6.9f), Milli(0, 55, -0.2f, 6.7f, 6.7f), Milli(0, 58.2f, -0.4f, 4.6f, 4.8f)},
          skin);
    Knob(part, Milli(0, 48.4f, 7), Milli(1.3f, 1.5f, 1.6f), Darker(skin, 0.94f));
    for (float s : Hide::Sides) {
      Knob(part, Milli(s * 6.9f, 49.6f, -0.2f), Milli(1.1f, 2, 1.4f), skin);
      Oval(part, Milli(s * 2.7f, 51.2f, 6.9f), 1.4f, 1.5f, linen);
      Oval(part, Milli(s * 2.5f, 51.1f, 7), 0.85f, 1.1f, pupil);
      Carve(part, {Milli(s * 0.9f, 52.9f, 6.7f, 0.7f, 0.6f), Milli(s * 4.6f, 54.1f, 6.2f, 0.5f, 0.5f)}, brows,
            4);
    }
    Carve(part, {Milli(-1.7f, 45.6f, 6.6f, 0.3f, 0.5f), Milli(1.7f, 45.8f, 6.6f, 0.3f, 0.5f)},
          Darker(skin, 0.6f), 4);
    f.wood.Follow(f.head);
  };
}

Piece Cap(Color wool, Color edge) {
  return [=](Fighter& f) {
    Carve(f.wood,
          {Milli(0, 55, -0.3f, 7.4f, 7.4f), Milli(0, 58.4f, -0.6f, 7, 7), Milli(0, 61.4f, -1, 4, 4.2f)}, wool,
          10);
    Carve(f.wood, {Milli(0, 53.4f, -0.3f, 7.7f, 7.7f), Milli(0, 56, -0.4f, 7.8f, 7.8f)}, edge, 10);
    Knob(f.wood, Milli(0, 63, -1), Milli(1.7f, 1.7f, 1.7f), linen);
    f.wood.Follow(f.head);
  };
}

}  // namespace Wardrobe
