/*
 * Stores preferences, drops them from memory with Reset and reads them back from their file. That
 * shows which values reached the disk and which types they kept. The other tests put something
 * wrong at the file's path: broken content, a path too long for a neighbour, or a folder in the
 * way. In each case the preferences go on working, and no content is lost.
 */
#include "engine/data/preferences.h"

#include <gtest/gtest.h>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/base/log.h"
#include "engine/data/files.h"
#include "engine/data/temporary_folder.h"

namespace {

class PreferencesTest : public testing::Test {
 protected:
  ~PreferencesTest() override {
    // The listener of a test refers to a local variable that is gone by now, so it is taken away
    // before the engine resets and might still log.
    EngineLog::SetListener({});
    Engine::Reset();
  }

  const std::string file = Application::DataFolder() + "preferences.json";
};

}  // namespace

TEST_F(PreferencesTest, ValuesKeepTheirTypesOverASave) {
  EXPECT_EQ(Preferences::GetInt("TestGroup", -1), -1);
  Preferences::SetInt("product", 1);
  // The second value replaces the first together with its type.
  Preferences::SetText("product", "now a text");
  Preferences::SetFloat("volume \"x\"", 1);
  // Looks like a number but must come back as the text it was.
  Preferences::SetText("timeout", "5247041987654775807");
  Preferences::SetInt("gone", 1);
  Preferences::Delete("gone");
  Preferences::Save();
  Preferences::SetInt("unsaved", 1);
  // Forgets what is in memory, so everything below comes from the file, and what was set after the
  // save is lost.
  Preferences::Reset();

  EXPECT_EQ(Preferences::GetText("product"), "now a text");
  EXPECT_EQ(Preferences::GetInt("product", 7), 7) << "of another type";
  EXPECT_EQ(Preferences::GetFloat("volume \"x\""), 1);
  EXPECT_EQ(Preferences::GetText("timeout"), "5247041987654775807");
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_FALSE(Preferences::Has("unsaved"));
}

TEST_F(PreferencesTest, ABrokenFileIsKeptAndReported) {
  int errors = 0;
  EngineLog::SetListener([&](auto, auto, EngineLog::Kind kind) { errors += kind == EngineLog::Kind::Error; });
  std::string kept = file + ".broken";
  // In turn: cut off, no object at the top, a nested object as a value, and empty. The last is
  // sound JSON, but spaces stretch it to 2 << 20 bytes, two megabytes, which is more than is
  // accepted.
  for (std::string broken : {"{\"a\":1", "[1]", "{\"a\":{}}", "", "{\"a\":1}"}) {
    if (broken.ends_with("1}")) broken.resize(2 << 20, ' ');
    Files::Replace(file, broken);
    Preferences::Reset();
    EXPECT_FALSE(Preferences::Has("a"));
    // Compared outside the macro, so that a failure does not print two megabytes.
    EXPECT_TRUE(Files::Read(kept) == broken);
    EXPECT_FALSE(Files::Exists(file));
    // The files put aside stay there, so the next one gets another name. It has to be asked for
    // now, before the next round takes it.
    kept = Files::FreePath(file + ".broken");
  }
  EXPECT_EQ(errors, 5);
}

TEST_F(PreferencesTest, ABrokenFileThatCannotBePutAsideIsNoHindrance) {
  // Nothing keeps root from writing, but the system takes no longer path.
  constexpr size_t longestPath = 4095;
  TemporaryFolder disk;
  std::string folder = disk.Path();
  while (folder.size() + 200 < longestPath) folder += std::string(99, 'a') + '/';
  // Fills the path up to the limit. The sizeof counts 16 letters and the closing zero, and that
  // one extra makes room for the slash, so folder and file name together have exactly 4095
  // characters. Any ending added to put the file aside is then too long.
  folder += std::string(longestPath - folder.size() - sizeof "preferences.json", 'a') + '/';
  Application::SetDataFolder(folder);
  Files::Write(folder + "preferences.json", "{");
  Preferences::Reset();
  EXPECT_FALSE(Preferences::Has("a"));
  EXPECT_EQ(Files::Read(folder + "preferences.json"), "{");
}

TEST_F(PreferencesTest, AFailedSaveIsTriedAgain) {
  Preferences::SetInt("a", 1);
  // Makes a folder with the name of the preferences file, so the save cannot put its file there.
  Files::Replace(file + "/in the way", "");
  Preferences::Save();
  Files::Delete(file);
  // Nothing was set in between, so this writes only if the failed save left the change marked as
  // unsaved.
  Preferences::Save();
  Preferences::Reset();
  EXPECT_EQ(Preferences::GetInt("a"), 1);
}
