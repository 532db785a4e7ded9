// Takes out of a carved skin what nobody misses.

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/shipwright/draft.h"

namespace {

// Thins a triangle mesh by drawing corners onto a neighbour as long as the change stays below a
// limit. Part::Pare turns each corner into a Spot, hands them with the indices to a Shell, and
// takes back a shorter list of indices; ForgetLoose then drops corners that no triangle uses.
// Inside the Shell, TakeOut tries each neighbour as a goal, with CanMeet and FanTo ruling out
// broken shapes and Missing weighing the loss. Corners taken out stay listed with the triangle
// that covers them, so later steps are measured against the first skin and errors don't add up
// unseen.
constexpr uint32_t None = ~0u;

struct Spot {
  Vec3 place, normal;
  Vec3 color;       // as much of it as hides the paint
  float hides = 1;  // of the paint
  int bone = 0, other = 0;
  float share = 0;
  int kind = 0;  // never runs into another one

  // With bone 3, other 5 and share 0.25, bone 3 holds 0.75 and bone 5 holds 0.25. If both name the
  // same bone, the two add up to 1.
  float HeldBy(int which) const { return (bone == which ? 1 - share : 0) + (other == which ? share : 0); }
};

// The shares that the corners have in the place of a triangle that is nearest.
Vec3 NearestOn(const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& place) {
  auto onEdge = [&](const Vec3& from, const Vec3& to) {
    const Vec3 way = to - from;
    const float length = Dot(way, way);
    // A side without length counts as its first end, instead of dividing by zero.
    return length > 0 ? Clamp01(Dot(place - from, way) / length) : 0;
  };
  const Vec3 facing = Cross(b - a, c - a);
  const float area = Dot(facing, facing);
  // If the foot of the perpendicular lies inside, that is the answer. For corners 0,0,0 and 2,0,0
  // and 0,2,0 the place 0.5,0.5,1 gives the shares 0.5, 0.25, 0.25. A triangle without area goes
  // on to its edges.
  if (area > 0) {
    const float ofB = Dot(Cross(place - a, c - a), facing) / area,
                ofC = Dot(Cross(b - a, place - a), facing) / area;
    if (ofB >= 0 && ofC >= 0 && ofB + ofC <= 1) return {1 - ofB - ofC, ofB, ofC};
  }
  const float ab = onEdge(a, b), bc = onEdge(b, c), ca = onEdge(c, a);
  // The best point on each edge, as shares that add up to 1; the last edge runs from c to a, so ca
  // belongs to a.
  const std::array<Vec3, 3> shares{Vec3{1 - ab, ab, 0}, Vec3{0, 1 - bc, bc}, Vec3{ca, 0, 1 - ca}};
  return *std::ranges::min_element(
      shares, {}, [&](const Vec3& of) { return (a * of.x + b * of.y + c * of.z - place).LengthSquared(); });
}

class Shell {
 public:
  using Triangle = std::array<uint32_t, 3>;

  // around is sized by the member spots, which therefore has to be declared before it. The indices
  // must come in threes and lie within the spots.
  Shell(std::vector<Spot> all, const std::vector<uint32_t>& indices)
      : spots(std::move(all)), around(spots.size()) {
    for (size_t i = 0; i < indices.size(); i += 3) Add({indices[i], indices[i + 1], indices[i + 2]}, {});
  }

  // Whatever changes by less than that, seen from where that is a pixel.
  void Pare(float unseen) {
    // The cheapest corners go first, in four rounds of doubled limits. A round repeats while a
    // pass takes out more than one in fifty: of 1000 left, 21 call for another pass and 20 end it.
    for (float limit : {unseen / 8, unseen / 4, unseen / 2, unseen}) {
      size_t left = 0, taken = 0;
      do {
        left = taken = 0;
        for (uint32_t spot = 0; spot < spots.size(); ++spot) {
          if (around[spot].empty()) continue;
          ++left;
          taken += TakeOut(spot, limit);
        }
      } while (taken * 50 > left);
    }
  }

  std::vector<uint32_t> Indices() const {
    std::vector<uint32_t> indices;
    for (const Triangle& triangle : triangles)
      if (triangle[0] != None) indices.insert(indices.end(), triangle.begin(), triangle.end());
    return indices;
  }

 private:
  void Add(const Triangle& corners, std::vector<uint32_t> gone) {
    // A triangle's number is its place in both lists. Dead ones are marked and left there, so
    // numbers stay valid.
    const auto number = static_cast<uint32_t>(triangles.size());
    triangles.push_back(corners);
    covered.push_back(std::move(gone));
    for (uint32_t corner : corners) around[corner].push_back(number);
  }

