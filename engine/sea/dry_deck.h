#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Sea;
struct View;

// Keeps the sea out of a hull that is open above, until it comes over the rail. The hull is the HullCollider
// above it.
class DryDeck : public Component {
 public:
  void OnFirstRun() override;
  const std::vector<Vec3>& Rail() const { return rail; }

 private:
  std::vector<Vec3> rail;  // on one side, from end to end
};

void DrawDryDecks(const View& view, const Sea& sea);
