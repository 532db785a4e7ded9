#pragma once

#include <functional>

#include "engine/physics/collider.h"

// A piece of land as a net of heights. It stops ships where the water ends, and says how high the ground is:
// to a camera that must not look out of a hill, and to the sea, which is shallow before it.
class Ground : public Collider {
 public:
  static constexpr float None = -1000;
  // The highest at this place of the world, that of shallows too; None where there is no land near.
  static float HeightAt(float x, float z);

  // For land on which one walks: only the sea asks there how deep it is. So far from the middle to each side.
  static void LayShallows(Object& land, float reach, const std::function<float(Vec2)>& heightAt);

  // To be set before its heights.
  bool stopsShips = true;

  float Reach() const { return reach; }
  // A square with so many units from its middle to each side.
  void SetHeights(float newReach, List<int> newHeights);
  // In the object's own frame; beyond its reach None. No corner of the net counts as higher than `highest`.
  float LocalHeightAt(float x, float z, float highest = 1000) const;

  static void Fields(FieldList& f);

 private:
  std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;

  int Columns() const;
  // Of a corner of the net.
  Vec3 CornerAt(int column, int row) const;

  float reach = 0;    // the ground is a square; this is half its side
  List<int> heights;  // in hundredths, row after row, each along +x and further along +z
};
