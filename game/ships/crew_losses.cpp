/*
 * Turns damage that has built up in the two accumulators of FittedShip into lost men.
 * PayDamageInMen goes through each station rank by rank and takes a man whose price is covered;
 * Mourn then announces the loss, may put a wounded man in the hold instead, and changes the
 * morale.
 */
#include "game/ships/crew_losses.h"

#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/save/saves_manager.h"
#include "game/ships/crew_morale.h"
#include "game/ships/fitted_ship.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/introductions.h"
#include "game/ui/v_notify.h"

namespace {

using KOR_global::SlotType;

struct Morale {
  int easy, normal, hard;
};

struct Station {
  SlotType men;
  // A reference, so that what is paid is taken off the accumulator in FittedShip itself.
  int& unpaidDamage;
  int Tovar::*toughness;
  Array<Morale, 5> grief;  // by rank
};

constexpr Morale Slight{-1, -1, -1}, Felt{-1, -1, -2}, Deep{-1, -2, -2};
constexpr Station Stations[] = {
    {SlotType::Team_Canon, FittedShip::DamageAccumC, &Tovar::_CaseHP, {{Slight, Felt, Felt, Felt, Deep}}},
    {SlotType::Team_Parus, FittedShip::DamageAccumP, &Tovar::_ParuHP, {{Slight, Felt, Felt, Deep, Deep}}},
};

void Mourn(SaveDataProfile& profile, const Tovar& man, int rank, Morale grief) {
  V_Notify::AddUp(GoodsPictures::GetIconTovar(&man), man._ID, -1, 3);
  // The roll has to be above the threshold for him to live on as wounded: with 70, rolls from 71
  // up save him. Otherwise he is simply gone.
  if (Chance::crew.Range(0, 100) > AdvCnfg::GetDeathThreshold(profile.skills.healChance))
    profile.AddTovarUNIVERSAL(TowarListLoad::TeamRank(SlotType::Team_wunded, rank)->_SysIndex, 1,
                              SaveDataProfile::Hold, false, false);
  CrewMorale::ChangeMorale(grief.easy, grief.normal, grief.hard);
}

}  // namespace

void PayDamageInMen() {
  SaveDataProfile& profile = FittedShip::Profile();
  bool isBeginner = !profile.tutorialFinished || Introductions::AwaitsFirstVictory();
  int stamina = isBeginner ? 8 : 4;
  for (const Station& station : Stations) {
    for (int rank = 1; rank <= station.grief.Count(); ++rank) {
      const Tovar& man = *TowarListLoad::TeamRank(station.men, rank);
      int cost = man.*station.toughness * stamina;
      // The damage has to exceed the price, and only then is a man taken. With 50 unpaid and
      // prices of 20 and 30, the first man leaves 30, which is not enough for the second.
      if (station.unpaidDamage <= cost || !profile.DecTowarUNIVERSAL(man._SysIndex, 1, SaveDataProfile::Hold))
        continue;
      station.unpaidDamage -= cost;
      Mourn(profile, man, rank, station.grief[rank - 1]);
    }
    // Nobody who comes aboard later pays for it.
    bool isDeserted = profile.GetTowarCountTypeUNIVERSAL(station.men, SaveDataProfile::Hold) == 0;
    if (isDeserted) station.unpaidDamage = 0;
  }
}
