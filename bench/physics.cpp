/*
 * Measures the processor time of a physics step, and counts the requests for memory, with few
 * ships, with many, and with many in a small space. The program's own new and Bullet's allocator
 * both go through Allocate, so one counter sees them all. Measure builds the same scene for each
 * run and prints the time of the fastest with the count of the last.
 */
#include <LinearMath/btAlignedAllocator.h>

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <new>

#include "engine/app/engine.h"
#include "engine/base/random.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/simulation.h"

// What a physics step costs with ships and 1,000 things on the shores, and how often it asks for memory.

namespace {

long allocations = 0;

void* Allocate(size_t size) {
  ++allocations;
  return std::malloc(size);
}

constinit Random places("places");

Ref<Object> MakeBox(float seaSize, const Vec3& size) {
  Ref<Object> box = Object::Create("box");
  box->SetPosition({places.Range(-seaSize, seaSize), 0, places.Range(-seaSize, seaSize)});
  box->SetEuler({0, places.Range(0.0f, 360.0f), 0});
  box->Add<BoxCollider>()->SetSize(size);
  return box;
}

void MakeShip(float seaSize) {
  // Ships stay on the plane of the water and turn about the vertical alone. Without drag on
  // turning, the spin isn't damped away during the run.
  Ref<Body> ship = MakeBox(seaSize, {0.3f, 0.3f, 1})->Add<Body>();
  ship->canMove = {1, 0, 1};
  ship->canTurn = {0, 1, 0};
  ship->turnDrag = 0;
  ship->velocity = ship->Owner().ForwardAxis() * 0.5f;
  ship->spin = {0, 0.1f, 0};
}

void Measure(const char* what, int ships, float seaSize) {
  constexpr int Steps = 500, Runs = 5;
  double best = 1e9;
  long asked = 0;
  for (int run = 0; run < Runs; ++run) {
    Random::Seed(1);
    // The boxes are spread alike in every setting; seaSize moves only the ships closer together.
    for (int i = 0; i < 1000; ++i) MakeBox(100, {1, 1, 1});
    for (int i = 0; i < ships; ++i) MakeShip(seaSize);
    // Steps that aren't measured, so that what the first ones set up stays out of time and count.
    for (int i = 0; i < 50; ++i) Simulation::Step();
    asked = allocations;
    clock_t start = clock();
    for (int i = 0; i < Steps; ++i) Simulation::Step();
    double took = static_cast<double>(clock() - start) / CLOCKS_PER_SEC / Steps;
    asked = allocations - asked;
    if (took < best) best = took;
    Engine::Reset();
  }
  std::printf("physics: %.3f ms a step for %d ships %s, %ld allocations in %d steps\n", best * 1e3, ships,
              what, asked, Steps);
}

}  // namespace

void* operator new(size_t size) {
  if (void* memory = Allocate(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

int main() {
  // Before Bullet asks for any memory, so that whatever it frees with std::free has come from
  // malloc here.
  btAlignedAllocSetCustom(Allocate, std::free);
  Measure("on the open sea", 50, 100);
  Measure("on the open sea", 400, 100);
  Measure("in a crowd", 400, 20);
}
