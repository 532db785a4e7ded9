/*
 * Loads one scene at a time across repeated calls of Load, and hands over its only root, switched
 * off.
 */
#include "game/world/scenes_factory.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"

static const ComponentClass<ScenesFactory, LoadingQueue> registered("ScenesFactory");

void ScenesFactory::UnloadScene(Ref<Scene> scene) { Scenes::CloseLater(scene); }

LoadingQueue::Progress ScenesFactory::Load(const std::string& id, Ref<Object>& loaded) {
  // The id counts only when no load is running; until that one is done, later calls just poll it.
  if (!currentLoader) currentLoader = Scenes::AddLater(id);
  if (!currentLoader->IsDone()) return Progress::Loading;
  // Emptied before the result is judged, so that the next call starts afresh even after a failure.
  Ref<Scene> scene = std::exchange(currentLoader, nullptr)->Result();
  if (!scene) return Progress::Failed;
  std::vector<Ref<Object>> roots = scene->Roots();
  if (roots.size() != 1) {
    EngineLog::Error("Location scene need to have EXACTLY one root: " + id);
    Scenes::CloseLater(scene);
    return Progress::Failed;
  }
  loaded = roots.front();
  loaded->SetActive(false);
  return Progress::Loaded;
}
