/*
 * Makes things that stand between one point and some others vanish, and brings them back later.
 * IsOnWay and Hides find them, the first by boxes alone, the second down to the triangles.
 * FadedThings::Fade takes the caller's lists, writes an opacity to the renderers and remembers
 * each thing until it is fully visible again.
 */
#include "game/control/faded_things.h"

#include <algorithm>

#include "engine/picture/mesh.h"
#include "engine/picture/mesh_renderer.h"
#include "game/core/v_math.h"

static const ComponentClass<StaysInSight> registered("StaysInSight");

// A thing in the way drops to 0 at once, and from 0 it jumps to what is wanted. Steps are taken
// just between other values: a ghost goes from 1 down to 0.3, say, and back to 1 once it is no
// longer listed.
void FadedThings::Fade(const List<Ref<Object>>& inTheWay, const List<Ghost>& ghosts) {
  constexpr float perSecond = 6;
  for (const Ref<Object>& thing : inTheWay)
    if (!Contains(thing)) things.push_back({thing});
  for (const Ghost& ghost : ghosts)
    if (!Contains(ghost.object)) things.push_back({ghost.object});
  for (Ghost& thing : things) {
    if (!thing.object) continue;
    const auto ghost = std::ranges::find(ghosts, thing.object, &Ghost::object);
    const float wanted = ghost == ghosts.end() ? 1 : ghost->opacity;
    // Half gone, a tower would be a box of glass.
    if (inTheWay.Contains(thing.object))
      thing.opacity = 0;
    else if (thing.opacity == 0)
      thing.opacity = wanted;
    else
      V_math::Fade(thing.opacity, wanted, perSecond, false);
    for (const Ref<Renderer>& part : thing.object->GetAllBelow<Renderer>(Among::All))
      if (!part->Owner().GetAbove<StaysInSight>()) part->opacity = thing.opacity;
  }
  // By now the renderers have been given their 1; a thing dropped before that would stay faint.
  std::erase_if(things, [](const Ghost& thing) { return !thing.object || thing.opacity >= 1; });
}

bool FadedThings::Contains(const Ref<Object>& thing) const {
  return std::ranges::any_of(things, [&](const Ghost& known) { return known.object == thing; });
}

static bool Crosses(const Bounds& box, const Vec3& from, const Vec3& way) {
  // Shares of the way, 0 at its start and 1 at its end, narrowed axis by axis. A box from 2 to 4
  // on a way of 10 gives 0.2 to 0.4; from the other side the two swap, hence min and max below.
  float first = 0, last = 1;
  const Vec3 low = box.Min() - from, high = box.Max() - from;
  for (auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
    float step = way.*axis, enters = low.*axis / step, leaves = high.*axis / step;
    // The way does not move along this axis, so its start must lie between the two sides; the
    // quotients above go unused.
    if (step == 0) {
      if (low.*axis > 0 || high.*axis < 0) return false;
      continue;
    }
    first = std::max(first, std::min(enters, leaves));
    last = std::min(last, std::max(enters, leaves));
  }
  return first < last;
}

static bool Crosses(const Mesh& mesh, const Vec3& from, const Vec3& way) {
  auto cornerAt = [&](size_t i) { return mesh.vertices[mesh.triangles[i]].position; };
  for (size_t i = 0; i + 2 < mesh.triangles.size(); i += 3) {
    Vec3 corner = cornerAt(i), a = cornerAt(i + 1) - corner, b = cornerAt(i + 2) - corner;
    Vec3 start = from - corner, across = Cross(way, b), up = Cross(start, a);
    float volume = Dot(a, across);
    if (volume == 0) continue;
    // u and v are shares of the two edges from the corner: 0.5 and 0.6 make 1.1, which is past the
    // third edge. The sign of the volume cancels out, so a triangle counts from both sides.
    float u = Dot(start, across) / volume, v = Dot(way, up) / volume, along = Dot(b, up) / volume;
    if (u >= 0 && v >= 0 && u + v <= 1 && along > 0 && along < 1) return true;
  }
  return false;
}

// Whether that holds for one of its solid parts and a way to one of the ends, in the part's own frame.
template <class Meets>
static bool IsMet(const Object& thing, const Vec3& from, std::span<const Vec3> ends, const Meets& meets) {
  const auto parts = thing.GetAllBelow<MeshRenderer>();
  return std::ranges::any_of(parts, [&](const Ref<MeshRenderer>& part) {
    if (!part->mesh || part->LookOf().transparent || part->LookOf().additive) return false;
    const Object& holder = part->Owner();
    // Moving two points into the part's frame spares moving every corner of its mesh.
    Vec3 start = holder.ToLocal(from);
    return std::ranges::any_of(
        ends, [&](const Vec3& end) { return meets(*part->mesh, start, holder.ToLocal(end) - start); });
  });
}

bool IsOnWay(const Object& thing, const Vec3& from, std::span<const Vec3> ends, float margin) {
  return IsMet(thing, from, ends, [&](const Mesh& mesh, const Vec3& start, const Vec3& way) {
    Bounds box = mesh.Box();
    box.extents += Vec3{margin, margin, margin};
    return Crosses(box, start, way);
  });
}

bool Hides(const Object& thing, const Vec3& from, std::span<const Vec3> ends) {
  return IsMet(thing, from, ends, [](const Mesh& mesh, const Vec3& start, const Vec3& way) {
    return Crosses(mesh.Box(), start, way) && Crosses(mesh.Whole(), start, way);
  });
}