  // How far what is shown there without a spot differs from it. A wrong colour counts by the length on which
  // one sees it.
  float Missing(const Spot& spot, const Triangle& triangle) const {
    const Spot &a = spots[triangle[0]], &b = spots[triangle[1]], &c = spots[triangle[2]];
    const Vec3 of = NearestOn(a.place, b.place, c.place, spot.place);
    auto mixed = [&](auto value) { return value(a) * of.x + value(b) * of.y + value(c) * of.z; };
    // The largest of four losses counts, each made into a length. At 0.01 from the nearest corner
    // a colour that is off by 0.2 counts as 0.002. Right on a corner, colour and turn weigh
    // nothing.
    const float far = (mixed([](const Spot&s) { return s.place; }) - spot.place).Length(),
                color = (mixed([](const Spot&s) { return s.color; }) - spot.color).Length() +
                        std::fabs(mixed([](const Spot&s) { return s.hides; }) - spot.hides),
                turn = (mixed([](const Spot&s) { return s.normal; }).Normalized() - spot.normal).Length(),
                held = std::fabs(mixed([&](const Spot&s) { return s.HeldBy(spot.bone); }) -
                                 spot.HeldBy(spot.bone)),
                away = std::sqrt(
                    std::min({(a.place - spot.place).LengthSquared(), (b.place - spot.place).LengthSquared(),
                              (c.place - spot.place).LengthSquared()}));
    constexpr float bend = 0.002f;  // of a limb's skin, when it bends
    return std::max({far, away * color, away * turn * 0.4f, held * bend});
  }

  // Draws all triangles around a spot to the neighbour where that is seen least.
  bool TakeOut(uint32_t spot, float limit) {
    // A copy, since the list in around is emptied below while this one is walked through.
    const std::vector<uint32_t> star = around[spot];
    std::vector<std::pair<uint32_t, int>> neighbours;  // and how many of the triangles they share with it
    std::vector<uint32_t> hidden{spot};
    for (uint32_t number : star) {
      hidden.insert(hidden.end(), covered[number].begin(), covered[number].end());
      for (uint32_t corner : triangles[number]) {
        if (corner == spot) continue;
        auto known = std::ranges::find(neighbours, corner, &std::pair<uint32_t, int>::first);
        if (known == neighbours.end())
          neighbours.emplace_back(corner, 1);
        else
          ++known->second;
      }
    }
    // Inside the skin each neighbour shares two triangles with the spot, so none is open; on a
    // border the two along it share one. Other numbers mean that borders touch or that more than
    // two triangles hang on one edge, and the spot stays.
    const auto open = std::ranges::count(neighbours, 1, &std::pair<uint32_t, int>::second);
    if ((open != 0 && open != 2) ||
        std::ranges::any_of(neighbours, [](const auto& one) { return one.second > 2; }))
      return false;

    std::vector<Triangle> best;
    std::vector<size_t> places, bestPlaces;  // in which of them each hidden spot lies
    // Starts at the limit and sinks with each better goal, so a goal has to beat both.
    float least = limit;
    for (const auto& [to, shared] : neighbours) {
      // A border stays one.
      if ((open && shared != 1) || spots[to].kind != spots[spot].kind || !CanMeet(to, neighbours, shared))
        continue;
      const std::vector<Triangle> fan = FanTo(spot, to, star);
      if (fan.empty()) continue;
      places.clear();
      float worst = 0;
      // Each hidden spot, also those taken out long ago, looks for the new triangle that shows it
      // best. The worst of them decides. Breaking off leaves places too short, but then the goal
      // is dropped as well.
      for (uint32_t gone : hidden) {
        float missing = 1e9f;
        size_t place = 0;
        for (size_t i = 0; i < fan.size(); ++i)
          if (const float here = Missing(spots[gone], fan[i]); here < missing) {
            missing = here;
            place = i;
          }
        places.push_back(place);
        worst = std::max(worst, missing);
        if (worst >= least) break;
      }
      if (worst >= least) continue;
      least = worst;
      best = fan;
      bestPlaces = places;
    }
    if (best.empty()) return false;

    // The corners are needed to clear around before the first is overwritten with None. Afterwards
    // around[spot] is empty, which is how Pare knows that it is gone.
    for (uint32_t number : star) {
      for (uint32_t corner : triangles[number]) std::erase(around[corner], number);
      triangles[number][0] = None;
      covered[number] = {};
    }
    // hidden and bestPlaces run in step, so each spot taken out ends up in the list of exactly one
    // living triangle.
    std::vector<std::vector<uint32_t>> gone(best.size());
    for (size_t i = 0; i < hidden.size(); ++i) gone[bestPlaces[i]].push_back(hidden[i]);
    for (size_t i = 0; i < best.size(); ++i) Add(best[i], std::move(gone[i]));
    return true;
  }

