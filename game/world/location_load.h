#pragma once

#include <string>

#include "game/core/singleton.h"

struct Vec3;

// Builds the places of the sea from their texts in content: harbours, forts, wrecks, islets.
class Location_Load : public SingletonBehaviour<Location_Load> {
 public:
  // The class of the ship or tower that is being placed, which takes it and leaves this empty.
  static inline std::string ReconfigCreatures;

  Ref<Object> PlayerSpawn;  // where the player's ship is put when it comes to a place

  // An object that holds the whole place, at x and z of the map. `SETPLAYERSPOUN` moves PlayerSpawn there,
  // and with `INIT_AS_QUEST` its ships belong to a script.
  Ref<Object> LOAD(const std::string& filename, const Vec3& CoordOnMap, float LocRotation,
                   bool SETPLAYERSPOUN, bool INIT_AS_QUEST);
  // Moves PlayerSpawn to a place that was built before.
  void SetPlayerSpawn(const std::string& filename, const Object& locationRoot);

  static void Fields(FieldList& f);
};
