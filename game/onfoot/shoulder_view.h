#pragma once

#include <optional>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/control/faded_things.h"

class CapsuleCollider;
class Gates;
class Skeleton;
struct HeroOrders;

// Looks over the captain's shoulder while he fights on foot. The player's hands turn it, and the captain
// walks where it looks. His steps and his blows leave it as it is. Left alone it turns only as far as it must
// to show whoever fights him: nobody has to turn it in order to win. Behind whoever runs toward it in peace
// it comes round.
class ShoulderView : public Component {
 public:
  static inline Ref<ShoulderView> singleton;

  // Where he looks, in degrees.
  float Yaw() const;
  // The player turns it in this frame.
  bool IsInHand() const { return isInHand; }
  // Not at once, but soon.
  void TurnTo(float yaw);
  // At once, as when a fight begins.
  void LookAlong(float yaw);
  // Through the middle of the picture, from beside him; or to whom or what he aims at there.
  Ray Sight() const;
  // The foe at sword's length, if there is one.
  Ref<Skeleton> Opponent() const;

  // ---- a foe who stays in the middle, until he falls or the player's hands turn the view

  const Ref<Skeleton>& Target() const { return target; }
  // On whoever is in the middle of the picture; else on whoever fights the captain; else on who is nearest to
  // it. Once he aims, only the player's hands choose another one.
  void LockForShot(bool begins);
  // On whom a finger has tapped, by screen widths.
  void Choose(Vec2 place);
  void Unlock() { target = nullptr; }

  static void Fields(FieldList& f);
  void OnCreated() override { singleton = this; }
  void OnFrame() override;
  void OnLate() override;

 private:
  void GiveMouse();
  void NoteHands();
  void NoteTaps();
  // As near as that, in screen widths. Nobody whom the captain cannot see, or reach with a ball.
  Ref<Skeleton> FoeSeenAt(Vec2 place, float within, bool isTapped) const;
  static bool IsInReach(const Object& thing, const Vec3& place);
  static bool IsInReach(const Skeleton& foe);
  static Ray LineTo(const Vec3& place);
  Ray Ahead() const;
  std::optional<Vec3> BarrelAhead() const;
  void FaceMark(const Vec3& place);
  void LookAround();
  void NoteWay();
  bool ComesRound(const HeroOrders& way);
  bool IsLinedUpBeside(const Skeleton& foe) const;
  float DegreesToGoal() const;
  float OffTo(const Vec3& place) const;
  float DegreesToShow(const Vec3& place, float from);
  void Swing(float degrees);
  Ref<Skeleton> NearestFoe(bool ofAll = false) const;
  bool ShowsAllFoes(float turn) const;
  bool Shows(const Vec3& place, float turn, float margin, float from) const;
  bool HasInPicture(const Vec3& place, float turn, float margin, float from, float risen) const;
  bool IsBehindHim(const Vec3& place, float risen) const;
  float RiseToShowFoes() const;
  float RoomFrom(float risen) const;
  float PitchFrom(float risen) const;
  Ref<Object> Speaker() const;
  float PlaceToShow(const Vec3& speaker) const;
  void StandBehind();
  void ShowWallsUnderFire();
  void ShowLegsBeforeBank();
  static float ThrongAround();
  float FreeSide() const;
  Vec3 PlaceOfEye();
  bool IsFree(const Vec3& place) const;
  static float FloorAt(const Vec3& place);
  float FloorBelow(const Vec3& eye) const;
  // How many degrees more it looks down, after so many in the last frame.
  float OverFloor(float before) const;
  void LookThrough();
  List<Ref<Object>> ThingsInTheWay();
  bool IsAtHisBack(const Gates& gate) const;
  bool IsBehindTower(const Gates& gate) const;
  List<Ref<Object>> ThingsThatBarHisWay() const;
  bool IsWatching() const;
  bool IsInTheWay(const CapsuleCollider& body) const;
  bool HidesFight(const CapsuleCollider& body, const Ref<Skeleton>& foe) const;
  static bool Hides(const Object& man, const Vec3& eye, const Vec3& place, float girth);

  Ref<Skeleton> target;
  Ref<Skeleton> opponent;    // whom it shows by itself
  FadedThings leftOut;       // huts, posts, guns and people
  List<Ref<Object>> hollow;  // the eye is in its box, and touches nothing of it
  float handsOff = 0;        // seconds since the player has turned it
  bool isInHand = false;
  bool isAsLeft = false;   // it has not turned by itself since
  float leftAt = 0;        // the yaw that it had then
  float beside = 0;        // degrees between the view and where he walks by himself
  float swing = 0;         // degrees a second
  float blind = 0;         // seconds for which he has run toward it
  float turnHeldBack = 0;  // from where he looked to where he ran then, in degrees
  bool hasLetGo = false;   // meanwhile, and it still comes round
  bool isTurning = false;  // to show a foe
  float throng = 0;        // it stands farther off then, and higher
  float height = 0;        // from 0 to 1: so far it has risen to show foes beside and behind him
  float aside = 0;         // how far to the right of him it stands
  float roomBehind = 1;    // as a share of how far behind him it stands
};
