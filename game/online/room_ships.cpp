#include "game/online/room_ships.h"

#include <algorithm>

#include "engine/interface/graphic.h"
#include "engine/physics/body.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/online/map_ship.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"
#include "game/world/new_global_map.h"

static const ComponentClass<RoomShips> registered("RoomShips");

void RoomShips::Fields(FieldList& f) {
  f.Content("OtherShipOnMap_Template", &RoomShips::OtherShipOnMap_Template);
  f.Content("SendDataFrequency1", &RoomShips::SendDataFrequency1);
  f.Content("SendDataFrequency2", &RoomShips::SendDataFrequency2);
}

namespace {

// From where another captain's ship comes in sight, and from where she is lost again.
constexpr float InSight = 40, OutOfSight = 40.6f;
// After so many seconds of silence nobody knows where he is.
constexpr float Patience = 5;
// Between the middles of two ships at anchor.
constexpr float Berth = 1.6f;

int PresentSea() { return SavesManager::Profile()->map.currentMapNumber; }
bool AllAreFriends() { return SavesManager::Instance->Settings().networkAllAlly; }

Vec3 OnMap(const ShipPlace& where) { return where.place / NewGlobalMap::SCALE_COORD; }
Vec3 AtSea(const ShipPlace& where) { return where.place - NewGlobalMap::OFFSET; }

float DistanceTo(const ShipPlace& where) {
  Vec3 way = AtSea(where) - B_Core::MyShip->Owner().Position();
  return std::hypot(way.x, way.z);
}

// Whether the two games can see the same water.
bool IsOnMySea(const ShipPlace& where) {
  return !where.isOnChart && where.sea == PresentSea() && !Now::Map() && !Whereabouts::InLesson();
}

// ---- the player's own ship

ShipDescription DescriptionOfMine() {
  const Ship& ship = *B_Core::MyShip;
  return {.UniqueID = ship.UniqueID,
          .hullIndex = FittedShip::__SHIP_FROM_LIST,
          .where = RoomShips::PlaceOfMine(),
          .FlagIndex = FittedShip::FlagIndex,
          .FracIndex = FittedShip::FracIndex,
          .isFriendly = AllAreFriends() || Now::Town(),
          .HerbIndex = ship.HerbIndex,
          .CaseColor = ship.CaseColor,
          .DecoInx_Nose = FittedShip::Decor_Index_Nose,
          .DecoInx_Bort = FittedShip::Decor_Index_Bort,
          .DecoInx_Aura = FittedShip::Decor_Index_Aura,
          .DecoInx_Watr = FittedShip::Decor_Index_Watr,
          .DecoInx_Path = FittedShip::Decor_Index_Patch,
          .Max_HP_case = ship.Max_HP_case,
          .Max_HP_parus = ship.Max_HP_parus,
          .Max_HP_team = ship.Max_HP_team,
          .DefenceCase = FittedShip::__Def_case,
          .DefenceParus = FittedShip::__Def_pars,
          .DefenceTeam = FittedShip::__Def_team,
          .PoisonTimer = ship.PoisonTimer,
          .BlindTimer = ship.BlindTimer,
          .FireOnShip = ship.FireOnShip,
          .ESC_SURREND = ship.ESC_SURREND};
}

ShipPose PoseOfMine() {
  const Ship& ship = *B_Core::MyShip;
  return {.UniqueID = ship.UniqueID,
          .where = RoomShips::PlaceOfMine(),
          .Ship_TargetSpeed = ship.Ship_TargetSpeed,
          .case_HP = ship.case_HP,
          .parus_HP = ship.parus_HP,
          .team_HP = ship.team_HP,
          .ArtefactOnBoard = ship.ArtefactOnBoard};
}

void Tell(const RoomMessage& message) {
  RoomService::Current().Send(RoomMessages::Write(message), RoomMessages::DeliveryOf(message));
}

// ---- theirs

// Whoever sails under the same flag is a friend; and whoever wants to be everybody's, or lies in a harbour.
int SideOf(const ShipDescription& ship) {
  constexpr int foe = 100;  // is added to the faction
  bool isFriend =
      ship.isFriendly || AllAreFriends() || Now::Town() || ship.FracIndex == FittedShip::FracIndex;
  int faction = std::max(ship.FracIndex, 0);
  return isFriend ? faction : faction + foe;
}

void Dress(Ship& ship, const ShipDescription& news) {
  ship.PoisonTimer = news.PoisonTimer;
  ship.BlindTimer = news.BlindTimer;
  ship.FireOnShip = news.FireOnShip;
  ship.ESC_SURREND = news.ESC_SURREND;
  ship.Max_HP_case = news.Max_HP_case;
  ship.Max_HP_parus = news.Max_HP_parus;
  ship.Max_HP_team = news.Max_HP_team;
  ship.DefenceCase = news.DefenceCase;
  ship.DefenceParus = news.DefenceParus;
  ship.DefenceTeam = news.DefenceTeam;
  ship.SetFlag(news.FlagIndex, false);
  if (int side = SideOf(news); side != ship.FracIndex) {
    ship.SetFlag(side, true);
    ship.SetAllayOrEnemyView();
  }
  ship.SetHerb(news.HerbIndex);
  ship.SetCaseColor(news.CaseColor);
  ship.SetAllDecor(news.DecoInx_Nose, news.DecoInx_Bort, news.DecoInx_Aura, news.DecoInx_Watr,
                   news.DecoInx_Path);
}

Ref<Ship> Launch(const ShipDescription& looks, const ShipPlace& where) {
  Vec3 place = AtSea(where);
  B_Core::MySelf->InitShipAsPlayer(looks.hullIndex, {.UniqueID = looks.UniqueID,
                                                     .Flag = looks.FlagIndex,
                                                     .Frac = SideOf(looks),
                                                     .SpounX = place.x,
                                                     .SpounY = place.z,
                                                     .Angle = where.heading,
                                                     .TargetSpped = 0.4f});
  return B_Core::LastSpounedShip;
}

template <class Part>
void Remove(Ref<Part>& part) {
  if (part) World::Destroy(Ref<Object>(part->Owner()));
  part = nullptr;
}

}  // namespace

