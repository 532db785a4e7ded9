#include "game/ships/sea_monsters.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/data/preferences.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/events/event_deep_sea.h"
#include "game/events/m_event_result_win.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/ships/spoils.h"

namespace SeaMonsters {
namespace {

struct Monster {
  const char* word;  // in ids and names of objects
  const char* name;  // for the analytics
  const char *winKey, *timeoutKey;
  int_z SaveDataStatistics::*kills;
  const char* trophy;
  const List<int>&trophies, &gold, &points;
};

constexpr Monster Monsters[] = {
    {"kraken", "kraken", "KrakenWin", "KrakenTimeout", &SaveDataStatistics::deepSeaEventKrakenKilled,
     "Krakens_eye", EventDeepSea::uniqueLootKraken, EventDeepSea::goldRewardKraken,
     EventDeepSea::pointsKraken},
    {"dragon", "dragon", "DragonWin", "DragonTimeout", &SaveDataStatistics::deepSeaEventDragonKilled,
     "Snake_skin_gold_event", EventDeepSea::uniqueLootDragon, EventDeepSea::goldRewardDragon,
     EventDeepSea::pointsDragon},
    {"unicorn", "serpent", "SerpentWin", "SerpentTimeout", &SaveDataStatistics::deepSeaEventSerpentKilled,
     "Snake_skin", EventDeepSea::uniqueLootSerpent, EventDeepSea::goldRewardSerpent,
     EventDeepSea::pointsSerpent},
};
constexpr const char* Strengths[] = {"low", "medium", "high"};

bool IsCalled(const ShipState& host, std::string_view word) {
  Ref<Object> holder = host.Owner().Parent();
  return host.Sys_config.find(word) != std::string::npos ||
         (holder && holder->Name().find(word) != std::string::npos);
}

bool IsInSea(const Monster& monster) {
  return std::ranges::any_of(Strengths, [&](const char* strength) {
    return static_cast<bool>(World::Find(std::string("SYS_") + monster.word + "_" + strength));
  });
}

// The beast stays away for a while from now on.
void EndHunt(const Monster& monster, const char* result) {
  Preferences::SetText(monster.timeoutKey, ToText(Clock::UtcNow().ToStored()));
  Preferences::Save();
  int strength = static_cast<int>(EventDeepSea::singletone->monsterDiff);
  Json report =
      PlayReport::Words({{"name", monster.name}, {"difficult", strength}, {"result_fight", result}});
  Analytics::SendEvent("Event_Monster_Killed ", report, false, true, true);
}

void PayFor(const Monster& monster) {
  SaveDataProfile& profile = *SavesManager::Profile();
  int_z& kills = profile.statistics.*monster.kills;
  auto due = [&](const List<int>& table) { return table[std::clamp(kills.Get(), 0, table.Count() - 1)]; };
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (goods._ID == monster.trophy) Spoils::Pay(goods._SysIndex, due(monster.trophies), {});
  profile.ChangePiastres(due(monster.gold), true, true);
  int points = due(monster.points);
  profile.ChangeXpPoints(points, true);
  if (points > 0) Analytics::EventScrollEarned("AditionalReward", points);
  kills = kills + 1;
}

}  // namespace

bool IsHunted(const ShipState& host) {
  return std::ranges::any_of(Strengths, [&](const char* strength) { return IsCalled(host, strength); });
}

void RewardKill(const ShipState& host) {
  Log::OutDebug("AAAAA_Monster_Killed_DeepSea");
  Log::OutDebug("AAAAA_" + host.Sys_config);
  EventDeepSea::monsterKilled = true;
  for (const Monster& monster : Monsters) {
    if (!IsCalled(host, monster.word)) continue;
    PayFor(monster);
    EndHunt(monster, "win");
  }
}

void ConcedeHunt() {
  const Monster* monster = std::ranges::find_if(Monsters, IsInSea);
  if (monster == std::end(Monsters)) return;
  Preferences::SetInt(monster->winKey, 1);
  EventDeepSea::monsterKilled = true;
  EndHunt(*monster, "lose");
  M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(
      {.title = "EventDeepSea", .text = "EventDeepSea_desc3"});
}

}  // namespace SeaMonsters
