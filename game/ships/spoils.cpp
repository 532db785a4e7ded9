/*
 * Turns beaten ships and towers into gold, goods, reputation and kills for the player. Drop and
 * Plunder walk the same kind of loot table and draw their counts alike, but Drop leaves the finds
 * on the water while Plunder hands them to Pay. Pay sends gold to the purse and goods to Stow,
 * which artefacts go through as well. Stow measures goods against FittedShip::__Mass and raises it
 * at once, so whatever follows in the same haul finds less room.
 */
#include "game/ships/spoils.h"

#include "engine/scene/object.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/loot.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/chance.h"
#include "game/save/saves_manager.h"
#include "game/save/sea_pay.h"
#include "game/ships/artefacts/deck_artefact.h"
#include "game/ships/b_core.h"
#include "game/ships/crew_morale.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/store/purchaser.h"
#include "game/ui/goods_pictures.h"

static void PayGold(int chest, int count, std::string_view source, float factor) {
  // Rounded before the chest's worth comes in: 30 pieces with a booster of 2 make 60, and at a
  // worth of 5 each 300. The product is taken in long long, so that too great a sum is capped
  // instead of overflowing.
  int amount = RoundEven(factor * (static_cast<float>(Purchaser::BoosterMult()) * static_cast<float>(count)));
  amount = CappedInt(static_cast<long long>(amount) * Loot::WorthOf(chest));
  SavesManager::Profile()->ChangePiastres(amount, true, false);
  Analytics::EventPiastrIn(source, amount);
}

// Of what every such ship carries, a keen eye finds more.
static int DrawSearchedCount(const Loot& loot, int row) {
  // With a count of 20 and a searching skill of 15, a certain row yields 3 more, 23 in all.
  int count = Spoils::DrawCount(loot, row);
  if (loot.TowarChance[row] < 100) return count;
  float more = static_cast<float>(count) / 100 * static_cast<float>(FittedShip::__LootSearching);
  return CappedSum(count, RoundEven(more));
}

// The greater the hull, the wider its cargo is strewn.
static float DrawSpread(int hullIndex) {
  if (hullIndex > 8) return 1;
  // Hull 0 draws from 1 to 3, hull 3 from 2 to 4, and hulls 6 to 8 from 4 to 6.
  int least = std::clamp(hullIndex / 2, 0, 3) + 1;
  return static_cast<float>(Chance::loot.Range(least, least + 2));
}

int Spoils::DrawCount(const Loot& loot, int row) {
  // Only rows that are worth gold are adjusted by SeaPay; goods keep the number drawn.
  int count = Chance::loot.Range(loot.TowarMin[row], loot.TowarMax[row]);
  return Loot::WorthOf(loot.TowarIndex[row]) > 0 ? SeaPay::Here(count) : count;
}

// Nobody takes aboard what would keep his ship from sailing.
int Spoils::WhatShipCarries(const Tovar& goods, int count) {
  // Each point of __TrumExtension bears 100 of mass: 50 points with 4700 aboard leave 300, enough
  // for 7 pieces of 40. An overladen ship has negative room, which the clamp turns into none.
  // Goods without mass are not limited, nor divided by.
  long long room = 100LL * FittedShip::__TrumExtension - FittedShip::__Mass;
  return goods._Mass <= 0 ? count : static_cast<int>(std::clamp(room / goods._Mass, 0LL, 1LL * count));
}

bool Spoils::HasRoomFor(const Tovar& goods, int count) { return WhatShipCarries(goods, count) >= count; }

int Spoils::Stow(const Tovar& goods, int count, float toastSeconds) {
  const int stowed = WhatShipCarries(goods, count);
  // If the profile refuses them, neither mass nor toasts may speak of goods that did not come
  // aboard.
  if (stowed > 0 && !SavesManager::Profile()->AddTovarUNIVERSAL(goods._SysIndex, stowed,
                                                                SaveDataProfile::Hold, false, true))
    return 0;
  // All of a heap comes aboard before the ship is reckoned anew.
  FittedShip::__Mass = CappedSum(FittedShip::__Mass, CappedInt(1LL * goods._Mass * stowed));
  // Both toasts can appear: of 10 pieces with room for 7, one tells of 7 and the other of 3.
  if (stowed > 0) GoodsPictures::TellOfGoods(goods, stowed, toastSeconds);
  if (stowed < count) GoodsPictures::TellOfLeft(goods, count - stowed);
  return stowed;
}

