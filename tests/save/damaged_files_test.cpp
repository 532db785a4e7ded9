/*
 * Plays three hours, damages a file they left, starts again and checks what the game falls back
 * to, what it logs and what it keeps. PlayThreeHours makes one save folder per hour plus the
 * shared settings, StartWith plants the damage and captures the log of the next start, and
 * ExpectSetAside compares the Damaged folder and then deletes it. Since gold and quest step equal
 * the hour, a single number tells which save was loaded. The loops end a case with Engine::Reset
 * and put back what the last start moved away.
 */
#include <set>

#include "engine/base/text.h"
#include "engine/data/bytes.h"
#include "engine/data/files.h"
#include "game/core/v_core.h"
#include "game/save/save_text_format.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/new_global_map.h"
#include "tests/game_test.h"

// Whatever lies in the data folder, the game starts with the best that is left, and destroys nothing.

namespace {

using SaveTextFormat::Hash;
using SaveTextFormat::Wrap;

class DamagedFiles : public GameTest {
 protected:
  // Three hours of play: in each, gold and the quest's step are the hour's number.
  void PlayThreeHours() {
    // Five commands, so that the steps 1 to 3 all lie inside the script.
    scripts = {{.ID = "Hunt", .SCR = List<CMD>(5)}};
    for (int hour = 1; hour <= 3; ++hour) {
      // The save folder is named after this moment, so each hour gets one of its own: hour 3
      // becomes 2030-05-01-03-00-00.
      now = Date(2030, 5, 1, hour);
      Start();
      Profile().piastresAmount = hour;
      Script("Hunt").EXE = hour;
      // Differs from the 1 of fresh settings, so that a test can tell whether the settings were
      // read or begun anew.
      Settings().difficulty = 1.25f;
      Close();
    }
  }
  std::string File(int hour, const char* name) const {
    // The fixed 0 before the hour makes this right for the hours 1 to 9.
    return data.Path() + "2030-05-01-0" + std::to_string(hour) + "-00-00/" + name;
  }

