#pragma once

#include <optional>

#include "engine/base/math.h"
#include "engine/scene/component.h"

// Lies at anchor, too light to stop a ship: each hull that comes near moves it aside, and it drifts back
// after her. What lies beside it makes room.
class GivesWay : public Component {
 public:
  float around = 0.45f;  // so near a hull may come

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  // Away from the nearest hull, else toward the anchor.
  Vec3 Way(const Vec3& place) const;
  // Half of what it takes to keep off its neighbours, for they do the same.
  Vec3 Room(const Vec3& place) const;

  std::optional<Vec3> anchor;  // where it was laid
};
