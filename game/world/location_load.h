#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "game/core/singleton.h"
#include "game/world/location_file.h"

class Template;

// Builds the places of the sea from their texts in content: harbours, forts, wrecks, islets. Whoever meets
// one again finds it larger or smaller, and turned a little.
class Location_Load : public SingletonBehaviour<Location_Load> {
 public:
  static constexpr int Nobodys = -1;

  // What can stand at a place, by the numbers of the texts: templates of the folder LocationsTemplates.
  // `make_places` writes this list.
  List<std::string> templateNames;
  Asset<Template> NPC_night;  // whom one meets by night
  Ref<Object> PlayerSpawn;    // where the player's ship is put when it comes to a place

  // An object that holds the whole place, at x and z of the map. `SETPLAYERSPOUN` moves PlayerSpawn there,
  // and with `INIT_AS_QUEST` its ships belong to a script. Its towers and flags are those of the faction that
  // holds it. What is wrong in its text leaves it empty, with a line in the log.
  Ref<Object> LOAD(const std::string& filename, const Vec3& CoordOnMap, float LocRotation,
                   bool SETPLAYERSPOUN, bool INIT_AS_QUEST, int faction = Nobodys);
  // Only what is seen from afar: its land, and what is tall.
  Ref<Object> LoadOutline(const std::string& filename, const Vec3& CoordOnMap, float LocRotation) const;
  // The place will soon be built: what stands there is made and read beforehand.
  void Expect(const std::string& filename) const;
  // Moves PlayerSpawn to a place that was built before.
  void SetPlayerSpawn(const std::string& filename, const Object& locationRoot);
  // None, with a line in the log, when there is no such thing.
  Asset<Template> LoadTemplate(int index) const;

  static void Fields(FieldList& f);

 private:
  void Put(const LocationFile::Thing& thing, Ref<Object> place, bool isOfQuest, int faction) const;
  void MoorAt(const Object& place, const LocationFile& file) const;
  // None for what is no thing.
  Asset<Template> LookOf(int kind) const;
};
