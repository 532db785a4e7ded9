/*
 * Runs whole game sessions against a test data folder: a test changes money, goods, quests, the
 * map or the settings, has them saved, then restarts or reads the disk and compares. Saving starts
 * and plays a fresh game with one script, and Resetting builds an advanced game on top of it for
 * the tests of the progress reset. Ordinary saves wait for their second and pass through a writer,
 * so tests run frames by hand and wait for that writer before they judge the disk. Restart goes
 * through closing the game, which saves it, while Engine::Reset followed by Start shows only what
 * the disk already held.
 */
#include "engine/app/screen.h"
#include "engine/data/files.h"
#include "engine/interface/graphic.h"
#include "engine/picture/picture.h"
#include "engine/scene/scenes.h"
#include "engine/sea/sea.h"
#include "engine/sound/source.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/v_camera.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/core/v_sound_music.h"
#include "game/loc/v_localization.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/save_data_events.h"
#include "game/save/save_folder.h"
#include "game/save/save_json.h"
#include "game/session/save_load_utils.h"
#include "game/session/v_interface_presetup.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_message.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "tests/game_test.h"

// When the game is saved, and what comes back.

namespace {

// Goods number used for counting stock. A new game has 500 of it in stock 0, which the sums of the
// first test rely on.
constexpr int Shot = 23;

class Saving : public GameTest {
 protected:
  Saving() {
    // Three commands, so SCR[1] and the steps 0 to 2 used below exist. The list is filled before
    // Start, because the game is started with it.
    scripts = {{.ID = "Hunt", .SCR = List<CMD>(3), .ENABLE = 1}};
    Start();
    Play();
  }

  static void SaveAll() { SaveGame(); }
  static Vec3& ShipOnMap() { return NewGlobalMap::singletone->ShipPointVirtual; }
  static FogOfWarSystem& Fog() { return *FogOfWarSystem::Instance; }
  static void Explore(const Vec3& onMap) { Fog().ExternalUpdateViewDistance(onMap, 10); }
  static bool Knows(const Vec3& onMap) { return Fog().GetVisibility(onMap) == FogVisibility::Visible; }

