/*
 * Runs a timed shortage in one harbour: at fixed slots of the clock it draws a town and goods,
 * counts what is sold there and sets chests aside for it. Tick drives the hours and calls TryStart
 * and Finish, while OnGoodsSold counts towards the chests and can call Finish early. Both work on
 * the goldRush record of the profile; the bookkeeping of tries is held in memory alone. A chest
 * that was won waits in pendingRewardStages until GrantRewards pays it, even if another rush has
 * begun by then.
 */
#include "game/events/gold_rush_event.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/save_game.h"
#include "game/core/utc_time.h"
#include "game/events/events.h"
#include "game/events/harbour_terms.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"
#include "game/world/map_discovery.h"
#include "game/world/new_global_map.h"

namespace {

using Stages = GoldRushEvent::Stages;
using Harbour = std::shared_ptr<NewEvent>;

// Stages are totals since the rush began, not steps, and have to rise from left to right.
struct Ware {
  std::string_view itemId;
  Stages stages;
};

// The lighter they are, the more of them.
constexpr Ware Wares[] = {{"Goods06", {25, 60, 100, 150}},  {"Goods01", {50, 120, 200, 300}},
                          {"Rum", {50, 120, 200, 300}},     {"Goods04", {75, 160, 280, 450}},
                          {"Goods02", {75, 160, 280, 450}}, {"Goods05", {75, 160, 280, 450}},
                          {"Goods03", {125, 280, 500, 700}}};

// Each rush has the next row.
constexpr NamedReward Trails[][GoldRushEvent::StagesCount] = {
    {{"Booster_Compass", 1}, {"Xp_point", 10}, {"Goods07", 5}, {"Booster_RepairKit", 1}},
    {{"Booster_Compass", 1}, {"TP_5", 5}, {"Booster_BlackMark", 1}, {"Xp_point", 30}},
    {{"Xp_point", 5}, {"Booster_BlackMark", 1}, {Tovar::PiastresId, 2000}, {"Booster_RepairKit", 1}}};
constexpr int TrailsCount = std::size(Trails);

// In the profile, the number of a chest that waits is its row and its place there.
constexpr int OfTrail = 10;

// ---- the calendar. All in ticks.

constexpr long long Minute = 60 * TimeSpan::TicksPerSecond;

// Whole milliseconds: the constants are small fractions, and the beginnings would drift.
long long Span(double minutes, double least) {
  // Rounds to milliseconds first and only then turns them into ticks: 0.5 minutes become 30,000
  // ms, whatever the fraction looked like in binary.
  constexpr long long inMinute = 60'000, ticks = TimeSpan::TicksPerSecond / 1000;
  return std::llround(std::max(minutes, least) * inMinute) * ticks;
}
// The lower bound also keeps the interval above zero, by which SlotStart divides.
long long Interval() { return Span(60.0 * VandrelokProperties::goldRushIntervalHours, 3); }
long long Duration() { return Span(VandrelokProperties::goldRushDurationMinutes, 0.5); }

long long Present() { return UTCTime::GetTime().Ticks(); }
long long SlotStart(long long time) { return time / Interval() * Interval(); }

// ----

SaveDataGoldRush& Rush() { return SavesManager::Profile()->goldRush; }

struct Attempts {
  long long nextAt = 0;
  // The harbours that the captain knew when this rush should have begun. To find out takes long, for it waits
  // for the disk and reads the charts of all seas: so it is done once, however often a rush is put off.
  long long slot = -1;
  List<std::string> discovered;
};
Attempts attempts;
const FreshStart fresh(GoldRushEvent::BeginAnew);

// Step 0 describes the place. Its type is tested before its parameters are read as those of a
// town.
bool HasOpenMarket(const NewEvent& script) {
  constexpr const char* market = "5";
  constexpr int academys = -2;
  if (script.SCR.empty()) return false;
  const CMD& place = script.SCR[0];
  return script.ENABLE == 1 && place.type == CommandTypes::Town && place.param_str.Contains(market) &&
         place.param_int[1] != academys && HarbourTerms::IsOpenTo(place.param_int[1]);
}

// Reads step 0 unchecked, so it takes only scripts that HasOpenMarket has let through.
void LookForDiscovered(const List<Harbour>& towns) {
  MapDiscovery chart;
  attempts.discovered.clear();
  for (const Harbour& town : towns) {
    const CMD& place = town->SCR[0];
    if (chart.IsDiscovered(place.param_int[0], place.param_flo[0], place.param_flo[1]))
      attempts.discovered.push_back(town->ID);
  }
}

List<Harbour> CollectEligibleTowns(long long slot) {
  List<Harbour> towns;
  for (const Harbour& script : Events::NewEventsList())
    if (HasOpenMarket(*script)) towns.push_back(script);
  // Looks the harbours up before the one in which he lies is struck out. So that one is on the
  // list too, and can be drawn in a later try of the same slot, once he has left.
  if (std::exchange(attempts.slot, slot) != slot) LookForDiscovered(towns);
  std::erase_if(towns, [](const Harbour& town) {
    bool isHere = Events::InTown && town == Events::Town_Event;
    return isHere || !attempts.discovered.Contains(town->ID);
  });
  return towns;
}

// What the captain can buy elsewhere on that sea, and bring there in time.
List<std::string_view> WaresFor(const Harbour& town) {
  List<std::string_view> wares;
  for (const Ware& ware : Wares) {
    // Each id in Wares must be in the catalogue, for the result is dereferenced at once.
    const Tovar& goods = *FindTovar(TowarListLoad::singletone->Tovars, ware.itemId);
    auto sells = [&](const Harbour& other) {
      return other != town && HasOpenMarket(*other) &&
             other->SCR[0].param_int[0] == town->SCR[0].param_int[0] &&
             HarbourTerms::Sells(other->SCR[0], goods);
    };
    if (std::ranges::any_of(Events::NewEventsList(), sells)) wares.push_back(ware.itemId);
  }
  return wares;
}

// Nothing in the profile changes until a town and goods are certain. On false, Tick tries again a
// minute later, as long as the slot allows it.
bool TryStart(long long slot) {
  if (NewGlobalMap::IsTutorialInProgress()) return false;
  List<Harbour> towns = CollectEligibleTowns(slot);
  if (towns.empty()) return false;
  const Harbour& town = towns[Chance::markets.Range(0, towns.Count())];
  const List<std::string_view> wares = WaresFor(town);
  if (wares.empty()) return false;
  SaveDataGoldRush& rush = Rush();
  rush.townEventId = town->ID;
  rush.goodId = wares[Chance::markets.Range(0, wares.Count())];
  // The row comes from the profile, so it is brought into range before it is used as an index.
  // After row 2 the next is 0 again.
  rush.trail = std::clamp(rush.nextTrail, 0, TrailsCount - 1);
  rush.nextTrail = (rush.trail + 1) % TrailsCount;
  rush.sold = rush.stagesReached = 0;
  // Marks the slot as used, so that a rush which ends early isn't followed by a second one in it.
  rush.lastSlotTicks = slot;
  // Counted from the start of the slot, not from now: with 10 minutes, a rush that gets going 4
  // minutes late lasts 6.
  rush.endTicks = slot + Duration();
  Log::OutDebug("[GoldRush] start: town=" + rush.townEventId + " good=" + rush.goodId +
                " trail=" + ToText(rush.trail));
  Analytics::EventGoldenRushStart();
  GoldRushEvent::Changed.Raise();
  SaveGame();
  return true;
}

// The market has the goods again, also for a captain who lies there.
void Finish() {
  SaveDataGoldRush& rush = Rush();
  Log::OutDebug("[GoldRush] finish: sold=" + ToText(rush.sold) + " stages=" + ToText(rush.stagesReached));
  // Has to come before the sales are listed anew: SalesOf leaves the goods out for as long as the
  // rush is active.
  rush.endTicks = 0;
  if (Events::InTown && Events::Town_Event == GoldRushEvent::TownEvent())
    Events::InTown_sale_list = HarbourTerms::SalesOf(Events::Town_Event->SCR[Events::Town_EXE]);
  GoldRushEvent::Changed.Raise();
}

}  // namespace

