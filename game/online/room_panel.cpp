/*
 * Leads the player into a room: by name, through a region, over a relay of his own or one whose
 * address he types, and on to a tournament. Of its four pages OnLate shows the one that fits the
 * network's state, which PageNow reads afresh, so the operations need only change settings or call
 * the network and never switch pages themselves. What goes wrong appears in two places: Trouble
 * repeats what the network reports, while Hindrance holds what the panel itself has refused.
 */
#include "game/online/room_panel.h"

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/dropdown.h"
#include "engine/interface/graphic.h"
#include "engine/interface/input_field.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"
#include "game/core/save_game.h"
#include "game/loc/v_localization.h"
#include "game/online/own_relay.h"
#include "game/online/tournament.h"
#include "game/online/v_network.h"
#include "game/save/saves_manager.h"
#include "game/ui/v_message.h"

static const ComponentClass<RoomPanel> registered("RoomPanel");

namespace {

V_Network& Network() { return *V_Network::singletone; }
SaveDataSettings& Settings() { return SavesManager::Instance->Settings(); }

// Puts the value in place of placeholder 0 of the localized text.
std::string Told(std::string_view key, std::string_view value) {
  return FillPlaceholder(V_Localization::GetTextLang(key), 0, value);
}

}  // namespace

void RoomPanel::Fields(FieldList& f) {
  f.Content("FIRST_PANEL", &RoomPanel::FIRST_PANEL);
  f.Content("LOADING", &RoomPanel::LOADING);
  f.Content("NOBODY", &RoomPanel::NOBODY);
  f.Content("ANYGAME", &RoomPanel::ANYGAME);
  f.Content("RoomName", &RoomPanel::RoomName);
  f.Content("joinOrCreate", &RoomPanel::joinOrCreate);
  f.Content("Trouble", &RoomPanel::Trouble);
  f.Content("AutoFindON", &RoomPanel::AutoFindON);
  f.Content("RegionList", &RoomPanel::RegionList);
  f.Content("TournamentText", &RoomPanel::TournamentText);
  f.Content("Wheel", &RoomPanel::Wheel);
  f.Content("Sought", &RoomPanel::Sought);
  f.Content("Hindrance", &RoomPanel::Hindrance);
  f.Content("Address", &RoomPanel::Address);
  f.Operation("Toggle_LIST_ref", &RoomPanel::Toggle_LIST_ref);
  f.Operation("OnChangeRoomName", &RoomPanel::OnChangeRoomName);
  f.Operation("JoinOrCreate", &RoomPanel::JoinOrCreate);
  f.Operation("Toggle_AutoFind", &RoomPanel::Toggle_AutoFind);
  f.Operation("ChangeRegion", &RoomPanel::ChangeRegion);
  f.Operation("AskForTournament", &RoomPanel::AskForTournament);
  f.Operation("OpenRelay", &RoomPanel::OpenRelay);
  f.Operation("UseAddress", &RoomPanel::UseAddress);
}

// Hindrance is emptied only here, or a complaint from the last visit would still stand.
// OnChangeRoomName is called by hand, so that the button fits the name that is already in the
// field.
void RoomPanel::OnEnabled() {
  AutoFindON->SetOnSilently(Settings().networkAutofind);
  Address->SetTextSilently(Relays::TypedAddress());
  Hindrance->SetText("");
  TournamentText->SetText(
      V_Localization::GetTextLang(V_Network::TournamentMode ? "tournament_end" : "tournament"));
  ShowRegions();
  OnChangeRoomName();
  OnLate();
}

// ---- what is seen

Ref<Object> RoomPanel::PageNow() const {
  // The first match wins: being in a room outweighs an unanswered search, and that outweighs one
  // still going on.
  if (V_Network::InRoom) return ANYGAME;
  if (Network().IsUnanswered()) return NOBODY;
  return Network().IsSeeking() ? LOADING : FIRST_PANEL;
}

