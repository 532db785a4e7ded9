/*
 * Brings textures onto the graphics card in portions. An errand reads the pixels and makes the
 * smaller levels; CardPicture then makes the card's texture and fills it as far as each delivery
 * has room. Sent holds one CardPicture for each texture. CardTexture::Of waits for what is
 * missing, CardPictures::Ask only sets it going, and Find chooses between the two. Each use notes
 * the current count in `seen`, by which LetGo later picks what to drop.
 */
#include "engine/picture/card_pictures.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <unordered_map>

#include "engine/assets/errand.h"
#include "engine/assets/pixels.h"
#include "engine/assets/shelf.h"
#include "engine/base/log.h"
#include "engine/picture/ahead.h"
#include "engine/picture/gl.h"
#include "engine/picture/parcel.h"
#include "engine/picture/silhouette.h"

namespace {

// ---- on any thread

using Pixels = std::vector<uint8_t>;

// Four bytes a pixel, or one after KeepAlpha.
struct Level {
  int width = 0, height = 0;
  Pixels pixels;
};

// What is sent: the whole picture first, then ever smaller ones for the distance.
struct Levels {
  std::vector<Level> each;
  PixelFormat format = PixelFormat::Color;
  Silhouette silhouette;
};

// Must come before the halving, or the colour of clear pixels would bleed into the edges of the
// smaller levels. The 127 rounds to the nearest: 200 at an alpha of 128 becomes 100.
void MultiplyByAlpha(Pixels& pixels) {
  for (size_t i = 0; i < pixels.size(); i += 4)
    for (size_t channel = 0; channel < 3; ++channel)
      pixels[i + channel] = static_cast<uint8_t>((pixels[i + channel] * pixels[i + 3] + 127) / 255);
}

Level Halved(const Level& large) {
  Level small{std::max(large.width / 2, 1), std::max(large.height / 2, 1), {}};
  small.pixels.reserve(static_cast<size_t>(small.width) * static_cast<size_t>(small.height) * 4);
  for (int y = 0; y < small.height; ++y)
    for (int x = 0; x < small.width; ++x) {
      auto at = [&](int right, int up) {
        // The limit matters once a side is down to 1: the same row or column then counts twice. Of
        // an odd larger side the last one is left out: 5 becomes 2, made from columns 0 to 3.
        int column = std::min(2 * x + right, large.width - 1), row = std::min(2 * y + up, large.height - 1);
        return &large.pixels[static_cast<size_t>(row * large.width + column) * 4];
      };
      const uint8_t *a = at(0, 0), *b = at(1, 0), *c = at(0, 1), *d = at(1, 1);
      for (int i = 0; i < 4; ++i)
        small.pixels.push_back(static_cast<uint8_t>((a[i] + b[i] + c[i] + d[i] + 2) / 4));
    }
  return small;
}

// A white shape, as most icons are, lies on the card as its alpha alone.
bool IsWhite(const Pixels& pixels) {
  // Works only on multiplied pixels, where white at an alpha of 128 is 128 in all four channels.
  // Clear pixels pass whatever their colour was.
  for (size_t i = 0; i < pixels.size(); i += 4)
    if (pixels[i] != pixels[i + 3] || pixels[i + 1] != pixels[i + 3] || pixels[i + 2] != pixels[i + 3])
      return false;
  return true;
}

void KeepAlpha(Pixels& pixels) {
  Pixels alpha(pixels.size() / 4);
  for (size_t i = 0; i < alpha.size(); ++i) alpha[i] = pixels[i * 4 + 3];
  pixels = std::move(alpha);
}

Levels MakeLevels(int width, int height, Pixels pixels) {
  MultiplyByAlpha(pixels);
  Levels made;
  std::vector<Level>& each = made.each;
  // Down to a single pixel: 8 by 2 gives 4 by 1, 2 by 1 and 1 by 1, so four levels in all.
  each.push_back({width, height, std::move(pixels)});
  while (each.back().width > 1 || each.back().height > 1) each.push_back(Halved(each.back()));

  constexpr size_t small = 3;  // halved so often
  static_assert(1 << small == Silhouette::Grain);
  // One pixel of this level stands for 8 by 8 of the whole. Pictures with no side of at least 8
  // don't get that far and keep the default silhouette.
  if (each.size() > small)
    made.silhouette = Silhouette(each[small].width, each[small].height, each[small].pixels);

  // The first level answers for all: where its four channels are equal, so are their averages.
  if (!IsWhite(each[0].pixels)) return made;
  made.format = PixelFormat::Alpha;
  for (Level& level : each) KeepAlpha(level.pixels);
  return made;
}

// ---- on the main thread

class CardPicture final : public Parcel {
 public:
  explicit CardPicture(const Asset<Texture>& texture) : texture(texture) {}

  void Ask() {
    seen = Count();
    // If the texture changes while an older version is on its way, that one is finished first.
    // IsThere then still says no, and the next call begins anew.
    if (IsThere() || !levels.empty() || reading) return;
    Begin();
    Dispatch();
  }

  const CardTexture& Now() {
    seen = Count();
    if (IsThere()) return card;
    if (levels.empty() && !reading) Begin();
    DeliverNow();
    return card;
  }

  // The card's texture exists from Finish on, before its levels are filled, so its id alone
  // doesn't tell that the picture is complete.
  bool IsThere() const { return version == texture->version && card.Id() && levels.empty(); }
  bool IsSmall() const { return texture->width * texture->height <= 256 * 256; }

