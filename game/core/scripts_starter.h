#pragma once

#include "engine/scene/component.h"

// Arms the crash policy in the game scene. The timed start of analytics and advertisements will live here.
class ScriptsStarter : public Component {
 public:
  void OnCreated() override;
};
