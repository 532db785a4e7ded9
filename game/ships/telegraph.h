#pragma once

#include <optional>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

class Material;
class SeaPatch;
class Ship;

// A zone that is drawn on the water and knows the enemies in it: the cone of an enemy's guns, the lane of the
// player's, or the circle where something is about to strike. It lies level however its object leans, and
// opens along that object's +z.
class Telegraph : public Component {
 public:
  // ---- shape: a line, a cone, or else a circle

  bool Linear = false, Cone = false;
  float Radius = 0;
  float WideGrad = 0;  // degrees of a cone, units of a line

  void SetParams_Cone(float radius, float WideGraduses);
  void SetParams_Circle(float radius);
  // The width is in tenths of a unit.
  void SetParams_Line(float length, float width);
  bool IsCircle() const { return !Linear && !Cone; }
  // Where it looks, and how far a cone opens to each side of that.
  float YawRadians() const;
  float WideRadians() const { return (WideGrad + 2) * DegToRad; }

  // ---- who is in it

  // The first ones that the last scan found; guns fire at the very first.
  Array<Ref<Ship>, 3> MyTargets{};
  Array<int, 3> MyTargZone{};  // 0 near, 1 middle, 2 far

  // Ships of its side are left out. So is the ship of which it is a part, with or without an owner.
  void SetOwner(Ref<Ship> ship) { myShip = ship; }
  Ref<Ship> OwnerShip() const { return myShip; }
  bool IsPlayers() const;

  // ---- damage to them, while it is shown. Times are in seconds.

  bool WithDamage = false;
  int DmgCase = 0, DmgPars = 0, DmgTeam = 0;
  bool DmgFromMe = false;  // the player deals it
  float DmgTimer = 0;
  float DmgStartAfterSec = 0, DmgFrecSec = 0, DmgEndAfterSec = 0;  // from when, how often, until when
  V_delegate DmgStartAditionalFunc;
  bool DmdDestroyAfter = true;  // else it hides, to be used again

  // ---- looks (telegraph_look.cpp): a SeaPatch on the same object, if there is one

  // The player may hide the looks of all zones. They go on aiming and hurting.
  static inline bool areSeen = true;
  bool StartVisiblity = false, GetVisiblity = false;
  float aim = 0;                 // of a cone's guns: at 1 they fire
  Asset<Material> Tel_Cone_RAD;  // what it wears as a circle

  void SetVisible(bool Vis);
  // Shows it, or hides it until it is allowed again.
  void AllowShow(bool allow);
  // The player's zones are blue.
  void SetColor();

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void Scan();
  void ListShips();
  void PutMeantFirst();
  bool MayList(const Ship& ship) const;
  std::optional<int> BandOf(Vec2 offset, float yaw) const;
  static void HideAimMark(Ref<Ship> ship);
  void RunDamage();
  void HurtTargets();
  float Strength() const;
  void Paint();

  static constexpr float ScanPeriod = 0.25f;

  Ref<Ship> myShip, bearer;
  float TimerScan = 0, DmgFrecTimer = 0;
  bool hasStruck = false;
  bool allowShow = true;
  Ref<SeaPatch> r;
  float strength = 0;  // from 0 to 1: how much of it is seen
};