void Spoils::Pay(int goods, int count, std::string_view source, float goldFactor) {
  // These two numbers stand for gold and must not be looked up; any other is a place in Tovars.
  // The factor applies to gold only.
  if (goods == Loot::PiastresChest || goods == Loot::GoldChest)
    PayGold(goods, count, source, goldFactor);
  else
    Stow(TowarListLoad::singletone->Tovars[goods], count);
}

void Spoils::Drop(ShipState& ship) {
  if (ship.AlreadyLooted || !ship.LootLink) return;
  // Marked before anything is put out, so that a second call leaves nothing more.
  ship.AlreadyLooted = true;
  const Loot& loot = *ship.LootLink;
  float spread = DrawSpread(ship.ParamsLink->hullIndex());
  for (int row = 0; row < loot.TowarIndex.Count(); ++row) {
    if (!ship.IsLootRolled(row)) continue;
    int count = DrawSearchedCount(loot, row);
    // At a spread of 4 a find lies at most 1 away along either axis.
    Vec3 aside{Chance::loot.Range(-0.25f, 0.25f), 0, Chance::loot.Range(-0.25f, 0.25f)};
    Vec3 place = ship.Owner().Position() + aside * spread;
    B_Core::MySelf->Put_PickUp(place, loot.TowarIndex[row], count, false, {});
  }
}

void Spoils::Plunder(const ShipState& tower) {
  // Unlike Drop it leaves no mark on the tower, so calling it twice pays twice.
  if (!tower.LootLink) return;
  const Loot& loot = *tower.LootLink;
  for (int row = 0; row < loot.TowarIndex.Count(); ++row)
    if (tower.IsLootRolled(row)) Pay(loot.TowarIndex[row], DrawSearchedCount(loot, row), "DestroyTower");
}

void Spoils::TakeArtefacts(const ShipState& prize) {
  // Whoever calls this must pass a real Ship, as the cast does not check it. Both artefact lists
  // share their slots.
  const List<Ref<Object>>& onDeck = static_cast<const Ship&>(prize).ArtefactGO;
  for (int slot = 0; slot < onDeck.Count(); ++slot) {
    Ref<DeckArtefact> artefact = onDeck[slot] ? onDeck[slot]->Get<DeckArtefact>() : nullptr;
    if (artefact && artefact->hasWorked && prize.ArtefactTovar[slot]) Stow(*prize.ArtefactTovar[slot], 1);
  }
}

// A hull that brings more is a captain's dream, and not to be had for one boarding.
bool Spoils::MayBeTrophy(const Tovar& ship) {
  constexpr int mostGold = 5000;
  return ship._Price_SELL <= mostGold;
}

const Tovar* Spoils::TrophyOf(const ShipParams& ship) {
  constexpr int firstTrophy = 30;  // a captain's first ship stands before it
  const List<Tovar>& all = TowarListLoad::singletone->Tovars;
  // The first ship with this hull decides: if she is too dear there is no trophy, even if another
  // entry would match.
  for (int i = firstTrophy; i < all.Count(); ++i)
    if (all[i]._Type == Tovar::SlotType::SHIP && all[i]._UnvrsalSysIndex == ship.hullIndex())
      return MayBeTrophy(all[i]) ? &all[i] : nullptr;
  return nullptr;
}

void Spoils::CountKill() {
  int_z& kills = SavesManager::Profile()->statistics.kills;
  kills = CappedSum(kills, 1);
  CrewMorale::ChangeMorale(10, 8, 6);
}

void Spoils::ChangeReputation(int victimsFaction, bool isCountryman) {
  constexpr int returned = 1;  // nobody earns thanks by fighting the dead
  // Somebody of his own people who has changed sides: they think no worse and no better of the captain.
  if (!isCountryman && victimsFaction == MyShip()->FracIndex) return;
  SaveDataFractions& factions = SavesManager::Fractions();
  // If the points were 10 and 4, a countryman would cost 14 with his people and earn nothing, a
  // stranger would cost 10 and earn 4 with the captain's own.
  int loss = AdvCnfg::frac_points + (isCountryman ? AdvCnfg::frac_points_allay : 0);
  factions.ChangeFrac2Player(victimsFaction, -loss);
  if (!isCountryman && victimsFaction != returned)
    factions.ChangeFrac2Player(MyShip()->FracIndex, AdvCnfg::frac_points_allay);
}
