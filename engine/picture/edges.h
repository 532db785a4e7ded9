#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/math.h"
#include "engine/picture/gl.h"

// Smooths the hard edges of a finished picture. Only solid things have any, so it keeps a coarse grid of
// where those have been drawn, and leaves sea and sky between them alone.
class Edges {
 public:
  // For a new picture of so many pixels.
  void Begin(int width, int height);
  void MayLieIn(const Rect& pixels);
  bool AreEverywhere() const;
  // Draws these parts of the picture, smoothed, on whatever is drawn on.
  void Smooth(const CardTexture& picture);

 private:
  static constexpr int CellSize = 16;

  void AddRun(int row, int first, int end);

  Vec2 size;
  int columns = 0, rows = 0;
  std::vector<uint8_t> cells;  // row by row
  std::vector<Vec2> corners;
  std::vector<uint32_t> order;
  VertexArray card;
};
