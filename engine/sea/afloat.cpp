/*
 * Samples the sea's height at five points under the object each frame, and sets its position and
 * tilt from them.
 */
#include "engine/sea/afloat.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"

static const ComponentClass<Afloat> registered("Afloat");

void Afloat::Fields(FieldList& f) {
  f.Content("length", &Afloat::length);
  f.Content("width", &Afloat::width);
  f.Content("speed", &Afloat::speed);
  f.Content("turn", &Afloat::turn);
}

void Afloat::OnFrame() {
  Ref<Sea> sea = World::First<Sea>();
  if (!sea) return;
  // Only the heading is carried over; last frame's tilt is dropped.
  Quat course = Quat::Yaw(Owner().Euler().y + turn * Time::Frame());
  Vec3 astern = course * Forward, side = course * Right;
  Vec3 place = Owner().Position() - astern * (speed * Time::Frame());
  auto heightAt = [&](const Vec3& off) { return sea->Height(place.x + off.x, place.z + off.z); };
  Vec3 along = astern * (length * 0.4f), across = side * (width * 0.5f);
  float stern = heightAt(along), bow = heightAt(-along), right = heightAt(across), left = heightAt(-across);
  place.y = (stern + bow + heightAt({})) / 3;
  // Half the difference is the rise from the middle to the stern: 0.3 there and 0.1 at the bow
  // give 0.1.
  along.y = (stern - bow) / 2;
  across.y = (right - left) / 2;
  Owner().SetPosition(place);
  Owner().SetRotation(Quat::LookRotation(along, Cross(along, across)));
}
