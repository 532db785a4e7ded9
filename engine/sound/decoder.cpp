/*
 * Decodes Ogg Vorbis through vorbisfile. Read goes on from where the last Read or Seek left the
 * file.
 */
#include "engine/sound/decoder.h"

#include <vorbis/vorbisfile.h>

#include "engine/base/error.h"

struct Decoder::File {
  OggVorbis_File vorbis{};
  ~File() { ov_clear(&vorbis); }
};

Decoder::Decoder(const std::string& name) {
  auto opened = std::make_unique<File>();
  if (ov_fopen(name.c_str(), &opened->vorbis) != 0)
    throw IoError(name.substr(name.rfind('/') + 1) + " holds no sound");
  file = std::move(opened);
}

Decoder::~Decoder() = default;

std::vector<int16_t> Decoder::Read(size_t count) {
  std::vector<int16_t> samples(count);
  size_t filled = 0;
  // One call of ov_read often gives less than asked, so it is repeated. Zero is the end and a
  // negative number an error: both leave the result shorter.
  while (filled < count) {
    int section = 0;
    long bytes = ov_read(&file->vorbis, reinterpret_cast<char*>(samples.data() + filled),
                         static_cast<int>((count - filled) * 2), 0, 2, 1, &section);
    if (bytes <= 0) break;
    filled += static_cast<size_t>(bytes) / 2;
  }
  samples.resize(filled);
  return samples;
}

void Decoder::Seek(float seconds) { ov_time_seek(&file->vorbis, seconds); }
