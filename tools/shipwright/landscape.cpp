#include "tools/shipwright/landscape.h"

#include <algorithm>

#include "engine/base/text.h"
#include "game/world/land.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/joinery.h"
#include "tools/shipwright/plan.h"
#include "tools/shipwright/plant.h"

namespace {

constexpr float Deepest = -0.3f;  // no trough of a wave shows more

// Where somebody stands who has gone so far along +x and +z and then turned to that side.
Vec2 Turned(Vec2 place, int side) {
  for (; side > 0; --side) place = {place.y, -place.x};
  return place;
}

// The woods of a coast stand in groves, with clearings between them, and leave its peaks alone.
float WoodsOf(const Land& land, Vec2 place) {
  constexpr float highest = 2.2f, thinning = 0.8f;
  float woods = land.WoodsAt(place);
  if (!land.IsTile()) return woods;
  return woods * Clamp(0.8f + 3 * Land::Rolling(place * 0.55f + Vec2{43, 29}), 0.04f, 1.7f) *
         Clamp01((highest - land.HeightInland(place)) / thinning);
}

// Of the triangles of an island.
float SideOf(Grain grain) { return grain == Grain::Far ? 0.55f : Land::Grain; }

// The corners of a tile's triangles stand where two of these cross.
std::vector<float> LinesOfTile(Grain grain) {
  if (grain == Grain::Far)
    return {-6.2f, -5.65f, -5.2f, -4.6f, -4,    -3.35f, -2.7f, -2.05f, -1.35f, -0.7f, 0,
            0.7f,  1.35f,  2.05f, 2.7f,  3.35f, 4,      4.6f,  5.2f,   5.65f,  6.2f};
  constexpr int cells = 18;
  std::vector<float> lines;
  for (int i = 0; i <= cells; ++i) lines.push_back(Land::TileBank * (2 * Share(i, cells) - 1));
  return lines;
}

// Broken off long ago: no side of it is even, and none is sharp.
void AddBoulder(Part& ground, Chance& chance, Vec3 foot, float size, float deep = 0.5f) {
  constexpr int sides = 9;
  const Vec2 rings[] = {{0.9f, -deep - 0.7f}, {1.04f, 0.1f},  {0.96f, 0.4f},
                        {0.72f, 0.68f},       {0.36f, 0.82f}, {0, 0.85f}};
  const float turn = chance(0, 2 * Pi), lean = chance(0, 2 * Pi);
  std::vector<float> reach;
  for (int side = 0; side < sides; ++side) reach.push_back(size * chance(0.78f, 1.16f));
  ground.Tube(std::size(rings), sides, [&](int ring, int side) {
    float angle = turn - 2 * Pi * Share(side, sides),
          out = rings[ring].x * reach[static_cast<size_t>(side)] * chance(0.92f, 1.08f),
          up = rings[ring].y * size * (1 + 0.25f * rings[ring].x * std::cos(angle - lean));
    return Part::Knot{{foot + Vec3{std::sin(angle) * out, up, std::cos(angle) * out}}, {0, 1, 1, 1}};
  });
}

}  // namespace

// Triangles between rows that run to the right, each before the last one. What lies deep is left out.
void Landscape::Weave(Part& part, int columns, int rows, const Knots& knotAt) {
  std::vector<Part::Knot> all, used;
  std::vector<int> numbers(static_cast<size_t>(columns * rows), -1);
  std::vector<uint32_t> triangles;
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) all.push_back(knotAt(column, row));
  auto add = [&](std::initializer_list<int> corners) {
    if (std::ranges::all_of(corners, [&](int corner) {
          return all[static_cast<size_t>(corner)].corner.position.y < Deepest;
        }))
      return;
    for (int corner : corners) {
      int& number = numbers[static_cast<size_t>(corner)];
      if (number < 0) {
        number = static_cast<int>(used.size());
        used.push_back(all[static_cast<size_t>(corner)]);
      }
      triangles.push_back(static_cast<uint32_t>(number));
    }
  };
  auto apart = [&](int one, int other) {
    return (all[static_cast<size_t>(one)].corner.position - all[static_cast<size_t>(other)].corner.position)
        .LengthSquared();
  };
  for (int row = 0; row + 1 < rows; ++row)
    for (int column = 0; column + 1 < columns; ++column) {
      int near = row * columns + column, far = near + columns;
      // The shorter way across runs along a slope: the other one would cut its walls into blades.
      if (apart(near + 1, far) <= apart(near, far + 1)) {
        add({near, far, near + 1});
        add({far + 1, near + 1, far});
      } else {
        add({near, far, far + 1});
        add({far + 1, near + 1, near});
      }
    }
  part.Skin(used, triangles);
}

