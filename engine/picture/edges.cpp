/*
 * Smooths only those parts of a picture that were marked as possibly holding solid things. Begin
 * clears the grid for a new picture, MayLieIn marks the cells under a rectangle, and Smooth turns
 * the marked cells into quads and draws them with the edge shader. Begin must come first, since it
 * sets the size that the others reckon with.
 */
#include "engine/picture/edges.h"

#include <algorithm>

void Edges::Begin(int width, int height) {
  size = {static_cast<float>(width), static_cast<float>(height)};
  // Rounded up, so that a cut-off cell at the rim counts too: 1000 pixels make 63 columns.
  columns = (width + CellSize - 1) / CellSize;
  rows = (height + CellSize - 1) / CellSize;
  cells.assign(static_cast<size_t>(columns * rows), false);
}

void Edges::MayLieIn(const Rect& pixels) {
  if (pixels.size.x <= 0 || pixels.size.y <= 0) return;
  // Rectangles that reach beyond the picture are held to its outermost cells, so nothing is
  // written outside the grid.
  auto cell = [](float pixel, int count) { return std::clamp(Truncate(pixel) / CellSize, 0, count - 1); };
  int left = cell(pixels.min.x, columns), right = cell(pixels.Max().x, columns);
  for (int row = cell(pixels.min.y, rows); row <= cell(pixels.Max().y, rows); ++row)
    std::fill_n(cells.begin() + row * columns + left, right - left + 1, true);
}

bool Edges::AreEverywhere() const {
  return std::ranges::all_of(cells, [](uint8_t mayHaveSome) { return mayHaveSome != 0; });
}

void Edges::AddRun(int row, int first, int end) {
  auto start = static_cast<uint32_t>(corners.size());
  for (int y : {row, row + 1})
    for (int x : {first, end})
      corners.push_back({static_cast<float>(x * CellSize) / size.x * 2 - 1,
                         static_cast<float>(y * CellSize) / size.y * 2 - 1});
  order.insert(order.end(), {start, start + 1, start + 2, start + 1, start + 3, start + 2});
}

void Edges::Smooth(const CardTexture& picture) {
  corners.clear();
  order.clear();
  for (int row = 0; row < rows; ++row) {
    auto start = cells.begin() + row * columns, end = start + columns;
    // Neighbours in a row share one quad: cells 0 1 1 0 1 give the runs 1 to 3 and 4 to 5, ends
    // not included.
    for (auto run = std::find(start, end, true); run != end;) {
      auto behind = std::find(run, end, false);
      AddRun(row, static_cast<int>(run - start), static_cast<int>(behind - start));
      run = std::find(behind, end, true);
    }
  }
  if (order.empty()) return;
  if (!card) card = VertexArray({{VertexPart::Position, VertexPart::Float, 2, 0}}, sizeof(Vec2));
  card.SetVertices(corners, VertexArray::Use::Often);
  card.SetIndices(order, VertexArray::Use::Often);
  Graphics::Set({Graphics::Blend::None, false, false, true});
  const ShaderProgram& shader = ShaderProgram::Load("edges");
  shader.Use();
  shader.Set("picture", picture);
  card.Draw();
}