  // Gives the log of that start.
  std::string StartWith(const std::string& file, const std::string& content) {
    Files::Replace(file, content);
    // Captures from here, so that nothing logged while the hours were played can pass for a
    // message of this start.
    testing::internal::CaptureStderr();
    Start();
    Play();
    return testing::internal::GetCapturedStderr();
  }
  // With the good half of the same save, if it has one.
  void ExpectSetAside(const std::string& file, const std::string& content, const std::string& log,
                      const std::string& goodHalf = "") {
    EXPECT_NE(log.find("Save file " + file + " broken"), std::string::npos) << log;
    // Contents are compared, not names. As sets, equal files count once, which the case "swapped
    // with its partner" needs: there the damaged content and the good half are the same text.
    std::set<std::string> kept, expected{content};
    for (const std::string& name : Files::Names(data.Path() + "Damaged"))
      kept.insert(Files::Read(data.Path() + "Damaged/" + name));
    // An empty goodHalf means that none is expected. Empty content stays in the set above, as a
    // file of no bytes has to be kept too.
    if (!goodHalf.empty()) expected.insert(goodHalf);
    EXPECT_TRUE(kept == expected);
    // The next case must not find the files of this one.
    Files::Delete(data.Path() + "Damaged");
  }
};

// One bad half costs the whole third hour: its sound partner is set aside as well, and both gold
// and quest step come from hour 2, so halves of different hours are never mixed.
TEST_F(DamagedFiles, FallBackToTheNextOlderBackupWhoseHalvesAreGood) {
  PlayThreeHours();
  // The settings begin with the four characters "BSF\n" and no hash, so substr(4) below leaves
  // their bare JSON. Wrapped with a valid hash, it can be refused for its content alone.
  std::string settings = Files::Read(data.Path() + "Settings/settings.bsf");
  for (bool isProfile : {true, false}) {
    std::string file = File(3, isProfile ? "profile.bsf" : "events.bsf");
    std::string partnersFile = File(3, isProfile ? "events.bsf" : "profile.bsf");
    std::string good = Files::Read(file), partner = Files::Read(partnersFile);
    // The header is "BSF" and 64 hex digits, 67 characters before the line break. The first 30
    // therefore end inside the hash, and upper case changes just those 67. The oversized case adds
    // 17 MiB of blanks, which JSON allows, so that its size is the one thing wrong.
    std::string body = good.substr(good.find('\n') + 1);
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"cut off", good.substr(0, good.size() - 9)},
        {"cut off in its header", good.substr(0, 30)},
        {"zeros", std::string(good.size(), '\0')},
        {"edited", good + " "},
        {"a hash in capitals", ToUpper(good.substr(0, 67)) + good.substr(67)},
        {"without a hash", Wrap(body, Hash::None)},
        {"no JSON", Wrap("{\"version\":", Hash::Checked)},
        {"nested without end", Wrap(std::string(100'000, '['), Hash::Checked)},
        {"a member of the wrong kind", Wrap(R"({"morale":"high","events":7})", Hash::Checked)},
        {"swapped with its partner", partner},
        {"swapped with the settings", Wrap(settings.substr(4), Hash::Checked)},
        {"of another program", Wrap(R"({"highscore":12})", Hash::Checked)},
        {"a picture", "\x89PNG\r\n\x1a\n"},
        {"oversized", Wrap(body + std::string(17 << 20, ' '), Hash::Checked)},
    };
    for (const auto& [name, content] : cases) {
      SCOPED_TRACE(file + ": " + name);
      // The start of the previous case has moved the good half away together with the bad one.
      Files::Replace(partnersFile, partner);
      ExpectSetAside(file, content, StartWith(file, content), partner);
      EXPECT_EQ(Profile().piastresAmount, 2);
      EXPECT_EQ(Script("Hunt").EXE, 2);
      Engine::Reset();
    }
    // Both halves have to be whole again before they change roles, because the next round reads
    // its good texts from these files.
    Files::Replace(file, good);
    Files::Replace(partnersFile, partner);
  }
}

TEST_F(DamagedFiles, AProfileThatCannotBePlayedIsOneOfThem) {
  PlayThreeHours();
  std::string file = File(3, "profile.bsf"), good = Files::Read(file);
  // The hash is made anew over the changed body and the JSON stays valid, so the profile can be
  // refused only for the speed in it.
  std::string body =
      ReplaceAll(good.substr(good.find('\n') + 1), "\"sailsSpeed\":0", "\"sailsSpeed\":2000000000");
  std::string content = Wrap(body, Hash::Checked);
  // Read before the start, which moves this half away as well.
  std::string progress = Files::Read(File(3, "events.bsf"));
  ExpectSetAside(file, content, StartWith(file, content), progress);
  EXPECT_EQ(Profile().piastresAmount, 2);
}

TEST_F(DamagedFiles, ANewGameBeginsOnlyWhenNoneIsLeftAndOverwritesNothing) {
  PlayThreeHours();
  // Hour 3 and then hour 2 are broken, so the game goes back two steps to hour 1 and its single
  // piece of gold.
  Files::Replace(File(3, "profile.bsf"), "third");
  StartWith(File(2, "profile.bsf"), "second");
  EXPECT_EQ(Profile().piastresAmount, 1);
  Engine::Reset();

  // Hour 2 has already been set aside. With the third broken again and the first broken too, no
  // save is left, and 700 is the gold of a new captain.
  Files::Replace(File(3, "profile.bsf"), "third again");
  StartWith(File(1, "profile.bsf"), "first");
  EXPECT_EQ(Profile().piastresAmount, 700);
  EXPECT_FALSE(Profile().tutorialFinished);
  Close();
  // Damaged are "third", "second", "third again" and "first". Each hour had one good events file,
  // and that of hour 3 was gone by the second time: 4 + 3 = 7. Equal names must not replace each
  // other in the folder.
  constexpr int damaged = 4, theirGoodHalves = 3;
  EXPECT_EQ(Files::Names(data.Path() + "Damaged").Count(), damaged + theirGoodHalves);
}

TEST_F(DamagedFiles, SettingsBeginAnewAndTheGameStays) {
  PlayThreeHours();
  std::string file = data.Path() + "Settings/settings.bsf";
  // Both texts are taken before the first round, while the files are whole: settings cut after 200
  // characters, and a good profile in their place.
  for (const std::string& content : {Files::Read(file).substr(0, 200), Files::Read(File(3, "profile.bsf"))}) {
    ExpectSetAside(file, content, StartWith(file, content));
    EXPECT_EQ(Settings().difficulty, 1);
    // Gold of the latest hour: broken settings don't send the game back to an older save.
    EXPECT_EQ(Profile().piastresAmount, 3);
    Engine::Reset();
  }
}

// A sea's file in its binary form: version, the ship's x and z (here 2), resolution, length of the
// fog, fog. The length is written as given and not taken from the bytes, so that a test can make
// the two disagree.
std::string MapFile(int version, float x, int resolution, int length, std::string_view fog) {
  ByteWriter writer;
  writer.Write<int>(version);
  writer.Write<float>(x);
  writer.Write<float>(2);
  writer.Write<int>(resolution);
  writer.Write<int>(length);
  writer.WriteBytes(fog);
  return writer.Bytes();
}

TEST_F(DamagedFiles, ASeaBeginsAtItsUsualPlace) {
  std::string file = data.Path() + "nw_save10.save";
  // The text "fog" has three bytes, so a length of 4 asks for one too many, and INT32_MAX must not
  // be believed before the bytes are counted. The short text has a place but one cell of fog,
  // where the next test writes 512.
  const std::pair<const char*, std::string> cases[] = {
      {"empty", ""},
      {"cut off in its fog", MapFile(1, 1, 512, 4, "fog")},
      {"two gigabytes of fog", MapFile(1, 1, 512, INT32_MAX, "fog")},
      {"less than no fog", MapFile(1, 1, 512, -1, "fog")},
      {"an odd resolution", MapFile(1, 1, 513, 3, "fog")},
      {"nowhere", MapFile(1, NAN, 512, 3, "fog")},
      {"a short text", "1.25\n2\n0\n"},
  };
  for (const auto& [name, content] : cases) {
    SCOPED_TRACE(name);
    ExpectSetAside(file, content, StartWith(file, content));
    // The usual place and a resolution of 256 differ from what these files hold, so nothing of a
    // refused file may remain in use.
    EXPECT_EQ(NewGlobalMap::singletone->ShipPointVirtual, (Vec3{-0.3725f, 0, -0.09529f}));
    EXPECT_EQ(FogOfWarSystem::Instance->Resolution(), 256);
    Engine::Reset();
  }
}

TEST_F(DamagedFiles, OldFormsOfASeaAreNoDamage) {
  // The older text form: x and z, here with a decimal comma, and then one line for each of 512
  // cells of fog.
  std::string text = "1,25\r\n2\r\n";
  for (int cell = 0; cell < 512; ++cell) text += "0.5\r\n";
  // A file of version 0 is accepted too, but its x of 1 and z of 2 are not used: the ship stands
  // at the default Vec3.
  const std::pair<std::string, Vec3> cases[] = {
      {MapFile(1, 1.5f, 140, 3, "fog"), {1.5f, 0, 2}}, {text, {1.25f, 0, 2}}, {MapFile(0, 1, 0, 0, ""), {}}};
  for (const auto& [content, place] : cases) {
    StartWith(data.Path() + "nw_save10.save", content);
    EXPECT_FALSE(Files::Exists(data.Path() + "Damaged"));
    EXPECT_EQ(NewGlobalMap::singletone->ShipPointVirtual, place);
    Engine::Reset();
  }
}

}  // namespace
