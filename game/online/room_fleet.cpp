#include "game/online/room_fleet.h"

#include <algorithm>
#include <tuple>

#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/online/ship_portrait.h"
#include "game/ships/b_core.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship.h"

namespace {

using namespace ShipPortrait;

constexpr int Outlaw = 500;

// What another game of the room can know by now: a boarding is settled first.
bool IsTold(const Ref<Ship>& ship) {
  return ship && !ship->IsTower && !ship->is_Preview && ship->IsDrivenHere();
}

// One that has no hull left falls in her next frame, unless somebody is aboard.
bool IsComputers(const Ref<Ship>& ship) {
  return IsTold(ship) && ship->is_AI && !ship->DEFEATED && (ship->case_HP > 0 || ship->UnderAbordage);
}

// Of two games that drive her.
bool IsTheirs(const Ship& ship, int handovers, int number) {
  int driver = ship.IsDrivenHere() ? RoomService::Current().MyNumber() : ship.driver;
  return std::tuple(-handovers, number) < std::tuple(-ship.handovers, driver);
}

// The computer's captains have one opinion of all friends. Another one's enemies are everybody's, but for the
// player's countrymen.
int SideOf(const ShipDescription& ship, bool isFriend) {
  if (ship.FracIndex >= Outlaw) return ship.FracIndex;
  int faction = ship.FracIndex % HostileFaction;
  if (isFriend) return ship.FracIndex;
  return faction == B_Core::MyShip->FracIndex ? faction : faction + HostileFaction;
}

// In a harbour all enemies but outlaws keep the peace, until the player sails out.
void DressForPlayer(Ship& ship, const ShipDescription& news, int side) {
  bool isTruce = Now::Town() && side >= HostileFaction && side < Outlaw;
  Dress(ship, news, isTruce ? side % HostileFaction : side);
  ship.DetectEnemyExitFromTown = isTruce;
}

// Games reckon the ids of towers from places that differ by a hair.
Ref<Ship> TowerOf(const TowerState& news) {
  constexpr float hair = 0.1f;
  for (const Ref<Ship>& tower : Ship::ShipsArray) {
    if (!tower || !tower->IsTower) continue;
    bool isIt = tower->HasGuns() ? (tower->Owner().Position() - AtSea(news.where)).Length() < hair
                                 : tower->UniqueID == news.UniqueID;
    if (isIt) return tower;
  }
  return {};
}

}  // namespace

// ---- what this game says

void RoomFleet::Describe() const {
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (IsComputers(ship)) RoomMessages::Tell(ShipPortrait::Describe(*ship));
    if (ship && ship->IsTower && ship->case_HP < ship->Max_HP_case)
      RoomMessages::Tell(TowerState{ship->UniqueID, PlaceOf(*ship), ship->case_HP});
  }
}

void RoomFleet::TellPoses() const {
  for (const Ref<Ship>& ship : Ship::ShipsArray)
    if (IsComputers(ship)) RoomMessages::Tell(PoseOf(*ship));
}

void RoomFleet::TellFates() {
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (!IsTold(ship) || !ship->DEFEATED || ship->UnderAbordage || FateOf(ship->UniqueID)) continue;
    Remember({.UniqueID = ship->UniqueID,
              .handovers = ship->BoardedOnce ? ShipFate::Boarded : ship->handovers,
              .victor = ship->lastHitedBy ? ship->lastHitedBy->UniqueID : 0,
              .case_HP = ship->case_HP,
              .parus_HP = ship->parus_HP,
              .team_HP = ship->team_HP});
    // Whoever has fled from another captain's ship into a harbour has ended that fight for himself alone.
    bool hasFled = ship->is_PlayerAI && Now::Town();
    hasFled ? RoomMessages::Tell(ShipPortrait::Describe(*ship)) : RoomMessages::Tell(fates.back());
  }
}

// ---- what it hears

Ref<Ship> RoomFleet::Admit(const RoomService::Player& from, const ShipDescription& news, int side) {
  constexpr int most = 30;  // wrecks and all
  std::erase_if(guests, [](const Guest& guest) { return !guest.ship; });
  if (std::ranges::count(guests, from.number, &Guest::captain) >= most) return {};
  Ref<Ship> ship = Launch(news, side);
  if (ship) guests.push_back({from.number, ship});
  return ship;
}

