/*
 * Reads and writes the state of one sea. The first number of a file decides its form: zero or less
 * is kept unread, a huge one means text, and the rest is binary. Only the current form is written
 * field by field; the others go out with the bytes they came with.
 */
#include "game/save/map_state_file.h"

#include "engine/base/text.h"
#include "engine/data/bytes.h"

namespace {

// Four characters of a text, read as a number, are more than this.
constexpr int HighestVersion = 99999;
constexpr int CoarseFogCells = 32 * 16;
constexpr size_t LongestText = 64 << 10;

bool IsResolution(int width) {
  return width == 140 || width == 256 || width == 512 || width == 1024 || width == 2048;
}

// Reading stops at the first line that is no number. Two for the position and 32 * 16 = 512 for
// the fog make 514 that are needed; further ones survive only in the old bytes.
MapStateFile FromText(std::string_view text) {
  List<float> numbers;
  for (const std::string& line : SplitLines(text.substr(0, LongestText))) {
    auto number = ParseFloat(ReplaceAll(line, ",", "."));
    if (!number) break;
    numbers.push_back(*number);
  }
  if (numbers.Count() < 2 + CoarseFogCells) throw FormatError("it is no state of a map");
  return {.form = MapStateFile::Form::Text,
          .position = {numbers[0], numbers[1]},
          .coarseFog = {numbers.begin() + 2, numbers.begin() + 2 + CoarseFogCells},
          .oldBytes = std::string(text)};
}

MapStateFile FromBinary(int version, ByteReader& reader) {
  MapStateFile state{.version = version};
  // The caller has already taken the version, so the position is next. Each read moves the reader
  // on, so this order must match the one in which ToBytes writes.
  state.position.x = reader.Read<float>();
  state.position.y = reader.Read<float>();
  state.resolution = reader.Read<int>();
  if (!IsResolution(state.resolution)) throw FormatError("no fog is " + ToText(state.resolution) + " wide");
  state.fog = reader.ReadBytes(reader.Read<int>());
  return state;
}

}  // namespace

std::string MapStateFile::Name(int mapNumber) {
  if (mapNumber < 0 || mapNumber >= MapCount) ThrowIndexOutOfRange(mapNumber, MapCount);
  return "nw_save1" + ToText(mapNumber) + ".save";
}

std::string MapStateFile::ToBytes() const {
  if (form != Form::Current) return oldBytes;
  ByteWriter writer;
  writer.Write<int>(version);
  writer.Write<float>(position.x);
  writer.Write<float>(position.y);
  writer.Write<int>(resolution);
  writer.Write<int>(static_cast<int>(fog.size()));
  return writer.Bytes() + fog;
}

MapStateFile MapStateFile::FromBytes(std::string_view bytes) {
  if (bytes.size() > LargestSize) throw FormatError("no sea is that large");
  ByteReader reader(bytes);
  int version = reader.Read<int>();
  if (version <= 0) return {.form = Form::Unread, .version = version, .oldBytes = std::string(bytes)};
  // Even four spaces, read as a number, make 538976288, far above the limit. The text is then
  // parsed from its start again, not from behind these four bytes.
  MapStateFile state = version > HighestVersion ? FromText(bytes) : FromBinary(version, reader);
  if (!std::isfinite(state.position.x) || !std::isfinite(state.position.y))
    throw FormatError("the ship is nowhere");
  return state;
}
