/*
 * Builds a zip archive in a temporary folder with libzip and returns its bytes, so that tests need
 * no archive of their own on disk.
 */
#pragma once

#include <zip.h>

#include <string>
#include <vector>

#include "engine/data/files.h"
#include "engine/data/temporary_folder.h"

// The bytes of an archive with these names and contents.
inline std::string Zipped(const std::vector<std::pair<std::string, std::string>>& entries) {
  TemporaryFolder folder;
  std::string path = folder.Path() + "/archive.zip";
  zip_t* archive = zip_open(path.c_str(), ZIP_CREATE, nullptr);
  // The buffers are not copied, and libzip reads them when it closes the archive, so the entries
  // must live until then.
  for (auto& [name, content] : entries)
    zip_file_add(archive, name.c_str(), zip_source_buffer(archive, content.data(), content.size(), 0), 0);
  // Only this writes the file, so it has to come before the read.
  zip_close(archive);
  return Files::Read(path);
}
