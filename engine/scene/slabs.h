#pragma once

#include <cstddef>

// The memory of objects and components. A frame of a large battle visits tens of thousands of them, and
// spends most of its time waiting for each: so those of one size lie side by side, and all of them on few
// large pages. What is returned is used again, but never given back to the system. For the frame's thread
// only.
namespace Slabs {

void* Take(size_t bytes);
void Return(void* memory, size_t bytes);

// Of the processor's cache.
constexpr size_t Line = 64;

// For what will be needed soon: it is on its way from memory while other work is done.
inline void Fetch(const void* memory, size_t bytes) {
  for (size_t at = 0; at < bytes; at += Line) __builtin_prefetch(static_cast<const char*>(memory) + at);
}

}  // namespace Slabs
