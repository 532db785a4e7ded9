#pragma once

#include "game/core/singleton.h"

class ResourcesFactory;

// Knows the factory for each kind of template. Those of islands, enemies and decorations will join that of
// lessons.
class RecourcesFactoriesManager : public SingletonBehaviour<RecourcesFactoriesManager> {
 public:
  static Ref<ResourcesFactory> GetTutorialQuestsFactory() { return Instance->tutorialFactory; }

  static void Fields(FieldList& f);

 private:
  Ref<ResourcesFactory> tutorialFactory;
};
