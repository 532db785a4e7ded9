// Short ways to a situation, for those who build the game. Players never see their panel, Hud/cheats; `drive`
// calls them by name.

#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/v_core.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud_panels.h"

namespace {

// Holds no state: the class exists so that its operations can be registered by name, and the work
// is done by free functions above its list.
class Cheats : public Component {
 public:
  static void Fields(FieldList& f);
};

const ComponentClass<Cheats> registered("Cheats");

// One blow costs 100 of hull, 50 of sails and 20 of crew, the same for everyone it is used on.
void Hurt(ShipState& ship) {
  constexpr int hull = 100, sails = 50, crew = 20;
  ship.DamageShip(hull, sails, crew, ShipDamageType::Plain, true, true);
}

void DamageEveryone() {
  // The loop walks a list of its own, so damage that changes the set of ships cannot upset it.
  // Entries may be empty, hence the check.
  const List<Ref<ShipState>> ships = AllShips();
  for (const Ref<ShipState>& ship : ships)
    if (ship && ship != MyShip()) Hurt(*ship);
}

void DamageSelf() { Hurt(*MyShip()); }
void Repair() { B_Core::HEAL_SHIP(true); }

void AddMoney() {
  constexpr int gold = 10'000;
  SavesManager::Profile()->ChangePiastres(gold, true, false);
  Analytics::EventPiastrIn("Cheat", gold);
}

// Faction 1 is passed over: with a count of 4, the standings of 0, 2 and 3 change.
void ChangeStandings(int change) {
  constexpr int returned = 1;
  for (int faction = 0; faction < SavesManager::Fractions().count; ++faction)
    if (faction != returned) SavesManager::Fractions().ChangeFrac2Player(faction, change);
}

void GetItem(const std::string& id) {
  int goods = TowarListLoad::singletone->GetTypeByID(id);
  SavesManager::Profile()->AddTovarUNIVERSAL(goods, 1, SaveDataProfile::Hold, true, true);
  // The hold has changed, so the ship's parameters are worked out anew.
  ConfigPanel::CalculateShipParametrs(true, true);
}

void Cheats::Fields(FieldList& f) {
  f.Operation("DamageEveryone", DamageEveryone);
  f.Operation("DamageSelf", DamageSelf);
  f.Operation("Repair", Repair);
  f.Operation("AddMoney", AddMoney);
  // The plus sign turns the lambda into a plain function pointer.
  f.Operation(
      "IncreaceFrac", +[] { ChangeStandings(200); });
  f.Operation(
      "DecreaseFrac", +[] { ChangeStandings(-200); });
  f.Operation("GetItem", GetItem);
  f.Operation("HideUI", &HudPanels::ToggleUiDisplay);
  f.Operation(
      "LoadGame", +[] { V_Core::STRICT_LOAD(false, false, false); });
  // A toggle: from 1 it goes to 0.25, and from anything below 1 back to 1.
  f.Operation(
      "SlowMo", +[] { V_Core::SetSlowMo(V_Core::UserSlowMo < 1 ? 1 : 0.25f); });
}

}  // namespace
