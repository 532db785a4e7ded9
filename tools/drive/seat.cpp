/*
 * Lets one game play in step with the games of other captains, over a socket to a meeting. Once a
 * seat is taken and SitDown has set the hook, each frame ends in KeepStep, which reports this
 * game's ships and reads notes until the meeting says to go on. What the others report goes to
 * `truth` and `fleets`, and the rest waits in `arrived` until the wire's next Poll. The script's
 * commands play frames, compare that state with what this game shows, and throw a GameError when
 * the two do not agree.
 */
#include "tools/drive/seat.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/data/bytes.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/core/map_scale.h"
#include "game/core/now.h"
#include "game/online/map_ship.h"
#include "game/online/practice_relay.h"
#include "game/online/relayed_rooms.h"
#include "game/online/room_ships.h"
#include "game/online/ship_portrait.h"
#include "game/online/v_network.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ui/v_profile.h"
#include "tools/drive/meeting.h"
#include "tools/drive/play.h"
#include "tools/drive/script.h"
#include "tools/drive/words.h"

namespace {

using Note = Meeting::Note;

// A negative socket means that no seat is taken; IsTaken rests on this.
int socket = -1, number = 0;
std::string name;
// The first goes out at the head of each Frame note, the second is the first byte of the GoOn that
// answers it.
bool isWaiting = false, haveAllCome = false;

struct Letter {
  Note note;
  std::string text;
};
std::deque<Letter> arrived;  // for the wire

// What the game sends leaves at once as a note. What comes in was read by KeepStep at the end of a
// frame, so the listener hears of it only from Poll, at a moment of the game's own choosing.
class WireToMeeting : public RelayWire {
 public:
  void Open(int, const std::string&, const std::string&) override { Meeting::Write(socket, Note::Open); }
  void Close() override {
    Meeting::Write(socket, Note::Close);
    // Letters of the line just closed must not reach whoever listens on the next one.
    arrived.clear();
  }
  void Say(std::string_view message, RoomService::Delivery delivery) override {
    // One byte goes before the message: 1 if it must arrive, else 0.
    std::string text(1, delivery == RoomService::Delivery::Certain);
    Meeting::Write(socket, Note::Say, text.append(message));
  }
  // Letters are handed over in the order they came. A note of a kind not listed here is dropped.
  void Poll(Listener& listener) override {
    for (; !arrived.empty(); arrived.pop_front()) {
      Letter letter = arrived.front();
      if (letter.note == Note::Opened) listener.OnOpened();
      if (letter.note == Note::Closed) listener.OnClosed();
      if (letter.note == Note::Heard) listener.OnHeard(letter.text);
    }
  }
  std::string RegionName() const override { return "Europe"; }
};

class RelayOfCaptain : public PracticeRelay {
 public:
  bool Open() override {
    // The meeting hears of the relay before it opens. A byte of 1 stands for a relay there, and
    // TakeRelayAway sends 0.
    Meeting::Write(socket, Note::Relay, "\1");
    return PracticeRelay::Open();
  }
};

// ---- where the others really are, and what they have around them

std::map<std::string, Vec3> truth;  // on the map, times SCALE_COORD

// By id the ships that float in a game, and whether it drives them. None while its captain is not at sea in a
// room.
using Fleet = std::map<int, bool>;
// KeepStep empties this each frame, so a captain who has sent nothing since does not linger in it.
std::map<std::string, Fleet> fleets;

Fleet MyFleet() {
  Fleet fleet;
  if (!V_Network::InRoom || !B_Core::MyShip || !ShipPortrait::IsAtSea()) return fleet;
  // Towers, previews and defeated ships are left out, and so do not count as afloat in any
  // comparison.
  for (const Ship& ship : World::All<Ship>())
    if (!ship.IsTower && !ship.is_Preview && !ship.DEFEATED) fleet[ship.UniqueID] = ship.IsDrivenHere();
  return fleet;
}

// Two floats, then an id and a flag for each ship. No count is written, as the reader goes on to
// the end. Any change of order or width must be made in TakeTruth too.
std::string WriteTruth() {
  Vec3 place = B_Core::MyShip ? RoomShips::PlaceOfMine().place : Vec3{};
  ByteWriter values;
  values.Write<float>(place.x);
  values.Write<float>(place.z);
  for (auto [id, isDriven] : MyFleet()) {
    values.Write<int>(id);
    values.Write<char>(isDriven);
  }
  return values.Bytes();
}

// The layout of WriteTruth, with the length of the captain's name and the name itself in front.
void TakeTruth(std::string_view text) {
  ByteReader values(text);
  std::string other(values.ReadBytes(values.Read<char>()));
  float x = values.Read<float>();
  truth[other] = {x, 0, values.Read<float>()};
  // An entry is made even if no ships follow: an empty fleet says that he is not at sea in a room.
  Fleet& fleet = fleets[other] = {};
  while (!values.IsAtEnd()) {
    int id = values.Read<int>();
    fleet[id] = values.Read<char>() != 0;
  }
}

// What is wrong with the ships that the captains have around them.
std::string FaultOfFleets(std::optional<int> expected) {
  // KeepStep has emptied the table, so this game's own ships are put in afresh beside those the
  // others sent.
  fleets[name] = MyFleet();
  std::map<int, int> drivers;
  // Adding a zero still makes an entry, so `drivers` holds each ship that anybody sees, and one
  // that nobody drives is found with a count of 0.
  for (const auto& [captain, fleet] : fleets)
    for (auto [id, isDriven] : fleet) drivers[id] += isDriven;
  int captains = 0;
  int afloat = static_cast<int>(drivers.size());
  for (const auto& [captain, fleet] : fleets) {
    // An empty fleet is no captain at sea: it is neither counted nor blamed for seeing too few
    // ships.
    captains += !fleet.empty();
    int seen = static_cast<int>(fleet.size());
    if (seen != 0 && seen != afloat)
      return captain + " sees " + ToText(seen) + " of " + ToText(afloat) + " ships";
  }
  for (auto [id, count] : drivers)
    if (count != 1) return "ship " + ToText(id) + " is driven by " + ToText(count) + " games";
  // Each captain at sea has one ship among those afloat, and the rest are the computer's: 5 ships
  // and 2 captains leave 3.
  if (expected && afloat != captains + *expected)
    return ToText(afloat - captains) + " of the computer's ships are afloat";
  return "";
}

// ---- a frame is over

void KeepStep() {
  Meeting::Write(socket, Note::Frame, std::string(1, isWaiting) + WriteTruth());
  // Cleared after the own report and before the answers are read, so that the table describes one
  // frame only.
  fleets.clear();
  Note note;
  std::string text;
  // Ends at GoOn. If Read fails instead, the process leaves by _Exit, without running destructors.
  while (Meeting::Read(socket, note, text)) {
    if (note == Note::GoOn) {
      haveAllCome = text[0] != 0;
      return;
    }
    // Reports of places are used at once; any other note is kept for the wire.
    note == Note::Seen ? TakeTruth(text) : arrived.push_back({note, text});
  }
  // Somebody else's game has failed, and said so.
  std::_Exit(HasComplained);
}

// ---- how a friend's ship is seen to sail

Vec3 Level(const Vec3& way) { return {way.x, 0, way.z}; }

// Both ways of looking end in the units of `truth`: a marker's place is multiplied by SCALE_COORD,
// a ship's is moved by OFFSET. Height is dropped, as the reports carry none. Nothing comes back
// when he is not in sight.
std::optional<Vec3> SeenAt(const std::string& name) {
  if (Now::Map()) {
    for (const MapShip& marker : World::All<MapShip>())
      if (marker.PlayerName->Text() == name) return Level(marker.Owner().Position()) * MapScale::SCALE_COORD;
    return {};
  }
  for (const Ship& ship : World::All<Ship>())
    if (ship.MultiplayerName == name && !ship.is_AI) return Level(ship.Owner().Position() + MapScale::OFFSET);
  return {};
}

// Where a captain has really been in the last seconds.
class Wake {
 public:
  void Add(const Vec3& place) {
    places.push_back(place);
    if (places.size() > Longest) places.pop_front();
  }
  // FaultOf looks ten places back and needs a full wake for its measures, so ask this first.
  bool IsLong() const { return places.size() == Longest; }

