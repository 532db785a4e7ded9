/*
 * Checks the log from the choice of channels to the report of a crash. SetupLogger names the
 * channels for plain and for debug lines, and what passes goes into a short history, which
 * GetLogStrings returns. ExceptionsHandler must be set up by Init; after that an exception ends
 * the game and leaves the report on the clipboard and in a file. Most crash tests place a Saboteur
 * and run frames, and then look at what was left behind.
 */
#include "game/core/log.h"

#include "engine/app/application.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/scene/object.h"
#include "game/core/analytics.h"
#include "game/core/build_version_holder.h"
#include "game/core/exceptions_handler.h"
#include "game/save/saves_manager.h"
#include "game/session/exit_script.h"
#include "tests/content/folder.h"
#include "tests/core/frames_test.h"

// Has a name that stacks can show.
class Saboteur : public Component {
 public:
  // Throws again each frame, so a policy that is switched on later still meets an exception.
  void OnFrame() override { throw GameError("a leak in " + Owner().Name()); }
  // A game that ends by a crash must not get the pause call on its way out.
  void OnPause(bool) override { ADD_FAILURE() << "the game was asked to save"; }
};
static const ComponentClass<Saboteur> registered("Saboteur");

namespace {

using Lvl = Log::Lvl;

class LogTest : public FramesTest {
 protected:
  // The first flag puts the facts about game and device in front, the second limits the length.
  // With both off this is the bare history.
  static std::string History() { return Log::GetLogStrings(false, false); }
  static std::string CrashFile() { return Application::DataFolder() + "last_crash.txt"; }
  static void Sabotage(const char* place) { Object::Create(place)->Add<Saboteur>(); }
};

// Shows the whole text on failure, which a bare find would not.
testing::AssertionResult Has(const std::string& text, std::string_view part) {
  if (text.find(part) != std::string::npos) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "no \"" << part << "\" in:\n" << text;
}

}  // namespace

TEST_F(LogTest, ListsSayWhichChannelsAreHeard) {
  Log::Out("nobody listens yet");
  EXPECT_EQ(History(), "");
  const char* allInfo = "[std]I a\r\n[Logo]I a\r\n[VDSClient]I a\r\n";
  // Channels to log, channels to debug, and the history expected. A channel in the debug list
  // alone gives no plain line. Empty names are skipped, but case and spaces count, so "logo" and "
  // std" match nothing. FullLogEnable works anywhere inside the text, in this spelling.
  // DeepSeaEventDialogNew stays silent even when named or when all is on.
  struct {
    const char *log, *dbg, *heard;
  } cases[] = {{"std;ExceptionHandler", "Logo", "[std]I a\r\n[Logo]D b\r\n"},
               {"Logo;;VDSClient", "", "[Logo]I a\r\n[VDSClient]I a\r\n"},
               {"logo; std;DeepSeaEventDialogNew", "nothing", ""},
               {"xFullLogEnablex", "fulllogenable", allInfo}};
  for (auto& c : cases) {
    Log::Reset();
    // Everything is switched on first to show that SetupLogger replaces the earlier choice and
    // does not add to it.
    Log::SetupLoggerFullEnable(true, true);
    Log::SetupLogger(c.log, c.dbg);
    for (Lvl channel : {Lvl::std, Lvl::Logo, Lvl::VDSClient, Lvl::DeepSeaEventDialogNew}) {
      Log::Out(channel, "a");
      Log::OutDebug(channel, "b");
    }
    EXPECT_EQ(History(), c.heard) << c.log;
  }
}

TEST_F(LogTest, ErrorsComeWithTheirCallersButNotTheLoggersOwn) {
  Log::SetupLogger("", "Sales");
  // Sales is in the debug list alone, so this is dropped and the debug error below is kept, marked
  // W.
  Log::OutError(Lvl::Sales, "unheard");
  Log::OutDebugError(Lvl::Sales, "no price");
  EXPECT_TRUE(History().starts_with("[Sales]W no price\r\n  at "));
  EXPECT_TRUE(Has(History(), "testing::Test::Run"));
  EXPECT_FALSE(Has(History(), "Log::"));
  // Skipping more callers than there are leaves an empty text.
  EXPECT_EQ(Log::GetStackTraceString(1000), "");
}

TEST_F(LogTest, TheHistoryIsShort) {
  Log::SetupLoggerFullEnable(true, false);
  for (int i = 1; i <= 150; ++i) Log::Out(ToText(i));
  // The history keeps 101 lines, here 50 to 150.
  EXPECT_TRUE(History().starts_with("[std]I 50\r\n"));
  EXPECT_TRUE(History().ends_with("[std]I 150\r\n"));

  // The line "[std]I 50" with its line end is 11 letters long and drops out when the next one
  // comes, so the history ends up at exactly 8000. The letter takes two bytes, which tells a count
  // of letters from one of bytes.
  std::string rest;
  while (TextLength(History() + "[std]I " + rest + "\r\n") < 8000 + 11) rest += "ж";
  Log::Out(rest);  // and the line of 50 goes
  EXPECT_EQ(Log::GetLogStrings(false, true), History());
  Log::Out("ß" + rest);
  std::string dump = Log::GetLogStrings(false, true);
  // The last 8000 letters and the "~" that marks the cut. It falls inside the earlier long line,
  // hence the "ж" after the mark.
  EXPECT_EQ(TextLength(dump), 8001);
  EXPECT_TRUE(dump.starts_with("~ж") && History().ends_with(dump.substr(1))) << "no letter is cut in two";
}

