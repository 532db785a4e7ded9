/*
 * Packs what captains tell each other into short strings of bits, and unpacks it again. The
 * overloads of Each list the values of every kind of message with their limits: run with a
 * ValueWriter they pack, run with a ValueReader they fill in a fresh message and throw FormatError
 * on what doesn't fit. Nothing marks where one value ends, so both games must go through the same
 * list in the same order and with the same limits. The kind goes first, in four bits for the
 * twelve kinds, and decides which Each follows.
 */
#include "game/online/room_messages.h"

#include <bit>
#include <cmath>
#include <cstdint>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/save/profile_records.h"
#include "game/ships/ship_list_loader.h"

namespace {

using KOR_global::SlotType;

// Values are written as steps from the lowest one, in as many bits as the highest needs: so a message is
// small, and can say little that makes no sense.
class ValueWriter {
 public:
  // The number must not exceed `most`, or its upper bits would be lost: Whole, Number, Switch and
  // Line see to that. A `most` of 11 takes 4 bits, one of 0 takes none.
  void Steps(const char*, uint64_t& steps, uint64_t most) { Put(steps, std::bit_width(most)); }
  // Goods are looked up only while reading. Look and Piece make these calls both ways, so the
  // writer has them too, and does nothing.
  void Goods(SlotType, int) {}
  void GoodsAt(int, SlotType) {}

  std::string bytes;

 private:
  // The lowest bit goes first, and no gap is left between values. A byte is added only when its
  // first bit comes, so the unused bits at the end stay 0.
  void Put(uint64_t bits, int count) {
    for (int i = 0; i < count; ++i, ++length) {
      if (length % 8 == 0) bytes += '\0';
      if (bits >> i & 1) bytes.back() = static_cast<char>(bytes.back() | 1 << length % 8);
    }
  }

  int length = 0;  // bits
};

// Takes the bits in the order in which ValueWriter put them. It holds only a view, so the bytes
// must outlive it.
class ValueReader {
 public:
  explicit ValueReader(std::string_view bytes) : bytes(bytes) {}

  void Steps(const char* name, uint64_t& steps, uint64_t most) {
    steps = Take(std::bit_width(most));
    // The bits can often say more than the limit allows: the 4 bits of a kind, whose highest step
    // is 11, also have room for 12 to 15.
    if (steps > most) throw FormatError(std::string("its ") + name + " is beyond all limits");
  }
  void Goods(SlotType kind, int number) {
    if (!TowarListLoad::singletone->Find(kind, number)) throw FormatError("it names goods that don't exist");
  }
  void GoodsAt(int place, SlotType kind) {
    if (!TowarListLoad::singletone->At(place, kind)) throw FormatError("it names goods that don't exist");
  }
  void ExpectEnd() const {
    // Rounded up to whole bytes: after 5 bits one byte is right, and its 3 spare bits are not
    // looked at. A second byte is refused.
    if (bytes.size() > (next + 7) / 8) throw FormatError("it is too long");
  }

 private:
  uint64_t Take(int count) {
    // This comes before the loop, so that no bit beyond the end is touched.
    if (next + static_cast<size_t>(count) > bytes.size() * 8) throw FormatError("it ends too early");
    uint64_t bits = 0;
    for (int i = 0; i < count; ++i, ++next)
      bits |= static_cast<uint64_t>(bytes[next / 8] >> next % 8 & 1) << i;
    return bits;
  }

