/*
 * Raises the ground's height where a floor with sloping sides covers it; of several floors the
 * highest wins, and none lowers the ground.
 */
#include "game/onfoot/islands/doorstep.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

static const ComponentClass<Doorstep> registered("Doorstep");

void Doorstep::Fields(FieldList& f) {
  f.Content("size", &Doorstep::size);
  f.Content("height", &Doorstep::height);
  f.Content("steps", &Doorstep::steps).AtLeast(0.01f);
}

float Doorstep::HeightAt(const Vec3& place, float ground) {
  for (const Doorstep& floor : World::All<Doorstep>()) {
    Vec3 here = floor.Owner().ToLocal(place);
    float out = std::max({std::abs(here.x) - floor.size.x / 2, std::abs(here.z) - floor.size.y / 2, 0.0f});
    // With a height of 0.1 and steps of 0.2, a place 0.05 outside the floor is raised by 0.075.
    float high = floor.Owner().Position().y + floor.height * (1 - out / floor.steps);
    if (out < floor.steps) ground = std::max(ground, high);
  }
  return ground;
}
