/*
 * Keeps rooms of captains and passes messages among them. Each open line has a guest, and a guest
 * in a room is tied to it twice: by his pointer to the room, and by the place there that carries
 * his line. OnHeard reads and weighs a message, then hands it to Enter, Leave or TellOthers. Enter
 * leaves the old room, tries to take back a kept place, and only then looks for a room or makes
 * one. Guests point into `rooms`, so it must stay a container whose elements don't move when
 * others come and go.
 */
#include "relay/relay.h"

#include <algorithm>

#include "engine/base/text.h"

namespace {

// Seconds.
constexpr double PlaceIsKept = 60;
constexpr double IdleMost = 120;

// What a message counts for besides its own bytes: what travels with it, and the work and news that it makes.
constexpr double WeightAround = 12;
// This is 3,000, so of entries sent at one moment the tenth at the latest goes over the limit,
// since their own bytes count too.
constexpr double WeightOfEntering = RelayLimits::PerSecond / 10.0;

// The same game, played in another way.
bool AreKin(std::string_view a, std::string_view b) { return a.starts_with(b) || b.starts_with(a); }

template <class Places>
std::string FreeName(const Places& places, const std::string& wanted) {
  auto isTaken = [&](const std::string& name) {
    return std::any_of(places.begin(), places.end(), [&](const auto& place) { return place.name == name; });
  };
  // A blank and two digits. A room has 16 places at most, so the number never goes above 16 and
  // the name keeps within its limit.
  constexpr int roomForNumber = 3;
  std::string name = wanted;
  for (int number = 2; isTaken(name); ++number)
    name = std::string(TextPrefix(wanted, RelayLimits::Name - roomForNumber)) + " " + ToText(number);
  return name;
}

}  // namespace

// Places kept for those who were cut off count as taken, or a newcomer could push them out.
bool Relay::Room::HasFreePlace() const { return static_cast<int>(places.size()) < placesMax; }

uint16_t Relay::Room::NextNumber() {
  auto isTaken = [this](const Place& place) { return place.number == lastNumber; };
  // After 65535 the number wraps to 0, which is skipped, as are numbers still held by a place.
  // With so few places the loop soon ends.
  do ++lastNumber;
  while (lastNumber == 0 || std::any_of(places.begin(), places.end(), isTaken));
  return lastNumber;
}

int Relay::Room::Present() const {
  return static_cast<int>(
      std::count_if(places.begin(), places.end(), [](const Place& place) { return place.line != Nobody; }));
}

// The line must have a place in this room: the search has no answer for one that has none.
Relay::Place& Relay::Room::PlaceOf(int line) {
  return *std::find_if(places.begin(), places.end(), [=](const Place& place) { return place.line == line; });
}

void Relay::OnOpened(int line, double now) { guests[line] = {.idleSince = now, .hasHeardAt = now}; }

// An unknown line is ignored, so it does no harm when a line that was cut is reported as closed
// afterwards.
void Relay::OnClosed(int line, double now) {
  auto found = guests.find(line);
  if (found == guests.end()) return;
  Leave(line, found->second, now, true);
  guests.erase(found);
}

// The guest is erased here, so no reference to him may be used afterwards. His place stays kept
// for his return.
void Relay::Cut(int line, double now) {
  OnClosed(line, now);
  lines.Cut(line);
}

void Relay::OnTime(double now) {
  if (now < nextLook) return;
  nextLook = now + 1;
  FreePlaces(now);
  // Gathered first, because Cut erases from the map that the loop walks through.
  std::vector<int> idle;
  for (const auto& [line, guest] : guests)
    if (!guest.room && now - guest.idleSince > IdleMost) idle.push_back(line);
  for (int line : idle) Cut(line, now);
}

void Relay::OnHeard(int line, std::string_view message, bool isCertain, double now) {
  auto found = guests.find(line);
  if (found == guests.end()) return;
  Guest& guest = found->second;
  if (message.size() > RelayLimits::Message) return Cut(line, now);
  FromGame asked;
  try {
    asked = ReadFromGame(message);
  } catch (const FormatError&) {
    return Cut(line, now);
  }

  // What was said fades by 30,000 a second. From 20,000, half a second takes 15,000 away, and a
  // message of 100 bytes adds 112, which makes 5,112.
  double forgotten = (now - guest.hasHeardAt) * RelayLimits::PerSecond;
  guest.hasHeardAt = now;
  guest.weightOfSaid = std::max(0.0, guest.weightOfSaid - forgotten) + static_cast<double>(message.size()) +
                       (std::get_if<EnterRoom>(&asked) ? WeightOfEntering : WeightAround);
  if (guest.weightOfSaid > RelayLimits::PerSecond) return Cut(line, now);

  if (auto* say = std::get_if<Say>(&asked)) {
    if (guest.room)
      TellOthers(*guest.room, line, CaptainSaid{guest.room->PlaceOf(line).number, say->text}, isCertain);
  } else if (std::get_if<LeaveRoom>(&asked)) {
    Leave(line, guest, now, false);
  } else if (auto* show = std::get_if<ShowRoom>(&asked)) {
    if (guest.room) guest.room->isVisible = show->isVisible;
  } else {
    Enter(line, guest, std::get<EnterRoom>(asked), now);
  }
}

