#include "engine/interface/graphic.h"
#include "game/core/extensions.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"
#include "game/save/v_achieves.h"
#include "game/ui/hud/piastres_counter_animator.h"
#include "game/ui/v_notify.h"

namespace {

constexpr int GoldTotem = 3;
constexpr int Million = 1'000'000;
constexpr int HighestDeposit = 15'000;

}  // namespace

void SaveDataProfile::ChangePiastres(int amount, bool ShowNotify, bool UnderBuff) {
  if (amount > 0) {
    if (UnderBuff && totemBuffs[GoldTotem] > 0) amount = CappedSum(amount, amount / 4);
    statistics.totalGold = CappedSum(statistics.totalGold, amount);
  }
  piastresAmount = std::max(CappedSum(piastresAmount, amount), 0);
  // Only now: winning it saves the game.
  if (amount > 0 && statistics.totalGold >= Million && !V_Achieves::IsAchUnlocked(Achievement::Piastres))
    V_Achieves::UnlockAchieve(Achievement::Piastres, true, false);

  RefreshPiastresView();
  if (ShowNotify && amount != 0)
    V_Notify::AddNotify(Toast::OfChange(V_Notify::singletone->Piastr_Icon, amount));
}

bool SaveDataProfile::IsEnoughPiastres(int amount, bool showMessage) const {
  if (piastresAmount >= amount) return true;
  if (showMessage) ConfigPanel::NotEnoughtPiastrsMessage();
  return false;
}

void SaveDataProfile::RefreshPiastresView() const {
  if (PiastresCounterAnimator::SetValue(piastresAmount)) return;
  ConfigPanel::Singleton->PiastrOutputMobile->SetText(Int32Extensions::ToStringWithThousands(piastresAmount));
}

void SaveDataProfile::CalculateDeposit() {
  if (depositAmount == 0) return;
  int interest = 2 * std::max(depositAmount / 100, 1);
  depositAmount = std::min(CappedSum(depositAmount, interest), HighestDeposit);
}
