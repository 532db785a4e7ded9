#pragma once

#include <string>

#include "engine/scene/component.h"

// What we may change from afar, each with the value that holds until a fresh answer comes. Read them when you
// need them. The fetching of that answer will live here.
class NimbusRemoteSettings : public Component {
 public:
  // Ghost ships come for a captain with more wins than this.
  static inline int ghotsShipsStartAfterWins = 10;
  static inline int ghostShipsHoursInterval = 6;  // from one hunt to the next
  // The one device on which a reset of progress wipes the cloud save too.
  static inline std::string AllResetDeviceId;

  // "enable" or "disable"; with "force_" in front it overrules what a profile has settled on.
  static inline std::string useAlternativeMonetization = "force_enable";
  static inline bool useNewADsSDK = true, useNewADsScheme = true, useTapjoyOfferwall = true;
  static inline int rewardedFreeUsage = 1800;  // seconds of the free trials
  static inline int freeGoldAdsCount = 3;      // a day

  // The reminder to come back: not before so many seconds of play, and so many after the game.
  static inline float notificationEdgeSec = 1800, notificationDelaySec = 7200;
  static inline bool enabledFireBaseMessaging = true;  // news that come while the game is closed

  static inline bool enableMainMenuMessages = true;  // the menu has a line of hints

  // The question how the player likes the game: after how many seconds of play, and how many later it comes
  // back; what the first answer is worth in gold; how many stars are shown to the world, and after how many
  // days a captain who gave fewer is asked again.
  static inline float rateMe_FirstTime = 1200, rateMe_RepeatTime = 3600;
  static inline int rateMe_Reward = 500, rateMe_Pass = 4, rateMe_ForcedCooldown = 5;

  // Whose decorations hang in the harbours.
  static inline bool halloweenIsActive = false, IsActiveChineseNewYear = false;

  // Where the list of devices without advertisements comes from, and what it is called here.
  static inline std::string enabledDevicesBlacklistURL, enabledDevicesBlacklistFilename;
  // "true", then the API levels without advertisements; with commas in between.
  static inline std::string enabledApplovinApiBlacklist;

  static void Fields(FieldList& f);
};
