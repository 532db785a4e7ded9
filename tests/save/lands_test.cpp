/*
 * Checks that the state of explored islands follows the game it belongs to: through a restart, a
 * damaged file, a change of device and a new captain. Walk stores places by way of SavesManager
 * and saves; PlacesOf reads them back the same way, while PathOf leads to the file itself.
 */
#include "engine/base/text.h"
#include "game/core/save_game.h"
#include "game/save/land_save_file.h"
#include "game/session/save_load_utils.h"
#include "tests/save/cloud_test.h"

// What a captain has done on the islands that he explores belongs to his game.

namespace {

constexpr LandSaveFile::Place Known{.RevealedOnMap = true},
    Emptied{.RevealedOnMap = true, .VisitedMark = true, .OpenedChestsHere = 2, .OpenedCagesHere = 1};

using Places = List<LandSaveFile::Place>;

class Lands : public CloudTest {
 protected:
  static void Walk(int island, const Places& places) {
    SavesManager::Instance->SetLand(island, {places});
    SaveGame();
    // Lets the save run for some frames before a test looks at its result.
    Frames(3);
  }
  static Places PlacesOf(int island) {
    // An island without a file looks like one without places: both give an empty list.
    return SavesManager::Instance->LoadLand(island).value_or(LandSaveFile()).places;
  }
  std::string PathOf(int island) const { return data.Path() + LandSaveFile::Name(island); }
};

TEST_F(Lands, AreAsHeLeftThemAfterARestart) {
  Start();
  Play();
  Walk(2, {Known, Emptied});
  Restart();
  EXPECT_EQ(PlacesOf(2), (Places{Known, Emptied}));
  EXPECT_EQ(PlacesOf(0), Places());
  // Each of the two places takes 26 lines, and there is one more: 53.
  EXPECT_EQ(SplitLines(Files::Read(PathOf(2))).Count(), 2 * 26 + 1);
}

TEST_F(Lands, LoseNoMoreThanWhatIsDamaged) {
  Start();
  Play();
  Walk(0, {Emptied, Known, Known});
  Close();
  std::string whole = Files::Read(PathOf(0)), first = LandSaveFile{{Emptied}}.Write();
  // One text breaks off 40 characters into the second place, the other has a senseless line after
  // the first. Reading keeps what came before the damage and doesn't pick up again after it,
  // though whole places follow.
  for (const std::string& damaged : {whole.substr(0, first.size() + 40), first + "Maybe\n" + whole}) {
    Files::Write(PathOf(0), damaged);
    Start();
    EXPECT_EQ(PlacesOf(0), Places{Emptied});
    Close();
  }
}

TEST_F(Lands, GoWithTheirGameToAnotherDeviceAndWithTheOneThatYields) {
  Start();
  SignIn();
  Walk(1, {Emptied});
  // Makes this the longer game, to which that of the second device has to yield.
  Settings().timeInGame = TimeSpan::FromHours(2);
  V_Core::cloudSaveCooldown = -1;
  Close();

  UseNewDevice();
  Start();
  Play();
  Walk(1, {Known});
  Walk(2, {Known});
  SignIn();
  EXPECT_EQ(PlacesOf(1), Places{Emptied});
  // The second device alone had walked here, so nothing of its game may show through in the one
  // that took over.
  EXPECT_EQ(PlacesOf(2), Places());
  std::string replaced = data.Path() + "Replaced/" + Files::Names(data.Path() + "Replaced").at(0) + "/";
  for (int island : {1, 2})
    EXPECT_EQ(LandSaveFile::Read(SaveFolder(replaced).ReadLand(island).value_or("")).places, Places{Known});
}

TEST_F(Lands, AreNewToANewCaptain) {
  Start();
  Play();
  Walk(0, {Emptied});
  ASSERT_TRUE(SaveLoadUtils::SaveAsNewGame());
  EXPECT_EQ(PlacesOf(0), Places());
  // The former captain's file has to go too, or the next start would give his chests to the new
  // one.
  EXPECT_FALSE(Files::Exists(PathOf(0)));
}

}  // namespace
