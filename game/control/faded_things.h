#pragma once

#include <span>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "engine/scene/object.h"

// Shows a place, and stays when the thing to which it belongs would hide somebody.
struct StaysInSight : Component {};

// What would hide somebody. Each of them goes as a whole, and comes back when it is out of the way.
class FadedThings {
 public:
  // So much is left of it that nobody overlooks it.
  struct Ghost {
    Ref<Object> object;
    float opacity = 1;
  };

  // These alone. To be called in each frame.
  void Fade(const List<Ref<Object>>& inTheWay, const List<Ghost>& ghosts = {});
  bool Contains(const Ref<Object>& thing) const;

 private:
  List<Ghost> things;
};

// Whether a way to one of these ends leads through a box around what the thing shows, grown by the margin.
bool IsOnWay(const Object& thing, const Vec3& from, std::span<const Vec3> ends, float margin);
// Whether it truly hides one of them: one sees through a gate.
bool Hides(const Object& thing, const Vec3& from, std::span<const Vec3> ends);
