/*
 * Answers where the player is from flags that other classes hold; nothing is stored here.
 */
#include "game/core/whereabouts.h"

#include "engine/scene/object.h"
#include "game/control/auto_camera.h"
#include "game/events/events.h"
#include "game/onfoot/explore.h"
#include "game/online/v_network.h"

bool Whereabouts::OnFoot() { return Explore::ExploreMode || OnDeck() || OnIsland(); }
bool Whereabouts::OnDeck() { return Explore::AbordageMode; }
bool Whereabouts::OnIsland() { return Explore::Singletone && Explore::Singletone->FREE_EXPLORE; }

bool Whereabouts::InHarbour() { return Events::InTown && !OnIsland(); }

bool Whereabouts::InRoom() { return V_Network::InRoom; }
// OnFoot() counts a boarding deck too, so OnDeck() lets it back in: walking elsewhere ends
// company, boarding does not.
bool Whereabouts::InCompany() { return InRoom() && !InLesson() && (!OnFoot() || OnDeck()); }

bool Whereabouts::DeckView() { return Auto_camera::FirstPerson; }
