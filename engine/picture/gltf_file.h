#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "engine/data/json.h"

// A glTF 2.0 file: a tree of records, and numbers that it keeps in buffers, by way of "accessors". Any thread
// may read one.
class GltfFile {
 public:
  // Reads the records alone: a small part of the file.
  explicit GltfFile(std::string path);
  void ReadBuffers();

  const Json& Root() const { return root; }
  int Count(int accessor) const { return root["accessors"][accessor]["count"].AsInt(); }

  // `width` numbers for each element; what the file has less stays as it is.
  template <class Take>
  void Read(int accessor, int width, Take take) const {
    const Elements elements = Find(accessor);
    const size_t used = std::min(elements.width, static_cast<size_t>(width));
    std::array<double, 16> numbers{};
    for (size_t i = 0; i < elements.count; ++i) {
      const char* element = elements.first + i * elements.stride;
      for (size_t part = 0; part < used; ++part)
        numbers[part] = elements.kind.read(element + part * elements.kind.bytes) * elements.share;
      take(i, numbers.data(), static_cast<int>(elements.width));
    }
  }

 private:
  struct Kind {
    size_t bytes;
    double share;  // of a normalised number
    double (*read)(const char*);
  };
  struct Elements {
    const char* first;
    size_t count, stride, width;
    Kind kind;
    double share;
  };

  template <class T>
  static double ReadAs(const char* bytes);
  static Kind KindOf(int type);
  Elements Find(int accessor) const;

  std::string path;
  Json root;
  size_t ownBuffer = 0;  // where it begins in the file; 0: there is none
  std::vector<std::string> buffers;
};
