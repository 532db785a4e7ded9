/*
 * Turns what the game asks for into messages to a relay, and the relay's news into calls on the
 * listener that polls. A request to enter is kept as `wish` until the answer with its number
 * arrives or something drops it. To join, the wire is first led to the right relay by Open, and
 * OnOpened then says the wish; a new room is asked for at once, unless such a search is still
 * going on. LeaveRoom and Disconnect only set flags, so that the listener hears of them in the
 * next Poll.
 */
#include "game/online/relayed_rooms.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/save/captain_name.h"
#include "relay/talk.h"

namespace {

// Open is no reason to refuse, so it ends as NotPossible, like any value that this game does not
// know.
RoomService::Refusal RefusalFor(Welcome welcome) {
  switch (welcome) {
    case Welcome::NoSuchRoom:
      return RoomService::Refusal::NoSuchRoom;
    case Welcome::Full:
      return RoomService::Refusal::Full;
    case Welcome::OtherVersion:
      return RoomService::Refusal::OtherVersion;
    case Welcome::Open:
      break;
  }
  return RoomService::Refusal::NotPossible;
}

// Others may call themselves what they like, but colour none of our texts.
RoomService::Player PlayerOf(const CaptainCame& captain) {
  return {captain.number, CaptainName::Clean(captain.name)};
}

}  // namespace

RelayedRooms::RelayedRooms(std::unique_ptr<RelayWire> wire) : wire(std::move(wire)) {}
RelayedRooms::~RelayedRooms() = default;

void RelayedRooms::Connect(int region, const std::string& version, const std::string& playerName) {
  // After a cut the state is Off already, so this returns at once and the key survives for the
  // Open below. From any other state it passes through LeaveRoom, which sets the key to 0, and the
  // wire gets no room name.
  Disconnect();
  this->region = region;
  this->version = FitName(version);
  captain = FitName(playerName);
  state = State::Connecting;
  // Back to where his place is kept.
  wire->Open(region, this->version, key ? room : "");
}

void RelayedRooms::Disconnect() {
  if (state == State::Off) return;
  LeaveRoom();
  wire->Close();
  state = State::Off;
  hasDisconnected = true;
}

void RelayedRooms::JoinAnyRoom(int playersMax) {
  // The clamp comes before the cast to a byte: 300 becomes 255, where the cast alone would make it
  // 44.
  Request(
      {.way = EnterRoom::Way::AnyRoom, .playersMax = static_cast<uint8_t>(std::clamp(playersMax, 1, 255))});
}

void RelayedRooms::JoinRoom(const std::string& name) {
  Request({.way = EnterRoom::Way::NamedRoom, .room = FitName(name)});
}

void RelayedRooms::CreateRoom(const std::string& name, bool isVisible, int playersMax) {
  Request({.way = EnterRoom::Way::NewRoom,
           .room = FitName(name),
           .playersMax = static_cast<uint8_t>(std::clamp(playersMax, 1, 255)),
           .isVisible = isVisible});
}

void RelayedRooms::Request(EnterRoom request) {
  // Must come before the new wish is stored, since LeaveRoom drops the wish. It also drops the
  // key, so only a captain who is in no room, as after a cut, asks with one.
  if (isInRoom) LeaveRoom();
  request.request = ++requests;
  request.version = version;
  request.captain = captain;
  request.key = key;
  wish = std::make_unique<EnterRoom>(std::move(request));
  // The wish stays, and the next Poll refuses it before it looks at the wire.
  if (state != State::Connected) return;
  // Also when it still looks for the room of an earlier wish, and might go there.
  isSeeking |= wish->way != EnterRoom::Way::NewRoom;
  // A wish without a name, made while a key is kept, leads to the room of that key and not to just
  // any.
  if (isSeeking)
    wire->Open(region, version, wish->room.empty() && key ? room : wish->room);
  else
    SayWish();
}

void RelayedRooms::SayWish() { wire->Say(Write(*wish), Delivery::Certain); }

void RelayedRooms::LeaveRoom() {
  // Said for a mere wish too, because the relay may have let him in while its answer is still on
  // the way.
  if (state == State::Connected && (isInRoom || wish)) wire->Say(Write(::LeaveRoom()), Delivery::Certain);
  wish.reset();
  hasLeft |= isInRoom;
  LoseRoom();
  // Whoever leaves of his own will gives up his place. LoseRoom alone keeps key and room, which
  // Connect needs after a cut.
  key = 0;
}

