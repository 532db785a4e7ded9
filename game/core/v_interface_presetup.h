#pragma once

#include "engine/scene/component.h"

class V_blackScreen;

// Knows the roots of the game scene's interface. The order in which they appear at the start will live here.
class V_InterfacePresetup : public Component {
 public:
  static inline Ref<V_InterfacePresetup> singletone;

  Ref<Object> Loader;  // shown for a second whenever the game is saved
  Ref<V_blackScreen> Blackscreen;

  static void Fields(FieldList& f);
  void OnCreated() override;
};
