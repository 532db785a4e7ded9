/*
 * Measures the routes of LctNavMesh on each sea and checks them against an independent search over
 * the cells. For each sea Measure builds a Survey and a mesh from the same chart, then draws
 * random starts and targets on water. The Survey links the coastal water cells that see each
 * other, and SetOutFrom finds the lengths from one start to all of them. ShortestWayTo then needs
 * only a last leg for each target, so SetOutFrom has to come first. The random source is shared by
 * all seas, so the order of the draws decides which routes are tried.
 */
#include <cstdio>
#include <limits>

#include "bench/best.h"
#include "engine/base/random.h"
#include "game/world/lct_nav_mesh.h"
#include "game/world/map_loader.h"
#include "game/world/sea_chart.h"
#include "game/world/sea_grid.h"

// Random routes over each of the four seas: how long the search takes, how near they come to land, and how
// much longer they are than the shortest ones that turn in the middles of cells. These are found by trying
// everything.

namespace {

constexpr int Seas = 4, Starts = 20, TargetsOfEach = 100;
constexpr float Nowhere = std::numeric_limits<float>::max();

Random chance("routes");

class Survey {
 public:
  Survey(const SeaChart& chart, MapTypes sea);

  GridPlace AnyWater() const;
  // From a straight way to the nearest land, if that is nearer than a cell.
  float RoomBeside(Vec2 from, Vec2 to) const;
  void SetOutFrom(GridPlace place);
  float ShortestWayTo(GridPlace place) const;

 private:
  // Cells outside the grid count as water, so callers may ask about neighbours beyond its edge.
  bool IsLand(GridPlace place) const {
    return SeaGrid::Has(place) && land[place.row * SeaGrid::Columns + place.column];
  }
  float RoomAround(Vec2 point) const;
  bool Sees(GridPlace from, GridPlace to) const;

