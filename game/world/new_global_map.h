#pragma once

#include <memory>
#include <optional>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/locks.h"
#include "game/core/map_scale.h"
#include "game/core/v_delegate.h"

class HelpContentData;
class Label;
class LctNavMesh;
class PointOnMap;
class SpriteRenderer;
class Template;
struct GridPlace;
struct Sound;
struct Sprite;

// The chart of the sea on which the captain sails: a tap sends his ship's marker there, hours and days pass
// on the way, and when he closes it he is at sea exactly where the marker is. It lies in the midst of the
// sea, on a layer of its own.
class NewGlobalMap : public Component, public MapScale {
 public:
  static inline Ref<NewGlobalMap> singletone;

  // ---- between sea and map (session/new_global_map_passage.cpp)

  // Whether the map is on the screen, and whether it is asked to be.
  static inline bool MapShowed = false, MapTargetShowed = false;
  static inline bool AnyMapMovement = false;   // the ship has sailed since the map was opened
  static inline bool AllowSpounLoot = true;    // locations may lay out their chests
  static inline bool openWorldLoaded = false;  // what lies around the ship has been streamed in

  // Where on the map the ship is. Its marker is drawn toward it.
  Vec3 ShipPointVirtual;
  Ref<Object> ShipPoint;
  List<Asset<Sprite>> FractionFlags;       // by faction
  List<Ref<Object>> MapSignatures;         // the names of the seas, by number
  Ref<Object> QwestList, QwestListShadow;  // who wants the captain to go where he points, and its shadow
  Ref<Label> QwestListText;
  Ref<Object> QwestListKey;  // by which the pad sends the ship there

  Asset<Sound> MapSound;          // of each change
  Ref<HelpContentData> HelpData;  // what the help button tells on the map

  // Changes between sea and map behind a black screen, and then calls the function: that of the latest
  // request, though only the first one changes anything. `ItsMapChanging`: the ship comes to another sea.
  void ShowMap(bool Show, V_delegate MapAditionalFunc, bool ItsMapChanging);
  // At once.
  void PutOnScreen();
  // The same, and the sea stands still.
  void TakePlaceOfSea();
  // At full black, after a lesson: the ship is afloat there again, x and z, and a harbour still knows her.
  // The function is called before that is seen.
  void ComeOutAt(Vec2 place, float heading, V_delegate then);
  // Makes the marker's place the origin of the world.
  void PrepareOFFSET();
  // Loads and aims the guns of the ship that the player has now, and sets it afloat.
  static void MakeShipReady();
  // The player will come back here after a defeat.
  void SaveRespawnParameters() const;
  // With its marker and the selection, at once: x and z.
  void PutShipAt(Vec2 place);
  // The captain still learns, or nothing of what he does is kept.
  static bool IsTutorialInProgress();
  // The ship's bow points there at once, and she lies still.
  static void TurnShip(float heading);

  // ---- what stands on the sea around the ship (session/new_global_map_stream.cpp)

  // By a lesson: nothing comes or goes.
  static inline bool& isDisabledOpenWorldResourcesLoading = locks.isDisabledOpenWorldResourcesLoading;

  // Pieces of coast, by their kinds in the grid. The outline of "Coast/33" is "Coast/33-far".
  Asset<Template> CONT_33, CONT_44, CONT_52, CONT_63, CONT_73, CONT_95;

  // Brings what she has come near to, and takes away what she has left behind.
  // `RepositionOfPlayer`: she has sailed on the chart, and comes out beside any land that is in her way.
  // `allowSpoun`: where a harbour is near, she comes out at its quay.
  void OpenWorld(bool RepositionOfPlayer, bool allowSpoun, bool signalLoaded);
  // Removes all of it at once.
  void ClearOpenWorld();

  // ---- routes (new_global_map_routes.cpp)

  static inline std::shared_ptr<LctNavMesh> mesh;    // the coasts of the current sea
  static inline List<Vec3> MyWay;                    // the route: a point for each of its dots
  static inline int lastPointWrite = 0, SwimTo = 0;  // the next point to be drawn, and that sailed to
  static inline bool DraggingFlag = false;           // keys or pad move the target
  static inline bool FallowShip = false;             // the map's camera follows the marker
  static inline bool& isDisabledMapMovement = locks.isDisabledMapMovement;  // by a lesson

