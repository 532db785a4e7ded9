#pragma once

#include "engine/scene/component.h"
#include "engine/scene/routine.h"

// Runs routines for those who cannot: what is no component, or is switched off. It outlives scenes, and so do
// its routines: they must hold the scene's things by Ref.
class RoutineRunner : public Component {
 public:
  static RoutineHandle Run(Routine routine);
  static void Stop(const RoutineHandle& routine) { routine.Stop(); }

 private:
  static inline Ref<RoutineRunner> _instance;
};
