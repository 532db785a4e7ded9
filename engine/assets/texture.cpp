#include <stb/stb_image.h>

#include "engine/assets/picture.h"
#include "engine/assets/shelf.h"
#include "engine/base/log.h"

static std::string FindPicture(std::string_view path) {
  return Assets::FindFile(path, {"pictures"}, {".png", ".jpg"});
}

template <>
Asset<Texture> Assets::Find(std::string_view path) {
  static Shelf<Texture> shelf([](const std::string& path) -> std::unique_ptr<Texture> {
    std::string file = FindPicture(path);
    if (file.empty()) return nullptr;
    auto texture = std::make_unique<Texture>();
    texture->path = path;
    if (!stbi_info(file.c_str(), &texture->width, &texture->height, nullptr))
      throw IoError("the picture " + path + " cannot be read: " + stbi_failure_reason());
    return texture;
  });
  return shelf.Take(path);
}

std::vector<uint8_t> Texture::ReadPixels() const {
  if (!painted.empty()) return painted;
  constexpr int channels = 4;
  stbi_set_flip_vertically_on_load_thread(true);
  int fileWidth, fileHeight;
  std::unique_ptr<stbi_uc, void (*)(void*)> pixels(
      stbi_load(FindPicture(path).c_str(), &fileWidth, &fileHeight, nullptr, channels), stbi_image_free);
  if (!pixels) {
    EngineLog::Error("The picture " + path + " cannot be read: " + stbi_failure_reason());
    return {};
  }
  return {pixels.get(),
          pixels.get() + static_cast<size_t>(fileWidth) * static_cast<size_t>(fileHeight) * channels};
}