void RelayedRooms::LoseRoom() {
  isInRoom = false;
  others.clear();
}

void RelayedRooms::SetVisible(bool isVisible) {
  if (isInRoom) wire->Say(Write(ShowRoom{isVisible}), Delivery::Certain);
}

void RelayedRooms::Send(std::string_view message, Delivery delivery) {
  if (!isInRoom) return;
  if (message.size() > LongestMessage)
    return EngineLog::Warning("A message to other captains is too long: " +
                              ToText(static_cast<long long>(message.size())));
  wire->Say(Write(Say{message}), delivery);
}

void RelayedRooms::Poll(RoomService::Listener& who) {
  listener = &who;
  // Each flag is cleared before the call, so one that is set again from within the listener waits
  // for the next Poll.
  if (std::exchange(hasLeft, false)) listener->OnLeftRoom();
  if (std::exchange(hasDisconnected, false)) listener->OnDisconnected();
  if (wish && state != State::Connected) Refuse(Refusal::NotPossible);
  wire->Poll(*this);
}

void RelayedRooms::Refuse(Refusal why) {
  // Read before the reset destroys the wish. The reset comes before the listener is told, so that
  // he may ask anew at once without losing that request.
  bool isNew = wish->way == EnterRoom::Way::NewRoom;
  wish.reset();
  isNew ? listener->OnCreateRefused(why) : listener->OnJoinRefused(why);
}

void RelayedRooms::OnOpened() {
  if (state == State::Connecting) {
    state = State::Connected;
    return listener->OnConnected();
  }
  // The wish may be gone by now, if he has called LeaveRoom during the search; then nothing is
  // said.
  if (std::exchange(isSeeking, false) && wish) SayWish();
}

void RelayedRooms::OnClosed() {
  // A Disconnect has set its own flag already, so the listener is not told twice.
  if (state == State::Off) return;
  state = State::Off;
  isSeeking = false;
  wish.reset();
  bool wasInRoom = isInRoom;
  LoseRoom();
  if (wasInRoom) listener->OnLeftRoom();
  listener->OnDisconnected();
}

void RelayedRooms::OnHeard(std::string_view message) {
  FromRelay told;
  try {
    told = ReadFromRelay(message);
  } catch (const FormatError& error) {
    return EngineLog::Warning(std::string("The relay says what no relay should: ") + error.what());
  }
  // Outside the try, so that only errors of reading are taken for a fault of the relay, not those
  // of a listener.
  std::visit([this](const auto& news) { On(news); }, told);
}

void RelayedRooms::On(const RoomEntered& news) {
  // An answer to an earlier request is passed over: with request 5 open, news for request 4
  // changes nothing.
  if (!wish || news.request != wish->request) return;
  wish.reset();
  isInRoom = true;
  room = news.room;
  key = news.key;
  me = PlayerOf(news.he);
  others.clear();
  for (const CaptainCame& other : news.others) others.push_back(PlayerOf(other));
  listener->OnJoinedRoom();
}

void RelayedRooms::On(const RoomRefused& news) {
  if (wish && news.request == wish->request) Refuse(RefusalFor(news.why));
}

void RelayedRooms::On(const CaptainCame& news) {
  if (!isInRoom || Find(news.number) != others.end()) return;
  others.push_back(PlayerOf(news));
  // The listener gets a copy, since he may leave the room during the call and so empty the list.
  listener->OnPlayerCame(Player(others.back()));
}

void RelayedRooms::On(const CaptainLeft& news) {
  auto found = Find(news.number);
  if (found == others.end()) return;
  Player player = *found;
  others.erase(found);
  listener->OnPlayerLeft(player);
}

void RelayedRooms::On(const CaptainSaid& news) {
  // What he says may arrive before the news that he has come.
  if (auto found = Find(news.number); found != others.end()) listener->OnMessage(Player(*found), news.text);
}

List<RoomService::Player>::iterator RelayedRooms::Find(int number) {
  return std::find_if(others.begin(), others.end(),
                      [=](const Player& other) { return other.number == number; });
}
