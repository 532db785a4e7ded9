#include "engine/sound/sound.h"

#include "engine/assets/shelf.h"
#include "engine/sound/decoder.h"

template <>
Asset<Sound> Assets::Find(std::string_view path) {
  static Shelf<Sound> shelf([](const std::string& path) -> std::unique_ptr<Sound> {
    std::string file = FindFile(path, {"sounds"}, {".ogg"});
    if (file.empty()) return nullptr;
    Decoder decoder(file);
    return std::make_unique<Sound>(Sound{path, file, decoder.Length(), decoder.Channels(), decoder.Rate()});
  });
  return shelf.Take(path);
}
