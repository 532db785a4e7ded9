#include "game/ships/ship_state.h"

#include "engine/base/text.h"
#include "engine/scene/world.h"
#include "game/save/save_data_profile.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"

Ref<ShipState> MyShip() { return B_Core::MyShip; }
List<Ref<ShipState>> AllShips() { return {Ship::ShipsArray.begin(), Ship::ShipsArray.end()}; }
Ref<ShipState> StateOf(const Ref<Ship>& ship) { return ship; }
Ref<ShipState> StateOf(const Object& ship) { return ship.Get<Ship>(); }

Ship& ShipState::Whole() { return static_cast<Ship&>(*this); }

bool ShipState::IsCaptains() const { return !is_Me && !is_AI && !is_PlayerAI && IsNamed(); }
bool ShipState::IsNamed() const { return TextLength(MultiplayerName) > 1; }

Ref<Ship> ShipState::Find(int UniqueID) {
  for (Ship& ship : World::All<Ship>())
    if (ship.UniqueID == UniqueID && !ship.DEFEATED && !ship.is_Preview) return ship;
  return {};
}

void ShipState::RecalcShipList() {
  ShipsArray.clear();
  for (Ship& ship : World::All<Ship>()) ShipsArray.emplace_back(ship);
}

void ShipState::RecalcMapShipList() {
  std::erase_if(MapShipsArray, [](const Ref<Object>& marker) { return !marker; });
}

void ShipState::ClearShips() {
  // A copy: whoever hears of a ship's end may count the ships again.
  for (const Ref<Ship>& ship : List<Ref<Ship>>(ShipsArray))
    if (ship && ship != B_Core::MyShip && !ship->IsTower) World::Destroy(Ref<Object>(ship->Owner()));
  RecalcShipList();
}

void ShipState::SetFullHP(int hull, int sails, int crew) {
  // Each gets a counter of its own.
  case_HP = hull;
  parus_HP = sails;
  team_HP = crew;
  Max_HP_case = hull;
  Max_HP_parus = sails;
  Max_HP_team = crew;
}

void ShipState::StoreHP() const {
  // Whoever closes the game while she goes down has lost her once, and not again at the next start.
  auto left = [this](int points, int most) {
    return DEFEATED ? std::max(points, ShipRules::PartOf(ShipRules::Raised, most)) : points;
  };
  SaveDataProfile& profile = FittedShip::Profile();
  profile.shipCaseHP[hullIndex()] = left(case_HP, Max_HP_case);
  profile.shipSailsHP[hullIndex()] = left(parus_HP, Max_HP_parus);
}
