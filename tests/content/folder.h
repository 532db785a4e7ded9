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

 private:
  std::filesystem::path root;
};
