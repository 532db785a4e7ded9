#pragma once

#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

// The window that offers twice the loot's gold for an advertisement will live here.
class DoubleRewardDialog : public Component {
 public:
  static inline Ref<DoubleRewardDialog> singleton;

  int offered = 0;
  V_delegate onCancelCallback, onAcceptCallback;

  void Show(int piastres, V_delegate cancelCallback, V_delegate acceptCallback);

  void OnCreated() override { singleton = this; }
};
