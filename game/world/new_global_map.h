#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

class Label;
struct Sprite;

// The chart of the sea on which the captain sails, with his ship's marker and the clock. Routes, the
// calendar, the change between chart and sea, and the streaming of the world around the ship will live here.
class NewGlobalMap : public Component {
 public:
  static inline Ref<NewGlobalMap> singletone;

  // A place of the world is its place on the map times SCALE_COORD, less OFFSET.
  static constexpr float SCALE_COORD = 320;
  static inline Vec3 OFFSET;
  // Where in the world the ship last left a dot on the map.
  static inline Vec3 OpenWrldLastCrd;

  // Whether the map is on the screen, and whether it is asked to be.
  static inline bool MapShowed = false, MapTargetShowed = false;
  static inline bool AnyMapMovement = false;  // the ship has sailed since the map was opened
  static inline bool AllowSpounLoot = true;   // locations may lay out their chests
  static inline bool FallowShip = false;      // the map's camera follows the marker

  // Where on the map the ship is. Its marker is drawn toward it.
  Vec3 ShipPointVirtual;
  Ref<Object> ShipPoint, MySelection;
  Ref<Label> Timer;
  List<Asset<Sprite>> FractionFlags;  // by faction
  List<Ref<Object>> MapSignatures;    // the names of seas and islands

  // With its marker and the selection, at once: x and z.
  void PutShipAt(Vec2 place);
  void ShowMap(bool /*Show*/, V_delegate /*MapAditionalFunc*/, bool /*ItsMapChanging*/) {}
  void RefreshDate() {}
  // Forgets the route.
  static void ClearMapTrack() {}
  // Removes all that was streamed in around the ship.
  void ClearOpenWorld() {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
