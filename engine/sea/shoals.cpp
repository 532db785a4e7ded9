/*
 * Keeps a picture of the ground's height around the eye, wrapped at its edges so that one texture
 * serves an endless sea. Shoals::AreNear does the work: it wipes grounds that have gone, moved or
 * fallen behind, draws new ones into the pixels in memory, and sends the changed rows to the
 * texture. Each sending also renews a coarse grid of flags, from which AreIn answers without
 * reading pixels. AreIn and Picture therefore show the state that the last AreNear left.
 */
#include "engine/sea/shoals.h"

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/physics/ground.h"
#include "engine/picture/gl.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

namespace {

// Masking with Size - 1 wraps pixel coordinates, negative ones too: -1 becomes 1023. This works
// for powers of 2 only.
constexpr int Size = 1024;  // pixels, a power of 2
constexpr float Pixel = Shoals::Period / Size;

class Chart {
 public:
  Chart()
      : pixels(Size * Size),
        picture(Size, Size, PixelFormat::Height, pixels.data(), CardTexture::Edge::Repeat) {}
  bool Update(const Vec3& eye);
  bool HasGroundIn(const Rect& part) const;
  const CardTexture& Picture() const { return picture; }

 private:
  // Land is drawn when it comes near, and wiped off before its place is needed for what lies a period
  // further.
  static constexpr float Near = 42, Far = 48, AtOnce = 25;

  // In whole pixels of an endless picture.
  struct Area {
    // Both ends belong to the area. They are not wrapped, so they may be negative or beyond Size.
    int left, right, bottom, top;

    // Areas that do not meet give a left beyond right or a bottom beyond top, and loops over them
    // do nothing.
    Area In(const Area& o) const {
      return {std::max(left, o.left), std::min(right, o.right), std::max(bottom, o.bottom),
              std::min(top, o.top)};
    }
  };
  // Pose and area stay as they were at the drawing, so that the right pixels are wiped after the
  // ground has moved or gone.
  struct Piece {
    Ref<Ground> ground;
    Pose pose;
    Area area;
  };

  static float WayTo(const Vec3& eye, const Vec3& place) {
    return Vec2{place.x - eye.x, place.z - eye.z}.Length();
  }
  static Pose PoseOf(const Ground& ground) { return {ground.Owner().Position(), ground.Owner().Rotation()}; }
  static Area AreaOf(const Ground& ground);
  float& PixelAt(int column, int row) {
    return pixels[static_cast<size_t>((row & (Size - 1)) * Size + (column & (Size - 1)))];
  }
  bool IsDrawn(const Ground& ground) const {
    return std::ranges::any_of(pieces, [&](const Piece& piece) { return piece.ground.Get() == &ground; });
  }
  void Add(Ground& ground);
  void Draw(const Ground& ground, const Area& area);
  void Wipe(const Area& area);
  void Send(const Area& area);
  void Survey(int firstRow, int rows);

