/*
 * Changes the captain's gold and lets his deposit grow. A gain is raised by the buff, added to the
 * lifetime total and then to the purse; after that listeners hear of it and the game is saved.
 * Spending leaves the total alone, so the achievement goes by what was earned.
 */
#include "engine/base/math.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/core/save_game.h"
#include "game/save/profile_news.h"
#include "game/save/save_data_profile.h"
#include "game/save/v_achieves.h"

namespace {

constexpr int GoldTotem = 3;
constexpr int Million = 1'000'000;

}  // namespace

void SaveDataProfile::ChangePiastres(int amount, bool ShowNotify, bool UnderBuff) {
  if (amount > 0) {
    // A quarter more, rounded down: 10 becomes 12, and 3 stays 3.
    if (UnderBuff && totemBuffs[GoldTotem] > 0) amount = CappedSum(amount, amount / 4);
    statistics.totalGold = CappedSum(statistics.totalGold, amount);
  }
  piastresAmount = std::max(CappedSum(piastresAmount, amount), 0);
  if (amount > 0 && statistics.totalGold >= Million && !V_Achieves::IsAchUnlocked(Achievement::Piastres))
    V_Achieves::UnlockAchieve(Achievement::Piastres, true, false);

  RefreshPiastresView();
  if (ShowNotify && amount != 0) ProfileNews::GoldChanged.Raise(amount);
  SaveGame();
}

bool SaveDataProfile::IsEnoughPiastres(int amount, bool showMessage) const {
  if (piastresAmount >= amount) return true;
  if (showMessage) ProfileNews::GoldMissing.Raise();
  return false;
}

void SaveDataProfile::RefreshPiastresView() const { ProfileNews::GoldCounted.Raise(piastresAmount); }

void SaveDataProfile::CalculateDeposit() {
  if (depositAmount == 0) return;
  // Two for each full hundred, and two at least: 250 earns 4, 50 earns 2.
  int interest = 2 * std::max(depositAmount / 100, 1);
  depositAmount = std::min(CappedSum(depositAmount, interest), AdvCnfg::HighestDeposit);
}
