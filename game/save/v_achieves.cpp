/*
 * Keeps achievements as counters in the profile and matches them with notes in the account. A
 * loaded profile clears `achievementsLoaded`, and the next frame with a signed-in player sends a
 * note for each achievement won here. The notes that come back go through UnlockAchieve, the same
 * way that a deed in the game takes, but with `syncAch` set. That flag keeps them from raising Won
 * and from being sent to the account again.
 */
#include "game/save/v_achieves.h"

#include <algorithm>

#include "engine/data/json.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/core/save_game.h"
#include "game/save/saves_manager.h"
#include "game/services/games_service.h"
#include "game/services/saved_games.h"

static const ComponentClass<V_Achieves> registered("V_Achieves");

namespace {

// The others are won by a single deed.
constexpr std::pair<Achievement, int> requirements[] = {
    {Achievement::Manuevers, 50}, {Achievement::Forts, 10},          {Achievement::RamKills, 25},
    {Achievement::Boarding, 10},  {Achievement::LeviathanDeaths, 3}, {Achievement::Multiplayer, 25},
    {Achievement::MeetDev, 10},
};

// Needs a loaded profile; GetAchValue and UnlockAchieve look for one before they call it.
int_z& Counter(Achievement ach) {
  return SavesManager::Profile()->achievements.achievementValues[static_cast<int>(ach)];
}

void ReportEndOfAcademy() {
  SavesManager::Profile()->analitics.tutorialComplete = true;
  Analytics::SendEvent("Tutorial_Achievement", {}, true, false, false);
}

// On the account each is a note of its own.
constexpr const char *Kind = "achievement", *NoteOfWon = "won\n";

SavedGames::Notes NotesOfWon() {
  SavedGames::Notes notes;
  for (const AchievementName& one : AchievementNames)
    if (V_Achieves::IsAchUnlocked(one.value)) notes[one.name] = NoteOfWon;
  return notes;
}

}  // namespace

int V_Achieves::Requirement(Achievement ach) {
  for (auto [counted, needed] : requirements)
    if (counted == ach) return needed;
  return 1;
}

int V_Achieves::GetAchValue(Achievement ach) { return SavesManager::Profile() ? Counter(ach).Get() : -1; }

// Without a profile the value is -1, below every requirement, so nothing counts as won.
bool V_Achieves::IsAchUnlocked(Achievement ach) { return GetAchValue(ach) >= Requirement(ach); }

bool V_Achieves::UnlockAchieve(Achievement ach, bool unlockInClient, bool syncAch) {
  if (!SavesManager::Profile() || IsAchUnlocked(ach)) return false;
  std::string name = NameOf(ach);
  Log::Out("Achievements: UnlockAchieve: " + name);
  // The counter is raised before anybody hears of it, so listeners to Won find the achievement
  // unlocked, and a second call returns false.
  Counter(ach) = Requirement(ach);
  if (ach == Achievement::Tutor) ReportEndOfAcademy();
  if (!syncAch) Won.Raise(ach);
  if (unlockInClient && !syncAch && GamesService::isSignedIn)
    GamesService::singletone->savedGames->JoinNotes(
        Kind, {{name, NoteOfWon}}, [](SavedGames::Status status, auto&) {
          Log::Out(std::string("Achievements: reported progress: ") + SavedGames::NameOf(status));
        });
  SaveGame();
  return true;
}

// ---- the account

void V_Achieves::OnCreated() {
  singletone = this;
  SavesManager::Subscribe(Hears<&V_Achieves::OnProfileLoaded>(this));
}

// At once after the sign-in: a game from the account may soon take the place of this one.
void V_Achieves::OnFrame() {
  if (achievementsLoaded || !GamesService::isSignedIn) return;
  // Set before the answer comes, or each frame until then would send the same request again.
  achievementsLoaded = true;
  Log::Out("Achievements: LoadAchievements");
  GamesService::singletone->savedGames->JoinNotes(
      Kind, NotesOfWon(),
      [](SavedGames::Status, const SavedGames::Notes& notes) { ProcessLoadedAchievements(notes); });
}

// The notes also hold what this device has just sent; UnlockAchieve returns at once for those,
// without saving. Names that AchievementNames lacks are passed over.
void V_Achieves::ProcessLoadedAchievements(const SavedGames::Notes& notes) {
  for (const AchievementName& one : AchievementNames)
    if (notes.contains(one.name)) UnlockAchieve(one.value, true, true);
}