  // What a start at this moment would find; -1 for no game.
  int GoldOnDisk() const {
    // Without this wait a save still being written would be missed, and the test would read the
    // state before it.
    SavesManager::Instance->WaitForWriter();
    // Stays -1 unless ReadGame hands over a profile. The second callback drops its input, since
    // only the money matters here.
    int gold = -1;
    SaveFolder(data.Path())
        .ReadGame([&](auto body) { gold = SaveJson::ReadProfile(body).piastresAmount; }, [](auto) {});
    return gold;
  }
  // Whether this message is shown; it is closed then.
  static bool Says(const char* key) {
    // The text is looked up by key in the current language, so the answer does not depend on which
    // one is set. Close also runs when the answer is no, so a later call can see only a newer
    // message.
    V_Message& message = *V_Message::singletone;
    bool says = message.IsOpened() && message.MessageText->Text() == V_Localization::GetTextLang(key);
    message.Close();
    return says;
  }
  // A folder in the place of the mark: every save fails, even for root.
  void BreakDisk() const { Files::MakeFolder(data.Path() + "batch.mark.new"); }
  // Also called when nothing was broken, as in the loop over the obstacles to a reset.
  void RepairDisk() const { Files::Delete(data.Path() + "batch.mark.new"); }
};

// Each round stores values that depend on its number, so a value left over from an earlier round
// shows up as a difference. The whole profile is compared as JSON, and parts of the running game
// are checked beside it.
TEST_F(Saving, FiveRestartsKeepTheSameGame) {
  for (int round = 1; round <= 5; ++round) {
    SCOPED_TRACE(round);
    Profile().ChangePiastres(100 * round, false, false);
    Profile().DecTowarUNIVERSAL(Shot, 7, 0);
    Profile().AddTovarUNIVERSAL(Shot, 7, round, false, false);
    Profile().shipCaseHP[1] = 600 - round;
    Profile().shipSailsHP[1] = 500 - round;
    ConfigPanel::Singleton->AllSlots_New[50 + round]->BuyedPerkSlot = false;
    Settings().musicVolume = 0.1f * static_cast<float>(round);
    // One third has no exact binary or short decimal form, and the place is compared with plain
    // equality later, so the save has to keep every bit of a float.
    ShipOnMap() = {0.02f * static_cast<float>(round), 0, -1 / 3.0f};
    Fog().SetResolution(512);
    Explore({0.3f * static_cast<float>(round), 0, 0.8f});
    Script("Hunt").SCR[1].param_int_save = round;
    // The steps run 1, 2, 0, 1, 2, so round 3 also checks that a return to zero is saved.
    Script("Hunt").EXE = round % 3;
    // Copied before the restart, because ShipOnMap gives a reference into the running map.
    Vec3 place = ShipOnMap();
    std::string events = SaveJson::Write(SaveLoadUtils::GetEventsSaveData());

    // No save is asked for here: the pause itself brings it about, in the frame that follows.
    Application::SetPaused(true);
    Frames(1);
    // Writing and reading back gives a detached copy that has been through the same conversion as
    // a loaded profile.
    SaveDataProfile saved = SaveJson::ReadProfile(SaveJson::Write(Profile()));
    // Time away from the game must change nothing beyond the fields that are evened out below.
    now += TimeSpan::FromMinutes(45);
    Restart();
    Play();

    // Only these tell of the restart.
    saved.saveDate = Profile().saveDate;
    saved.timeInGame = Profile().timeInGame;
    saved.map.time = Profile().map.time;
    saved.goldRush.nextStartTicks = Profile().goldRush.nextStartTicks;
    saved.tutorialFinished = true;
    // Each start counts one session: 2 after round 1, 6 after round 5.
    saved.analitics.sessionNumber = round + 1;
    EXPECT_EQ(SaveJson::Write(Profile()), SaveJson::Write(saved));
    EXPECT_EQ(SaveJson::Write(SaveLoadUtils::GetEventsSaveData()), events);
    EXPECT_EQ(MyShip()->case_HP, 600 - round);
    EXPECT_EQ(MyShip()->parus_HP, 500 - round);
    EXPECT_FALSE(ConfigPanel::Singleton->AllSlots_New[50 + round]->BuyedPerkSlot);
    EXPECT_EQ(Settings().musicVolume, 0.1f * static_cast<float>(round));
    EXPECT_EQ(ShipOnMap(), place);
    EXPECT_EQ(Fog().Resolution(), 512);
    // Spots of earlier rounds must still be known and those of later rounds not yet. Spot 6 is
    // never explored, so even the last round has one that must stay hidden.
    for (int seen = 1; seen <= 6; ++seen)
      EXPECT_EQ(Knows({0.3f * static_cast<float>(seen), 0, 0.8f}), seen <= round) << seen;
  }
  // The start gives 700 and the rounds add 100 + 200 + 300 + 400 + 500. Five times 7 shots leave
  // stock 0, and stock 2 receives its 7 in round 2 alone.
  EXPECT_EQ(Profile().piastresAmount, 700 + 1500);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(Shot, 0), 500 - 35);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(Shot, 2), 7);
}

