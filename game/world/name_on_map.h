#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Label;
class PointOnMap;

// Below the sign of a harbour, a fort, an island where he has landed or the waters of a story stands its
// name, once the captain looks closely; above it, if another sign or name is in the way. Where neither has
// room there is none. It moves aside before the screen's edge or a panel cuts it off. It is written in the
// ink of the chart, and never smaller than a phone can show.
class NameOnMap : public Component {
 public:
  float farthest = 0;  // zoom of the chart
  Ref<Label> Name;     // that of waters is written by whoever tells their story

  // Whether one of them is written within so much of a place; x and z.
  static bool IsNear(Vec2 place, float distance);

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  static bool HasName(const PointOnMap& sign);
  void Dip();
  bool FindRoom();
  bool HasRoom();
  float HalfWidth() const;  // on the map

  Rect place;  // on the map: x and z
};
