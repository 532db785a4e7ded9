#pragma once

#include <array>

#include "engine/base/math.h"
#include "engine/picture/mesh.h"
#include "engine/picture/renderer.h"

// A square of the jungle with all plants of one kind that stand there. The captain can walk as far as he
// likes among a few of them: what falls behind him comes up again before him, where nobody sees it yet, and
// grows there what belongs to that place.
class Tiler : public Renderer {
 public:
  // Half the side of the larger square around the eye in which it stays, and all of it.
  float LoopSize = 1, LoopSize2X = 2;
  // From the eye, where its plants begin to be seen, and where they are gone.
  float from = 0, until = 1;
  float side = 1;

  // It is drawn in plots, for much of it lies behind him or too far off: so many in each row.
  static constexpr int Across = 2;
  std::array<Bounds, Across * Across> plots;  // around what stands there: a part of `plants` for each

  Mesh plants;        // within the square, from its middle
  bool isOld = true;  // they belong to another place

  // Whether it had to move, however far that was.
  bool CallUpdate(Vec2 eye);
  Vec2 Place() const;
  // To its nearest and its farthest corner.
  float WayTo(Vec2 eye) const;

  Bounds WorldBounds() const override;

 private:
  void ListParts(DrawList& list) const override;
  void DrawTransparent(Brush& brush, int part) const override;
};
