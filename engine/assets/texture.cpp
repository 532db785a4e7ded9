#include "engine/assets/picture.h"
#include "engine/assets/shelf.h"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_JPEG
#define STBI_ONLY_PNG
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#pragma GCC diagnostic pop

namespace {

std::string FindPicture(std::string_view path) {
  return Assets::FindFile(path, {"pictures"}, {".png", ".jpg"});
}

[[noreturn]] void Fail(const std::string& path) {
  throw IoError("the picture " + path + " cannot be read: " + stbi_failure_reason());
}

}  // namespace

template <>
Asset<Texture> Assets::Find(std::string_view path) {
  static Shelf<Texture> shelf([](const std::string& path) -> std::unique_ptr<Texture> {
    std::string file = FindPicture(path);
    if (file.empty()) return nullptr;
    auto texture = std::make_unique<Texture>(Texture{path});
    if (!stbi_info(file.c_str(), &texture->width, &texture->height, nullptr)) Fail(path);
    return texture;
  });
  return shelf.Take(path);
}

std::vector<uint8_t> Texture::ReadPixels() const {
  constexpr int channels = 4;
  stbi_set_flip_vertically_on_load_thread(true);
  int width, height;
  std::unique_ptr<stbi_uc, void (*)(void*)> pixels(
      stbi_load(FindPicture(path).c_str(), &width, &height, nullptr, channels), stbi_image_free);
  if (!pixels) Fail(path);
  return {pixels.get(), pixels.get() + static_cast<size_t>(width) * height * channels};
}