  int LastSeen() const { return seen; }

  const Rect& SeenOf(const Rect& part) { return silhouette.Within(part); }

 private:
  void Begin() {
    version = texture->version;
    card = {};
    // The size is copied, since the errand may run on another thread and must not look into this
    // object.
    reading.emplace([read = PixelReader(*texture), width = texture->width, height = texture->height] {
      return MakeLevels(width, height, read());
    });
  }

  void Finish() {
    Levels made;
    try {
      made = reading->Take();
    } catch (const GameError& error) {
      // What can't be read becomes a chequered picture of 2 by 2. It then counts as there, so the
      // error isn't logged again at each use until the texture's version changes.
      EngineLog::Error(error.what());
      const uint8_t shrill[] = {255, 0, 255, 255}, dark[] = {32, 32, 32, 255};
      Level chequers{2, 2, {}};
      for (const uint8_t* color : {shrill, dark, dark, shrill})
        chequers.pixels.insert(chequers.pixels.end(), color, color + 4);
      made.each.push_back(std::move(chequers));
    }
    reading.reset();
    levels = std::move(made.each);
    silhouette = std::move(made.silhouette);
    level = row = 0;
    // Only makes room for all levels; Deliver fills them.
    card = CardTexture(levels[0].width, levels[0].height, made.format, nullptr, CardTexture::Edge::Repeat,
                       true, static_cast<int>(levels.size()));
  }

  bool IsHeavy() const override {
    constexpr int heavy = 1 << 20;  // pixels
    // 1024 by 1024 pixels and more, and only until the errand is done.
    return reading && !reading->IsDone() && texture->width * texture->height >= heavy;
  }

  // `room` is what may still be sent, in bytes, and is lowered by what was used; it never goes
  // below 0, where it would wrap round. False means that it ran out: `level` and `row` keep the
  // place for the next call. The memory for a large picture can use it up before a single row is
  // sent.
  bool Deliver(size_t& room) override {
    if (reading) {
      Finish();
      // The card clears the memory that it gives, which takes as long as to fill it.
      for (const Level& one : levels) room -= std::min(room, one.pixels.size());
    }
    for (; level < std::ssize(levels); ++level, row = 0) {
      const Level& one = levels[static_cast<size_t>(level)];
      while (row < one.height) {
        if (room == 0) return false;
        // Bytes in a row: 1024 for 256 pixels in colour, 256 as alpha alone.
        size_t width = one.pixels.size() / static_cast<size_t>(one.height);
        // At least one row goes even if it is larger than the room, or a wide picture might never
        // arrive. With 5000 bytes of room and rows of 1024, four rows go, then one more for the
        // last 904.
        int rows =
            static_cast<int>(std::clamp<size_t>(room / width, 1, static_cast<size_t>(one.height - row)));
        card.Update(0, row, one.width, rows, &one.pixels[static_cast<size_t>(row) * width], level);
        room -= std::min(room, static_cast<size_t>(rows) * width);
        row += rows;
      }
    }
    // Frees the pixels, and is also the sign by which IsThere knows that everything has been sent.
    levels.clear();
    return true;
  }

  Asset<Texture> texture;
  int seen = 0;
  uint64_t version = 0;
  std::optional<Errand<Levels>> reading;
  std::vector<Level> levels;  // still to be sent, from this level and row on
  int level = 0, row = 0;
  Silhouette silhouette;
  CardTexture card;
};

class Sent final : public AnyShelf {
 public:
  static Sent& All() {
    static auto& all = *new Sent;
    return all;
  }

  CardPicture& Find(const Asset<Texture>& texture) {
    // Made at the first request only. The map never moves its elements, so references stay good
    // while others are added, until LetGo or Clear.
    return pictures.try_emplace(texture.Get(), texture).first->second;
  }
  void Clear() override { pictures.clear(); }
  void LetGo(int unseenSince) {
    // With 100, a picture last seen at 99 goes and one seen at 100 stays.
    std::erase_if(pictures, [&](const auto& one) { return one.second.LastSeen() < unseenSince; });
  }

 private:
  std::unordered_map<const Texture*, CardPicture> pictures;
};

}  // namespace

const CardTexture& CardTexture::Of(const Asset<Texture>& texture) {
  return texture ? Sent::All().Find(texture).Now() : White();
}

void CardPictures::Ask(const Asset<Texture>& texture) {
  if (texture && Graphics::IsOpen()) Sent::All().Find(texture).Ask();
}

const CardTexture* CardPictures::Find(const Asset<Texture>& texture) {
  static int lastRead = 0;
  CardPicture& picture = Sent::All().Find(texture);
  // One small picture at each count may be waited for. If three small icons are missing at once,
  // the first is returned and the other two are asked for and give null, which the caller must
  // expect. `texture` itself must not be empty.
  bool isReadNow = !picture.IsThere() && picture.IsSmall() && lastRead != Parcel::Count();
  if (isReadNow) lastRead = Parcel::Count();
  if (picture.IsThere() || isReadNow || Ahead::isWaitedFor || !texture->painted.empty())
    return &picture.Now();
  picture.Ask();
  return nullptr;
}

const Rect& CardPictures::SeenOf(const Asset<Texture>& texture, const Rect& part) {
  // Neither starts a reading nor counts as a use. Until the first reading is finished, the default
  // silhouette answers.
  return Sent::All().Find(texture).SeenOf(part);
}

void CardPictures::LetGo(int unseenSince) { Sent::All().LetGo(unseenSince); }
