/*
 * Ties the references to the factories to their field names; the static getters read them through
 * Instance, so they can be asked only once that is set.
 */
#include "game/world/recources_factories_manager.h"

#include "engine/scene/fields.h"
#include "game/world/resources_factory.h"

static const ComponentClass<RecourcesFactoriesManager> registered("RecourcesFactoriesManager");

void RecourcesFactoriesManager::Fields(FieldList& f) {
  f.Content("dlcResourceFactory", &RecourcesFactoriesManager::dlcResourceFactory);
  f.Content("dlcIslandsFactory", &RecourcesFactoriesManager::dlcIslandsFactory);
  f.Content("enemiesFactory", &RecourcesFactoriesManager::enemiesFactory);
  f.Content("holidayDecorationsFactory", &RecourcesFactoriesManager::holidayDecorationsFactory);
  f.Content("tutorialFactory", &RecourcesFactoriesManager::tutorialFactory);
}
