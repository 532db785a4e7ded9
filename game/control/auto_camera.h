#pragma once

#include "engine/scene/component.h"

class Camera;
class V_camera;

// The point that the sea's camera follows, and the cinematic views of broadsides, will live here.
class Auto_camera : public Component {
 public:
  static inline Ref<Auto_camera> singletone;
  static inline bool Rakurs = false;       // a cinematic view is shown
  static inline bool FirstPerson = false;  // the player looks from the deck

  Ref<V_camera> MainCamera;

  // Looks through this camera for so many seconds.
  static void SetRakurs(Ref<Camera> /*setIt*/, float /*OnTime*/, Ref<Object> /*TargOn*/) {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
