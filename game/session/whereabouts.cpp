#include "game/core/whereabouts.h"

#include "engine/data/preferences.h"
#include "engine/scene/world.h"
#include "game/control/auto_camera.h"
#include "game/onfoot/explore.h"
#include "game/online/v_network.h"
#include "game/tutorial/abstract_quest.h"

static bool IsOpen(const Ref<Object>& window) { return window && window->IsActive(); }

bool Whereabouts::OnFoot() { return Explore::ExploreMode || OnDeck() || OnIsland(); }
bool Whereabouts::OnDeck() { return Explore::AbordageMode; }
bool Whereabouts::OnIsland() { return Explore::Singletone && Explore::Singletone->FREE_EXPLORE; }

bool Whereabouts::InRoom() { return V_Network::InRoom; }
bool Whereabouts::InChat() {
  Ref<V_Network> network = V_Network::singletone;
  return network && (IsOpen(network->MAIN_List) || IsOpen(network->NewChatInput));
}

bool Whereabouts::InLesson() {
  return !Preferences::GetText("_current_academy_quest").empty() || World::First<AbstractQuest>();
}

bool Whereabouts::DeckView() { return Auto_camera::FirstPerson; }
bool Whereabouts::Cinematic() { return Auto_camera::Rakurs; }
