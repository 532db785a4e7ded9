#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Sea;
struct View;

// Keeps the sea out of a hull that is open above, until it comes over the rail.
class DryDeck : public Component {
 public:
  List<Vec3> rail;  // on one side, from end to end, with each of its steps

  static void Fields(FieldList& f);
};

void DrawDryDecks(const View& view, const Sea& sea);
