#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class ColossusAttack;

// Play with other captains. Rooms, tournaments and the calls between their players will live here. Outside a
// room, nothing is sent.
class V_Network : public Component {
 public:
  static inline Ref<V_Network> singletone;
  static inline bool InRoom = false;
  static inline bool TournamentMode = false;       // nothing is saved, and no event sends ships
  static inline bool TournamentSpectator = false;  // watches without a ship
  static inline Ref<ColossusAttack> SynchromizeIT_collosus;

  Ref<Object> MAIN_List, NewChatInput;  // the list of rooms and players, and the line to write in
  Ref<Object> RegionList;

  void Toggle_LIST_ref() {}

  // While one of these is open, the keys are theirs.
  static bool IsListOrChatOpen();
  static bool IsMasterClient() { return false; }

  // Ships are named by their UniqueID.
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

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
