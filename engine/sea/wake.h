#pragma once

#include <vector>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Material;

// What a hull does to the water: waves that part at the bow, foam along its sides, and a trail that spreads
// and fades behind it. For whatever sails; its bow looks along the object's -z.
class Wake : public Component {
 public:
  // Of the hull at the waterline.
  float length = 1.4f, width = 0.36f;
  float left = 1;  // the share of all this that is still seen around a hull that goes down

  static void Fields(FieldList& f);

  float Speed() const { return speed; }

  // Where the stern was. Places are those of the sea, which stay when the world's origin is moved.
  struct Mark {
    Vec2 place;
    Vec2 side;  // of length 1, to the right
    float speed;
    double time;  // of the game
  };
  static constexpr float Life = 11;  // seconds until the water has forgotten
  // The oldest first; the last one moves with the ship.
  const std::vector<Mark>& Trail() const { return trail; }

  void OnEnabled() override;
  void OnLate() override;

 private:
  std::vector<Mark> trail;
  Vec2 last;
  float speed = 0;
};

// Light in the water that follows the waves: along the Wake of an object above this one, or around its hull.
// The material's shader rests on shaders/ribbon.glsl.
class WakeGlow : public Component {
 public:
  Asset<Material> material;
  float around = 0;  // how far from the hull it reaches; with 0 it lies on the trail

  static void Fields(FieldList& f);
};