  // What is wrong when others have seen him at the first place, and in the next frame at the second one.
  std::string FaultOf(const Vec3& before, const Vec3& now) const {
    // Small enough that nobody would see it.
    constexpr float slight = 0.05f, haste = 1.6f, aside = 0.15f;
    // The pace is his longest true step in one frame, and astray is how far the seen place lies
    // from the nearest point of his wake.
    float pace = 0, astray = INFINITY;
    for (size_t i = 1; i < places.size(); ++i) {
      pace = std::max(pace, (places[i] - places[i - 1]).Length());
      astray = std::min(astray, (places[i] - now).Length());
    }
    // The course is his way over the last nine steps. The lead is how far the seen place lies
    // beyond his newest true one, measured along that course.
    Vec3 course = places.back() - places[places.size() - 10];
    float lead = Dot(now - places.back(), course.Normalized());
    // With a pace of 0.2 a step may be 0.2 * 1.6 + 0.005 = 0.325 long. The small addend leaves
    // room for a ship that lies still, whose pace is 0.
    if (float step = (now - before).Length(); step > pace * haste + slight / 10)
      return " jumps by " + ToText(step);
    // A ship that has hardly moved has no course worth the name, so its lead is not judged.
    if (course.Length() > slight && lead > slight) return " is ahead of himself by " + ToText(lead);
    // With a pace of 0.2 he may be 0.15 + 1.2 = 1.35 away from his wake.
    if (astray > aside + pace * 6) return " is astray by " + ToText(astray);
    return "";
  }

