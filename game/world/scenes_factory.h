#pragma once

#include <memory>

#include "game/world/loading_queue.h"

class Scene;
namespace Scenes {
class Loading;
}

// Loads scenes beside the current one, each of which has one root. Whoever asked for a scene gets that root,
// switched off, and unloads the scene when it has done its work.
class ScenesFactory : public LoadingQueue {
 public:
  void UnloadScene(Ref<Scene> scene);

 private:
  Progress Load(const std::string& id, Ref<Object>& loaded) override;

  std::shared_ptr<Scenes::Loading> currentLoader;
};
