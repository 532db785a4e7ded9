/*
 * Plays the game on pretend devices that share a cloud folder, and checks which saved game is left
 * after signing in, saving, failing or closing. A typical test starts a local game of ten hours,
 * puts another one into the cloud as text, signs in and looks at the running game, the data folder
 * and the snapshot. UseNewDevice empties the data folder but not the cloud, so what is found after
 * it came through the cloud. Play time mostly decides between two games, which is why the tests
 * set it by hand.
 */
#include <thread>

#include "engine/base/time.h"
#include "engine/data/digest.h"
#include "engine/scene/fields.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/core/save_game.h"
#include "game/online/v_network.h"
#include "game/save/cloud_data_container.h"
#include "game/save/save_text_format.h"
#include "game/session/save_load_utils.h"
#include "game/ships/ship_state.h"
#include "game/world/fog_of_war_system.h"
#include "tests/save/cloud_test.h"

namespace {

using SaveTextFormat::Hash;

// The amount of gold tells the games apart, and the sum less the winner is the loser: 333 - 222 =
// 111.
constexpr int LocalGold = 111, CloudGold = 222;
constexpr Vec3 LocalPlace{0.25f, 0, 0.5f}, CloudPlace{1, 0, 2};

class CloudSave : public CloudTest {
 protected:
  static CloudDataContainer GameOf(double hours) {
    CloudDataContainer game{.difficulty = 1.2f, .profile = SavesManager::CreateProfile()};
    game.profile.piastresAmount = CloudGold;
    game.profile.isLegendsFixed = true;
    game.events.events = {{.id = "Hunt", .enabled = true, .EXE = 2}};
    // The numbers and the maps run side by side: the first number belongs to the first map.
    game.mapsIDs = {0};
    // The two numbers become x and z, so the ship appears at CloudPlace. The fog has to be made
    // for the same resolution as the map.
    MapStateFile sea{.position = {1, 2}, .resolution = 140, .fog = FogMask::Closed(140).pixels};
    game.maps = {ToBase64(sea.ToBytes())};
    game.timeInGame = TimeSpan::FromHours(hours);
    return game;
  }
  static std::string TextOf(const CloudDataContainer& game) {
    return SaveTextFormat::Wrap(ToJson(game), Hash::Checked);
  }
  void Upload(const CloudDataContainer& game) const {
    // The play time stands in the snapshot's head as well as in the game; taking one from the
    // other keeps them equal.
    PutInCloud(TextOf(game), game.timeInGame.TotalSeconds() / 3600);
  }
  CloudDataContainer InCloud() const {
    std::string file = Files::Read(SnapshotFile());
    // The lines before the game's text, its play time and description, are skipped. A snapshot
    // without the mark makes substr throw, which fails the test.
    return SaveJson::ReadCloud(SaveTextFormat::Unwrap(file.substr(file.find("BSF")), Hash::Checked));
  }

