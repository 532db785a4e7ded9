#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Reads a sound's samples, 16 bits each, in pieces.
class Decoder {
 public:
  // An IoError when the file is missing or holds no sound.
  explicit Decoder(const std::string& file);
  ~Decoder();

  // Fewer than asked for at the end.
  std::vector<int16_t> Read(size_t samples);
  void Seek(float seconds);

 private:
  struct File;
  std::unique_ptr<File> file;
};
