#pragma once

#include "engine/base/math.h"

// What the ships of this game tell the other players of a room. Ships are named by their UniqueID. Outside a
// room, nothing is sent. `V_Network` inherits it.
struct RoomCalls {
  // This game decides what happens to those that belong to nobody.
  static bool IsMasterClient();

  static void ShootRPC_call_Left(int /*from*/, int /*to*/, int /*CanonTovarIndx*/, int /*ZoneTeleg*/,
                                 float /*Precission*/, int /*countZalp*/) {}
  static void ShootRPC_call_Right(int /*from*/, int /*to*/, int /*CanonTovarIndx*/, int /*ZoneTeleg*/,
                                  float /*Precission*/, int /*countZalp*/) {}
  static void ArtefCaller(int /*WhoUseID*/, int /*slotUse*/, float /*power*/, int /*OctTargID*/,
                          int /*LotTargID*/, int /*flameTargID*/) {}
  static void ShpFrmClnt(int /*ship*/, int /*hull*/, int /*sails*/, int /*crew*/) {}
  static void GainXP_call(int /*cnt*/) {}
  // A gate opens, by its rounded place.
  static void SetOpenDoor(int /*crdx*/, int /*crdz*/) {}
  static void CallCollosus(Vec3 /*coord*/, int /*cntAttak*/) {}
};