  // Ten hours of it, and then a start at which the clock stands.
  void StartWithLocalGame() {
    UseNewDevice();
    Start();
    Play();
    Profile().piastresAmount = LocalGold;
    ShipOnMap() = LocalPlace;
    Restart();
    // With a running clock the local game would pass ten hours, and the case of equal play times
    // could not be tested.
    Time::SetScale(0);
    Settings().timeInGame = TimeSpan::FromHours(10);
  }
  // Looks at values from the profile, the map, the scripts and the settings, so a mixture of both
  // games is noticed. The local script and difficulty are those of a new game.
  static void ExpectGame(int gold) {
    bool isLocal = gold == LocalGold;
    EXPECT_EQ(Profile().piastresAmount, gold);
    EXPECT_EQ(ShipOnMap(), isLocal ? LocalPlace : CloudPlace);
    EXPECT_EQ(Script("Hunt").EXE, isLocal ? 0 : 2);
    EXPECT_EQ(Settings().difficulty, isLocal ? 1 : 1.2f);
  }
  static void SaveAndUpload() {
    // A cooldown below zero has run out, so this save may go to the cloud as well; the frames give
    // it time to get there.
    V_Core::cloudSaveCooldown = -1;
    SaveGame();
    Frames(3);
  }
};

TEST_F(CloudSave, TheGameAsItWasLeftGoesOnOnAnotherDevice) {
  Start();
  SignIn();
  SaveAndUpload();
  // In the second in which the disk waits.
  Profile().piastresAmount = 4321;
  ShipOnMap() = {0.5f, 0, -1};
  const Vec3 known{1.5f, 0, 0.5f};
  FogOfWarSystem::Instance->ExternalUpdateViewDistance(known, 10);
  Script("Hunt").SCR[1].param_int_save = 0;
  Settings().timeInGame = TimeSpan::FromHours(1);
  Settings().musicVolume = 0;
  // The upload just made would otherwise hold back the one on closing, and the changes above would
  // stay on this device.
  V_Core::cloudSaveCooldown = -1;
  Close();

  UseNewDevice();
  Start();
  SignIn();
  EXPECT_EQ(Profile().piastresAmount, 4321);
  EXPECT_EQ(Profile().analitics.sessionNumber, 2);
  EXPECT_EQ(ShipOnMap(), (Vec3{0.5f, 0, -1}));
  EXPECT_EQ(FogOfWarSystem::Instance->GetVisibility(known), FogVisibility::Visible);
  EXPECT_EQ(*Script("Hunt").SCR[1].param_int_save, 0);
  EXPECT_EQ(Settings().timeInGame.Hours(), 1);
  // The volume belongs to the device: it was set to 0 on the old one and does not come along.
  EXPECT_EQ(Settings().musicVolume, 1);
}

TEST_F(CloudSave, TheLongerGameWinsAndTheOtherIsKept) {
  struct Case {
    double cloudHours;
    bool isLegendsFixed, isPlaying;
    int winner;
  };
  // Equal play times go to the cloud. A cloud profile without isLegendsFixed wins even with 9
  // hours against 10. The last two cases sign in while the game is already being played.
  for (Case c :
       {Case{11, true, false, CloudGold}, Case{10, true, false, CloudGold}, Case{9, true, false, LocalGold},
        Case{9, false, false, CloudGold}, Case{11, true, true, CloudGold}, Case{9, true, true, LocalGold}}) {
    SCOPED_TRACE(testing::Message() << c.cloudHours << " hours, " << c.isLegendsFixed << ", " << c.isPlaying);
    StartWithLocalGame();
    CloudDataContainer game = GameOf(c.cloudHours);
    game.profile.isLegendsFixed = c.isLegendsFixed;
    Upload(game);
    if (c.isPlaying) Play();
    Profile().depositAmount = 5;  // not saved yet
    SignIn();
    ExpectGame(c.winner);
    // If the local game wins it is not loaded again, so the unsaved 5 is still there.
    EXPECT_EQ(Profile().depositAmount, c.winner == LocalGold ? 5 : 0);
    EXPECT_EQ(GoldIn(data.Path()), c.winner);
    Close();
    EXPECT_EQ(InCloud().profile.piastresAmount, c.winner);

    // Whoever wants the other one back copies its folder into an empty data folder.
    ASSERT_EQ(GoldOfReplacedGames().Count(), 1);
    // The backup lies inside the data folder that is about to be deleted, so it is moved out
    // first.
    TemporaryFolder aside;
    Files::Rename(data.Path() + "Replaced/" + Files::Names(data.Path() + "Replaced")[0],
                  aside.Path() + "game");
    Files::Delete(data.Path());
    Files::Rename(aside.Path() + "game", data.Path());
    Start();
    Play();
    ExpectGame(LocalGold + CloudGold - c.winner);
  }
}

TEST_F(CloudSave, ADeviceKeepsNoBackupsOfItsOwnPastAndTenOfOthers) {
  // From the second start on, the cloud holds this device's own earlier game, which is no reason
  // for a backup.
  for (int start = 0; start < 3; ++start) {
    Start();
    SignIn();
    Close();
  }
  EXPECT_EQ(GoldOfReplacedGames(), List<int>());

  Start();
  for (int hours = 1; hours <= 12; ++hours) {
    CloudDataContainer game = GameOf(hours);
    game.profile.piastresAmount = hours;
    // The clock moves on an hour with each game, so no two are replaced at the same time.
    Clock::Set(now + TimeSpan::FromHours(hours));
    ASSERT_TRUE(SavesManager::Instance->LoadCloudSave(TextOf(game)));
  }
  // Game 12 is being played; of those it and its forerunners replaced, the ten latest stay.
  EXPECT_EQ(GoldOfReplacedGames(), (List<int>{2, 3, 4, 5, 6, 7, 8, 9, 10, 11}));
}

TEST_F(CloudSave, ADownloadedGameThatTheDiskRefusesIsPlayedAndSavedLater) {
  StartWithLocalGame();
  Upload(GameOf(11));
  Play();
  BreakDisk();
  SignIn();
  ExpectGame(CloudGold);
  // The cloud's game runs from memory while the disk still has the old one, and the upload below
  // must work from that memory.
  EXPECT_EQ(GoldIn(data.Path()), LocalGold);
  SaveAndUpload();
  EXPECT_EQ(InCloud().maps, GameOf(11).maps);

  RepairDisk();
  // Now that the disk works again, the forced save has to write the downloaded game and put the
  // local one among the backups, where the last check finds it.
  V_Core::GLOBAL_SAVE_FORCE(true, false, false, false);
  Engine::Reset();
  Start();
  Play();
  ExpectGame(CloudGold);
  EXPECT_EQ(GoldOfReplacedGames(), List<int>{LocalGold});
}

TEST_F(CloudSave, ABrokenTextChangesNothing) {
  StartWithLocalGame();
  // Changes one thing in a good game and then hashes it afresh, so the content itself has to be
  // refused and not the hash.
  auto with = [](auto change) {
    CloudDataContainer game = GameOf(11);
    change(game);
    return TextOf(game);
  };
  auto hashed = [](const std::string& body) { return SaveTextFormat::Wrap(body, Hash::Checked); };
  const std::string good = TextOf(GameOf(11));
  // Eleven hours would beat the local ten, so where a text claims them, being refused is what
  // keeps it out. The edited text keeps its old hash. The noise gives its length because the zero
  // byte in front would end it at once.
  const std::pair<const char*, std::string> texts[] = {
      {"edited", ReplaceAll(good, ":222,", ":999,")},
      {"cut off", good.substr(0, good.size() / 2)},
      {"a header alone", "BSF"},
      {"no profile", hashed(R"({"profile":{},"timeInGame":"11:00:00"})")},
      {"nested for ever", hashed(std::string(100'000, '['))},
      {"a flood of values",
       hashed("{\"maps\":[" + ReplaceAll(std::string(1000, '0'), "0", std::string(1000, ',')))},
      {"a fifth sea", with([](auto& game) { game.mapsIDs = {4}; })},
      {"a sea before the first", with([](auto& game) { game.mapsIDs = {-1}; })},
      {"a sea without a number", with([](auto& game) { game.mapsIDs = {}; })},
      {"no Base64", with([](auto& game) { game.maps = {"../?"}; })},
      {"no sea", with([](auto& game) { game.maps = {ToBase64("hello")}; })},
      {"ages of play", with([](auto& game) { game.timeInGame = TimeSpan::FromDays(9e6); })},
      {"a skill beyond counting", with([](auto& game) { game.profile.skills.sailsSpeed = INT32_MAX; })},
      {"an endless name", with([](auto& game) { game.profile.playerName.assign(2 << 20, 'a'); })},
      {"old, without a play time", "soon;;1/2/3;;"},
      {"old, cut off", "11:00:00;;1/2/3;;"},
      {"old, a flood of parts", "11:00:00" + std::string(1 << 20, ';')},
      {"noise", std::string("\0\xff\n", 3)},
  };
  Analytics::singletone->SetEnabled(false);  // it counts the seconds in the profile
  // The whole profile as text shows a change in any field that is saved, not just in the gold.
  std::string before = SaveJson::Write(Profile());
  for (const auto& [name, text] : texts) {
    SCOPED_TRACE(name);
    // SignIn then starts the play again, so each text meets the game outside of play as well as
    // the loading after it.
    V_Core::Main_Gameplay = false;
    PutInCloud(text, 11);
    SignIn();
    ExpectGame(LocalGold);
    EXPECT_EQ(SaveJson::Write(Profile()), before);
    EXPECT_EQ(Settings().timeInGame, TimeSpan::FromHours(10));
    EXPECT_EQ(GoldIn(data.Path()), LocalGold);
    EXPECT_TRUE(MyShip() && MyShip()->case_HP > 0);
  }
  // Each refused text is kept in a file of its own, so none overwrites another.
  EXPECT_EQ(Files::Names(data.Path() + "Damaged").size(), std::size(texts));
  // Whatever play time it claims, it is not in the way of the good game.
  SaveAndUpload();
  EXPECT_EQ(InCloud().profile.piastresAmount, LocalGold);
}

// Lets other games pass, so that the local one can be loaded again after the throw. It saves
// before it throws, to try to make the bad game permanent.
void SaveAndThrowAtCloudGame(InGameEventValue) {
  if (SavesManager::Profile()->piastresAmount != CloudGold) return;
  V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
  throw GameError("no such ship");
}

TEST_F(CloudSave, AGameThatThrowsInTheSceneIsTakenOutAgain) {
  StartWithLocalGame();
  SavesManager::Subscribe(Hears<&SaveAndThrowAtCloudGame>());
  Upload(GameOf(11));
  SignIn();
  // The subscription would otherwise go on throwing in later tests that load the same gold.
  SavesManager::Unsubscribe(Hears<&SaveAndThrowAtCloudGame>());
  ExpectGame(LocalGold);
  EXPECT_EQ(GoldIn(data.Path()), LocalGold);
}

TEST_F(CloudSave, AProfileFromBeforeTheHashNeedsNone) {
  Start();
  CloudDataContainer game = GameOf(1);
  game.profile.version = 1;
  // The text has the mark but no hash. Version 1 is let in like this and raised to 2 by loading.
  EXPECT_TRUE(SavesManager::Instance->LoadCloudSave("BSF\n" + ToJson(game)));
  EXPECT_EQ(Profile().version, 2);
}

TEST_F(CloudSave, SeasThatAreNotSentStayAndADamagedOneIsNotSent) {
  // The cloud's game has sea 0 alone. Sea 1 must come through the download byte for byte and then
  // be sent along; sea 2 is no map and is left out.
  std::string second = MapStateFile{.resolution = 512, .fog = "mine"}.ToBytes();
  Files::Write(data.Path() + MapStateFile::Name(1), second);
  Files::Write(data.Path() + MapStateFile::Name(2), "torn");
  Start();
  Upload(GameOf(1));
  SignIn();
  SaveAndUpload();
  EXPECT_EQ(InCloud().mapsIDs, (List<int>{0, 1}));
  EXPECT_EQ(InCloud().maps[1], ToBase64(second));
}

TEST_F(CloudSave, ALongerGameThatWasNotReadIsNotOverwritten) {
  StartWithLocalGame();
  Files::MakeFolder(SnapshotFile());  // the snapshot cannot be opened
  SignIn();
  ExpectGame(LocalGold);
  Files::Delete(SnapshotFile());
  Upload(GameOf(11));
  // This session never managed to read the cloud, so its ten hours must not go over the eleven
  // that lie there now; the next sign-in has to find them.
  SaveAndUpload();
  Restart();
  SignIn();
  ExpectGame(CloudGold);
}

// The patience of this test is short; without an end to it, the test would never end.
TEST_F(CloudSave, AFolderThatSleepsHoldsUpNeitherTheStartNorTheEnd) {
  for (bool sleepsFromTheStart : {true, false}) {
    SCOPED_TRACE(sleepsFromTheStart);
    std::promise<void> wake;
    auto fallAsleep = [&] {
      // Work on the folder waits for this future until the promise below is kept, or until the
      // patience of 20 milliseconds runs out.
      FolderSavedGames::awake = wake.get_future();
      FolderSavedGames::patience = FolderSavedGames::patienceAtEnd = std::chrono::milliseconds(20);
    };
    StartWithLocalGame();
    Upload(GameOf(9));
    if (sleepsFromTheStart) fallAsleep();
    SignIn();
    ExpectGame(LocalGold);
    if (!sleepsFromTheStart) fallAsleep();
    SaveAndUpload();
    Profile().piastresAmount = 333;
    Close();
    // Closing still saves to the disk, while the cloud keeps what it had before the folder fell
    // asleep.
    EXPECT_EQ(GoldIn(data.Path()), 333);
    EXPECT_EQ(InCloud().profile.piastresAmount, CloudGold);

    // The folder wakes up while the game runs.
    Start();
    SignIn();
    wake.set_value();
    FolderSavedGames::awake = {};
    BePatient();
    // The folder needs an unknown time to catch up. A thousand tries of at least 10 milliseconds
    // put an end to the waiting, and the check after the loop reports the failure.
    for (int tries = 0; InCloud().profile.piastresAmount != 333 && tries < 1000; ++tries) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
      SaveAndUpload();
    }
    EXPECT_EQ(InCloud().profile.piastresAmount, 333);
    Close();
  }
}

TEST_F(CloudSave, ThePlayTimeOutlastsTheSettings) {
  StartWithLocalGame();
  Close();
  // The play time must also be saved elsewhere; at zero hours the local game would lose to the
  // nine in the cloud.
  Files::Delete(data.Path() + "Settings");
  Upload(GameOf(9));
  Start();
  EXPECT_GE(Settings().timeInGame, TimeSpan::FromHours(10));
  SignIn();
  ExpectGame(LocalGold);
}

TEST_F(CloudSave, ANewerGameTakesThePlaceOfAnOldBackup) {
  for (int hour = 1; hour <= 2; ++hour) {
    // The data folder names a save by its time, so the two hours give two saves, and the second
    // can be damaged by name.
    now = Date(2030, 5, 1, hour);
    Start();
    SignIn();
    Profile().piastresAmount = hour;
    Settings().timeInGame = TimeSpan::FromHours(hour);
    V_Core::cloudSaveCooldown = -1;
    Close();
  }
  Files::Replace(data.Path() + "2030-05-01-02-00-00/profile.bsf", "damaged");
  Start();
  Play();
  // With the latest save damaged the game falls back to the one before; the cloud still has the
  // later one and brings it back.
  EXPECT_EQ(Profile().piastresAmount, 1);
  SignIn();
  EXPECT_EQ(Profile().piastresAmount, 2);
}

TEST_F(CloudSave, OnlyThePlayersOwnGameIsSentAndOnlyAfterTheRead) {
  Start();
  // SignIn would wait until the cloud is read. Here a save has to come before that, and must not
  // be sent.
  GamesService::singletone->Authenticate(AndroidCloudSave::LoadFromCloud);
  Frames(1);
  SaveAndUpload();
  while (!AndroidCloudSave::IsDataLoaded) Frames(1);
  // Each obstacle is tried alone and taken away again, since these flags are static and outlast
  // the test.
  for (bool* obstacle : {&SaveLoadUtils::isDisabledSave, &V_Network::TournamentMode}) {
    *obstacle = true;
    SaveAndUpload();
    *obstacle = false;
  }
  EXPECT_FALSE(Files::Exists(SnapshotFile()));
}

TEST_F(CloudSave, AnOlderSnapshotUndoesNeitherALaterSaveNorAReset) {
  for (bool isReset : {false, true}) {
    SCOPED_TRACE(isReset);
    Files::Delete(SnapshotFile());
    StartWithLocalGame();
    SignIn();
    V_Core::GLOBAL_SAVE(false, true, false, false);
    Frames(3);
    Profile().piastresAmount = 700;
    isReset ? V_Core::STRICT_LOAD_INSTANT(false, true, false, false)
            : V_Core::GLOBAL_SAVE(false, true, false, false);
    Frames(3);
    Engine::Reset();
    // The 700 has not reached the cloud, so the next start finds a snapshot older than its disk.
    EXPECT_EQ(InCloud().profile.piastresAmount, LocalGold);

    Start();
    SignIn();
    EXPECT_EQ(Profile().piastresAmount, 700);
    Close();
    EXPECT_EQ(InCloud().profile.piastresAmount, 700);
  }
}

TEST_F(CloudSave, TheLogTellsNothingOfThePlayer) {
  Start();
  Log::SetupLogger("std", "std");
  CloudDataContainer game = GameOf(1);
  game.profile.purchases.SetTransactionProcessed("receipt-4711");
  std::string text = TextOf(game);
  PutInCloud(text, 1);
  SignIn();
  std::string log = Log::GetLogStrings(false, false);
  // The hash shows that the download was logged at all; without it, an empty log would pass the
  // next check.
  EXPECT_NE(log.find(Sha256(text)), std::string::npos) << log;
  EXPECT_EQ(log.find("receipt-4711"), std::string::npos);
}

TEST_F(CloudSave, EmptyingItEndsTheGameAndItsSaving) {
  Start();
  Upload(GameOf(1));
  SignIn();
  AndroidCloudSave::ResetCloudSaves();
  for (int frame = 0; frame < 300 && !Application::IsOver(); ++frame) Frames(1);
  EXPECT_TRUE(Application::IsOver() && SaveLoadUtils::isDisabledSave);
  // The snapshot stays, but it ends with its head: no game follows the description.
  EXPECT_TRUE(Files::Read(SnapshotFile()).ends_with("\nBrisvelSaveGame\n"));
}

TEST_F(CloudSave, AFolderThatIsNotThereIsNoCloudAndIsNotMade) {
  // The account file still names this folder, so the game looks for it and must neither sign in
  // nor create it.
  Files::Delete(cloud.Path());
  atSea = true;
  Start();
  Frames(3);
  EXPECT_TRUE(V_Core::Main_Gameplay);
  EXPECT_FALSE(GamesService::isSignedIn);
  Close();
  EXPECT_FALSE(Files::Exists(cloud.Path()));
}

TEST_F(CloudSave, OfTwoDevicesThatWriteAtOnceTheLongerGameStays) {
  using Status = SavedGames::Status;
  for (auto [first, second] : {std::pair{1, 2}, std::pair{2, 1}}) {
    FolderSavedGames service(cloud.Path());
    // A name for each order, so the second round does not find the first one's game.
    std::string name = "Race" + ToText(first), answers;
    auto write = [&](int hours) {
      // The hours are copied because the answer may come after write has returned; the answers are
      // shared and outlive both calls.
      service.Open(name, [&, hours](Status, const SavedGames::Snapshot& opened) {
        service.Commit(opened, {TimeSpan::FromHours(hours), "", [=] { return ToText(hours); }},
                       [&](Status status, auto&) { answers += SavedGames::NameOf(status); });
      });
    };
    write(first);
    write(second);
    service.Finish();
    service.Read({name}, [&](Status, std::string bytes) { answers += bytes; });
    service.Poll();
    // The bytes that were read come with a later Poll, so just the two commits have answered so
    // far.
    EXPECT_EQ(answers, "SuccessSuccess");
    Frames(1);
    service.Poll();
    service.Finish();
    // Both commits succeed, yet the game of 2 hours is left, whichever was written last.
    EXPECT_EQ(answers, "SuccessSuccess2");
  }
}

}  // namespace