// Only the stored settings are changed at first; what is checked afterwards are the picture, sea,
// sound, camera and screen that have to take them over.
TEST_F(Saving, ALoadAppliesTheSettingsToTheRunningGame) {
  SaveDataSettings& settings = Settings();
  settings.language = GameLanguage::French;
  settings.antiAliasing = 2;
  settings.waterQuality = 0;
  settings.soundVolume = 0.25f;
  settings.musicVolume = 0.5f;
  settings.TV3DRender = true;
  settings.eyeDistance = 0.02f;
  settings.addDepth = 0.75f;
  settings.UISize = -400;
  Restart();
  EXPECT_EQ(Picture::samples, 2);
  EXPECT_EQ(World::First<Sea>()->quality, SeaQuality::Low);
  EXPECT_EQ(SoundListener::volume, 0.25f);
  EXPECT_TRUE(V_camera::Stereo3D);
  EXPECT_EQ(V_camera::Stereo3D_eyeDst, 0.02f);
  EXPECT_EQ(V_camera::Stereo3D_depth, 0.75f);
  EXPECT_EQ(Screen::InterfaceSize().x, 1400);

  // In the middle of play too.
  SoundSource& music = *V_Sound_Music::singletone->AllTracks[0];
  // The track already plays and is set to a wrong volume, so the load has to reach running sounds
  // and not just those started later.
  music.Play();
  music.volume = 0.1f;
  Settings().language = GameLanguage::German;
  Ref<Label> label = Object::Create("Label")->Add<Label>();
  V_Localization::ChangeLocaHolder(*label, "accept");
  // The first flag alone brings the settings back. German was never saved, so the language returns
  // to French, and the label made before the load has to change its text with it.
  V_Core::GLOBAL_LOAD(true, false, false, false);
  EXPECT_EQ(music.volume, 0.5f);
  EXPECT_EQ(label->Text(), "Accepter");
}

// Goods missing from the table are set aside at a load instead of being lost, and return to their
// stocks and slots once the table has them again.
TEST_F(Saving, GoodsThatTheTableLacksComeBackWithIt) {
  constexpr int Ship = 356, Cannons = 353, Skin = 352, Warehouse = 3;
  constexpr int ShipSlot = 59, CannonSlot = 36;
  SaveDataProfile& profile = Profile();
  for (int goods : {Ship, Cannons, Skin}) profile.AddTovarUNIVERSAL(goods, 2, 0, false, false);
  profile.AddTovarUNIVERSAL(Skin, 5, Warehouse, false, false);
  // Slots hold the index of a stack, not a goods number. Stacks can shift when some are set aside,
  // so the end of the test looks the index up anew.
  profile.allSlotsEqIndx[ShipSlot] = profile.FindStack(Ship, 0);
  profile.allSlotsEqIndx[CannonSlot] = profile.FindStack(Cannons, 0);
  V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);

  // An older game, or one without somebody's additions.
  while (TowarListLoad::singletone->Tovars.Count() > Skin) TowarListLoad::singletone->Tovars.pop_back();
  V_Core::GLOBAL_LOAD(true, true, true, true);
  // Four stacks, not three kinds: the skin lies both in stock 0 and in the warehouse.
  EXPECT_EQ(profile.unknownGoods.Count(), 4);
  EXPECT_EQ(ConfigPanel::Singleton->GetMyShipTovar()->_ID, "ShipS0");
  // The game has to run on with the ship that stands in for the missing one, not merely survive
  // the load.
  Frames(60);
  EXPECT_GT(MyShip()->case_HP, 0);

  Restart();
  EXPECT_TRUE(Profile().unknownGoods.empty());
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(Skin, Warehouse), 5);
  for (auto [slot, goods] : {std::pair{ShipSlot, Ship}, std::pair{CannonSlot, Cannons}}) {
    EXPECT_EQ(Profile().allSlotsEqIndx[slot], Profile().FindStack(goods, 0));
    EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(goods, 0), 2);
  }
}

