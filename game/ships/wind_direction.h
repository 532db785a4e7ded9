#pragma once

#include <vector>

#include "engine/base/list.h"
#include "engine/scene/component.h"

class SpriteRenderer;

// The streaks that show where the wind blows: one after the other they come from windward and drift past the
// player's ship. The ship turns this object so that its +z points to where the wind comes from.
class WindDirection : public Component {
 public:
  Ref<SpriteRenderer> windRenderer;  // what a streak is copied from
  Ref<Object> windsParent;           // the streaks travel along its +z
  int spawnCount = 4;
  float spawnDelay = 0.5f;  // seconds from one to the next
  float moveDistance = 1;
  float moveTime = 2;
  List<float> alphaCurve;  // over a streak's way

  // How far to windward they begin.
  void SetOffset(float offset);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override { age = 0; }
  void OnFrame() override;
  void OnDisabled() override;

 private:
  std::vector<Ref<SpriteRenderer>> streaks;
  float age = 0;  // of this round
  float strength = 1;
};
