#include "tools/shipwright/ashore.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include <set>

#include "engine/physics/query.h"
#include "game/onfoot/landing_ground.h"
#include "tools/shipwright/carving.h"
#include "tools/shipwright/chance.h"
#include "tools/shipwright/draft.h"
#include "tools/shipwright/greenery.h"
#include "tools/shipwright/masonry.h"
#include "tools/shipwright/plan.h"
#include "tools/shipwright/plant.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/stowage.h"

namespace {

// What the material `landing` makes of a corner: red is sand, green the shade of woods, blue rock. The less
// alpha, the more sand from the beach lies there.
constexpr Color rock{0, 0, 1}, wornRock{0.5f, 0, 1}, riser{1, 0, 0.7f};

Vec3 On(Vec2 place) { return {place.x, LandingGround::LandAt(place), place.y}; }

// Whoever looks at the sea from the first terrace does not see the bank before him: its paths would end there
// as if they had been cut off. So they turn to sand on their way to its rim.
float EarthAt(float z) {
  constexpr float turning = 0.25f;
  const float rim = LandingGround::Banks().front().Max().y;
  return SmoothStep(rim, rim + turning, z);
}

Color GroundAt(Vec2 place) {
  constexpr Vec2 camp{-0.17f, 1.02f};
  float away = LandingGround::WayToTerrace(place),
        inland = SmoothStep(0.78f, 1.0f, place.y - 0.12f * std::fabs(place.x));
  float path = 1 - SmoothStep(0.025f, 0.1f, LandingGround::WayToPath(place));
  float clearing = 1 - SmoothStep(0.13f, 0.24f, std::hypot(place.x - camp.x, place.y - camp.y));
  float sand = std::max({1 - inland, path, clearing});
  return {away > 0.02f ? std::min(sand, 1 - inland) : sand, SmoothStep(0.1f, 0.5f, away) * inland, 0,
          EarthAt(place.y)};
}

// Fine where people walk, with lines on each edge, and coarse on the hills around.
std::vector<float> Lines(float from, float to, float fineFrom, float fineTo,
                         const std::vector<float>& edges) {
  constexpr float fine = 0.045f;
  std::vector<float> lines = edges;
  auto add = [&](float line) {
    if (std::ranges::none_of(edges, [&](float edge) { return std::fabs(edge - line) < fine * 0.45f; }))
      lines.push_back(line);
  };
  for (float line = fineFrom; line < fineTo; line += fine) add(line);
  for (float line = fineTo, step = fine; line < to; line += step, step *= 1.18f) add(line);
  for (float line = fineFrom - fine, step = fine; line > from; line -= step, step *= 1.18f) add(line);
  std::ranges::sort(lines);
  lines.erase(std::unique(lines.begin(), lines.end()), lines.end());
  return lines;
}

void BuildGround(Part& ground) {
  std::vector<float> across, along;
  for (const Rect& area : LandingGround::Terraces()) {
    across.insert(across.end(), {area.min.x, area.Max().x});
    along.insert(along.end(), {area.min.y, area.Max().y});
  }
  std::vector<float> xs = Lines(-4.6f, 4.6f, -1.9f, 1.7f, across), zs = Lines(-1.2f, 7.8f, 0.3f, 4.5f, along);
  std::vector<Part::Knot> knots;
  std::vector<uint32_t> triangles;
  for (float z : zs)
    for (float x : xs) knots.push_back({{On({x, z})}, GroundAt({x, z})});
  auto columns = static_cast<uint32_t>(xs.size());
  auto add = [&](std::initializer_list<uint32_t> corners) {
    if (std::ranges::any_of(corners,
                            [&](uint32_t corner) { return knots[corner].corner.position.y > -0.12f; }))
      triangles.insert(triangles.end(), corners);
  };
  // With corners of its own, the ground above the beach takes the light as level up to its rim.
  const Rect& bank = LandingGround::Banks().front();
  const auto count = static_cast<uint32_t>(knots.size());
  std::vector<uint32_t> inland(count);
  for (uint32_t at = 0; at < count; ++at) {
    const Vec3 place = knots[at].corner.position;
    const bool isRim = place.z == bank.Max().y && place.x > bank.min.x && place.x < bank.Max().x;
    inland[at] = isRim ? static_cast<uint32_t>(knots.size()) : at;
    if (isRim) knots.push_back(knots[at]);
  }
  for (uint32_t at = 0; at + columns + 1 < count; ++at) {
    if (at % columns == columns - 1) continue;
    add({inland[at], at + columns, inland[at + 1]});
    add({at + columns + 1, inland[at + 1], at + columns});
  }
  ground.Skin(knots, triangles);
}

// So far on all sides that the coarse triangles of the ground hide it, too.
bool IsBuried(Vec3 place) {
  constexpr float aside = 0.03f, deep = 0.003f;
  return std::ranges::all_of(
      std::array{Vec2{}, Vec2{aside, 0}, Vec2{-aside, 0}, Vec2{0, aside}, Vec2{0, -aside}}, [&](Vec2 way) {
        return place.y < LandingGround::LandAt(Vec2{place.x, place.z} + way) - deep;
      });
}

// From its foot up. What of it lies in the ground is left out.
void AddRock(Part& part, const std::vector<std::vector<Vec3>>& rings, Color color) {
  auto middle = [](std::span<const Vec3> points) {
    return std::accumulate(points.begin(), points.end(), Vec3{}) / static_cast<float>(points.size());
  };
  for (size_t ring = 0; ring + 1 < rings.size(); ++ring) {
    const Vec3 center = Lerp(middle(rings[ring]), middle(rings[ring + 1]), 0.5f);
    for (size_t i = 0, count = rings[ring].size(); i < count; ++i) {
      const size_t next = (i + 1) % count;
      const Vec3 outline[] = {rings[ring][i], rings[ring][next], rings[ring + 1][next], rings[ring + 1][i]};
      if (!std::ranges::all_of(outline, IsBuried)) part.Face(outline, middle(outline) - center, color);
    }
  }
  part.Face(rings.back(), Up, color);
}

void AddBoulder(Part& part, Chance& chance, Vec3 foot, Vec3 size) {
  const bool isStone = size.x < 0.03f;  // of which nobody sees so much
  const int sides = isStone ? 5 : 7;
  float turn = chance(0, 360), lean = chance(0, 2 * Pi);
  std::vector<std::vector<Vec3>> rings;
  // Its foot lies in the ground, and one side of it is lower.
  for (Vec2 ring : {Vec2{1.1f, -0.3f}, Vec2{1, 0.3f}, Vec2{0.78f, 0.75f}, Vec2{0.4f, 1}}) {
    if (isStone && ring.x == 0.78f) continue;
    rings.emplace_back();
    for (int side = 0; side < sides; ++side) {
      Vec3 out = Quat::Yaw(turn + 360 * Share(side, sides)) * Forward * (ring.x * chance(0.8f, 1.12f));
      float up = ring.y * (0.85f + 0.3f * ring.x * std::cos(2 * Pi * Share(side, sides) - lean));
      rings.back().push_back(foot + Vec3{out.x * size.x, up * size.y * chance(0.92f, 1.06f), out.z * size.z});
    }
  }
  AddRock(part, rings, chance(0, 1) < 0.3f ? wornRock : rock);
}

struct Side {
  Vec2 from, to;
};

// All around where people can walk, bridges included.
std::vector<Side> Borders() {
  std::vector<Rect> areas;
  for (std::span<const Rect> some :
       {LandingGround::Terraces(), LandingGround::Stairs(), LandingGround::Bridges()})
    areas.insert(areas.end(), some.begin(), some.end());
  std::set<float> xs, zs;
  for (const Rect& area : areas) {
    xs.insert({area.min.x, area.Max().x});
    zs.insert({area.min.y, area.Max().y});
  }
  auto isWithin = [&](float x, float z) {
    return std::ranges::any_of(areas, [&](const Rect& area) { return area.Contains({x, z}); });
  };
  // Along each line, where only one side of it is within.
  std::vector<Side> sides;
  auto trace = [&](const std::set<float>& lines, const std::set<float>& stops, bool isAlongX) {
    constexpr float beside = 0.0005f;
    for (float line : lines) {
      bool isOpen = true;
      for (auto stop = stops.begin(); std::next(stop) != stops.end(); ++stop) {
        float from = *stop, to = *std::next(stop), middle = (from + to) / 2;
        bool isBorder = isAlongX ? isWithin(middle, line - beside) != isWithin(middle, line + beside)
                                 : isWithin(line - beside, middle) != isWithin(line + beside, middle);
        if (isBorder && isOpen)
          sides.push_back(isAlongX ? Side{{from, line}, {to, line}} : Side{{line, from}, {line, to}});
        if (isBorder && !isOpen) (isAlongX ? sides.back().to.x : sides.back().to.y) = to;
        isOpen = !isBorder;
      }
    }
  };
  trace(zs, xs, true);
  trace(xs, zs, false);
  return sides;
}

// So wide a rock would lie on its planks.
bool IsAtBridge(Vec2 place, float wide) {
  return std::ranges::any_of(LandingGround::Bridges(), [&](const Rect& area) {
    return Rect{area.min - Vec2{wide, wide}, area.size + Vec2{wide, wide} * 2}.Contains(place);
  });
}

// Whoever meets a wall also sees why he goes no further: rocks, where it is neither the sea nor the gorge.
void AddRocks(Part& part) {
  Chance chance(17);
  for (const Side& side : Borders()) {
    Vec2 way = side.to - side.from;
    float length = std::hypot(way.x, way.y);
    if (length < 0.06f) continue;
    Vec2 along = way * (1 / length), out{along.y, -along.x};
    if (LandingGround::WayToTerrace((side.from + side.to) * 0.5f + out * 0.002f) <= 0) out = out * -1;
    for (float at = chance(0.02f, 0.05f); at < length - 0.015f;) {
      float wide = chance(0.042f, 0.06f);
      Vec2 foot = side.from + along * at + out * (wide * 0.75f);
      at += wide * chance(1.35f, 1.9f);
      Vec2 beyond = foot + out * 0.09f;
      if (foot.y > 2.96f && foot.y < 3.47f) continue;  // the gorge
      if (LandingGround::LandAt(beyond) < 0.012f || LandingGround::LandAt(foot) < 0.012f) continue;
      // He stands on this side of it, and a slope may begin right at the edge.
      const float walked = LandingGround::HeightAt((foot - out * wide).y);
      float top = std::max(LandingGround::LandAt(beyond), walked) + chance(0.006f, 0.024f);
      Vec3 stands{foot.x, std::min(LandingGround::LandAt(foot), LandingGround::LandAt(foot - out * wide)),
                  foot.y};
      // On the rim of the gorge it would have to reach down to the water.
      constexpr float highest = 0.11f;
      if (top - stands.y > highest || IsAtBridge(foot, wide)) continue;
      AddBoulder(part, chance, stands, {wide, std::max(top - stands.y, 0.02f), wide * 0.8f});
    }
  }
}

// Seen from above, a bank hides the feet of whoever stands below it: stones tell that there is one.
void AddRims(Part& part) {
  Chance chance(23);
  for (const Rect& bank : LandingGround::Banks())
    for (float x = bank.min.x, wide; x < bank.Max().x; x += wide * chance(1.1f, 2.4f)) {
      wide = chance(0.008f, 0.026f);
      const Vec2 place{x, bank.Max().y + chance(0, 0.007f)};
      constexpr float buried = 0.012f, besidePath = 0.07f;
      if (LandingGround::WayToPath(place) > besidePath + wide)
        AddBoulder(part, chance, On(place) - Up * buried,
                   {wide, buried + wide * chance(0.25f, 0.45f), 0.8f * wide});
    }
}

// A pillar of rock that leans on the wall behind it.
void AddCrag(Part& part, Chance& chance, Vec3 top, float wide, float high, float yaw) {
  constexpr int sides = 5;
  float turn = yaw + chance(-25, 25), lean = chance(0, 2 * Pi);
  std::vector<std::vector<Vec3>> rings;
  for (Vec2 ring : {Vec2{1.12f, 1}, Vec2{0.98f, 0.12f}, Vec2{0.6f, 0}}) {
    rings.emplace_back();
    for (int side = 0; side < sides; ++side) {
      Vec3 out = Quat::Yaw(360 * Share(side, sides)) * Forward * (wide * ring.x * chance(0.8f, 1.15f));
      float up = 0.3f * wide * std::cos(2 * Pi * Share(side, sides) - lean) - high * ring.y;
      rings.back().push_back(top + Quat::Yaw(turn) * Vec3{out.x, up, out.z * 0.75f});
    }
  }
  AddRock(part, rings, chance(0, 1) < 0.3f ? wornRock : rock);
}

// The walls of the gorge are broken rock, and so is the edge above them.
void AddCliffs(Part& part) {
  Chance chance(53);
  constexpr float farthest = 3, wall = 0.075f;
  auto addAlong = [&](Vec2 from, Vec2 to, Vec2 out) {
    const Vec2 way = to - from;
    const float length = std::hypot(way.x, way.y), yaw = std::atan2(out.x, out.y) * RadToDeg;
    for (float at = 0, wide; at < length; at += wide * chance(0.9f, 1.5f)) {
      const Vec2 edge = from + way * (at / length);
      // Far off the wall is higher, and nobody sees small stones.
      const float grown = 1 + 1.7f * std::max(std::fabs(edge.x) - 1.3f, 0.0f);
      wide = chance(0.03f, 0.055f) * grown;
      const float rim = LandingGround::LandAt(edge - out * 0.004f);
      if (rim < 0.05f || LandingGround::LandAt(edge + out * wall) > 0) continue;
      // What hangs down from a broken bridge is seen.
      constexpr float besideBridge = 0.01f, narrow = 0.018f;
      if (IsAtBridge(edge, wide + besideBridge)) wide = narrow;
      if (IsAtBridge(edge, wide + besideBridge)) continue;
      const float highest = rim + chance(-0.012f, 0.012f);
      const Vec2 first = edge + out * (wide * chance(0.5f, 0.95f));
      AddCrag(part, chance, {first.x, highest, first.y}, wide, chance(0.09f, 0.16f) * grown, yaw);
      // Stones lie on the edge, too, and grass grows between them.
      const float stone = chance(0.008f, 0.02f);
      const Vec2 lies = edge - out * chance(-0.006f, 0.006f);
      AddBoulder(part, chance, {lies.x, rim - 0.012f, lies.y}, {stone, 0.012f + 0.4f * stone, 0.8f * stone});
      for (float top = highest - chance(0.03f, 0.07f) * grown; top > -0.03f;
           top -= chance(0.07f, 0.12f) * grown) {
        // Where the wall is so high.
        float away = 0;
        while (away < wall && LandingGround::LandAt(edge + out * away) > top) away += wall / 16;
        const float thick = chance(0.028f, 0.055f) * grown, aside = chance(-0.03f, 0.03f);
        const Vec2 place = edge + out * (away + thick * 0.1f) + way * (aside / length);
        AddCrag(part, chance, {place.x, top, place.y}, thick, chance(0.08f, 0.14f) * grown, yaw);
      }
    }
  };
  for (const Rect& cleft : LandingGround::Clefts()) {
    const Vec2 near{std::max(cleft.min.x, -farthest), cleft.min.y},
        far{std::min(cleft.Max().x, farthest), cleft.Max().y};
    addAlong({near.x, far.y}, far, {0, -1});
    // Its arms begin in it.
    if (far.x - near.x > farthest) {
      addAlong(near, {far.x, near.y}, {0, 1});
      continue;
    }
    addAlong(near, {near.x, far.y}, {1, 0});
    addAlong({far.x, near.y}, far, {-1, 0});
  }
}

// What has broken off the cliffs of the gorge lies in its water, most of it at their foot.
void AddScree(Part& part) {
  Chance chance(41);
  for (int tries = 1300; tries > 0; --tries) {
    constexpr float bed = -0.088f;
    Vec2 place{chance(-1.7f, 1.7f), chance(2.98f, 4.05f)};
    float height = LandingGround::LandAt(place), wide = chance(0.022f, 0.06f), luck = chance(0, 1);
    if (height > -0.02f || (height < bed && luck > 0.07f)) continue;
    AddBoulder(part, chance, {place.x, bed, place.y}, {wide, chance(0.3f, 0.9f) * wide - bed, wide * 0.8f});
  }
}

// Seen from below, dark risers and the path on each step tell them from a wall. They are low, for whoever
// climbs the slope below them has his feet in them.
void AddStairs(Part& part) {
  constexpr int steps = 6;
  constexpr float earth = 0.002f, lip = 0.004f;
  Chance chance(5);
  for (const Rect& area : LandingGround::Stairs()) {
    const Color path{1, 0, 0, EarthAt(area.min.y)};
    float low = LandingGround::HeightAt(area.min.y - 0.01f),
          high = LandingGround::HeightAt(area.Max().y + 0.01f);
    // The last one is the ground itself: from above, stone would be a line across the path.
    for (int i = 0; i + 1 < steps; ++i) {
      float near = area.min.y + area.size.y * Share(i, steps), far = area.Max().y;
      float top = Lerp(low, high, Share(i + 1, steps)) - earth,
            wide = area.size.x + 0.02f - 0.008f * static_cast<float>(i);
      Vec3 middle{area.Center().x + chance(-0.004f, 0.004f), top - 0.02f, (near + far) / 2};
      float turned = chance(-1.5f, 1.5f);
      part.Box(middle, {wide, 0.04f, far - near}, riser, turned);
      part.Box({middle.x, top, middle.z + lip / 2}, {wide - 2 * lip, earth, far - near - lip}, path, turned);
    }
  }
}

// What grew there would stick out of the wall.
bool IsOnCliff(Vec2 place) {
  constexpr float around = 0.06f, steepest = 0.12f;
  return std::fabs(LandingGround::LandAt(place + Vec2{0, around}) -
                   LandingGround::LandAt(place - Vec2{0, around})) > steepest;
}

// The hills far from all paths have the woods that are seen on every island.
void AddWoods(Part& woods) {
  Chance chance(29);
  for (int tries = 1300; tries > 0; --tries) {
    Vec2 place{chance(-4, 4), chance(0.2f, 7)};
    float away = LandingGround::WayToTerrace(place), height = LandingGround::LandAt(place),
          luck = chance(0, 1);
    if (away < 0.75f || height < 0.08f || luck > 0.75f || IsOnCliff(place)) continue;
    // Beside a path a bush as large as a house would be a mere lump.
    float size = Lerp(0.13f, 0.4f, SmoothStep(0.75f, 2, away));
    Plant(chance, 0.75f * size, 1.25f * size, false)
        .Grow(woods, {place.x, height - 0.04f, place.y}, away > 1.6f ? Grain::Far : Grain::Near);
  }
}

void WriteWalls(Tag walls) {
  std::vector<Vec3> points;
  std::vector<std::string> corners;
  for (const Side& side : Borders()) {
    auto first = static_cast<int>(points.size());
    for (float height : {-0.2f, 0.9f})
      for (Vec2 end : {side.from, side.to}) points.push_back({end.x, height, end.y});
    for (int corner : {0, 1, 2, 3, 2, 1}) corners.push_back(std::to_string(first + corner));
  }
  walls.Set("points", points).SetList("corners", corners);
}

// ---- bridges; they lead along +z from their place, which is at the height of the terrace before them

const Color plank{0.55f, 0.39f, 0.24f}, oldPlank{0.46f, 0.32f, 0.20f}, hemp{0.78f, 0.66f, 0.44f},
    post{0.38f, 0.25f, 0.16f};

void Bridge(Draft& model, float length, float width, const std::function<float(float)>& heightAt,
            bool isBroken) {
  Part& part = model.Add("Bridge", "hull");
  Chance chance(isBroken ? 7 : 3);
  auto at = [&](float x, float along, float up = 0) { return Vec3{x, heightAt(along) + up, along}; };
  constexpr float pace = 0.019f, rail = 0.036f;
  const float inland = isBroken ? 0.014f : 0;
  // They follow the ropes below both rails: lying level they would look like rungs where it rises.
  for (float z = pace / 2; z < length && !isBroken; z += pace) {
    const Vec3 rise = at(0, z + pace / 2) - at(0, z - pace / 2);
    Part board;
    board.Box({}, {width * chance(1.02f, 1.1f), 0.007f, rise.Length() * 0.9f},
              chance(0, 1) < 0.5f ? plank : oldPlank, chance(-2, 2));
    part.Join(board, {at(chance(-0.002f, 0.002f), z, -0.0035f), Quat::FromTo(Forward, rise)});
  }
  // Of a broken one the posts are left, and at each end some planks that hang down the cliff like a ladder.
  for (float end : {0.0f, length}) {
    if (!isBroken) break;
    constexpr int hanging = 7, level = 5;
    constexpr float thick = 0.0028f;
    const Vec3 out = Forward * (end > 0 ? -1.0f : 1.0f), edge = at(0, end, 0.002f) + out * 0.01f,
               held = Right * (0.45f * width), down = out * 0.007f - Up * pace;
    for (int i = 0; i < hanging; ++i) {
      // The last ones have come loose on one side.
      float turned = chance(-3, 3) + (i < level ? 0 : 9 * static_cast<float>(i - level + 1));
      Part board;
      board.Box(-held, {width * chance(0.94f, 1.02f), pace * 0.8f, 0.005f}, i % 2 ? plank : oldPlank);
      part.Join(board,
                {edge + held + down * (static_cast<float>(i) + 0.6f), Quat::AxisAngle(Forward, turned)});
    }
    for (float side : {-1.0f, 1.0f}) {
      Vec3 top = edge + held * side,
           knot = at(side * 0.5f * (width + 0.006f), end > 0 ? end + inland : -inland, rail * 0.5f),
           torn = top + down * (side > 0 ? hanging + 1.0f : level + 0.6f);
      part.Pole(knot, top, thick, thick, 5, hemp);
      part.Pole(top, torn, thick, thick, 5, hemp);
      // It has come apart there.
      for (float strand : {-0.004f, 0.001f, 0.005f})
        part.Pole(torn, torn + Vec3{strand, -0.012f, strand * 0.5f}, thick * 0.4f, 0.0003f, 3, hemp);
    }
  }
  // Each side is left out alone when it would hide whoever walks there.
  for (float side : {-0.5f, 0.5f}) {
    Part& posts = model.Add(side < 0 ? "Left" : "Right", "hull");
    float x = side * (width + 0.006f);
    for (float end : {-inland, length + inland}) {
      posts.Pole(at(x, end, -0.05f), at(x, end, rail + 0.014f), 0.0055f, 0.0045f, 6, post);
      posts.Pole(at(x, end, rail - 0.005f), at(x, end, rail + 0.005f), 0.0064f, 0.0062f, 8, hemp);
    }
    constexpr int pieces = 10;
    for (int i = 0; i < pieces && !isBroken; ++i) {
      float from = length * Share(i, pieces), to = length * Share(i + 1, pieces);
      // The rails hang through between their posts.
      auto railAt = [&](float along) { return rail * (1 - 0.3f * std::sin(Pi * along / length)); };
      posts.Pole(at(x, from, railAt(from)), at(x, to, railAt(to)), 0.0024f, 0.0024f, 5, hemp);
      posts.Pole(at(x, from, -0.009f), at(x, to, -0.009f), 0.0042f, 0.0042f, 5, post);
      posts.Pole(at(x, to, railAt(to)), at(x, to, -0.009f), 0.0016f, 0.0016f, 3, hemp);
    }
  }
}

template <bool isBroken>
void GorgeBridge(Draft& model) {
  const Rect& area = LandingGround::Bridges()[0];
  float foot = LandingGround::HeightAt(area.min.y - 0.001f);
  Bridge(
      model, area.size.y, area.size.x,
      [&](float along) { return LandingGround::HeightAt(area.min.y + along) - foot; }, isBroken);
}

template <bool isBroken>
void LevelBridge(Draft& model) {
  const Rect& area = LandingGround::Bridges()[2];
  Bridge(
      model, area.size.x, area.size.y, [](float) { return 0.0f; }, isBroken);
}

// ---- the camp

void Tent(Draft& model) {
  Part& part = model.Add("Tent", "tent");
  constexpr float half = 0.085f, high = 0.12f, depth = 0.17f;
  const Color red{0.74f, 0.20f, 0.16f}, pale{0.95f, 0.90f, 0.80f};
  constexpr int strips = 7;
  for (float side : {-1.0f, 1.0f})
    for (int i = 0; i < strips; ++i) {
      float from = depth * (Share(i, strips) - 0.5f), to = depth * (Share(i + 1, strips) - 0.5f);
      // The cloth hangs through a little.
      Vec3 middle{side * half * 0.5f, high * 0.44f, 0};
      Color color = i % 2 ? pale : red;
      part.Face({{0, high, from}, {0, high, to}, middle + Forward * to, middle + Forward * from},
                {side, 0.7f, 0}, color);
      part.Face(
          {middle + Forward * from, middle + Forward * to, {side * half, 0, to}, {side * half, 0, from}},
          {side, 0.7f, 0}, Darker(color, 0.93f));
    }
  for (float end : {-0.5f, 0.5f})
    part.Pole({0, 0, end * depth}, {0, high + 0.012f, end * depth}, 0.004f, 0.003f, 6, post);
  part.Pole({0, high, -depth * 0.56f}, {0, high, depth * 0.56f}, 0.003f, 0.003f, 5, post);
  part.Box({0, 0.004f, -0.01f}, {half * 1.1f, 0.008f, depth * 0.75f}, Color{0.30f, 0.42f, 0.52f});
  model.ShadeGround();
}

void FirePlace(Draft& model) {
  Part& part = model.Add("FirePlace", "carved");
  Chance chance(11);
  constexpr int stones = 9;
  for (int i = 0; i < stones; ++i) {
    Vec3 place = Quat::Yaw(360 * Share(i, stones)) * Forward * 0.03f;
    Cobble(part, chance, place, Vec3{0.0095f, 0.011f, 0.0085f} * chance(0.85f, 1.2f),
           Color{0.55f, 0.53f, 0.50f} * chance(0.8f, 1.1f));
  }
  for (float yaw : {10.0f, 75.0f, 140.0f}) {
    Vec3 way = Quat::Yaw(yaw) * Forward * 0.024f;
    AddLog(part, chance, way * -1 + Up * 0.003f, way + Up * 0.012f, 0.005f);
  }
  Vec3 top{0, 0.1f, 0};
  for (float yaw : {0.0f, 120.0f, 240.0f})
    part.Pole(Quat::Yaw(yaw) * Forward * 0.052f, top + Quat::Yaw(yaw) * Forward * -0.006f, 0.003f, 0.0025f, 5,
              plank);
  Vec3 pot = Up * 0.028f;
  const Color iron{0.17f, 0.18f, 0.21f}, soup{0.62f, 0.36f, 0.14f};
  const Girth kettle[] = {{0, 0.003f, 0.6f},       {0.002f, 0.01f, 0.7f},   {0.009f, 0.0165f},
                          {0.017f, 0.0145f},       {0.019f, 0.0125f},       {0.021f, 0.0145f, 1.5f},
                          {0.0205f, 0.012f, 1.3f}, {0.0175f, 0.0115f, 0.5f}};
  AddRound(part, pot, kettle, 14, iron);
  const Girth meal[] = {{0.0182f, 0.0118f, 0.8f}, {0.0186f, 0.006f}, {0.0188f, 0}};
  AddRound(part, pot, meal, 14, soup);
  // It hangs by its handle.
  auto handle = [&](int knee) {
    float angle = Pi * Share(knee, 8);
    return pot + Vec3{std::cos(angle) * 0.0142f, 0.0195f + std::sin(angle) * 0.015f, 0};
  };
  for (int i = 0; i < 8; ++i) part.Pole(handle(i), handle(i + 1), 0.0008f, 0.0008f, 5, iron);
  part.Pole(top, handle(4), 0.001f, 0.001f, 5, hemp);
  for (Vec2 seat : {Vec2{0.085f, 25}, Vec2{0.09f, 150}, Vec2{0.088f, 275}}) {
    Vec3 place = Quat::Yaw(seat.y) * Forward * seat.x, along = Quat::Yaw(seat.y + 90) * Forward * 0.042f;
    AddLog(part, chance, place - along, place + along, 0.0098f);
  }
  model.ShadeGround();
}

// Wood that waits to be lit.
void Pyre(Draft& model) {
  Part& part = model.Add("Pyre", "solid");
  constexpr int logs = 9;
  for (int i = 0; i < logs; ++i) {
    Vec3 out = Quat::Yaw(360 * Share(i, logs)) * Forward;
    part.Pole(out * 0.036f, Up * 0.085f - out * 0.008f, 0.0055f, 0.004f, 6, i % 2 ? plank : post);
  }
  for (float height : {0.022f, 0.05f})
    part.Loft({Ring(Up * height, 0.036f - 0.4f * height, 9),
               Ring(Up * (height + 0.006f), 0.035f - 0.4f * height, 9)},
              hemp, false);
  model.ShadeGround();
}

// Tells whoever can read it to turn back.
void Warning(Draft& model) {
  Part& part = model.Add("Warning", "solid");
  const Color bone{0.93f, 0.89f, 0.78f}, hollow{0.16f, 0.13f, 0.12f};
  part.Pole(Up * -0.02f, Up * 0.1f, 0.005f, 0.004f, 6, post);
  for (float side : {-1.0f, 1.0f}) {
    part.Pole({side * 0.024f, 0.062f, -0.004f}, {side * -0.024f, 0.084f, -0.004f}, 0.0028f, 0.0028f, 5, bone);
    part.Box({side * 0.005f, 0.109f, -0.0125f}, {0.0055f, 0.006f, 0.003f}, hollow);
  }
  const Girth skull[] = {{0, 0.006f, 0.75f}, {0.001f, 0.0078f}, {0.008f, 0.0086f}, {0.011f, 0.0118f},
                         {0.019f, 0.0135f},  {0.026f, 0.0105f}, {0.03f, 0.0005f}};
  AddRound(part, Up * 0.092f, skull, 12, bone);
  for (float x : {-0.0042f, -0.0014f, 0.0014f, 0.0042f})
    part.Box({x, 0.0945f, -0.0075f}, {0.0006f, 0.004f, 0.002f}, hollow);
  part.Box({0, 0.1035f, -0.0115f}, {0.0026f, 0.003f, 0.002f}, hollow);
  model.ShadeGround();
}

// Burns on a grave.
void Candle(Draft& model) {
  Part& part = model.Add("Candle", "hull");
  part.Loft({Ring(Up * 0.012f, 0.0012f, 6), Ring(Up * 0.0155f, 0.002f, 6), Ring(Up * 0.021f, 0.0002f, 6)},
            Color{1, 0.78f, 0.36f});
  part.Kindle();
  part.Pole({}, Up * 0.012f, 0.0034f, 0.0028f, 7, Color{0.93f, 0.89f, 0.78f});
}

// Drawn up on the sand, with its oars inside. Its bow looks along +z.
void LandingBoat(Draft& model) {
  Part& part = model.Add("Boat", "solid");
  const Color hull{0.80f, 0.32f, 0.22f}, inside{0.66f, 0.48f, 0.30f}, edge{0.95f, 0.88f, 0.72f};
  constexpr int ribs = 9;
  auto section = [](int rib, float height, float grow) {
    float along = 2 * Share(rib, ribs - 1) - 1,
          wide = 0.043f * std::sqrt(std::max(1 - along * along * (along > 0 ? 1 : 0.55f), 0.0f)) * grow;
    return Vec3{wide, height + 0.012f * along * along, along * 0.115f};
  };
  for (float side : {-1.0f, 1.0f})
    for (int rib = 0; rib + 1 < ribs; ++rib) {
      auto at = [&](int which, float height, float grow) {
        Vec3 place = section(which, height, grow);
        return Vec3{place.x * side, place.y, place.z};
      };
      Vec3 out{side, -0.3f, 0};
      part.Face(
          {at(rib, 0, 0.45f), at(rib + 1, 0, 0.45f), at(rib + 1, 0.024f, 0.92f), at(rib, 0.024f, 0.92f)}, out,
          hull);
      part.Face(
          {at(rib, 0.024f, 0.92f), at(rib + 1, 0.024f, 0.92f), at(rib + 1, 0.038f, 1), at(rib, 0.038f, 1)},
          out, edge);
      part.Face({at(rib, 0.008f, 0.5f), at(rib + 1, 0.008f, 0.5f), at(rib + 1, 0.038f, 0.96f),
                 at(rib, 0.038f, 0.96f)},
                out * -1, inside);
      part.Face({at(rib, 0.038f, 0.94f), at(rib + 1, 0.038f, 0.94f), at(rib + 1, 0.038f, 1.04f),
                 at(rib, 0.038f, 1.04f)},
                Up, Darker(inside, 0.7f));
      part.Face(
          {at(rib, 0.008f, 0.5f), at(rib + 1, 0.008f, 0.5f), at(rib + 1, 0.008f, 0), at(rib, 0.008f, 0)}, Up,
          Darker(inside, 0.85f));
    }
  part.Box({0, 0.022f, -0.114f}, {0.055f, 0.05f, 0.005f}, hull);
  part.Box({0, 0.031f, -0.096f}, {0.056f, 0.004f, 0.03f}, inside);
  part.Box({0, 0.033f, 0.084f}, {0.05f, 0.004f, 0.014f}, inside);
  for (float side : {-1.0f, 1.0f}) {
    part.Pole({side * 0.034f, 0.044f, -0.1f}, {side * 0.04f, 0.041f, 0.05f}, 0.002f, 0.002f, 5, hemp);
    part.Box({side * 0.041f, 0.041f, 0.066f}, {0.01f, 0.002f, 0.035f}, hemp);
  }
  model.ShadeGround();
}

const PropList props{{"ashore/bridge", GorgeBridge<false>},
                     {"ashore/bridge-broken", GorgeBridge<true>},
                     {"ashore/level-bridge", LevelBridge<false>},
                     {"ashore/level-bridge-broken", LevelBridge<true>},
                     {"ashore/pyre", Pyre},
                     {"ashore/warning", Warning},
                     {"ashore/candle", Candle},
                     {"ashore/tent", Tent},
                     {"ashore/fire-place", FirePlace},
                     {"ashore/boat", LandingBoat}};

}  // namespace

void BuildLanding(const std::string& content) {
  Draft model;
  BuildGround(model.Add("Land", "landing"));
  Part& rocks = model.Add("Rocks", "landing");
  AddRocks(rocks);
  AddRims(rocks);
  AddCliffs(rocks);
  AddScree(rocks);
  AddStairs(rocks);
  AddWoods(model.Add("Woods", "woods"));
  model.Write(content + "/models/ashore/land.glb");

  // Its walls reach far above the edges where they hold the captain, and no ball or sight ends there.
  Plan plan("object", "landing");
  plan.Root().Set("layer", Physics::UnseenLayer)["MeshRenderer"].Set("mesh", "ashore/land");
  WriteWalls(plan.Root()["WallCollider"]);
  plan.Write(content + "/templates/Ashore/land.xml");
}
