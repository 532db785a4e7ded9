#pragma once

#include <string>

// A new empty folder that goes, with everything in it, when this does.
class TemporaryFolder {
 public:
  TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  ~TemporaryFolder();

  // With a "/" at its end.
  const std::string& Path() const { return path; }

 private:
  std::string path;
};
