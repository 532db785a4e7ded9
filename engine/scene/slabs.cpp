/*
 * Hands out memory in steps of whole cache lines, with one slab and one list of returned pieces
 * per step. Take uses a returned piece first, then cuts from the slab, and gets a new slab from
 * the current page when the rest is too short.
 */
#include "engine/scene/slabs.h"

#include <sys/mman.h>

#include <new>
#include <utility>

namespace {

using Slabs::Line;

constexpr size_t SlabBytes = 32 << 10, PageBytes = 2 << 20;

#ifdef __SANITIZE_ADDRESS__
// The sanitizer has to see each of them come and go.
constexpr size_t Largest = 0;
#else
constexpr size_t Largest = 4096;
#endif

struct Stock {
  char* next = nullptr;
  size_t left = 0;

  void* Cut(size_t bytes) {
    left -= bytes;
    return std::exchange(next, next + bytes);
  }
};

struct Unused {
  Unused* next;
};

Stock page;
struct {
  Stock slab;
  Unused* unused = nullptr;
} sizes[Largest / Line + 1];

Stock NewSlab() {
  if (page.left == 0) {
    page = {static_cast<char*>(operator new(PageBytes, std::align_val_t(PageBytes))), PageBytes};
    // Only a wish: small pages do as well, if slower.
    madvise(page.next, PageBytes, MADV_HUGEPAGE);
  }
  return {static_cast<char*>(page.Cut(SlabBytes)), SlabBytes};
}

// Rounds up: 64 bytes are one line, 65 are two.
size_t LinesOf(size_t bytes) { return (bytes + Line - 1) / Line; }

}  // namespace

void* Slabs::Take(size_t bytes) {
  if (bytes > Largest) return operator new(bytes);
  auto& [slab, unused] = sizes[LinesOf(bytes)];
  if (unused) return std::exchange(unused, unused->next);
  bytes = LinesOf(bytes) * Line;
  if (slab.left < bytes) slab = NewSlab();
  return slab.Cut(bytes);
}

// The size has to fall in the same step as at Take, since it alone picks the list.
void Slabs::Return(void* memory, size_t bytes) {
  if (bytes > Largest) return operator delete(memory, bytes);
  Unused*& unused = sizes[LinesOf(bytes)].unused;
  unused = new (memory) Unused{unused};
}
