/*
 * Builds saves in the old text forms and checks that the game converts them once, completely or
 * not at all. These forms name no values, so everything hangs on order and number. OldWriter
 * spells them for a file or for the cloud, OldSettings, OldProfile and OldEvents give a common
 * beginning, and the tests append what one version or another added. WriteOldFiles lays out a full
 * set of files, and ExpectOldGame checks the result, whether it came from these files or from the
 * cloud.
 */
#include <map>

#include "engine/base/text.h"
#include "engine/data/digest.h"
#include "engine/interface/graphic.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/ui/v_message.h"
#include "tests/save/cloud_test.h"

namespace {

// Writes as earlier versions did.
struct OldWriter {
  // In a file each value ends with CRLF, in the cloud's text with a slash.
  bool isFile = true;
  std::string text;

  // Values with blanks between them.
  OldWriter& Plain(std::string_view values, int times = 1) {
    // Repeats the whole group, not each value by itself.
    while (times-- > 0)
      for (const std::string& value : Split(values, ' ')) text += value + (isFile ? "\r\n" : "/");
    return *this;
  }
  OldWriter& Counter(int value) {
    // The cloud has counters as bare numbers; in a file they have the form that int_z gives them.
    if (!isFile) return Plain(ToText(value));
    int_z(value).Save(text);
    return *this;
  }
  OldWriter& Counters(int first, int count) {
    // Rising values, so that reading one place too early or too late gives a wrong number.
    for (int i = 0; i < count; ++i) Counter(first + i);
    return *this;
  }
};

class OldSaves : public CloudTest {
 protected:
  OldSaves() {
    // Old events have neither ids nor lengths, so the script decides what is read. Hunt's second
    // command needs a number and two flags to take the 6 and the "False True" of OldEvents.
    scripts[0].SCR[1].param_int_save = 0;
    scripts[0].SCR[1].param_bool = {false, false};
    scripts.push_back({.ID = "Fort", .SCR = List<CMD>(2)});
    // OldEvents has no record for this one. It must keep the ENABLE of its script although the old
    // text ends before it.
    scripts.push_back({.ID = "AddedLater", .SCR = List<CMD>(2), .ENABLE = 1});
    Start();
    // An old profile has a purchase flag after the slots that were for sale, and only after those.
    // Which they are is known to the panel of a started game; the new device then clears away what
    // that start left.
    for (Ref<EquipSlot_new> slot : ConfigPanel::Singleton->AllSlots_New)
      isForSale.push_back(slot->IsPerkSlot() && !KOR_global::IsOfficer(slot->EquipType));
    UseNewDevice();
  }

  static OldWriter OldSettings() {
    OldWriter out;
    out.Plain(
        "Anne 2 0,25 30 true 0.5 0 1 False True True 1.2 False True False False False 0 -200 True True "
        "False");
    // Forty keys, all 7: key 39 is the last of them and key 40 keeps its default, 'b'. The final 3
    // is the network region.
    return out.Plain("7", 40).Plain("False 0.02 0.5 0 False False True 3");
  }
  OldWriter OldProfile(bool isFile = true) const {
    OldWriter out{isFile};
    // Slots and stacks come from a new profile, so that they fit each other.
    SaveDataProfile fresh = SavesManager::CreateProfile();
    out.Plain("1,5 -2 1").Counters(1, 12).Plain("77 Harbour").Counters(20, 10);
    out.Counter(1760).Counter(3).Counter(9).Counter(500).Plain("13.5 2").Counter(-1).Counter(9000);
    // The first twenty are ten hulls and ten sails, so hull 0 has 100 and sail 9 has 119. The 18
    // statistics end at 217, and the nine standings run from -4 to 4.
    out.Counters(100, 20).Counters(200, 18).Counters(0, 30).Counters(-4, 9);
    for (int slot = 0; slot < 64; ++slot) {
      out.Counter(fresh.allSlotsEqIndx[slot]);
      if (isForSale[slot]) out.Plain(slot == 1 ? "True" : "False");
    }
    // Each stack is count, goods and place. The last of the 1200 is written below: 8 of goods 23
    // in place 5, which are found only if everything before them was read in step.
    for (int i = 0; i < 1199; ++i) out.Counter(fresh.itemCount[i]).Counter(fresh.itemProduct[i]).Counter(0);
    return out.Counter(8).Counter(23).Counter(5);
  }
  // With a single flag these are the events of a version that did not yet know ShowOnMap, the
  // second of the two.
  static OldWriter OldEvents(bool isFile = true, const char* flags = "True False") {
    OldWriter out{isFile};
    out.Counter(2).Counter(1).Counter(3).Counter(4).Plain(flags).Counter(6).Plain("False True");
    return out.Counter(1).Counter(1).Counter(0).Counter(0).Plain(flags);
  }
  void WriteOldFiles() const {
    // The playing time comes after the common beginning, followed by values that no test looks at.
    Files::Write(data.Path() + "nw_settings.save", OldSettings().Plain("5:00:00").Plain("-", 9).text);
    Files::Write(data.Path() + "nw_save0.save", OldProfile().Plain("40 12.5 0").text);
    Files::Write(data.Path() + "nw_save2.save", OldEvents().text);
  }
  // But for the preferences, which every start may change.
  std::map<std::string, std::string> FilesInRoot() const {
    // Folders are left out, so the saves of the new form don't count, and any change to an old
    // file shows in its hash.
    std::map<std::string, std::string> files;
    for (const std::string& name : Files::Names(data.Path()))
      if (!Files::IsFolder(data.Path() + name) && name != "preferences.json")
        files[name] = Md5(Files::Read(data.Path() + name));
    return files;
  }

