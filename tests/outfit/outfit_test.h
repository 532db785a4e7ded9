/*
 * Starts a game at sea and gives tests short ways to stow goods, put them into slots and recompute
 * the ship. Stow changes the profile alone, whereas Equip and EnterTown end with Compute, so their
 * effect on the ship shows at once. After any other change to the profile or the ship a test calls
 * Compute itself.
 */
#pragma once

#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/ships/b_core.h"
#include "game/ships/outfit_rules.h"
#include "game/ships/ship_state.h"
#include "tests/game_test.h"

// A new captain at sea, who gets whatever he asks for.
class OutfitTest : public GameTest {
 protected:
  using Points = Outfit::Points;
  // The same numbers index the panel's slots and the profile's allSlotsEqIndx.
  static constexpr int Sails = 0, Spyglass = 9, Plating = 12, Hull = 59;
  static constexpr int Warehouse = 3;

  OutfitTest() {
    atSea = true;
    Start();
  }

  static ShipState& Mine() { return *MyShip(); }
  static Points HP();
  static Points MaxHP();
  static void Hurt(Points left);

  static EquipSlot_new& Slot(int index) { return *ConfigPanel::Singleton->AllSlots_New[index]; }
  static const Tovar& Goods(std::string_view id) {
    return TowarListLoad::singletone->Tovars[TowarListLoad::singletone->GetTypeByID(id)];
  }
  static void Compute() { ConfigPanel::CalculateShipParametrs(true, true); }
  static void Stow(std::string_view id, int count) {
    Profile().AddTovarUNIVERSAL(Goods(id)._SysIndex, count, SaveDataProfile::Hold, false, false);
  }
  static void Equip(int slot, std::string_view id) {
    // Stows one only if none is aboard, since the slot refers to a stack in the hold.
    if (Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold) == 0) Stow(id, 1);
    Profile().allSlotsEqIndx[slot] = Profile().FindStack(Goods(id)._SysIndex, SaveDataProfile::Hold);
    Compute();
  }

  static void EnterTown() {
    Events::InTown = Events::InTown_serv_reconfig = true;
    Events::Town_Event = std::make_shared<NewEvent>();
    Events::InTown_SAVEINDEX = Warehouse;
    Compute();
  }
};

namespace Outfit {
inline void PrintTo(Points points, std::ostream* out) { *out << points.hull << "/" << points.sails; }
}  // namespace Outfit
