#include "game/control/faded_things.h"

#include <algorithm>
#include <array>

#include "engine/picture/mesh.h"
#include "engine/picture/mesh_renderer.h"
#include "game/core/v_math.h"

void FadedThings::Fade(const List<Ref<Object>>& inTheWay, float left, std::optional<Vec3> eye) {
  constexpr float perSecond = 3, around = 0.4f;
  for (const Ref<Object>& thing : inTheWay)
    if (!Contains(thing)) things.push_back({thing});
  for (Thing& thing : things) {
    if (!thing.object) continue;
    bool hides = inTheWay.Contains(thing.object);
    bool isAround = hides && eye && IsOnWay(*thing.object, *eye, std::array{*eye}, around);
    float wanted = isAround ? 0 : hides ? left : 1;
    V_math::Fade(thing.opacity, wanted, perSecond, false);
    for (const Ref<Renderer>& part : thing.object->GetAllBelow<Renderer>(Among::All))
      part->opacity = thing.opacity;
  }
  std::erase_if(things, [](const Thing& thing) { return !thing.object || thing.opacity >= 1; });
}

bool FadedThings::Contains(const Ref<Object>& thing) const {
  return std::ranges::any_of(things, [&](const Thing& known) { return known.object == thing; });
}

static bool Crosses(const Bounds& box, const Vec3& from, const Vec3& way) {
  float first = 0, last = 1;
  const Vec3 low = box.Min() - from, high = box.Max() - from;
  for (auto axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
    float step = way.*axis, enters = low.*axis / step, leaves = high.*axis / step;
    if (step == 0) {
      if (low.*axis > 0 || high.*axis < 0) return false;
      continue;
    }
    first = std::max(first, std::min(enters, leaves));
    last = std::min(last, std::max(enters, leaves));
  }
  return first < last;
}

bool IsOnWay(const Object& thing, const Vec3& from, std::span<const Vec3> ends, float margin) {
  const auto parts = thing.GetAllBelow<MeshRenderer>();
  return std::ranges::any_of(parts, [&](const Ref<MeshRenderer>& part) {
    if (!part->mesh || part->LookOf().transparent || part->LookOf().additive) return false;
    const Object& holder = part->Owner();
    Bounds box = part->mesh->Box();
    box.extents += Vec3{margin, margin, margin};
    Vec3 start = holder.ToLocal(from);
    return std::ranges::any_of(
        ends, [&](const Vec3& end) { return Crosses(box, start, holder.ToLocal(end) - start); });
  });
}
