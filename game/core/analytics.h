#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"
#include "game/core/locks.h"
#include "game/core/play_report.h"

enum class BoosterType;
struct NewEvent;

// The one place through which the game reports what players do. Some of it is counted in the profile, whoever
// listens; all of it is told to each ReportListener. Names and values of the reports are known to those who
// read them: they stay as they are, with their slips.
class Analytics : public Component {
 public:
  static inline Ref<Analytics> singletone;
  // Lessons set it: what happens in them says nothing about the player.
  static inline bool& isDisabledAnalytics = locks.isDisabledAnalytics;
  // The code of the player's country in small letters; empty until it is known.
  static inline std::string country;

  bool gamePlaySceneLoaded = false;

  // The saves have been read.
  static void DataLoad() { dataLoaded = true; }
  // Until then there is nobody to report of.
  static bool IsDataLoaded();

  static bool IsHeard();
  // `parameters` is a record, or null. `sendToAmplitudeOnly`: only to those who make the game.
  static void SendEvent(std::string_view eventName, const Json& parameters, bool sendCommonStats,
                        bool sendToAmplitudeOnly, bool ignoreDataLoaded);
  // To those who ask which advertisement has brought the player; the same parameters.
  static void SendAppsFlyerEvent(std::string_view eventName, const Json& parameters);

  // ---- quests and lessons (game/events/quest_reports.cpp)

  static void EventQuestStarted(const NewEvent& quest);
  // The page at which it stands has been read. `ignoge_enable_flag`: also of a script that has been stopped.
  static void EventQuestStepComplete(const NewEvent& ev, bool ignoge_enable_flag = false);
  static void EventQuestStepComplete(std::string_view ev_id, std::string_view ev_step_id);
  static void EventQuestEnded(const NewEvent& ev);
  static void EventQuestInterrupted(std::string_view ev_id, std::string_view ev_step_id);
  static void EventTutorial(std::string_view step_name);

  // ---- gold and goods

  static void EventPiastrIn(std::string_view source, int sum);
  static void EventPiastrOut(std::string_view target, int sum);
  static void EventScrollEarned(std::string_view source, int sum);
  static void EventScrollSpend(std::string_view source, int sum);
  static void EventSilkEarned(std::string_view source, int sum);
  static void EventSilkSpend(std::string_view source, int sum);
  static void EventShipAchieved(std::string_view ship_id);
  static void EventShipOverload(float max_weight, float weight);
  static void IncArtefacts(std::string_view artefact_id);
  // From now on deals in gold are added up, until the player leaves his screens of trade.
  static void UseTransactionBuffer();
  static void PushTransactionList();

  // ---- battles

  // Every frame: whether the player is in a fight.
  static void CheckForGoingBattle(bool battleNow);
  // His caller has counted it in the profile.
  static void EventBattleWithGhost(std::string_view ghostID, std::string_view result);

  // ---- windows, and what else he does

  // These are told once on each device. `source`: the page of help.
  static void EventAppFirstStart();
  static void EventHelpFirstTap(const std::string& source);
  static void EventJournalFirstTap();
  static void EventProgressReset();
  static void EventLongTimeInGame();
  static void EventRateMe(std::string_view placement, std::string_view state, int rate, int cnt_showed,
                          int cnt_star_clicked, int cnt_btn_clicked);
  static void EventGoldenRushStart();
  static void EventGoldenRushReward(int stage, int trail);
  static void EventOnlineMode(int durationSeconds, std::string_view mode);

  // ---- what was paid in real money (game/store/purchase_reports.cpp)

  struct Purchase {
    std::string productId, transactionId, currencyCode;
    double price = 0;
  };
  // By the store. Without a currency it says nothing, and isn't counted.
  static void EventMakePurchase(const Purchase& purchase);
  // By anybody else.
  static void EventMakePaymentExternal(const Purchase& purchase);
  // To those who ask which advertisement has brought a paying player. The store's own report has it.
  static void EventRevenue(const Purchase& purchase);

  // ---- shop and advertisements

  static void EventShopFrom(std::string_view opened_from);
  static void EventShopOpen(std::string_view openedFrom) { EventShopFrom(openedFrom); }
  static void EventTapjoyOfferwallClick();
  static void EventADBlockOffer(std::string_view answer);
  static void EventWatchVideoPerc() { ReportVideo("Perc"); }
  static void EventWatchVideoSpeedUp() { ReportVideo("SpeedUp"); }
  static void EventWatchVideoTakeQuest() { ReportVideo("TakeQuest"); }
  static void EventWatchVideoBonusGold() { ReportVideo("BonusGold"); }
  static void EventWatchVideoDecorInShop() { ReportVideo("DecorInShop"); }
  static void EventWatchVideoFreeGoldAd() { ReportVideo("FreeGoldAd"); }
  static void EventWatchVideoBonusScroll() { ReportVideo("BonusScroll"); }
  static void EventWatchVideoDoubleGold() { ReportVideo("DoubleGold"); }
  static void EventWatchVideoGoldRushDouble() { ReportVideo("GoldRushDouble"); }
  static void EventWatchVideoBooster(BoosterType type);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  void OnFocus(bool focused) override;

 private:
  static void Tell(const PlayReport& report);
  // How far the captain is.
  static Json CommonStats();
  static void ReportVideo(std::string_view source);

  static inline bool dataLoaded = false;
  double uncounted = 0, uncountedPlay = 0;  // seconds
};
