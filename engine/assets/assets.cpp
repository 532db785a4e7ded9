#include <filesystem>

#include "engine/assets/asset.h"

namespace {

// Beside the program, or beside one of the folders that hold it.
std::string FindRoot() {
  std::error_code none;
  std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe", none).parent_path();
  while (!std::filesystem::is_directory(folder / "content") && folder.has_relative_path())
    folder = folder.parent_path();
  return (folder / "content/").string();
}

std::string& StoredRoot() {
  static std::string root = FindRoot();
  return root;
}

}  // namespace

const std::string& Assets::Root() { return StoredRoot(); }
void Assets::SetRoot(std::string folder) { StoredRoot() = std::move(folder); }
