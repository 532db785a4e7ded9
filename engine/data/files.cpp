#include "engine/data/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <system_error>

#include "engine/base/error.h"

namespace {

namespace fs = std::filesystem;

void Check(const std::string& path, const char* what, const std::error_code& error) {
  if (error) throw IoError(path + " " + what + ": " + error.message());
}

void MakeFolderOf(const std::string& path) { Files::MakeFolder(fs::absolute(path).parent_path()); }

class OpenFile {
 public:
  OpenFile(const std::string& path, int flags)
      : path(path), file(open(path.c_str(), flags | O_CLOEXEC, 0666)) {
    Check(file >= 0, "cannot be opened");
  }
  ~OpenFile() { close(file); }
  OpenFile(const OpenFile&) = delete;

  // False at the end.
  bool Read(std::string& content) {
    char buffer[65536];
    ssize_t count = read(file, buffer, sizeof buffer);
    Check(count >= 0, "cannot be read");
    content.append(buffer, static_cast<size_t>(count));
    return count > 0;
  }
  void Write(std::string_view content) {
    while (!content.empty()) {
      ssize_t count = write(file, content.data(), content.size());
      Check(count >= 0, "cannot be written");
      content.remove_prefix(static_cast<size_t>(count));
    }
  }
  void Flush() { Check(fsync(file) == 0, "cannot be written"); }

 private:
  void Check(bool isGood, const char* what) const {
    if (!isGood) ::Check(path, what, {errno, std::generic_category()});
  }

  std::string path;
  int file;
};

}  // namespace

bool Files::Exists(const std::string& path) {
  std::error_code ignored;
  return fs::exists(path, ignored);
}

bool Files::IsFolder(const std::string& path) {
  std::error_code ignored;
  return fs::is_directory(path, ignored);
}

void Files::MakeFolder(const std::string& path) {
  std::error_code error;
  fs::create_directories(path, error);
  Check(path, "cannot be made", error);
}

List<std::string> Files::Names(const std::string& folder) {
  List<std::string> names;
  if (!IsFolder(folder)) return names;
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
    names.push_back(entry->path().filename());
  Check(folder, "cannot be listed", error);
  std::sort(names.begin(), names.end());
  return names;
}

std::string Files::Read(const std::string& path, size_t maxSize) {
  OpenFile file(path, O_RDONLY);
  std::string content;
  while (file.Read(content))
    if (content.size() > maxSize) throw IoError(path + " is too large");
  return content;
}

void Files::Write(const std::string& path, std::string_view content) {
  MakeFolderOf(path);
  OpenFile file(path, O_WRONLY | O_CREAT | O_TRUNC);
  file.Write(content);
  file.Flush();
}

void Files::Replace(const std::string& path, std::string_view content) {
  std::string written = path + ".new";
  try {
    Write(written, content);
    Rename(written, path);
  } catch (...) {
    unlink(written.c_str());
    throw;
  }
}

void Files::Rename(const std::string& from, const std::string& to) {
  MakeFolderOf(to);
  std::error_code error;
  fs::rename(from, to, error);
  Check(from, "cannot be renamed", error);
}

void Files::FlushFolder(const std::string& folder) { OpenFile(folder, O_RDONLY | O_DIRECTORY).Flush(); }

void Files::Delete(const std::string& path) {
  std::error_code error;
  fs::remove_all(path, error);
  Check(path, "cannot be deleted", error);
}
