#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// Places around an object, each with the template that belongs there: who lies in wait, or where one lands.
class PointsList : public Component {
 public:
  List<Vec3> points;     // in the object's own space
  List<Quat> rotations;  // where each looks; ahead, where none is given
  List<std::string> assetIDs;

  int Count() const { return points.Count(); }
  // 0 when there is none.
  int GetClosestPoint(const Vec3& position) const;
  Vec3 GetPointPosition(int i) const;  // in the world
  Quat GetPointRotation(int i) const;
  const std::string& GetPointAssetID(int i) const { return assetIDs[i]; }

  static void Fields(FieldList& f);
};

// Where a captain can land.
class LandingPointsList : public PointsList {
 public:
  List<Vec3> additionalData;  // where his ship lies, seen from each point

  const Vec3& GetClosestPointAdditionalData(int i) const { return additionalData[i]; }

  static void Fields(FieldList& f);
};

// The sign before such a place.
class LandingPoint : public Component {
 public:
  Ref<Object> ShipPoint;  // his ship is put there

  static void Fields(FieldList& f);
};
