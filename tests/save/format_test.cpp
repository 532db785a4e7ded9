/*
 * Pins down the save format from both sides. What the game writes is compared with golden files,
 * headers and exact strings; what it reads is written by hand, with values out of range, short
 * lists, unknown members and scripts that no longer match. The expectations thus record how each
 * flaw is mended while loading. Golden supplies the expected text, and the tests reach the records
 * through Start or directly through SaveJson and SavesManager.
 */
#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/digest.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "game/save/save_data_events.h"
#include "game/save/save_json.h"
#include "game/session/save_load_utils.h"
#include "tests/game_test.h"

// Players' files of today have to be read in ten years: a test here that fails means that the code is wrong.

namespace {

using SaveFormat = GameTest;

// Without its line breaks.
std::string Golden(const char* name) {
  // The writer puts everything on one line, while a golden file may be broken for reading. Only
  // the breaks are removed: a blank used for indenting would count as a difference.
  return ReplaceAll(Files::Read(Assets::Root() + "../tests/save/" + name), "\n", "");
}

TEST_F(SaveFormat, NewRecordsEqualTheirGoldenFiles) {
  // No game is started here, so the test sets the clock itself before the profile is made.
  Clock::Set(now);
  EXPECT_EQ(SaveJson::Write(SavesManager::CreateProfile()), Golden("new_profile.json"));
  SaveDataSettings settings;
  // The golden file holds the settings as CheckValues leaves them.
  settings.CheckValues();
  EXPECT_EQ(SaveJson::Write(settings), Golden("new_settings.json"));
}

TEST_F(SaveFormat, FilesHaveTheirHeaders) {
  Start();
  Close();
  // The settings carry no hash, so a player may edit them by hand. The two halves of a game do, as
  // the events show below.
  EXPECT_TRUE(Files::Read(data.Path() + "Settings/settings.bsf").starts_with("BSF\n{\"version\":1,"));
  std::string events = Files::Read(data.Path() + "2030-05-01-12-00-00/events.bsf");
  std::string body = events.substr(events.find('\n') + 1);
  EXPECT_TRUE(body.starts_with(R"({"events":[)"));
  // The hash covers the body alone, without the header and its line break.
  EXPECT_EQ(events, "BSF" + Sha256(body) + "\n" + body);
}

TEST_F(SaveFormat, FilesWrittenByHandLoad) {
  // With two commands, step 1 is the last. The events below put the legend there, so it counts as
  // done.
  scripts = {{.ID = "Legend", .IS_LEGEND = true, .SCR = List<CMD>(2), .ENABLE = 1}};
  // Writes as an editor might: a byte order mark in front and CRLF after the header. The hash
  // still has to fit the body, or the file would be set aside.
  auto write = [&](const char* name, const std::string& body) {
    Files::Replace(data.Path() + "2029-01-01-00-00-00/" + name,
                   "\xEF\xBB\xBF"
                   "BSF" +
                       Sha256(body) + "\r\n" + body);
  };
  write("profile.bsf", R"({"version": 1, "playerName": "Mara", "parrot": {"name": "Polly"}, "morale": 140,
      "piastresAmount": -5, "respawnMap": -1, "itemProduct": [23], "itemCount": [9], "skills": null,
      "map": {"year": 1650, "month": 0}, "fractions": {"count": 2, "fractionToPlayer": [5]},
      "achievements": {"achievementValues": [0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,30]},
      "partInShopManager": {"ShopsList": [{"city": "Port", "ammountOfPayment": 40}]},
      "purchases": {"noAdsPurchased": 7, "processedTransactions": ["a"]}, "UseAltMonetization": false})");
  // There is no script "Gone" and no member "mood"; neither keeps the rest from loading.
  write("events.bsf", R"({"events": [{"id": "Gone", "EXE": 9}, {"id": "Legend", "EXE": 1, "mood": 3}]})");
  // Whatever follows BSF on the first line of the settings is ignored.
  Files::Replace(data.Path() + "Settings/settings.bsf", R"(BSF and so on
      {"language": 9, "difficulty": 2, "UISize": -100, "soundVolume": 0.4, "keys": [1, 2], "GraphicsQuality": 9})");
  Start();

  const SaveDataProfile& profile = Profile();
  EXPECT_EQ(profile.playerName, "Mara");
  EXPECT_EQ(profile.version, 2);
  EXPECT_TRUE(profile.tutorialFinished);
  // Numbers out of range are moved to a limit: morale from 140 to 70, gold from -5 to 0, the year
  // from 1650 to 1700.
  EXPECT_EQ(profile.morale, 70);
  EXPECT_EQ(profile.piastresAmount, 0);
  EXPECT_EQ(profile.respawnMap, 0);
  EXPECT_EQ(profile.currentArtefactPower, 130);
  // Short lists are filled up to their full length and keep what they had: the one stack in the
  // file is still 9 of goods 23.
  EXPECT_EQ(profile.itemCount.Count(), 1200);
  EXPECT_EQ(profile.GetTowarCountUNIVERSAL(23, 0), 9);
  EXPECT_EQ(profile.map.year, 1700);
  EXPECT_EQ(profile.map.day, 26);
  EXPECT_EQ(profile.fractions.fractionToPlayer.Count(), 9);
  EXPECT_EQ(profile.partInShopManager.ShopsList[0].ammountOfPayment, 40);
  EXPECT_EQ(profile.purchases.noAdsPurchased, 1);
  EXPECT_TRUE(profile.purchases.IsTransactionProcessed("a"));
  // The file has this name with a capital U and a boolean; it is read all the same and written
  // back as a number.
  EXPECT_NE(SaveJson::Write(profile).find(R"("useAltMonetization":0)"), std::string::npos);
  EXPECT_EQ(profile.statistics.legendsDone, 1) << "counted anew for an old profile";

