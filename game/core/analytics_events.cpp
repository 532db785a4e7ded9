// The words of the reports, but for gold, battles and quests.

#include "engine/data/json.h"
#include "engine/data/preferences.h"
#include "game/boosters/boosters.h"
#include "game/core/analytics.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/save/saves_manager.h"

namespace {

// The three flags, here and in the form with parameters: with common stats, not to the narrow
// circle alone, and not before the saves are read.
void Send(const char* event) { Analytics::SendEvent(event, {}, true, false, false); }

void Send(const char* event, std::initializer_list<PlayReport::Word> parameters) {
  Analytics::SendEvent(event, PlayReport::Words(parameters), true, false, false);
}

// Of goods that he has earned or spent. What a lesson lends him is neither.
void SendGoods(const char* event, std::initializer_list<PlayReport::Word> parameters) {
  // The check is made here for scrolls and silk. Ships and artefacts test the flag themselves,
  // because they also send a second report or change a counter.
  if (!Analytics::isDisabledAnalytics) Send(event, parameters);
}

void SendSum(const char* event, std::string_view source, int sum) {
  SendGoods(event, {{"source", source}, {"sum", sum}});
}

void SendScrolls(const char* event, std::string_view source, int sum) {
  // A sum of 0 or less is left out of the report rather than sent: 3 gives "source" and "sum", 0
  // gives "source" alone.
  sum > 0 ? SendSum(event, source, sum) : SendGoods(event, {{"source", source}});
}

// Of what is told once on each device.
bool IsFirst(const std::string& key) {
  if (Preferences::GetInt(key) != 0) return false;
  // The mark is written and saved before the caller sends anything, so a game that ends in between
  // doesn't tell it twice. Any value but 0 counts as told.
  Preferences::SetInt(key, 1);
  Preferences::Save();
  return true;
}

}  // namespace

// ---- goods

void Analytics::EventScrollEarned(std::string_view source, int sum) {
  SendScrolls("Scroll_Earned", source, sum);
}
void Analytics::EventScrollSpend(std::string_view source, int sum) {
  SendScrolls("Scroll_Spend", source, sum);
}
void Analytics::EventSilkEarned(std::string_view source, int sum) { SendSum("Silk_Earned", source, sum); }
void Analytics::EventSilkSpend(std::string_view source, int sum) { SendSum("Silk_Spend", source, sum); }

void Analytics::EventShipAchieved(std::string_view ship_id) {
  if (isDisabledAnalytics) return;
  Send("Ship_Achieved", {{"ship_id", ship_id}});
  // The second report doesn't wait for the saves, so it can go out where the first is dropped.
  SendAppsFlyerEvent("Ship_Achieved", PlayReport::Words({{"ship_id", ship_id}}));
}

void Analytics::EventShipOverload(float max_weight, float weight) {
  if (isDisabledAnalytics) return;
  // A reference into the profile: the last line of this method stores the new state there. The
  // profile must exist by now.
  bool& isTold = SavesManager::Profile()->analitics.isShipOverloaded;
  bool isOverloaded = weight > max_weight;
  // Tells only the change. With a limit of 100, a weight of 120 is told once and 130 after it is
  // not; back at 100 the mark is cleared, and the next excess is told again.
  if (isOverloaded && !isTold) Send("Ship_Overloaded", {{"max_weight", max_weight}, {"weight", weight}});
  isTold = isOverloaded;
}

void Analytics::IncArtefacts(std::string_view artefact_id) {
  if (isDisabledAnalytics) return;
  // The report names just the artefact; the number stays in the profile until EventProgressReset
  // clears it.
  ++SavesManager::Profile()->analitics.artefactsCount;
  SendAppsFlyerEvent("Artefact_Get", PlayReport::Words({{"artefact_id", artefact_id}}));
}

// ---- battles and live events