// The first save is written and opens the second; the next request has to wait, but keeps the
// state of the frame in which it was made. So the disk goes from 700 to 1 and does not get the 2.
TEST_F(Saving, ASaveWithinTheSecondIsWrittenWhenItIsOver) {
  Ref<Object> indicator = V_InterfacePresetup::singletone->Loader;
  SaveAll();
  Frames(1);
  SaveAll();
  Profile().piastresAmount = 1;  // a save is asked for in the midst of a deal
  Frames(1);
  Profile().piastresAmount = 2;  // nobody asks for this one

  // With the two frames above this makes 56, short of the second; the next ten carry it past the
  // end.
  Frames(54);
  EXPECT_EQ(GoldOnDisk(), 700);
  Frames(10);
  EXPECT_EQ(GoldOnDisk(), 1);
  // The indicator outlasts the write itself and goes out within the following sixty frames.
  EXPECT_TRUE(indicator->IsActive());
  Frames(60);
  EXPECT_FALSE(indicator->IsActive());
}

TEST_F(Saving, ForceAndPauseDoNotWaitForTheSecond) {
  SaveAll();
  Profile().piastresAmount = 1;
  // SaveAll has just opened the second, so an ordinary request would wait here. No frame is run,
  // so the forced save has to reach the writer within the call.
  V_Core::GLOBAL_SAVE_FORCE(false, true, false, false);
  EXPECT_EQ(GoldOnDisk(), 1);

  Profile().piastresAmount = 2;
  Application::SetPaused(true);
  Frames(1);
  EXPECT_EQ(GoldOnDisk(), 2);
}

// No frame runs between the changes and the change of map, so the first sea is still waiting to be
// written when the second is loaded. Its ship place and fog must come back from there, and must
// not appear on the other sea.
TEST_F(Saving, ASeaThatWaitsToBeSavedIsNotMixedUpWithTheNext) {
  SaveAll();
  ShipOnMap() = {1, 0, 2};
  const Vec3 known{0.5f, 0, 0.5f};
  Explore(known);
  NoteSea();

  MapLoader::singletone->LOAD_MAP(1);
  // The second sea has its own starting place; {1, 0, 2} here would mean that the two had been
  // mixed.
  EXPECT_EQ(ShipOnMap(), (Vec3{-2.07f, 0, -0.36f}));
  EXPECT_FALSE(Knows(known));
  MapLoader::singletone->LOAD_MAP(0);
  EXPECT_EQ(ShipOnMap(), (Vec3{1, 0, 2}));
  EXPECT_TRUE(Knows(known));
}

TEST_F(Saving, TheLossesOfALessonNeverReachTheRealGame) {
  SaveAll();
  Profile().piastresAmount = 900;
  SaveAll();
  // This frame fixes the 900 in the waiting save.
  Frames(1);  // the save still waits when the lesson begins
  SaveLoadUtils::isDisabledSave = true;
  Profile().piastresAmount = 0;
  MapLoader::singletone->LOAD_MAP(1);
  // Long enough for the waiting save to fall due during the lesson, while the profile holds 0. It
  // must still write the 900 it was made with, and the SaveAll after it must write nothing.
  Frames(120);
  SaveAll();
  Restart();
  EXPECT_EQ(Profile().piastresAmount, 900);
}

// Has the form of an event listener, so that it can break a load from within; the crash case calls
// it directly.
void Throw(InGameEventValue) { throw GameError("in the middle"); }

// A load locks saving while it runs. The lock has to be released on the way out of an exception
// too, or the game would never save again.
TEST_F(Saving, ALoadThatThrowsDoesNotLeaveSavingLocked) {
  InGameEventManager::Subsribe(InGameEvents::OnProfileLoaded, Hears<&Throw>());
  EXPECT_THROW(V_Core::GLOBAL_LOAD(false, true, false, false), GameError);
  InGameEventManager::Unsubsribe(InGameEvents::OnProfileLoaded, Hears<&Throw>());
  EXPECT_FALSE(SaveLoadUtils::isDisabledSave);
}

