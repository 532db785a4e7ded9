#pragma once

#include <span>
#include <string>
#include <string_view>

#include "game/catalogue/slot_type.h"
#include "game/save/profile_records.h"

// Goods that come to a place, or leave it when `by` is below 0.
struct GoodsChange {
  int goods, by, where;
};

// All that the captain has and has done: gold, the goods in the hold and in warehouses, what the ship is
// fitted with, and a record for each feature of the game. Everybody changes it directly, through
// SavesManager::Profile(), and then asks the core for a save.
//
// A goods item is named by its index in the catalogue. `where` is 0 for the ship's hold, else the number of a
// town's warehouse.
struct SaveDataProfile : SaveDataBase<SaveDataProfile> {
  // Long functions, and compiled once.
  SaveDataProfile();
  SaveDataProfile(const SaveDataProfile&);
  SaveDataProfile(SaveDataProfile&&);
  SaveDataProfile& operator=(const SaveDataProfile&);
  SaveDataProfile& operator=(SaveDataProfile&&);
  ~SaveDataProfile();

  static constexpr int shipsCount = 20, equippedIndexCount = 64, itemArrayCount = 1200, totemBuffsCount = 20;
  static constexpr int STARTING_PIASTRES = 700;
  static constexpr int Hold = 0;

  int version = 2;
  Date saveDate = Clock::UtcNow();
  static constexpr const char* Nameless = "-";
  std::string playerName = Nameless;
  bool tutorialAsked = false;

  int_z piastresAmount = STARTING_PIASTRES;
  int_z depositAmount;  // in the bank
  int currentArtefactPower = 130;
  int teamPay = 0;  // what the crew is owed
  float morale = 100;
  float violinCooldown = 0;  // hours until it can be played again
  bool healToday = false;    // the surgeon has had his try

  // Where the ship comes back after a defeat: x, z, heading and sea.
  float respawnPosX = 1.22f, respawnPosY = 0.31f, respawnRotation = 0;
  int respawnMap = 0;
  std::string lastVisitedTown = "Mothers_CAP";
  // The harbour that has let the ship in; none once she has left it. And whether the crew still waits there
  // for an answer about its pay.
  std::string hostTown;
  bool isPayClaimed = false;

  List<int_z> trophyCounter;
  List<bool> buyedPerkSlots;            // by equipment slot
  List<int_z> shipCaseHP, shipSailsHP;  // by hull model, from 0
  List<int_z> allSlotsEqIndx;           // by equipment slot: the stack that is in it, or -1
  List<int_z> totemBuffs;
  // The stacks of goods: what, how many and where. One with a count of 0 is free.
  List<int_z> itemProduct, itemCount, itemWhere;
  int selectedAmunition_index = 0;
  List<UnknownGoods> unknownGoods;

  bool tutorialFinished = false;
  bool isLegendsFixed = false;  // the legends that are done have been counted

  SaveDataAchievements achievements;
  SaveDataSkills skills;
  SaveDataStatistics statistics;
  SaveDataFractions fractions;
  SaveDataMap map;
  SaveDataPartInShopManager partInShopManager;
  SaveDataOurTown town;
  SaveDataPurchases purchases;
  SaveDataAnalitics analitics;
  SaveDataAdvertisements advertisements;
  SaveDataBoosters boosters;
  SaveDataGoldRush goldRush;

  bool isOldXsollaInventoryCleared = false;
  Date freeGoldAds_FireTime;
  int freeGoldAds_Count = 3;
  int numberOfDailyRewardsReceived = 0;
  Date nextDailyRewardTime;
  Date lastTimeGhostShipsGenerate, nextGhostShipsUpdateTime;

  // What the captain has been told of, a bit for each Topic; and at which second of play he last heard of a
  // new one.
  int topicsTold = -1;
  float lastTopicTold = 0;

  // As in the settings, which may get lost; the longer one counts.
  TimeSpan timeInGame;

  // ---- gold (profile_gold.cpp)

  // Never below nothing. `UnderBuff`: a totem may add a quarter to a gain.
  void ChangePiastres(int amount, bool ShowNotify, bool UnderBuff);
  bool IsEnoughPiastres(int amount, bool showMessage) const;
  void RefreshPiastresView() const;
  // A week's interest.
  void CalculateDeposit();

  // ---- goods (profile_goods.cpp)

  int StackCount() const;
  // -1 when that place has no such stack.
  int FindStack(int goods, int where, int atLeast = 1) const;
  // The same stack, or else a new, empty one. -1 when all are taken.
  int TakeStack(int goods, int where);
  // False when there is no room, or when it is something that nobody needs twice and the hold has it.
  bool AddTovarUNIVERSAL(int Type, int Count, int where, bool autoequip, bool Upd_MainPanel);
  // All or nothing. What is used up leaves its equipment slots.
  bool DecTowarUNIVERSAL(int Type, int Count, int where);
  // For whatever changes hands: all of it or nothing. What goes has to be there, and in no slot of the ship;
  // what comes needs room. No goods stand twice for the same place.
  bool CanChangeGoods(std::span<const GoodsChange> changes) const;
  bool ChangeGoods(std::span<const GoodsChange> changes, bool autoequip = false);
  bool ChangeGoods(std::initializer_list<GoodsChange> changes) { return ChangeGoods(std::span(changes)); }
  // Aboard, or in any warehouse.
  bool Owns(int goods) const;
  // Without those in the ship's slots.
  int GetSpareTowarCount(int Type, int where) const;
  int GetTowarCountUNIVERSAL(int Type, int where) const;
  int GetTowarCountUNIVERSAL(std::string_view id, int where) const;
  int GetTowarCountTypeUNIVERSAL(KOR_global::SlotType what, int where) const;
  int GetTowarCountTypeUNIVERSAL_notPerk(KOR_global::SlotType what, int where) const;
  // The experience of all men of this kind.
  int GetTowarCountAsTeamXP(KOR_global::SlotType what, int where) const;
  // The captain's experience lies in the hold, like goods.
  void ChangeXpPoints(int addOrDecrease, bool showNotify);
  // Puts stacks that the catalogue lacks aside, and back when it has them again (unknown_goods.cpp).
  void SortOutGoods();

  // Whether the store makes its other offer. The first answer of the remote settings stands, unless a later
  // one insists.
  bool UseAltMonetization() const;
  void SetUseAltMonetization(bool use) { useAltMonetization = use; }

  static void Fields(FieldList& f);
  void CheckValues();
  // A FormatError for what would not show at once, but end the game later.
  void CheckIsPlayable() const;

 private:
  static constexpr int Undecided = -1;

  void SetAside(int stack);
  // False when there is no room.
  bool TakeBack(const UnknownGoods& goods);

  mutable int useAltMonetization = Undecided;
};