// ---- what the player's game says

void RoomShips::OnJoined() {
  untilPose = 0;
  untilDescription = 0.1f;
}

// A lesson lends him another ship, in waters where nobody else is.
ShipPlace RoomShips::PlaceOfMine() {
  const NewGlobalMap& chart = *NewGlobalMap::singletone;
  const Ship& ship = *B_Core::MyShip;
  if (Now::Map())
    return {PresentSea(), true, chart.ShipPointVirtual * NewGlobalMap::SCALE_COORD,
            WrapDegrees(-90 - chart.ShipPoint->LocalEuler().z)};
  return {PresentSea(), Whereabouts::InLesson(), ship.Owner().Position() + NewGlobalMap::OFFSET,
          WrapDegrees(ship.Ship_RotationCurr360)};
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
  if (Now::Spectator()) return;
  if (untilDescription <= 0) {
    untilDescription = SendDataFrequency1;
    Tell(DescriptionOfMine());
  }
  if (untilPose <= 0) {
    untilPose = SendDataFrequency2;
    Tell(PoseOfMine());
  }
}

// New captains all begin at the same spot, and in a harbour all lie at the same quay. There whoever has come
// later drifts on, along the quay or abeam, and only then sees the others.
void RoomShips::MakeRoom() {
  Ship& mine = *B_Core::MyShip;
  if (Now::Map() || mine.Ship_CurrentSpeed != 0 || mine.DEFEATED || mine.UnderAbordage) return;
  constexpr float drift = 0.8f;
  Vec3 way = mine.Owner().Rotation() * (Whereabouts::InHarbour() ? Forward : Right);
  int number = RoomService::Current().MyNumber();
  for (const FarCaptain& captain : captains) {
    bool isInMyPlace = !captain.ship && IsOnMySea(captain.where) && DistanceTo(captain.where) <= Berth;
    if (captain.who.number > number || !isInMyPlace) continue;
    float gone = Dot(mine.Owner().Position() - AtSea(captain.where), way);
    bool isBeyond = std::abs(gone) > 0.1f ? gone > 0 : number % 2 == 0;
    Vec3 velocity = way * (isBeyond ? drift : -drift);
    mine.rigidBody->velocity = {velocity.x, mine.rigidBody->velocity.y, velocity.z};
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
  if (auto* ship = std::get_if<ShipDescription>(&message)) Take(captain, *ship);
  if (auto* pose = std::get_if<ShipPose>(&message)) Take(captain, *pose);
}

void RoomShips::Take(FarCaptain& captain, const ShipDescription& news) {
  captain.looks = news;
  ShowOnChart(captain);
  if (!captain.ship) return;
  // He may have another one from a shipyard.
  if (captain.ship->UniqueID != news.UniqueID || captain.ship->hullIndex() != news.hullIndex)
    return Remove(captain.ship);
  captain.ship->is_AI = false;
  Dress(*captain.ship, news);
}

void RoomShips::Take(FarCaptain& captain, const ShipPose& news) {
  captain.where = news.where;
  captain.untilLost = Patience;
  if (captain.marker && news.where.sea == PresentSea())
    captain.marker->Report(OnMap(news.where), news.where.heading, news.where.isOnChart);
  if (!captain.ship || captain.ship->UniqueID != news.UniqueID) return;
  if (!IsOnMySea(news.where) || DistanceTo(news.where) > OutOfSight) return Remove(captain.ship);

  Ship& ship = *captain.ship;
  ship.ReceivePose(AtSea(news.where), news.where.heading);
  ship.Ship_TargetSpeed = news.Ship_TargetSpeed;
  ship.case_HP = news.case_HP;
  ship.parus_HP = news.parus_HP;
  ship.team_HP = news.team_HP;
  if (news.ArtefactOnBoard != ship.ArtefactOnBoard) {
    ship.ArtefactOnBoard = news.ArtefactOnBoard;
    ship.ResetMyArtefacts();
  }
  // Shows what has become of her.
  ship.DamageShip(0, 0, 0, ShipDamageType::Plain, true, false);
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
  captain.ship = Claim(captain.looks.UniqueID);
  if (!captain.ship) captain.ship = Launch(captain.looks, captain.where);
  if (!captain.ship) {
    captain.looks.UniqueID = 0;  // there is no such hull, as the log tells
    return;
  }
  // Whoever comes to sea beside a friend sees him at once, and so does who has lain still until he came.
  constexpr float justNow = 0.5f;
  bool isAtLeisure = B_Core::MyShip->Ship_CurrentSpeed == 0 && !Now::Combat() && !Now::Zoom() &&
                     !Whereabouts::InHarbour() && !Whereabouts::OnFoot();
  if (atSea < justNow || isAtLeisure) V_camera::LookAtTarget(AtSea(captain.where));
  captain.ship->Owner().SetName("Captain " + captain.who.name);
  captain.ship->MultiplayerName = captain.who.name;
  captain.ship->is_AI = false;
  captain.ship->ReceivePose(AtSea(captain.where), captain.where.heading);
  Dress(*captain.ship, captain.looks);
}

// ---- who has gone

// The computer will take his ship. Should he come back, she is his again.
void RoomShips::Forget(FarCaptain& captain) {
  Remove(captain.marker);
  std::erase_if(leftBehind, [](const Ref<Ship>& ship) { return !ship; });
  if (captain.ship) leftBehind.push_back(captain.ship);
}

Ref<Ship> RoomShips::Claim(int UniqueID) {
  for (Ref<Ship>& ship : leftBehind)
    if (ship && ship->UniqueID == UniqueID) return std::exchange(ship, nullptr);
  return {};
}

void RoomShips::OnPlayerLeft(const RoomService::Player& who) {
  Forget(Know(who));
  std::erase_if(captains, [&who](const FarCaptain& one) { return one.who.number == who.number; });
}

void RoomShips::OnLeft() {
  for (FarCaptain& captain : captains) Forget(captain);
  captains.clear();
}
