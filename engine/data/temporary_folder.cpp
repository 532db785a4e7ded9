/*
 * Makes a uniquely named folder with mkdtemp and deletes it on destruction, ignoring errors in
 * deleting.
 */
#include "engine/data/temporary_folder.h"

#include <stdlib.h>

#include <filesystem>

#include "engine/base/error.h"

TemporaryFolder::TemporaryFolder() : path(std::filesystem::temp_directory_path() / "brisvel-XXXXXX") {
  if (!mkdtemp(path.data())) throw IoError("no folder could be made in " + path);
  // mkdtemp needs the X's at the end, so the slash comes after.
  path += '/';
}

TemporaryFolder::~TemporaryFolder() {
  std::error_code ignored;
  std::filesystem::remove_all(path, ignored);
}
