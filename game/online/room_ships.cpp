#include "game/online/room_ships.h"

#include <algorithm>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/physics/body.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/online/map_ship.h"
#include "game/online/ship_portrait.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/sea_marker.h"
#include "game/ships/ship.h"
#include "game/world/new_global_map.h"

using namespace ShipPortrait;

static const ComponentClass<RoomShips> registered("RoomShips");

void RoomShips::Fields(FieldList& f) {
  f.Content("OtherShipOnMap_Template", &RoomShips::OtherShipOnMap_Template);
  f.Content("SendDataFrequency1", &RoomShips::SendDataFrequency1);
  f.Content("SendDataFrequency2", &RoomShips::SendDataFrequency2);
}

namespace {

// After so many seconds of silence nobody knows where he is.
constexpr float Patience = 5;
// Between the middles of two ships at anchor.
constexpr float Berth = 1.6f;

bool AllAreFriends() { return SavesManager::Instance->Settings().networkAllAlly; }

Vec3 OnMap(const ShipPlace& where) { return where.place / NewGlobalMap::SCALE_COORD; }

// Whoever sails under the same flag is a friend; and whoever wants to be everybody's, or lies in a harbour.
bool IsFriend(const ShipDescription& ship) {
  return ship.isFriendly || AllAreFriends() || Now::Town() || ship.FracIndex == FittedShip::FracIndex;
}

int SideOf(const ShipDescription& ship) {
  int faction = std::max(ship.FracIndex, 0);
  return IsFriend(ship) ? faction : faction + HostileFaction;
}

template <class Part>
void Remove(Ref<Part>& part) {
  // At once: the others would still be told of a ship that is about to go.
  if (part) World::DestroyNow(Ref<Object>(part->Owner()));
  part = nullptr;
}

}  // namespace

// ---- what the player's game says

void RoomShips::OnJoined() {
  untilPose = 0;
  untilDescription = 0.1f;
}

void RoomShips::NoteHelmTaken() {
  for (FarCaptain& captain : captains)
    if (captain.ship && captain.ship->IsDrivenHere()) captain.ship = nullptr;
  untilDescription = 0;  // all others shall know at once
}

// A lesson lends him another ship, in waters where nobody else is; and while he is ashore, there is no sea.
ShipPlace RoomShips::PlaceOfMine() {
  const NewGlobalMap& chart = *NewGlobalMap::singletone;
  const Ship& ship = *B_Core::MyShip;
  if (Now::Map())
    return {PresentSea(), true, chart.ShipPointVirtual * NewGlobalMap::SCALE_COORD,
            WrapDegrees(-90 - chart.ShipPoint->LocalEuler().z)};
  ShipPlace place = PlaceOf(ship);
  place.isOnChart = !IsAtSea();
  return place;
}

void RoomShips::Step(float seconds) {
  untilPose -= seconds;
  untilDescription -= seconds;
  if (!B_Core::MyShip) return;
  atSea = Now::Map() ? 0 : atSea + seconds;
  for (FarCaptain& captain : captains) {
    captain.untilLost -= seconds;
    ShowAtSea(captain);
  }
  MakeRoom();
  if (untilPose <= 0) ShowFights();
  if (Now::Spectator()) return;
  TellOfShips();
}

// Over each ship stands which of his friends fight her.
void RoomShips::ShowFights() const {
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (!ship || !ship->MyMarker) continue;
    std::string names;
    for (const FarCaptain& captain : captains)
      if (captain.looks.opponent == ship->UniqueID && captain.ship && IsFriend(captain.looks))
        Culture::device.AddToList(names, captain.who.name);
    std::string line = names.empty() ? "" : V_Localization::GetTextLang("marker_fights");
    ship->MyMarker->Get<SeaMarker>()->ShowFighters(FillPlaceholder(line, 0, names));
  }
}

