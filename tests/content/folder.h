#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "engine/assets/asset.h"

// A content folder for one test, with the files that the test writes.
class ContentFolder {
 public:
  ContentFolder() : root(std::filesystem::temp_directory_path() / ("content-" + std::to_string(getpid()))) {
    std::filesystem::create_directories(root);
    Assets::SetRoot(root.string());
  }
  ~ContentFolder() {
    Assets::SetRoot({});
    std::filesystem::remove_all(root);
  }

  void Write(const std::string& file, const std::string& text) const {
    std::filesystem::create_directories((root / file).parent_path());
    std::ofstream(root / file) << text;
  }

  // A file of the game's own content.
  std::string ReadOwn(const std::string& file) const {
    std::ifstream stream(own / file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
  }
  // Takes a folder over from the game's own content: to change it, or only to read it.
  void Copy(const std::string& folder) const {
    using enum std::filesystem::copy_options;
    std::filesystem::copy(own / folder, root / folder, recursive | skip_existing);
  }
  void Link(const std::string& folder) const {
    std::filesystem::create_directories((root / folder).parent_path());
    std::filesystem::create_directory_symlink(own / folder, root / folder);
  }

 private:
  std::filesystem::path own = Assets::Root();
  std::filesystem::path root;
};