 private:
  // He is followed a second behind, and over a poor line a little more.
  static constexpr size_t Longest = 2 * Play::FramesPerSecond;
  std::deque<Vec3> places;
};

}  // namespace

void Seat::Take(int toMeeting, int ofCaptain, const std::string& nameOfCaptain) {
  socket = toMeeting;
  number = ofCaptain;
  name = nameOfCaptain;
}

bool Seat::IsTaken() { return socket >= 0; }
int Seat::Number() { return number; }

void Seat::SitDown() {
  // Who plays alone keeps the usual rooms, relay and frame hook.
  if (!IsTaken()) return;
  Meeting::Write(socket, Note::Begin);
  RoomService::Use(std::make_unique<RelayedRooms>(std::make_unique<WireToMeeting>()));
  OwnRelay::Use(std::make_unique<RelayOfCaptain>());
  Play::afterFrame = KeepStep;
}

void Seat::GiveName() {
  if (!IsTaken() || !SavesManager::Instance) return;
  std::string& known = SavesManager::Profile()->playerName;
  // `known` refers into the profile, so this writes the name there. A captain who already has a
  // name keeps it.
  if (known == SaveDataProfile::Nameless) known = name;
  V_profile::SendName();
}

void Seat::AwaitOthers(Words& words) {
  if (!words.AtEnd()) words.Rest("what comes next");
  if (!IsTaken()) throw GameError("there are no others");
  isWaiting = true;
  // At least one frame must be played: only its end tells the meeting that this game waits, and
  // only the answer can set haveAllCome.
  do Play::Frames(1);
  while (!haveAllCome);
  // Both go back, or the next wait would end on the old answer.
  isWaiting = haveAllCome = false;
}

void Seat::MakeLinePoor(Words& words) {
  // The script gives the delay from captain to captain in milliseconds, the meeting gets half of
  // it in seconds: 80 becomes 0.04. Of the loss, 5 percent become 0.05.
  constexpr float toRelay = 0.5f / 1000, share = 0.01f;
  ByteWriter quality;
  quality.Write<float>(words.NextNumber("milliseconds") * toRelay);
  quality.Write<float>(words.NextNumber("percent") * share);
  Meeting::Write(socket, Note::Poor, quality.Bytes());
}

void Seat::BreakLine(Words& words) {
  ByteWriter seconds;
  seconds.Write<float>(words.NextNumber("seconds"));
  Meeting::Write(socket, Note::Break, seconds.Bytes());
}

// The zero byte is made by count, since a literal holding only a zero would be taken for an empty
// text.
void Seat::TakeRelayAway(Words&) { Meeting::Write(socket, Note::Relay, std::string(1, '\0')); }

void Seat::ExpectAgreement(Words& words) {
  std::optional<int> expected;
  if (!words.AtEnd()) expected = words.NextInt("the number of ships");
  constexpr int patience = 15 * Play::FramesPerSecond;
  std::string fault = FaultOfFleets(expected);
  // Games may differ for a while as ships come and go, so a fault counts only if one is still
  // there after 15 seconds of frames. If all agree at the start, no frame is played.
  for (int frame = 0; frame < patience && !fault.empty(); ++frame) {
    Play::Frames(1);
    fault = FaultOfFleets(expected);
  }
  if (!fault.empty()) throw GameError(fault);
}

void Seat::WatchGlide(Words& words) {
  std::string other = words.Next("a captain");
  int frames = static_cast<int>(words.NextNumber("seconds") * Play::FramesPerSecond);
  Wake wake;
  std::optional<Vec3> before;
  for (int frame = 0; frame < frames; ++frame) {
    Play::Frames(1);
    std::optional<Vec3> place = SeenAt(other);
    if (!place) throw GameError(other + " is not in sight after " + ToText(frame) + " frames");
    wake.Add(truth[other]);
    // Nothing but sight is tested until the wake is full, so a watch of less than two seconds
    // finds no jumps.
    if (before && wake.IsLong())
      if (std::string fault = wake.FaultOf(*before, *place); !fault.empty())
        throw GameError(other + fault + " after " + ToText(frame) + " frames");
    before = place;
  }
}
