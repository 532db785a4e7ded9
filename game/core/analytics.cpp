/*
 * Turns what happens in play into reports and hands each to the listeners in turn. SendEvent drops
 * a report until the saves are read, while SendAppsFlyerEvent goes straight to Tell. Deals in gold
 * are sent at once, or gathered in `hub` between UseTransactionBuffer and PushTransactionList.
 * OnFrame adds real time to the counters of the profile, and CheckForGoingBattle counts fights
 * when its answer changes.
 */
#include "game/core/analytics.h"

#include <cmath>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/math.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/data/json.h"
#include "engine/scene/fields.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/v_core.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"
#include "game/ships/ship_state.h"

static const ComponentClass<Analytics> registered("Analytics");

namespace {

// What was earned from one source, or paid for one thing, while the player was at his screens of trade.
struct GoldDeal {
  // Not a copy: the text must outlive the buffer, as the literals given here do. `with` is copied,
  // because the caller's text may be gone when the deal is sent.
  std::string_view event;
  const char* side;  // "Gold_Earned" has a "source", "Gold_Spend" a "target"
  std::string with;
  int sum = 0;
};

struct State {
  // What CheckForGoingBattle was told last; a battle begins or ends where the new answer differs.
  bool battleGoing = false;
  bool useTransactionBuffer = false;
  List<GoldDeal> transactions;
} hub;

const FreshStart fresh([] { hub = {}; });

SaveDataAnalitics& Counters() { return SavesManager::Profile()->analitics; }

void SendDeal(const GoldDeal& deal) {
  Json parameters = PlayReport::Words({{deal.side, deal.with}, {"sum", ToText(deal.sum)}});
  Analytics::SendEvent(deal.event, parameters, true, false, false);
}

// Deals of the same event and the same partner become one. It moves to the end: A, B and A again
// leave B, then A with both sums.
void AddOrSend(GoldDeal deal) {
  if (!hub.useTransactionBuffer) return SendDeal(deal);
  List<GoldDeal>& deals = hub.transactions;
  auto former = std::ranges::find_if(
      deals, [&](const GoldDeal& other) { return other.event == deal.event && other.with == deal.with; });
  if (former != deals.end()) {
    deal.sum = CappedSum(deal.sum, former->sum);
    deals.erase(former);
  }
  deals.push_back(std::move(deal));
}

// Whole seconds go on to the profile: after some days of play a single frame is too small for its numbers.
void MoveWholeSeconds(double& from, float& to) {
  // 1.25 adds 1 to the profile and leaves 0.25 for later. At 524288 seconds, about six days,
  // neighbouring floats lie 1/16 apart, and adding a frame of 1/60 would change nothing.
  double whole = std::floor(from);
  to += static_cast<float>(whole);
  from -= whole;
}

// The flag lies in the profile, so a later run with the same profile doesn't come here again.
void ReportLongTime(SaveDataAnalitics& counters) {
  if (counters.isPushedEventLongTimeInGame) return;
  if (counters.absGameplayTime <= NimbusRemoteSettings::EventLongTimeInGameValue) return;
  Analytics::EventLongTimeInGame();
  counters.isPushedEventLongTimeInGame = true;
}

}  // namespace

void Analytics::Fields(FieldList& f) {
  f.Shared("isDisabledAnalytics", &isDisabledAnalytics);
  f.Shared("country", &country);
  f.Shared("dataLoaded", &dataLoaded);
}

void Analytics::OnCreated() {
  singletone = this;
  dataLoaded = false;
  if (!IsHeard()) return;
  const char* group = VandrelokProperties::TestGroup() == 0 ? "A" : "B";
  // Goes to Tell directly: dataLoaded has just been cleared, and SendEvent with its usual check
  // would drop this.
  Tell({"D", "player", PlayReport::Words({{"test_group", group}}), {}});
}

void Analytics::OnFrame() {
  // Counters() goes through the profile without a check, so this has to stand first.
  if (!gamePlaySceneLoaded || !SavesManager::Profile()) return;
  SaveDataAnalitics& counters = Counters();
  uncounted += Time::RealFrame();
  MoveWholeSeconds(uncounted, counters.absGameplayTime);
  ReportLongTime(counters);
  // Time in the game runs on through pauses and outside the main play; time of play doesn't.
  if (!V_Core::Main_Gameplay || V_Core::Pause) return;
  float before = counters.mainGameplayTime;
  uncountedPlay += Time::RealFrame();
  MoveWholeSeconds(uncountedPlay, counters.mainGameplayTime);
  constexpr float LongPlay = 5400;
  // Only the frame that passes the 90 minutes has `before` at or below the limit and the new value
  // above it, so no flag is needed.
  if (before <= LongPlay && counters.mainGameplayTime > LongPlay)
    SendAppsFlyerEvent("gameplay_time_completion", {});
}

