/*
 * Turns a fresh profile into that of a captain who has reached a far sea. ArriveAt takes the row
 * for that sea, equips its pieces, removes the first ship, hires a crew and sets the gold, and
 * then moves him with SailStraightTo, which can also be used alone. The steps write to the same
 * profile and build on each other: the new ship has her slot before the old one goes, and the
 * berths are counted when she is equipped.
 */
#include "bench/living/arrival.h"

#include "bench/living/chart_captain.h"
#include "engine/base/error.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/v_core.h"
#include "game/crew/team_managment_new.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/fitting.h"
#include "game/save/saves_manager.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"

namespace {

constexpr int Hold = SaveDataProfile::Hold;

struct Arrival {
  int gold;
  float played;                 // in hours
  List<const char*> equipment;  // the ship first
};

// Takes seas 1 to 3 only. Sea 1 reads row 0; sea 0, where a captain begins, has no row.
const Arrival& ArrivalAt(int sea) {
  static const Arrival arrivals[] = {
      {4000, 5, {"ShipS3", "Sails02", "Hull02", "Cannons02", "Guns01", "Zoom01"}},
      {10000, 10, {"ShipCorvette", "Sails03", "Hull03", "Cannons03", "Guns02", "Zoom02"}},
      {25000, 16, {"ShipM2", "Sails04", "Hull04", "Cannons04", "Guns03", "Zoom03"}}};
  return arrivals[sea - 1];
}

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

// Ships are matched to a slot by type. An empty result makes Equip throw.
Ref<EquipSlot_new> PlaceOf(const Tovar& goods) {
  if (goods._Type != Tovar::SlotType::SHIP) return Fitting::PlaceToBetter(goods);
  for (EquipSlot_new& slot : World::All<EquipSlot_new>(Among::All))
    if (slot.EquipType == goods._Type) return slot;
  return {};
}

void Equip(const char* id) {
  const Tovar* goods = FindTovar(TowarListLoad::singletone->Tovars, id);
  Ref<EquipSlot_new> place = goods ? PlaceOf(*goods) : nullptr;
  // An unknown ID and goods without a place both end here, so a wrong entry in the table stops the
  // run.
  if (!place) throw GameError(std::string("nobody can come with ") + id);
  // Must come before the next line: the slot keeps the index of a stack in the hold, which has to
  // exist before FindStack can look it up.
  Profile().AddTovarUNIVERSAL(goods->_SysIndex, 1, Hold, false, false);
  Profile().allSlotsEqIndx[place->Auto_InedxNumber] = Profile().FindStack(goods->_SysIndex, Hold);
  ConfigPanel::CalculateShipParametrs(true, true);
}

// He has sold his first ship long ago.
void LeaveFirstShip() {
  const Tovar& ship = *FindTovar(TowarListLoad::singletone->Tovars, "ShipS0");
  Profile().DecTowarUNIVERSAL(ship._SysIndex, 1, Hold);
}

void FillBerths() {
  using enum Tovar::SlotType;
  constexpr int rank = 2;
  // The free berths are read once, before the first man comes aboard, so the limit does not move
  // during the loop. The trades alternate: seven berths get three, two and two men.
  for (int man = 0, free = Team_managment_new::FreeBerths(); man < free; ++man) {
    constexpr Tovar::SlotType trades[] = {Team_Parus, Team_Canon, Team_Abordage};
    Profile().AddTovarUNIVERSAL(TowarListLoad::TeamRank(trades[man % 3], rank)->_SysIndex, 1, Hold, false,
                                false);
  }
  ConfigPanel::CalculateShipParametrs(true, true);
}

}  // namespace

void SailStraightTo(int sea) {
  MapLoader::singletone->LOAD_MAP(sea);
  NewGlobalMap::singletone->PutShipAt(V_Core::GetDefaultShipPosition(sea));
  NewGlobalMap::singletone->SaveRespawnParameters();
}

void ArriveAt(int sea, ChartCaptain& captain) {
  constexpr float hour = 3600;
  const Arrival& arrival = ArrivalAt(sea);
  for (const char* id : arrival.equipment) Equip(id);
  LeaveFirstShip();
  FillBerths();
  Profile().piastresAmount = arrival.gold;
  Profile().statistics.kills = 20;
  // The table counts in hours, the captain in seconds: 5 becomes 18,000.
  captain.playedBefore = arrival.played * hour;
  SailStraightTo(sea);
}
