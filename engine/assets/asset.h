#pragma once

#include <string>
#include <string_view>

#include "engine/base/error.h"

// Content that is loaded once, by path, and never changes: pictures, sounds, fonts, meshes, templates, texts. A path
// has no ending and is the same on every machine: "Items/rum".
template <class T>
class Asset {
 public:
  Asset() = default;
  explicit Asset(const T* asset) : asset(asset) {}

  explicit operator bool() const { return asset; }
  const T* Get() const { return asset; }
  const T* operator->() const {
    if (!asset) ThrowNullReference();
    return asset;
  }
  const T& operator*() const { return *operator->(); }
  bool operator==(const Asset&) const = default;

 private:
  const T* asset = nullptr;
};

// A text file of content/texts or content/tables.
struct TextFile {
  std::string path;
  std::string text;
};

namespace Assets {

// None when there is none. Loaded at the first call. Each kind of asset is a specialisation in its own .cpp file.
template <class T>
Asset<T> Load(std::string_view path);

// The folder `content`, with a "/" at its end.
const std::string& Root();
void SetRoot(std::string folder);

}  // namespace Assets
