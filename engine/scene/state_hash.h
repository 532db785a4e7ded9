#pragma once

#include <cstdint>

// All that lives in the scenes, with every pose and every listed value, as one number: two runs that went the
// same way give the same.
uint64_t StateHash();
