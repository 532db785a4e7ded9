#pragma once

#include "engine/base/math.h"

// Where code puts a ship or a beast on the map. The charts have water there: whoever adds a place adds it
// here, and a chart on which it lies on land is refused.

struct Anchorage {
  int sea;
  Vec2 place;    // x and z
  int room = 0;  // cells of open water around it
};

// Where a ship first comes to each sea.
inline constexpr Vec2 FirstAnchorages[] = {
    {-0.3725f, -0.09529f}, {-2.07f, -0.36f}, {-1.041618f, 0.6837712f}, {2.1f, -0.08f}};
inline constexpr Vec2 LessonAnchorage{-0.26f, 0.13f};
// Where a new captain begins: Thimble lies ahead, and the academy is in sight.
inline constexpr Vec2 FirstWaters{-0.318f, -0.0625f};
// The lessons at sea, far from any coast.
inline constexpr Vec2 LessonWaters{0.026f, -0.48f};
// Where scripts and benches begin, with open water to the north.
inline constexpr Vec2 OpenWaters{0.117f, -0.117f};

inline constexpr Anchorage Anchorages[] = {
    // lessons
    {0, LessonAnchorage},
    {0, FirstWaters, 1},
    {0, OpenWaters, 1},
    {0, {0.13f, 0.13f}},
    {0, {-0.13f, -0.13f}},
    {0, {0.117f, -0.26f}, 3},
    {0, LessonWaters, 3},
    // where a new captain comes back after a defeat
    {0, {1.22f, 0.31f}},
    // krakens
    {0, {1.4f, -0.19f}},
    {0, {1.37f, 0.94f}},
    {0, {1.62f, -0.93f}},
    {0, {0.06f, -0.25f}},
    {0, {-0.7f, 0.09f}},
    {0, {-0.06f, 0.71f}},
    {0, {0.73f, 0.53f}},
    {0, {-1.91f, -0.87f}},
    {2, {0.85f, 0.5f}},
    {2, {1.84f, 0.37f}},
    {2, {1.11f, -0.84f}},
    {2, {-0.8f, 0}},
    {2, {-1.46f, -0.55f}},
    {2, {-2.12f, 0.12f}},
    {2, {-0.73f, 0.24f}},
    {2, {0, -0.52f}},
    // serpents
    {1, {-1.27f, 0.86f}},
    {1, {-0.47f, -0.24f}},
    {1, {-1.14f, -0.96f}},
    {1, {0.35f, -0.37f}},
    {1, {1.63f, -0.53f}},
    {1, {0.89f, 0.4f}},
    {1, {2, 0.25f}},
    {1, {0.89f, -0.4f}},
    // dragons
    {3, {0.83f, -0.56f}},
    {3, {-1.41f, -0.71f}},
    {3, {-2, -0.06f}},
    {3, {-0.15f, 0.58f}},
    {3, {1.21f, -0.92f}},
    {3, {2, 0.34f}},
    {3, {0.068f, 0.091f}},
};