// Red says how thick the woods are, blue that it is bare rock.
// Its colour is a row of numbers, by the table in content/shaders/woods.glsl.
Part::Knot Landscape::KnotAt(Vec2 place, float height) const {
  return {{{place.x, height, place.y}},
          {Clamp01(WoodsOf(land, place)), 1, land.IsBare() ? 1.0f : 0.0f,
           std::min(Land::LevelAt(place, [&](Vec2 at) { return SeenAt(at); }), 0.99f)}};
}

float Landscape::SeenAt(Vec2 place) const {
  if (land.IsShore()) return land.ShoreAt(place);
  bool isInland = std::max(std::fabs(place.x), std::fabs(place.y)) < Land::TileBank + 0.01f;
  return land.IsTile() && isInland ? land.MountainAt(place) : land.HeightAt(place);
}

// Nothing grows on a wall of rock.
bool Landscape::HasTurf(Vec2 place) const {
  constexpr float steepest = 0.62f;
  return Land::LevelAt(place, [&](Vec2 at) { return SeenAt(at); }) > steepest;
}

// From afar a thin peak must not fall between two corners.
float Landscape::CornerAt(Vec2 place, Grain grain) const {
  float height = land.HeightAt(place);
  if (grain == Grain::Far && height > 0.3f)
    for (float turn = 0; turn < 2 * Pi; turn += Pi / 3)
      height = std::max(
          height, 0.95f * land.HeightAt(place + Vec2{std::sin(turn), std::cos(turn)} * (SideOf(grain) / 2)));
  return height;
}

float Landscape::GroundAt(Vec2 place, Grain grain) const {
  if (land.IsTile()) return std::min(SeenAt(place), BetweenLines(place, grain));
  if (grain == Grain::Near) return SeenAt(place);
  return Land::HeightBetween(place, SideOf(grain), [&](Vec2 corner) { return CornerAt(corner, grain); });
}

// Its triangles cut off the ridges of a tile. Either way across a square may be the one that was taken.
float Landscape::BetweenLines(Vec2 place, Grain grain) const {
  const std::vector<float> lines = LinesOfTile(grain);
  auto before = [&](float at) {
    auto next = std::ranges::upper_bound(lines, at) - lines.begin();
    return static_cast<size_t>(std::clamp<long>(next - 1, 0, static_cast<long>(lines.size()) - 2));
  };
  size_t column = before(place.x), row = before(place.y);
  auto heightOf = [&](size_t aside, size_t on) { return SeenAt({lines[column + aside], lines[row + on]}); };
  float x = (place.x - lines[column]) / (lines[column + 1] - lines[column]),
        y = (place.y - lines[row]) / (lines[row + 1] - lines[row]), low = heightOf(0, 0),
        right = heightOf(1, 0), far = heightOf(0, 1), beyond = heightOf(1, 1);
  float falling = x + y < 1 ? low + x * (right - low) + y * (far - low)
                            : beyond + (1 - x) * (far - beyond) + (1 - y) * (right - beyond),
        rising = x > y ? low + x * (right - low) + y * (beyond - right)
                       : low + y * (far - low) + x * (beyond - far);
  return std::min(falling, rising);
}

void Landscape::BuildIsland(Part& ground, Grain grain) const {
  const float side = SideOf(grain);
  int half = static_cast<int>(land.Reach() / side * 1.2f);
  Weave(ground, 3 * half, 2 * half, [&](int column, int row) {
    Vec2 place = Land::CornerAt(column - 3 * half / 2, row - half, side);
    return KnotAt(place, CornerAt(place, grain));
  });
}

// All but its shores. Beside another tile it ends within that one.
void Landscape::BuildTile(Part& ground) const {
  constexpr float skirt = 0.2f;
  const std::vector<float> lines = LinesOfTile(Grain::Near);
  const int last = static_cast<int>(lines.size()) + 1;
  Weave(ground, last + 1, last + 1, [&](int column, int row) {
    auto along = [&](int number) {
      return number == 0      ? lines.front() - skirt
             : number == last ? lines.back() + skirt
                              : lines[static_cast<size_t>(number - 1)];
    };
    Vec2 place{along(column), along(row)};
    bool isSkirt = std::max(std::fabs(place.x), std::fabs(place.y)) > Land::TileBank + skirt / 2;
    return KnotAt(place, isSkirt ? Deepest : SeenAt(place));
  });
}

