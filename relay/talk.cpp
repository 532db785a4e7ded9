/*
 * Turns messages into bytes and back, and cleans names. The first byte is the position of the
 * message in its variant, and its Parts follow in order; Put and Take are chosen by the type of
 * each part, so both directions walk the same list. Reading is strict: an unknown kind, bytes left
 * over or a name that is unreadable or too long throws a FormatError, which ReadHailed turns into
 * nothing.
 */
#include "relay/talk.h"

#include <algorithm>

#include "engine/base/text.h"
#include "engine/data/bytes.h"

namespace {

// Before each hail, with the number of this way to talk.
constexpr std::string_view Sign = "Brisvel1";

bool IsReadable(char32_t character) { return character >= ' ' && character != 127 && character != 0xFFFD; }

// The zero width space U+200B, for example, lies in the range from 0x2000 to 0x200F and is
// refused.
bool MayStandInName(char32_t c) {
  constexpr std::u32string_view marks = U"<>{}";
  struct Range {
    char32_t first, last;
  };
  // Controls, blanks but the usual one, signs without width, and those that turn the direction.
  static constexpr Range unseen[] = {
      {0, 0x1F},        {0x7F, 0xA0},     {0xAD, 0xAD},     {0x34F, 0x34F},   {0x61C, 0x61C},
      {0x115F, 0x1160}, {0x1680, 0x1680}, {0x17B4, 0x17B5}, {0x180B, 0x180F}, {0x2000, 0x200F},
      {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800}, {0x3000, 0x3000}, {0x3164, 0x3164},
      {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFD}, {0xE0000, 0xE0FFF}};
  return marks.find(c) == marks.npos &&
         std::ranges::none_of(unseen, [=](const Range& r) { return c >= r.first && c <= r.last; });
}

template <class T>
concept Message = requires(T& message) {
  T::Parts(message);
};

// ---- writing

template <BinaryNumber T>
void Put(ByteWriter& bytes, T number) {
  bytes.Write<T>(number);
}
void Put(ByteWriter& bytes, bool yes) { bytes.Write<uint8_t>(yes); }
template <class T>
requires std::is_enum_v<T>
void Put(ByteWriter& bytes, T choice) { bytes.Write<uint8_t>(static_cast<uint8_t>(choice)); }
void Put(ByteWriter& bytes, const std::string& name) {
  // The length has one byte, so a name has to stay below 256 bytes.
  bytes.Write<uint8_t>(static_cast<uint8_t>(name.size()));
  bytes.WriteBytes(name);
}
// No length is written, so such a text can only be the last part of a message. The same goes for a
// list of captains.
void Put(ByteWriter& bytes, std::string_view rest) { bytes.WriteBytes(rest); }
// Declared ahead, because the template below needs it for RoomEntered, while it needs the template
// for each captain.
void Put(ByteWriter& bytes, const List<CaptainCame>& captains);
void Put(ByteWriter& bytes, const Message auto& message) {
  std::apply([&](const auto&... parts) { (Put(bytes, parts), ...); }, message.Parts(message));
}
void Put(ByteWriter& bytes, const List<CaptainCame>& captains) {
  for (const CaptainCame& captain : captains) Put(bytes, captain);
}

template <class Any>
std::string WriteAny(const Any& message) {
  ByteWriter bytes;
  // The order of the types in a variant is thus part of the format: Say is 3 in FromGame. Moving
  // one would make both sides misread each other.
  bytes.Write<uint8_t>(static_cast<uint8_t>(message.index()));
  std::visit([&](const auto& one) { Put(bytes, one); }, message);
  return bytes.Bytes();
}

// ---- reading

template <BinaryNumber T>
void Take(ByteReader& bytes, T& number) {
  number = bytes.Read<T>();
}
void Take(ByteReader& bytes, bool& yes) { yes = bytes.Read<uint8_t>(); }
template <class T>
requires std::is_enum_v<T>
void Take(ByteReader& bytes, T& choice) { choice = static_cast<T>(bytes.Read<uint8_t>()); }
void Take(ByteReader& bytes, std::string& name) {
  name = bytes.ReadBytes(bytes.Read<uint8_t>());
  int count = 0;
  // Counts characters, not bytes, so a name of 24 letters passes even when some of them take
  // several bytes.
  for (std::string_view rest = name; !rest.empty(); ++count)
    if (!IsReadable(NextCharacter(rest))) throw FormatError("a name has characters that nobody can read");
  if (count > RelayLimits::Name) throw FormatError("a name is too long");
}
void Take(ByteReader& bytes, std::string_view& rest) { rest = bytes.ReadRest(); }
void Take(ByteReader& bytes, List<CaptainCame>& captains);
void Take(ByteReader& bytes, Message auto& message) {
  std::apply([&](auto&... parts) { (Take(bytes, parts), ...); }, message.Parts(message));
}
void Take(ByteReader& bytes, List<CaptainCame>& captains) {
  while (!bytes.IsAtEnd()) Take(bytes, captains.emplace_back());
}

// Turns a number known only at run time into a type: each step compares it with one Kind and
// passes on to the next. For FromGame, 2 goes past EnterRoom and LeaveRoom and stops at ShowRoom;
// 4 runs past the end and throws.
template <class Any, size_t Kind = 0>
Any ReadAny(ByteReader& bytes, size_t kind) {
  if constexpr (Kind == std::variant_size_v<Any>) {
    throw FormatError("there is no such message");
  } else {
    if (kind != Kind) return ReadAny<Any, Kind + 1>(bytes, kind);
    std::variant_alternative_t<Kind, Any> message;
    Take(bytes, message);
    if (!bytes.IsAtEnd()) throw FormatError("a message is too long");
    return message;
  }
}

template <class Any>
Any ReadAny(std::string_view text) {
  ByteReader bytes(text);
  auto kind = bytes.Read<uint8_t>();
  return ReadAny<Any>(bytes, kind);
}

}  // namespace

std::string PlainName(std::string_view name) {
  std::string plain;
  while (!name.empty())
    if (char32_t character = NextCharacter(name); MayStandInName(character))
      AppendCharacter(plain, character);
  return plain;
}

// Trimmed twice, since cutting to length may leave a blank at the end. It may come out empty,
// which Relay::Enter shows as "?".
std::string FitName(std::string_view text) {
  return std::string(Trim(TextPrefix(Trim(PlainName(text)), RelayLimits::Name)));
}

std::string Write(const FromGame& message) { return WriteAny(message); }
std::string Write(const FromRelay& message) { return WriteAny(message); }
FromGame ReadFromGame(std::string_view bytes) { return ReadAny<FromGame>(bytes); }
FromRelay ReadFromRelay(std::string_view bytes) { return ReadAny<FromRelay>(bytes); }

std::string Write(const Hailed& message) { return std::string(Sign) + WriteAny(message); }

std::optional<Hailed> ReadHailed(std::string_view bytes) {
  // Whatever lacks the sign is left alone without an error, as anything may arrive from a machine
  // that has no line yet.
  if (!bytes.starts_with(Sign)) return {};
  try {
    return ReadAny<Hailed>(bytes.substr(Sign.size()));
  } catch (const FormatError&) {
    return {};
  }
}
