#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/online/room_service.h"

// What the captains of a room tell each other. Nobody says who he is: the room service writes that on all
// that it brings.
//
// A new kind of message is a struct, a place in RoomMessage, and a list of its values with their limits in
// room_messages.cpp. Both writing and reading go by that list.

// Where a ship is, for captains who all have another origin of their world.
struct ShipPlace {
  int sea = 0;
  bool isOnChart = false;  // her captain looks at his chart, and she is nowhere at sea
  Vec3 place;              // on the map, times SCALE_COORD
  float heading = 0;       // degrees
};

// How a ship looks that the sender drives, and what she can bear: each second.
struct ShipDescription {
  int UniqueID = 0;         // of a captain's own ship it is below 0
  int handovers = 0;        // see ShipState
  bool isCaptains = false;  // the sender's own, and nobody else's
  int classIndex = -1;      // her place in the catalogue; none for what has been fitted out by a captain
  int hullIndex = 0;        // the model of such a ship, from 0
  std::string name;         // of the captain after whose ship the computer has made her
  bool isLeft = false;      // her driver lies in a harbour: whoever is at sea may take the helm
  ShipPlace where;

  int FlagIndex = 0, FracIndex = 0;
  int opponent = 0;         // the ship with which the captain fights; 0: none
  bool isFriendly = false;  // to all: he says so, or lies in a harbour
  int HerbIndex = 0, CaseColor = 0;
  int DecoInx_Nose = -1, DecoInx_Bort = -1, DecoInx_Aura = -1, DecoInx_Watr = -1, DecoInx_Path = -1;

  int Max_HP_case = 1, Max_HP_parus = 1, Max_HP_team = 1;
  int DefenceCase = 0, DefenceParus = 0, DefenceTeam = 0;
  float PoisonTimer = 0, BlindTimer = 0;  // seconds
  bool FireOnShip = false, ESC_SURREND = false;
};

// How she sails and fares: five times a second.
struct ShipPose {
  int UniqueID = 0;
  ShipPlace where;
  float Ship_TargetSpeed = 0;
  int case_HP = 0, parus_HP = 0, team_HP = 0;
  Array<int, 4> artefacts{{-1, -1, -1, -1}};  // by slot, by their place among all goods
  bool isBoarded = false;
};

// A ship has been beaten, or has given up for good.
struct ShipFate {
  // Stands for the handovers of one that has been boarded: no other game knows better.
  static constexpr int Boarded = 1000;

  int UniqueID = 0;
  int handovers = 0;
  int victor = 0;  // the ship that has hit her last; 0: none
  int case_HP = 0, parus_HP = 0, team_HP = 0;
};

// A tower or a beast that has been harmed: each second.
struct TowerState {
  int UniqueID = 0;
  ShipPlace where;
  int case_HP = 0;
};

struct ChatLine {
  static constexpr int Longest = 200;  // characters

  std::string text;
  bool isKey = false;  // of a text, which each reads in his own language
};

// ---- what captains do

// A ship fires all guns of one side.
struct VolleyFired {
  bool isLeft = false;
  int UniqueID_from = 0, UniqueID_to = 0;
  int CanonTovarIndx = 0;  // the ammunition, by its place among all goods
  int TargZone = 0;        // 0 near, 1 middle, 2 far
  float Precission = 0;    // the percentage of the balls that hit
  int ZalpCount = 1;       // balls
};

struct ArtefactUsed {
  static constexpr int Nobody = 50777;

  int WhoUseID = 0, slotUse = 0;
  float power = 100;                                                 // percent
  int OctTargID = Nobody, LotTargID = Nobody, flameTargID = Nobody;  // as in Ship::ArtefactTargets
};

// The sender has beaten a ship of that worth.
struct ExperienceShared {
  int cnt = 1;
};

// ---- what is seen around them. Places are on the map, in the world's units.

struct WeatherSet {
  bool rains = false;
};

struct GateOpened {
  int sea = 0;
  Vec3 place;
};

struct ColossusCalled {
  int sea = 0;
  Vec3 place;
  int cntAttack = 0;  // strikes that are still to come, with this one
};

// Where the two are on their circles, in radians.
struct WaterspoutsMoved {
  Array<float, 2> rotations{};
};

using RoomMessage =
    std::variant<ShipDescription, ShipPose, ChatLine, VolleyFired, ArtefactUsed, ExperienceShared, WeatherSet,
                 GateOpened, ColossusCalled, WaterspoutsMoved, ShipFate, TowerState>;

namespace RoomMessages {

// A number beyond its limits becomes the nearest one within them.
std::string Write(const RoomMessage& message);
// Nothing when no game would say so; the log names the fault.
std::optional<RoomMessage> Read(std::string_view bytes);
// To all others of the room.
void Tell(const RoomMessage& message);

// A late pose is worth nothing.
RoomService::Delivery DeliveryOf(const RoomMessage& message);

}  // namespace RoomMessages