TEST_F(LogTest, TheDumpSaysWhatIsKnown) {
  // There is no profile yet, and the dump has to do without one.
  EXPECT_TRUE(Has(Log::GetLogStrings(true, true), "\n---\ncountry: unknown\nunknown\ndevId: 000"));
  Object::Create("Saves")->Add<SavesManager>();
  SavesManager::Profile()->analitics.FirstGameStartTime = Date(2030, 5, 1, 12);
  Analytics::country = "pt";
  Log::SetupLogger("std", "");
  Log::Out("ahoy");
  std::string dump = Log::GetLogStrings(true, true);
  EXPECT_TRUE(Has(dump, "\ncountry: pt\n2030-05-01 12:00:00\n"));
  EXPECT_TRUE(dump.ends_with("\n---\n[std]I ahoy\r\n"));
}

TEST_F(LogTest, AnExceptionEndsTheGameAndLeavesAReportOfTheFirstCause) {
  ExceptionsHandler::Init();
  Sabotage("the bow");
  Sabotage("the stern");
  // Both throw in this one frame, but the report keeps the first.
  Frames(1);
  EXPECT_TRUE(ExceptionsHandler::HasCrashed());
  Frames(1);
  EXPECT_TRUE(Application::IsOver());

  std::string version = "Version: " + std::string(Application::Version()) + " (";
  EXPECT_TRUE(Application::Clipboard().starts_with(version));
  EXPECT_TRUE(Application::Clipboard().ends_with("\n---\n")) << "all channels are off";
  std::string report = Files::Read(CrashFile());
  // With all channels off the history is empty, so the file adds the exception to what the
  // clipboard has.
  EXPECT_TRUE(report.starts_with(Application::Clipboard()));
  EXPECT_TRUE(Has(report, "a leak in the bow\n"));
  EXPECT_TRUE(Has(report, "at Saboteur::OnFrame"));
  EXPECT_FALSE(Has(report, "stern"));
}

TEST_F(LogTest, ThePolicyCanBeSwitchedOffAndMindsOnlyExceptions) {
  Log::SetupLogger("std;ExceptionHandler", "");
  ExceptionsHandler::Init();
  // A second Init must change nothing, not even add a line.
  std::string once = History();
  ExceptionsHandler::Init();
  EXPECT_EQ(History(), once);
  Log::OutError("only an error");
  // This is a switch and not a count: switched off twice, it comes back with a single Restore.
  for (int i = 0; i < 2; ++i) ExceptionsHandler::DisableCrashOnException();
  Sabotage("the hold");
  Frames(2);
  EXPECT_FALSE(Application::IsOver() || ExceptionsHandler::HasCrashed());
  EXPECT_EQ(Application::Clipboard(), "");

  ExceptionsHandler::RestoreCrashOnException();
  Frames(2);
  EXPECT_TRUE(Application::IsOver());
  EXPECT_TRUE(Has(Application::Clipboard(), "[std]E Exception has been thrown."));
  EXPECT_TRUE(Has(Application::Clipboard(), "a leak in the hold"));
  // The ExceptionHandler channel is on here, so the exception is already in the history and the
  // file needs no addition.
  EXPECT_EQ(Files::Read(CrashFile()), Application::Clipboard());
}

TEST_F(LogTest, TheGameEndsEvenWhenItsFolderIsBroken) {
  // Puts a folder where each of these files belongs, so the report cannot be written and the
  // device has no readable id.
  for (const char* file : {"last_crash.txt", "device-id"})
    Files::Replace(Application::DataFolder() + file + "/in-the-way", "");
  ExceptionsHandler::Init();
  Sabotage("the bow");
  Frames(2);
  EXPECT_TRUE(Application::IsOver());
  EXPECT_TRUE(Has(Application::Clipboard(), "devId: unknown\n"));
}

TEST_F(LogTest, WhatFailsOnTheWayOutIsNoCrash) {
  ExceptionsHandler::Init();
  ExitScript::OnButtonExitClick();
  // The player is already leaving, so this exception must not produce a report.
  EngineLog::Exception("too late", "");
  Frames(1);
  EXPECT_TRUE(Application::IsOver());
  EXPECT_FALSE(Files::Exists(CrashFile()));
}

TEST_F(LogTest, TheBuildVersionIsLookedForUntilItIsFound) {
  ContentFolder content;
  EXPECT_EQ(BuildVersionHolder::GetBuildVersion(), "(0000)");
  EXPECT_FALSE(BuildVersionHolder::IsLoaded());
  content.Write("texts/build_ver.txt", "(0815)\n");
  Assets::Release();
  EXPECT_EQ(BuildVersionHolder::GetBuildVersion(), "(0815)");
  EXPECT_TRUE(BuildVersionHolder::IsLoaded());
}