void RoomShips::TellOfShips() {
  const Ship& mine = *B_Core::MyShip;
  if (!mine.DEFEATED) fleet.Raise(mine.UniqueID);
  if (IsAtSea()) fleet.TellFates();
  if (untilDescription <= 0) {
    untilDescription = SendDataFrequency1;
    if (!mine.DEFEATED) RoomMessages::Tell(Describe(mine));
    if (IsAtSea()) fleet.Describe();
  }
  if (untilPose <= 0) {
    untilPose = SendDataFrequency2;
    RoomMessages::Tell(PoseOf(mine));
    if (IsAtSea()) fleet.TellPoses();
  }
}

// New captains all begin at the same spot, and in a harbour all lie at the same quay. There whoever has come
// later drifts on, and only then sees the others: along the quay, or at sea around the place to which he
// heads.
void RoomShips::MakeRoom() {
  Ship& mine = *B_Core::MyShip;
  if (Now::Map() || mine.Ship_CurrentSpeed != 0 || mine.DEFEATED || mine.UnderAbordage) return;
  constexpr float drift = 0.8f, toGoal = 12;
  bool isAtQuay = Whereabouts::InHarbour();
  Vec3 way = mine.Owner().Rotation() * (isAtQuay ? Forward : Right);
  int number = RoomService::Current().MyNumber();
  for (const FarCaptain& captain : captains) {
    bool isInMyPlace = !captain.ship && IsOnMySea(captain.where) && DistanceTo(captain.where) <= Berth;
    if (captain.who.number > number || !isInMyPlace) continue;
    float gone = Dot(mine.Owner().Position() - AtSea(captain.where), way);
    bool isBeyond = std::abs(gone) > 0.1f ? gone > 0 : number % 2 == 0;
    float speed = isBeyond ? drift : -drift;
    mine.rigidBody->velocity = Vec3{way.x * speed, mine.rigidBody->velocity.y, way.z * speed};
    if (!isAtQuay) mine.rigidBody->spin.y = speed / toGoal;
    return;
  }
}

// ---- what it hears

RoomShips::FarCaptain& RoomShips::Know(const RoomService::Player& who) {
  auto known = std::ranges::find(captains, who.number, [](const FarCaptain& one) { return one.who.number; });
  if (known != captains.end()) return *known;
  return captains.emplace_back(FarCaptain{.who = who});
}

void RoomShips::OnMessage(const RoomService::Player& from, const RoomMessage& message) {
  if (!B_Core::MyShip) return;
  FarCaptain& captain = Know(from);
  if (auto* ship = std::get_if<ShipDescription>(&message)) {
    if (ship->isCaptains) return Take(captain, *ship);
    fleet.Hear(from, *ship, IsFriend(captain.looks));
  }
  if (auto* pose = std::get_if<ShipPose>(&message)) {
    if (pose->UniqueID == captain.looks.UniqueID) return Take(captain, *pose);
    fleet.Hear(from, *pose);
  }
  if (auto* fate = std::get_if<ShipFate>(&message)) {
    fleet.Hear(from, *fate);
    if (fate->UniqueID == captain.looks.UniqueID) LoseSight(captain);
  }
  if (auto* tower = std::get_if<TowerState>(&message)) fleet.Hear(*tower);
}

void RoomShips::Take(FarCaptain& captain, const ShipDescription& news) {
  captain.looks = news;
  fleet.Raise(news.UniqueID);
  ShowOnChart(captain);
  if (!captain.ship) return;
  // He may have another one from a shipyard.
  if (captain.ship->UniqueID != news.UniqueID || captain.ship->hullIndex() != news.hullIndex)
    return Remove(captain.ship);
  Dress(*captain.ship, news, SideOf(news));
}

void RoomShips::Take(FarCaptain& captain, const ShipPose& news) {
  captain.where = news.where;
  captain.untilLost = Patience;
  if (captain.marker && news.where.sea == PresentSea())
    captain.marker->Report(OnMap(news.where), news.where.heading, news.where.isOnChart);
  bool isInSight = IsOnMySea(news.where) && DistanceTo(news.where) <= OutOfSight;
  if (captain.ship && isInSight) Move(*captain.ship, news);
  if (!isInSight && (captain.ship || TakeBack(captain))) Remove(captain.ship);
  if (news.where.isOnChart) fleet.Miss(captain.who);
}

