/*
 * Decodes the image file at the texture's path into four bytes a pixel, bottom row first; a
 * failure is logged and gives an empty vector.
 */
#include "engine/assets/picture.h"

#include <stb/stb_image.h>

#include <memory>

#include "engine/base/log.h"

std::vector<uint8_t> Texture::ReadPixels() const {
  stbi_set_flip_vertically_on_load(true);
  int width, height, channels;
  std::unique_ptr<stbi_uc, void (*)(void*)> pixels(
      stbi_load((Assets::Root() + path).c_str(), &width, &height, &channels, 4), stbi_image_free);
  if (!pixels) {
    EngineLog::Error(path + " cannot be read: " + stbi_failure_reason());
    return {};
  }
  return {pixels.get(), pixels.get() + static_cast<size_t>(width) * static_cast<size_t>(height) * 4};
}
