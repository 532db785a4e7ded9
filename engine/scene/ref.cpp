/*
 * Hands out the signs by which references tell living targets from gone ones, and takes them back
 * for reuse when a life ends.
 */
#include "engine/scene/ref.h"

#include <deque>
#include <vector>

#include "engine/scene/slabs.h"

namespace {

struct SignPool {
  std::deque<LifeSign> all;  // never moves
  std::vector<LifeSign*> unused;

  LifeSign* Take() {
    if (unused.empty()) return &all.emplace_back();
    LifeSign* sign = unused.back();
    unused.pop_back();
    return sign;
  }
};

// Outlives every static object that still holds a reference.
SignPool& Signs() {
  static SignPool& pool = *new SignPool;
  return pool;
}

}  // namespace

void* Living::operator new(size_t bytes) { return Slabs::Take(bytes); }
void Living::operator delete(void* memory, size_t bytes) { Slabs::Return(memory, bytes); }

Living::Living() : sign(Signs().Take()), generation(sign->generation) {}

Living::~Living() { EndLife(); }

void Living::EndLife() {
  // The destructor comes here again after an explicit EndLife; a sign returned twice would be
  // shared by two later targets.
  if (IsGone()) return;
  ++sign->generation;
  Signs().unused.push_back(sign);
}