// Until he describes her anew, she is under water.
void RoomShips::LoseSight(FarCaptain& captain) {
  captain.ship = nullptr;
  captain.looks.UniqueID = 0;
}

// ---- what is seen of him

void RoomShips::ShowOnChart(FarCaptain& captain) {
  const ShipPlace& where = captain.looks.where;
  if (where.sea != PresentSea()) return Remove(captain.marker);
  if (!captain.marker) {
    Ref<Object> marker = World::Copy(*OtherShipOnMap_Template, NewGlobalMap::singletone->ShipPoint->Parent());
    marker->SetName("Mark of " + captain.who.name);
    captain.marker = marker->Get<MapShip>();
    captain.marker->UniquieID = captain.looks.UniqueID;
    captain.marker->Appear(OnMap(where), where.heading);
    Ship::RecalcMapShipList();
    Ship::MapShipsArray.push_back(marker);
  }
  captain.marker->OwnerOnMap = where.isOnChart;
  captain.marker->Introduce(captain.who.name, SideOf(captain.looks));
}

void RoomShips::ShowAtSea(FarCaptain& captain) {
  bool isKnown = captain.looks.UniqueID != 0 && captain.untilLost > 0;
  if (captain.ship || !isKnown || !IsOnMySea(captain.where)) return;
  float distance = DistanceTo(captain.where);
  if (distance > InSight || distance < Berth) return;
  if (!Board(captain)) return;
  // Whoever comes to sea beside a friend sees him at once, and so does who has lain still until he came.
  // But nobody loses sight of the place to which he has come.
  constexpr float justNow = 0.5f;
  bool isAtLeisure = B_Core::MyShip->Ship_CurrentSpeed == 0 && !Now::Combat() && !Now::Zoom() &&
                     !Whereabouts::InHarbour() && !Whereabouts::OnFoot();
  if ((atSea < justNow || isAtLeisure) && !Now::Awaited()) V_camera::LookAtTarget(AtSea(captain.where));
}

// Should the computer have taken her meanwhile, she is his again. But nobody calls somebody else's his own,
// nor takes the deck away on which this captain fights.
bool RoomShips::TakeBack(FarCaptain& captain) {
  Ref<Ship> ship = ShipState::Find(captain.looks.UniqueID);
  if (!ship || ship->is_Me || ship->IsTower || ship->IsCaptains() || ship->UnderAbordage) return false;
  captain.ship = ship;
  return true;
}

bool RoomShips::Board(FarCaptain& captain) {
  if (!TakeBack(captain) && ShipState::Find(captain.looks.UniqueID)) return false;
  ShipDescription news = captain.looks;
  news.where = captain.where;
  if (!captain.ship) captain.ship = fleet.Admit(captain.who, news, SideOf(news));
  if (!captain.ship) {
    captain.looks.UniqueID = 0;  // until he describes her anew
    return false;
  }
  captain.ship->Owner().SetName("Captain " + captain.who.name);
  captain.ship->MultiplayerName = captain.who.name;
  captain.ship->GiveHelm(captain.who.number, news.handovers);
  captain.ship->ReceivePose(AtSea(news.where), news.where.heading);
  if (captain.ship->MyMarker) captain.ship->MakeMarker();
  Dress(*captain.ship, news, SideOf(news));
  return true;
}

// ---- who has gone

void RoomShips::OnPlayerLeft(const RoomService::Player& who) {
  Remove(Know(who).marker);
  fleet.Miss(who);
  std::erase_if(captains, [&who](const FarCaptain& one) { return one.who.number == who.number; });
}

void RoomShips::OnLeft() {
  for (FarCaptain& captain : captains) Remove(captain.marker);
  captains.clear();
  ShowFights();
  fleet.GoAlone();
}
