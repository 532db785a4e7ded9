// How the fog is shown: what the captain knows all around it is no riddle any more.

#include <algorithm>
#include <cmath>
#include <vector>

#include "game/world/fog_mask.h"

namespace {

// Some of a mask's pixels. Beyond its edge there is nothing to know.
class Area {
 public:
  template <class Test>
  Area(int width, int height, const Test& has) : width(width), height(height) {
    for (int row = 0; row < height; ++row)
      for (int column = 0; column < width; ++column) pixels.push_back(has(column, row));
  }

  bool Has(int column, int row) const { return pixels[Index(column, row)]; }

  // By all that is so near to it.
  Area Grown(int reach) const {
    Area grown = *this;
    for (int row = 0; row < height; ++row)
      for (int column = 0; column < width; ++column) {
        if (!Has(column, row) || !IsRim(column, row)) continue;
        for (int y = std::max(row - reach, 0); y <= std::min(row + reach, height - 1); ++y) {
          const int aside = static_cast<int>(std::sqrt(reach * reach - (y - row) * (y - row)));
          const int from = std::max(column - aside, 0), to = std::min(column + aside, width - 1);
          std::fill_n(&grown.pixels[Index(from, y)], to - from + 1, true);
        }
      }
    return grown;
  }

  Area Others() const {
    return {width, height, [this](int column, int row) { return !Has(column, row); }};
  }

  // Takes in each patch of the others in which fewer pixels than that count.
  template <class Counts>
  void TakePatches(int most, const Counts& counts) {
    std::vector<uint8_t> isSeen = pixels;
    std::vector<int> patch;
    for (int first = 0; first < width * height; ++first) {
      if (isSeen[first]) continue;
      patch = {first};
      isSeen[first] = true;
      int counted = 0;
      for (size_t next = 0; next < patch.size(); ++next) {
        const int column = patch[next] % width, row = patch[next] / width;
        if (counted < most) counted += counts(column, row);
        for (auto [right, up] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
          if (!IsInside(column + right, row + up)) continue;
          const int beside = Index(column + right, row + up);
          if (isSeen[beside]) continue;
          isSeen[beside] = true;
          patch.push_back(beside);
        }
      }
      if (counted < most)
        for (int pixel : patch) pixels[pixel] = true;
    }
  }

  // How much of the square around it belongs to the area.
  float ShareAround(int column, int row, int reach) const {
    int all = 0, has = 0;
    for (int y = std::max(row - reach, 0); y <= std::min(row + reach, height - 1); ++y)
      for (int x = std::max(column - reach, 0); x <= std::min(column + reach, width - 1); ++x, ++all)
        has += Has(x, y);
    return static_cast<float>(has) / static_cast<float>(all);
  }

 private:
  int Index(int column, int row) const { return row * width + column; }
  bool IsInside(int column, int row) const {
    return column >= 0 && column < width && row >= 0 && row < height;
  }
  bool IsRim(int column, int row) const {
    for (auto [right, up] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
      if (IsInside(column + right, row + up) && !Has(column + right, row + up)) return true;
    return false;
  }

  int width, height;
  std::vector<uint8_t> pixels;
};

}  // namespace

FogMask FogMask::WithoutScraps(const std::function<bool(Vec2)>& isWater) const {
  constexpr int between = 5, few = 400, rim = 3;  // pixels
  const Area open(width, Height(), [this](int column, int row) { return LevelOf(column, row) >= 0.5f; });
  Area known = open.Grown(between).Others().Grown(between).Others();
  known.TakePatches(few, [&](int column, int row) {
    return isWater({static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f});
  });
  // What was open beside a scrap was its rim, and is none any more.
  const Area anew = Area(width, Height(), [&](int column, int row) {
                      return known.Has(column, row) && !open.Has(column, row);
                    }).Grown(2 * rim);
  FogMask shown = *this;
  for (int row = 0; row < Height(); ++row)
    for (int column = 0; column < width; ++column) {
      if (!known.Has(column, row) || !anew.Has(column, row)) continue;
      if (const float level = LevelOf(column, row); level < 1)
        shown.SetLevel(column, row, std::max(level, known.ShareAround(column, row, rim)));
    }
  return shown;
}
