#pragma once

#include "game/core/singleton.h"

class ResourcesFactory;

// Knows the factory for each kind of heavy templates.
class RecourcesFactoriesManager : public SingletonBehaviour<RecourcesFactoriesManager> {
 public:
  static Ref<ResourcesFactory> GetDLCResourcesFactory() { return Instance->dlcResourceFactory; }
  static Ref<ResourcesFactory> GetDLCIslandsFactory() { return Instance->dlcIslandsFactory; }
  static Ref<ResourcesFactory> GetEnemiesFactory() { return Instance->enemiesFactory; }
  static Ref<ResourcesFactory> GetHolidaysDecorationsFactory() { return Instance->holidayDecorationsFactory; }
  static Ref<ResourcesFactory> GetTutorialQuestsFactory() { return Instance->tutorialFactory; }

  static void Fields(FieldList& f);

 private:
  Ref<ResourcesFactory>
      dlcResourceFactory;  // where one lands on the islands of the fourth sea, and leaves them
  Ref<ResourcesFactory> dlcIslandsFactory;  // those islands
  Ref<ResourcesFactory> enemiesFactory;     // who waits on them
  Ref<ResourcesFactory> holidayDecorationsFactory;
  Ref<ResourcesFactory> tutorialFactory;  // lessons
};
