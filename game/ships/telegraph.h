#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

class Material;
class Ship;

// A zone that is drawn on the water and knows the enemies in it: the cone of an enemy's guns, the lane of the
// player's, or the circle where something is about to strike. Its scans, its damage and its looks will live
// here.
class Telegraph : public Component {
 public:
  // ---- shape: a line, a cone, or else a circle

  bool Linear = false, Cone = false;
  float Radius = 0;
  float WideGrad = 0;  // degrees of a cone, units of a line

  void SetParams_Cone(float /*radius*/, float /*WideGraduses*/) {}
  void SetParams_Circle(float /*radius*/) {}
  void SetParams_Line(float /*length*/, float /*width*/) {}

  // ---- who is in it

  // The first ones that the last scan found; guns fire at the very first.
  Array<Ref<Ship>, 3> MyTargets{};
  Array<int, 3> MyTargZone{};  // 0 near, 1 middle, 2 far

  // Ships of its side are left out.
  void SetOwner(Ref<Ship> ship) { myShip = ship; }
  Ref<Ship> OwnerShip() const { return myShip; }

  // ---- damage to them, while it is shown. Times are in seconds.

  bool WithDamage = false;
  int DmgCase = 0, DmgPars = 0, DmgTeam = 0;
  bool DmgFromMe = false;  // the player deals it
  float DmgTimer = 0;
  float DmgStartAfterSec = 0, DmgFrecSec = 0, DmgEndAfterSec = 0;  // from when, how often, until when
  V_delegate DmgStartAditionalFunc;
  bool DmdDestroyAfter = true;  // else it hides, to be used again

  // ---- looks

  bool StartVisiblity = false, GetVisiblity = false;
  Ref<Object> Circle, Wide, Mid, Thin;  // the last three are cones
  Asset<Material> Tel_Cone_RAD;

  void SetVisible(bool Vis) { GetVisiblity = Vis; }
  // Shows it, or hides it until it is allowed again.
  void AllowShow(bool /*allow*/) {}
  // The player's zones are blue.
  void SetColor() {}

  static void Fields(FieldList& f);

 private:
  Ref<Ship> myShip;
};
