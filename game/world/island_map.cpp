/*
 * Paints a chart of an island from its relief and offers it as a sprite. SheetOf first finds the
 * square of land to be drawn; Cartographer then lays a wash over every pixel, trees upon it, and
 * paths last. Colours stay floats while the layers are mixed and become bytes at the end. The
 * finished map is held by name for later use.
 */
#include "game/world/island_map.h"

#include <algorithm>

#include "game/world/land.h"
#include "game/world/once_per_island.h"
#include "game/world/relief.h"

namespace {

class Cartographer {
 public:
  static constexpr int Size = 512;  // pixels

  // The relief is held by reference and must outlive the drawing.
  Cartographer(const Relief& relief, const Rect& sheet) : relief(relief), sheet(sheet), pixels(Size * Size) {}

  std::vector<uint8_t> Draw() {
    for (int y = 0; y < Size; ++y)
      for (int x = 0; x < Size; ++x) At(x, y) = WashAt(x, y);
    // From the north, so that the nearer ones stand in front.
    for (int row = Size / Spacing; row >= 0; --row)
      for (int column = 0; column < Size / Spacing; ++column) DrawTree(column, row);
    // Drawn after the trees, so that woods do not hide a path.
    for (int y = 0; y < Size; ++y)
      for (int x = 0; x < Size; ++x) DrawPath(x, y);
    std::vector<uint8_t> bytes;
    for (const Vec3& pixel : pixels) {
      // Clamped first, since stains and light can push a part above 1, and a float beyond the
      // range of a byte has no defined conversion.
      for (float part : {pixel.x, pixel.y, pixel.z})
        bytes.push_back(static_cast<uint8_t>(255 * Clamp01(part)));
      bytes.push_back(255);
    }
    return bytes;
  }

 private:
  static constexpr Vec3 Paper{0.93f, 0.85f, 0.66f}, Ink{0.30f, 0.19f, 0.11f}, Shallows{0.50f, 0.69f, 0.67f},
      Ground{0.80f, 0.75f, 0.49f}, Sand{0.95f, 0.89f, 0.71f}, Trail{0.62f, 0.25f, 0.14f},
      Rock{0.79f, 0.53f, 0.39f}, Leaf{0.56f, 0.64f, 0.35f};
  static constexpr int Spacing = 7;  // of trees

  Vec3& At(int x, int y) { return pixels[static_cast<size_t>(y * Size + x)]; }
  Vec2 PlaceOf(float x, float y) const {
    // The middle of the pixel, with row 0 in the south. The sheet is square, so its width gives
    // the scale for both axes: a side of 51.2 makes a pixel 0.1 wide.
    return sheet.min + Vec2{x + 0.5f, y + 0.5f} * (sheet.size.x / Size);
  }
  void Put(int x, int y, const Vec3& colour, float strength) {
    // Trees at the border reach over the sheet, and what falls outside is dropped. At itself
    // checks nothing.
    if (x >= 0 && y >= 0 && x < Size && y < Size) At(x, y) = Lerp(At(x, y), colour, strength);
  }

  // Water is darkest along the coast, land where it turns away from the light. Both are bordered by ink.
  Vec3 WashAt(int x, int y) const {
    Vec2 place = PlaceOf(static_cast<float>(x), static_cast<float>(y));
    float pixel = sheet.size.x / Size, height = relief.HeightAt(place);
    float stains =
        Land::Rolling(place * 0.21f) + 0.5f * Land::Rolling(place * 0.9f) + 0.4f * Land::Rolling(place * 6);
    Vec3 paper = Paper * (1 + 0.035f * stains);
    // The change in height to the next pixel on the right and to the next one above gives both the
    // steepness and the side that is lit.
    float across = relief.HeightAt(place + Vec2{pixel, 0}) - height,
          along = relief.HeightAt(place + Vec2{0, pixel}) - height;
    float steep = Vec2{across, along}.Length() / pixel;
    // Roughly the distance to the coast in pixels: a height of 0.02 that changes by 0.02 a pixel
    // gives 1. The lower limit avoids dividing by zero on flat ground.
    float coast = std::fabs(height) / std::max(steep * pixel, 0.004f);
    if (height < 0) {
      Vec3 water = Lerp(paper, Shallows, 0.2f + 0.55f * std::exp(height * 3.5f) + 0.05f * stains);
      // Thin lines of equal depth, fainter the deeper they lie: about 0.26 of ink at 0.22, and
      // 0.12 at 1.
      for (float depth : {0.22f, 0.55f, 1.0f})
        water = Lerp(water, Ink,
                     0.3f * (1 - depth * 0.6f) *
                         Clamp01(1 - std::fabs(height + depth) / std::max(steep * pixel, 0.01f)));
      return Lerp(water, Ink, 0.85f * Clamp01(1.3f - coast));
    }
    Vec3 land = Lerp(Lerp(paper, Sand, 0.7f), Lerp(paper, Ground, 0.8f), SmoothStep(0.1f, 0.22f, height));
    // Height helps to make rock: at a height of 2, a steepness of 0.4 already reaches the lower
    // bound of 0.9.
    land = Lerp(land, Rock, 0.75f * SmoothStep(0.9f, 1.7f, steep + 0.25f * height));
    // Positive where the ground rises to the right or falls away upwards, so the light comes from
    // the upper left.
    float shade = Clamp((across - along) / pixel, -1.6f, 1.6f);
    land = shade > 0 ? Lerp(land, Vec3{1, 0.96f, 0.84f}, 0.22f * shade) : Lerp(land, Ink, -0.3f * shade);
    return Lerp(land, Ink, 0.9f * Clamp01(1.3f - coast));
  }