TEST_F(Saving, SomeGamesAreNotWorthSaving) {
  // Lambdas without captures turn into plain function pointers; that works because all they touch
  // is static.
  const std::pair<const char*, void (*)()> cases[] = {
      {"a tournament", [] { V_Network::TournamentMode = true; }},
      {"a preview", [] { SaveLoadUtils::isDisabledSavePreviewQuest = true; }},
      {"a crash",
       [] {
         // Guarded keeps the error in, so the SaveAll behind it does run and has to be refused.
         Guarded("the test", [] { Throw({}); });
         SaveAll();
       }},
  };
  ++exceptions;
  for (auto [name, begin] : cases) {
    Profile().piastresAmount = 1;
    begin();
    Restart();
    // The 1 was never written, neither on request nor at closing, so the restart finds the 700 of
    // the last good game.
    EXPECT_EQ(Profile().piastresAmount, 700) << name;
  }
}

// Close writes the 1. The scene is then added but no frame loads it, and Restart closes this
// unloaded game: saving its blank profile would overwrite the real one.
TEST_F(Saving, ClosingBeforeTheFirstLoadSavesNoBlankGame) {
  Profile().piastresAmount = 1;
  Close();
  Application::SetDataFolder(data.Path());
  Scenes::Add("Game");
  Restart();
  EXPECT_EQ(Profile().piastresAmount, 1);
}

TEST_F(Saving, FailuresAreToldAtTheFirstAndAtEverySixthAfterIt) {
  BreakDisk();
  std::string told;
  for (int i = 0; i < 8; ++i) {
    V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
    SavesManager::Instance->WaitForWriter();
    // The failure is known only after the writer is done, and the message appears in a following
    // frame.
    Frames(1);
    told += Says("save_failed") ? '!' : '.';
  }
  // Attempts 1 and 7 are told, the others are silent, so a lasting failure does not flood the
  // player.
  EXPECT_EQ(told, "!.....!.");
  EXPECT_EQ(GoldOnDisk(), -1);
}

// The quests fail to be saved, and the next save asks for the profile alone. It must carry the
// quests along, or their progress would be lost although a save succeeded.
TEST_F(Saving, AFailedSaveIsToldAndGoesAlongWithTheNext) {
  BreakDisk();
  Script("Hunt").EXE = 2;
  SaveAll();
  Frames(1);
  EXPECT_EQ(GoldOnDisk(), -1);
  Frames(1);
  EXPECT_TRUE(Says("save_failed"));

  RepairDisk();
  V_Core::GLOBAL_SAVE_FORCE(false, true, false, false);
  // Drops the game without saving it, so Start sees only what the forced save wrote.
  Engine::Reset();
  Start();
  EXPECT_EQ(Script("Hunt").EXE, 2);
}

// Each new hour opens a new backup folder. Six of them push out the one in which the quests were
// saved, so every profile save has to take the quests with it.
TEST_F(Saving, AProfileSavedAloneInANewHourKeepsTheQuests) {
  Script("Hunt").EXE = 2;
  SaveAll();
  for (int hour = 1; hour <= 6; ++hour) {
    Clock::Set(now + TimeSpan::FromHours(hour));
    V_Core::GLOBAL_SAVE_FORCE(false, true, false, false);
    // Called only for its wait, so that one hour is written before the next begins.
    GoldOnDisk();
  }
  Engine::Reset();
  Start();
  EXPECT_EQ(Script("Hunt").EXE, 2);
}

// The flags ask for the quests alone in the first turn (gold 800, step 2) and for the profile
// alone in the second (gold 900, step 1). Both must land together: a reward without its step could
// be earned twice, and a step without its reward would lose it.
TEST_F(Saving, ARewardIsOnTheDiskExactlyWhenItsStepIsDone) {
  for (bool savesQuests : {true, false}) {
    int gold = Profile().piastresAmount + 100, step = 1 + savesQuests;
    Profile().piastresAmount = gold;
    Script("Hunt").EXE = step;
    V_Core::GLOBAL_SAVE_FORCE(false, !savesQuests, false, savesQuests);
    EXPECT_EQ(GoldOnDisk(), gold);
    Engine::Reset();
    Start();
    EXPECT_EQ(Script("Hunt").EXE, step);
  }
}

