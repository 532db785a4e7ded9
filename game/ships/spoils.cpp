#include "game/ships/spoils.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/loot.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/services/analytics.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/store/purchaser.h"
#include "game/ui/v_notify.h"

static void PayGold(int chest, int count, std::string_view source, float factor) {
  constexpr long long goldChestWorth = 13;
  int amount = RoundEven(factor * (static_cast<float>(Purchaser::BoosterMult()) * static_cast<float>(count)));
  if (chest == Loot::GoldChest) amount = CappedInt(goldChestWorth * amount);
  SavesManager::Profile()->ChangePiastres(amount, true, false);
  Analytics::EventPiastrIn(source, ToText(amount));
}

static void PayGoods(const Tovar& goods, int count) {
  if (!SavesManager::Profile()->AddTovarUNIVERSAL(goods._SysIndex, count, SaveDataProfile::Hold, false, true))
    return;
  Toast toast = Toast::OfChange(ConfigPanel::GetIconTovar(&goods), count);
  toast.RotIcon = goods.NeedRotateIcon();
  V_Notify::AddNotify(toast);
}

int Spoils::DrawCount(const Loot& loot, int row) {
  return Random::Range(loot.TowarMin[row], loot.TowarMax[row]);
}

void Spoils::Pay(int goods, int count, std::string_view source, float goldFactor) {
  if (goods == Loot::PiastresChest || goods == Loot::GoldChest)
    PayGold(goods, count, source, goldFactor);
  else
    PayGoods(TowarListLoad::singletone->Tovars[goods], count);
}

void Spoils::CountKill() {
  int_z& kills = SavesManager::Profile()->statistics.kills;
  kills = CappedSum(kills, 1);
  NewControlling::singletone->ChangeMorale(10, 8, 6);
}

void Spoils::ChangeReputation(int victimsFaction, bool isCountryman) {
  constexpr int returned = 1;  // nobody earns thanks by fighting the dead
  SaveDataFractions& factions = SavesManager::Fractions();
  int loss = AdvCnfg::frac_points + (isCountryman ? AdvCnfg::frac_points_allay : 0);
  factions.ChangeFrac2Player(victimsFaction, -loss);
  if (!isCountryman && victimsFaction != returned)
    factions.ChangeFrac2Player(B_Core::MyShip->FracIndex, AdvCnfg::frac_points_allay);
}
