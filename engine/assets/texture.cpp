/*
 * Finds picture files, and reads their sizes at once but their pixels later. Find puts a texture
 * with its path and size on the shelf. PixelReader packs what decoding needs into a function that
 * can run on another thread, and ReadPixels runs that function on the spot, with a line in the log
 * in place of the exception.
 */
#include <stb/stb_image.h>

#include "engine/assets/picture.h"
#include "engine/assets/pixels.h"
#include "engine/assets/shelf.h"
#include "engine/base/log.h"
#include "engine/data/files.h"

static std::string FindPicture(std::string_view path) {
  return Assets::FindFile(path, {"pictures"}, {".png", ".jpg"});
}

// A PNG says it at its front. The library would ask each of its formats, and a start needs hundreds of sizes.
static bool ReadSize(const std::string& file, Texture& texture) {
  // The length is given because the text holds zeros, which would end it early.
  constexpr std::string_view png("\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16);
  std::string front = Files::ReadPart(file, 0, png.size() + 8);
  // A shorter file is filled up with zeros, so that substr stays in range.
  front.resize(png.size() + 8);
  auto number = [&](size_t place) {
    int value = 0;
    // Highest byte first: 0, 0, 5, 0 gives 5 * 256 = 1280. Without the cast a byte from 128 up
    // could be negative and spoil the higher bits.
    for (char byte : front.substr(place, 4)) value = value << 8 | static_cast<unsigned char>(byte);
    return value;
  };
  if (front.starts_with(png)) texture.width = number(png.size()), texture.height = number(png.size() + 4);
  return (texture.width > 0 && texture.height > 0) ||
         stbi_info(file.c_str(), &texture.width, &texture.height, nullptr);
}

template <>
Asset<Texture> Assets::Find(std::string_view path) {
  static Shelf<Texture> shelf([](const std::string& path) -> std::unique_ptr<Texture> {
    std::string file = FindPicture(path);
    if (file.empty()) return nullptr;
    auto texture = std::make_unique<Texture>();
    texture->path = path;
    // Thrown before the shelf stores anything, so the next Find tries the file again.
    if (!ReadSize(file, *texture))
      throw IoError("the picture " + path + " cannot be read: " + stbi_failure_reason());
    return texture;
  });
  return shelf.Take(path);
}

std::function<std::vector<uint8_t>()> PixelReader(const Texture& texture) {
  if (!texture.painted.empty()) return [pixels = texture.painted] { return pixels; };
  // Takes copies, and finds the file now, not when the function runs: so that one touches neither
  // the texture nor the root folder, which may change meanwhile.
  return [path = texture.path, file = FindPicture(texture.path),
          size = static_cast<size_t>(texture.width) * static_cast<size_t>(texture.height)] {
    constexpr int channels = 4;
    // The setting holds for the calling thread alone, so it is made where the decoding happens.
    stbi_set_flip_vertically_on_load_thread(true);
    int fileWidth = 0, fileHeight = 0;
    std::unique_ptr<stbi_uc, void (*)(void*)> pixels(
        stbi_load(file.c_str(), &fileWidth, &fileHeight, nullptr, channels), stbi_image_free);
    if (!pixels) throw IoError("the picture " + path + " cannot be read: " + stbi_failure_reason());
    // The copy below goes by the size known from Find; in a file with fewer pixels it would read
    // past the end.
    if (static_cast<size_t>(fileWidth) * static_cast<size_t>(fileHeight) != size)
      throw IoError("the picture " + path + " has changed its size");
    return std::vector<uint8_t>(pixels.get(), pixels.get() + size * channels);
  };
}

std::vector<uint8_t> Texture::ReadPixels() const {
  try {
    return PixelReader(*this)();
  } catch (const IoError& error) {
    EngineLog::Error(error.what());
    return {};
  }
}
