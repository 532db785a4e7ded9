/*
 * Finds the content folder, turns asset paths into files, and lists all shelves so that everything
 * loaded can be freed at once. A shelf enters the list when it is built; its reader then calls
 * FindFile and ReadFile. SetRoot and Release empty the shelves, after which an Asset handed out
 * before points to freed memory.
 */
#include "engine/assets/asset.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <thread>
#include <vector>

#include "engine/assets/shelf.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"

namespace {

std::string root;
std::set<std::string> reported;

// Made at the first call, so it exists for a shelf whatever the order in which statics are built.
std::vector<AnyShelf*>& Shelves() {
  static std::vector<AnyShelf*> shelves;
  return shelves;
}

// Beside the program, or beside one of the folders that hold it.
std::string FindRoot() {
  std::error_code error;
  std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
  // For the program /game/build/run it tries /game/build/content, /game/content and /content; the
  // last is the answer even when it does not exist.
  while (!std::filesystem::is_directory(folder / "content", error) && folder.has_relative_path())
    folder = folder.parent_path();
  return (folder / "content/").string();
}

bool LeadsOut(std::string_view path) {
  // A zero character would cut the name short where it is passed on as a C string.
  if (path.empty() || path.front() == '/' || path.find('\0') != std::string_view::npos) return true;
  // Goes by whole folder names: "a..b" may pass, "a/../b" may not, although it stays inside.
  return path == ".." || path.starts_with("../") || path.ends_with("/..") ||
         path.find("/../") != std::string_view::npos;
}

}  // namespace

AnyShelf::AnyShelf() { Shelves().push_back(this); }

void AnyShelf::RefuseOtherThreads() {
  // The thread of the first call counts as the main one from then on.
  static const std::thread::id first = std::this_thread::get_id();
  if (std::this_thread::get_id() != first) throw GameError("only the main thread may ask for assets");
}

std::string Assets::MissingText(const std::type_info& kind, std::string_view path) {
  // __cxa_demangle allocates with malloc, hence std::free. When it fails it gives null, and the
  // raw name is used.
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(kind.name(), nullptr, nullptr, nullptr),
                                              std::free);
  return "there is no " + std::string(name ? name.get() : kind.name()) + " \"" + std::string(path) + "\"";
}

void Assets::ReportMissing(const std::string& text) {
  if (reported.insert(text).second) EngineLog::Warning(text);
}

const std::string& Assets::Root() {
  if (root.empty()) root = FindRoot();
  return root;
}

void Assets::SetRoot(std::string folder) {
  Release();
  root = std::move(folder);
  if (!root.empty() && root.back() != '/') root += '/';
}

void Assets::Release() {
  for (AnyShelf* shelf : Shelves()) shelf->Clear();
  reported.clear();
}

std::string Assets::FindFile(std::string_view path, std::initializer_list<const char*> folders,
                             std::initializer_list<const char*> endings) {
  if (LeadsOut(path)) return {};
  // The order is the precedence: a file in the first folder wins over one in the second, whatever
  // their endings.
  for (const char* folder : folders)
    for (const char* ending : endings) {
      std::string file = Root() + folder + "/" + std::string(path) + ending;
      if (Files::IsOrdinaryFile(file)) return file;
    }
  return {};
}

std::string Assets::ReadFile(const std::string& file) { return Files::Read(file); }

template <>
Asset<TextFile> Assets::Find(std::string_view path) {
  static Shelf<TextFile> shelf([](const std::string& path) -> std::unique_ptr<TextFile> {
    std::string file = FindFile(path, {"texts", "tables"}, {".txt", ".csv", ".json", ".bytes"});
    // The shelf keeps this null, so a missing text is not searched for again until the next
    // Release.
    if (file.empty()) return nullptr;
    return std::make_unique<TextFile>(TextFile{path, ReadFile(file)});
  });
  return shelf.Take(path);
}
