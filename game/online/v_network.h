#pragma once

#include "engine/scene/component.h"
#include "game/ships/room_calls.h"

// Play with other captains. Rooms, tournaments and the calls between their players will live here.
class V_Network : public Component, public RoomCalls {
 public:
  static inline Ref<V_Network> singletone;
  static inline bool InRoom = false;
  static inline bool TournamentMode = false;       // nothing is saved, and no event sends ships
  static inline bool TournamentSpectator = false;  // watches without a ship

  Ref<Object> MAIN_List, NewChatInput;  // the list of rooms and players, and the line to write in
  Ref<Object> RegionList;

  void Toggle_LIST_ref() {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
