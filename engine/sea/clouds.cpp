/*
 * Paints two pictures of clouds for the sky: a band of single clouds and a ceiling that repeats at
 * its edges. Both pile up round shapes, each with smaller ones on it, in a canvas of Dabs that
 * holds weighted sums, and divide by the weight only when the pixels are written. Red and green
 * tell which way the surface faces, with the middle value for no tilt; blue holds nearness in the
 * one and depth in the other. Only the band uses alpha, for how solid a cloud is.
 */
#include <algorithm>
#include <cmath>

#include "engine/base/math.h"
#include "engine/sea/painting.h"

namespace {

constexpr int Width = 4096, Height = 512;
constexpr float PixelsAcross = Width / Pi;

// Height grows with the square of the row, so low clouds get more rows: the middle row, 256, lies
// at about a quarter of CloudsReach.
float HeightOf(int row) {
  float share = (static_cast<float>(row) + 0.5f) / Height;
  return share * share * CloudsReach;
}
// The inverse of HeightOf, held within the picture; a height below 0 gives row 0.
int RowAt(float height) {
  return std::clamp(static_cast<int>(std::sqrt(std::max(height, 0.0f) / CloudsReach) * Height), 0,
                    Height - 1);
}

// Clouds stand in rows: small ones far away, a few large ones near.
struct Row {
  int count;
  float lowest, highest;  // where their flat bases are
  float narrow, wide;
  float tall;  // as a share of the width, at most
  float nearness;
};
// The far ones have to come first, since each cloud is laid over those before it.
constexpr Row Rows[] = {
    {26, 0.012f, 0.030f, 0.10f, 0.26f, 0.24f, 0.1f},
    {11, 0.040f, 0.085f, 0.22f, 0.46f, 0.55f, 0.5f},
    {5, 0.220f, 0.360f, 0.30f, 0.50f, 0.6f, 1.0f},
};

// One cloud, made of round puffs, each with smaller ones on it. It is painted on a canvas of its own and then
// laid over the clouds behind it.
class Cloud {
 public:
  // The canvas is wider and taller than the cloud to hold puffs that stick out. Its left may be
  // negative, and LayOver wraps it. The members are set in the order of their declaration: rows
  // needs bottom, and canvas needs both columns and rows.
  Cloud(Vec2 base, float width, float height, Dice& dice)
      : base(base),
        width(width),
        height(height),
        left(static_cast<int>((base.x - width * 0.65f) * PixelsAcross)),
        bottom(RowAt(base.y - height * 0.05f)),
        columns(static_cast<int>(width * 1.3f * PixelsAcross) + 1),
        rows(RowAt(base.y + height * 1.4f) - bottom + 1),
        canvas(static_cast<size_t>(columns * rows)) {
    constexpr int Heaps = 9;
    float peak = dice.Between(-0.4f, 0.4f);
    for (int i = 0; i < Heaps; ++i) {
      float at = (static_cast<float>(i) + dice.Between(0.1f, 0.9f)) / Heaps * 2 - 1;
      // Heaps are largest near the peak, up to 0.52 of the height, and shrink toward 0.12 away
      // from it.
      float radius =
          height * (0.12f + 0.4f * std::exp(-(at - peak) * (at - peak) * 2.4f) * dice.Between(0.5f, 1));
      AddPuff({base.x + at * width * 0.42f, base.y + radius * 0.8f}, radius, 0, 2, dice);
    }
  }

