/*
 * Starts routines on one lasting object, made at the first call and again if the Ref is empty.
 */
#include "game/core/routine_runner.h"

#include "engine/scene/object.h"

static const ComponentClass<RoutineRunner> registered("RoutineRunner");

RoutineHandle RoutineRunner::Run(Routine routine) {
  if (!_instance) {
    _instance = Object::Create("[RoutineRunner]")->Add<RoutineRunner>();
    _instance->Owner().KeepAcrossScenes();
  }
  return _instance->Start(std::move(routine));
}
