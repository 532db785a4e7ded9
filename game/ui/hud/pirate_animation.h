#pragma once

#include "engine/scene/component.h"

class V_camera;

// The captain on his quay: he keeps the player company while a letter or a task is read. Show him, and change
// to his camera.
class PirateAnimation : public Component {
 public:
  static inline Ref<PirateAnimation> singletone;

  Ref<V_camera> Camera;
  Ref<Object> Festive;  // what hangs there on a holiday

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnEnabled() override;
  void OnFirstRun() override;
};
