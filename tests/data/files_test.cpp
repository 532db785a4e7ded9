/*
 * Writes, reads and deletes real files below the data folder and checks both the contents and the
 * exact error texts. Replace is the way in: it makes the missing folders, and when it fails the
 * old content must still be there. A second part checks that a lock file has one holder until that
 * holder lets go.
 */
#include "engine/data/files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>

#include "engine/app/application.h"
#include "engine/base/error.h"
#include "engine/data/file_lock.h"
#include "engine/data/temporary_folder.h"

namespace {

class FilesTest : public testing::Test {
 protected:
  ~FilesTest() override { Application::Reset(); }

  // The folder does not exist yet, so the first Replace has to make both levels. It is declared
  // before the file because the file's path is built from it.
  const std::string folder = Application::DataFolder() + "a/b/";
  const std::string file = folder + "save";
};

}  // namespace

TEST_F(FilesTest, ContentComesBackAsItWas) {
  // The length is given because the text begins with a zero byte, at which a plain C string would
  // end.
  std::string content("\0\r\n\xFF", 4);
  content += std::string(200000, 'x');
  Files::Replace(file, content);
  EXPECT_EQ(Files::Read(file), content);
  Files::Replace(file, "short");
  EXPECT_EQ(Files::Read(file), "short");
  Files::Replace(folder + "Map", "");
  EXPECT_EQ(Files::Names(folder), (List<std::string>{"Map", "save"})) << "nothing else is left behind";

  Files::Delete(folder);
  // Deleting what is already gone is no error.
  Files::Delete(folder);
  EXPECT_FALSE(Files::Exists(file));
  EXPECT_TRUE(Files::Names(folder).empty());
}

TEST_F(FilesTest, AFullDiskHarmsNothing) {
  Files::Replace(file, "old");
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  // Only the soft limit drops to 1000 bytes. The hard one stays, or the process could not raise
  // its limit again afterwards.
  rlimit full{1000, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  // By default this signal ends the process. Ignored, it lets the write of 5000 bytes fail with an
  // error that can be thrown.
  auto handler = std::signal(SIGXFSZ, SIG_IGN);
  EXPECT_THROW(Files::Replace(file, std::string(5000, 'x')), IoError);
  setrlimit(RLIMIT_FSIZE, &before);
  std::signal(SIGXFSZ, handler);
  EXPECT_EQ(Files::Read(file), "old");
  // A half-written file left beside the old one would make this two.
  EXPECT_EQ(Files::Names(folder).Count(), 1);
}

TEST_F(FilesTest, FailuresSayWhatFailed) {
  Files::Replace(file, "");
  auto textOf = [](auto call) -> std::string {
    try {
      call();
    } catch (const IoError& error) {
      return error.what();
    }
    return "nothing was thrown";
  };
  EXPECT_EQ(textOf([&] { Files::Read(folder + "none"); }),
            folder + "none cannot be opened: No such file or directory");
  EXPECT_EQ(textOf([&] { Files::Read(folder); }), folder + " cannot be read: Is a directory");
  // A file stands where a folder is needed, and the error names that file rather than the path
  // below it.
  EXPECT_EQ(textOf([&] { Files::Replace(file + "/x", ""); }), file + " cannot be made: Not a directory");
  // One never answers, the other never ends.
  mkfifo((folder + "pipe").c_str(), 0600);
  EXPECT_EQ(textOf([&] { Files::Read(folder + "pipe"); }), folder + "pipe is no ordinary file");
  EXPECT_EQ(textOf([&] { Files::Read("/dev/zero"); }), "/dev/zero is no ordinary file");
}

TEST(FileLockTest, HasOneHolderAtATime) {
  TemporaryFolder folder;
  auto first = FileLock::Take(folder.Path() + "lock");
  EXPECT_TRUE(first);
  EXPECT_FALSE(FileLock::Take(folder.Path() + "lock"));
  // Letting go of the holder frees the lock, so the same path can be taken again.
  first.reset();
  EXPECT_TRUE(FileLock::Take(folder.Path() + "lock"));
}