  void LayOver(Painting& sky, float nearness) const {
    for (int row = 0; row < rows; ++row)
      for (int column = 0; column < columns; ++column) {
        const Dab& dab = canvas[static_cast<size_t>(row * columns + column)];
        if (dab.solid <= 0) continue;
        Vec2 place = PlaceOf(column, row) - base;
        // The base is flat, and soft.
        float solid = std::min(dab.solid, 1.0f) * Clamp01(0.1f + place.y / (height * 0.3f));
        // The whole cloud is round as well: large light first, then the puffs.
        Vec2 round{place.x / width * 1.3f, place.y / height * 1.5f - 0.55f};
        // Toward the base creases between them would be straight cuts.
        float heaped = 0.7f * SmoothStep(0.15f, 0.8f, place.y / height);
        Vec2 looks = dab.looks / dab.weight * heaped + round * 0.6f;
        // Colour covers fully from a solid of 0.2 on, while alpha keeps the softness: 0.3 gives
        // full colour and an alpha of 76.
        float covers = Clamp01(solid * 5);
        // Adding Width keeps the remainder from going negative: column -100 becomes 3996.
        auto* pixel =
            &sky.pixels[static_cast<size_t>((bottom + row) * Width + (left + column + Width) % Width) * 4];
        auto lay = [&](int channel, float value) {
          pixel[channel] = static_cast<uint8_t>(
              Lerp(static_cast<float>(pixel[channel]), Clamp01(value) * 255, covers) + 0.5f);
        };
        lay(0, looks.x * 0.5f + 0.5f);
        lay(1, looks.y * 0.5f + 0.5f);
        lay(2, nearness);
        // The larger one stays, so a thin rim makes no hole in the cloud behind it.
        pixel[3] = std::max(pixel[3], static_cast<uint8_t>(solid * 255));
      }
  }

 private:
  struct Dab {
    float solid = 0, weight = 1e-9f;
    Vec2 looks;
  };

  Vec2 PlaceOf(int column, int row) const {
    return {static_cast<float>(left + column) / PixelsAcross, HeightOf(bottom + row)};
  }

  // Each heap comes to 55 puffs: the first, 9 on it and 5 on each of these.
  void AddPuff(Vec2 center, float radius, float front, int finer, Dice& dice) {
    Paint(center, radius, front);
    if (finer == 0) return;
    int count = finer == 2 ? 9 : 5;
    for (int i = 0; i < count; ++i) {
      // Mostly the upper half circle, and a little below it on both sides.
      float turn = dice.Between(-0.15f, 1.15f) * Pi, out = radius * dice.Between(0.55f, 0.95f);
      Vec2 off{std::cos(turn) * out, std::sin(turn) * out};
      // The smaller puff sits on the bulge of the larger: with radius 1 and 0.6 out, it comes
      // forward by 0.8 * 0.7 = 0.56.
      AddPuff(center + off, radius * dice.Between(0.28f, 0.5f),
              front + std::sqrt(std::max(radius * radius - out * out, 0.0f)) * 0.7f, finer - 1, dice);
    }
  }

  void Paint(Vec2 center, float radius, float front) {
    int first = std::max(static_cast<int>((center.x - radius) * PixelsAcross) - left, 0),
        last = std::min(static_cast<int>((center.x + radius) * PixelsAcross) - left, columns - 1);
    int low = std::max(RowAt(center.y - radius) - bottom, 0),
        high = std::min(RowAt(center.y + radius) - bottom, rows - 1);
    for (int row = low; row <= high; ++row)
      for (int column = first; column <= last; ++column) {
        Vec2 off = (PlaceOf(column, row) - center) / radius;
        float inside = 1 - off.LengthSquared();
        if (inside <= 0) continue;
        Dab& dab = canvas[static_cast<size_t>(row * columns + column)];
        // The foremost puff counts most; a soft choice rounds the creases between puffs.
        float depth = (front + radius * std::sqrt(inside)) / height;
        // At the same inside, a puff that is 0.1 of the cloud's height further forward weighs
        // about 55 times as much.
        float weight = std::exp(depth * 40) * inside;
        dab.solid += inside * 1.5f;
        dab.weight += weight;
        dab.looks += off * weight;
      }
  }

  Vec2 base;
  float width, height;
  int left, bottom, columns, rows;
  std::vector<Dab> canvas;
};

// The underside of a closed sky, which repeats: round bellies, each with smaller ones on it and around its
// rim.
class Ceiling {
 public:
  static constexpr int Size = 512;