// ---- its hours

void GoldRushEvent::BeginAnew() { attempts = {}; }

// First brings stored times back into range, then ends a rush that is over, then tries to begin
// one, and last works out when the next is to be expected. While a rush runs it stops after the
// first part.
void GoldRushEvent::Tick() {
  SaveDataGoldRush& rush = Rush();
  long long now = Present(), slot = SlotStart(now);
  // Whatever became of the clock, nothing lasts longer than it should.
  rush.endTicks = std::min(rush.endTicks, now + Duration());
  // If the clock was set back, the next try would otherwise lie far ahead.
  attempts.nextAt = std::min(attempts.nextAt, now + Minute);
  if (rush.endTicks > now) return;
  if (rush.endTicks > 0) Finish();
  // A rush may begin only within the first Duration of its slot, and once in each.
  auto isDueAt = [&](long long time) { return time < slot + Duration() && slot != rush.lastSlotTicks; };
  if (isDueAt(now) && now >= attempts.nextAt && !TryStart(slot)) attempts.nextAt = now + Minute;
  // It may only wait for the captain to leave the harbour.
  long long nextTry = std::max(now, attempts.nextAt);
  // Another try counts as the next start only if it still falls into the due time and some harbour
  // is known. With 10 minutes, a failure at 9.5 puts the next try at 10.5, which is too late, so
  // the next slot is named. After a success the slot is used, which leads there as well.
  long long next = isDueAt(nextTry) && !attempts.discovered.empty() ? nextTry : slot + Interval();
  if (std::exchange(rush.nextStartTicks, next) != next) Changed.Raise();
}

