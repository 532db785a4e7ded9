#pragma once

#include <optional>
#include <string>

#include "engine/base/date.h"
#include "engine/base/list.h"
#include "game/core/int_z.h"
#include "game/save/save_data_base.h"

// What the profile keeps for each feature of the game. The features change the members themselves.

class Json;

struct SaveDataAchievements : SaveDataBase<SaveDataAchievements> {
  List<int_z> achievementValues;                         // how far each achievement has come
  List<bool> landGameplayTasksTypesCompletedForAchieve;  // by their numbers
  // So many kinds of treasure landings there are.
  static constexpr int LandingKinds = 8;

  void UpdateAchievement(int ach, int amount);
  // A kind of task on land has been done.
  void UpdateLandGameplayAchivement(int ind);
  int LandingKindsDone() const;
  // Achievements outlast a reset of progress.
  List<int> MakeBackup() const;
  void RestoreBackup(const List<int>& backup);

  static void Fields(FieldList& f);
  void CheckValues();
};

struct SaveDataAdvertisements : SaveDataBase<SaveDataAdvertisements> {
  bool wasInShop = false;
  // How often each of these may still be offered for an advertisement.
  int messagesSpeedUpLeft = 3, messagesPercLeft = 3, messagesHealLeft = 3, messagesQuestLeft = 3;
  double startTimeStamp = 0, purchaseTimeStamp = 0;  // as UTCTime counts
  float freeUsageTimeSpeedUp, freeUsageTimePercs;    // what is left of the free trials
  // At which second of play the captain was paid for the last handbill; and how many he has read.
  float lastHandbill = 0;
  int handbillsRead = 0;
  int declinedPlaces = 0;  // where he has said no to the present one: a bit for each Advertising::RewardType

  SaveDataAdvertisements();
  static void Fields(FieldList& f);
};

struct SaveDataAnalitics : SaveDataBase<SaveDataAnalitics> {
  float purchaseSum = 0;
  std::string purchaseCurrency;
  int timesPurchased = 0;
  int artefactsCount = 0;
  int battlesStarted = 0, battlesAutoCount = 0, battlesLost = 0;
  int resetsMade = 0;
  int sessionNumber = 0;
  float mainGameplayTime = 0;  // real seconds of play without pauses
  float absGameplayTime = 0;   // real seconds in the game scene
  int battlesWithGhost = 0;
  int questsCount = 0, questsDoneCount = 0;
  bool tutorSkiped = false, tutorialComplete = false;
  bool isShipOverloaded = false;
  float lastTimeOnAcademyQuest1 = 0, lastTimeOnAcademyQuest6 = 0;  // by absGameplayTime
  bool isReceivedAwardForReturnToGame = false;
  bool isPushedEventLongTimeInGame = false;
  Date FirstGameStartTime;

  // Only the first call counts.
  void SetFirstGameStartTime();
  int GetBattleWinCount() const;
  // `data` (a record, or null) with what goes along with every analytics event. Above `parametersLimit`, the
  // least important of these are left out; -1 is no limit.
  Json StandartEvent(const Json& data, int parametersLimit);

  static void Fields(FieldList& f);
};

struct SaveDataBoosters : SaveDataBase<SaveDataBoosters> {
  bool compassArmed = false, blackMarkArmed = false;
  float speedUpSecondsLeft = 0;

  static void Fields(FieldList& f);
};

struct SaveDataFractions : SaveDataBase<SaveDataFractions> {
  int count = 9;
  List<int_z> fractionToPlayer;  // what each faction thinks of the captain, from -1000 to 1000

  // `Fraction` may be a ship's, with the hundreds that mark it as hostile.
  void ChangeFrac2Player(int Fraction, int ChangeIt);

  static void Fields(FieldList& f);
  void CheckValues();
};

// For a while, one town pays dearly for one kind of goods.
struct SaveDataGoldRush : SaveDataBase<SaveDataGoldRush> {
  long long nextStartTicks = 0, lastSlotTicks = 0, endTicks = 0;
  std::string townEventId, goodId;
  int sold = 0, stagesReached = 0;
  int trail = 0, nextTrail = 0;  // of rewards
  List<int> pendingRewardStages;

  static void Fields(FieldList& f);
};

// `order` is the text that puts the parts of a date where the player's language has them.
std::string WriteDate(std::string_view order, int day, int month, int year);

// The calendar of the game's world, and the sea on which the captain sails.
struct SaveDataMap : SaveDataBase<SaveDataMap> {
  int_z year = 1753, month = 10, day = 26;
  float time = 7;  // the hour
  int currentMapNumber = 0;

  // Gives the new day of the month.
  int IncreaseDate();
  // "26 October 1753", in the player's language.
  std::string GetDate() const;
  bool IsNightTime() const { return !IsTimeInRange(8, 20); }
  bool IsTimeInRange(float min, float max) const { return min <= time && time <= max; }

  static void Fields(FieldList& f);
};

struct SaveDataOurTown : SaveDataBase<SaveDataOurTown> {
  int TownLevel = 0;
  List<bool> QuestsDone;

