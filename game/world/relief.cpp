/*
 * Reckons an island's ground on a square net of corners, and answers for places between them. The
 * constructor sizes the net, then ReliefMaker fills it: raw surface, beaches, clearings, paths,
 * clearings again, and last the woods. Each stage reads the heights that the former left, so their
 * order matters. The questions asked later only blend the finished corners of one cell.
 */
#include "game/world/relief.h"

#include <algorithm>
#include <queue>
#include <ranges>

#include "engine/assets/asset.h"
#include "engine/data/files.h"
#include "game/world/land.h"
#include "game/world/once_per_island.h"

namespace {

constexpr float PerUnit = 2000;  // as the net counts heights

// From 0 in valleys to 1 on sharp crests.
float CrestsAt(Vec2 place) {
  // The strengths 0.5, 0.25, 0.125 and 0.0625 add up to 0.9375, so the sum stays below 1 while
  // Rolling keeps within -1 and 1. A crest stands where Rolling passes through 0, and squaring
  // narrows it.
  float crests = 0, strength = 0.5f;
  place += Vec2{Land::Rolling(place * 0.6f), Land::Rolling(place * 0.6f + Vec2{70, 30})} * 0.7f;
  for (int i = 0; i < 4; ++i) {
    float crest = 1 - std::fabs(Land::Rolling(place));
    crests += crest * crest * strength;
    strength *= 0.5f;
    // Turns the place and doubles its scale, as 1.6 and 1.2 make a length of 2. The turn and the
    // shift keep the finer crests from lining up with the coarser ones.
    place = Vec2{place.x * 1.6f + place.y * 1.2f, place.y * 1.6f - place.x * 1.2f} + Vec2{13, 7};
  }
  return crests;
}

// Of a path, so near to its middle.
float Trodden(float way) { return 1 - SmoothStep(0.03f, 0.18f, (1 - way) * Relief::Wayside); }

}  // namespace

// Lays beaches, clearings and paths into the land that the measures describe.
class ReliefMaker {
 public:
  // Takes `columns` from the relief, which must have its reach and columns by now.
  ReliefMaker(Relief& relief, const Land& land) : relief(relief), land(land), columns(relief.columns) {}

  void Make() {
    // Corners are pushed row by row, so that a corner's number is row * columns + column
    // everywhere.
    ForEachCorner([&](Vec2 place) { heights.push_back(SurfaceAt(place)); });
    for (Vec2 sea : land.Landings()) relief.landings.push_back(LayBeach(sea));
    for (Vec2 place : relief.places) {
      // At least 0.09, so that a clearing in low land still lies above the water.
      clearings.push_back(std::max(MeanAround(place, 0.8f), 0.09f));
      Level(place, clearings.back(), 0.85f, 2);
    }
    // Corners that no path comes near keep this 0.
    relief.ways.assign(heights.size(), 0);
    LayPaths();
    // The paths have pulled at the ground up to 1.1 around them, so the clearings are levelled
    // once more, to the same heights but less broadly.
    for (size_t i = 0; i < clearings.size(); ++i) Level(relief.places[i], clearings[i], 0.75f, 1.2f);
    for (float height : heights)
      relief.heights.push_back(static_cast<int16_t>(RoundEven(Clamp(height, -16, 16) * PerUnit)));
    // Needs the final heights for the slopes, and the ways to keep the paths free.
    ForEachCorner([&](Vec2 place) { relief.woods.push_back(WoodsOf(place)); });
  }

 private:
  struct Step {
    Vec2 place;
    float height;
  };