void RoomFleet::Hear(const RoomService::Player& from, const ShipDescription& news, bool isFriend) {
  // Who has been away does not know yet.
  if (const ShipFate* fate = FateOf(news.UniqueID)) {
    if (news.handovers <= fate->handovers) return RoomMessages::Tell(*fate);
    Raise(news.UniqueID);
  }
  Ref<Ship> known = ShipState::Find(news.UniqueID), ship = known;
  // Whoever has left her in a harbour sees a friend in her.
  int side = news.isLeft && known && known->IsEnemy() ? known->FracIndex : SideOf(news, isFriend);
  if (!known) {
    if (Now::Tournament() || !IsOnMySea(news.where) || DistanceTo(news.where) > InSight) return;
    ship = Admit(from, news, side);
    if (!ship) return;
    ship->is_PlayerAI = !news.name.empty();
    ship->MultiplayerName = news.name;
    ship->GiveHelm(from.number, news.handovers);
  } else if (ship->driver != from.number) {
    // Whoever boards her keeps the helm, though others may have taken it while he was cut off.
    if (ship->UnderAbordage) ship->handovers = std::max(ship->handovers, news.handovers + 1);
    bool isTaken = ship->is_Me || ship->IsTower || ship->IsCaptains() || ship->UnderAbordage;
    if (isTaken || !IsTheirs(*ship, news.handovers, from.number)) return;
    ship->GiveHelm(from.number, news.handovers);
  }
  DressForPlayer(*ship, news, side);
  if (news.isLeft && known && !Now::Town()) ship->TakeHelm();
}

void RoomFleet::Hear(const RoomService::Player& from, const ShipPose& news) {
  Ref<Ship> ship = ShipState::Find(news.UniqueID);
  if (!ship || ship->driver != from.number) return;
  if (IsOnMySea(news.where) && DistanceTo(news.where) <= OutOfSight)
    Move(*ship, news);
  else
    World::Destroy(Ref<Object>(ship->Owner()));
}

void RoomFleet::Hear(const RoomService::Player& from, const ShipFate& news) {
  Ref<Ship> ship = ShipState::Find(news.UniqueID);
  if (ship) {
    if (ship->is_Me || ship->IsTower || ship->UnderAbordage) return;
    bool isHis = ship->driver == from.number;
    if (!isHis && (ship->IsCaptains() || news.handovers < ship->handovers)) return;
  }
  if (!FateOf(news.UniqueID)) Remember(news);
  if (!ship) return;
  ship->driver = 0;
  ship->case_HP = news.case_HP;
  ship->parus_HP = news.parus_HP;
  ship->team_HP = news.team_HP;
  Ref<Ship> victor = ShipState::Find(news.victor);
  if (victor != B_Core::MyShip || ship->wasHitByPlayer) ship->lastHitedBy = victor;
  if (news.case_HP > 0 && news.team_HP > 0)
    ship->DEFEATED = true;  // she has been let go
  else
    ship->Fall();
}

void RoomFleet::Hear(const TowerState& news) {
  if (!IsOnMySea(news.where)) return;
  if (Ref<Ship> tower = TowerOf(news); tower && tower->case_HP > news.case_HP) tower->case_HP = news.case_HP;
}

// ---- who has gone

void RoomFleet::Miss(const RoomService::Player& who) {
  for (const Ref<Ship>& ship : List<Ref<Ship>>(Ship::ShipsArray))
    if (ship && ship->driver == who.number && !ship->DEFEATED) ship->TakeHelm();
}

void RoomFleet::GoAlone() {
  for (const Ref<Ship>& ship : List<Ref<Ship>>(Ship::ShipsArray)) {
    if (!ship || ship->IsDrivenHere()) continue;
    ship->TakeHelm();
    ship->handovers = -1;
  }
}

// ---- who has fallen

const ShipFate* RoomFleet::FateOf(int UniqueID) const {
  auto found = std::ranges::find(fates, UniqueID, &ShipFate::UniqueID);
  return found == fates.end() ? nullptr : &*found;
}

void RoomFleet::Remember(const ShipFate& fate) {
  constexpr size_t most = 100;
  if (fates.size() >= most) fates.erase(fates.begin());
  fates.push_back(fate);
}

void RoomFleet::Raise(int UniqueID) {
  std::erase_if(fates, [&](const ShipFate& fate) { return fate.UniqueID == UniqueID; });
}
