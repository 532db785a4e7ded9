/*
 * Describes the landing as tables of rectangles and path segments, and answers questions about a
 * place from them. Height for walkers is a profile along z alone, while LandAt starts from that
 * profile and shapes hills, shore and clefts around the walkable areas. Distances to terraces and
 * paths are the least over their tables, and the surface follows from which area holds the place.
 * Nothing here changes at run time, so calls may come in any order.
 */
#include "game/onfoot/landing_ground.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Scale = 0.238f;  // the profile below counts in larger units

// Takes two corners and keeps the first with a size. Unlike the profile, these numbers are in land
// units already; only the z values of slopes and gorge are multiplied by Scale beforehand.
constexpr Rect Between(float left, float near, float right, float far) {
  return {{left, near}, {right - left, far - near}};
}

// Where the slopes between the terraces begin and end, and the gorge.
constexpr float FirstFoot = 5.227f * Scale, FirstTop = 5.391f * Scale, SecondFoot = 8.214f * Scale,
                SecondTop = 8.386f * Scale, GorgeNear = 12.492f * Scale, GorgeFar = 14.509f * Scale;

// Anybody can run up there.
constexpr Rect banks[] = {
    Between(-0.57f, FirstFoot, 0.55f, FirstTop),
    Between(-0.57f, SecondFoot, 0.55f, SecondTop),
};

// Neighbours share their edges, slopes included, so that WayToTerrace stays 0 while one walks from
// one to the next. A gap between them would count as being off the terrace.
constexpr Rect terraces[] = {
    Between(-0.85f, 0.56f, 0.75f, FirstFoot),  // the beach
    banks[0],
    Between(-0.57f, FirstTop, 0.55f, SecondFoot),
    banks[1],
    Between(-0.82f, SecondTop, 1.0f, GorgeNear),
    Between(-1.24f, 2.3f, -0.82f, GorgeNear),
    Between(-0.56f, GorgeFar, 0.33f, 4.19f),  // before the gate
    Between(-0.21f, 4.19f, -0.03f, 4.36f),    // in it
    Between(-1.52f, GorgeFar, -1.1f, 3.9f),
    Between(0.87f, GorgeFar, 1.28f, 3.9f),
};

constexpr Rect stairs[] = {
    Between(-0.27f, FirstFoot, -0.07f, FirstTop),
    Between(0.24f, FirstFoot, 0.42f, FirstTop),
    Between(-0.38f, SecondFoot, -0.18f, SecondTop),
    Between(0.2f, SecondFoot, 0.4f, SecondTop),
};

// The order matters, as the index is the bridge's number: 3, 4 and 5 are the three side by side
// over the gorge, 2 and 6 cross its arms.
constexpr Rect bridges[] = {
    Between(-1.21f, GorgeNear, -1.11f, GorgeFar),
    Between(0.885f, GorgeNear, 0.985f, GorgeFar),
    Between(-1.1f, 3.6f, -0.56f, 3.7f),
    Between(-0.52f, GorgeNear, -0.42f, GorgeFar),
    Between(-0.306f, GorgeNear, -0.206f, GorgeFar),
    Between(-0.125f, GorgeNear, -0.025f, GorgeFar),
    Between(0.33f, 3.58f, 0.87f, 3.68f),
};

// The gorge and its arms, which part the three heights from each other.
constexpr Rect clefts[] = {
    Between(-9, GorgeNear, 9, GorgeFar),
    Between(-1.1f, GorgeNear, -0.56f, 4.05f),
    Between(0.33f, GorgeNear, 0.87f, 4.05f),
};

