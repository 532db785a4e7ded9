/*
 * Brings the player into a room, keeps him there and leads him back when the connection is lost.
 * Want notes his wish in userCommand; from then on OnFrame polls the service and either connects,
 * lets ships and deeds take their step, or closes an idle connection. The answers of the service
 * arrive as listener calls during Poll: a connection leads to Ask, and a refusal to a new room or
 * to the end of the wish. The wish outlasts the joining, and this is what makes a return possible.
 */
#include "game/online/v_network.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/by_press.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/online/room_chat.h"
#include "game/online/room_deeds.h"
#include "game/online/room_messages.h"
#include "game/online/room_ships.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_list_loader.h"
#include "game/ui/v_profile.h"

static const ComponentClass<V_Network> registered("V_Network");

namespace {

constexpr int AttemptsForNewcomer = 3;
constexpr float PlaceIsKept = 60;  // seconds, for whoever has lost the connection
constexpr float IdleTime = 30;     // then a connection without a room is closed

RoomService& Rooms() { return RoomService::Current(); }
RoomShips& Ships() { return *V_Network::singletone->Owner().Get<RoomShips>(); }
RoomDeeds& Deeds() { return *V_Network::singletone->Owner().Get<RoomDeeds>(); }

bool IsNameless() { return SavesManager::Profile()->playerName == SaveDataProfile::Nameless; }

// Captains tell each other of hulls, classes and goods by their places in these tables.
uint32_t MarkOfTables() {
  // A 32-bit FNV-1a hash over all IDs in their order, where overflow simply wraps around. Two
  // goods that change places give another mark, as they must: their indexes would mean different
  // things in the two games.
  uint32_t mark = 2166136261;
  auto add = [&mark](const std::string& id) {
    // The line break keeps neighbours apart: "ab", "c" and "a", "bc" would otherwise give the same
    // mark. As unsigned char, letters beyond ASCII do not become negative and fill the upper bits.
    for (unsigned char letter : id + '\n') mark = (mark ^ letter) * 16777619;
  };
  for (const Tovar& goods : TowarListLoad::singletone->Tovars) add(goods._ID);
  for (const ShipParams& ship : ShipListLoader::SingletoneEnemy->ShipParams) add(ship.ID);
  return mark;
}

}  // namespace

void V_Network::Fields(FieldList& f) {
  f.Shared("InRoom", &InRoom);
  f.Shared("TournamentMode", &TournamentMode);
  f.Shared("TournamentSpectator", &TournamentSpectator);
  f.Shared("reciverNames", &reciverNames);
  f.Content("GameVersion", &V_Network::GameVersion);
  f.Content("Room_Players_MaxTournament", &V_Network::Room_Players_MaxTournament);
  f.Content("ReconectrFrequencySec", &V_Network::ReconectrFrequencySec);
  f.Operation("BTN_JoinRandomGme", &V_Network::BTN_JoinRandomGme);
  f.Operation("JoinOrCreate", &V_Network::JoinOrCreate);
  f.Operation("LeaveRoom", &V_Network::LeaveRoom);
}

// The lowest number in the room decides. With number 2 among 3 and 5 it is this game, until number
// 1 comes back. Whoever is alone decides too, since all_of is true for an empty list.
bool RoomCalls::IsMasterClient() {
  return V_Network::InRoom && std::ranges::all_of(Rooms().Others(), [](const RoomService::Player& other) {
           return other.number > Rooms().MyNumber();
         });
}

// ---- what the captain wants

void V_Network::BTN_JoinRandomGme() {
  // An empty name also tells OnJoinedRoom which of its two lines to say.
  room.clear();
  Want(UserCommands::JoinRandomGame, "random");
}

// Counted after trimming: " abc " has three and is refused, "abcd" is enough.
bool V_Network::IsRoomName(std::string_view name) { return TextLength(Trim(name)) > 3; }

void V_Network::JoinOrCreate(const std::string& name) {
  if (!IsRoomName(name)) return;
  room = Trim(name);
  Want(UserCommands::CreateGame, "create");
}

// Each wish starts afresh, with all attempts and no old trouble. Without a connection nothing is
// asked here: ConnectPhoton makes one in a later frame, and OnConnected then asks.
void V_Network::Want(UserCommands command, const char* mode) {
  userCommand = command;
  onlineJoinMode = mode;
  trouble.clear();
  isAskedForName = isUnanswered = false;
  Reconnect_Probes = AttemptsForNewcomer;
  untilAttempt = 0;
  if (Rooms().IsConnected()) Ask();
}