  // Or two sides of the skin would be glued together.
  bool CanMeet(uint32_t to, const std::vector<std::pair<uint32_t, int>>& neighbours, int shared) const {
    // Counts the neighbours that also touch the goal. It must be as many as the triangles shared
    // with it: two inside the skin, one on a border.
    int common = 0;
    for (const auto& [other, ignored] : neighbours)
      common += other != to && std::ranges::any_of(around[other], [&](uint32_t number) {
                  return std::ranges::find(triangles[number], to) != triangles[number].end();
                });
    return common == shared;
  }

  // None if one of them would turn over.
  std::vector<Triangle> FanTo(uint32_t spot, uint32_t to, const std::vector<uint32_t>& star) const {
    std::vector<Triangle> fan;
    for (uint32_t number : star) {
      Triangle triangle = triangles[number];
      // Triangles that hold the goal already would shrink to a line, so they drop out. With six
      // round a spot inside, four remain. If none remains, the fan is empty, and TakeOut passes
      // this goal over.
      if (std::ranges::find(triangle, to) != triangle.end()) continue;
      const Vec3 before = Facing(triangle);
      std::ranges::replace(triangle, spot, to);
      const Vec3 after = Facing(triangle);
      // Refuses a turn of more than about 72 degrees. A triangle that would lose its area gives 0
      // on both sides and is refused too.
      if (Dot(before, after) <= 0.3f * before.Length() * after.Length()) return {};
      fan.push_back(triangle);
    }
    return fan;
  }
  // In thousandths, or that of a small one would count as nothing.
  Vec3 Facing(const Triangle& triangle) const {
    const Vec3& a = spots[triangle[0]].place;
    return Cross((spots[triangle[1]].place - a) * 1000, (spots[triangle[2]].place - a) * 1000);
  }

  std::vector<Spot> spots;
  std::vector<std::vector<uint32_t>> around;  // each spot: its triangles
  std::vector<Triangle> triangles;
  std::vector<std::vector<uint32_t>> covered;  // by each triangle: spots that have been taken out
};

template <class T>
void Keep(std::vector<T>& values, const std::vector<uint32_t>& kept) {
  // Lists that a part doesn't use stay empty. Used ones need a value for each old corner.
  if (values.empty()) return;
  std::vector<T> left;
  for (uint32_t number : kept) left.push_back(values[number]);
  values = std::move(left);
}

}  // namespace

void Part::Pare(float unseen) {
  TakeOutHidden();
  ForgetLoose();
  // After ForgetLoose, so spot i is corner i and the indices fit both.
  std::vector<Spot> spots;
  std::vector<std::pair<Vec2, Vec2>> kinds;
  for (size_t i = 0; i < positions.size(); ++i) {
    // Corners with the same picture and sail get the same number: pairs A, B, A become 0, 1, 0.
    // Unlike grips, these two lists have to be filled for each corner.
    const std::pair kind{pictures[i], sails[i]};
    auto known = std::ranges::find(kinds, kind);
    if (known == kinds.end()) known = kinds.insert(known, kind);
    const Color& color = colors[i];
    Spot& spot = spots.emplace_back(Spot{.place = positions[i],
                                         .normal = normals[i],
                                         .color = Vec3{color.r, color.g, color.b} * color.a,
                                         .hides = color.a,
                                         .kind = static_cast<int>(known - kinds.begin())});
    if (grips.empty()) continue;
    spot.bone = grips[i].bone;
    spot.other = grips[i].other;
    spot.share = grips[i].share;
  }
  Shell shell(std::move(spots), indices);
  shell.Pare(unseen);
  indices = shell.Indices();
  ForgetLoose();
}

void Part::ForgetLoose() {
  // Numbers corners by their first use: 7, 2, 5, 5, 2, 9 becomes 0, 1, 2, 2, 1, 3, and 7, 2, 5, 9
  // are kept. Each list that goes by corner must pass through Keep below, or it falls out of step.
  std::vector<uint32_t> kept, numbers(positions.size(), None);
  for (uint32_t& index : indices) {
    if (numbers[index] == None) {
      numbers[index] = static_cast<uint32_t>(kept.size());
      kept.push_back(index);
    }
    index = numbers[index];
  }
  Keep(positions, kept);
  Keep(normals, kept);
  Keep(furls, kept);
  Keep(colors, kept);
  Keep(pictures, kept);
  Keep(sails, kept);
  Keep(grips, kept);
}