// Both on leaving and on coming back. It also ends the gathering, so later deals go out singly
// until UseTransactionBuffer is called again.
void Analytics::OnFocus(bool) { PushTransactionList(); }

// ---- to those who listen

Json PlayReport::Words(std::initializer_list<Word> words) {
  Json record = Json::NewRecord();
  for (const auto& [name, value] : words) record.Set(name, value);
  return record;
}

bool Analytics::IsHeard() { return !ReportListener::all.empty(); }

void Analytics::Tell(const PlayReport& report) {
  if (!IsHeard()) return;
  if (Log::needDebugLogged(Log::Lvl::Analytics))
    Log::OutDebug(Log::Lvl::Analytics, std::string(report.name) + ": " + report.parameters.Print());
  // The count is read anew at each turn, so a listener that joins while a report is heard leaves
  // no stale iterator behind.
  for (int i = 0; i < ReportListener::all.Count(); ++i) ReportListener::all[i]->Hear(report);
}

void Analytics::SendEvent(std::string_view eventName, const Json& parameters, bool sendCommonStats,
                          bool sendToAmplitudeOnly, bool ignoreDataLoaded) {
  // What comes too early is dropped, not kept for later. CommonStats is asked only after this
  // check, as it may need the profile.
  if (!IsHeard() || (!ignoreDataLoaded && !IsDataLoaded())) return;
  const char* to = sendToAmplitudeOnly ? "D" : "DEF";
  Tell({to, eventName, parameters, sendCommonStats ? CommonStats() : Json()});
}

Json Analytics::CommonStats() {
  constexpr int NoLimit = -1;
  return MyShip() ? Counters().StandartEvent({}, NoLimit) : Json();
}

void Analytics::SendAppsFlyerEvent(std::string_view eventName, const Json& parameters) {
  Tell({"A", eventName, parameters, {}});
}

// ---- gold

void Analytics::UseTransactionBuffer() { hub.useTransactionBuffer = true; }

void Analytics::PushTransactionList() {
  // Before the saves are read the deals stay in the buffer and the gathering goes on, since
  // SendEvent would drop them.
  if (!IsDataLoaded()) return;
  hub.useTransactionBuffer = false;
  // The buffer is emptied before the first is sent, so none can go out twice.
  for (const GoldDeal& deal : std::exchange(hub.transactions, {})) SendDeal(deal);
}

void Analytics::EventPiastrIn(std::string_view source, int sum) {
  if (!isDisabledAnalytics && IsHeard()) AddOrSend({"Gold_Earned", "source", std::string(source), sum});
}

void Analytics::EventPiastrOut(std::string_view target, int sum) {
  if (!isDisabledAnalytics && IsHeard()) AddOrSend({"Gold_Spend", "target", std::string(target), sum});
}

// ---- battles

static void CountBattle(SaveDataAnalitics& counters) {
  if (++counters.battlesStarted == 1)
    Analytics::SendEvent("First_Battle_Gets", Json::NewRecord(), true, false, false);
  Log::OutDebug("start battle[" + ToText(counters.battlesStarted) + "]...");
}

// The first one is too easy to tell anything.
static void CountEnd(SaveDataAnalitics& counters) {
  // Without a ship the battle counts as lost.
  bool isWon = MyShip() && !MyShip()->DEFEATED;
  if (!isWon) ++counters.battlesLost;
  if (counters.battlesStarted != 2) return;
  Json result = PlayReport::Words({{"result", isWon ? "win" : "lose"}});
  Analytics::SendEvent("First_Battle_Result", result, true, false, false);
}

void Analytics::CheckForGoingBattle(bool battleNow) {
  if (battleNow == hub.battleGoing) return;
  // Kept up to date even while isDisabledAnalytics is set, so that a fight already going when it
  // is cleared isn't taken for a new one.
  hub.battleGoing = battleNow;
  SaveDataAnalitics& counters = Counters();
  if (!isDisabledAnalytics) battleNow ? CountBattle(counters) : CountEnd(counters);
  constexpr int Seasoned = 16;
  if (battleNow && counters.battlesStarted >= Seasoned) SendAppsFlyerEvent("battles_started_completion", {});
}

void Analytics::EventProgressReset() {
  // Sent before the counters are cleared, so that its common stats are gathered from the progress
  // that is being given up.
  SendEvent("Progress_Reset", {}, true, false, false);
  // If the player is still in a fight, the next CheckForGoingBattle(true) counts it as battle 1 of
  // the new progress.
  hub.battleGoing = false;
  SaveDataAnalitics& counters = Counters();
  counters.battlesAutoCount = counters.battlesLost = counters.artefactsCount = counters.battlesStarted = 0;
  ++counters.resetsMade;
}
