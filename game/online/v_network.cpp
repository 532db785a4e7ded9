#include "game/online/v_network.h"

#include "engine/scene/fields.h"

static const ComponentClass<V_Network> registered("V_Network");

void V_Network::Fields(FieldList& f) {
  f.Shared("InRoom", &InRoom);
  f.Shared("TournamentMode", &TournamentMode);
  f.Shared("TournamentSpectator", &TournamentSpectator);
  f.Content("MAIN_List", &V_Network::MAIN_List);
  f.Content("NewChatInput", &V_Network::NewChatInput);
}