  // The first and the last of each group show whether all between them are in their places.
  static void ExpectOldGame() {
    const SaveDataProfile& p = Profile();
    // The time was 13.5; floor leaves room for the clock to run on a little after the start.
    EXPECT_EQ((List<float>{p.respawnPosX, std::floor(p.map.time), p.morale}), (List<float>{1.5f, 13, 72}));
    EXPECT_EQ((List<int>{p.skills.repairValue, p.skills.abordageDamage, p.trophyCounter[9], p.map.year,
                         p.depositAmount, p.map.currentMapNumber, p.piastresAmount, p.shipCaseHP[0],
                         p.shipSailsHP[9], p.statistics.HAWK_far_shoot, p.statistics.monstersKilled,
                         p.fractions.fractionToPlayer[8], p.GetTowarCountUNIVERSAL(23, 5), p.teamPay}),
              (List<int>{1, 12, 29, 1760, 500, 2, 9000, 100, 119, 200, 217, 4, 8, 40}));
    EXPECT_TRUE(p.tutorialFinished && p.buyedPerkSlots[1] && !p.buyedPerkSlots[2]);
    const NewEvent& hunt = Script("Hunt");
    EXPECT_EQ(
        (List<int>{hunt.EXE, hunt.DaysTo_Unblock, *hunt.SCR[1].param_int_save, hunt.SCR[1].param_bool[1],
                   hunt.ShowOnMap, Script("Fort").ENABLE, Script("AddedLater").ENABLE}),
        (List<int>{2, 4, 6, true, false, 1, 1}));
    EXPECT_EQ(Settings().timeInGame.Hours(), 5);
  }

