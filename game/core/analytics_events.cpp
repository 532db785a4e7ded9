// The words of the reports, but for gold, battles and quests.

#include "engine/data/json.h"
#include "game/boosters/boosters.h"
#include "game/core/analytics.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/save/saves_manager.h"

namespace {

using Members = std::initializer_list<std::pair<const char*, Json>>;

Json Record(Members members) {
  Json record = Json::NewRecord();
  for (const auto& [name, value] : members) record.Set(name, value);
  return record;
}

void Send(const char* event, const Json& parameters = {}) {
  Analytics::SendEvent(event, parameters, true, false, false);
}

void SendSum(const char* event, std::string_view source, int sum) {
  if (Analytics::IsHeard()) Send(event, Record({{"source", source}, {"sum", sum}}));
}

void SendScrolls(const char* event, std::string_view source, int sum) {
  if (sum > 0) return SendSum(event, source, sum);
  if (Analytics::IsHeard()) Send(event, Record({{"source", source}}));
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
  if (isDisabledAnalytics || !IsHeard()) return;
  Json ship = Record({{"ship_id", ship_id}});
  Send("Ship_Achieved", ship);
  SendAppsFlyerEvent("Ship_Achieved", ship);
}

void Analytics::EventShipOverload(float max_weight, float weight) {
  bool& isTold = SavesManager::Profile()->analitics.isShipOverloaded;
  bool isOverloaded = weight > max_weight;
  if (isOverloaded && !isTold && IsHeard())
    Send("Ship_Overloaded", Record({{"max_weight", max_weight}, {"weight", weight}}));
  isTold = isOverloaded;
}

void Analytics::IncArtefacts(std::string_view artefact_id) {
  if (isDisabledAnalytics) return;
  ++SavesManager::Profile()->analitics.artefactsCount;
  if (IsHeard()) SendAppsFlyerEvent("Artefact_Get", Record({{"artefact_id", artefact_id}}));
}

// ---- battles and live events

void Analytics::EventBattleWithGhost(std::string_view ghostID, std::string_view result) {
  if (!IsHeard()) return;
  int count = SavesManager::Profile()->analitics.battlesWithGhost;
  Send("BattleWithGhost", Record({{"count", count}, {"result", result}, {"ghostID", ghostID}}));
}

void Analytics::EventGoldenRushStart() {
  if (IsHeard()) Send("Golden_Rush", Record({{"event_start", 1}}));
}

void Analytics::EventGoldenRushReward(int stage, int trail) {
  if (IsHeard()) Send("Golden_Rush", Record({{"reward_earned", stage}, {"reward_trail", trail}}));
}

void Analytics::EventOnlineMode(int durationSeconds, std::string_view mode) {
  if (IsHeard()) Send("Online_Mode", Record({{"duration", durationSeconds}, {"mode", mode}}));
}

// ---- windows

void Analytics::EventAppFirstStart() { SendEvent("App_First_Start", {}, false, true, true); }
void Analytics::EventJournalFirstTap() { Send("First_Open_Book"); }

void Analytics::EventHelpFirstTap(std::string_view source) {
  if (IsHeard()) Send("Question_First_Tap", Record({{"source", source}}));
}

void Analytics::EventRateMe(std::string_view placement, std::string_view state, int rate, int cnt_showed,
                            int cnt_star_clicked, int cnt_btn_clicked) {
  if (!IsHeard()) return;
  Send("RateMe_Dialog", Record({{"placement", placement},
                                {"state", state},
                                {"rate", rate},
                                {"cnt_showed", cnt_showed},
                                {"cnt_star_clicked", cnt_star_clicked},
                                {"cnt_btn_clicked", cnt_btn_clicked}}));
}

void Analytics::EventLongTimeInGame() {
  if (IsHeard() && NimbusRemoteSettings::enabledFireBaseAnalytics) Tell({"G", "long_time_in_game", {}, {}});
}

void Analytics::EventTutorial(std::string_view step_name) {
  if (step_name.empty() || !IsHeard()) return;
  SendEvent("Tutorial", Record({{"step", step_name}}), false, false, false);
  bool isOver = step_name.find("tut_complete") != std::string_view::npos ||
                step_name.find("tut_skip") != std::string_view::npos;
  if (isOver && NimbusRemoteSettings::enabledFireBaseAnalytics) Tell({"G", "tutorial_complete", {}, {}});
}

// ---- shop and advertisements

void Analytics::EventShopFrom(std::string_view opened_from) {
  if (IsHeard()) Send("Shop_Open", Record({{"opened_from", opened_from}}));
}

void Analytics::EventTapjoyOfferwallClick() { Send("TapjoyOfferwall_Click"); }

void Analytics::EventADBlockOffer(std::string_view answer) {
  if (IsHeard()) Send("Remove_AD_offer", Record({{"action", answer}}));
}

void Analytics::ReportVideo(std::string_view source) {
  if (IsHeard()) Send("Watch_Ad", Record({{"source", source}}));
}

void Analytics::EventWatchVideoBooster(BoosterType type) {
  switch (type) {
    case BoosterType::GoldenCompass:
      return ReportVideo("GoldenCompass");
    case BoosterType::BlackMark:
      return ReportVideo("BlackMark");
    case BoosterType::RepairKit:
      return ReportVideo("RepairKit");
    case BoosterType::SpeedUp:
      return ReportVideo("SpeedUp");
  }
}