struct Path {
  Vec2 from, to;
};
constexpr Path paths[] = {
    {{-0.17f, 0.95f}, {-0.17f, 1.45f}}, {{-0.17f, 1.45f}, {-0.28f, 1.85f}},
    {{-0.28f, 1.85f}, {-0.28f, 2.15f}}, {{0.33f, 0.95f}, {0.33f, 1.4f}},
    {{0.33f, 1.4f}, {-0.17f, 1.55f}},   {{0.05f, 1.5f}, {0.3f, 1.85f}},
    {{0.3f, 1.85f}, {0.3f, 2.15f}},     {{0.3f, 2.15f}, {0.5f, 2.5f}},
    {{0.5f, 2.5f}, {0.935f, 2.97f}},    {{-0.28f, 2.15f}, {-0.2f, 2.6f}},
    {{-0.2f, 2.6f}, {-0.256f, 2.97f}},  {{-0.2f, 2.7f}, {-0.47f, 2.97f}},
    {{-0.2f, 2.7f}, {-0.075f, 2.97f}},  {{-0.28f, 2.15f}, {-0.75f, 2.5f}},
    {{-0.75f, 2.5f}, {-1.16f, 2.97f}},  {{-0.2f, 2.5f}, {0.5f, 2.5f}},
    {{-0.47f, 3.46f}, {-0.2f, 3.7f}},   {{-0.256f, 3.46f}, {-0.2f, 3.7f}},
    {{-0.075f, 3.46f}, {-0.2f, 3.7f}},  {{-0.56f, 3.65f}, {-0.2f, 3.7f}},
    {{0.33f, 3.63f}, {-0.2f, 3.7f}},    {{-0.2f, 3.7f}, {-0.12f, 4.35f}},
    {{-1.16f, 3.46f}, {-1.1f, 3.65f}},  {{0.935f, 3.46f}, {0.87f, 3.63f}},
};

// How far a place lies within an area; less than 0 outside.
float Depth(const Rect& area, Vec2 place) {
  // The smallest of the four margins, so a place outside on just one side is already below 0.
  Vec2 far = area.Max();
  return std::min({place.x - area.min.x, far.x - place.x, place.y - area.min.y, far.y - place.y});
}

// A side that the place does not lie beyond counts as 0, so the way is straight beside an edge,
// slanting past a corner, and 0 inside.
float WayTo(const Rect& area, Vec2 place) {
  Vec2 far = area.Max();
  return std::hypot(std::max({area.min.x - place.x, place.x - far.x, 0.0f}),
                    std::max({area.min.y - place.y, place.y - far.y, 0.0f}));
}

// Between -1 and 1.
float Rolling(Vec2 place) {
  // Each of the three parts stays between -1 and 1, hence the division by 3.
  return (std::sin(place.x * 2.3f + place.y * 0.9f) + std::sin(place.y * 3.1f - place.x * 1.4f) +
          std::sin(place.x * 5.3f) * std::sin(place.y * 4.7f)) /
         3;
}

}  // namespace

// Each slope's factor makes it end at the next level: 0.1 + 0.164 * 1.3475647 is 0.321. Over the
// gorge the line climbs from 0.537 to 1.121, and half a sine wave takes up to 0.2 off it, nothing
// at either end, so there is no step onto a bridge. Whoever changes a bound here must change the
// matching constants above, such as FirstFoot, as well.
float LandingGround::HeightAt(float z) {
  float u = z / Scale, height = 1.121f;
  if (u < 5.227f)
    height = 0.1f;
  else if (u <= 5.391f)
    height = 0.1f + (u - 5.227f) * 1.3475647f;
  else if (u < 8.214f)
    height = 0.321f;
  else if (u <= 8.386f)
    height = 0.321f + (u - 8.214f) * 1.2558144f;
  else if (u < 12.492f)
    height = 0.537f;
  else if (u <= 14.509f)
    height = 0.537f + (u - 12.492f) * 0.28953892f - 0.2f * std::sin((u - 12.492f) / 2.017f * Pi);
  return height * Scale;
}