  List<bool> isForSale;  // by slot
};

TEST_F(OldSaves, AreConvertedOnceAndPutAside) {
  // Leaves a game of the new form with 700 gold, which the old one has to replace and not destroy.
  Start();
  Close();
  WriteOldFiles();
  auto old = FilesInRoot();
  Start();
  // There is no Close before this, so the second start shows that the converted game was already
  // on the disk.
  Engine::Reset();
  Start();
  ExpectOldGame();
  EXPECT_EQ(Profile().playerName, "Anne");
  const SaveDataSettings& s = Settings();
  EXPECT_EQ(s.language, GameLanguage::German);
  EXPECT_TRUE(s.autoshoot && !s.clickToSwim && s.invertedY && s.mainCameraSensitivity == 0.25f);
  EXPECT_EQ((List<int>{s.UISize, s.keys[39], s.keys[40], s.networkRegion}), (List<int>{-200, 7, 'b', 3}));
  for (std::string name : {"nw_settings.save", "nw_save0.save", "nw_save2.save"}) {
    // The old files live on under a new name, byte for byte the same.
    EXPECT_EQ(FilesInRoot()[name + ".old"], old[name]);
    EXPECT_FALSE(Files::Exists(data.Path() + name));
  }
  EXPECT_EQ(GoldOfReplacedGames(), List<int>{700});

  // Were the old files converted again, the gold would be back at 9000.
  Profile().piastresAmount = 1;
  Restart();
  EXPECT_EQ(Profile().piastresAmount, 1);
}

TEST_F(OldSaves, OfEveryVersionAreKnownByTheirLength) {
  struct Case {
    const char* file;
    OldWriter written;
    bool (*isConverted)();
  };
  // Each case is the common beginning and what one version appended. After the 24 buttons, "1 2 3
  // 4" fill the keys 40 to 43, while "1 2" leave key 42 at its default. In the fourth case
  // purchases stand among the settings and have to reach the profile. The profile that ends with
  // "40 0" says nothing of ship 11, whose hull is then 10000.
  const Case cases[] = {
      {"nw_settings.save", OldSettings(),
       [] { return !Profile().tutorialFinished && Profile().tutorialAsked; }},
      {"nw_settings.save", OldSettings().Plain("False").Plain("3", 24).Plain("False never 1 2 3 4"),
       [] { return Settings().gamepadMap[23] == 3 && Settings().keys[43] == 4; }},
      {"nw_settings.save", OldSettings().Plain("False").Plain("3", 24).Plain("False 1 2"),
       [] { return Settings().keys[41] == 2 && Settings().keys[42] == 'c'; }},
      {"nw_settings.save",
       OldSettings()
           .Plain("2:00:00")
           .Counters(7, 4)
           .Counter(1)
           .Counter(1)
           .Plain("1 2 3 4 5 ? 6 7 8 True 1 2 9")
           .Plain("-", 11),
       [] {
         return Profile().purchases.noAdsPurchased == 1 && Profile().advertisements.messagesSpeedUpLeft == 9;
       }},
      {"nw_save0.save", OldProfile().Plain("40").Counters(1, 20).Counter(0).Counters(300, 19),
       [] {
         return Profile().totemBuffs[19] == 20 && Profile().shipCaseHP[10] == 10000 &&
                Profile().shipSailsHP[19] == 317;
       }},
      {"nw_save0.save", OldProfile().Plain("40 0"),
       [] { return Profile().teamPay == 40 && Profile().shipCaseHP[11] == 10000; }},
      {"nw_save2.save", OldEvents(true, "True"),
       [] {
         // The missing flag counts as shown on the map. The 6 and the step of Fort prove that the
         // values after it haven't slipped by one.
         return Script("Hunt").ShowOnMap && *Script("Hunt").SCR[1].param_int_save == 6 &&
                Script("Fort").EXE == 1;
       }},
  };
  for (const Case& c : cases) {
    // Each case needs an empty folder, or the game converted before it would stand in its way.
    UseNewDevice();
    Files::Write(data.Path() + c.file, c.written.text);
    Start();
    // The index comes from the address, so c has to be a reference into the array and not a copy.
    EXPECT_TRUE(c.isConverted()) << "case " << &c - cases;
  }
}

TEST_F(OldSaves, ThatFailHalfWayLeaveEverythingWhereItWas) {
  std::string profile = OldProfile().text;
  // A word where a number belongs, half a profile, a changed counter and a flag that is neither
  // True nor False. 9999 would be a possible amount of gold, so its refusal rests on the form in
  // which int_z is saved.
  const std::pair<const char*, std::string> damages[] = {
      {"nw_settings.save", ReplaceAll(OldSettings().text, "-200", "large")},
      {"nw_save0.save", profile.substr(0, profile.size() / 2)},
      {"nw_save0.save", ReplaceAll(profile, "\n9000\n", "\n9999\n")},
      {"nw_save2.save", ReplaceAll(OldEvents().text, "True", "Yes")},
  };
  for (const auto& [file, text] : damages) {
    SCOPED_TRACE(file);
    UseNewDevice();
    // A full set first, of which one file is then overwritten. The two good ones must not be
    // converted either.
    WriteOldFiles();
    Files::Write(data.Path() + file, text);
    auto before = FilesInRoot();
    Start();
    EXPECT_EQ(FilesInRoot(), before);
    // No save of the new form was written that could later pass for the converted one.
    EXPECT_EQ(GoldIn(data.Path()), -1);
    EXPECT_TRUE(Profile().piastresAmount == 700 && Profile().playerName == "-" && Script("Hunt").EXE == 0);
    EXPECT_EQ(V_Message::singletone->MessageText->Text(), V_Localization::GetTextLang("old_save_unread"));
  }
  // Goes on with the device of the last case. Once the new game has been saved, the unread files
  // neither replace it nor bring the message back.
  Profile().piastresAmount = 1;
  Restart();
  EXPECT_EQ(Profile().piastresAmount, 1);
  EXPECT_FALSE(V_Message::singletone->IsOpened());
}

// Copies that were cut short, or of somebody else.
TEST_F(OldSaves, TakeNoCaptainsPlaceWithoutOneOfTheirOwn) {
  Start();
  Profile().piastresAmount = 1;
  Close();
  // There is no nw_save0.save, the file with the old profile. Good old settings alone therefore
  // don't replace the game, and they keep their name.
  Files::Write(data.Path() + "nw_save2.save", "");
  Files::Write(data.Path() + "nw_settings.save", OldSettings().text);
  Start();
  EXPECT_EQ(Profile().piastresAmount, 1);
  EXPECT_TRUE(Files::Exists(data.Path() + "nw_settings.save"));
}

TEST_F(OldSaves, StayUntilTheDiskHasTakenTheNewOnes) {
  WriteOldFiles();
  auto before = FilesInRoot();
  // The conversion succeeds in memory, and the old game can be played, but the old files must stay
  // because nothing new could be written.
  BreakDisk();
  Start();
  ExpectOldGame();
  EXPECT_EQ(FilesInRoot(), before);

  // After the repair the restart has to keep this 1. Old files that are still there must not win
  // over the game played since, and they go once it is saved.
  Profile().piastresAmount = 1;
  RepairDisk();
  Restart();
  EXPECT_EQ(Profile().piastresAmount, 1);
  EXPECT_FALSE(Files::Exists(data.Path() + "nw_save0.save"));
}

TEST_F(OldSaves, ComeFromTheCloudUnlessThisDeviceHasPlayedLonger) {
  // The longest form: after the common beginning come the team's pay, purchases, twenty totem
  // buffs, and 300 to 319 for the later ships, so sail 19 has 319.
  OldWriter base = OldProfile(false);
  base.Plain("40 1 2 3 4 5 0 0 0 0 1 1 2,5 6 7 8 True 1 2 3").Counters(1, 20).Counters(300, 20);
  std::string first = MapStateFile{.resolution = 256}.ToBytes(),
              third = OldWriter().Plain("0,5 -1").Plain("0", 512).text;
  // Parts are separated by semicolons: playing time, profile, events and then four seas, of which
  // the second and fourth are empty. The first is binary and so in Base64, the third is plain
  // text.
  std::string text =
      "5:00:00;;" + base.text + ";;" + OldEvents(false).text + ";" + ToBase64(first) + ";;" + third + ";";

  // One sea too many makes the whole text unreadable, and the captain keeps his new game with its
  // 700 gold.
  PutInCloud(text + ";" + ToBase64(first), 5, AndroidCloudSave::OLD_SAVE_NAME);
  Start();
  SignIn();
  EXPECT_EQ(Profile().piastresAmount, 700) << "there is no fifth sea";

  UseNewDevice();
  PutInCloud(text, 5, AndroidCloudSave::OLD_SAVE_NAME);
  Start();
  SignIn();
  ExpectOldGame();
  EXPECT_TRUE(Profile().purchases.wasGoldPurchased && Profile().shipSailsHP[19] == 319);
  EXPECT_EQ(ShipOnMap(), (Vec3{0.5f, 0, -1}));
  // The seas go to files numbered from 10 on, so the third one is nw_save12.save.
  EXPECT_EQ(Files::Read(data.Path() + "nw_save10.save"), first);
  EXPECT_EQ(Files::Read(data.Path() + "nw_save12.save"), third);

  // The converted game has taken over the five hours, so the same old save in the cloud is no
  // longer ahead and must not bring back its 9000 gold.
  Profile().piastresAmount = 1;
  Close();
  Files::Delete(SnapshotFile());
  Start();
  SignIn();
  EXPECT_EQ(Profile().piastresAmount, 1);
}

}  // namespace
