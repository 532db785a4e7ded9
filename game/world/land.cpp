#include "game/world/land.h"

#include <algorithm>
#include <cstdint>
#include <map>

#include "engine/assets/asset.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/data/files.h"

namespace {

constexpr float Corner = 1.2f;  // the radius of a tile's corners

// From 0 to 1 without a corner at either end.
float Smooth(float share) {
  share = Clamp01(share);
  return share * share * (3 - 2 * share);
}

// The larger one; where they are as near as `width`, a round way from one to the other.
float Joined(float a, float b, float width) {
  float share = Clamp01(0.5f + 0.5f * (b - a) / width);
  return Lerp(a, b, share) + width * share * (1 - share);
}

}  // namespace

// ---- its shape

float Land::ChanceAt(int x, int y) {
  auto mixed = static_cast<uint32_t>(x) * 0x9E3779B1u ^ static_cast<uint32_t>(y) * 0x85EBCA77u;
  mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
  mixed = (mixed ^ mixed >> 12) * 0x297A2D39u;
  return static_cast<float>((mixed ^ mixed >> 15) >> 8) / 16777216;
}

float Land::Rolling(Vec2 place) {
  float x = std::floor(place.x), y = std::floor(place.y);
  float alongX = Smooth(place.x - x), alongY = Smooth(place.y - y);
  int column = static_cast<int>(x), row = static_cast<int>(y);
  float low = Lerp(ChanceAt(column, row), ChanceAt(column + 1, row), alongX),
        high = Lerp(ChanceAt(column, row + 1), ChanceAt(column + 1, row + 1), alongX);
  return Lerp(low, high, alongY) * 2 - 1;
}

Vec2 Land::CornerAt(int column, int row, float grain) {
  return Vec2{static_cast<float>(column) + static_cast<float>(row) * 0.5f,
              static_cast<float>(row) * RowHeight} *
         grain;
}

void Land::SetName(const std::string& newName) {
  name = newName;
  float number = 0;
  for (char letter : name) number += static_cast<float>(letter);
  luck = {number * 0.37f, number * 1.73f};
}

Vec2 Land::OnTile(Vec2 place) {
  constexpr float straight = TileShore - Corner;
  Vec2 beyond{std::fabs(place.x) - straight, std::fabs(place.y) - straight};
  if (beyond.x <= 0 || beyond.y <= 0) return place;
  beyond *= std::max(beyond.x, beyond.y) / beyond.Length();
  return {std::copysign(straight + beyond.x, place.x), std::copysign(straight + beyond.y, place.y)};
}

float Land::WayTo(const Stroke& stroke, Vec2 place) {
  Vec2 along = stroke.to - stroke.from, way = place - stroke.from;
  float length = along.LengthSquared();
  return (way - along * (length > 0 ? Clamp01(Dot(way, along) / length) : 0)).Length();
}

// To the nearest shore; below 0 out at sea.
float Land::WayInland(Vec2 place) const {
  float inland = -1000;
  if (isTile) {
    Vec2 beyond{std::fabs(place.x) - TileShore + Corner, std::fabs(place.y) - TileShore + Corner};
    inland = Corner - std::min(std::max(beyond.x, beyond.y), 0.0f) -
             Vec2{std::max(beyond.x, 0.0f), std::max(beyond.y, 0.0f)}.Length();
    return inland + 0.14f * RollingAt(place * 0.9f) + 0.3f * CapeAt(place);
  }
  for (const Stroke& piece : ground) inland = Joined(inland, piece.width - WayTo(piece, place), 0.5f);
  // A large island has capes and coves.
  if (IsExplored()) inland += 1.1f * RollingAt(place * 0.24f) + 0.55f * RollingAt(place * 0.53f);
  for (const Stroke& bay : bays) inland = -Joined(-inland, bay.width - WayTo(bay, place), 0.3f);
  return inland + 0.22f * RollingAt(place * 0.8f) + 0.1f * RollingAt(place * 2.1f);
}

Land Land::ShoreOn(int newSide) const {
  Land shore = *this;
  shore.side = newSide;
  return shore;
}

