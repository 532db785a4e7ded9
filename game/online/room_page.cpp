/*
 * Shows the room's name, its captains and the way by which friends can get in, and lets the player
 * change whom he admits and who is his ally. OnEnabled sets the switches from the settings and the
 * tournament's state; OnLate then renews all that can change while the page is open. The page
 * keeps no state of its own: names, addresses and the router's answer are asked anew from the
 * network, the room service and the player's relay each time.
 */
#include "game/online/room_page.h"

#include "engine/app/application.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "game/core/save_game.h"
#include "game/loc/v_localization.h"
#include "game/online/own_relay.h"
#include "game/online/room_chat.h"
#include "game/online/room_service.h"
#include "game/online/tournament.h"
#include "game/online/v_network.h"
#include "game/save/saves_manager.h"

static const ComponentClass<RoomPage> registered("RoomPage");

namespace {

SaveDataSettings& SettingsOfRoom() { return SavesManager::Instance->Settings(); }

// What friends need besides the room's name.
struct Way {
  // The key of a localized sentence, not the sentence itself.
  const char* words;
  std::string address;
  bool mayAskRouter = false;
};

// The order of the tests matters: without a wanted room the relay is not even asked, and the
// router counts only while the relay is open. Only the last return, for a router not asked yet,
// offers to ask it.
Way WayToRoom() {
  using enum OwnRelay::Router;
  const OwnRelay& relay = OwnRelay::Current();
  if (V_Network::singletone->WantedRoom().empty()) return {"rooms_way_any", ""};
  if (!relay.IsOpen()) return {"rooms_way_elsewhere", RoomService::Current().RegionName()};
  switch (relay.WhatRouterSays()) {
    case Asked:
      return {"rooms_way_asked", relay.AddressAtHome()};
    case LetsFriendsIn:
      return {"rooms_way_open", relay.AddressOutside()};
    case Refuses:
      // The router may refuse and the outside address still be known; then it is shown, with other
      // words.
      return {relay.AddressOutside().empty() ? "rooms_way_refused_unknown" : "rooms_way_refused",
              relay.AddressOutside()};
    case IsNoHelp:
      return {"rooms_way_no_help", relay.AddressAtHome()};
    case NotAsked:
      break;
  }
  return {"rooms_way_home", relay.AddressAtHome(), true};
}

}  // namespace

void RoomPage::Fields(FieldList& f) {
  f.Content("JoinedTo", &RoomPage::JoinedTo);
  f.Content("players_name", &RoomPage::players_name);
  f.Content("ON_openpublic", &RoomPage::ON_openpublic);
  f.Content("ON_allies", &RoomPage::ON_allies);
  f.Content("ON_Spactator", &RoomPage::ON_Spactator);
  f.Content("WayWords", &RoomPage::WayWords);
  f.Content("RelayAddress", &RoomPage::RelayAddress);
  f.Content("AddressPlate", &RoomPage::AddressPlate);
  f.Content("CopyButton", &RoomPage::CopyButton);
  f.Content("RouterButton", &RoomPage::RouterButton);
  f.Operation("Toggle_openToPublic", &RoomPage::Toggle_openToPublic);
  f.Operation("Toggle_allay", &RoomPage::Toggle_allay);
  // Goes straight to the tournament, so this class has no handler for it.
  f.Operation("Toggle_Spectat", Tournament::Watch);
  f.Operation("CopyAddress", &RoomPage::CopyAddress);
  f.Operation("AskRouter", &RoomPage::AskRouter);
}

void RoomPage::OnEnabled() {
  // Set silently, because the handlers of the first two save the game, and the second may also
  // speak in the chat. That is meant for the player's own clicks.
  ON_openpublic->SetOnSilently(SettingsOfRoom().networkOpenGame);
  ON_allies->SetOnSilently(SettingsOfRoom().networkAllAlly);
  ON_Spactator->SetOnSilently(V_Network::TournamentSpectator);
  // In a tournament the flags say who is whose friend.
  ON_allies->Owner().SetActive(!V_Network::TournamentMode);
  ON_Spactator->Owner().SetActive(V_Network::TournamentMode);
  OnLate();
}

void RoomPage::OnLate() {
  const RoomService& rooms = RoomService::Current();
  const std::string& room = V_Network::singletone->WantedRoom();
  JoinedTo->SetText(room.empty() ? V_Localization::GetTextLang("rooms_any") : room);
  // The player comes first, and each other name brings its line break along: with two others there
  // are three lines and no empty one at the end.
  std::string names = rooms.MyName();
  for (const RoomService::Player& other : rooms.Others()) names += "\n" + other.name;
  players_name->SetText(names);
  ON_openpublic->Owner().SetActive(V_Network::singletone->HasMadeRoom());
  ShowWay();
}

void RoomPage::ShowWay() const {
  Way way = WayToRoom();
  WayWords->SetText(
      FillPlaceholder(V_Localization::GetTextLang(way.words), 0, ToText(OwnRelay::Current().Port())));
  RelayAddress->SetText(way.address);
  AddressPlate->SetActive(!way.address.empty());
  // For a room elsewhere the address holds the name of a region. The plate shows it, but there is
  // nothing to copy, hence the test for an open relay.
  CopyButton->SetActive(OwnRelay::Current().IsOpen() && !way.address.empty());
  RouterButton->SetActive(way.mayAskRouter);
}

void RoomPage::Toggle_openToPublic(bool on) {
  SettingsOfRoom().networkOpenGame = on;
  SaveGame();
  RoomService::Current().SetVisible(on);
}

void RoomPage::Toggle_allay(bool on) {
  SettingsOfRoom().networkAllAlly = on;
  SaveGame();
  // Told only when it is switched off. The text is a key, so each captain reads it in his own
  // language.
  if (!on) RoomChat::singletone->NewSay({.text = "allay_info", .isKey = true});
}

void RoomPage::CopyAddress() { Application::SetClipboard(RelayAddress->Text()); }
// Nothing is shown here: ShowWay picks up what the router says when OnLate next runs.
void RoomPage::AskRouter() { OwnRelay::Current().AskRouter(); }
