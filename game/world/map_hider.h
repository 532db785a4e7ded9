#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class SpriteRenderer;

// A cloud over the map, which thins out for good where the ship has been near.
class MapHider : public Component {
 public:
  bool ManualSetAlpha = false;  // by ManualUpdate alone

  void SetAlphaByShip(Vec3 origin);
  // Whatever has come near this place goes in a few calls.
  void ManualUpdate(Vec3 coordCheck);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  Ref<SpriteRenderer> sprite;
};
