#pragma once

#include <memory>
#include <string>

// A file that one holder has at a time. The system takes it back when the process ends, so a crash leaves no
// lock behind.
class FileLock {
 public:
  // None when somebody else has it. Where the disk knows no locks, everybody gets one.
  static std::unique_ptr<FileLock> Take(const std::string& path);

  FileLock(const FileLock&) = delete;
  ~FileLock();

 private:
  explicit FileLock(int file) : file(file) {}

  int file;
};