  int GetQuestsDone() const;

  static void Fields(FieldList& f);
  void CheckValues();
};

// The captain's shares in the shops of towns.
struct SaveDataPartInShopManager : SaveDataBase<SaveDataPartInShopManager> {
  struct Shop {
    std::string city;
    int fraction = 0;
    int levelOfCity = 0;
    int hoursTillPayment = 0;
    int ammountOfPayment = 0;

    static void Fields(FieldList& f);
  };

  List<Shop> ShopsList;

  void AddShop(std::string CurCityName, int CurCityFraction, int cityLevel, int payOffHours, int payment);

  static void Fields(FieldList& f);
};

// A stack of goods that the catalogue lacks, and the equipment slots that it was in.
struct UnknownGoods {
  int product = 0, count = 0, where = 0;
  List<int> slots;

  static void Fields(FieldList& f);
};

// Bought or won, and not yet in the hold.
struct PendingGood {
  std::string itemId;
  int count = 0;
  bool unique = false;
  bool isGift = false;  // won, or of the test store: it ends with this captain's game

  static void Fields(FieldList& f);
};

struct SaveDataPurchases : SaveDataBase<SaveDataPurchases> {
  float rateMeTimeToShow = 0;
  int rateMeResult = 0;
  Date rateMeDate;
  int rateMeShowCount = 0, rateMeStarClickCount = 0, rateMeBtnClickCount = 0;

  // The counters among these are 0 or 1.
  bool wasGoldPurchased = false;
  int_z noAdsPurchased;
  int_z starterPackApply;  // its contents have been handed over
  int_z starterPackPurchased;
  double starterPackTimeStamp = 0;
  int_z starterPackLastChance;
  double newStarterPackExpireTime = 0;
  int_z newStarterPackPurchased;
  int_z oldSaltV1Purchased;
  int oldSaltWeeklyCount = 0;
  long long oldSaltWeeklyResetTicks = 0;
  int_z temporaryOffer1Purchased, temporaryOffer2Purchased, temporaryOffer3Purchased,
      temporaryOffer4Purchased;
  int_z regularOffer1Purchased, regularOffer2Purchased, regularOffer3Purchased, regularOffer4Purchased;

  int freeScrollAds_Count = 0;  // today
  Date freeScrollAds_FireTime;
  long long freeScrollAds_DayResetTicks = 0;
  float doublePiastresTimeRemains = 0;

  std::optional<List<std::string>> processedTransactions;
  List<PendingGood> pendingGoods;

  // What was bought stays, and the starter pack is handed over again.
  void OnResetProgress() { starterPackApply = 0; }
  bool IsTransactionProcessed(const std::string& transactionId) const;
  void SetTransactionProcessed(const std::string& transactionId);

  static void Fields(FieldList& f);
};

enum class SkillTypes {
  Carpenter,
  Engineer,
  FirstAid,
  Healing,
  Gunner,
  AdjustedFire,
  Mystic,
  Geomancer,
  Navigator,
  Sailor,
  Dodger,
  Shooter,
};

// The captain's level in each skill, in the order of SkillTypes.
struct SaveDataSkills : SaveDataBase<SaveDataSkills> {
  int_z repairValue, repairLimit;
  int_z healChance, healAuto;
  int_z shootDistance, shootPrecision;
  int_z artefactEnergy, artefactPower;
  int_z sailsManeurity, sailsSpeed;
  int_z abordageDefence, abordageDamage;

  int Summ() const;
  int GetSkillLevel(SkillTypes skill) const;
  void ResetValues() { *this = {}; }

  static void Fields(FieldList& f);
};

enum class StatisticParameters {
  DistanceCovered,
  AreaDiscovered,
  QuestsCompleted,
  LegendsRevealed,
  PiastresGained,
  ValuesSold,
  CanonballsUsed,
  Miss,
  EnemiesDestroyed,
  TimesSunk,
  BoardingWins,
  BoardingDefeats,
  Escaped,
  TowersDestroyed,
  MonsterKilled,
  DeepSeaEventKrakenKilled,
  DeepSeaEventDragonKilled,
  DeepSeaEventSerpentKilled,
};

struct SaveDataStatistics : SaveDataBase<SaveDataStatistics> {
  // Hits from afar, by the ram, by chain shot and by poison: the captain's style.
  int_z HAWK_far_shoot, RAM_hits, SPIDER_knipp_canonb, SNAKE_pois_canonb;
  int_z distancePassed;
  int_z questsDone, legendsDone;
  int_z totalGold, totalTrade;
  int_z canonballsShoot, canonballsMiss;
  int_z kills, lose;
  int_z abordagesTotal, abordagesFailed;
  int_z timesEscaped;
  int_z towersDestroyed, monstersKilled;
  int_z deepSeaEventKrakenKilled, deepSeaEventDragonKilled, deepSeaEventSerpentKilled;

  // In percent.
  int CalculateStatMiss() const;
  int GetStatisticValue(StatisticParameters parameter) const;

  static void Fields(FieldList& f);
};
