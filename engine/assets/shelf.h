#pragma once

#include <initializer_list>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/asset.h"

namespace Assets {

// The file of an asset, looked for in these folders of content, with these endings. Empty when there is none;
// a path never leads out of its folder.
std::string FindFile(std::string_view path, std::initializer_list<const char*> folders,
                     std::initializer_list<const char*> endings);
// An IoError when it cannot be read.
std::string ReadFile(const std::string& file);

}  // namespace Assets

class AnyShelf {
 public:
  AnyShelf();
  AnyShelf(const AnyShelf&) = delete;
  virtual void Clear() = 0;

 protected:
  ~AnyShelf() = default;
  // Other threads read files (errand.h), and touch no shelf: one that does gets an error.
  static void RefuseOtherThreads();
};

// Keeps the loaded assets of one kind. With its declaration beside the type, this is all that a new kind
// needs:
//
//   template <>
//   Asset<Clip> Assets::Find(std::string_view path) {
//     static Shelf<Clip> shelf([](const std::string& path) -> std::unique_ptr<Clip> {
//       std::string file = FindFile(path, {"sounds"}, {".ogg"});
//       return file.empty() ? nullptr : ReadClip(path, file);
//     });
//     return shelf.Take(path);
//   }
template <class T>
class Shelf final : public AnyShelf {
 public:
  // Gives none for what is not there, and throws a GameError when the file is broken.
  using Reader = std::unique_ptr<T> (*)(const std::string& path);

  explicit Shelf(Reader read) : read(read) {}

  Asset<T> Take(std::string_view path) {
    RefuseOtherThreads();
    auto known = assets.find(path);
    if (known == assets.end()) known = assets.emplace(path, read(std::string(path))).first;
    return Asset<T>(known->second.get());
  }
  void Clear() override { assets.clear(); }

 private:
  Reader read;
  // Also what was looked for in vain. Left alone at the program's end, when others may still use it.
  std::map<std::string, std::unique_ptr<T>, std::less<>>& assets =
      *new std::map<std::string, std::unique_ptr<T>, std::less<>>;
};