  // Has to stand before `picture`, whose constructor takes these pixels: members are initialised
  // in the order of their declaration.
  std::vector<float> pixels;
  // Whether there is anything in a square of the picture.
  static constexpr int Squares = 128, Side = Size / Squares;
  std::vector<uint8_t> hasGround = std::vector<uint8_t>(Squares * Squares);
  CardTexture picture;
  std::vector<Piece> pieces;
};

// Between Near and Far a drawn ground stays but a new one is not begun, so an eye that moves to
// and fro causes no redrawing.
bool Chart::Update(const Vec3& eye) {
  auto isThere = [&](const Piece& piece) {
    return piece.ground && piece.ground->IsRunning() && piece.pose == PoseOf(*piece.ground) &&
           WayTo(eye, piece.pose.position) < Far;
  };
  auto gone = std::stable_partition(pieces.begin(), pieces.end(), isThere);
  std::vector<Piece> left(gone, pieces.end());
  // Comes before the wiping, since Wipe draws again whatever is still in `pieces` and follows
  // those grounds without a test for null.
  pieces.erase(gone, pieces.end());
  for (const Piece& piece : left) Wipe(piece.area);

  // What is far off may wait its turn.
  bool mayDraw = true;
  for (Ground& ground : World::All<Ground>()) {
    float away = WayTo(eye, ground.Owner().Position());
    // After any drawing, grounds beyond AtOnce wait for a later call. New ones at 10, 30 and 35,
    // met in this order, take three calls.
    if (away > Near || (away > AtOnce && !mayDraw) || !ground.IsRunning() || IsDrawn(ground)) continue;
    Add(ground);
    mayDraw = false;
  }
  return !pieces.empty();
}

// A turned square needs a larger one.
Chart::Area Chart::AreaOf(const Ground& ground) {
  Vec3 place = ground.Owner().Position(), scale = ground.Owner().Scale(), side = ground.Owner().RightAxis();
  // Turned by 45 degrees, the sum is about 1.41: half the diagonal of a square whose half side is
  // 1.
  float reach = ground.Reach() * std::max(scale.x, scale.z) * (std::fabs(side.x) + std::fabs(side.z));
  auto pixelOf = [](float along) { return static_cast<int>(std::floor(along / Pixel)); };
  return {pixelOf(place.x - reach), pixelOf(place.x + reach), pixelOf(place.z - reach),
          pixelOf(place.z + reach)};
}

void Chart::Add(Ground& ground) {
  pieces.push_back({&ground, PoseOf(ground), AreaOf(ground)});
  Draw(ground, pieces.back().area);
  Send(pieces.back().area);
}

// Over what is there already, where that lies deeper.
void Chart::Draw(const Ground& ground, const Area& area) {
  auto inLand = [&](int column, int row) {
    return ground.Owner().ToLocal(
        {(static_cast<float>(column) + 0.5f) * Pixel, 0, (static_cast<float>(row) + 0.5f) * Pixel});
  };
  // The way into the ground's space is linear, so three points give the steps for all pixels.
  Vec3 first = inLand(area.left, area.bottom), right = inLand(area.left + 1, area.bottom) - first,
       ahead = inLand(area.left, area.bottom + 1) - first;
  float scale = ground.Owner().Scale().y;
  for (int row = area.bottom; row <= area.top; ++row)
    for (int column = area.left; column <= area.right; ++column) {
      Vec3 at = first + right * static_cast<float>(column - area.left) +
                ahead * static_cast<float>(row - area.bottom);
      // Before a cliff the shore would lie out at sea, where the last corner under water is.
      float height = ground.LocalHeightAt(at.x, at.z, Shoals::Highest / scale) * scale;
      // Ground at sea level gives 1 / 1.1, about 0.91. At `Deepest` or below it gives 0, the same
      // as no ground.
      float share = Clamp01((height - Shoals::Deepest) / (Shoals::Highest - Shoals::Deepest));
      float& pixel = PixelAt(column, row);
      pixel = std::max(pixel, share);
    }
}

void Chart::Wipe(const Area& area) {
  // Draw can only raise a pixel, so it must fall to 0 before the pieces that share this area are
  // drawn again.
  for (int row = area.bottom; row <= area.top; ++row)
    for (int column = area.left; column <= area.right; ++column) PixelAt(column, row) = 0;
  for (const Piece& other : pieces) Draw(*other.ground, area.In(other.area));
  Send(area);
}

// Whole rows, which lie side by side in memory.
void Chart::Send(const Area& area) {
  int first = area.bottom & (Size - 1), count = std::min(area.top - area.bottom + 1, Size);
  // An area from row 1000 to 1049 is sent in two parts: 24 rows up to the picture's end, then 26
  // from row 0.
  int before = std::min(count, Size - first);
  picture.Update(0, first, Size, before, &PixelAt(0, first));
  if (count > before) picture.Update(0, 0, Size, count - before, pixels.data());
  Survey(first, count);
}

void Chart::Survey(int firstRow, int rows) {
  // Squares are searched whole, even if only some of their rows were sent. Rows 1000 to 1049 touch
  // squares 125 to 131, of which the last four wrap to 0 to 3.
  for (int row = firstRow / Side; row <= (firstRow + rows - 1) / Side; ++row)
    for (int column = 0; column < Squares; ++column) {
      float highest = 0;
      for (int y = row * Side; y < (row + 1) * Side; ++y)
        highest = std::max(highest,
                           *std::max_element(&PixelAt(column * Side, y), &PixelAt(column * Side, y) + Side));
      hasGround[static_cast<size_t>(row % Squares * Squares + column)] = highest > 0;
    }
}

bool Chart::HasGroundIn(const Rect& part) const {
  auto squareOf = [](float along) { return static_cast<int>(std::floor(along / (Pixel * Side))); };
  // A square is 8 pixels or 1 unit wide, and the rectangle's y runs along the world's z.
  for (int row = squareOf(part.min.y); row <= squareOf(part.Max().y); ++row)
    for (int column = squareOf(part.min.x); column <= squareOf(part.Max().x); ++column)
      if (hasGround[static_cast<size_t>((row & (Squares - 1)) * Squares + (column & (Squares - 1)))])
        return true;
  return false;
}

Chart& TheChart() {
  // Made at the first call and never destroyed, so its texture is not torn down among the statics
  // at exit.
  static auto& chart = *new Chart;
  return chart;
}

}  // namespace

bool Shoals::AreNear(const Vec3& eye) { return TheChart().Update(eye); }
bool Shoals::AreIn(const Rect& part) { return TheChart().HasGroundIn(part); }
const CardTexture& Shoals::Picture() { return TheChart().Picture(); }
