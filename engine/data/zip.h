#pragma once

#include <memory>
#include <string>
#include <string_view>

struct zip;

// A zip archive, for reading. What is broken in it is an IoError.
class ZipArchive {
 public:
  static ZipArchive Open(const std::string& path);
  // `name` is for messages.
  static ZipArchive FromBytes(std::string_view bytes, const std::string& name);

  int Count() const;
  // With its folders; names may repeat.
  std::string Name(int entry) const;
  // -1 when it is not there.
  int Find(const std::string& name) const;
  // The content may have so many bytes: a small archive can hold an endless text.
  std::string Read(int entry, size_t maxSize = 256 << 20) const;

 private:
  ZipArchive(const std::string& name, zip* archive) : name(name), archive(archive, &Close) {}
  static void Close(zip* archive);
  [[noreturn]] void Fail(const char* why) const;

  std::string name;
  std::unique_ptr<zip, void (*)(zip*)> archive;
};