void V_Network::LeaveRoom() {
  // Must go first: with the wish still set, the game would seek a room again. Out of a room the
  // connection stays open until RestWhenIdle closes it; without a room it ends at once.
  userCommand = UserCommands::None;
  isUnanswered = false;
  if (InRoom) return Rooms().LeaveRoom();
  Rooms().Disconnect();
}

void V_Network::CheckConnection() {
  // Grants one more attempt to whoever has used up all of them: 0 becomes 1, while 3 stays 3.
  if (IsSeeking()) Reconnect_Probes = std::max(Reconnect_Probes, 1);
}

// The wish is kept, so the next frames connect again, with the version as it is by then. ComeOut
// goes before Disconnect: with InRoom already false, OnLeftRoom returns early and does not report
// a lost connection.
void V_Network::EnterAnew() {
  Reconnect_Probes = AttemptsForNewcomer;
  untilAttempt = 0;
  isUnanswered = false;
  ComeOut();
  Rooms().Disconnect();
}

// ---- the way there

std::string V_Network::Version() const {
  // The "t" goes at the very end, so that the usual version is the beginning of the tournament's.
  // By this the service knows the same game played in another way and keeps the rooms apart.
  return GameVersion + "-" + ToText(static_cast<long long>(MarkOfTables())) + "_mob" +
         (TournamentMode ? "t" : "");
}

int V_Network::RoomSize() const {
  return TournamentMode ? Room_Players_MaxTournament : NimbusRemoteSettings::maxNetworkPlayers;
}

void V_Network::OnFrame() {
  // Goes first, as InRoom and the wish may change in it, and the choice below has to follow the
  // new state.
  Rooms().Poll(*this);
  float seconds = Time::RealFrame();
  // True only in the one frame in which the chart opens: exchange returns the old value, and
  // isAtChart then already holds the new one.
  if (!std::exchange(isAtChart, Now::Map()) && isAtChart) CheckConnection();
  JoinAtStart(seconds);
  if (InRoom)
    TakePart(seconds);
  else if (IsSeeking())
    ConnectPhoton(seconds);
  else
    RestWhenIdle(seconds);
}

void V_Network::TakePart(float seconds) {
  Ships().Step(seconds);
  Deeds().Step(seconds);
}

void V_Network::Meet(const std::string& captain) {
  // Each name counts once. Whoever is met while nothing is saved is not noted either, so he can
  // still count later.
  if (Now::Unsaved() || reciverNames.Contains(captain)) return;
  reciverNames.push_back(captain);
  SavesManager::Profile()->achievements.UpdateAchievement(static_cast<int>(Achievement::MeetDev), 1);
}

// A new captain is alone in his first battle.
void V_Network::JoinAtStart(float seconds) {
  // The time runs only during play outside of lessons. It passes zero once, and after that this
  // line ends the matter: there is one search at the start, or none.
  if (TimeToConnect <= 0 || !V_Core::Main_Gameplay || Whereabouts::InLesson()) return;
  TimeToConnect -= seconds;
  bool isWished = SavesManager::Instance->Settings().networkAutofind && !IsNameless();
  if (TimeToConnect <= 0 && isWished && !InRoom && !IsSeeking())
    Want(UserCommands::JoinRandomGame, "startup");
}

// Others have to call him something. Whoever closes that window without a name stays alone.
bool V_Network::HasName() {
  if (!IsNameless()) return true;
  if (V_profile::singletone->IsOpened()) return false;
  // The second time round the window has been closed and he is still nameless, so the wish is
  // dropped. The first time it is opened, and the flag turned below remembers that.
  if (isAskedForName) {
    userCommand = UserCommands::None;
  } else {
    ByPress byPress;  // for friends, a moment ago
    V_profile::singletone->ComeUp();
  }
  isAskedForName = !isAskedForName;
  return false;
}

void V_Network::ConnectPhoton(float seconds) {
  if (Rooms().IsConnected() || !HasName()) return;
  untilAttempt -= seconds;
  // The wait runs on while an attempt is under way, so after a slow failure the next one follows
  // at once. With no attempts left it rests until CheckConnection or a new wish grants some.
  if (Rooms().IsConnecting() || untilAttempt > 0 || Reconnect_Probes == 0) return;
  --Reconnect_Probes;
  untilAttempt = ReconectrFrequencySec;
  // Lets OnDisconnected tell a failed attempt from the end of a connection that had been made.
  isTrying = true;
  Rooms().Connect(SavesManager::Instance->Settings().networkRegion, Version(), V_profile::SENDPlayerName);
}

