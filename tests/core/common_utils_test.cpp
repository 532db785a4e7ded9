/*
 * Checks how numbers are read, how the list of devices and other files are downloaded, how the
 * list of levels is matched and how the internet probe answers. Replies are scripted per address,
 * so a test decides what the network says and how late. FetchList puts the address and file name
 * into the remote settings, starts the download and runs frames, after which the static lookups
 * show which list is in force.
 */
#include "game/core/common_utils.h"

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/base/time.h"
#include "engine/data/files.h"
#include "engine/data/network.h"
#include "engine/data/preferences.h"
#include "engine/scene/world.h"
#include "game/core/internet_checker.h"
#include "game/core/nimbus_remote_settings.h"
#include "tests/core/frames_test.h"
#include "tests/data/zipped.h"

namespace {

using Remote = NimbusRemoteSettings;

class CommonUtilsTest : public FramesTest {
 protected:
  // The reply must be scripted before the download starts, and the two frames give it time to
  // arrive and be unpacked.
  void FetchList(const std::string& url, const std::string& name, NetworkReply reply) {
    Remote::enabledDevicesBlacklistURL = url;
    Remote::enabledDevicesBlacklistFilename = name;
    Network::Script(url, std::move(reply));
    utils->InitDownloadingBlacklistFile();
    Frames(2);
  }
  // The list is expected from the last entry of the archive; the first holds a row that would
  // answer "wrong". The odd name of the last entry must not matter, as the file is named by the
  // settings.
  static NetworkReply Archive(const std::string& list) {
    return {.status = 200, .body = Zipped({{"first", "Tab\t30\twrong"}, {"../last", list}})};
  }

  Ref<CommonUtils> utils = Object::Create("Utils")->Add<CommonUtils>();
  // Taken before the test acts, so that an equal count at the end proves that failures were
  // handled without a logged exception.
  int exceptions = EngineLog::ExceptionCount();
};

}  // namespace

TEST_F(CommonUtilsTest, BothMarksAreTheDecimalPoint) {
  // Spaces around the number and a trailing \r are allowed, and an exponent too.
  for (const char* text : {"1.5", "1,5", " +1,50\r", "15e-1"})
    EXPECT_EQ(CommonUtils::ParseFloat(text), 1.5f) << text;
  EXPECT_EQ(CommonUtils::ParseDouble("-0,1"), -0.1);
  // The whole text has to be one number: two marks, an inner space or a trailing letter are
  // refused, and so is 1e99, which no float can hold.
  for (const char* text : {"", "1,000.5", "1 000", "2x", "nan", "1e99"})
    EXPECT_THROW(CommonUtils::ParseFloat(text), FormatError) << text;
}

TEST_F(CommonUtilsTest, TheListOfDevicesIsFetchedWhenItIsNewOrGone) {
  // The row "short" has too few columns and is passed over, a fourth column is ignored, and of two
  // rows for Tab 30 the earlier wins. Lines may end with or without \r.
  NetworkReply list =
      Archive("short\r\nTab\t29\tads\r\nTab\t30\tfirebase\tmore\r\nTab\t30\tlate\nX\tx\t-\nPad\t30\tads");
  FetchList("https://cdn.example/1", "list.txt", list);
  EXPECT_EQ(CommonUtils::IsDevicesInDevicesBlacklist("Tab", 30), "firebase");
  EXPECT_EQ(CommonUtils::IsDevicesInDevicesBlacklist("Tab", 29), "ads");
  // Names are compared with their case.
  EXPECT_EQ(CommonUtils::IsDevicesInDevicesBlacklist("tab", 30), "");
  EXPECT_EQ(CommonUtils::IsDevicesInDevicesBlacklist("Pad", 30), "") << "a broken line ends the list";

  Preferences::Reset();
  FetchList("https://cdn.example/1", "list.txt", list);
  // The address is known and the file is there, so nothing was sent.
  EXPECT_EQ(Network::Sent().size(), 1u);
  // With its file gone the list is fetched again, though the address is the same.
  Files::Delete(CommonUtils::DownloadPath("list.txt"));
  FetchList("https://cdn.example/1", "list.txt", list);
  EXPECT_EQ(Network::Sent().size(), 2u);
  // A new address is enough to replace a list that is still in place.
  FetchList("https://cdn.example/2", "list.txt", Archive("Tab\t30\tnew"));
  EXPECT_EQ(CommonUtils::IsDevicesInDevicesBlacklist("Tab", 30), "new");
}