  template <class Do>
  void ForEachCorner(Do call) {
    for (int row = 0; row < columns; ++row)
      for (int column = 0; column < columns; ++column) call(PlaceOf(column, row));
  }
  Vec2 PlaceOf(int column, int row) const {
    return Vec2{static_cast<float>(column), static_cast<float>(row)} * Relief::Grain -
           Vec2{relief.reach, relief.reach};
  }
  // Rounds to the nearest corner, and a place outside gets one on the border. With a reach of 6.1,
  // 0.04 becomes 61.4 and so column 61, the middle one.
  size_t NumberOf(Vec2 place) const {
    auto along = [&](float way) {
      return std::clamp(RoundEven((way + relief.reach) / Relief::Grain), 0, columns - 1);
    };
    return static_cast<size_t>(along(place.y) * columns + along(place.x));
  }
  float HeightAt(Vec2 place) const { return heights[NumberOf(place)]; }
  // Rise over run, from two corners further on along each axis: rises of 0.06 and 0.08 make 0.1
  // over 0.2, a slope of 0.5.
  float SlopeAt(Vec2 place) const {
    constexpr float aside = 2 * Relief::Grain;
    float height = HeightAt(place);
    return Vec2{HeightAt(place + Vec2{aside, 0}) - height, HeightAt(place + Vec2{0, aside}) - height}
               .Length() /
           aside;
  }

  // Calls with the number of each corner that is nearer to the place than `width`, and how far it is.
  template <class Do>
  void Around(Vec2 place, float width, Do call) const {
    // One corner more than the width holds, because the middle is itself rounded; the exact
    // distance then decides. A width of 0.25 looks at 3 corners to each side.
    int reach = static_cast<int>(width / Relief::Grain) + 1, middle = static_cast<int>(NumberOf(place));
    int row = middle / columns, column = middle % columns;
    for (int y = std::max(row - reach, 0); y <= std::min(row + reach, columns - 1); ++y)
      for (int x = std::max(column - reach, 0); x <= std::min(column + reach, columns - 1); ++x)
        if (float away = (PlaceOf(x, y) - place).Length(); away < width)
          call(static_cast<size_t>(y * columns + x), away);
  }

  // Hills have crests and gullies, the plain is uneven under the feet, and a broad belt of shallows shines
  // all around.
  float SurfaceAt(Vec2 place) const {
    float height = land.SurfaceAt(place);
    if (height <= 0) return height * 0.45f;
    float high = SmoothStep(0.45f, 2.2f, height);
    // Where the land is high, the factor runs from 0.45 in valleys to 1.55 on full crests. It
    // stays above 0, so no gully cuts down to the sea.
    height *= 1 + high * (1.1f * CrestsAt(place * 0.9f) - 0.55f);
    return height + 0.025f * SmoothStep(0.05f, 0.3f, height) *
                        (Land::Rolling(place * 2.3f) + 0.5f * Land::Rolling(place * 5.1f));
  }

  // Needs a corner within `width`, or it would divide by 0. The widths used here, 0.8 and 0.45,
  // are several times Grain.
  float MeanAround(Vec2 place, float width) const {
    float sum = 0, count = 0;
    Around(place, width, [&](size_t corner, float) {
      sum += heights[corner];
      ++count;
    });
    return sum / count;
  }
  // Wholly `height` up to `flat`, and unchanged from `soft` on.
  void Level(Vec2 place, float height, float flat, float soft) {
    Around(place, soft, [&](size_t corner, float away) {
      heights[corner] = Lerp(height, heights[corner], SmoothStep(flat, soft, away));
    });
  }

  // On the shore that is nearest to this place at sea.
  Relief::Landing LayBeach(Vec2 sea) {
    constexpr float steepness = 0.14f, wide = 2.2f, toShip = 1.2f, inland = 0.3f;
    Vec2 shore = sea;
    // Looks at the whole net for the nearest corner above water, as the land may have any outline.
    for (float nearest = 1000; int i : std::views::iota(0, columns * columns)) {
      Vec2 place = PlaceOf(i % columns, i / columns);
      if (float away = (place - sea).Length(); away < nearest && heights[static_cast<size_t>(i)] > 0) {
        nearest = away;
        shore = place;
      }
    }
    Vec2 out = (sea - shore) / (sea - shore).Length();
    Around(shore, wide, [&](size_t corner, float away) {
      Vec2 place = PlaceOf(static_cast<int>(corner) % columns, static_cast<int>(corner) / columns);
      // A plane through the shore that falls towards the sea, twice as steeply under water: one
      // unit inland it is 0.14 high, one unit out 0.28 deep. It blends into the old ground between
      // 0.66 and 2.2.
      float beach = -steepness * Dot(place - shore, out);
      if (beach < 0) beach *= 2;
      heights[corner] = Lerp(beach, heights[corner], SmoothStep(0.3f * wide, wide, away));
    });
    return {shore - out * inland, shore + out * toShip};
  }