void Analytics::EventBattleWithGhost(std::string_view ghostID, std::string_view result) {
  // Only read here; raising it once more would count each battle twice.
  int count = SavesManager::Profile()->analitics.battlesWithGhost;
  Send("BattleWithGhost", {{"count", count}, {"result", result}, {"ghostID", ghostID}});
}

// Start and reward share one event name and are told apart by their parameters.
void Analytics::EventGoldenRushStart() { Send("Golden_Rush", {{"event_start", 1}}); }

void Analytics::EventGoldenRushReward(int stage, int trail) {
  Send("Golden_Rush", {{"reward_earned", stage}, {"reward_trail", trail}});
}

void Analytics::EventOnlineMode(int durationSeconds, std::string_view mode) {
  Send("Online_Mode", {{"duration", durationSeconds}, {"mode", mode}});
}

// ---- windows

void Analytics::EventAppFirstStart() {
  // Goes without common stats and without waiting for the saves: IsFirst has already set its mark,
  // so a report dropped now would not be repeated.
  if (IsFirst("App_First_Start")) SendEvent("App_First_Start", {}, false, true, true);
}

void Analytics::EventJournalFirstTap() {
  if (IsFirst("FirstCallJournal")) Send("First_Open_Book");
}

void Analytics::EventHelpFirstTap(const std::string& source) {
  // The name of the page is itself the key, so each page is told once. A renamed page counts as
  // new, and a name equal to another key would share its mark.
  if (IsFirst(source)) Send("Question_First_Tap", {{"source", source}});
}

void Analytics::EventRateMe(std::string_view placement, std::string_view state, int rate, int cnt_showed,
                            int cnt_star_clicked, int cnt_btn_clicked) {
  Send("RateMe_Dialog", {{"placement", placement},
                         {"state", state},
                         {"rate", rate},
                         {"cnt_showed", cnt_showed},
                         {"cnt_star_clicked", cnt_star_clicked},
                         {"cnt_btn_clicked", cnt_btn_clicked}});
}

void Analytics::EventLongTimeInGame() {
  // Nothing here keeps it from being told again; ReportLongTime guards that with its flag in the
  // profile.
  if (NimbusRemoteSettings::enabledFireBaseAnalytics) Tell({"G", "long_time_in_game", {}, {}});
}

void Analytics::EventTutorial(std::string_view step_name) {
  if (step_name.empty()) return;
  // Sent even while isDisabledAnalytics is set, since the lessons themselves are the subject here.
  SendEvent("Tutorial", PlayReport::Words({{"step", step_name}}), false, false, false);
  // The words may stand anywhere in the name of the step. Skipping the lessons ends them as well
  // as finishing them, and both are told as "tutorial_complete".
  bool isOver = step_name.find("tut_complete") != std::string_view::npos ||
                step_name.find("tut_skip") != std::string_view::npos;
  if (isOver && NimbusRemoteSettings::enabledFireBaseAnalytics) Tell({"G", "tutorial_complete", {}, {}});
}

// ---- shop and advertisements

void Analytics::EventShopFrom(std::string_view opened_from) {
  Send("Shop_Open", {{"opened_from", opened_from}});
}

void Analytics::EventTapjoyOfferwallClick() { Send("TapjoyOfferwall_Click"); }

void Analytics::EventADBlockOffer(std::string_view answer) { Send("Remove_AD_offer", {{"action", answer}}); }

// All the EventWatchVideo calls end here and differ only in the source.
void Analytics::ReportVideo(std::string_view source) { Send("Watch_Ad", {{"source", source}}); }

void Analytics::EventWatchVideoBooster(BoosterType type) {
  switch (type) {
    case BoosterType::GoldenCompass:
      return ReportVideo("GoldenCompass");
    case BoosterType::BlackMark:
      return ReportVideo("BlackMark");
    case BoosterType::RepairKit:
      return ReportVideo("RepairKit");
    case BoosterType::SpeedUp:
      // The same word as EventWatchVideoSpeedUp sends, so the two can't be told apart in the
      // reports.
      return ReportVideo("SpeedUp");
  }
}
