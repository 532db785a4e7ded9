/*
 * Lays pictures out in rows of three on one page. main hands the paths to Compose, which sizes a
 * Page by their number, then resizes each picture straight into the page's dots and draws the stem
 * of its file name below, glyph by glyph. The page is written after the last cell; whatever is
 * thrown on the way becomes a message and status 1 in main.
 */
#include <stb/stb_image.h>
#include <stb/stb_image_resize.h>
#include <stb/stb_image_write.h>

#include <filesystem>
#include <iostream>
#include <memory>

#include "engine/assets/asset.h"
#include "engine/base/error.h"
#include "engine/base/list.h"
#include "engine/text/font_face.h"

// Puts pictures beside each other on one page, each above its name:
//
//   album_page PAGE.png PICTURE.png...

namespace {

constexpr int Columns = 3, Width = 640, Height = 360, Caption = 34, Gap = 8;
constexpr int Channels = 3;
constexpr uint8_t Paper = 24, Ink = 230;

struct Page {
  // The rows are rounded up: 4 pictures need (4 + 2) / 3 = 2 of them, which makes the page 2 * 394
  // + 8 = 796 dots high.
  explicit Page(int count)
      : width(Columns * (Width + Gap) + Gap),
        height((count + Columns - 1) / Columns * (Height + Caption) + Gap),
        dots(static_cast<size_t>(width * height * Channels), Paper) {}

  uint8_t* At(int x, int y) { return &dots[static_cast<size_t>((y * width + x) * Channels)]; }

  // Both have to stand before dots: members are set in the order of their declaration, and the
  // size of dots is taken from these.
  int width, height;
  List<uint8_t> dots;
};

// As large as the place allows, on its lower edge.
void PutPicture(Page& page, const std::string& file, int left, int top) {
  int width, height;
  std::unique_ptr<stbi_uc, void (*)(void*)> picture(
      stbi_load(file.c_str(), &width, &height, nullptr, Channels), stbi_image_free);
  if (!picture) throw IoError(file + " cannot be read: " + stbi_failure_reason());
  // The smaller ratio lets both sides fit: 1280 x 1280 gets 360 / 1280, is shown as 360 x 360 and
  // leaves 140 dots free on either side.
  double scale = std::min(static_cast<double>(Width) / width, static_cast<double>(Height) / height);
  int shownWidth = static_cast<int>(width * scale), shownHeight = static_cast<int>(height * scale);
  uint8_t* corner = page.At(left + (Width - shownWidth) / 2, top + Height - shownHeight);
  stbir_resize_uint8(picture.get(), width, height, 0, corner, shownWidth, shownHeight, page.width * Channels,
                     Channels);
}

void PutGlyph(Page& page, const GlyphPicture& glyph, int left, int top) {
  for (int y = 0; y < glyph.height; ++y)
    for (int x = 0; x < glyph.width; ++x) {
      int ink = glyph.dots[static_cast<size_t>(y * glyph.width + x)];
      // No ink gives Paper and 255 gives Ink; 128 gives 24 + 206 * 128 / 255 = 127.
      std::fill_n(page.At(left + x, top + y), Channels,
                  static_cast<uint8_t>(Paper + (Ink - Paper) * ink / 255));
    }
}

void PutName(Page& page, const FontFace& face, const std::string& name, int left, int foot) {
  constexpr float size = 22;
  float pen = static_cast<float>(left);
  for (char letter : name) {
    uint32_t index = face.FindGlyph(static_cast<unsigned char>(letter));
    GlyphPicture glyph = face.Draw(index, size);
    PutGlyph(page, glyph, static_cast<int>(pen) + glyph.left, foot - glyph.top);
    // The pen stays a float, so that the fractions of the advances add up and are not lost at each
    // letter.
    pen += face.Advance(index) * size;
  }
}

void Compose(const std::string& file, const List<std::string>& pictures) {
  FontFace face(Assets::Root() + "fonts/Vollkorn-SemiBold.ttf");
  Page page(pictures.Count());
  for (int i = 0; i < pictures.Count(); ++i) {
    int left = Gap + i % Columns * (Width + Gap), top = Gap + i / Columns * (Height + Caption);
    PutPicture(page, pictures[i], left, top);
    PutName(page, face, std::filesystem::path(pictures[i]).stem(), left, top + Height + 20);
  }
  if (!stbi_write_png(file.c_str(), page.width, page.height, Channels, page.dots.data(), 0))
    throw IoError(file + " cannot be written");
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "album_page PAGE.png PICTURE.png...\n";
    return 2;
  }
  try {
    Compose(arguments[1], List<std::string>(arguments + 2, arguments + count));
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