  // ---- paths

  void LayPaths() {
    // All paths are found before any is trodden, so that none depends on the changes another makes
    // to the ground.
    std::vector<std::vector<Step>> all;
    for (size_t i = 0; i + 1 < relief.places.size(); ++i)
      all.push_back(PathBetween(relief.places[i], clearings[i], relief.places[i + 1], clearings[i + 1]));
    for (const Relief::Landing& landing : relief.landings) {
      auto nearest = std::ranges::min_element(
          relief.places, {}, [&](Vec2 place) { return (place - landing.ashore).LengthSquared(); });
      all.push_back(PathBetween(landing.ashore, HeightAt(landing.ashore), *nearest,
                                clearings[static_cast<size_t>(nearest - relief.places.begin())]));
    }
    TreadPaths(all);
  }

  // The ground becomes as high as the path, and rises or falls softly beside it.
  void TreadPaths(const std::vector<std::vector<Step>>& all) {
    constexpr float level = 0.16f, soft = 1.1f, width = 0.25f;
    struct Influence {
      float sum = 0, weight = 0, nearest = soft;
    };
    // Each corner gathers a weighted mean of the path heights around it, so that where paths meet
    // they blend instead of the last one winning.
    std::vector<Influence> influences(heights.size());
    for (const std::vector<Step>& path : all)
      for (const Step& step : path)
        Around(step.place, soft, [&](size_t corner, float away) {
          Influence& influence = influences[corner];
          float weight = std::exp(-away * away / (width * width));
          influence.sum += weight * step.height;
          influence.weight += weight;
          influence.nearest = std::min(influence.nearest, away);
        });
    for (size_t i = 0; i < heights.size(); ++i) {
      const Influence& influence = influences[i];
      // Without a step nearby the weight is 0 and there is no mean to take. Within `soft` the
      // weight is tiny at the rim, about e to the -19, but not 0.
      if (influence.nearest >= soft) continue;
      heights[i] =
          Lerp(influence.sum / influence.weight, heights[i], SmoothStep(level, soft, influence.nearest));
      // This reaches less far than the change of height: 0.1 from the middle gives 191, and 0.4 or
      // more gives 0.
      relief.ways[i] = static_cast<uint8_t>(255 * Clamp01(1 - influence.nearest / Relief::Wayside));
    }
  }

  // The path follows the mean ground, but is bound to the given heights at its ends, kept out of
  // the water and limited in steepness.
  std::vector<Step> PathBetween(Vec2 from, float fromHeight, Vec2 to, float toHeight) const {
    constexpr float steepest = 0.42f, lowest = 0.05f;
    std::vector<Step> path;
    for (Vec2 place : Smoothed(EasiestWay(from, to))) path.push_back({place, MeanAround(place, 0.45f)});
    path.front().height = fromHeight;
    path.back().height = toHeight;
    // Allows a rise or fall of 0.42 per unit of length, so 0.042 between places 0.1 apart. Since
    // neighbours are at least `lowest`, this never pushes a step below that.
    auto keepNear = [&](size_t i, size_t before) {
      float most = steepest * (path[i].place - path[before].place).Length();
      path[i].height = Clamp(path[i].height, path[before].height - most, path[before].height + most);
    };
    for (Step& step : path) step.height = std::max(step.height, lowest);
    // From both ends, so that either is met.
    for (size_t i = 1; i + 1 < path.size(); ++i) keepNear(i, i - 1);
    // There are always two places or more, so size() - 2 can't wrap around.
    for (size_t i = path.size() - 2; i > 0; --i) keepNear(i, i + 1);
    return path;
  }

