#pragma once

#include <cstdint>

// All that lives in the scenes, with every pose and every listed value, and all that chance has drawn, as one
// number: two runs that went the same way give the same.
uint64_t StateHash();
