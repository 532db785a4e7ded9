// The program that shows reminders once the game is gone.

#include <stdlib.h>

#include <gtest/gtest.h>

#include "engine/app/background_program.h"
#include "engine/data/files.h"
#include "engine/data/temporary_folder.h"
#include "game/services/reminder_list.h"
#include "tests/app/desktop_bus.h"

namespace {

class Remind : public testing::Test {
 protected:
  // Members are built before this body runs, so the bus already has an address to give; the
  // program starts later, in the test, when the variable is set.
  Remind() { setenv("DBUS_SESSION_BUS_ADDRESS", bus.Address().c_str(), 1); }
  ~Remind() override { unsetenv("DBUS_SESSION_BUS_ADDRESS"); }

  TemporaryFolder folder;
  // Initialised from folder, so it must stay declared below it.
  std::string path = folder.Path() + "reminders.txt";
  DesktopBus bus;
  BackgroundProgram program;
};

}  // namespace

TEST_F(Remind, ShowsEachInItsTimeUntilSomebodyPlaysAgain) {
  Date start = Clock::UtcNow();
  auto in = [&](double seconds) { return start + TimeSpan::FromSeconds(seconds); };
  // The limit counts from start, not from the call, so time spent in an earlier wait is not
  // granted again.
  auto serveUntil = [&](double seconds, size_t most) {
    while (bus.shown.size() < most && Clock::UtcNow() < in(seconds)) bus.Serve(50);
  };
  Files::Write(path, ReminderList::Print({{in(2), "Second", "a gift"},
                                          {in(0), "Refused", "by the desktop"},
                                          {in(0), "First", "the wind"},
                                          {in(-3600), "Late", "the machine has slept"},
                                          {in(3), "Third", "somebody plays"}}));
  bus.refused = "Refused";
  program.Start("brisvel-remind", {"Brisvel", path});
  serveUntil(20, 1);
  EXPECT_EQ(bus.shown, std::vector<std::string>{"First: the wind"});
  serveUntil(20, 2);
  EXPECT_GE(Clock::UtcNow(), in(2));
  // Third is due at second 3. The file goes before that, and waiting until second 4 shows that it
  // stays away.
  Files::Delete(path);
  serveUntil(4, 3);
  EXPECT_EQ(bus.shown, (std::vector<std::string>{"First: the wind", "Second: a gift"}));
}
