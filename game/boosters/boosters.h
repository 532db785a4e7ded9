#pragma once

#include "game/ships/boosters_at_work.h"

struct Tovar;

enum class BoosterType { GoldenCompass, BlackMark, RepairKit, SpeedUp };

// Helps that lie in the hold like other goods, until they are used: the compass brings more gold from the
// next battle, the black mark more damage in it, and the kit mends half of the ship at once, or saves her
// from sinking. One that is missing may be had for reading a handbill. The speed-up costs nothing. What is
// armed is saved, together with what was used up for it; what is in effect ends with the game.
class Boosters : public BoostersAtWork {
 public:
  static constexpr int TypesCount = 4;

  // ---- for whoever shows them

  static const Tovar& GetTovar(BoosterType type);
  static int GetCount(BoosterType type);
  static bool IsActive(BoosterType type);
  // Why it cannot be used now: the key of a text, which has a shorter one beside it, "..._short". None when
  // it can.
  static const char* Refusal(BoosterType type);
  // There is none aboard, but a handbill would bring one, to be used here and now.
  static bool IsForReading(BoosterType type);
  // Uses one, or says why not.
  static void OnBoosterTap(BoosterType type);

  // The speed-up lasts until the player switches it off, at sea and on the chart apart: at the chart's pace
  // nobody steers a ship. What stops it meanwhile, such as a fight or a harbour, does not change his mind.
  static void ToggleSpeedUp();

 private:
  friend class BoosterRuntime;  // tells of the course of a battle

  static void OnBattleSessionStarted();
  static void OnBattleSessionEnded();
  static void OnLeftSea();
  static bool& SpeedUpWanted();
  static bool BeginsToCrawl();
  static bool ReadsOfFight();
  static void WatchSpeedUp();

  friend BoostersAtWork;
  static bool HoldForSecondChance(ShipState& ship);

  static bool ConsumeOne(BoosterType type);
  static void ApplyActivation(BoosterType type);
  static void RepairShip(float fraction);
  static void RequestAdActivation(BoosterType type);
  static bool IsSecondChanceAllowed();
  static void AskForKit();
  static void ReadForKit();
  static void FinishSecondChance(bool isSaved);

  static inline bool speedUpWantedAtSea = false, speedUpWantedOnChart = false;
  static inline bool wasOnChart = false, isCrawling = false;
  static inline int fightsOnOffer = 0;
  static inline double readsUntil = 0;  // in real time
  static inline bool secondChanceUsedThisBattle = false, secondChancePending = false;
};