  std::string_view bytes;
  size_t next = 0;  // bit
};

// ---- kinds of values

template <class Values>
void Whole(Values& values, const char* name, int& value, int low, int high) {
  // Reckoned in 64 bits, because the span from INT_MIN to INT_MAX overflows an int. For an
  // artefact, from -1 to 1000, -1 is step 0 and 1000 is step 1001, in 10 bits. While reading, the
  // steps reckoned here are overwritten by those from the message.
  auto steps = static_cast<uint64_t>(std::clamp(value, low, high) - 0LL - low);
  values.Steps(name, steps, static_cast<uint64_t>(0LL + high - low));
  value = static_cast<int>(static_cast<long long>(steps) + low);
}

// Rounds to the nearest step: a speed of 0.33 in steps of 0.05 is step 7, and arrives as 0.35.
// Angles are clamped like all else and not turned round, so a heading of -10 becomes 0 and not
// 350.
template <class Values>
void Number(Values& values, const char* name, float& value, float low, float high, float step) {
  auto most = static_cast<uint64_t>(std::lround((high - low) / step));
  // A clamp lets NaN through, and rounding that to a whole number has no defined result. NaN and
  // the infinities therefore go out as the lowest value.
  float near = std::isfinite(value) ? std::clamp(value, low, high) : low;
  auto steps = static_cast<uint64_t>(std::lround((near - low) / step));
  values.Steps(name, steps, most);
  value = low + static_cast<float>(steps) * step;
}

template <class Values>
void Switch(Values& values, bool& value) {
  uint64_t steps = value;
  values.Steps("switch", steps, 1);
  value = steps == 1;
}

// A number among the goods of that kind, or the one that stands for none.
template <class Values>
void Look(Values& values, const char* name, int& value, SlotType kind, int none) {
  constexpr int most = 1000;
  Whole(values, name, value, -1, most);
  // For the hull `none` is -2, which Whole never yields, so a hull is looked up whatever its
  // number.
  if (value != none) values.Goods(kind, value);
}

// Goods of that kind, by their place among all; or -1, where there may be none.
template <class Values>
void Piece(Values& values, const char* name, int& place, SlotType kind, int least) {
  constexpr int most = 1000;
  Whole(values, name, place, least, most);
  // Ammunition has a `least` of 0 and is therefore looked up each time; an artefact of -1 is let
  // through as none.
  if (place >= 0) values.GoodsAt(place, kind);
}

// One line, without line breaks and the like.
template <class Values>
void Line(Values& values, std::string& text, int longest) {
  constexpr int mostBytes = 4;  // of a character
  // Cut before its bytes are counted, so that the count keeps within four for each character.
  // While reading, the text is still empty here, and its length comes out of the bits.
  text = TextPrefix(text, longest);
  int count = static_cast<int>(text.size());
  Whole(values, "length", count, 0, longest * mostBytes);
  text.resize(static_cast<size_t>(count));
  for (char& letter : text) {
    uint64_t byte = static_cast<unsigned char>(letter);
    values.Steps("letter", byte, 255);
    // Compared as an unsigned number, so that bytes from 128 up, the parts of longer characters,
    // are not taken for control characters.
    letter = byte < ' ' ? ' ' : static_cast<char>(byte);
  }
  // The limit on bytes is not enough: a name of 40 characters may take 160 bytes, and those could
  // also hold 160 plain letters.
  if (TextLength(text) > longest) throw FormatError("its text is too long");
}

// ---- messages

template <class Values>
void Sea(Values& values, int& sea) {
  Whole(values, "sea", sea, 0, 3);
}

// On the seas, or some way beyond their edges.
template <class Values>
void Place(Values& values, Vec3& place) {
  constexpr float farEast = 1000, farNorth = 500, grain = 0.001f;
  // About 2,000,000 steps for x, in 21 bits, and half as many for z, in 20. The height is not
  // sent.
  Number(values, "place", place.x, -farEast, farEast, grain);
  Number(values, "place", place.z, -farNorth, farNorth, grain);
}

template <class Values>
void Each(Values& values, ShipPlace& where) {
  Sea(values, where.sea);
  Switch(values, where.isOnChart);
  Place(values, where.place);
  Number(values, "heading", where.heading, 0, 360, 0.1f);
}

// What the greatest ships reach with the best of everything, and some more.
constexpr int MostPoints = 20'000, MostArmour = 30, LongestHarm = 60, MostBalls = 80, MostPower = 400;

template <class Values>
void Id(Values& values, int& UniqueID) {
  // All 32 bits are in use, so no id is changed or refused.
  Whole(values, "id", UniqueID, INT_MIN, INT_MAX);
}

// Nobody can call a ship of the computer's or a tower his own.
template <class Values>
void IdOfCaptains(Values& values, int& UniqueID) {
  // These are 31 bits, and each pattern of them is a negative number, so reading can yield no
  // other. Writing turns 0 and above into -1.
  Whole(values, "id", UniqueID, INT_MIN, -1);
}

// A faction with its hostile kinds.
constexpr int MostSide = 599, LongestName = 40;

template <class Values>
void Handovers(Values& values, int& count) {
  Whole(values, "handovers", count, -1, ShipFate::Boarded);
}

// What a captain chooses.
template <class Values>
void EachOrnament(Values& values, ShipDescription& ship) {
  Look(values, "hull", ship.hullIndex, SlotType::SHIP, -2);
  Look(values, "coat of arms", ship.HerbIndex, SlotType::Herb, 0);
  Look(values, "paint", ship.CaseColor, SlotType::Case_color, 2);
  Look(values, "figurehead", ship.DecoInx_Nose, SlotType::decor_nose, -1);
  Look(values, "side", ship.DecoInx_Bort, SlotType::decor_bort, -1);
  Look(values, "aura", ship.DecoInx_Aura, SlotType::decor_aura, -1);
  Look(values, "water", ship.DecoInx_Watr, SlotType::decor_water, -1);
  Look(values, "wake", ship.DecoInx_Path, SlotType::decor_patch, -1);
}

// isCaptains and classIndex must stay ahead of the values that hang on them, since the reader has
// to know which ones follow. What is left out keeps its default from ShipDescription.
template <class Values>
void Each(Values& values, ShipDescription& ship) {
  Switch(values, ship.isCaptains);
  ship.isCaptains ? IdOfCaptains(values, ship.UniqueID) : Id(values, ship.UniqueID);
  Handovers(values, ship.handovers);
  // The width comes from the size of the catalogue. Where two games have catalogues of different
  // sizes it may differ, and all that follows would be read askew.
  Whole(values, "class", ship.classIndex, -1, ShipListLoader::SingletoneEnemy->ShipParams.Count() - 1);
  Each(values, ship.where);
  if (ship.isCaptains) {
    Look(values, "flag", ship.FlagIndex, SlotType::Flag, 10);
    Look(values, "faction", ship.FracIndex, SlotType::Fraction, -1);
    Switch(values, ship.isFriendly);
    Id(values, ship.opponent);
  } else {
    Whole(values, "flag", ship.FlagIndex, 0, MostSide);
    Whole(values, "side", ship.FracIndex, 0, MostSide);
    Line(values, ship.name, LongestName);
    Switch(values, ship.isLeft);
  }
  // A ship of the catalogue goes without her eight ornaments, even the hull.
  if (ship.classIndex < 0) EachOrnament(values, ship);
  for (int* most : {&ship.Max_HP_case, &ship.Max_HP_parus, &ship.Max_HP_team})
    Whole(values, "strength", *most, 1, MostPoints);
  for (int* armour : {&ship.DefenceCase, &ship.DefenceParus, &ship.DefenceTeam})
    Whole(values, "armour", *armour, -MostArmour, MostArmour);
  Number(values, "poison", ship.PoisonTimer, 0, LongestHarm, 0.5f);
  Number(values, "blindness", ship.BlindTimer, 0, LongestHarm, 0.5f);
  Switch(values, ship.FireOnShip);
  Switch(values, ship.ESC_SURREND);
}

template <class Values>
void Each(Values& values, ShipPose& pose) {
  Id(values, pose.UniqueID);
  Each(values, pose.where);
  Number(values, "speed", pose.Ship_TargetSpeed, 0, 1, 0.05f);
  for (int* points : {&pose.case_HP, &pose.parus_HP, &pose.team_HP})
    Whole(values, "strength", *points, 0, MostPoints);
  for (int& artefact : pose.artefacts) Piece(values, "artefact", artefact, SlotType::Artefact, -1);
  Switch(values, pose.isBoarded);
}

template <class Values>
void Each(Values& values, ShipFate& fate) {
  Id(values, fate.UniqueID);
  Handovers(values, fate.handovers);
  Id(values, fate.victor);
  for (int* points : {&fate.case_HP, &fate.parus_HP, &fate.team_HP})
    Whole(values, "strength", *points, 0, MostPoints);
}

template <class Values>
void Each(Values& values, TowerState& tower) {
  Id(values, tower.UniqueID);
  Each(values, tower.where);
  Whole(values, "strength", tower.case_HP, 0, MostPoints);
}

template <class Values>
void Each(Values& values, ChatLine& line) {
  Switch(values, line.isKey);
  Line(values, line.text, ChatLine::Longest);
}

template <class Values>
void Each(Values& values, VolleyFired& volley) {
  Switch(values, volley.isLeft);
  Id(values, volley.UniqueID_from);
  Id(values, volley.UniqueID_to);
  Piece(values, "ammunition", volley.CanonTovarIndx, SlotType::Canonballs, 0);
  Whole(values, "distance", volley.TargZone, 0, 2);
  Number(values, "precision", volley.Precission, 0, 100, 0.1f);
  Whole(values, "number of balls", volley.ZalpCount, 1, MostBalls);
}

template <class Values>
void Each(Values& values, ArtefactUsed& use) {
  Id(values, use.WhoUseID);
  Whole(values, "slot", use.slotUse, 0, 3);
  Number(values, "power", use.power, 0, MostPower, 1);
  // ArtefactUsed::Nobody, 50777, passes as an id like any other.
  for (int* target : {&use.OctTargID, &use.LotTargID, &use.flameTargID}) Id(values, *target);
}

template <class Values>
void Each(Values& values, ExperienceShared& gift) {
  Whole(values, "experience", gift.cnt, 1, 1000);
}

template <class Values>
void Each(Values& values, WeatherSet& weather) {
  Switch(values, weather.rains);
}

template <class Values>
void Each(Values& values, GateOpened& gate) {
  Sea(values, gate.sea);
  Place(values, gate.place);
}

template <class Values>
void Each(Values& values, ColossusCalled& call) {
  Sea(values, call.sea);
  Place(values, call.place);
  Whole(values, "number of strikes", call.cntAttack, 0, 2);
}

template <class Values>
void Each(Values& values, WaterspoutsMoved& news) {
  // 62,832 steps, in 16 bits. An angle beyond the full circle is cut to it, so it has to be
  // brought within 0 to 2 Pi before it gets here.
  for (float& rotation : news.rotations) Number(values, "rotation", rotation, 0, 2 * Pi, 0.0001f);
}

// A kind is known by its place in RoomMessage: to reorder the types there changes what the bytes
// mean.
constexpr int Kinds = std::variant_size_v<RoomMessage>;

// Turns a number known only at run time into a type: each instance compares it with its own Kind
// and hands it on to the next. Kind 2 passes instances 0 and 1, and the third reads a ChatLine.
// The throw at the end stops the recursion.
template <int Kind = 0>
RoomMessage ReadKind(int kind, ValueReader& values) {
  if constexpr (Kind < Kinds) {
    if (kind != Kind) return ReadKind<Kind + 1>(kind, values);
    std::variant_alternative_t<Kind, RoomMessage> message;
    Each(values, message);
    return message;
  }
  throw FormatError("nobody knows its kind");
}

}  // namespace

