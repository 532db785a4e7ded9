#include "engine/sound/sound.h"

#include "engine/assets/shelf.h"
#include "engine/data/bytes.h"
#include "engine/data/files.h"

namespace {

// The first page of the file says how it was recorded, and the last one where it ends. A decoder would read
// its tables too, which takes long, and most sounds of a scene are not heard.
std::unique_ptr<Sound> ReadSound(const std::string& path, const std::string& file) {
  constexpr size_t LargestPage = 65'307, Page = 28;
  std::string first = Files::ReadPart(file, 0, Page + 16),
              last = Files::ReadPart(file, -static_cast<long long>(LargestPage), LargestPage);
  size_t end = last.rfind("OggS");
  if (!first.starts_with("OggS") || first.find("\1vorbis") != Page || end == std::string::npos)
    throw IoError(file.substr(file.rfind('/') + 1) + " holds no sound");

  ByteReader start(std::string_view(first).substr(Page + 11)), finish(std::string_view(last).substr(end + 6));
  int channels = start.Read<unsigned char>(), rate = start.Read<int>();
  double samples = static_cast<double>(finish.Read<long long>());
  if (rate <= 0) throw IoError("the rate of " + path + " is no rate");
  return std::make_unique<Sound>(Sound{path, file, static_cast<float>(samples / rate), channels, rate});
}

}  // namespace

template <>
Asset<Sound> Assets::Find(std::string_view path) {
  static Shelf<Sound> shelf([](const std::string& path) -> std::unique_ptr<Sound> {
    std::string file = FindFile(path, {"sounds"}, {".ogg"});
    return file.empty() ? nullptr : ReadSound(path, file);
  });
  return shelf.Take(path);
}
