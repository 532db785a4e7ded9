#pragma once

#include "engine/interface/ui_rect.h"

class PointOnMap;

// Tells the name of a place on the map, whose it is, and whether these are friends. It speaks from beside the
// marker, wherever the camera goes, until the captain touches anything.
class PlaceInfo : public UiPart {
 public:
  static void Tell(PointOnMap& place);
  // At sea, when he has come out there.
  static void Welcome(const PointOnMap& place);
  // The one whose marker lies under a finger that points there: x and z.
  static Ref<PointOnMap> PlaceAt(Vec2 onMap);

  static void Fields(FieldList&) {}
  void OnFrame() override;
  void OnLate() override;
  void OnDisabled() override;

 private:
  void StandBeside() const;

  Ref<PointOnMap> place;
};
