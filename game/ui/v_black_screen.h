#pragma once

#include "engine/scene/component.h"
#include "game/core/v_delegate.h"

// The curtain behind which the world is rebuilt. The fade will live here; until then the action runs at once.
class V_blackScreen : public Component {
 public:
  // Each scene's start-up hands its own over.
  static inline Ref<V_blackScreen> singletone;

  static void CallBlackScreen(const V_delegate& LoadingMoment = {}) { LoadingMoment(); }
};
