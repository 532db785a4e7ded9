#pragma once

#include <cstdint>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Brush;
class DrawList;

// What lies over what, where distance does not say it: signs flat on the map, names, markers over ships.
enum class SortingLayer { Horizon, Default, Front };

// A component that cameras draw, at its object's place.
class Renderer : public Component {
 public:
  // Of things that one can see through: later layers cover earlier ones, higher orders lower ones, and what
  // is near what is far away.
  SortingLayer sortingLayer = SortingLayer::Default;
  int sortingOrder = 0;
  // Below 1 one sees through all of it alike, but not into it. At 0 it only throws its shadow.
  float opacity = 1;

  static void Fields(FieldList& f);

  // Around all that it shows, in the world.
  virtual Bounds WorldBounds() const = 0;
  // Whether a running camera that draws its layer has it in view. The same with and without a picture.
  bool IsVisible() const;

 protected:
  // A layer of a Burst is told where and how old it is. The same luck gives the same look.
  struct Moment {
    Pose pose;
    float age;
    uint32_t luck;  // never nought
  };
  // The same game gives the same luck, and no two places or frames the same.
  static uint32_t LuckAt(const Vec3& place);

 private:
  friend class Burst;
  friend class DrawList;

  // Says what there is to draw; called once for each camera that has it in view.
  virtual void ListParts(DrawList& list) const = 0;
  // Draws a transparent thing that it has listed.
  virtual void DrawTransparent(Brush&, int) const {}

  // ---- as a layer of a Burst, for those that can be one

  virtual float SeenFor() const { return 0; }  // seconds
  virtual int DrawQueue() const { return 3000; }
  virtual void DrawAt(Brush&, const Moment&) const {}
};
