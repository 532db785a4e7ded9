/*
 * Remembers where a ship's stern has been, as marks on the sea from the oldest to the newest. Each
 * frame OnLate measures the smoothed speed and then moves the last mark with the ship, or leaves
 * it behind and begins another.
 */
#include "engine/sea/wake.h"

#include "engine/base/time.h"
#include "engine/picture/material.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"

static const ComponentClass<Wake> registered("Wake");
static const ComponentClass<WakeGlow> registeredGlow("WakeGlow");

void Wake::Fields(FieldList& f) {
  f.Content("length", &Wake::length);
  f.Content("width", &Wake::width);
}

void WakeGlow::Fields(FieldList& f) {
  f.Content("material", &WakeGlow::material);
  f.Content("around", &WakeGlow::around);
}

void Wake::OnEnabled() { trail.clear(); }

void Wake::OnLate() {
  Ref<Sea> sea = World::First<Sea>();
  // The speed below is divided by the frame's time, so a frame without any is skipped.
  if (!sea || Time::Frame() <= 0) return;
  Vec3 position = Owner().Position(), astern = Owner().ForwardAxis();
  Vec2 back = Vec2{astern.x, astern.z} / std::max(Vec2{astern.x, astern.z}.Length(), 0.01f);
  Vec2 stern = Vec2{position.x, position.z} + sea->Origin() + back * (length * 0.48f);

  // A ship that is set down somewhere else leaves no trail on the way.
  float way = (stern - last).Length();
  if (way > length) trail.clear();
  constexpr float Calm = 0.05f;  // share of each new measurement
  // With an empty trail `last` may be stale, so speed starts at 0. At a steady 0.4 it then goes to
  // 0.02, 0.039 and so on.
  speed = trail.empty() ? 0 : Lerp(speed, way / Time::Frame(), Calm);
  last = stern;

  // Whoever goes astern takes the trail up again.
  while (trail.size() > 1 && Dot(trail[trail.size() - 2].place - stern, back) < 0)
    trail.erase(trail.end() - 2);
  Mark now{stern, {-back.y, back.x}, speed, Time::Game()};
  float spacing = length * 0.25f;
  if (trail.size() < 2 || (stern - trail[trail.size() - 2].place).Length() > spacing)
    trail.push_back(now);
  else
    trail.back() = now;
  // One a frame is enough, as no more than one is added.
  if (trail.front().time < Time::Game() - Life) trail.erase(trail.begin());
}
