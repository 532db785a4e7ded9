#pragma once

#include "engine/scene/component.h"

// The service that delivers advertisements will be started and asked here. Until then there is nothing to
// wait for.
class MaxSdkHolder : public Component {
 public:
  static inline Ref<MaxSdkHolder> singleton;

  bool initialized = true;

  void OnCreated() override { singleton = this; }
};