  List<bool> land;
  List<GridPlace> coast;    // the water beside it, where the shortest ways turn
  List<List<int>> inSight;  // of each of these, the others
  GridPlace start;
  List<float> lengths;  // from there to each of these
};

Vec2 Middle(GridPlace place) {
  Vec3 middle = PPoint::MiddleOf(place).p;
  return {middle.x, middle.z};
}

// Visits nine cells, the given one included, and may pass places outside the grid.
template <class Visitor>
void ForEachAround(GridPlace cell, Visitor visit) {
  for (int column = cell.column - 1; column <= cell.column + 1; ++column)
    for (int row = cell.row - 1; row <= cell.row + 1; ++row) visit(GridPlace{column, row});
}

Survey::Survey(const SeaChart& chart, MapTypes sea) {
  bool hasStraits = sea == MapTypes::GhostlySeas;
  for (int i = 0; i < chart.grid.Count(); ++i) {
    GridPlace place{i % SeaGrid::Columns, i / SeaGrid::Columns};
    bool isStrait = hasStraits && std::ranges::find(SeaGrid::Straits, place) != std::end(SeaGrid::Straits);
    land.push_back(chart.grid[i] != 0 && !isStrait);
  }
  // A coast cell is water with land beside it, diagonally too. A shortest way bends only around
  // land, so these cells suffice as turning points.
  for (int i = 0; i < land.Count(); ++i) {
    GridPlace place{i % SeaGrid::Columns, i / SeaGrid::Columns};
    bool isCoast = false;
    ForEachAround(place, [&](GridPlace near) { isCoast |= IsLand(near); });
    if (isCoast && !IsLand(place)) coast.push_back(place);
  }
  inSight.resize(coast.size());
  // Sight is mutual, so each pair is tested once and entered on both sides.
  for (int i = 0; i < coast.Count(); ++i)
    for (int j = 0; j < i; ++j)
      if (Sees(coast[i], coast[j])) inSight[i].push_back(j), inSight[j].push_back(i);
}

GridPlace Survey::AnyWater() const {
  GridPlace place;
  do place = {chance.Range(0, SeaGrid::Columns), chance.Range(0, SeaGrid::Rows)};
  while (IsLand(place));
  return place;
}

// Distance to the nearest land square, at most 1, since only the nine cells around are looked at.
// Half a cell comes off each axis: a middle that is 1.2 and 0.3 away leaves 0.7 and 0, so 0.7. A
// point on land gets 0.
float Survey::RoomAround(Vec2 point) const {
  float least = 1;
  ForEachAround({Truncate(point.x), Truncate(point.y)}, [&](GridPlace cell) {
    if (!IsLand(cell)) return;
    Vec2 way = point - Middle(cell);
    least = std::min(
        least,
        Vec2{std::max(std::fabs(way.x) - 0.5f, 0.0f), std::max(std::fabs(way.y) - 0.5f, 0.0f)}.Length());
  });
  return least;
}

// Samples the way every tenth of a cell. It stops at the first value below Clearance, which
// settles the question for Sees, so that value need not be the least of the whole way. With equal
// ends the loop never runs, which also avoids dividing by a zero length.
float Survey::RoomBeside(Vec2 from, Vec2 to) const {
  constexpr float step = 0.1f;
  float length = (to - from).Length(), least = 1;
  for (float gone = 0; gone < length && least >= LctNavMesh::Clearance; gone += step)
    least = std::min(least, RoomAround(Lerp(from, to, gone / length)));
  return least;
}

bool Survey::Sees(GridPlace from, GridPlace to) const {
  return RoomBeside(Middle(from), Middle(to)) >= LctNavMesh::Clearance;
}

// Dijkstra's search over the coast cells, begun with those that the start sees directly.
void Survey::SetOutFrom(GridPlace place) {
  start = place;
  lengths.clear();
  for (GridPlace cell : coast) lengths.push_back(Sees(start, cell) ? (cell - start).Length() : Nowhere);
  List<bool> done(coast.size());
  for (;;) {
    // Stays -1 when the cells left are all at Nowhere, which no length beats; they can't be
    // reached and the search ends.
    int nearest = -1;
    for (int i = 0; i < coast.Count(); ++i)
      if (!done[i] && lengths[i] < (nearest < 0 ? Nowhere : lengths[nearest])) nearest = i;
    if (nearest < 0) return;
    done[nearest] = true;
    for (int i : inSight[nearest])
      lengths[i] = std::min(lengths[i], lengths[nearest] + (coast[i] - coast[nearest]).Length());
  }
}

float Survey::ShortestWayTo(GridPlace place) const {
  if (Sees(start, place)) return (place - start).Length();
  float shortest = Nowhere;
  for (int i = 0; i < coast.Count(); ++i) {
    float length = lengths[i] + (place - coast[i]).Length();
    // The length is compared first because Sees has to walk the whole line. A cell at Nowhere
    // never passes, as adding a leg to the largest float doesn't make it smaller.
    if (length < shortest && Sees(coast[i], place)) shortest = length;
  }
  return shortest;
}

void Measure(int number) {
  SeaChart chart = SeaChart::Read(number);
  Survey survey(chart, static_cast<MapTypes>(number));
  LctNavMesh mesh;
  mesh.createDomain(chart.edges);
  double toBuild = Best(1, [&] { mesh.CreateMesh(chart.coasts); });

  List<double> times;
  float leastRoom = 1, longest = 1;
  int notFound = 0;
  for (int i = 0; i < Starts; ++i) {
    GridPlace start = survey.AnyWater();
    survey.SetOutFrom(start);
    for (int j = 0; j < TargetsOfEach; ++j) {
      GridPlace target = survey.AnyWater();
      LctPath route;
      times.push_back(Milliseconds([&] { route = mesh.GetPath(start, target); }));
      // An empty route counts as not found. It is still timed, but adds nothing to the length or
      // the room.
      notFound += route.Length() == 0;
      float length = 0;
      for (int leg = 1; leg < route.Length(); ++leg) {
        Vec2 from{route[leg - 1].x, route[leg - 1].z}, to{route[leg].x, route[leg].z};
        length += (to - from).Length();
        leastRoom = std::min(leastRoom, survey.RoomBeside(from, to));
      }
      if (length > 0) longest = std::max(longest, length / survey.ShortestWayTo(target));
    }
  }
  std::ranges::sort(times);
  // Of the 2000 sorted times these are numbers 1000 and 1980, counted from 0.
  std::printf("%3d %9.2f %8.3f %7.3f %7.3f %10.3f %9.2f %% %10d\n", number, toBuild, times[times.Count() / 2],
              times[times.Count() * 99 / 100], times.back(), leastRoom, (longest - 1) * 100, notFound);
}

}  // namespace

int main() {
  std::printf(
      "                    ms a route         cells        at most\n"
      "sea  ms to build  median    99th    most  from land     longer  not found\n");
  for (int sea = 0; sea < Seas; ++sea) Measure(sea);
}
