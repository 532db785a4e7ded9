#pragma once

#include "engine/base/math.h"

// What stands on the islands that the captain explores on foot is painted from one box of colours.
namespace IslandPaint {

inline const Color oak{0.50f, 0.34f, 0.20f}, tarred{0.28f, 0.19f, 0.13f}, bleached{0.72f, 0.58f, 0.41f},
    hemp{0.80f, 0.68f, 0.46f}, linen{0.96f, 0.93f, 0.85f};
inline const Color stone{0.74f, 0.68f, 0.58f}, shade{0.52f, 0.47f, 0.41f}, moss{0.45f, 0.56f, 0.27f},
    hollow{0.12f, 0.10f, 0.11f};
inline const Color red{0.80f, 0.17f, 0.13f}, blue{0.18f, 0.42f, 0.62f}, mint{0.45f, 0.76f, 0.66f},
    rose{0.94f, 0.62f, 0.62f}, iron{0.22f, 0.22f, 0.26f}, brass{0.95f, 0.72f, 0.27f},
    lamp{1.0f, 0.78f, 0.38f};

}  // namespace IslandPaint
