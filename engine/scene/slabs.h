#pragma once

#include <cstddef>

// The memory of objects and components. A frame of a large battle visits tens of thousands of them, and
// spends most of its time waiting for each: so those of one size lie side by side, and all of them on few
// large pages. What is returned is used again, but never given back to the system. For the frame's thread
// only.
namespace Slabs {

void* Take(size_t bytes);
void Return(void* memory, size_t bytes);

}  // namespace Slabs
