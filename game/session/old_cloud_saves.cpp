/*
 * Turns the old cloud text into the present game. LoadCloudData has it split into parts, and
 * Convert compares the play times, gathers profile, quests and seas in an IncomingGame, and
 * installs that as its last step, so that an error while reading leaves the running game as it is.
 * A GameError that gets as far as LoadCloudData has the text refused, while a sea that cannot be
 * read is only left out.
 */
#include "game/session/old_cloud_saves.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/digest.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/save/incoming_game.h"
#include "game/save/saves_manager.h"
#include "game/session/old_values.h"
#include "game/session/save_load_utils.h"

namespace {

constexpr char charForSplit = ';';
// Counted from 0; parts 1 and 3 are not read. Part 5 belongs to sea 0, part 6 to sea 1, and so on.
constexpr int TimePart = 0, BasePart = 2, QuestsPart = 4, FirstMapPart = 5;

List<std::string> SplitIntoParts(std::string_view text) {
  constexpr int MostParts = 64;
  constexpr size_t LongestRow = 1 << 20;
  // Counted before the split, so that no huge list is built first: 63 semicolons, which make 64
  // parts, still pass.
  if (std::ranges::count(text, charForSplit) >= MostParts) throw FormatError("it has too many parts");
  List<std::string> parts = Split(text, charForSplit);
  // Five parts are enough, for a text may end without any sea.
  if (parts.Count() < FirstMapPart) throw FormatError("it is no saved game");
  if (parts[BasePart].size() + parts[QuestsPart].size() > LongestRow)
    throw FormatError("it holds more than any game");
  return parts;
}

SaveDataProfile LoadBaseCloud(std::string_view part) {
  OldValues values = OldValues::OfCloud(part);
  SaveDataProfile profile = values.ReadProfile();
  // One version wrote five that mean nothing any more.
  if (values.Left() == 5) return profile;
  // Behind a last slash stands no value.
  if (part.ends_with('/')) values.DropLast();

  SaveDataAnalitics& analytics = profile.analitics;
  SaveDataAdvertisements& ads = profile.advertisements;
  // The unused values are read only to keep the place in the row. The purchase flag starts at 0
  // because a shorter row may end before it.
  int unused, wasGoldPurchased = 0;
  values.ReadWhileLeft(profile.teamPay, analytics.battlesLost, analytics.battlesStarted,
                       analytics.artefactsCount, ads.freeUsageTimePercs, ads.freeUsageTimeSpeedUp, unused,
                       unused, unused, unused, profile.purchases.noAdsPurchased, wasGoldPurchased,
                       analytics.purchaseSum, analytics.resetsMade, analytics.sessionNumber,
                       analytics.timesPurchased, ads.wasInShop, ads.messagesHealLeft, ads.messagesPercLeft,
                       ads.messagesSpeedUpLeft);
  profile.purchases.wasGoldPurchased = wasGoldPurchased == 1;
  for (int i = 0; i < 20; ++i) values.ReadWhileLeft(profile.totemBuffs[i]);
  for (int hull = 10; hull < 20; ++hull)
    values.ReadWhileLeft(profile.shipCaseHP[hull], profile.shipSailsHP[hull]);
  return profile;
}

// The oldest form of a sea's file is a text, and stands there as it is.
std::string BytesOfMap(const std::string& part) {
  // Failure to decode is the sign of the text form, so it is logged and the part goes on
  // unchanged; FromBytes then decides whether it is a sea.
  try {
    return FromBase64(part);
  } catch (const FormatError& error) {
    EngineLog::Message(std::string("Cloud load maps exception: ") + error.what());
    return part;
  }
}

void LoadMaps(const List<std::string>& parts, IncomingGame& game) {
  for (int i = FirstMapPart; i < parts.Count(); ++i) {
    int number = i - FirstMapPart;
    // An empty part keeps its number: if part 6 is empty, part 7 is still sea 2. Tested before the
    // range, so empty parts behind the last sea do not matter.
    if (parts[i].empty()) continue;
    // Thrown outside the try below, so a sea too many refuses the whole text.
    if (number >= MapStateFile::MapCount) throw FormatError("there is no sea " + ToText(number));
    try {
      game.maps[number] = MapStateFile::FromBytes(BytesOfMap(parts[i]));
    } catch (const FormatError& error) {
      // A fog is not worth the whole game.
      EngineLog::Error("Sea " + ToText(number) + " is not taken from the cloud: " + error.what());
    }
  }
}

bool Convert(const List<std::string>& parts) {
  // Starts from the settings in use; of these only the play time is replaced by the cloud's.
  IncomingGame game{.settings = SavesManager::Instance->Settings()};
  std::optional<TimeSpan> cloudTime = TimeSpan::Parse(Trim(parts[TimePart]));
  if (!cloudTime) throw FormatError("it begins with no play time");
  EngineLog::Message("cloudGameTime=" + cloudTime->Print() +
                     ", localGameTime=" + game.settings.timeInGame.Print());
  // Equal times take the cloud's game. Ten hours here against nine in the cloud keep the local
  // one.
  if (game.settings.timeInGame > *cloudTime) {
    EngineLog::Message("Using local saves");
    return false;
  }
  EngineLog::Message("Using cloud saves");
  game.settings.timeInGame = *cloudTime;
  EngineLog::Message("!!Brisvel data is started to load");
  EngineLog::Message("!!Brisvel cloud data base");
  game.profile = LoadBaseCloud(parts[BasePart]);
  EngineLog::Message("!!Brisvel cloud data quests");
  game.events = OldValues::OfCloud(parts[QuestsPart]).ReadEvents();
  EngineLog::Message("!!Brisvel cloud data map");
  LoadMaps(parts, game);
  SaveLoadUtils::Install(std::move(game));
  return true;
}

// The first battle may have locked them, and it is over now.
void SetTutorCloud() {
  if (Now::Map() || !V_camera::CurCamera) return;
  V_camera::CurCamera->Rot_By_LMB_or_Finger = V_camera::CurCamera->Rot_By_RMB_or_TwoFingers = true;
}

}  // namespace

bool OldCloudSaves::LoadCloudData(std::string_view text) {
  try {
    // False means that the local game is ahead, which is no error, so nothing is refused.
    if (!Convert(SplitIntoParts(text))) return false;
  } catch (const GameError& error) {
    SavesManager::Instance->RefuseCloudSave(text, error);
    return false;
  }
  SetTutorCloud();
  V_Core::DisableTimeScale();
  EngineLog::Message("!!Brisvel data is loaded");
  return true;
}