  // Of a step: it grows with its length, up and down hill and through water, and no path is straight.
  float HardshipOf(Vec2 from, Vec2 to) const {
    float length = (to - from).Length(), height = HeightAt(to);
    float rise = height - HeightAt(from), aside = SlopeAt(to);
    // Water costs so much that a path crosses it only where the way around is far longer; the low
    // strip along the shore is merely disliked.
    float water = height < 0 ? 30 : height < 0.08f ? 1.5f : 0;
    // The rise counts squared, so the same climb over twice the length costs half, and paths wind
    // uphill. The lower bound on the length matters when a node is compared with itself: 0 / 0
    // would pass the test for a cheaper way and make the node its own predecessor.
    return length * (1 + water + 3 * aside * aside + 0.5f * Land::Rolling(to * 0.4f)) +
           14 * rise * rise / std::max(length, Relief::Grain);
  }

  // Around hills and bays, in steps that are coarser than the net.
  std::vector<Vec2> EasiestWay(Vec2 from, Vec2 to) const {
    // Nodes lie 0.4 apart, on every fourth corner. The cheapest open node is taken first until
    // that is the end, which relies on no step having a negative cost.
    constexpr int coarse = 4;
    int line = (columns - 1) / coarse + 1;
    auto placeOf = [&](int node) { return PlaceOf(node % line * coarse, node / line * coarse); };
    auto nodeAt = [&](Vec2 place) {
      auto along = [&](float way) { return RoundEven((way + relief.reach) / (coarse * Relief::Grain)); };
      return along(place.y) * line + along(place.x);
    };
    int start = nodeAt(from), end = nodeAt(to);
    std::vector<float> cost(static_cast<size_t>(line * line), 1e9f);
    std::vector<int> before(cost.size(), -1);
    using Entry = std::pair<float, int>;
    std::priority_queue<Entry, std::vector<Entry>, std::greater<>> next;
    next.emplace(cost[static_cast<size_t>(start)] = 0, start);
    while (!next.empty() && next.top().second != end) {
      auto [way, node] = next.top();
      next.pop();
      // An entry is not removed when a cheaper way to its node is found, so outdated ones are
      // dropped here.
      if (way > cost[static_cast<size_t>(node)]) continue;
      for (int y = -2; y <= 2; ++y)
        for (int x = -2; x <= 2; ++x) {
          int column = node % line + x, row = node / line + y, other = row * line + column;
          // Steps reach two nodes far, except for the outermost diagonals. That gives 16
          // directions instead of 8, so paths bend less abruptly.
          if (column < 0 || row < 0 || column >= line || row >= line || std::abs(x * y) == 4) continue;
          float longer = way + HardshipOf(placeOf(node), placeOf(other));
          float& known = cost[static_cast<size_t>(other)];
          if (longer >= known) continue;
          known = longer;
          before[static_cast<size_t>(other)] = node;
          next.emplace(known, other);
        }
    }
    // Follows the predecessors back from the end. The exact places stand in for the first and last
    // node, which are only near them; if both are the same node, just these two remain.
    std::vector<Vec2> places{to};
    for (int node = before[static_cast<size_t>(end)]; node >= 0 && node != start;
         node = before[static_cast<size_t>(node)])
      places.push_back(placeOf(node));
    places.push_back(from);
    std::ranges::reverse(places);
    return places;
  }

  // In steps as long as the net's, without corners.
  static std::vector<Vec2> Smoothed(const std::vector<Vec2>& corners) {
    std::vector<Vec2> places;
    for (size_t i = 0; i + 1 < corners.size(); ++i) {
      // A leg of 0.4 becomes 5 steps of 0.08. Its last corner is left to the next leg, so that
      // none appears twice.
      int steps = RoundEven((corners[i + 1] - corners[i]).Length() / Relief::Grain) + 1;
      for (int step = 0; step < steps; ++step)
        places.push_back(
            Lerp(corners[i], corners[i + 1], static_cast<float>(step) / static_cast<float>(steps)));
    }
    places.push_back(corners.back());
    // Each round moves a place towards its neighbours as they were before the round, hence the
    // copy. The first and last are left out, so the path still ends where it should.
    for (int round = 0; round < 60; ++round) {
      std::vector<Vec2> former = places;
      for (size_t i = 1; i + 1 < places.size(); ++i)
        places[i] = (former[i - 1] + former[i] * 2 + former[i + 1]) / 4;
    }
    return places;
  }

