// What a defeat costs the player, and where he will come back. All of it is saved at once, while his ship is
// still going down.

#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/save_game.h"
#include "game/core/whereabouts.h"
#include "game/events/fight_counters.h"
#include "game/events/fight_offer.h"
#include "game/events/ghost_ships_event_controller.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/crew_morale.h"
#include "game/ships/defeat_cost.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/helm_state.h"
#include "game/ships/pick_up.h"
#include "game/ships/ship.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/v_notify.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"

// Each PlayerRespawn replaces it, then fills in morale and goods through a reference.
DefeatCost DefeatCost::last;
static const FreshStart fresh([] { DefeatCost::last = {}; });

namespace {

void MoveMarkerToRespawnPoint() {
  constexpr int nowhere = -1;
  const SaveDataProfile& profile = *SavesManager::Profile();
  if (profile.respawnMap == nowhere) return;
  if (profile.respawnMap != profile.map.currentMapNumber) {
    // Must precede LOAD_MAP, which changes currentMapNumber: the ship's place and the fog are
    // filed under that number, and would land under the wrong sea.
    NoteSea();
    MapLoader::singletone->LOAD_MAP(profile.respawnMap);
    if (profile.respawnMap != profile.map.currentMapNumber) return;  // that sea cannot be read
  }
  NewGlobalMap::singletone->PutShipAt({profile.respawnPosX, profile.respawnPosY});
}

// Tells how much of it there was.
int ForfeitFloatingLoot() {
  int count = 0;
  // Goes from the end, so that an entry that leaves the list when destroyed cannot make the loop
  // skip its neighbour.
  for (int i = PickUp::lst_go.Count() - 1; i >= 0; --i) {
    if (PickUp::lst_go[i]->Get<PickUp>()->spawnedFromLocation) continue;
    World::Destroy(PickUp::lst_go[i]);
    ++count;
  }
  HelmState::AnyLootAround = false;
  return count;
}

// Only lists what would be lost and takes nothing. Stacks outside the hold, empty ones and those
// without a valid product index are passed over.
List<DefeatCost::Stack> Plunder(bool removeOnlyItemPrem) {
  const SaveDataProfile& profile = *SavesManager::Profile();
  List<DefeatCost::Stack> plunder;
  for (int stack = 0; stack < profile.StackCount(); ++stack) {
    int index = profile.itemProduct[stack], count = profile.itemCount[stack];
    if (count <= 0 || index < 0 || profile.itemWhere[stack] != SaveDataProfile::Hold) continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[index];
    // With removeOnlyItemPrem the goods need both flags; without it _LostOnDefeat alone is enough.
    if (goods._LostOnDefeat && (goods._LostOnDefeatPrem || !removeOnlyItemPrem))
      plunder.push_back({&goods, count});
  }
  return plunder;
}

}  // namespace

bool DefeatCost::IsCargoAtStake() {
  constexpr int shrug = 200;  // gold
  long long worth = 0;
  // 1LL widens the product: 50,000 pieces at 50,000 gold make 2.5 billion, more than a 32-bit int
  // holds.
  for (auto [goods, count] : Plunder(true)) worth += 1LL * count * goods->_Price_SELL;
  // Exactly 200, say 4 pieces at 50, does not count as a stake; 201 does.
  return worth > shrug;
}

void Ship::PlayerRespawn() {
  MoveMarkerToRespawnPoint();
  // Filling in chests also destroys the floating loot, so this runs once per defeat.
  DefeatCost& cost =
      DefeatCost::last = {.crew = B_Core::MyShip->team_HP < 1, .chests = ForfeitFloatingLoot()};
  NewGlobalMap::AnyMapMovement = NewGlobalMap::AllowSpounLoot = true;
  // Or the men of his next ship would pay for the blow that has sunk this one.
  FittedShip::DamageAccumC = FittedShip::DamageAccumP = 0;

  B_Core::MyShip->WasDestroyed = true;
  // Reads the mark and clears it in one step, so that the next defeat is not put down to a ghost
  // as well.
  bool isLostToGhost = std::exchange(B_Core::MyShip->isLostBattleWithGhost, false);
  FightCounters::CountDefeat();
  int_z& defeats = SavesManager::Profile()->statistics.lose;
  defeats = defeats + 1;
  float morale = CrewMorale::CurrentMorale();
  CrewMorale::ChangeMorale(-20, -28, -35);
  // The loss is measured around the call and kept as a positive number: morale 70 before and 50
  // after gives 20.
  cost.morale = RoundEven(morale - CrewMorale::CurrentMorale());
  if (isLostToGhost) {
    GhostShipsEventController::ReportFight("lose");
  } else {
    // Listed before the charge, which takes these stacks out of the hold; both use the same
    // argument, so the list matches what is taken. After a ghost fight the list stays empty.
    cost.goods = Plunder(true);
    ChargeDeathPenalty(true);
  }
  NewGlobalMap::ClearMapTrack();
  // He limps home, and has nothing with which to meet anybody.
  if (!Whereabouts::InLesson()) FightOffer::BeginPeace();
  B_Core::MyShip->StoreHP();
  SaveGame();
}

void Ship::ChargeDeathPenalty(bool removeOnlyItemPrem) {
  // Plunder returns a list of its own, so taking goods out of the profile does not disturb the
  // loop.
  for (auto [goods, count] : Plunder(removeOnlyItemPrem)) {
    SavesManager::Profile()->DecTowarUNIVERSAL(goods->_SysIndex, count, SaveDataProfile::Hold);
    Toast toast = Toast::OfChange(GoodsPictures::GetIconTovar(goods), -count, "");
    toast.HideTime = 10;
    V_Notify::AddNotify(toast);
  }
}