// True also promises that TownEvent and Good are not null, on which callers rely. The profile is
// tested first because Rush reads through it.
bool GoldRushEvent::IsActive() {
  return SavesManager::Profile() && Rush().endTicks > Present() && TownEvent() && Good();
}

TimeSpan GoldRushEvent::TimeLeft() {
  if (!SavesManager::Profile()) return {};
  return TimeSpan(std::max((IsActive() ? Rush().endTicks : Rush().nextStartTicks) - Present(), 0LL));
}

// Leaves out the slot that is running. With an interval of 3 hours and a horizon of 24 there are 8
// starts; the cap holds the list short when the interval is small.
List<Date> GoldRushEvent::UpcomingStartsUtc(TimeSpan horizon) {
  constexpr int most = 16;
  List<Date> starts;
  long long now = Present(), start = SlotStart(now);
  while ((start += Interval()) <= now + horizon.Ticks() && starts.Count() < most)
    starts.push_back(Date(start, Date::Kind::Utc));
  return starts;
}

// ---- what it is about

Harbour GoldRushEvent::TownEvent() {
  int town = Events::GetEventIndex(Rush().townEventId);
  return town < 0 ? nullptr : Events::NewEventsList()[town];
}

const Tovar* GoldRushEvent::Good() { return FindTovar(TowarListLoad::singletone->Tovars, Rush().goodId); }

bool GoldRushEvent::InDeficitTown() {
  return Events::InTown && IsActive() && TownEvent() == Events::Town_Event;
}

// Most goods are not, and that is quickly told.
static bool IsWanted(const Tovar& goods) {
  return SavesManager::Profile() && goods._ID == Rush().goodId && GoldRushEvent::IsActive();
}

// Compares addresses, so the caller has to pass the town's own step 0; a copy of it would never
// match. IsWanted goes first, as it vouches for TownEvent.
bool GoldRushEvent::IsDeficitIn(const CMD& town, const Tovar& goods) {
  return IsWanted(goods) && &TownEvent()->SCR[0] == &town;
}

bool GoldRushEvent::IsDeficitHere(const Tovar& goods) { return IsWanted(goods) && InDeficitTown(); }

// ---- the chests

const Stages& GoldRushEvent::Thresholds() {
  const Ware* wanted = std::ranges::find(Wares, Rush().goodId, &Ware::itemId);
  return wanted == std::end(Wares) ? Wares[0].stages : wanted->stages;
}

int GoldRushEvent::Sold() { return Rush().sold; }
// Once all chests are won it stays at the last threshold.
int GoldRushEvent::NextThreshold() {
  return Thresholds()[static_cast<size_t>(std::clamp(Rush().stagesReached, 0, StagesCount - 1))];
}

const NamedReward& GoldRushEvent::GetReward(int stage) {
  return Trails[std::clamp(Rush().trail, 0, TrailsCount - 1)][std::clamp(stage, 0, StagesCount - 1)];
}

void GoldRushEvent::OnGoodsSold(const Tovar& goods, int amount) {
  if (amount <= 0 || !IsDeficitHere(goods)) return;
  SaveDataGoldRush& rush = Rush();
  rush.sold = CappedSum(rush.sold, amount);
  // One sale can win several chests. For Goods06 with 20 sold, 50 more make 70, which passes 25
  // and 60; in row 1 that adds the numbers 10 and 11.
  while (rush.stagesReached < StagesCount && rush.sold >= Thresholds()[rush.stagesReached])
    rush.pendingRewardStages.push_back(rush.trail * OfTrail + rush.stagesReached++);
  rush.stagesReached < StagesCount ? Changed.Raise() : Finish();
  SaveGame();
}

const List<int>& GoldRushEvent::PendingStages() { return Rush().pendingRewardStages; }

// Takes the number apart again: 12 is row 1, place 2. The row is part of the number, so a chest
// keeps its reward when later rushes use another row.
const NamedReward& GoldRushEvent::RewardOf(int pending) {
  return Trails[std::clamp(pending / OfTrail, 0, TrailsCount - 1)]
               [std::clamp(pending % OfTrail, 0, StagesCount - 1)];
}

// The list must not be the profile's own, which grows while this one is read.
void GoldRushEvent::DoubleRewards(const List<int>& pending) {
  for (int chest : pending) Rush().pendingRewardStages.push_back(chest);
  SaveGame();
}

void GoldRushEvent::GrantRewards(const List<int>& pending) {
  List<int>& waiting = Rush().pendingRewardStages;
  for (int chest : pending) {
    auto found = std::ranges::find(waiting, chest);
    if (found == waiting.end()) continue;
    // Takes out one entry for each chest named, before it is paid. A number that stands there
    // twice, as after doubling, is paid twice only if it is also named twice.
    waiting.erase(found);
    RewardOf(chest).Pay("GoldRush");
    Analytics::EventGoldenRushReward(chest % OfTrail + 1, chest / OfTrail + 1);
  }
}
