/*
 * Checks how the application's notices reach components, and what it does with keys, folders,
 * addresses and the device's id. An Ear appends each notice to `heard`, and Frame empties that,
 * runs one frame and returns it, so a test compares a whole frame's order as one string. The
 * fixture gives each test a new listener and resets the engine afterwards.
 */
#include "engine/app/application.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/app/device.h"
#include "engine/app/engine.h"
#include "engine/input/input.h"
#include "engine/scene/object.h"

namespace {

std::string heard;

class Ear : public Component {
 public:
  void OnPause(bool paused) override { heard += paused ? "paused " : "resumed "; }
  void OnFocus(bool focused) override { heard += focused ? "focus " : "no focus "; }
  void OnQuit() override { heard += "quit "; }
  void OnFrame() override { heard += "frame "; }
};
const ComponentClass<Ear> registered("Ear");

class ApplicationTest : public testing::Test {
 protected:
  ApplicationTest() { Object::Create("listener")->Add<Ear>(); }
  ~ApplicationTest() override { Engine::Reset(); }

  static std::string Frame() {
    heard.clear();
    Engine::RunFrame(1 / 60.0);
    return heard;
  }
};

}  // namespace

TEST_F(ApplicationTest, NoticesComeInOrderAtTheStartOfAFrame) {
  Application::SetFocused(false);
  Application::SetPaused(true);
  // Nothing changes here, so "paused" is expected only once.
  Application::SetPaused(true);
  Application::SetPaused(false);
  EXPECT_EQ(Frame(), "no focus paused resumed frame ");
  EXPECT_EQ(Frame(), "frame ");
}

TEST_F(ApplicationTest, ClosingSavesFirstAndQuittingDoesNot) {
  Application::Close();
  Application::Quit();
  // Both requests wait for the next frame.
  EXPECT_FALSE(Application::IsOver());
  // The pause is the game's chance to save, and two requests still make one "quit".
  EXPECT_EQ(Frame(), "paused quit ");
  EXPECT_TRUE(Application::IsOver());
  EXPECT_EQ(Frame(), "") << "no frame follows";

  Engine::Reset();
  // The reset took the fixture's listener away.
  Object::Create("listener")->Add<Ear>();
  Application::Quit();
  Application::Close();
  EXPECT_EQ(Frame(), "quit ");
}

TEST_F(ApplicationTest, KeysAreLetGoWithTheFocus) {
  InputFeed::Key('w', true);
  Frame();
  // The key is never reported as released; losing the focus has to do that.
  Application::SetFocused(false);
  Frame();
  EXPECT_FALSE(Input::IsHeld('w'));
}

TEST_F(ApplicationTest, WithoutADesktopTheUsersOwnFilesAreOutOfReach) {
  std::string folder = Application::DataFolder();
  EXPECT_TRUE(folder.starts_with(std::filesystem::temp_directory_path().string())) << folder;
  EXPECT_TRUE(std::filesystem::is_empty(folder));
  Engine::Reset();
  EXPECT_FALSE(std::filesystem::exists(folder));
}

TEST_F(ApplicationTest, OnlyAddressesAreOpened) {
  EXPECT_TRUE(Application::OpenAddress("https://example.org/a b;c"));
  // These could pass for an option or a file, or have no scheme before the colon.
  for (const char* bad : {"--help", "/etc/passwd", "", ":x"})
    EXPECT_FALSE(Application::OpenAddress(bad)) << bad;
}

TEST_F(ApplicationTest, ADeviceKeepsItsRandomId) {
  EXPECT_EQ(Device::Id(), std::string(32, '0'));
  std::string folder = Application::DataFolder();
  Application::JoinDesktop();
  std::string id = Device::Id();
  EXPECT_EQ(id.size(), 32u);
  EXPECT_EQ(Device::Id(), id);
  // The id belongs to the data folder, so another folder gives another id.
  Application::SetDataFolder(folder + "another");
  EXPECT_NE(Device::Id(), id);
}
