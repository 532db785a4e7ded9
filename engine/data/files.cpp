/*
 * Wraps the file calls of the system so that failures come out as IoError or DiskFullError with
 * the path in the text. OpenFile owns a descriptor for the length of one operation, and the
 * functions of Files are built from it and from std::filesystem. Replace joins Write and Rename:
 * the content is flushed under another name before it takes the place of the old one.
 */
#include "engine/data/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <system_error>

#include "engine/base/text.h"

namespace {

namespace fs = std::filesystem;

void Check(const std::string& path, const char* what, const std::error_code& error) {
  if (!error) return;
  std::string text = path + " " + what + ": " + error.message();
  // A used-up quota counts as a full disk.
  if (error == std::errc::no_space_on_device || error.value() == EDQUOT) throw DiskFullError(text);
  throw IoError(text);
}

// Made absolute first, because a bare "save.txt" has an empty parent path.
void MakeFolderOf(const std::string& path) { Files::MakeFolder(fs::absolute(path).parent_path()); }

// A pipe may never answer, and a device never end.
const std::string& Ordinary(const std::string& path) {
  std::error_code ignored;
  // A missing path is not "other": it passes, and open then gives the reason.
  if (fs::is_other(path, ignored)) throw IoError(path + " is no ordinary file");
  return path;
}

class OpenFile {
 public:
  OpenFile(const std::string& path, int flags)
      : path(Ordinary(path)), file(open(path.c_str(), flags | O_CLOEXEC, 0666)) {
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
  std::string ReadPart(long long from, size_t size) {
    // In a file of 100 bytes, -10 becomes 90, and -200 stops at 0.
    if (from < 0) from = std::max(lseek(file, 0, SEEK_END) + from, 0ll);
    std::string part(size, '\0');
    ssize_t count = pread(file, part.data(), size, from);
    Check(count >= 0, "cannot be read");
    // At the end of the file fewer bytes come than were asked for, or none.
    part.resize(static_cast<size_t>(count));
    return part;
  }
  void Write(std::string_view content) {
    // One call may take only a part of the content; the loop goes on with the rest.
    while (!content.empty()) {
      ssize_t count = write(file, content.data(), content.size());
      Check(count >= 0, "cannot be written");
      content.remove_prefix(static_cast<size_t>(count));
    }
  }
  void Flush() { Check(fsync(file) == 0, "cannot be written"); }

 private:
  void Check(bool isGood, const char* what) const {
    // The `::` reaches the function above, which this method hides. The reason is taken from
    // errno, so no other system call may come between the failure and this line.
    if (!isGood) ::Check(path, what, {errno, std::generic_category()});
  }

  // Stands before `file`, so that Ordinary refuses a pipe before open could wait on it.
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

bool Files::IsOrdinaryFile(const std::string& path) {
  // The assets ask for thousands: a path of the library would take longer than the answer.
  struct stat found;
  return stat(path.c_str(), &found) == 0 && S_ISREG(found.st_mode);
}

bool Files::IsClosed(const std::string& path) {
  // A file that does not exist is not closed: ENOENT and ENOTDIR mean that nothing is there.
  return access(path.c_str(), R_OK) != 0 && errno != ENOENT && errno != ENOTDIR;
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
  // An error ends the loop and is thrown by the Check behind it, so a list that broke off is never
  // returned.
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
    names.push_back(entry->path().filename());
  Check(folder, "cannot be listed", error);
  // The system lists a folder in no particular order.
  std::sort(names.begin(), names.end());
  return names;
}

std::string Files::Read(const std::string& path, size_t maxSize) {
  OpenFile file(path, O_RDONLY);
  std::string content;
  std::error_code unknown;
  // Only saves copying while the text grows. The size may be unknown or change, so the limit is
  // enforced on what was really read, after each buffer.
  if (auto size = fs::file_size(path, unknown); !unknown) content.reserve(std::min<size_t>(size, maxSize));
  while (file.Read(content))
    if (content.size() > maxSize) throw IoError(path + " is too large");
  return content;
}

std::string Files::ReadPart(const std::string& path, long long from, size_t size) {
  return OpenFile(path, O_RDONLY).ReadPart(from, size);
}

void Files::Write(const std::string& path, std::string_view content) {
  MakeFolderOf(path);
  // The old content is gone as soon as the file is open, before any of the new is written.
  OpenFile file(path, O_WRONLY | O_CREAT | O_TRUNC);
  file.Write(content);
  file.Flush();
}

void Files::Append(const std::string& path, std::string_view content) {
  MakeFolderOf(path);
  OpenFile(path, O_WRONLY | O_CREAT | O_APPEND).Write(content);
}

void Files::Replace(const std::string& path, std::string_view content) {
  // In the same folder, so that the rename stays within one file system and swaps the files in one
  // step.
  std::string written = path + ".new";
  try {
    Write(written, content);
    Rename(written, path);
  } catch (...) {
    // Unlike Delete, this cannot throw, so the first error is the one that reaches the caller.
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

std::string Files::SetAside(const std::string& path, const std::string& wanted) {
  std::string kept = FreePath(wanted);
  Rename(path, kept);
  return kept;
}

std::string Files::FreePath(const std::string& wanted) {
  std::string path = wanted;
  // A taken "log" gives "log.2", then "log.3".
  for (int number = 2; Exists(path); ++number) path = wanted + "." + ToText(number);
  return path;
}

void Files::FlushFolder(const std::string& folder) { OpenFile(folder, O_RDONLY | O_DIRECTORY).Flush(); }

void Files::Delete(const std::string& path) {
  std::error_code error;
  // A missing path is no error for remove_all.
  fs::remove_all(path, error);
  Check(path, "cannot be deleted", error);
}