std::string RoomMessages::Write(const RoomMessage& message) {
  ValueWriter values;
  int kind = static_cast<int>(message.index());
  Whole(values, "kind", kind, 0, Kinds - 1);
  // Each clamps and rounds in place, so it gets a copy, and the caller's message stays as it was.
  std::visit([&values](auto copy) { Each(values, copy); }, message);
  return std::move(values.bytes);
}

// For example, weather is kind 6 and one switch, 5 bits in all: with rain that is the single byte
// 6 + 16 = 22. Only a FormatError becomes an empty result; other exceptions pass through.
std::optional<RoomMessage> RoomMessages::Read(std::string_view bytes) {
  try {
    ValueReader values(bytes);
    int kind = 0;
    Whole(values, "kind", kind, 0, Kinds - 1);
    RoomMessage message = ReadKind(kind, values);
    values.ExpectEnd();
    return message;
  } catch (const FormatError& error) {
    EngineLog::Warning(std::string("a captain's message was dropped: ") + error.what());
    return {};
  }
}

// Poses and waterspouts may get lost, as the next one replaces them. Descriptions and tower states
// go as Certain, although they are repeated too.
RoomService::Delivery RoomMessages::DeliveryOf(const RoomMessage& message) {
  bool isSoonRepeated =
      std::holds_alternative<ShipPose>(message) || std::holds_alternative<WaterspoutsMoved>(message);
  return isSoonRepeated ? RoomService::Delivery::Latest : RoomService::Delivery::Certain;
}

void RoomMessages::Tell(const RoomMessage& message) {
  RoomService::Current().Send(Write(message), DeliveryOf(message));
}