bool Land::IsOnSide(Vec2 place) const {
  Vec2 ways[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
  return side == All || Dot(place, ways[side]) >= std::max(std::fabs(place.x), std::fabs(place.y));
}

// From 0 to 1: here and there the shore of a tile is a cliff that stands out into the sea. It ends well
// before the corner, where another tile may go on.
float Land::CapeAt(Vec2 place) const {
  if (crest <= 0) return 0;
  float toCorner = std::fabs(std::fabs(place.x) - std::fabs(place.y));
  return Smooth(0.45f + 2.8f * RollingAt(place * 0.45f)) * Smooth((toCorner - 1.4f) / 1.2f);
}

// No mountain is a pyramid: it rises in walls of rock, with ledges between them.
float Land::Rugged(Vec2 place, float height, float lean) {
  constexpr float step = 1.05f;
  float high = Clamp01((height - 0.7f) / 1.2f);
  height += high * (0.3f * Rolling(place * 1.3f + Vec2{7, 3}) + 0.2f * Rolling(place * 2.9f));
  float steps = height / step + lean + 0.7f * Rolling(place * 0.45f + Vec2{19, 5}),
        within = steps - std::floor(steps);
  return height + high * step * (Smooth((within - 0.3f) / 0.3f) - within);
}

float Land::HeightInland(Vec2 place, float inland) const {
  float height = 0;
  for (const Stroke& hill : hills) {
    // No mountain is a cone: it has buttresses, and leans over.
    Vec2 from = place, part = place * (1.4f / hill.width);
    if (!IsExplored())
      from += Vec2{RollingAt(part), RollingAt(part + Vec2{11, 7})} *
              ((0.2f + 0.35f * rough) * hill.width * Clamp01(hill.height - 1.3f) * OutOfGlades(place));
    // The rougher it is, the more pointed.
    float away = WayTo(hill, from) / hill.width, squared = away * away;
    float peak = std::exp(-1.6f * away * std::sqrt(away)), dome = 1 / (1 + 1.6f * squared * squared);
    height += hill.height * Lerp(dome, peak, std::min(rough * 1.2f, 1.0f));
  }
  // The tiles beside it know nothing of its hills.
  if (isTile) height *= Smooth((TileBank - std::max(std::fabs(place.x), std::fabs(place.y))) / 1.3f);
  // Shoulders, and gullies between them.
  height *= 1 + rough * 0.45f * RollingAt(place * 1.4f);
  // From nearby one would see that these are rings.
  if (!IsExplored())
    height *= 1 - (0.15f + 0.3f * rough) * Smooth(1 - 3 * std::fabs(RollingAt(place * 1.1f + Vec2{5, 9})));
  height += plain * (1 + 0.4f * Clamp(inland, 0, 2.5f)) + rough * 0.1f * RollingAt(place * 2.7f);
  if (top > 0) height = -Joined(-height, -top - 0.08f * RollingAt(place * 1.2f), 0.2f);
  if (steps > 0) {
    float step = std::floor(height / steps);
    height = (step + Smooth((height / steps - step) * 2.4f - 0.7f)) * steps;
  }
  return height;
}

float Land::SurfaceAt(Vec2 place) const {
  constexpr float steep = 0.2f, leaning = 0.5f;
  float inland = WayInland(place);
  if (inland < 0) return inland * (shelf - 0.16f * inland);
  float sand = beach * Clamp(0.65f + 0.9f * RollingAt(place * 0.45f), 0.1f, 1);
  // On a tile it ends where the land behind the shore begins.
  float bank = isTile ? 0.7f - sand : Lerp(1.7f, steep, cliffs), height = HeightInland(place, inland);
  // No wall is so sheer that only one row of corners stands on it.
  if (!IsExplored()) bank = std::max(bank, std::min(leaning * height, 0.7f));
  if (float cape = IsOnSide(place) ? CapeAt(place) : 0; cape > 0) {
    // The sea breaks against its foot, and saddles part its top.
    float cleft = Smooth(1 - 1.6f * std::fabs(RollingAt(place * 0.9f + Vec2{3, 17})));
    height += crest * cape * (2 - cape) * Smooth((1.9f - inland) / 1.1f) *
              (1 + 0.5f * RollingAt(place * 1.9f)) * (1 - 0.35f * cleft);
    // Its ends too stand in the sea: on a beach they would look like boulders set down.
    float foot = Smooth(4 * cape);
    sand *= 1 - foot;
    bank = Lerp(bank, steep, foot);
  }
  // Where somebody builds on an island, its height is as its measures say.
  if (!isTile && !IsExplored())
    height = Lerp(height, Rugged(place, height), OutOfGlades(place) * Clamp01(height - 1));
  return 0.13f * std::min(inland, sand) + height * Smooth((inland - sand) / bank);
}

float Land::ShoreAt(Vec2 place) const { return SurfaceAt(place) + MountainAt(place) - HeightInland(place); }

float Land::HeightAt(Vec2 place) const {
  return HeightBetween(place, Grain, [this](Vec2 corner) { return SurfaceAt(corner); });
}

float Land::Reach() const {
  constexpr float shallows = 2.4f;
  if (isTile) return TileShore + shallows;
  float reach = 0;
  for (const Stroke& piece : ground)
    for (Vec2 end : {piece.from, piece.to})
      reach = std::max({reach, std::fabs(end.x) + piece.width, std::fabs(end.y) + piece.width});
  return reach + shallows;
}

// 0 where nothing shall grow.
float Land::OutOfGlades(Vec2 place) const {
  float out = 1;
  for (const Stroke& glade : glades) out = std::min(out, 1 - Smooth((glade.width - WayTo(glade, place)) * 4));
  return out;
}

float Land::PalmsAt(Vec2 place) const {
  float height = HeightAt(place);
  return woods * OutOfGlades(place) * Smooth((height - 0.03f) * 40) * Smooth((0.22f - height) * 20) *
         Smooth(0.6f + 0.9f * RollingAt(place * 0.9f));
}

float Land::WoodsAt(Vec2 place) const {
  constexpr float aside = 0.15f;
  float height = HeightAt(place);
  float slope =
      Vec2{HeightAt(place + Vec2{aside, 0}) - height, HeightAt(place + Vec2{0, aside}) - height}.Length() /
      aside;
  return WoodsOn(place, height, slope);
}

float Land::WoodsOn(Vec2 place, float height, float slope) const {
  constexpr float steepest = 1.8f;
  return woods * Smooth((height - 0.12f) * 8) * Smooth((steepest - slope) * 3) * OutOfGlades(place) *
         Smooth(0.75f + 0.9f * RollingAt(place * 0.7f + Vec2{31, 17}));
}

// ---- its measures

class LandReader {
 public:
  // False when the word makes no sense.
  static bool Take(Land& land, std::string_view word) {
    using Strokes = std::vector<Land::Stroke> Land::*;
    static const std::map<std::string, float Land::*, std::less<>> measures = {
        {"beach", &Land::beach}, {"cliffs", &Land::cliffs}, {"plain", &Land::plain},
        {"rough", &Land::rough}, {"woods", &Land::woods},   {"top", &Land::top},
        {"steps", &Land::steps}, {"crest", &Land::crest},   {"shelf", &Land::shelf}};
    static const std::map<std::string, Strokes, std::less<>> strokes = {
        {"ground", &Land::ground}, {"bay", &Land::bays}, {"hill", &Land::hills}, {"glade", &Land::glades}};

    if (word == "tile") return land.isTile = true;
    size_t sign = std::min(word.find('='), word.size() - 1);
    std::vector<float> numbers;
    for (const std::string& text : Split(word.substr(sign + 1), '/')) {
      auto number = ParseFloat(text);
      if (!number) return false;
      numbers.push_back(*number);
    }
    std::string_view name = word.substr(0, sign);
    if (numbers.size() == 2) {
      Vec2 place{numbers[0], numbers[1]};
      if (name == "on-chart") return land.onChart = place, true;
      if (name == "place") return land.places.push_back(place), true;
      if (name == "landing") return land.landings.push_back(place), true;
    }
    if (auto measure = measures.find(name); measure != measures.end() && numbers.size() == 1) {
      land.*measure->second = numbers[0];
      return true;
    }
    auto known = strokes.find(name);
    return known != strokes.end() && AddStroke(land.*known->second, numbers, name == "hill");
  }

 private:
  // X/Z/WIDTH, for a hill its height, and then perhaps the place where it ends.
  static bool AddStroke(std::vector<Land::Stroke>& strokes, const std::vector<float>& numbers, bool isHill) {
    size_t own = isHill ? 4 : 3;
    if (numbers.size() != own && numbers.size() != own + 2) return false;
    Vec2 from{numbers[0], numbers[1]},
        to = numbers.size() > own ? Vec2{numbers[own], numbers[own + 1]} : from;
    strokes.push_back({from, to, numbers[2], isHill ? numbers[3] : 0});
    return numbers[2] > 0;
  }
};

std::vector<Land> Land::Read(const std::string& text) {
  std::vector<Land> lands;
  int number = 0;
  for (const std::string& line : SplitLines(text)) {
    ++number;
    if (Trim(line).empty() || line[0] == '#') continue;
    auto fail = [&](const std::string& what) {
      throw FormatError("lands.txt:" + ToText(number) + ": " + what);
    };
    bool isName = line[0] != ' ';
    if (!isName && lands.empty()) fail("there is no land before this line");
    for (const std::string& word : Split(Trim(line), ' ')) {
      if (word.empty()) continue;
      if (isName)
        lands.emplace_back().SetName(word);
      else if (!LandReader::Take(lands.back(), word))
        fail("\"" + word + "\" makes no sense");
      isName = false;
    }
  }
  return lands;
}

const Land& Land::Called(const std::string& name) {
  static const std::vector<Land> lands = Read(Files::Read(Assets::Root() + "models/lands.txt"));
  auto land = std::ranges::find(lands, name, &Land::Name);
  if (land == lands.end()) throw GameError("there is no land \"" + name + "\" in lands.txt");
  return *land;
}