float LandingGround::LandAt(Vec2 place) {
  constexpr float water = -0.09f;
  float away = WayToTerrace(place);
  // Beside the gorge the land is as high as its nearer rim.
  float z = place.y;
  // A little beyond the rim, so that HeightAt gives the flat level there and not the sag of the
  // bridges.
  if (z > GorgeNear && z < GorgeFar)
    z = z < (GorgeNear + GorgeFar) / 2 ? GorgeNear - 0.01f : GorgeFar + 0.01f;
  float height = HeightAt(z);
  // On terraces and stairs away is 0, so no hills are added and the ground keeps the walkers'
  // height.
  if (away > 0) {
    // Hills all around, but for the sea's side; and the farther away, the fewer steps they have.
    float smooth = 0.02f + 0.25f * Clamp01((place.y - 1) / 2.6f);
    height = Lerp(height, smooth, SmoothStep(0.1f, 0.6f, away));
    float inland = SmoothStep(0.7f, 1.9f, place.y + std::fabs(place.x) * 0.25f);
    height += SmoothStep(0.04f, 1.5f, away) * inland * (0.75f + 0.35f * Rolling(place));
    height += SmoothStep(0.02f, 0.3f, away) * 0.05f * inland;
    // The island ends somewhere.
    height =
        Lerp(height, water * 3, SmoothStep(2.6f, 4.4f, std::fabs(place.x)) + SmoothStep(6, 7.5f, place.y));
  }
  // The beach runs out into a bay.
  float shore = 0.56f - 0.55f * SmoothStep(1.1f, 2.6f, std::fabs(place.x)) +
                0.05f * std::sin(place.x * 4) * SmoothStep(0.5f, 1.1f, std::fabs(place.x));
  // Small bays and tongues of sand, where nobody walks any more.
  float steep = 0.2f + 0.05f * std::sin(place.x * 11) + 0.04f * std::sin(place.x * 27 + 1);
  // A ceiling, not a height: at the shore it is 0.0238, just the beach's level, and it climbs by
  // 0.9 inland, so it leaves the terraces alone. Toward the sea it falls by about 0.2 and pulls
  // the land below the water, but no deeper than three times its level.
  height =
      std::min(height, std::max(0.0238f + (place.y - shore) * (place.y < shore ? steep : 0.9f), water * 3));
  // Outside every cleft this stays below 0 and the land is left as it is; from the rim it drops to
  // the water within 0.075, which makes the cliffs.
  float depth = -1;
  for (const Rect& cleft : clefts) depth = std::max(depth, Depth(cleft, place));
  return Lerp(height, water, SmoothStep(0, 0.075f, depth));
}

// The tables last as long as the program, so these views may be kept.
std::span<const Rect> LandingGround::Terraces() { return terraces; }
std::span<const Rect> LandingGround::Banks() { return banks; }
std::span<const Rect> LandingGround::Stairs() { return stairs; }
std::span<const Rect> LandingGround::Bridges() { return bridges; }
std::span<const Rect> LandingGround::Clefts() { return clefts; }

// Bridges and stairs are asked first, because paths lead over the stairs and would turn them to
// sand. The edge of an area belongs to it.
LandingGround::Surface LandingGround::SurfaceAt(Vec2 place) {
  auto isOn = [place](const Rect& area) { return Depth(area, place) >= 0; };
  if (std::ranges::any_of(bridges, isOn)) return Surface::Planks;
  if (std::ranges::any_of(stairs, isOn)) return Surface::Stone;
  constexpr float inland = 0.9f, besidePath = 0.06f;
  return place.y < inland || WayToPath(place) < besidePath ? Surface::Sand : Surface::Grass;
}

// Bridges are left out, so above the gorge the way is more than 0 even on planks, and whoever
// wants level ground there is refused.
float LandingGround::WayToTerrace(Vec2 place) {
  float way = 1000;
  for (const Rect& area : terraces) way = std::min(way, WayTo(area, place));
  for (const Rect& area : stairs) way = std::min(way, WayTo(area, place));
  return way;
}

float LandingGround::WayToPath(Vec2 place) {
  float way = 1000;
  for (const Path& path : paths) {
    Vec2 along = path.to - path.from, from = place - path.from;
    // How far along the path its nearest point lies, held between its ends. From (0.43, 1.2) to
    // the path at x 0.33 the share is 0.56 and the way 0.1. A path must not end where it begins,
    // or this would divide by 0.
    float share = Clamp01((from.x * along.x + from.y * along.y) / (along.x * along.x + along.y * along.y));
    way = std::min(way, std::hypot(from.x - along.x * share, from.y - along.y * share));
  }
  return way;
}