// Only outside of rooms: there nothing is idle.
void V_Network::RestWhenIdle(float seconds) {
  idleDisconnectTimer = Rooms().IsConnected() ? idleDisconnectTimer + seconds : 0;
  if (idleDisconnectTimer > IdleTime) Rooms().Disconnect();
}

void V_Network::Ask() {
  if (userCommand == UserCommands::JoinRandomGame) Rooms().JoinAnyRoom(RoomSize());
  // Also a room that he wants to create is first looked for; only when there is none does
  // OnJoinRefused make it.
  if (userCommand == UserCommands::CreateGame) Rooms().JoinRoom(room);
}

// ---- what the service tells

void V_Network::OnConnected() {
  isTrying = isUnanswered = false;
  Ask();
}

void V_Network::OnDisconnected() {
  // The mark is cleared in any case, but only a failed attempt during a search counts as
  // unanswered. The chat hears of it once the last attempt is used up.
  if (!std::exchange(isTrying, false) || !IsSeeking()) return;
  isUnanswered = true;
  if (Reconnect_Probes == 0) RoomChat::singletone->Tell("network_given_up");
}

void V_Network::OnJoinedRoom() {
  InRoom = true;
  isUnanswered = false;
  idleDisconnectTimer = 0;
  onlineSessionMode = TournamentMode ? "tournament" : onlineJoinMode;
  onlineSessionStart = Time::Real();
  if (Whereabouts::InCompany()) V_Core::DisableTimeScale();
  Ships().OnJoined();
  RoomChat::singletone->Tell(room.empty() ? "network_player_join_any" : "network_player_join_game", room);
}

void V_Network::OnLeftRoom() {
  // Already false when ComeOut ran before, as in EnterAnew.
  if (!InRoom) return;
  ComeOut();
  if (Rooms().IsConnected()) return;
  // The connection is lost. The others keep his place for a while.
  Reconnect_Probes = static_cast<int>(PlaceIsKept / ReconectrFrequencySec) + 1;
  // The first attempt comes at once. With ReconectrFrequencySec at 10 there are 60 / 10 + 1 = 7 of
  // them, due at 0, 10 and so on up to 60 seconds, which covers the whole time his place is kept.
  untilAttempt = 0;
  RoomChat::singletone->Tell("network_cut_off");
}

void V_Network::ComeOut() {
  // Whichever way leads out, ships are cleared and the session reported once for each stay.
  if (!std::exchange(InRoom, false)) return;
  Ships().OnLeft();
  ReportSession();
}

void V_Network::ReportSession() {
  double length = Time::Real() - onlineSessionStart;
  Analytics::EventOnlineMode(RoundEven(static_cast<float>(length)), onlineSessionMode);
}

void V_Network::OnJoinRefused(RoomService::Refusal why) {
  bool isNamed = userCommand == UserCommands::CreateGame;
  if (why != RoomService::Refusal::NoSuchRoom) return Refuse(why);
  // Reached only when no room was found. A search for any room ends in a nameless, visible one,
  // which others can find; a named one is visible only if the settings say so.
  Rooms().CreateRoom(isNamed ? room : "", !isNamed || SavesManager::Instance->Settings().networkOpenGame,
                     RoomSize());
}

void V_Network::OnCreateRefused(RoomService::Refusal why) { Refuse(why); }

void V_Network::Refuse(RoomService::Refusal why) {
  // Ends the search, or the same refusal would come again. The connection itself remains, until it
  // has been idle for too long.
  userCommand = UserCommands::None;
  trouble = why == RoomService::Refusal::Full           ? "network_fail_join_game_full"
            : why == RoomService::Refusal::OtherVersion ? "network_other_version"
                                                        : "network_fail_create_game";
  RoomChat::singletone->Tell(trouble, room);
}

void V_Network::OnPlayerCame(const RoomService::Player& player) {
  RoomChat::singletone->Tell("network_player_came", player.name);
}

void V_Network::OnPlayerLeft(const RoomService::Player& player) {
  Ships().OnPlayerLeft(player);
  RoomChat::singletone->Tell("network_player_left_game", player.name);
}

void V_Network::OnMessage(const RoomService::Player& from, std::string_view message) {
  std::optional<RoomMessage> read = RoomMessages::Read(message);
  // What cannot be read is dropped without a word.
  if (!read) return;
  if (const auto* line = std::get_if<ChatLine>(&*read))
    return RoomChat::singletone->NewChat(from.name, *line);
  // Everything but chat goes to both; RoomShips passes over the kinds that it does not know.
  Ships().OnMessage(from, *read);
  Deeds().OnMessage(from, *read);
}
