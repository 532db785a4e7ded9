/*
 * Holds the one table of beasts and answers from it, the captain's profile and the preferences
 * which beast lives where, what it pays next and how long it rests. IsHere compares addresses, so
 * a Quarry has to be passed on by reference to its row, not as a copy. Rest writes the two
 * preferences that RestLeft and HasWon read back.
 */
#include "game/events/quarry.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/data/preferences.h"
#include "game/events/event_deep_sea.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"

const List<Quarry>& Quarry::All() {
  using Hunt = EventDeepSea;
  using Deeds = SaveDataStatistics;
  // Built on the first call and kept from then on, so references to its rows stay valid.
  static const List<Quarry> beasts{
      {Monster::Kraken, "Kraken", "kraken", "KrakenTimeout", "KrakenWin", "Krakens_eye",
       &Deeds::deepSeaEventKrakenKilled, Hunt::goldRewardKraken, Hunt::pointsKraken, Hunt::uniqueLootKraken},
      {Monster::Dragon, "Dragon", "dragon", "DragonTimeout", "DragonWin", "Snake_skin_gold_event",
       &Deeds::deepSeaEventDragonKilled, Hunt::goldRewardDragon, Hunt::pointsDragon, Hunt::uniqueLootDragon},
      {Monster::Serpent, "Serpent", "unicorn", "SerpentTimeout", "SerpentWin", "Snake_skin",
       &Deeds::deepSeaEventSerpentKilled, Hunt::goldRewardSerpent, Hunt::pointsSerpent,
       Hunt::uniqueLootSerpent},
  };
  return beasts;
}

// The kind must have a row in the table; Unknow has none.
const Quarry& Quarry::Of(Monster kind) { return *std::ranges::find(All(), kind, &Quarry::kind); }

// By the number of the sea.
constexpr Quarry::Monster Homes[] = {Quarry::Monster::Kraken, Quarry::Monster::Serpent,
                                     Quarry::Monster::Kraken, Quarry::Monster::Dragon};

static int OurSea() { return SavesManager::Profile()->map.currentMapNumber; }

// The number of the sea is used as an index, so it has to lie within Homes, from 0 to 3.
const Quarry& Quarry::Here() { return Of(Homes[OurSea()]); }

int Quarry::Sea() const {
  // The Kraken has two homes, 0 and 2. In sea 2 the answer is 2, but from sea 1 or 3 it is the
  // first of them, 0.
  return IsHere() ? OurSea() : static_cast<int>(std::ranges::find(Homes, kind) - Homes);
}

int Quarry::Kills() const { return SavesManager::Profile()->statistics.*kills; }

// With three entries, no kills gives the first, and two or more give the third. The list must not
// be empty.
int Quarry::Next(const List<int>& reward) const { return reward[std::min(Kills(), reward.Count() - 1)]; }

// One that begins later than now is over: the device's clock was put back.
TimeSpan Quarry::RestLeft() const {
  std::optional<long long> begun = ParseLong(Preferences::GetText(timeoutKey));
  // Without a readable time no rest has begun, so the beast can be fought.
  if (!begun) return {};
  TimeSpan passed = Clock::UtcNow() - Date::FromStored(*begun);
  // With a timeout of 30 minutes, 10 passed leave 20; after 40 the result would be -10 and is
  // raised to none.
  TimeSpan left = TimeSpan::FromMinutes(VandrelokProperties::newMonsterTimeout) - passed;
  return passed < TimeSpan() ? TimeSpan() : std::max(left, TimeSpan());
}

bool Quarry::HasWon() const { return Preferences::GetInt(winKey) != 0; }

void Quarry::Rest(bool hasWon) const {
  Preferences::SetInt(winKey, hasWon);
  // What is kept is the beginning of the rest, not its end, so a changed timeout also holds for
  // rests that have already begun.
  Preferences::SetText(timeoutKey, ToText(Clock::UtcNow().ToStored()));
  Preferences::Save();
}