void Landscape::BuildFarTile(Part& ground) const {
  const std::vector<float> lines = LinesOfTile(Grain::Far);
  const int count = static_cast<int>(lines.size());
  Weave(ground, count, count, [&](int column, int row) {
    Vec2 place{lines[static_cast<size_t>(column)], lines[static_cast<size_t>(row)]};
    return KnotAt(place, SeenAt(place));
  });
}

void Landscape::PlantWoods(Part& woods, Grain grain) const {
  float reach = land.IsTile() ? Land::TileBank : land.Reach() - 2;
  Chance chance(static_cast<unsigned>(land.Name().front()) * 31 + 7);
  // On an island one sees between the trees, so its woods are thicker.
  constexpr float thickWoods = 0.4f;
  const auto everywhere = static_cast<int>((land.IsTile() ? 20 : 9) * reach * reach),
             inWoods = land.IsTile() ? 0 : everywhere;
  int count = 0;
  std::vector<std::pair<Vec3, Plant>> plants;
  for (int tries = everywhere + inWoods; tries > 0; --tries) {
    Vec2 place{chance(-reach, reach), chance(-reach, reach)};
    float luck = chance(0, 1);
    if (tries <= inWoods && land.WoodsAt(place) < thickWoods) continue;
    if (!HasTurf(place)) continue;
    bool isInland = WoodsOf(land, place) > luck;
    if (!isInland && (land.IsTile() || land.PalmsAt(place) <= luck)) continue;
    Plant plant(chance, 0.3f, isInland ? 0.55f : 0.5f, !isInland);
    // A far coast shows two of three, which stand for the third one too.
    if (grain == Grain::Far && land.IsTile()) {
      if (++count % 3 == 0) continue;
      plant.size *= 1.2f;
    }
    plants.emplace_back(FootAt(place, grain), plant);
  }
  // Within a wood, crowns from afar reach into the ground; at its edge one sees trunks.
  constexpr float beside = 0.6f;
  constexpr int wood = 8;  // so many stand so near, itself among them
  for (auto& [foot, plant] : plants) {
    auto isNear = [&, at = foot](const auto& other) {
      return (other.first - at).LengthSquared() < beside * beside;
    };
    plant.Grow(woods, foot, std::ranges::count_if(plants, isNear) < wood ? Grain::Near : grain);
  }
}

// Outcrops and bushes on its slopes, where nobody builds: or islands would be smooth domes.
void Landscape::Roughen(Part& ground, Part& woods, Grain grain) const {
  const float reach = land.Reach() - 1;
  Chance chance(static_cast<unsigned>(land.Name().front()) * 37 + 11);
  for (auto tries = static_cast<int>(26 * reach * reach); tries > 0; --tries) {
    constexpr float aside = 0.15f, lowest = 0.3f, steepEnough = 0.4f, large = 0.3f;
    const Vec2 place{chance(-reach, reach), chance(-reach, reach)};
    const float height = land.HeightAt(place), size = chance(0.14f, 0.5f) * chance(0.6f, 1),
                luck = chance(0, 1);
    const Vec2 rise{land.HeightAt(place + Vec2{aside, 0}) - land.HeightAt(place - Vec2{aside, 0}),
                    land.HeightAt(place + Vec2{0, aside}) - land.HeightAt(place - Vec2{0, aside})};
    const bool isSlope = height > lowest && rise.Length() > 2 * aside * steepEnough;
    if (!isSlope || luck < 0.3f) continue;
    Plant bush(chance, 0.2f, 0.46f, false);
    Chance shape(static_cast<unsigned>(tries));
    if (luck > 0.82f) {
      // None hangs over the edge of a cliff.
      constexpr float sunk = 0.25f, deepest = 0.6f;
      float deep = (height - LowestAround(place, 1.2f * size, grain)) / size;
      if (deep < deepest && (grain == Grain::Near || size > large))
        AddBoulder(ground, shape, {place.x, height - sunk * size, place.y}, size, std::max(deep, 0.5f));
    } else if (HasTurf(place) && (grain == Grain::Near || bush.size > large)) {
      bush.Grow(woods, FootAt(place, grain), grain);
      // Some stand together.
      if (luck < 0.6f || grain == Grain::Far) continue;
      for (float turn : {bush.turn, bush.turn + 2})
        Plant(shape, 0.16f, 0.3f, false)
            .Grow(woods, FootAt(place + Vec2{std::sin(turn), std::cos(turn)} * (0.7f * bush.size), grain),
                  grain);
    }
  }
}

