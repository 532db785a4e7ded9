#pragma once

#include <string>

#include "engine/base/date.h"
#include "engine/scene/component.h"
#include "game/core/remote_value.h"

// What we may change from afar, each with the value that holds until a fresh answer comes: once in a run of
// the game, from the server of the line `settings` in services.txt, or from this machine (local_server.h).
// Read them when you need them. What each may be is one table, in the .cpp file.
class NimbusRemoteSettings : public Component {
 public:
  // Ghost ships: what a victory over one brings in gold; the hours from one hunt to the next; they come for a
  // captain with more wins than this.
  static inline int ghostShipsCoinRewardMin = 500, ghostShipsCoinRewardMax = 3000;
  static inline float ghostShipsHoursInterval = 6;
  static inline int ghotsShipsStartAfterWins = 10;

  static inline bool enableOceanVeryHigh = false;    // the settings offer a fourth quality of water
  static inline bool enableMainMenuMessages = true;  // the menu has a line of hints
  static inline std::string fbWebUrl;                // our page among friends; none without it

  // Who hears what players do.
  static inline bool enabledFireBaseMessaging = true, enabledFireBaseAnalytics = true;
  static inline bool sendFacebookPurchases = true;
  static constexpr float EventLongTimeInGameValue = 10800;  // seconds of play that are told

  // "true", then the API levels without advertisements; with commas in between.
  static inline std::string enabledApplovinApiBlacklist;
  // Where the list of devices without advertisements comes from, and what it is called here.
  static inline std::string enabledDevicesBlacklistURL, enabledDevicesBlacklistFilename;

  // The reminder to come back: how many seconds later, and after how many of play it is planned at all.
  static inline float notificationDelaySec = 7200, notificationEdgeSec = 1800;

  // Whose decorations hang in the harbours. The coat of arms of Halloween is for sale then, or by itself.
  static inline bool IsActiveChineseNewYear = false, halloweenIsActive = false, halloweenSellHerbs = false;

  // Advertisements, in seconds: how long time flies after one, how far the unasked are apart, how long a
  // buyer has peace, and how long a new player tries things without one.
  static inline bool isAdsDisabled = false, isInterstitialDisabled = false;
  static inline int adsTimeRewardSeconds = 360;
  static inline int interstitialInterval = 600, interstitialInterval_A = 600, interstitialInterval_B = 600;
  static inline int interstitialDelayPurchase = 86400;
  static inline int rewardedFreeUsage = 1800;
  static inline std::string applovinMediationDebugger;  // the one device that tells more about them
  // "enable" or "disable"; with "force_" in front it overrules what a profile has settled on.
  static inline std::string useAlternativeMonetization = "force_enable";
  static constexpr int moreRewardAddProcent = 30;  // on a reward in gold, for watching one
  static inline bool useNewADsSDK = true, useNewADsScheme = true, useTapjoyOfferwall = true;

  // The one device on which a reset of progress wipes the cloud save too.
  static inline std::string AllResetDeviceId;

  // The question how the player likes the game: after how many seconds of play, and how many later it comes
  // back; what the first answer is worth in gold; how many stars are shown to the world, and after how many
  // days a captain who gave fewer is asked again.
  static inline float rateMe_FirstTime = 1200, rateMe_RepeatTime = 3600;
  static inline int rateMe_Reward = 20000, rateMe_Pass = 4, rateMe_ForcedCooldown = 5;

  // What the shop sells for less, and to whom: entries with semicolons in between. Those that say to whom
  // fill the values below; -1 is no bound.
  static inline std::string useSalesInShop;
  static inline std::string UseSalesInShopForVersion;  // "1.0.0-2.5.1"
  static inline int useSaleInShop_DaysAfterInstall_From = -1, useSaleInShop_DaysAfterInstall_To = -1;
  static inline Date useSaleInShop_DateInstall_From, useSaleInShop_DateInstall_To{9999, 12, 31, 23, 59, 59};
  static inline bool moreDetailButtonDisable = true;  // its cards do not explain themselves

  // Gold for advertisements: how many a day, the gold for each, and the seconds until there are new ones.
  static inline int freeGoldAdsCount = 3, freeGoldAdsReward = 1000, freeGoldAdsCooldown = 1800;
  // The wall of offers: seconds between two showings of its button, and how long it stays.
  static inline int tapjoyOfferCooldown = 600, tapjoyOfferDelay = 20;

  static inline int maxNetworkPlayers = 4;  // in one room

  // A server's answer also says which channels of the log are heard.
  static void ApplyRemoteSettings(const RemoteAnswer& answer);
  static void Take(const RemoteAnswer& answer);

  static void Fields(FieldList& f);
  void OnCreated() override;  // asks (game/services/remote_settings_question.cpp)

 private:
  static void ParseSaleParams();

  Routine Ask();
};