  void AddBelly(Vec2 middle, float radius, float hangs, float bulge, int finer, Dice& dice) {
    Paint(middle, radius, hangs, bulge);
    if (finer == 0) return;
    int count = finer == 2 ? 9 : 4;
    for (int i = 0; i < count; ++i) {
      // Here out is a share of the radius and may pass 1, hence the max under the root below.
      float turn = dice.Between(0, 2 * Pi), out = dice.Between(0.45f, 1.02f);
      Vec2 off{std::cos(turn) * out * radius, std::sin(turn) * out * radius};
      AddBelly(middle + off, radius * dice.Between(0.25f, 0.5f),
               hangs + bulge * 0.85f * std::sqrt(std::max(1 - out * out, 0.0f)), bulge * 0.4f, finer - 1,
               dice);
    }
  }

  Painting Painted() const {
    Painting ceiling{Size, Size, std::vector<uint8_t>(Size * Size * 4)};
    auto* pixel = ceiling.pixels.data();
    for (const Dab& dab : canvas)
      for (float value : {dab.looks.x / dab.weight * 0.5f + 0.5f, dab.looks.y / dab.weight * 0.5f + 0.5f,
                          dab.depth / dab.weight, 0.0f})
        *pixel++ = static_cast<uint8_t>(Clamp01(value) * 255);
    return ceiling;
  }

 private:
  struct Dab {
    // The tiny weight lets Painted divide where no belly reaches: it gives 0, a level surface.
    float depth = 0, weight = 1e-9f;
    Vec2 looks;
  };

  void Paint(Vec2 middle, float radius, float hangs, float bulge) {
    int reach = static_cast<int>(radius);
    for (int y = -reach; y <= reach; ++y)
      for (int x = -reach; x <= reach; ++x) {
        Vec2 off = Vec2{static_cast<float>(x), static_cast<float>(y)} / radius;
        float inside = 1 - off.LengthSquared();
        if (inside <= 0) continue;
        // What leaves one edge comes in at the opposite one, so the picture repeats: -5 becomes
        // 507.
        int column = (static_cast<int>(middle.x) + x + 2 * Size) % Size,
            row = (static_cast<int>(middle.y) + y + 2 * Size) % Size;
        Dab& dab = canvas[static_cast<size_t>(row * Size + column)];
        // The one that hangs lowest is seen.
        float depth = hangs + std::sqrt(inside) * bulge, weight = std::exp(depth * 16) * inside;
        dab.weight += weight;
        dab.depth += depth * weight;
        dab.looks += off * weight;
      }
  }

  std::vector<Dab> canvas = std::vector<Dab>(Size * Size);
};

}  // namespace

Painting PaintCeiling() {
  constexpr int Bellies = 210;
  Ceiling ceiling;
  Dice dice(3);
  for (int i = 0; i < Bellies; ++i) {
    // The cube makes large bellies rare: a size of 0.5 gives a radius of 23 pixels, 1 gives 77.
    float size = dice.Between(0, 1), radius = Ceiling::Size * (0.03f + 0.12f * size * size * size);
    Vec2 middle{dice.Between(0, Ceiling::Size), dice.Between(0, Ceiling::Size)};
    ceiling.AddBelly(middle, radius, dice.Between(0, 0.45f), 0.25f + 0.35f * size, 2, dice);
  }
  return ceiling.Painted();
}

Painting PaintClouds() {
  Painting sky{Width, Height, std::vector<uint8_t>(static_cast<size_t>(Width * Height) * 4)};
  Dice dice(7);
  for (const Row& row : Rows)
    for (int i = 0; i < row.count; ++i) {
      float width = dice.Between(row.narrow, row.wide);
      // Each cloud has its own share of the width and its middle within the first nine tenths of
      // that, which spreads a row evenly.
      Vec2 base{(static_cast<float>(i) + dice.Between(0, 0.9f)) / static_cast<float>(row.count) * Pi,
                dice.Between(row.lowest, row.highest)};
      Cloud(base, width, width * row.tall * dice.Between(0.55f, 1), dice).LayOver(sky, row.nearness);
    }
  return sky;
}