// What has broken off lies in the surf below its cliffs.
void Landscape::StrewRocks(Part& ground, Grain grain) const {
  const float reach = land.Reach() - 1;
  Chance chance(static_cast<unsigned>(land.Name().front()) * 41 + 3);
  for (auto tries = static_cast<int>(60 * reach * reach); tries > 0; --tries) {
    constexpr float deepest = -0.08f, beach = 0.04f, inland = 0.6f, cliff = 0.7f, large = 0.15f;
    const Vec2 place{chance(-reach, reach), chance(-reach, reach)};
    const float height = land.HeightAt(place), size = chance(0.06f, 0.2f);
    if (height < deepest || height > beach) continue;
    const float behind = land.HeightAt(place * (1 - inland / std::max(place.Length(), inland)));
    Chance shape(static_cast<unsigned>(tries));
    if (behind > cliff && (grain == Grain::Near || size > large))
      AddBoulder(ground, shape, {place.x, height, place.y}, size);
  }
}

// On a slope that of its lower side.
Vec3 Landscape::FootAt(Vec2 place, Grain grain) const {
  return {place.x, LowestAround(place, land.IsTile() ? 0.2f : 0.14f, grain) - 0.02f, place.y};
}

float Landscape::LowestAround(Vec2 place, float wide, Grain grain) const {
  float lowest = 1000;
  for (Vec2 aside : {Vec2{wide, 0}, Vec2{-wide, 0}, Vec2{0, wide}, Vec2{0, -wide}})
    lowest = std::min(lowest, GroundAt(place + aside, grain));
  return lowest;
}

void Landscape::Build(Draft& model, Grain grain) const {
  Part& ground = model.Add("Land", "land");
  if (!land.IsTile())
    BuildIsland(ground, grain);
  else if (grain == Grain::Near)
    BuildTile(ground);
  else
    BuildFarTile(ground);
  Part woods("Woods", "woods");
  PlantWoods(woods, grain);
  if (!land.IsTile() && !land.IsBare()) Roughen(ground, woods, grain);
  if (!land.IsTile()) StrewRocks(ground, grain);
  if (!woods.IsEmpty()) model.Add("Woods", "woods").Join(woods);
}

void Landscape::BuildShore(Draft& model) const {
  // It goes on around both corners, and sinks little by little below the one that may lie there, whose
  // corners stand at the same places. Where there is none, it ends under water.
  constexpr int alongside = 28, beyondCorner = 8, columns = alongside + 2 * beyondCorner + 1;
  constexpr float sunk = 0.04f, sinking = 1.6f, end = 0.5f;
  constexpr float inland[] = {2, 1.4f, 1, 0.7f, 0.45f, 0.22f, 0, -0.2f, -0.45f, -0.9f};
  constexpr float buried = 0.12f;  // its inner rim, below the tile
  Part& ground = model.Add("Land", "land");
  Weave(ground, columns, std::size(inland), [&](int column, int row) {
    float out = Land::TileShore - inland[row],
          along = (2 * Share(column - beyondCorner, alongside) - 1) * out;
    float beyond = std::max(std::fabs(along) - out, 0.0f);
    Vec2 place = Land::OnTile(Turned({Clamp(along, -out, out), out - beyond}, land.Side()));
    return KnotAt(place, SeenAt(place) - (row == 0 ? buried : 0) - sunk * SmoothStep(0, sinking, beyond) -
                             (std::min(column, columns - 1 - column) == 0 ? end : 0));
  });

  Part& woods = model.Add("Woods", "woods");
  Chance chance(static_cast<unsigned>(land.Name().front() * 4 + land.Side()));
  for (int tries = 90; tries > 0; --tries) {
    float out = Land::TileShore - chance(-0.4f, 0.9f);
    Vec2 place = Turned({chance(-out, out), out}, land.Side());
    float height = SeenAt(place), luck = chance(0, 1);
    if (!HasTurf(place)) continue;
    constexpr float surf = -0.06f;
    Vec3 foot{place.x, height - 0.03f, place.y};
    if (land.PalmsAt(place) * 0.7f > luck)
      Plant(chance, 0.32f, 0.5f, true).Grow(woods, foot, Grain::Near);
    else if (height > surf && height < -surf && luck > 0.85f)
      AddBoulder(ground, chance, foot, chance(0.06f, 0.24f));
  }
}

void Landscape::WriteGround(Tag ground) const {
  constexpr int columns = 29;
  float reach = land.Reach();
  std::string heights;
  for (int row = 0; row < columns; ++row)
    for (int column = 0; column < columns; ++column) {
      Vec2 place = (Vec2{Share(column, columns - 1), Share(row, columns - 1)} * 2 - Vec2{1, 1}) * reach;
      heights += (heights.empty() ? "" : " ") + ToText(RoundEven(land.HeightAt(place) * 100));
    }
  ground.Set("reach", reach).Set("heights", heights);
}
