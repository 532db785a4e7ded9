#pragma once

#include <string>

#include "game/core/remote_value.h"
#include "game/core/singleton.h"

// The constants that our server may change, each with the value that holds without an answer: one is asked
// for in a run of the game, at the server of the line `constants` in services.txt, or on this machine
// (local_server.h). Read them when you need them. What each may be is one table, in the .cpp file.
class VandrelokProperties : public Singleton<VandrelokProperties> {
 public:
  static constexpr int versionCode = 107170;  // of this build, as the server counts them

  // There is a newer build than this one, and the server wants everybody to have it.
  static inline bool needUpdating = false;

  // Something special at sea: 1 robbers, 2 beasts, 0 nothing; from when until when, in UTC, as in
  // "1.5.2030 8:00:00". Whether it goes on just now is told by LiveEvent.
  static constexpr const char* momentPattern = "d.M.yyyy H:m:s";
  static inline int liveopsEventType = 0;
  static inline std::string liveopsEventStart, liveopsEventEnd;
  static inline int eventBattlegoldRate = 50;  // percent on top, as long as robbers are about
  static inline int newMonsterTimeout = 10;    // minutes that a beast rests after it was beaten
  static inline float goldRushIntervalHours = 3, goldRushDurationMinutes = 10;

  // Time flies at a captain's wish: for how long, and how much faster.
  static inline int speedUpMinutes = 10;
  static inline float speedUpTimeScale = 3;

  // Advertisements that are only heard: seconds between two, and minutes of play before the first.
  static inline float odeeoTimeout = 120;
  static inline int odeeoStartTime = 30;
  // Scrolls for watching one.
  static inline int scrollRewardCooldownMinutes = 6, scrollRewardDailyCount = 3;

  // What the shop's offers hold, and how long or how often they are there.
  static inline int starterPackTimeLimitHours = 24, oldSaltWeeklyCountLimit = 1;
  static inline int starterPackGold = 300000, starterPackScrolls = 200;
  static inline int oldSaltGold = 200000, oldSaltGold2 = 200000;  // the first one, and each later one
  static inline int offer1Gold = 50000, offer1Scrolls = 10, offer1Silk = 10;
  static inline int offer2Gold = 150000, offer2Scrolls = 100, offer2Silk = 80;
  static inline int offer3Gold = 250000, offer3Scrolls = 275, offer3Silk = 160;
  static inline int offer4Gold = 600000, offer4Scrolls = 400, offer4Silk = 250;
  static inline int regOffer1Gold = 50000, regOffer1Scrolls = 20, regOffer1Silk = 0;
  static inline int regOffer2Gold = 175000, regOffer2Scrolls = 150, regOffer2Silk = 100;
  static inline int regOffer3Gold = 750000, regOffer3Scrolls = 200, regOffer3Silk = 200;
  static inline int regOffer4Gold = 1500000, regOffer4Scrolls = 500, regOffer4Silk = 500;

  // Who sells for money. A server that the player has named does, unless it is switched off here.
  static inline bool yoomoneyEnabled = true, xsollaEnabled = true;
  static inline int paysys = -1;  // 0 the first payment server, 1 the second; -1 whichever there is
  static inline int notax = 0;    // not 0: the first one's prices without tax are shown
  // Where the web shop sells, and after how much play.
  static inline std::string xsollaCountries = "ru,cn,cu,ir,sd";
  static inline float xsollaActivationTime = 3600;  // seconds

  // 0 is A, 1 is B: two groups of players may get different numbers. Drawn once on each device.
  static int TestGroup();

  static void Apply(const RemoteAnswer& serverProperties);

  static void Fields(FieldList& f);
  void OnFirstRun() override;

 private:
  Routine Ask();
};
