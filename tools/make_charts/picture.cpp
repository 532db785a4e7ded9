/*
 * Paints a sea's chart and packs it as a PNG in memory. CoastPicture finds for each pixel whether
 * it is land and which point of the coast is nearest, and LandAt makes one signed distance of
 * both. MountainPicture blurs the mountain cells and reads between them. PictureFile asks both for
 * each pixel and turns the answers into three bytes.
 */
#include <stb/stb_image_write.h>

#include "game/world/new_global_map.h"
#include "tools/make_charts/chart_files.h"
#include "tools/make_charts/coast.h"
#include "tools/make_charts/islands.h"
#include "tools/make_charts/sea_source.h"

namespace {

constexpr int Width = 2048, Height = 1024;
constexpr float PixelsPerUnit = 450;

struct Pixel {
  int x, y;

  // None beyond the picture.
  int Index() const { return x >= 0 && x < Width && y >= 0 && y < Height ? y * Width + x : -1; }
  Vec2 Middle() const { return {static_cast<float>(x), static_cast<float>(y)}; }
};

// The middle of the first pixel, the northernmost to the left, is at 0, 0.
Vec2 PixelsFrom(Vec2 cells) {
  // Rows of pixels count downwards and the map upwards, hence the minus for y. The map's origin
  // falls between pixels 1023 and 1024, at 1023.5.
  return {NewGlobalMap::GridToWrldX(cells.x) * PixelsPerUnit + (Width - 1) / 2.0f,
          (Height - 1) / 2.0f - NewGlobalMap::GridToWrldY(cells.y) * PixelsPerUnit};
}

Vec2 MapFrom(Pixel pixel) {
  return Vec2{pixel.Middle().x - (Width - 1) / 2.0f, (Height - 1) / 2.0f - pixel.Middle().y} / PixelsPerUnit;
}

class CoastPicture {
 public:
  // Each pixel starts with a point so far off that any piece of coast offered to it is nearer.
  explicit CoastPicture(const SeaSource& sea)
      : isLand(Width * Height), nearest(Width * Height, Vec2{-1e6f, -1e6f}) {
    for (const Outline& coast : DrawnCoasts(sea))
      for (int i = 0; i < coast.Count(); ++i)
        Draw(PixelsFrom(coast[i]), PixelsFrom(coast[(i + 1) % coast.Count()]));
    // Until here isLand only marks where a row crosses a coast. Going right, each mark now
    // switches between water and land: marks at 3 and 7 make 3 to 6 land. The islands have to wait
    // until this is done, for their pixels are land already and no crossings.
    for (int i = 0; i < Width * Height; ++i)
      if (i % Width) isLand[i] = isLand[i] != isLand[i - 1];
    DrawIslands(IslandsOf(sea));
    // What is nearest to a pixel is mostly nearest to one beside it, so it is handed on: down, up, and aside.
    for (int y = 0; y < Height; ++y) Spread(y, -1);
    // The way down only brings coasts from above or from the same row; this one brings those from
    // below.
    for (int y = Height - 1; y >= 0; --y) Spread(y, 1);
  }

  // In pixels, and below 0 on water.
  float LandAt(Pixel pixel) const {
    float distance = (nearest[pixel.Index()] - pixel.Middle()).Length();
    return isLand[pixel.Index()] ? distance : -distance;
  }

 private:
  void Offer(Pixel pixel, Vec2 coast) {
    if (pixel.Index() < 0) return;
    Vec2& known = nearest[pixel.Index()];
    // The true distance to the point itself is compared, not a sum of steps, so handing a point on
    // adds no error to it.
    if ((coast - pixel.Middle()).LengthSquared() < (known - pixel.Middle()).LengthSquared()) known = coast;
  }

  // A short piece of coast. Each row that it crosses changes there between water and land.
  void Draw(Vec2 from, Vec2 to) {
    // Taking low from the sum of both ends leaves the larger x and the larger y.
    Vec2 low{std::min(from.x, to.x), std::min(from.y, to.y)}, high = from + to - low;
    // The lower end counts and the upper one does not, so a point shared by two pieces is not
    // crossed twice. A level piece has no rows here, which also keeps the division below from a
    // zero.
    for (int y = static_cast<int>(std::ceil(low.y)); static_cast<float>(y) < high.y; ++y) {
      float x = std::ceil(Lerp(from.x, to.x, (static_cast<float>(y) - from.y) / (to.y - from.y)));
      // A crossing to the left of the picture is moved into the first column, or the whole row
      // would be turned around. One to the right changes no pixel and is dropped.
      Pixel pixel{std::max(0, static_cast<int>(x)), y};
      if (pixel.Index() >= 0) isLand[pixel.Index()] = !isLand[pixel.Index()];
    }

    Vec2 way = to - from;
    // All pixels in the box around the piece, and a little beyond, get the point of it that is
    // nearest to them. Spread carries these on to the rest.
    for (int y = static_cast<int>(std::floor(low.y)); static_cast<float>(y) < high.y + 1; ++y)
      for (int x = static_cast<int>(std::floor(low.x)); static_cast<float>(x) < high.x + 1; ++x) {
        // This is 0 at from and 1 at to, and the clamp below keeps the point on the piece. The
        // lower bound guards a piece without length.
        float along = Dot(Pixel{x, y}.Middle() - from, way) / std::max(way.LengthSquared(), 1e-6f);
        Offer({x, y}, from + way * std::clamp(along, 0.0f, 1.0f));
      }
  }