  // ----

  uint8_t WoodsOf(Vec2 place) const {
    constexpr float steepest = 1.5f;
    float slope = SlopeAt(place);
    // The bounds are given in reverse: full woods up to a slope of 1.05, and none from 1.5 on.
    float thick = land.WoodsOn(place, HeightAt(place), slope) * SmoothStep(steepest, 0.7f * steepest, slope);
    for (Vec2 clearing : relief.places) thick *= SmoothStep(0.8f, 1.2f, (place - clearing).Length());
    return static_cast<uint8_t>(255 * thick * (1 - Trodden(relief.ways[NumberOf(place)] / 255.0f)));
  }

  Relief& relief;
  const Land& land;
  int columns;
  // In whole units and unrounded while the stages work on them; the relief gets a rounded copy at
  // the end.
  std::vector<float> heights;
  std::vector<float> clearings;  // how high each place lies
};

Relief::Relief(const Land& land) : places(land.Places()) {
  constexpr float shallows = 1.8f;  // beyond those of smaller islands
  // The 1 makes up for what is cut off, so the net never falls short. A land reach of 4.25 gives
  // 6.05, so half is 61, reach 6.1 and columns 123: an odd number, with a corner in the very
  // middle.
  int half = static_cast<int>((land.Reach() + shallows) / Grain) + 1;
  reach = static_cast<float>(half) * Grain;
  columns = 2 * half + 1;
  ReliefMaker(*this, land).Make();
}

// Asks the land alone, so no relief has to be reckoned for it.
Vec2 Relief::OnChart(const std::string& island) { return Land::Called(island).OnChart(); }

// Entries are never taken out, so the reference stays good as long as the program runs.
const Relief& Relief::Of(const std::string& island) {
  static OncePerIsland<Relief> all;
  return all.Take(island, [&] { return new Relief(Land::Called(island)); });
}

Relief::Cell Relief::CellAt(Vec2 place) const {
  auto along = [&](float way) {
    // Stays just short of the last corner, so that the cell always has a right and a far neighbour
    // to read. Places outside get the height of the border.
    return Clamp((way + reach) / Grain, 0, static_cast<float>(columns - 1) - 0.001f);
  };
  Vec2 cells{along(place.x), along(place.y)};
  int column = Truncate(cells.x), row = Truncate(cells.y);
  return {static_cast<size_t>(row * columns + column),
          cells - Vec2{static_cast<float>(column), static_cast<float>(row)}};
}

float Relief::HeightAt(Vec2 place) const {
  auto [corner, beyond] = CellAt(place);
  auto height = [&, first = corner](int right, int far) {
    return static_cast<float>(heights[first + static_cast<size_t>(far * columns + right)]) / PerUnit;
  };
  // The shares add up to 1 in either triangle. At 0.25 and 0.5 the near corner counts 0.25, the
  // right 0.25 and the far 0.5; on the dividing line both formulas agree.
  float right = height(1, 0), far = height(0, 1), share = beyond.x + beyond.y;
  if (share < 1) return height(0, 0) * (1 - share) + right * beyond.x + far * beyond.y;
  return height(1, 1) * (share - 1) + far * (1 - beyond.x) + right * (1 - beyond.y);
}

// Blends all four corners, unlike the heights, as nobody stands on these values; bytes become 0 to
// 1.
float Relief::Between(const std::vector<uint8_t>& shares, Vec2 place) const {
  auto [corner, beyond] = CellAt(place);
  const uint8_t *near = &shares[corner], *far = near + columns;
  return Lerp(Lerp<float>(near[0], near[1], beyond.x), Lerp<float>(far[0], far[1], beyond.x), beyond.y) / 255;
}

float Relief::WayAt(Vec2 place) const { return Between(ways, place); }
// The distance is blended first and the edge drawn after, which keeps the edge sharper than the
// net.
float Relief::PathAt(Vec2 place) const { return Trodden(WayAt(place)); }
float Relief::WoodsAt(Vec2 place) const { return Between(woods, place); }