void Relay::Enter(int line, Guest& guest, const EnterRoom& request, double now) {
  // This comes before everything else, so he is out of his old room even if he is then refused. It
  // also frees that room's name if he was the last in it.
  Leave(line, guest, now, false);
  if (TakeBack(line, guest, request, now)) return;

  bool isNew = request.way == EnterRoom::Way::NewRoom;
  Room* room = nullptr;
  Welcome welcome = Welcome::NoSuchRoom;
  // A named room is judged by WelcomeTo. Without a name any visible room will do, even for one who
  // wants a new room, unless the new one is to be hidden.
  if (!request.room.empty()) {
    welcome = WelcomeTo(request.room, request.version);
    if (welcome == Welcome::Open) room = Named(ToLower(request.room), request.version);
  } else if (!isNew || request.isVisible) {
    room = AnyFor(request);
  }
  // A full room or one of another version under the wanted name leads to a refusal, not to a
  // second room.
  if (!room && isNew && welcome == Welcome::NoSuchRoom) room = &Make(request);

  if (!room) return lines.Send({line}, Write(RoomRefused{request.request, welcome}), true);

  std::string name = FitName(request.captain);
  // The key 0 stands for none.
  room->places.push_back(
      {room->NextNumber(), FreeName(room->places, name.empty() ? "?" : name), draw() | 1, line});
  Seat(room->places.back(), *room, guest, request.request);
}

bool Relay::TakeBack(int line, Guest& guest, const EnterRoom& request, double now) {
  if (request.key == 0) return false;
  for (Room& room : rooms) {
    if (room.version != request.version) continue;
    if (!request.room.empty() && room.lowerName != ToLower(request.room)) continue;
    for (Place& place : room.places) {
      if (place.key != request.key) continue;
      // He has noticed the cut before we did.
      if (place.line != Nobody) Cut(place.line, now);
      // Cut only takes the line from the old place and lets it be kept, so nothing was removed
      // from the room, and `place` and `room` still hold.
      place.line = line;
      Seat(place, room, guest, request.request);
      return true;
    }
  }
  return false;
}

Welcome Relay::WelcomeTo(std::string_view name, std::string_view version) const {
  std::string lowerName = ToLower(name);
  Welcome welcome = Welcome::NoSuchRoom;
  for (const Room& room : rooms) {
    if (name.empty()) {
      if (room.isVisible && room.version == version && room.HasFreePlace()) return Welcome::Open;
      continue;
    }
    if (room.lowerName != lowerName) continue;
    // Make keeps a name unique within a version, so the first such room decides.
    if (room.version == version) return room.HasFreePlace() ? Welcome::Open : Welcome::Full;
    // Versions of which one begins with the other don't count as different: for "1.4" a room of
    // "1.4b" is simply not there, while one of "1.5" gives OtherVersion.
    if (!AreKin(room.version, version)) welcome = Welcome::OtherVersion;
  }
  return welcome;
}

Relay::Room* Relay::Named(std::string_view lowerName, std::string_view version) {
  for (Room& room : rooms)
    if (room.lowerName == lowerName && room.version == version) return &room;
  return nullptr;
}

// The fullest, so that nobody waits alone beside others who do.
Relay::Room* Relay::AnyFor(const EnterRoom& request) {
  // Of equally full rooms the oldest wins, since a later one must have more captains present.
  // Rooms with more places than he asked for are passed over.
  Room* best = nullptr;
  for (Room& room : rooms)
    if (room.isVisible && room.version == request.version && room.placesMax <= request.playersMax &&
        room.HasFreePlace() && (!best || room.Present() > best->Present()))
      best = &room;
  return best;
}

Relay::Room& Relay::Make(const EnterRoom& request) {
  std::string name = request.room;
  // No other relay should have it too, for whoever comes back looks for it on all.
  while (name.empty() || Named(ToLower(name), request.version))
    name = "#" + ToText(static_cast<long long>(draw() % 1'000'000'000));
  rooms.push_back({.name = name,
                   .lowerName = ToLower(name),
                   .version = request.version,
                   .isVisible = request.isVisible,
                   .placesMax = std::clamp<int>(request.playersMax, 1, RelayLimits::Players)});
  return rooms.back();
}

// The place must already carry its line. Captains who are cut off are not listed, for the others
// were told that they left.
void Relay::Seat(Place& place, Room& room, Guest& guest, uint8_t request) {
  guest.room = &room;
  RoomEntered entered{request, place.key, room.name, {place.number, place.name}, {}};
  for (const Place& other : room.places)
    if (other.line != Nobody && other.line != place.line)
      entered.others.push_back({other.number, other.name});
  lines.Send({place.line}, Write(entered), true);
  TellOthers(room, place.line, entered.he);
}

void Relay::Leave(int line, Guest& guest, double now, bool mayReturn) {
  if (!guest.room) return;
  Room& room = *guest.room;
  guest.room = nullptr;
  guest.idleSince = now;

  Place& place = room.PlaceOf(line);
  TellOthers(room, line, CaptainLeft{place.number});
  place.line = Nobody;
  place.keptTill = mayReturn ? now + PlaceIsKept : now;
  // `room` and `place` may be gone after this, as the last captain's leaving removes the room.
  if (!mayReturn) FreePlaces(now);
}

// Removing a room leaves no guest with a dead pointer: whoever is in it has a place with a line,
// and such places are never freed.
void Relay::FreePlaces(double now) {
  for (Room& room : rooms)
    std::erase_if(room.places,
                  [&](const Place& place) { return place.line == Nobody && place.keptTill <= now; });
  rooms.remove_if([](const Room& room) { return room.places.empty(); });
}

void Relay::TellOthers(const Room& room, int line, const FromRelay& message, bool isCertain) {
  listeners.clear();
  for (const Place& place : room.places)
    if (place.line != Nobody && place.line != line) listeners.push_back(place.line);
  if (!listeners.empty()) lines.Send(listeners, Write(message), isCertain);
}