  // Their shore lies between pixels of land and of water, the nearer to one the less high or deep that is.
  void DrawIslands(const std::vector<Land>& islands) {
    if (islands.empty()) return;
    List<float> heights;
    for (int i = 0; i < Width * Height; ++i)
      heights.push_back(HeightOf(islands, MapFrom({i % Width, i / Width})));
    for (int i = 0; i + Width < Width * Height; ++i) {
      Pixel pixel{i % Width, i / Width};
      if (heights[i] > 0) isLand[i] = true;
      // Right and below are enough, since the pixels to the left and above have already looked
      // this way.
      for (Pixel beside : {Pixel{pixel.x + 1, pixel.y}, Pixel{pixel.x, pixel.y + 1}}) {
        if (beside.Index() < 0 || (heights[i] > 0) == (heights[beside.Index()] > 0)) continue;
        // With heights 3 and -1 the shore lies 3 / 4 of the way to the other pixel. One height is
        // above 0 and the other is not, so the divisor is never 0.
        Vec2 shore =
            Lerp(pixel.Middle(), beside.Middle(), heights[i] / (heights[i] - heights[beside.Index()]));
        Offer(pixel, shore);
        Offer(beside, shore);
      }
    }
  }

  void Spread(int y, int rowBefore) {
    auto take = [&](int x, Pixel beside) {
      if (beside.Index() >= 0) Offer({x, y}, nearest[beside.Index()]);
    };
    // The row before comes first, so that what it hands over can then run along this row in both
    // directions.
    for (int x = 0; x < Width; ++x)
      for (int dx = -1; dx <= 1; ++dx) take(x, {x + dx, y + rowBefore});
    for (int x = 0; x < Width; ++x) take(x, {x - 1, y});
    for (int x = Width - 1; x >= 0; --x) take(x, {x + 1, y});
  }

  List<bool> isLand;
  List<Vec2> nearest;  // place on the coast
};

// How mountainous the land is, from 0 to 1, softened over a few cells.
class MountainPicture {
 public:
  explicit MountainPicture(const SeaSource& sea) {
    for (int row = 0; row < SeaGrid::Rows; ++row)
      for (int column = 0; column < SeaGrid::Columns; ++column) {
        float sum = 0;
        for (int x = -1; x <= 1; ++x)
          for (int y = -1; y <= 1; ++y)
            if (sea.At({column + x, row + y}) == Ground::Mountains)
              sum += (x ? 0.25f : 0.5f) * (y ? 0.25f : 0.5f);
        byCell.push_back(sum);
      }
  }

  float At(Pixel pixel) const {
    // The step in y is negative, because rows go up and pixels down; dividing by it sets them
    // right again.
    Vec2 zero = PixelsFrom({0.5f, 0.5f}), cell = PixelsFrom({1.5f, 1.5f}) - zero;
    // The upper bounds stay just below the last column and row, so the cell read beside and the
    // one read above still exist.
    float column = std::clamp((pixel.Middle().x - zero.x) / cell.x, 0.0f, SeaGrid::Columns - 1.001f),
          row = std::clamp((pixel.Middle().y - zero.y) / cell.y, 0.0f, SeaGrid::Rows - 1.001f);
    int first = static_cast<int>(row) * SeaGrid::Columns + static_cast<int>(column);
    auto along = [&](int from) { return Lerp(byCell[from], byCell[from + 1], column - std::floor(column)); };
    return Lerp(along(first), along(first + SeaGrid::Columns), row - std::floor(row));
  }

 private:
  List<float> byCell;
};

char ToByte(float value) { return static_cast<char>(std::lround(std::clamp(value, 0.0f, 255.0f))); }

}  // namespace

std::string PictureFile(const SeaSource& sea) {
  CoastPicture coast(sea);
  MountainPicture mountains(sea);
  std::string pixels;
  for (int y = 0; y < Height; ++y)
    for (int x = 0; x < Width; ++x) {
      float land = coast.LandAt({x, y});
      // Red ends at about 16 pixels from the coast and green at about 127, where ToByte clamps
      // them. Ten pixels inland red is 208 and green 138.
      for (float value : {128 + 8 * land, 128 + land, 255 * mountains.At({x, y})}) pixels += ToByte(value);
    }

  constexpr int channels = 3;
  std::string file;
  // It captures nothing, because stb takes a plain function pointer; the string comes back through
  // the first argument.
  auto append = [](void* file, void* data, int size) {
    static_cast<std::string*>(file)->append(static_cast<char*>(data), static_cast<size_t>(size));
  };
  if (!stbi_write_png_to_func(append, &file, Width, Height, channels, pixels.data(), Width * channels))
    throw IoError("the chart's picture cannot be packed");
  return file;
}
