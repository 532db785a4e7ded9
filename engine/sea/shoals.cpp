#include "engine/sea/shoals.h"

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/physics/ground.h"
#include "engine/picture/gl.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

namespace {

constexpr int Size = 512;  // pixels, a power of 2
constexpr float Pixel = Shoals::Period / Size;

class Chart {
 public:
  bool Update(const Vec3& eye);
  const CardTexture& Picture() const { return picture; }

 private:
  // Land is drawn when it comes near, and wiped off before its place is needed for what lies a period
  // further.
  static constexpr float Near = 42, Far = 48, AtOnce = 25;

  struct Piece {
    Ref<Ground> ground;
    Vec3 place;
    Quat turn;
    // In whole pixels of an endless picture.
    int left, right, bottom, top;

    bool Meets(const Piece& o) const {
      return left <= o.right && o.left <= right && bottom <= o.top && o.bottom <= top;
    }
  };

  static float WayTo(const Vec3& eye, const Vec3& place) {
    return Vec2{place.x - eye.x, place.z - eye.z}.Length();
  }
  static uint8_t& PixelOf(std::vector<uint8_t>& all, int column, int row) {
    return all[static_cast<size_t>((row & (Size - 1)) * Size + (column & (Size - 1)))];
  }
  bool IsDrawn(const Ground& ground) const {
    return std::ranges::any_of(pieces, [&](const Piece& piece) { return piece.ground.Get() == &ground; });
  }
  void Draw(Ground& ground);
  void Wipe(const Piece& piece);
  void Send(const Piece& piece);

  CardTexture picture;
  std::vector<uint8_t> pixels;
  std::vector<Piece> pieces;
};

bool Chart::Update(const Vec3& eye) {
  for (size_t i = 0; i < pieces.size();) {
    const Piece piece = pieces[i];
    bool isThere = piece.ground && piece.ground->IsRunning() && WayTo(eye, piece.place) < Far &&
                   piece.ground->Owner().Position() == piece.place &&
                   piece.ground->Owner().Rotation() == piece.turn;
    if (isThere) {
      ++i;
      continue;
    }
    Wipe(piece);
    // What lay over it is drawn again.
    std::erase_if(pieces, [&](const Piece& other) { return other.Meets(piece); });
    i = 0;
  }
  // What is far off may wait its turn.
  bool mayDraw = true;
  for (Ground& ground : World::All<Ground>()) {
    float away = WayTo(eye, ground.Owner().Position());
    if (away > Near || (away > AtOnce && !mayDraw) || !ground.IsRunning() || IsDrawn(ground)) continue;
    Draw(ground);
    mayDraw = false;
  }
  return !pieces.empty();
}

void Chart::Draw(Ground& ground) {
  if (pixels.empty()) {
    pixels.resize(Size * Size);
    picture = CardTexture(Size, Size, PixelFormat::Red, pixels.data(), CardTexture::Edge::Repeat);
  }
  const Object& owner = ground.Owner();
  Vec3 place = owner.Position(), scale = owner.Scale();
  // A turned square needs a larger one.
  Vec3 side = owner.Rotation() * Right;
  float reach = ground.Reach() * std::max(scale.x, scale.z) * (std::fabs(side.x) + std::fabs(side.z));
  auto pixelOf = [](float along) { return static_cast<int>(std::floor(along / Pixel)); };
  Piece piece{&ground,
              place,
              owner.Rotation(),
              pixelOf(place.x - reach),
              pixelOf(place.x + reach),
              pixelOf(place.z - reach),
              pixelOf(place.z + reach)};

  auto middleOf = [](int column, int row) {
    return Vec3{(static_cast<float>(column) + 0.5f) * Pixel, 0, (static_cast<float>(row) + 0.5f) * Pixel};
  };
  Vec3 first = owner.ToLocal(middleOf(piece.left, piece.bottom));
  Vec3 right = owner.ToLocal(middleOf(piece.left + 1, piece.bottom)) - first;
  Vec3 ahead = owner.ToLocal(middleOf(piece.left, piece.bottom + 1)) - first;
  for (int row = piece.bottom; row <= piece.top; ++row)
    for (int column = piece.left; column <= piece.right; ++column) {
      Vec3 at = first + right * static_cast<float>(column - piece.left) +
                ahead * static_cast<float>(row - piece.bottom);
      float height = ground.LocalHeightAt(at.x, at.z) * scale.y;
      float share = Clamp01((height - Shoals::Deepest) / (Shoals::Highest - Shoals::Deepest));
      uint8_t& pixel = PixelOf(pixels, column, row);
      pixel = std::max(pixel, static_cast<uint8_t>(share * 255));
    }
  pieces.push_back(piece);
  Send(piece);
}

void Chart::Wipe(const Piece& piece) {
  for (int row = piece.bottom; row <= piece.top; ++row)
    for (int column = piece.left; column <= piece.right; ++column) PixelOf(pixels, column, row) = 0;
  Send(piece);
}

// Whole rows, which lie side by side in memory.
void Chart::Send(const Piece& piece) {
  int first = piece.bottom & (Size - 1), count = std::min(piece.top - piece.bottom + 1, Size);
  int before = std::min(count, Size - first);
  picture.Update(0, first, Size, before, &PixelOf(pixels, 0, first));
  if (count > before) picture.Update(0, 0, Size, count - before, pixels.data());
}

}  // namespace

const CardTexture* Shoals::Around(const Vec3& eye) {
  static auto& chart = *new Chart;
  return chart.Update(eye) ? &chart.Picture() : nullptr;
}