TEST_F(Saving, BackupsTurnOverByTheHourAndLeaveOtherFoldersAlone) {
  // Looks like a date, but has dots where backups have dashes, so it must be neither counted nor
  // deleted.
  Files::MakeFolder(data.Path() + "2020.01.01.00.00.00");
  auto saveAt = [&](int hour, int minute, int second) {
    Clock::Set(Date(2030, 5, 1, hour, minute, second));
    V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
    GoldOnDisk();
    std::string hours;
    // In a name such as 2030-05-01-12-00-00 the hour stands at position 11.
    for (const std::string& name : SaveFolder(data.Path()).Backups()) hours += name.substr(11, 2) + " ";
    return hours;
  };
  EXPECT_EQ(saveAt(12, 0, 0), "12 ");
  // A second save in the same hour replaces the folder instead of adding one.
  EXPECT_EQ(saveAt(12, 59, 59), "12 ");
  EXPECT_EQ(saveAt(13, 0, 0), "13 12 ");
  EXPECT_EQ(saveAt(14, 0, 0), "14 13 12 ");
  EXPECT_EQ(saveAt(15, 0, 0), "15 14 13 12 ");
  // A new hour may bring the number to four; the next save within that hour takes it back to
  // three, and 12 goes.
  EXPECT_EQ(saveAt(15, 1, 0), "15 14 13 ");
  // The clock has gone back six hours. Folders from the future reappear under hour 08, so the new
  // save still sorts as the latest.
  EXPECT_EQ(saveAt(9, 0, 0), "09 08 08 ") << "the clock was ahead until now";
  EXPECT_EQ(saveAt(10, 0, 0), "10 09 08 08 ");
  EXPECT_TRUE(Files::IsFolder(data.Path() + "2020.01.01.00.00.00"));
}

TEST_F(Saving, HoursOfFailedSavesPushNoBackupOut) {
  SaveAll();
  Frames(1);
  GoldOnDisk();
  BreakDisk();
  // Hours 13 to 16 fail and 17 succeeds. If failed attempts counted as backups, they would push
  // out the good one of 12.
  for (int hour = 1; hour <= 5; ++hour) {
    if (hour == 5) RepairDisk();
    Clock::Set(now + TimeSpan::FromHours(hour));
    V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
    GoldOnDisk();
  }
  EXPECT_EQ(SaveFolder(data.Path()).Backups(),
            (List<std::string>{"2030-05-01-17-00-00", "2030-05-01-12-00-00"}));
}

// ---- the reset of progress

class Resetting : public Saving {
 protected:
  // Spots on two different seas, so that a reset has to forget the stored fog as well as the one
  // on screen.
  static constexpr Vec3 onFirstSea{0.5f, 0, 0.5f}, onThirdSea{-0.5f, 0, 0.5f};

  Resetting() {
    Profile().playerName = "Анна";
    Profile().piastresAmount = 5000;
    Profile().skills.healAuto = 3;
    Profile().achievements.achievementValues[3] = 4;
    Profile().purchases.starterPackPurchased = Profile().purchases.starterPackApply = 1;
    Profile().analitics.questsDoneCount = 12;
    // Experience is kept as goods: ExpectOldGame finds these 40 as "Xp_point" in stock 0.
    Profile().ChangeXpPoints(40, false);
    Script("Hunt").EXE = 2;
    Explore(onFirstSea);
    // Has to come before the next map is loaded, while the fog is still that of the first sea.
    NoteSea();
    MapLoader::singletone->LOAD_MAP(2);
    Explore(onThirdSea);
    SaveAll();  // so the reset comes within the second
    Frames(1);
    // An island's file lies beside the saves; a reset must delete it when it succeeds and leave it
    // when it fails.
    Files::Replace(Island(), "a walk");
  }

