/*
 * Moves a fixed set of streaks along one axis, over and over. They are copied once from a pattern,
 * and after that each frame works out every streak's place and alpha afresh from the one shared
 * age, so no streak keeps a state of its own. Setting the age to 0 therefore restarts them all.
 */
#include "game/ships/wind_direction.h"

#include "engine/base/curve.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "game/core/v_math.h"
#include "game/ships/sea_signs.h"

static const ComponentClass<WindDirection> registered("WindDirection");

// The streaks take turns on two lanes.
static constexpr float LaneX = 0.1f;

void WindDirection::Fields(FieldList& f) {
  f.Content("windRenderer", &WindDirection::windRenderer);
  f.Content("windsParent", &WindDirection::windsParent);
  f.Content("spawnCount", &WindDirection::spawnCount);
  f.Content("spawnDelay", &WindDirection::spawnDelay);
  f.Content("moveDistance", &WindDirection::moveDistance);
  f.Content("moveTime", &WindDirection::moveTime).AtLeast(0.001f);
  f.Content("alphaCurve", &WindDirection::alphaCurve);
}

void WindDirection::SetOffset(float offset) {
  Vec3 place = windsParent->LocalPosition();
  windsParent->SetLocalPosition({place.x, place.y, offset});
}

void WindDirection::OnCreated() {
  // The copies take over this alpha, so none is seen before its first frame. The pattern is
  // switched off only after the copying.
  windRenderer->color.a = 0;
  for (int i = 0; i < spawnCount; ++i)
    streaks.push_back(World::Copy(windRenderer->Owner(), windsParent)->Get<SpriteRenderer>());
  windRenderer->SetEnabled(false);
}

// Lying flat, it would be a mere line from the side.
static void RollToEye(Object& streak, const Vec3& course) {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  Vec3 away = streak.Position() - camera->Owner().Position();
  // Only the part of the view that lies across the course is kept, so the streak rolls about its
  // length and still points along the course.
  streak.SetRotation(Quat::LookRotation(away - course * Dot(away, course), course));
}

// On the water, where a hull hides it.
static void Float(Object& streak) {
  constexpr float above = 0.02f;
  Vec3 place = streak.Position();
  if (Ref<Sea> sea = World::First<Sea>()) place.y = sea->Height(place.x, place.z) + above;
  streak.SetPosition(place);
}

void WindDirection::OnFrame() {
  constexpr float faint = 0.35f;
  V_math::Fade(strength, SeaSigns::AreOthersPlain() ? 1 : faint, 1, false);
  // A round lasts until the last streak is through: with 4 streaks, 0.5 s apart and 2 s under way,
  // it is 4 s, and the last one runs from 1.5 to 3.5.
  age = std::fmod(age + Time::Frame(), spawnDelay * static_cast<float>(spawnCount) + moveTime);
  for (size_t i = 0; i < streaks.size(); ++i) {
    // At age 1.5 streak 1 is at (1.5 - 0.5) / 2 = 0.5. The clamp holds those still waiting at 0
    // and those that are through at 1.
    float way = Clamp01((age - spawnDelay * static_cast<float>(i)) / moveTime);
    streaks[i]->Owner().SetLocalPosition({i % 2 ? -LaneX : LaneX, 0, way * moveDistance});
    streaks[i]->color.a = Along(alphaCurve, way, way) * strength;
    if (streaks[i]->color.a <= 0) continue;
    // The height has to be set before the roll, which reckons from the streak's final position.
    Float(streaks[i]->Owner());
    RollToEye(streaks[i]->Owner(), windsParent->ForwardAxis());
  }
}

void WindDirection::OnDisabled() {
  for (const Ref<SpriteRenderer>& streak : streaks)
    if (streak) streak->color.a = 0;
}
