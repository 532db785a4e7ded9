#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Label;
class PointOnMap;

// Below the sign of a harbour, a fort, an island where he has landed or the waters of a story stands its
// name; above or beside it, if another sign or name is in the way. Where none has room there is none. It
// moves aside before the screen's edge or a panel cuts it off; a sign that a panel would cut off is not shown
// at all. It is written in the ink of the chart, and never smaller than a phone can show.
class NameOnMap : public Component {
 public:
  Ref<Label> Name;  // that of waters is written by whoever tells their story

  // Where they are written just now; x and z.
  static List<Rect> Written();

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  static bool HasName(const PointOnMap& sign);
  bool IsCalling() const;
  void ShowSign();
  void Dip();
  bool FindRoom();
  // For so much of the map to both sides of its middle.
  bool HasRoom(float half);

  Rect place;  // on the map: x and z
  bool isSignShown = true, wasWhole = true;
};
