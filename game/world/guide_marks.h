#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/core/singleton.h"

// Where something at sea awaits the captain, a signal rocket burns, and gulls gather. There are sixteen
// of them all around the ship, and the nearest to its bearing leads there.
class GuideMarks : public SingletonBehaviour<GuideMarks> {
 public:
  static constexpr int Count = 16;

  // In this frame.
  void PointTo(const Vec3& place);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnLate() override;

 private:
  Array<float, Count> StarsAlpha{}, StarsTargetAlpha{};
};
