/*
 * Packs a few entries into an archive on disk and reads them through both ways of opening, from a
 * file and from bytes in memory. Both must give the same names, positions and contents. Broken
 * input has to end in an error, whether the archive itself is missing or senseless or a single
 * entry is damaged.
 */
#include "engine/data/zip.h"

#include <gtest/gtest.h>

#include "engine/app/application.h"
#include "engine/base/error.h"
#include "engine/data/files.h"
#include "tests/data/zipped.h"

namespace {

class ZipTest : public testing::Test {
 protected:
  // The body runs after the members below are initialised, so the path and the entries are ready.
  ZipTest() { Files::Replace(path, Zipped(entries)); }
  ~ZipTest() override { Application::Reset(); }

  // A name with a slash, a name beyond ASCII with nothing in it, and one entry too large for a
  // single small buffer.
  const std::vector<std::pair<std::string, std::string>> entries = {
      {"users/anna", "{\"ship\":1}"}, {"Борис", ""}, {"large", std::string(200000, '7')}};
  const std::string path = Application::DataFolder() + "users.zip";
};

}  // namespace

TEST_F(ZipTest, EntriesAreReadFromAFileAndFromMemory) {
  std::string bytes = Files::Read(path);
  for (const ZipArchive& archive : {ZipArchive::Open(path), ZipArchive::FromBytes(bytes, "download")}) {
    ASSERT_EQ(archive.Count(), 3);
    for (int i = 0; i < 3; ++i) {
      auto& [name, content] = entries[static_cast<size_t>(i)];
      EXPECT_EQ(archive.Name(i), name);
      EXPECT_EQ(archive.Find(name), i);
      EXPECT_EQ(archive.Read(i), content);
    }
    // Only the whole name counts, and the entry is called "users/anna".
    EXPECT_EQ(archive.Find("anna"), -1);
    EXPECT_THROW(archive.Name(3), IndexOutOfRange);
    // A wrong index is an IoError here, while Name throws IndexOutOfRange.
    EXPECT_THROW(archive.Read(-1), IoError);
    EXPECT_THROW(archive.Read(2, 199999), IoError) << "unpacks to more than the caller allows";
    // The limit itself is still allowed.
    EXPECT_EQ(archive.Read(2, 200000).size(), 200000u);
  }
}

TEST_F(ZipTest, WhatIsBrokenIsSaid) {
  EXPECT_THROW(ZipArchive::Open(path + "x"), IoError);
  EXPECT_THROW(ZipArchive::FromBytes("", "download"), IoError);
  EXPECT_THROW(ZipArchive::FromBytes("<html>not found</html>", "download"), IoError);
  std::string bytes = Files::Read(path);
  // Works because so short an entry is stored as it is, so its text can be found in the archive.
  // Names and sizes stay right, and only the content no longer fits its checksum.
  bytes[bytes.find("ship")] = 'S';
  EXPECT_THROW(ZipArchive::FromBytes(bytes, "download").Read(0), IoError) << "the checksum is compared";
}
