/*
 * Takes over a game from the old files of settings, profile and events, which are read value by
 * value in a fixed order. Convert has them read before the present game is loaded, and installs
 * what they gave only after that. The heads of the files are alike in all versions, but the ends
 * are told apart by the number of lines left, so each read must use up exactly its own lines. A
 * GameError while reading or installing is logged by Try and becomes false.
 */
#include "game/session/old_saves.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/file_batch.h"
#include "engine/data/files.h"
#include "engine/data/preferences.h"
#include "game/save/incoming_game.h"
#include "game/save/save_folder.h"
#include "game/save/saves_manager.h"
#include "game/session/old_values.h"
#include "game/session/save_load_utils.h"
#include "game/ui/v_message.h"

namespace {

const char* const RateMeKey = "RateMeDialog.TimeToShow";

// A missing file gives nullopt and is no error; LoadOldSaves decides what stands in for it.
std::optional<OldValues> Open(const char* name) {
  constexpr size_t LargestFile = 16 << 20;
  std::optional<std::string> path = FileBatch::Find(SaveLoadUtils::SaveDirectory(), name);
  if (!path) return std::nullopt;
  return OldValues::OfFile(Files::Read(*path, LargestFile));
}

// ---- the ends of the files, where only the number of lines tells which version wrote them

TimeSpan ReadTime(OldValues& lines) {
  // An unreadable time becomes the default one, but its line is used up all the same, so the reads
  // behind it keep their place.
  return TimeSpan::Parse(Trim(lines.Next<std::string>())).value_or(TimeSpan());
}

// The full end has 31 lines: 1 for lightnings, 24 for the gamepad, 1 for shadows, 1 for the time
// and 4 for keys. Without the time the keys follow the shadows directly, so hasTime must be right
// or they shift by one.
void ReadControls(OldValues& lines, SaveDataSettings& settings, bool hasTime) {
  lines.ReadWhileLeft(settings.lightnings);
  for (int i = 0; i < 24; ++i) lines.ReadWhileLeft(settings.gamepadMap[i]);
  lines.ReadWhileLeft(settings.shadowsOnLand);
  if (hasTime) settings.timeInGame = ReadTime(lines);
  for (int i = 40; i < 44; ++i) lines.ReadWhileLeft(settings.keys[i]);
}

// Takes 19 lines, which must all be there; with the time before them that makes 20 of the 73, and
// the rest stays unread.
void ReadPurchases(OldValues& lines, SaveDataProfile& profile) {
  SaveDataAnalitics& analytics = profile.analitics;
  SaveDataAdvertisements& ads = profile.advertisements;
  int_z unused;
  lines.ReadAll(unused, unused, unused, unused, profile.purchases.noAdsPurchased);
  profile.purchases.wasGoldPurchased = lines.Next<int_z>() == 1;
  lines.ReadAll(analytics.battlesLost, analytics.battlesStarted, analytics.artefactsCount,
                ads.freeUsageTimePercs, ads.freeUsageTimeSpeedUp);
  // The sum may be written with a decimal comma: "12,50" is read as 12.5, and what is no number as
  // 0.
  analytics.purchaseSum = ParseFloat(ReplaceAll(lines.Next<std::string>(), ",", ".")).value_or(0);
  lines.ReadAll(analytics.resetsMade, analytics.sessionNumber, analytics.timesPurchased, ads.wasInShop,
                ads.messagesHealLeft, ads.messagesPercLeft, ads.messagesSpeedUpLeft);
}

void ReadEndOfSettings(OldValues& lines, IncomingGame& game) {
  int count = lines.Left();
  if (count == 0) return;
  EngineLog::Message("questinableData.Count=" + ToText(count));
  // Ten lines are the exception among the short ends: like those above 31, they begin with the
  // play time.
  if (count <= 31 && count != 10) return ReadControls(lines, game.settings, count == 31);
  game.settings.timeInGame = ReadTime(lines);
  game.profile.tutorialFinished = true;
  if (count == 73) ReadPurchases(lines, game.profile);
}

void ReadEndOfProfile(OldValues& lines, SaveDataProfile& profile) {
  // Taken before teamPay is read, so the numbers below include its line.
  int count = lines.Left();
  lines.ReadWhileLeft(profile.teamPay);
  // With 3 lines, or with 10 and more except 321, the play time comes next and the rest is left.
  // An end of 321 lines goes on to the buffs and hulls, as do the other short ones.
  if (count == 3 || (count >= 10 && count != 321)) return lines.Read(profile.analitics.mainGameplayTime);
  for (int i = 0; i < 20; ++i) lines.ReadWhileLeft(profile.totemBuffs[i]);
  int_z eleventhHull;
  lines.ReadWhileLeft(eleventhHull);
  // A 0 leaves the value that ReadProfile has given. This hull has no line for sails here, while
  // those from 11 on come in pairs.
  if (eleventhHull != 0) profile.shipCaseHP[10] = eleventhHull;
  for (int hull = 11; hull < 20; ++hull)
    lines.ReadWhileLeft(profile.shipCaseHP[hull], profile.shipSailsHP[hull]);
}

// ---- the files

void ConvertOldSettings(OldValues& lines, IncomingGame& game) {
  SaveDataSettings& s = game.settings;
  bool unused;
  // The name stands in the settings file, so the profile must already be in place, or it would
  // overwrite the name.
  lines.Read(game.profile.playerName);
  s.language = static_cast<GameLanguage>(lines.Next<int>());
  lines.ReadAll(s.mainCameraSensitivity, s.cinematicCameraDuration, s.lockCursorInWindow, s.mapTimeSpeed,
                s.musicVolume, s.soundVolume);
  // The file holds the opposite: true there means no autoshoot. The same goes for clickToSwim.
  s.autoshoot = !lines.Next<bool>();
  lines.Read(s.cameraFollow);
  s.clickToSwim = !lines.Next<bool>();
  lines.ReadAll(s.difficulty, s.invertedX, s.invertedY, s.invertedZoom, unused, unused);
  s.SetGraphicsQuality(lines.Next<int>());
  lines.ReadAll(s.UISize, s.wheelEnabled, game.profile.tutorialAsked, unused);
  // Only the first 40 keys stand here; 40 to 43 come at the very end, in ReadControls.
  for (int i = 0; i < 40; ++i) lines.Read(s.keys[i]);
  lines.ReadAll(s.TV3DRender, s.eyeDistance, s.addDepth, s.antiAliasing, s.networkAutofind, s.networkOpenGame,
                s.networkAllAlly, s.networkRegion);
  ReadEndOfSettings(lines, game);
}

// None when there is no old file.
std::optional<IncomingGame> LoadOldSaves() {
  auto settings = Open(SaveFolder::OldSettings), profile = Open(SaveFolder::OldProfile),
       events = Open(SaveFolder::OldEvents);
  // Without their captain they are no reason to give up another one.
  bool hasCaptain = profile || SaveFolder(SaveLoadUtils::SaveDirectory()).Backups().empty();
  // With backups there and no old profile, old settings or events alone are not taken.
  if (!hasCaptain || (!settings && !profile && !events)) return std::nullopt;
  IncomingGame game{.profile = profile ? profile->ReadProfile() : SavesManager::CreateProfile(),
                    .events = events ? events->ReadEvents() : SaveLoadUtils::GetEventsSaveData(),
                    .isFromOldFiles = true};
  // Only now, since ReadProfile above has used up the head of the same lines.
  if (profile) ReadEndOfProfile(*profile, game.profile);
  // Stands only when there is no old settings file, which brings its own language.
  game.settings.language = SaveDataSettings::SelectLanguage();
  game.settings.CheckValues();
  if (settings) ConvertOldSettings(*settings, game);
  return game;
}

// False after an error.
template <class Step>
bool Try(Step step) {
  try {
    step();
    return true;
  } catch (const GameError& error) {
    EngineLog::Error(std::string("The old saves stay as they are: ") + error.what());
    return false;
  }
}

}  // namespace

void OldSaves::Convert(const std::function<void()>& loadPresentGame) {
  std::optional<IncomingGame> old;
  // First, while the scripts are still at their beginning.
  bool isRead = Try([&] { old = LoadOldSaves(); });
  // Runs even if the old files could not be read, so that there is a game in either case.
  loadPresentGame();
  // Read without error and nothing found. After an error old is empty too, and only isRead tells
  // the two apart.
  if (isRead && !old) return;
  // The key is deleted only once the old game is installed; a failure in either step goes on to
  // the message below.
  if (isRead && Try([&] { SaveLoadUtils::Install(std::move(*old)); })) return Preferences::Delete(RateMeKey);
  // He who has begun anew knows it already.
  if (SaveFolder(SaveLoadUtils::SaveDirectory()).Backups().empty())
    V_Message::ShowMessage("old_save_unread", "ok");
}
