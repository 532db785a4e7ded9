#pragma once

#include <initializer_list>

#include "tools/shipwright/chance.h"
#include "tools/shipwright/draft.h"

// Stone where the captain lands. It wears the material `landing`, and so the colours of each sea, with moss
// or snow on top. In thousandths: a person is 60 high.

namespace Stonework {

// What that material makes of a corner: blue is rock, the less the darker; red keeps moss away, and green is
// how bright masons have left it.
constexpr Color rough{0.1f, 0, 1}, worn{0.6f, 0.25f, 1}, hewn{0.4f, 0.9f, 1}, hollow{0.45f, 0, 0.45f};

Part& Add(Draft& model);
// Softly dark in corners and folds, whatever it is made of. To be called when all stands.
void Finish(Part& part);

// Hewn long ago: its upper edges are broken. `foot` is the middle of its lower side.
void Block(Part& part, Chance& chance, Vec3 foot, Vec3 size, Color color, const Quat& turn = {});
// Drums on each other, with a foot and, if it still has one, a head.
void Column(Part& part, Chance& chance, Vec3 foot, float radius, float height, bool hasHead);
// What has fallen down lies around in a ring.
void Rubble(Part& part, Chance& chance, float from, float to, int count);

// Strands that hang from places on its walls, in the leaves of each sea.
struct Strand {
  Vec3 top;
  float yaw;  // where the wall looks
  float length;
};
void Overgrow(Draft& model, Chance& chance, std::initializer_list<Strand> strands);

}  // namespace Stonework
