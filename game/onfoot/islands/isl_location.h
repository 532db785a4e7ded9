#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/save/land_save_file.h"

class CampData;
class Scene;
class Skeleton;
struct NewEvent;

// Who lives at a place, while that is not there.
struct EnemySave {
  Vec3 position;
  std::string id;  // his template
  float health = 0;
};

// A place on an island that the captain explores on foot: a camp, a ruin, a town. What stands there is a
// scene of its own, which comes before he does. Whoever lives there is there again at his next walk, while
// chests and cages stay as he has left them: that is saved.
class IslLocation : public Component, public LandSaveFile::Place {
 public:
  std::string locationID;                    // its scene
  int loadDistance = 60, showDistance = 12;  // of the captain
  int LandQwestID = -1;                      // by which scripts know it
  bool ShowOnMap = true;
  bool Town = false;
  std::string TownEventLink;  // the script of that town
  std::string title;          // the text that names it, on the map too

  std::shared_ptr<NewEvent> ProcIt;  // the script that has a task for him there
  float away = 1000;                 // from the captain, as he was seen last

  bool IsLoaded() const { return static_cast<bool>(loadedLocation); }
  Ref<Scene> GetLocationScene() const;
  void OnLocationLoad(const std::string& scene, Ref<Object> root);
  // Remembers who still lives there. False when there is nothing to unload; what is seen only goes when that
  // is asked for.
  bool Unload(bool evenIfShown);
  // As soon as it is there.
  void Show();
  void Hide();

  // Scripts have gone on: one may wait for him here now.
  void LookForTask();
  // What he has to do for that, as a text or its key; empty when it is done.
  std::string StillToDo() const;
  // The captain is so far away.
  void Notice(float distance);

  // The walk is over, or he leaves the houses behind.
  void TryToExitTown();

  static void Fields(FieldList& f);
  void OnDestroyed() override;

 private:
  void PrepareForTask();
  void FinishTask();
  void WatchTown(float distance);
  void EnterTown();
  void BringEnemies();
  void SpawnEnemies(int killed);
  void BringEnemy(const std::string& id, const Pose& place);
  void RememberEnemies();
  void WoundEnemies();
  void UpdateChests();
  void UpdateCages();
  void OnChestOpen();
  void OnCageOpen();

  std::string errand;  // as his journal has it
  Ref<CampData> loadedLocation;
  List<Ref<Skeleton>> enemies;
  std::optional<List<EnemySave>> savedEnemies;  // those who were left when it was unloaded
  bool areEnemiesAwake = false;                 // it has been shown since it is there
  bool showOnLoad = false;
  bool isInTown = false;
};