  // An unknown language becomes English. Difficulty 2 and UISize -100 end at the nearest limit,
  // 1.4 and -150.
  EXPECT_EQ(Settings().language, GameLanguage::English);
  EXPECT_EQ(Settings().difficulty, 1.4f);
  EXPECT_EQ(Settings().UISize, -150);
  EXPECT_EQ(Settings().soundVolume, 0.4f);
  EXPECT_EQ(Settings().waterQuality, 3);
  // Two keys were given, so the others, such as key 43, keep their defaults.
  EXPECT_EQ(Settings().keys[1], 2);
  EXPECT_EQ(Settings().keys[43], 'c');
}

TEST_F(SaveFormat, EventsLeaveOutTheirDefaults) {
  // Idle has nothing to tell but its id. In Hunt a held 0 is written as intP, while the command
  // with nullopt becomes {}, so the two stay distinct.
  scripts = {
      {.ID = "Idle"},
      {.ID = "Lesson",
       .SCR = {{.type = CommandTypes::CreateQuestTemplate, .param_str = {"lesson"}}},
       .ENABLE = 1},
      {.ID = "Hunt",
       .SCR = {{.param_int_save = int_z(0), .param_bool = {true, false}}, {.param_int_save = std::nullopt}},
       .ENABLE = 1,
       .EXE = 1,
       .DaysTo_Block = 4,
       .ShowOnMap = false},
  };
  Start();
  EXPECT_EQ(SaveJson::Write(SaveLoadUtils::GetEventsSaveData()),
            R"({"events":[{"id":"Idle","commands":[]},{"id":"Lesson","commands":[{}]},)"
            R"({"id":"Hunt","enabled":true,"EXE":1,"toBlock":4,"showOnMap":false,)"
            R"("commands":[{"intP":0,"boolP":[true,false]},{}]}]})");
}

TEST_F(SaveFormat, ProgressFitsScriptsThatHaveChanged) {
  // Hunt has three commands here and four in the save below. Its commands also differ in their
  // flags and in whether they hold a number, so each mismatch has a command of its own.
  scripts = {{.ID = "Hunt",
              .SCR = {{.param_int_save = int_z(5), .param_bool = {false, false, false}},
                      {.type = CommandTypes::ShowChoiceWindow,
                       .param_str = List<std::string>(7),
                       .param_bool = {false, false, false}},
                      {.param_int_save = std::nullopt, .param_bool = {false}}}},
             {.ID = "Cut", .SCR = {{}, {.param_int_save = int_z(0)}}},
             {.ID = "Cut-done", .SCR = {{}, {}}},
             {.ID = "New", .SCR = {{}, {}}}};
  Start();
  // Gives New some progress of the running game, which loading has to take away.
  Script("New").MoveTo(1);
  SavesManager::ApplyLoadedEvents(SaveJson::ReadEvents(
      R"({"events":[{"id":"Hunt","EXE":1,"commands":[{"journP":2,"boolP":[true,true]},{"boolP":[true]},)"
      R"({"intP":8,"boolP":[true,true]},{"intP":1}]},{"id":"Cut","enabled":true,"EXE":5,"commands":[{},{"intP":8}]},)"
      R"({"id":"Cut-done","EXE":5}]})"));

  const List<CMD>& steps = Script("Hunt").SCR;
  // The save has no intP for this command. That reads as -1 and doesn't leave the script's 5.
  EXPECT_EQ(*steps[0].param_int_save, -1);
  EXPECT_EQ(*steps[0].param_journ_save, 2);
  // Two flags saved for three: the first two are taken, the third keeps its value from the script.
  EXPECT_TRUE(steps[0].param_bool[1] && !steps[0].param_bool[2]);
  EXPECT_FALSE(steps[1].param_bool[0]) << "a choice keeps the flags of its script";
  // Two flags saved for one, and an intP for a command without a number: what has no place in the
  // script is dropped.
  EXPECT_TRUE(steps[2].param_bool[0] && !steps[2].param_int_save);
  // The saved step 5 lies beyond the two commands of Cut. It is enabled, so it starts again at
  // step 0, and its number is the script's 0, not the saved 8.
  EXPECT_EQ(std::tuple(Script("Cut").ENABLE.Get(), Script("Cut").EXE.Get(),
                       Script("Cut").SCR[1].param_int_save->Get()),
            std::tuple(1, 0, 0))
      << "a script that is shorter by now begins anew";
  // Not enabled in the save and past its end, so it stands at the last step, 1 of 0 and 1.
  EXPECT_EQ(Script("Cut-done").EXE, 1) << "and stays finished";
  EXPECT_EQ(Script("New").EXE, 0) << "what the save does not know is not that of the former game";
}

}  // namespace
