/*
 * Settles the end of a hunt, whichever side has won. RewardKill pays for a beaten beast and then
 * lets it rest; ConcedeHunt looks for a beast that is still in the sea and lets it rest as the
 * winner. Both end in EndHunt, which starts the rest and sends the report. Ships are matched to
 * beasts by words in their names, so renaming objects or configurations breaks the link.
 */
#include "game/ships/sea_monsters.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/data/json.h"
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

constexpr const char* Strengths[] = {"low", "medium", "high"};

// Either place is enough: the ship's own configuration or the name of the object that holds it.
bool IsCalled(const ShipState& host, std::string_view word) {
  Ref<Object> holder = host.Owner().Parent();
  return host.Sys_config.find(word) != std::string::npos ||
         (holder && holder->Name().find(word) != std::string::npos);
}

// A beaten one goes down for some seconds.
bool IsInSea(const Quarry& beast) {
  return std::ranges::any_of(Strengths, [&](const char* strength) {
    // The name is put together as in "SYS_kraken_low", one for each strength.
    Ref<Object> found = World::Find(std::string("SYS_") + beast.word + "_" + strength);
    Ref<ShipState> host = found ? found->GetBelow<ShipState>(Among::All) : nullptr;
    // An object without a ship below it still counts as being in the sea; only a defeated ship
    // does not.
    return found && !(host && host->DEFEATED);
  });
}

// The beast stays away for a while from now on.
void EndHunt(const Quarry& beast, bool hasWon) {
  beast.Rest(hasWon);
  int strength = static_cast<int>(EventDeepSea::singletone->monsterDiff);
  // The report tells it from the captain's side, while hasWon speaks of the beast: its victory is
  // sent as "lose".
  Json report = PlayReport::Words(
      {{"name", ToLower(beast.name)}, {"difficult", strength}, {"result_fight", hasWon ? "lose" : "win"}});
  Analytics::SendEvent("Event_Monster_Killed ", report, false, true, true);
}

void PayFor(const Quarry& beast) {
  SaveDataProfile& profile = *SavesManager::Profile();
  // The trophy is found by its id, but paid by its index, and the amount depends on the kills so
  // far.
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (goods._ID == beast.trophy) Spoils::Pay(goods._SysIndex, beast.Next(beast.trophies), {});
  profile.ChangePiastres(beast.Next(beast.gold), true, true);
  int points = beast.Next(beast.points);
  profile.ChangeXpPoints(points, true);
  if (points > 0) Analytics::EventScrollEarned("AditionalReward", points);
  // Counted last, because Next reads this same counter: the first kill pays entry 0 of each list,
  // and counting earlier would skip to entry 1.
  int_z& kills = profile.statistics.*beast.kills;
  kills = kills + 1;
}

}  // namespace

bool IsHunted(const ShipState& host) {
  // Asks only for a strength in the names, not for which beast it is.
  return std::ranges::any_of(Strengths, [&](const char* strength) { return IsCalled(host, strength); });
}

void RewardKill(const ShipState& host) {
  Log::OutDebug("AAAAA_Monster_Killed_DeepSea");
  Log::OutDebug("AAAAA_" + host.Sys_config);
  // Doesn't stop at the first match: a ship whose names hold the words of two beasts would be paid
  // for as both.
  for (const Quarry& beast : Quarry::All()) {
    if (!IsCalled(host, beast.word)) continue;
    PayFor(beast);
    EndHunt(beast, false);
  }
}

void ConcedeHunt() {
  auto beast = std::ranges::find_if(Quarry::All(), IsInSea);
  // With no beast in the sea there is nothing to concede: no rest begins and no window opens.
  if (beast == Quarry::All().end()) return;
  EndHunt(*beast, true);
  M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(
      {.title = "EventDeepSea", .text = "EventDeepSea_desc3"});
}

}  // namespace SeaMonsters
