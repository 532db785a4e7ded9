#include "game/save/v_achieves.h"

#include "game/core/save_game.h"
#include "game/save/saves_manager.h"

static const ComponentClass<V_Achieves> registered("V_Achieves");

// The others are won by a single deed.
static constexpr std::pair<Achievement, int> requirements[] = {
    {Achievement::Manuevers, 50},   {Achievement::Legends, 21},  {Achievement::Forts, 10},
    {Achievement::RamKills, 25},    {Achievement::Boarding, 10}, {Achievement::LeviathanDeaths, 3},
    {Achievement::Multiplayer, 25}, {Achievement::MeetDev, 10},
};

static int_z& Counter(Achievement ach) {
  return SavesManager::Profile()->achievements.achievementValues[static_cast<int>(ach)];
}

int V_Achieves::Requirement(Achievement ach) {
  for (auto [counted, needed] : requirements)
    if (counted == ach) return needed;
  return 1;
}

bool V_Achieves::IsAchUnlocked(Achievement ach) {
  return SavesManager::Profile() && Counter(ach) >= Requirement(ach);
}

bool V_Achieves::UnlockAchieve(Achievement ach, bool /*unlockInClient*/, bool /*syncAch*/) {
  if (!SavesManager::Profile() || IsAchUnlocked(ach)) return false;
  Counter(ach) = Requirement(ach);
  SaveGame();
  return true;
}
