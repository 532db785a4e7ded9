#include "tools/drive/seat.h"

#include <cmath>
#include <cstdlib>
#include <deque>
#include <map>
#include <memory>
#include <string>

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/data/bytes.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/core/map_scale.h"
#include "game/core/now.h"
#include "game/online/map_ship.h"
#include "game/online/relayed_rooms.h"
#include "game/online/room_ships.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "tools/drive/meeting.h"
#include "tools/drive/play.h"
#include "tools/drive/script.h"
#include "tools/drive/words.h"

namespace {

using Note = Meeting::Note;

int socket = -1, number = 0;
bool isWaiting = false, haveAllCome = false;

struct Letter {
  Note note;
  std::string text;
};
std::deque<Letter> arrived;  // for the wire

class WireToMeeting : public RelayWire {
 public:
  void Open(int, const std::string&, const std::string&) override { Meeting::Write(socket, Note::Open); }
  void Close() override {
    Meeting::Write(socket, Note::Close);
    arrived.clear();
  }
  void Say(std::string_view message, RoomService::Delivery delivery) override {
    std::string text(1, delivery == RoomService::Delivery::Certain);
    Meeting::Write(socket, Note::Say, text.append(message));
  }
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

// ---- where the others really are

ShipPlace ReadPlace(ByteReader& values) {
  ShipPlace where;
  where.sea = values.Read<int>();
  where.isOnChart = values.Read<int>() != 0;
  where.place.x = values.Read<float>();
  where.place.z = values.Read<float>();
  return where;
}

std::string WritePlace(const ShipPlace& where) {
  ByteWriter values;
  values.Write<int>(where.sea);
  values.Write<int>(where.isOnChart);
  values.Write<float>(where.place.x);
  values.Write<float>(where.place.z);
  return values.Bytes();
}

std::map<std::string, ShipPlace> truth;

void TakeTruth(std::string_view text) {
  ByteReader values(text);
  std::string name(values.ReadBytes(values.Read<char>()));
  truth[name] = ReadPlace(values);
}

// ---- a frame is over

void KeepStep() {
  std::string news(1, isWaiting);
  Meeting::Write(socket, Note::Frame,
                 news + WritePlace(B_Core::MyShip ? RoomShips::PlaceOfMine() : ShipPlace{}));
  Note note;
  std::string text;
  while (Meeting::Read(socket, note, text)) {
    if (note == Note::GoOn) {
      haveAllCome = text[0] != 0;
      return;
    }
    note == Note::Seen ? TakeTruth(text) : arrived.push_back({note, text});
  }
  // Somebody else's game has failed, and said so.
  std::_Exit(HasComplained);
}

// ---- how a friend's ship is seen to sail

struct Sight {
  bool isSeen = false;
  Vec3 place;
};

Sight LookFor(const std::string& name) {
  if (Now::Map()) {
    for (const MapShip& marker : World::All<MapShip>())
      if (marker.PlayerName->Text() == name) return {true, marker.Owner().Position() * MapScale::SCALE_COORD};
    return {};
  }
  for (const Ship& ship : World::All<Ship>())
    if (ship.MultiplayerName == name && !ship.is_AI)
      return {true, ship.Owner().Position() + MapScale::OFFSET};
  return {};
}

Vec3 Level(const Vec3& way) { return {way.x, 0, way.z}; }

}  // namespace

void Seat::Take(int toMeeting, int ofCaptain) {
  socket = toMeeting;
  number = ofCaptain;
}

bool Seat::IsTaken() { return socket >= 0; }
int Seat::Number() { return number; }

void Seat::SitDown() {
  if (!IsTaken()) return;
  Meeting::Write(socket, Note::Begin);
  RoomService::Use(std::make_unique<RelayedRooms>(std::make_unique<WireToMeeting>()));
  Play::afterFrame = KeepStep;
}

void Seat::AwaitOthers(Words& words) {
  if (!words.AtEnd()) words.Rest("what comes next");
  if (!IsTaken()) throw GameError("there are no others");
  isWaiting = true;
  do Play::Frames(1);
  while (!haveAllCome);
  isWaiting = haveAllCome = false;
}

void Seat::MakeLinePoor(Words& words) {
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

void Seat::WatchGlide(Words& words) {
  std::string name = words.Next("a captain");
  int frames = static_cast<int>(words.NextNumber("seconds") * Play::FramesPerSecond);
  // He is followed a second behind, and on a poor line a little more.
  constexpr float mostHaste = 1.6f, grain = 0.004f, mostLead = 0.05f;
  constexpr size_t memory = 2 * Play::FramesPerSecond;
  std::deque<Vec3> track;
  Sight before;
  for (int frame = 0; frame < frames; ++frame) {
    Play::Frames(1);
    Sight sight = LookFor(name);
    if (!sight.isSeen) throw GameError(name + " is not in sight after " + ToText(frame) + " frames");
    track.push_back(Level(truth[name].place));
    if (track.size() > memory) track.pop_front();

    float pace = 0;  // his fastest, in a frame
    for (size_t i = 1; i < track.size(); ++i) pace = std::max(pace, (track[i] - track[i - 1]).Length());
    Vec3 course = track.back() - track[track.size() > 10 ? track.size() - 10 : 0];
    Vec3 ahead = Level(sight.place) - track.back();
    auto fail = [&](const char* what, float by) {
      throw GameError("after " + ToText(frame) + " frames " + name + what + ToText(by));
    };
    if (track.size() < memory / 2) {
      before = sight;
      continue;
    }
    if (float step = Level(sight.place - before.place).Length(); step > pace * mostHaste + grain)
      fail(" jumps by ", step);
    if (course.Length() > grain && Dot(ahead, course.Normalized()) > mostLead)
      fail(" is ahead of himself by ", Dot(ahead, course.Normalized()));
    before = sight;
  }
}
