#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/error.h"

// Content that is loaded once, by path, and never changes: pictures, sounds, fonts, meshes, templates, texts.
// A path has no ending and is the same on every machine: "Items/rum".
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

namespace Assets {

// None when content has no such thing, an error when its file is broken. Each kind of asset declares its own
// form of this beside its type, which has a member `path`, and defines it with a Shelf (shelf.h).
template <class T>
Asset<T> Find(std::string_view path);

// "there is no Sprite ..."
std::string MissingText(const std::type_info& kind, std::string_view path);
// In the log, once for each text.
void ReportMissing(const std::string& text);

// What game code calls: none for what is missing or broken, with one line in the log.
template <class T>
Asset<T> Load(std::string_view path) {
  try {
    if (Asset<T> found = Find<T>(path)) return found;
    ReportMissing(MissingText(typeid(T), path));
  } catch (const GameError& error) {
    ReportMissing(error.what());
  }
  return {};
}

// The folder `content`, with a "/" at its end: beside the program or beside a folder that holds it, unless
// somebody sets another one.
const std::string& Root();
// Releases what came from the folder before.
void SetRoot(std::string folder);
// Frees every asset, for the end of a test. Nothing may use one any more.
void Release();

}  // namespace Assets

// A file of content/texts or content/tables, as it stands there.
struct TextFile {
  std::string path;
  std::string text;
};
template <>
Asset<TextFile> Assets::Find(std::string_view path);
