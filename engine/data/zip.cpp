/*
 * Reads zip archives through libzip and turns its failures into exceptions. Open and FromBytes
 * each make a source, which OpenSource turns into an archive that the ZipArchive then owns.
 * Entries are addressed by index, so Find leads from a name to Read.
 */
#include "engine/data/zip.h"

#include <zip.h>

#include <cstdlib>
#include <cstring>

#include "engine/base/error.h"

namespace {

class OpeningError {
 public:
  OpeningError() { zip_error_init(&error); }
  ~OpeningError() { zip_error_fini(&error); }
  OpeningError(const OpeningError&) = delete;

  operator zip_error_t*() { return &error; }
  // The message is built while the error still exists, before the destructor releases it.
  [[noreturn]] void Throw(const std::string& name) {
    throw IoError(name + ": " + zip_error_strerror(&error));
  }

 private:
  zip_error_t error;
};

zip_t* OpenSource(zip_source_t* source, const std::string& name, OpeningError& error) {
  if (!source) error.Throw(name);
  zip_t* archive = zip_open_from_source(source, ZIP_RDONLY, error);
  if (archive) return archive;
  // An opened archive owns its source; after a failure it is still ours to free.
  zip_source_free(source);
  error.Throw(name);
}

}  // namespace

ZipArchive ZipArchive::Open(const std::string& path) {
  OpeningError error;
  // Start 0 and length -1 take the whole file.
  return {path, OpenSource(zip_source_file_create(path.c_str(), 0, -1, error), path, error)};
}

ZipArchive ZipArchive::FromBytes(std::string_view bytes, const std::string& name) {
  if (bytes.empty()) throw IoError(name + ": it is empty");
  // The archive frees its copy.
  void* copy = std::malloc(bytes.size());
  std::memcpy(copy, bytes.data(), bytes.size());
  OpeningError error;
  // The 1 hands the copy to the source, so the caller's bytes may go once this returns.
  return {name, OpenSource(zip_source_buffer_create(copy, bytes.size(), 1, error), name, error)};
}

// Discarding frees the archive without writing anything back.
void ZipArchive::Close(zip* archive) { zip_discard(archive); }

void ZipArchive::Fail(const char* why) const { throw IoError(name + ": " + why); }

int ZipArchive::Count() const { return static_cast<int>(zip_get_num_entries(archive.get(), 0)); }

std::string ZipArchive::Name(int entry) const {
  const char* found = zip_get_name(archive.get(), static_cast<zip_uint64_t>(entry), 0);
  if (!found) ThrowIndexOutOfRange(entry, Count());
  return found;
}

int ZipArchive::Find(const std::string& entry) const {
  return static_cast<int>(zip_name_locate(archive.get(), entry.c_str(), 0));
}

std::string ZipArchive::Read(int entry, size_t maxSize) const {
  std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(
      zip_fopen_index(archive.get(), static_cast<zip_uint64_t>(entry), 0), &zip_fclose);
  // The -1 of a failed Find ends here too: as an unsigned index it is far out of range.
  if (!file) Fail(zip_strerror(archive.get()));
  std::string content;
  char buffer[65536];
  zip_int64_t count;
  while ((count = zip_fread(file.get(), buffer, sizeof buffer)) > 0) {
    // Checked before appending, so content never exceeds maxSize. With a limit of 100000, blocks
    // of 65536 and 40000 bytes fail at the second.
    if (content.size() + static_cast<size_t>(count) > maxSize) Fail("an entry is too large");
    content.append(buffer, static_cast<size_t>(count));
  }
  // The loop ends with 0 at the end of the entry, but below 0 on an error, when content is
  // incomplete.
  if (count < 0) Fail(zip_file_strerror(file.get()));
  return content;
}