  void DrawTree(int column, int row) {
    // Odd rows are shifted by 3 pixels and each tree by some chance, which hides the grid. The 999
    // added to an index draws another chance for the same tree.
    int x = column * Spacing + static_cast<int>(4 * Land::ChanceAt(column, row)) + row % 2 * Spacing / 2,
        y = row * Spacing + static_cast<int>(4 * Land::ChanceAt(column, row + 999));
    Vec2 place = PlaceOf(static_cast<float>(x), static_cast<float>(y));
    // The limit differs from tree to tree, 0.5 for a chance of 0.5, so woods thin out at their
    // edge instead of ending in a line.
    if (relief.WoodsAt(place) < 0.35f + 0.3f * Land::ChanceAt(column + 999, row)) return;
    constexpr float radius = 3.6f;
    for (int up = -1; up <= 4; ++up)
      for (int right = -4; right <= 4; ++right) {
        float away = Vec2{static_cast<float>(right), static_cast<float>(up) * 1.1f}.Length();
        if (away > radius + 1) continue;
        // The outline is strongest at the radius and gone one pixel to either side; below the
        // middle it is drawn weaker.
        float edge = Clamp01(1 - std::fabs(away - radius)) * (up >= 0 ? 1.0f : 0.4f);
        // Lit from the upper left like the hills: two up and two left adds about 0.11, two down
        // the other way would take it off.
        float light = 0.1f * static_cast<float>(up - right) / radius;
        if (away < radius) Put(x + right, y + up, Leaf * (0.95f + light), 0.85f);
        Put(x + right, y + up, Ink, 0.55f * edge);
      }
  }

  void DrawPath(int x, int y) {
    float way = relief.WayAt(PlaceOf(static_cast<float>(x), static_cast<float>(y)));
    if (way == 0) return;
    // The sand begins at a lower value than the trail and so borders it: at 0.45 there is sand
    // alone, and from 0.68 the trail is at full strength.
    At(x, y) = Lerp(At(x, y), Sand, SmoothStep(0.2f, 0.4f, way));
    At(x, y) = Lerp(At(x, y), Trail, 0.85f * SmoothStep(0.52f, 0.68f, way));
  }

  const Relief& relief;
  Rect sheet;
  std::vector<Vec3> pixels;
};

// As large as its land, with some water around it.
Rect SheetOf(const Relief& relief) {
  constexpr float step = 0.5f, margin = 2;
  // Both start at the opposite corners, so the first point of land replaces them.
  Vec2 low{relief.Reach(), relief.Reach()}, high = -low;
  for (float x = -relief.Reach(); x < relief.Reach(); x += step)
    for (float y = -relief.Reach(); y < relief.Reach(); y += step) {
      if (relief.HeightAt({x, y}) <= 0) continue;
      low = {std::min(low.x, x), std::min(low.y, y)};
      high = {std::max(high.x, x), std::max(high.y, y)};
    }
  // The longer side decides, with the margin at both ends: land of 30 by 20 gets a sheet of 34 by
  // 34, centred on it.
  float side = std::max(high.x - low.x, high.y - low.y) + 2 * margin;
  return {(low + high - Vec2{side, side}) / 2, {side, side}};
}

}  // namespace

IslandMap::IslandMap(const std::string& island) {
  const Relief& relief = Relief::Of(island);
  sheet = SheetOf(relief);
  texture.path = "the map of " + island;
  texture.width = texture.height = Cartographer::Size;
  // Needs the sheet found above, which also stays in the map to tell what part of the island it
  // covers.
  texture.painted = Cartographer(relief, sheet).Draw();
  sprite.path = texture.path;
  // The sprite points to the texture inside this same object, so a map must stay where it was
  // made.
  sprite.texture = Asset<Texture>(&texture);
  sprite.area = {{0, 0}, {Cartographer::Size, Cartographer::Size}};
}

const IslandMap& IslandMap::Of(const std::string& island) {
  static OncePerIsland<IslandMap> all;
  // The drawing happens inside the callback, so its cost arises only when Take asks for a new map.
  return all.Take(island, [&] { return new IslandMap(island); });
}