  // The second flag asks for the new game.
  static void Reset() { V_Core::STRICT_LOAD_INSTANT(false, true, false, false); }
  std::string Island() const { return data.Path() + "land2.save"; }

  // The fog is that of the current map, so this also requires the player to be on the third sea.
  void ExpectOldGame() {
    EXPECT_EQ(Profile().piastresAmount, 5000);
    EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Xp_point", 0), 40);
    EXPECT_EQ(Script("Hunt").EXE, 2);
    EXPECT_TRUE(Knows(onThirdSea));
    EXPECT_TRUE(Files::Exists(Island()));
  }
};

TEST_F(Resetting, KeepsWhatIsThePlayersAndNothingOfTheCaptain) {
  // Begins the reset from within a town and a pause, so that leftovers of either would be noticed.
  Events::InTown = V_Core::Pause = true;
  Reset();
  EXPECT_FALSE(Events::InTown || V_Core::Pause);
  EXPECT_TRUE(NewGlobalMap::MapShowed);
  EXPECT_EQ(MyShip()->Owner().Position(), (Vec3{0.13f * 320, 0, 0.13f * 320}));
  for (int map = 0; map < 4; ++map) EXPECT_FALSE(Files::Exists(data.Path() + MapStateFile::Name(map)));
  EXPECT_FALSE(Files::Exists(Island()));

  // The first pass looks at the running game. Engine::Reset then drops it without a save, so the
  // second pass proves that the reset had reached the disk by itself.
  for (const char* when : {"at once", "after a power cut"}) {
    SCOPED_TRACE(when);
    EXPECT_EQ(Profile().playerName, "Анна");
    EXPECT_EQ(Profile().achievements.achievementValues[3], 4);
    EXPECT_EQ(Profile().purchases.starterPackPurchased, 1);
    // The purchase stays, but its mark of being applied is cleared with the captain's goods.
    EXPECT_EQ(Profile().purchases.starterPackApply, 0);
    EXPECT_EQ(Profile().analitics.questsDoneCount, 12);
    EXPECT_EQ(Profile().piastresAmount, 700);
    EXPECT_EQ(Profile().skills.healAuto, 0);
    EXPECT_EQ(Profile().map.currentMapNumber, 0);
    EXPECT_EQ(Script("Hunt").EXE, 0);
    EXPECT_FALSE(Knows(onFirstSea) || Knows(onThirdSea));
    Engine::Reset();
    Start();
  }
}

// The new game has to be saved before anything old is deleted or blanked. The old game is checked
// twice: in memory right after the refusal, and again after a restart.
TEST_F(Resetting, ChangesNothingWhenTheNewGameCannotBeSaved) {
  const std::pair<const char*, std::function<void()>> obstacles[] = {
      {"a tournament", [] { V_Network::TournamentMode = true; }},
      {"a lesson", [] { SaveLoadUtils::isDisabledSave = true; }},
      {"a disk that fails", [&] { BreakDisk(); }},
  };
  for (auto& [name, arise] : obstacles) {
    SCOPED_TRACE(name);
    arise();
    Reset();
    EXPECT_TRUE(Says("reset_failed"));
    ExpectOldGame();
    RepairDisk();
    Restart();
    Play();
    ExpectOldGame();
  }
}

TEST_F(Resetting, AReloadThatThrowsEndsWithTheSavedGameOnTheMap) {
  Profile().piastresAmount = 1;
  // With the selector gone the reload throws midway. The unsaved 1 must give way to the saved
  // 5000, and the player must end up on the map, not in a half-loaded scene.
  World::DestroyNow(ConfigPanel::Singleton->SelectorCONFIG);
  V_Core::STRICT_LOAD_INSTANT(false, false, false, true);
  ExpectOldGame();
  EXPECT_TRUE(NewGlobalMap::MapShowed);
}

}  // namespace
