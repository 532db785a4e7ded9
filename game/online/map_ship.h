#pragma once

#include <string>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Image;
class Label;
class SpriteRenderer;
class UiRect;

// Another captain's ship on the chart, with his name and his flag. She glides from one report to the next,
// and goes when they stop.
class MapShip : public Component {
 public:
  int UniquieID = 0;        // of his ship
  bool OwnerOnMap = false;  // he looks at his map; else he is at sea
  Ref<Label> PlayerName;
  Ref<Image> Flag;
  Ref<SpriteRenderer> Glow;  // on the water: it shows whether he is a friend
  Ref<UiRect> Plate;
  Ref<Object> Course;  // turns with the ship

  // Where she was when the last report came, and where that has put her: on the map, and in degrees.
  Vec3 OSM_PrevMustBeHere, OSM_MustBeHere;
  float OSM_PrevMustBeRotation = 0, OSM_MustBeRotation = 0;
  float OSM_SyncTime = 0;  // counts down from each report

  // Whether another captain sails so near to that place of the map.
  static bool IsAnyAtSea(const Vec3& onMap, float near);

  // `fraction` as it is seen from here: below 100 he is a friend.
  void Introduce(const std::string& name, int fraction);
  // A place on the map, and the heading of his ship.
  void Appear(const Vec3& place, float heading);
  void Report(const Vec3& place, float heading, bool isOnMap);

  static void Fields(FieldList& f);
  void OnFrame() override;
  void OnLate() override;

 private:
  int Fraction = -1;
};
