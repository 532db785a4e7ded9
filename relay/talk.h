#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <variant>

#include "engine/base/list.h"

// What games and their relay tell each other. `Parts` lists what travels of a message, in its order.

// Where a relay listens, unless it is told another one.
inline constexpr uint16_t RelayPort = 24816;

// Neither what has to arrive nor what may get lost waits for the other.
namespace RelayChannel {
enum : uint8_t { Certain, Latest, Count };
}

namespace RelayLimits {
inline constexpr int Message = 1024;      // bytes at once
inline constexpr int PerSecond = 30'000;  // bytes
inline constexpr int Name = 24;           // characters of a captain's, a room's or a version's
inline constexpr int Players = 16;        // in a room
}  // namespace RelayLimits

// What somebody has named something, fit to stand in any text: without signs that colour it or ask for a
// value, and without those that nobody sees or that turn its direction.
std::string PlainName(std::string_view name);
// What a player has typed, as a name that the relay takes.
std::string FitName(std::string_view text);

// What somebody who plays some version would meet at the door of a room.
enum class Welcome : uint8_t { Open, NoSuchRoom, Full, OtherVersion };

// ---- from a game

// He wants to be in a room, and leaves the one where he is.
struct EnterRoom {
  enum class Way : uint8_t { AnyRoom, NamedRoom, NewRoom };

  Way way = Way::AnyRoom;
  std::string room;  // empty: any name
  uint8_t playersMax = 0;
  bool isVisible = false;
  std::string version, captain;
  uint64_t key = 0;     // of the place that he has lost, or 0
  uint8_t request = 0;  // a number that comes back with the answer

  static auto Parts(auto& m) {
    return std::tie(m.way, m.room, m.playersMax, m.isVisible, m.version, m.captain, m.key, m.request);
  }
};
struct LeaveRoom {
  static auto Parts(auto&) { return std::tie(); }
};
struct ShowRoom {
  bool isVisible = false;

  static auto Parts(auto& m) { return std::tie(m.isVisible); }
};
// To the others in his room.
struct Say {
  std::string_view text;

  static auto Parts(auto& m) { return std::tie(m.text); }
};

using FromGame = std::variant<EnterRoom, LeaveRoom, ShowRoom, Say>;

// ---- from the relay

struct CaptainCame {
  uint16_t number = 0;
  std::string name;

  static auto Parts(auto& m) { return std::tie(m.number, m.name); }
};
struct RoomEntered {
  uint8_t request = 0;
  uint64_t key = 0;  // gives him his place back, should he be cut off
  std::string room;
  CaptainCame he;
  List<CaptainCame> others;

  static auto Parts(auto& m) { return std::tie(m.request, m.key, m.room, m.he, m.others); }
};
struct RoomRefused {
  uint8_t request = 0;
  Welcome why{};

  static auto Parts(auto& m) { return std::tie(m.request, m.why); }
};
struct CaptainLeft {
  uint16_t number = 0;

  static auto Parts(auto& m) { return std::tie(m.number); }
};
struct CaptainSaid {
  uint16_t number = 0;
  std::string_view text;

  static auto Parts(auto& m) { return std::tie(m.number, m.text); }
};

using FromRelay = std::variant<RoomEntered, RoomRefused, CaptainCame, CaptainLeft, CaptainSaid>;

// ---- between machines that have no line yet. Who looks for a relay hails; the answer is never longer.

struct Hail {
  uint64_t number = 0;  // comes back with the answer
  std::string version;
  std::string room;  // empty: any that he could see
  std::string_view filling = "for a longer answer";

  static auto Parts(auto& m) { return std::tie(m.number, m.version, m.room, m.filling); }
};
struct HailAnswer {
  uint64_t number = 0;
  uint32_t pass = 0;  // lets him open a line
  Welcome welcome{};

  static auto Parts(auto& m) { return std::tie(m.number, m.pass, m.welcome); }
};

using Hailed = std::variant<Hail, HailAnswer>;

// ---- as bytes. Reading ends with a FormatError when nobody would say so. A `text` stays where the bytes
// are.

std::string Write(const FromGame& message);
std::string Write(const FromRelay& message);
FromGame ReadFromGame(std::string_view bytes);
FromRelay ReadFromRelay(std::string_view bytes);
// Nothing when it is something else.
std::string Write(const Hailed& message);
std::optional<Hailed> ReadHailed(std::string_view bytes);
