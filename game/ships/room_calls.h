#pragma once

#include "engine/base/math.h"

// What the ships of this game tell the other players of a room. Ships are named by their UniqueID. Outside a
// room, nothing is sent. `V_Network` inherits it.
struct RoomCalls {
  // This game decides what happens to those that belong to nobody.
  static bool IsMasterClient();

  // `Precission` is the percentage of the balls that hit: all shall see the same volley.
  static void ShootRPC_call_Left(int from, int to, int CanonTovarIndx, int ZoneTeleg, float Precission,
                                 int countZalp);
  static void ShootRPC_call_Right(int from, int to, int CanonTovarIndx, int ZoneTeleg, float Precission,
                                  int countZalp);
  static void ArtefCaller(int WhoUseID, int slotUse, float power, int OctTargID, int LotTargID,
                          int flameTargID);
  // The player has beaten a ship that is worth so much. Those who fight beside him have a part of that.
  static void GainXP_call(int cnt);

  // ---- what is seen around them. Places are on the map, in the world's units.

  // The weather has been set: each hour, whether or not it has changed.
  static void SendRain();
  static void SetOpenDoor(const Vec3& place);
  static void CallCollosus(const Vec3& coord, int cntAttak);
};
