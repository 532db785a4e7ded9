#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/list.h"

// What games and their relay tell each other. Each message begins with its kind.

// Who has nothing else to say about the port means this one.
inline constexpr uint16_t RelayPort = 24816;

namespace RelayLimits {
inline constexpr int Message = 1024;      // bytes at once, all told
inline constexpr int PerSecond = 30'000;  // bytes
inline constexpr int Name = 24;           // characters of a captain's or a room's
inline constexpr int Version = 32;
inline constexpr int Players = 16;  // in a room
}  // namespace RelayLimits

// From the game.
enum class Ask : uint8_t {
  Enter,       // EnterRequest
  Leave,       // his room
  SetVisible,  // a byte: 0 or 1
  Say,         // the rest is for the others in his room
};

// From the relay. A captain's number has two bytes.
enum class Tell : uint8_t {
  Entered,  // RoomEntered
  Refused,  // the number of the request, and a RoomRefusal
  Came,     // number and name
  Left,     // number
  Said,     // number, and what he says
};

enum class RoomRefusal : uint8_t { NoSuchRoom, Full, OtherVersion, NotPossible };

struct EnterRequest {
  enum class Way : uint8_t { AnyRoom, NamedRoom, NewRoom };

  Way way = Way::AnyRoom;
  uint8_t number = 0;  // comes back with the answer
  std::string version;
  std::string captain;
  std::string room;  // empty: any name
  uint64_t key = 0;  // of the place that he has lost
  uint8_t playersMax = 0;
  bool isVisible = false;

  std::string Write() const;
  // Behind the kind. A FormatError when no game would ask so.
  static EnterRequest Read(std::string_view bytes);
};

struct RoomEntered {
  struct Captain {
    uint16_t number = 0;
    std::string name;
  };

  uint8_t request = 0;
  uint64_t key = 0;  // gives him his place back, should he be cut off
  std::string room;
  Captain he;
  List<Captain> others;

  std::string Write() const;
  static RoomEntered Read(std::string_view bytes);
};

class ByteReader;
class ByteWriter;

void WriteName(ByteWriter& bytes, std::string_view name);
std::string ReadName(ByteReader& bytes, int mostCharacters = RelayLimits::Name);
