/*
 * Samples the island into a grid of heights, finds the shore in it, and works out for each grid
 * point what a thing could want to know there. The constructor has to keep that order: HeightAt
 * reads the grid, and SpotAt needs both the grid and the shore. Paving comes later and changes
 * only DugAt, so heights and spots stay as they were.
 */
#include "tools/make_places/site.h"

#include <algorithm>

static Vec2 Way(float degrees) { return {std::sin(degrees * DegToRad), std::cos(degrees * DegToRad)}; }

Site::Site(const Land* isle, float size) : isle(isle), size(size) {
  // One step more than the island reaches: 4.1 at size 1 gives 21 steps.
  if (isle) half = static_cast<int>(isle->Reach() * size / Step) + 1;
  List<Vec2> places;
  for (int row = -half; row <= half; ++row)
    for (int column = -half; column <= half; ++column) {
      Vec2 place = Vec2{static_cast<float>(column), static_cast<float>(row)} * Step;
      places.push_back(place);
      heights.push_back(isle ? isle->HeightAt(place / size) * size : -1);
    }
  // A shore point lies halfway between two neighbours of which just one is land.
  for (Vec2 place : places)
    for (Vec2 next : {Vec2{Step, 0}, Vec2{0, Step}})
      if ((HeightAt(place) > 0) != (HeightAt(place + next) > 0)) shore.push_back(place + next * 0.5f);
  // In open water the middle stands in for the shore, so that distances have something to count
  // from.
  if (shore.empty()) shore.push_back({});
  for (Vec2 place : places) spots.push_back(SpotAt(place));
}

float Site::HeightAt(Vec2 place) const {
  Vec2 steps = place / Step + Vec2{1, 1} * static_cast<float>(half);
  float column = std::floor(steps.x), row = std::floor(steps.y);
  float last = static_cast<float>(2 * half);
  // The last row and column count as outside too, because blending needs the next one.
  if (column < 0 || row < 0 || column >= last || row >= last) return -1;
  int line = 2 * half + 1, at = static_cast<int>(row) * line + static_cast<int>(column);
  steps -= Vec2{column, row};
  return Lerp(Lerp(heights[at], heights[at + 1], steps.x),
              Lerp(heights[at + line], heights[at + line + 1], steps.x), steps.y);
}

float Site::DugAt(Vec2 place) const {
  float height = HeightAt(place);
  for (const Paving& paving : pavings) height = std::min(height, paving.HighestAt(place));
  return height;
}

float Site::Top() const { return *std::ranges::max_element(heights); }

Spot Site::SpotAt(Vec2 place) const {
  constexpr int bearings = 16;
  constexpr float sight = 3;
  Spot spot{place, HeightAt(place), 1000};
  for (Vec2 edge : shore) spot.inland = std::min(spot.inland, (edge - place).Length());
  // Looks a little past the nearest shore, and needs the distance before it gets its sign.
  float near = spot.inland + 0.6f;
  if (spot.height < 0) spot.inland = -spot.inland;

  Vec2 water;
  for (int i = 0; i < bearings; ++i) {
    Vec2 way = Way(360.0f * static_cast<float>(i) / bearings);
    if (HeightAt(place + way * near) < 0) water += way;
    float away = Step;
    while (away < sight && HeightAt(place + way * away) < 0) away += 2 * Step;
    // Land in sight on 4 of the 16 bearings makes 0.25.
    if (away < sight) spot.shelter += 1.0f / bearings;
  }
  if (!isle) water = place;
  spot.seaward = std::atan2(water.x, water.y) * RadToDeg;
  if (isle && spot.height > 0) spot.woods = isle->WoodsAt(place / size);
  return spot;
}