TEST_F(CommonUtilsTest, ABadDownloadLeavesTheOldList) {
  FetchList("https://cdn.example/old", "list.txt", Archive("Tab\t30\told"));
  std::string good = Archive("Tab\t30\tnew").body;
  // In turn: no connection, a good archive under a bad status, a page instead of an archive, an
  // empty body, half an archive, and a list that unpacks to 17825792 bytes.
  NetworkReply replies[] = {{.error = "no line"},
                            {.status = 404, .body = good},
                            {.status = 200, .body = "<html>Sign in to this network</html>"},
                            {.status = 200},
                            {.status = 200, .body = good.substr(0, good.size() / 2)},
                            Archive(std::string(17 << 20, 'x'))};
  for (const NetworkReply& reply : replies) {
    FetchList("https://cdn.example/new", "list.txt", reply);
    EXPECT_EQ(CommonUtils::IsDevicesInDevicesBlacklist("Tab", 30), "old") << &reply - replies;
    // The address is remembered after a success alone, so the new one is tried again on the next
    // call.
    EXPECT_EQ(Preferences::GetText("blacklistUrl"), "https://cdn.example/old");
  }
  EXPECT_EQ(EngineLog::ExceptionCount(), exceptions);
}

TEST_F(CommonUtilsTest, NoNameLeadsOutOfTheDownloads) {
  // The saved text has the shape of a list, so a lookup that read this file would answer
  // "private".
  std::string save = Application::DataFolder() + "nw_save10.save", saved = "Tab\t30\tprivate";
  Files::Replace(save, saved);
  Network::Script("https://cdn.example/file", {.status = 200, .body = "file"});
  // A plain name is fine even when a save is called the same, because the file goes into the
  // downloads folder.
  utils->LoadFileFromURL("https://cdn.example/file", "nw_save10.save");
  for (const std::string& name :
       {std::string("../nw_save10.save"), save, std::string(".."), std::string("")}) {
    utils->LoadFileFromURL("https://cdn.example/file", name);
    FetchList("https://cdn.example/list", name, Archive("Tab\t30\tads"));
    EXPECT_EQ(CommonUtils::IsDevicesInDevicesBlacklist("Tab", 30), "") << name;
  }
  // The one request is that of the plain name; the four bad names were refused before anything was
  // sent.
  EXPECT_EQ(Network::Sent().size(), 1u);
  EXPECT_EQ(Files::Read(save), saved);

  // A failed reply must leave the file of the earlier download as it was.
  Network::Script("https://cdn.example/file", {.status = 500, .body = "sorry"});
  utils->LoadFileFromURL("https://cdn.example/file", "nw_save10.save");
  Frames(2);
  EXPECT_EQ(Files::Read(Application::DataFolder() + "downloads/nw_save10.save"), "file");
  EXPECT_EQ(EngineLog::ExceptionCount(), exceptions);
}

TEST_F(CommonUtilsTest, TheListOfLevelsHoldsOnlyWhenItSaysTrue) {
  // The first word switches the list on, in either case. Levels are compared as whole numbers, so
  // 300 does not hold 30, and a word that is no number is skipped.
  for (auto [list, holds] : {std::pair("TRUE,29,30", true),
                             {"true,x,30", true},
                             {"false,30", false},
                             {"true,300", false},
                             {"true", false},
                             {"", false}}) {
    Remote::enabledApplovinApiBlacklist = list;
    EXPECT_EQ(CommonUtils::IsDevicesInApplovineBlacklist(30), holds) << list;
  }
}

TEST_F(CommonUtilsTest, TheProbeAnswersOnceAndInRealTime) {
  Ref<InternetChecker> checker = Object::Create("Checker")->Add<InternetChecker>();
  checker->ip = "192.0.2.1";
  Ref<Object> asker = Object::Create("Asker");
  std::string answers;
  auto check = [&] { checker->Check(asker, [&](bool isReached) { answers += isReached ? "y" : "n"; }); };
  // Game time stands still for the whole test, so a limit measured in it would never run out.
  Time::SetScale(0);

  Network::ScriptPluggedIn(false);
  // Without a network the answer comes inside the call, before any frame has run.
  check();
  EXPECT_EQ(answers, "n");

  Network::ScriptPluggedIn(true);
  // The first check gets its reply after 30 seconds and the second after 1. The second says "y"
  // early, the first is given up at about 10 seconds with "n", and its late reply adds nothing.
  Network::Script("tcp://192.0.2.1:443", NetworkReply(), 30);
  check();
  Network::Script("tcp://192.0.2.1:443", NetworkReply(), 1);
  check();
  Seconds(9.9);
  EXPECT_EQ(answers, "ny");
  Seconds(0.2);
  EXPECT_EQ(answers, "nyn");

  check();
  // A check whose asker is gone must not call back.
  World::Destroy(asker);
  Seconds(30);
  EXPECT_EQ(answers, "nyn");
}