  Vec2 Drag_targ;                       // where a route shall lead: x and z
  Ref<Object> MySelection;              // marks it
  Ref<PointOnMap> soughtCaptain;        // who lay there when he sent his ship; others may come later
  List<Ref<SpriteRenderer>> WayPoints;  // the dots of a route, and of the way sailed at sea
  Asset<Sprite> NewPointWay, PassedPointWay;
  // Where in the world the ship last left a dot on the map, and which one it would leave now.
  static inline Vec3 OpenWrldLastCrd;
  static inline int WriteFromOpenWorld = 0;

  // In each frame of the map: plans a route when the captain has asked for one, draws its next dot, and
  // sails.
  void MapFindWay();
  void MapCreatePath();
  void GlobalMapSwimming();
  // With torn sails, or without men to set them.
  static bool Crawls();
  static bool IsSailing() { return SwimTo < lastPointWrite && !DraggingFlag; }
  // Something lies over the chart, or hides it: ship and hours stand still.
  static bool IsOutOfReach();
  // From cell to cell: a point for each dot, about a cell apart. Where no way leads, straight on: the ship
  // stops at the coast.
  static List<Vec3> FindPath(GridPlace start, GridPlace target);
  // Sends the ship to a place of the map: x and z.
  void ShipGotoCoords(float toWrldX, float toWrldY);
  // A harbour, or a place to look at: she will be there in a moment. Else none.
  static Ref<PointOnMap> GoalAhead();
  // Whoever comes out at a harbour lies at its quay, and nobody fights there, nor in a river: so a ship that
  // is to fight goes to the nearest open water.
  static bool HasRoomToFight(const Vec3& ship);
  void FindRoomToFight();
  // She goes around a place until its hour comes.
  static bool KeepsWatch() { return singletone->keepsWatch; }
  // He looks at the sea, or has pressed a moment too early: on the chart she then goes on with her watch, or
  // to where he has sent her, if she still lies there.
  void InterruptVoyage();
  void GoOnWithVoyage();
  // Forgets the route.
  static void ClearMapTrack();
  // Shows that the ship has passed there. The angle is that of its way on the paper: 0 to the east, 90 to the
  // north.
  void LeaveDot(int index, const Vec3& place, float angle);

  // For a lesson: sends the ship to the nearest place whose goods are cheap, or dear, and on to the next
  // one when they no longer are.
  void FindDiscountAndMove(bool lowOffer);
  // `testUI`: the sign of that place which tells so.
  void SetTestDiscountOnMove(bool test, bool lowPrice, Ref<Object> testUI);

  // ---- the calendar (session/new_global_map_clock.cpp)

  Ref<Label> DateOutput, Timer, HourAtSea;

  // Lets so many hours pass. With `CheckEvents` nothing disturbs the captain in them.
  static void DayProcAdd(float time, bool CheckEvents);
  // Lets the scripts that wait for an hour go on.
  static void ProcessQuests(bool CheckEvents);
  // Writes date and hour over the map, and the hour over the sea.
  void RefreshDate();

  static void Fields(FieldList& f);
  void OnCreated() override;
  static constexpr int Layer = 8;  // of all that lies on the chart
  void OnFrame() override;

 private:
  // session/new_global_map_passage.cpp
  void OnMapShow();
  void OnMapClose();
  Routine CloseMap();
  void MeetShip();
  void RescueFromLand();

  V_delegate MapAditionalFunc;
  bool ItsMapChanging = false;
  bool isSaved = false;  // play has just begun, and nothing has happened since the game was loaded

  // new_global_map_routes.cpp
  void PlanRoute(GridPlace start, GridPlace target);
  void PlanRouteTo(Vec2 place);
  void KeepWatch(int hour);
  bool keepsWatch = false, hasWatchToGoOn = false;
  struct Voyage {
    Vec3 from, goal;
    double endedAt = 0;  // in game time
  };
  std::optional<Voyage> interrupted;
  void SailOn();
  void PassDot();

  Ref<Object> discountSign;
  bool wantsLowOffer = false;

  // control/new_global_map_hands.cpp
  void WatchPress(bool isOutOfReach);
  bool AskUnderFinger();
  void AwaitLongPress();
  void MoveTarget(Vec2 way);
  void PointAt(Vec2 point, const Ref<PointOnMap>& place);
  void TellWhatWaits(Vec2 point, const Ref<PointOnMap>& place) const;
  void PlaceList() const;
  void LeadCamera();

  // The latest press may become an order, and a question.
  bool isPressMine = false, mayAsk = false, isAsking = false;
  double touchDownTime = 0, orderedAt = 0;
  Vec2 movedFrom;  // by keys or pad: where the target was before
};
