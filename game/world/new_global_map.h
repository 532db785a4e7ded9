#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

class Label;
class SpriteRenderer;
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
  static inline int WriteFromOpenWorld = 0;  // the dot that it would leave now

  static Vec3 ToMap(const Vec3& world) { return (world + OFFSET) / SCALE_COORD; }
  static Vec3 ToWorld(const Vec3& onMap) { return onMap * SCALE_COORD - OFFSET; }
  // The column and the row of the grid for a place on the map.
  static int WrldToGridX(float x) { return std::clamp(RoundEven((x + 2.21f) / 0.0318f), 0, 139); }
  static int WrldToGridY(float z) { return std::clamp(RoundEven((z + 1.07f) / 0.031f), 0, 69); }

  // Whether the map is on the screen, and whether it is asked to be.
  static inline bool MapShowed = false, MapTargetShowed = false;
  static inline bool AnyMapMovement = false;  // the ship has sailed since the map was opened
  static inline bool AllowSpounLoot = true;   // locations may lay out their chests
  static inline bool FallowShip = false;      // the map's camera follows the marker

  // Where on the map the ship is. Its marker is drawn toward it.
  Vec3 ShipPointVirtual;
  Ref<Object> ShipPoint, MySelection;
  Ref<Label> Timer;
  List<Asset<Sprite>> FractionFlags;    // by faction
  List<Ref<Object>> MapSignatures;      // the names of seas and islands
  List<Ref<SpriteRenderer>> WayPoints;  // the dots of a route, and of the way sailed at sea
  Asset<Sprite> PassedPointWay;

  // With its marker and the selection, at once: x and z.
  void PutShipAt(Vec2 place);
  // Changes between sea and map behind a black screen, and then calls the function.
  void ShowMap(bool Show, V_delegate MapAditionalFunc, bool ItsMapChanging);
  // Lets so many hours pass. With `CheckEvents` nothing disturbs the captain in them.
  static void DayProcAdd(float time, bool CheckEvents);
  void RefreshDate() {}
  // The captain still learns, or nothing of what he does is kept.
  static bool IsTutorialInProgress();
  // Forgets the route.
  static void ClearMapTrack() {}
  // Closes the store's offers.
  static void HideOffers() {}
  // Streams in what lies around the ship.
  void OpenWorld(bool /*RepositionOfPlayer*/, bool /*allowSpoun*/, bool /*signalLoaded*/) {}
  // Removes all that was streamed in around the ship.
  void ClearOpenWorld() {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