void RoomPanel::OnLate() {
  Ref<Object> now = PageNow();
  for (const Ref<Object>& page : {FIRST_PANEL, LOADING, NOBODY, ANYGAME}) page->SetActive(page == now);
  ShowTrouble();
  // The wheel and the name of what is sought belong to the loading page, so the other pages are
  // done here.
  if (now != LOADING) return;
  constexpr float turn = -90;  // degrees a second
  // The angle comes from the clock and not from the last frame, so it needs no field. After 5
  // seconds -450 degrees become -90; the remainder stays small however long the game runs.
  Wheel->SetLocalEuler({0, 0, static_cast<float>(std::fmod(Time::Real() * turn, 360))});
  const std::string& room = Network().WantedRoom();
  Sought->SetText(room.empty() ? V_Localization::GetTextLang("rooms_sought_any")
                               : Told("rooms_sought", room));
}

void RoomPanel::ShowTrouble() const {
  const std::string& trouble = Network().Trouble();
  // The network's trouble is itself the key of a text, into which the name of the wanted room is
  // filled.
  Trouble->SetText(trouble.empty() ? "" : Told(trouble, Network().WantedRoom()));
}

void RoomPanel::ShowRegions() const {
  // The automatic choice takes place 0, so the first region is 1. The setting keeps such a place
  // and not a name, and hangs on the order of Relays::Regions. With no regions only one entry is
  // left, and the list is hidden.
  List<std::string> names{V_Localization::GetTextLang("network_auto")};
  for (const Relays::Region& region : Relays::Regions()) names.push_back(region.name);
  RegionList->Owner().SetActive(names.Count() > 1);
  RegionList->SetOptions(names);
  RegionList->SetValueSilently(Settings().networkRegion);
}

// ---- what he does

void RoomPanel::Toggle_LIST_ref() { Owner().SetActive(!Owner().IsActive()); }

// The name is tested here, and JoinOrCreate passes the text on as it stands.
void RoomPanel::OnChangeRoomName() { joinOrCreate->interactable = V_Network::IsRoomName(RoomName->Text()); }

void RoomPanel::JoinOrCreate() { Network().JoinOrCreate(RoomName->Text()); }

void RoomPanel::Toggle_AutoFind(bool on) {
  Settings().networkAutofind = on;
  SaveGame();
}

void RoomPanel::ChangeRegion(int region) {
  // Set before the room is left, so that whatever the leaving sets going finds the new region.
  Settings().networkRegion = region;
  SaveGame();
  Network().LeaveRoom();
}

// Begin and End are only handed to the question here, not called. Which one it is depends on
// whether a tournament is on at this moment.
void RoomPanel::AskForTournament() {
  V_Message& question =
      V_Network::TournamentMode
          ? V_Message::ShowMessage("tournament_end_ask", "tournament_end", "close", Tournament::End)
          : V_Message::ShowMessage("Tournament_Info", "tournament_begin", "close", Tournament::Begin);
  question.Entitle("tournament");
}

// A relay that stands in no list is only found by whoever looks everywhere.
static void LookEverywhere() {
  // Place 0 is the automatic entry of ShowRegions. It must be set before EnterAnew, which would
  // otherwise start with the old region still chosen.
  Settings().networkRegion = 0;
  Network().EnterAnew();
}

void RoomPanel::OpenRelay() {
  if (OwnRelay::Current().Open()) return LookEverywhere();
  Hindrance->SetText(V_Localization::GetTextLang("rooms_cannot_open"));
}

void RoomPanel::UseAddress() {
  std::string_view address = Trim(Address->Text());
  // Tested after trimming, so blanks around a pasted address do no harm, and before TypeAddress,
  // so that only what passes as an address is handed on. OnEnabled shows the typed address again.
  if (!Relays::IsAddress(address)) return Hindrance->SetText(V_Localization::GetTextLang("rooms_no_address"));
  Relays::TypeAddress(address);
  LookEverywhere();
}
