/*
 * Brings a place on an island to life when its scene is loaded, and keeps what must outlast that
 * scene. OnLocationLoad sets the root in its place, hides as many chests and cages as were opened,
 * and brings the enemies; Show wakes them, and Unload remembers the survivors if they were awake.
 * Notice takes the captain's distance and from it marks the place as known or visited and ends a
 * task that is done. The counters and savedEnemies link one load to the next.
 */
#include "game/onfoot/islands/isl_location.h"

#include <utility>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "engine/scene/scene.h"
#include "engine/scene/world.h"
#include "game/core/save_game.h"
#include "game/onfoot/cage_opening.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/islands/camp_data.h"
#include "game/onfoot/skeleton.h"
#include "game/world/points_list.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/resources_factory.h"

static const ComponentClass<IslLocation> registered("IslLocation");

static bool IsAlive(const Ref<Skeleton>& enemy) { return enemy && enemy->IsAlive(); }

void IslLocation::Fields(FieldList& f) {
  f.Content("locationID", &IslLocation::locationID);
  f.Content("loadDistance", &IslLocation::loadDistance);
  f.Content("showDistance", &IslLocation::showDistance);
  f.Content("LandQwestID", &IslLocation::LandQwestID);
  f.Content("ShowOnMap", &IslLocation::ShowOnMap);
  f.Content("Town", &IslLocation::Town);
  f.Content("TownEventLink", &IslLocation::TownEventLink);
  f.Content("title", &IslLocation::title);
  f.Game<IslLocation, bool>("RevealedOnMap", &IslLocation::RevealedOnMap);
  f.Game<IslLocation, bool>("VisitedMark", &IslLocation::VisitedMark);
  f.Game<IslLocation, int>("OpenedChestsHere", &IslLocation::OpenedChestsHere);
  f.Game<IslLocation, int>("OpenedCagesHere", &IslLocation::OpenedCagesHere);
  f.Game<IslLocation, int>("KilledEnemiesHere", &IslLocation::KilledEnemiesHere);
}

// ---- how it comes and goes

Ref<Scene> IslLocation::GetLocationScene() const {
  return loadedLocation ? loadedLocation->Owner().HomeScene() : nullptr;
}

void IslLocation::OnLocationLoad(const std::string& scene, Ref<Object> root) {
  if (scene != locationID) return;
  // Comes first because a new task may lower the counters and forget the saved enemies, which the
  // steps below read.
  LookForTask();
  loadedLocation = root->Get<CampData>();
  loadedLocation->Survey();
  root->SetPosition(Owner().Position());
  root->SetRotation(Owner().Rotation());
  for (Ref<ChestOpening> chest : loadedLocation->AllChests)
    chest->SetOnChestOpen({this, [this] { OnChestOpen(); }});
  for (Ref<CageOpening> cage : loadedLocation->AllCages)
    cage->SetOnCageOpen({this, [this] { OnCageOpen(); }});
  UpdateChests();
  UpdateCages();
  BringEnemies();
  // Show may have been called while the scene was still on its way.
  if (showOnLoad) Show();
}

// Enemies that weren't shown since the load leave savedEnemies as it is, so their old wounds
// aren't lost. The survivors must be noted before the list is cleared. Here the place merely lets
// go of its scene.
bool IslLocation::Unload(bool evenIfShown) {
  if (!loadedLocation || (loadedLocation->Owner().IsActive() && !evenIfShown)) return false;
  // Whoever has never been seen is as he was.
  if (std::exchange(areEnemiesAwake, false)) RememberEnemies();
  enemies.clear();
  loadedLocation = nullptr;
  return true;
}

void IslLocation::Show() {
  // Noted even if nothing is loaded yet, so that OnLocationLoad can make up for it.
  showOnLoad = true;
  if (!loadedLocation || loadedLocation->Owner().IsActive()) return;
  loadedLocation->Owner().SetActive(true);
  // Once for each load: after Hide and another Show the enemies keep the health they have by then.
  if (!std::exchange(areEnemiesAwake, true)) WoundEnemies();
  Explore::Muster();
}

void IslLocation::Hide() {
  showOnLoad = false;
  if (loadedLocation) loadedLocation->Owner().SetActive(false);
}

void IslLocation::Notice(float distance) {
  // Set before anything else, as StillToDo reads it to decide whether he is near enough to look at
  // the camp itself.
  away = distance;
  constexpr float known = 21.2f, middle = 1.2f;
  // Once known, a place stays known: at 30 nothing changes, at 15 it is revealed, and from 1.2 on
  // it is visited as well.
  RevealedOnMap |= distance < known;
  if (Town) WatchTown(distance);
  if (distance > middle) return;
  VisitedMark = true;
  const CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
  // The task waits until he has put his weapon away and is done with the chest, even if nothing
  // else is left to do.
  if (ProcIt && !captain.Weapon && !captain.LockForChest && StillToDo().empty()) FinishTask();
}

// ---- what he finds there

// Those who were left when it went, or all.
void IslLocation::BringEnemies() {
  // An empty list is not the same as none: it means that nobody survived, and so nobody comes.
  if (!savedEnemies) return SpawnEnemies(KilledEnemiesHere);
  for (const EnemySave& saved : *savedEnemies) BringEnemy(saved.id, {saved.position, Owner().Rotation()});
}

void IslLocation::RememberEnemies() {
  // Made even if all are dead, for that is what tells BringEnemies not to start afresh. The name
  // serves as the template's id because BringEnemy has set it so.
  savedEnemies.emplace();
  for (const Ref<Skeleton>& enemy : enemies)
    if (IsAlive(enemy))
      savedEnemies->push_back({enemy->Owner().Position(), enemy->Owner().Name(), enemy->HP});
}

// A fighter is hale when he is seen for the first time.
void IslLocation::WoundEnemies() {
  if (!savedEnemies) return;
  // The indices match because BringEnemies added one fighter for each saved one, in the same
  // order. Nothing may be added or removed in between.
  for (int i = 0; i < savedEnemies->Count(); ++i) enemies[i]->HP = (*savedEnemies)[i].health;
  savedEnemies.reset();
}

void IslLocation::SpawnEnemies(int killed) {
  enemies.clear();
  const Ref<PointsList>& points = loadedLocation->AllEnemies;
  // The last points stay empty, whoever it was that fell: five points and two killed fill 0, 1 and
  // 2. Without points, or with more killed than there are, nobody comes.
  for (int i = 0; points && i < points->Count() - killed; ++i)
    BringEnemy(points->GetPointAssetID(i), {points->GetPointPosition(i), points->GetPointRotation(i)});
}

void IslLocation::BringEnemy(const std::string& id, const Pose& place) {
  Ref<Object> source = RecourcesFactoriesManager::GetEnemiesFactory()->GetAsset(id, true);
  Ref<Object> enemy = World::Copy(*source, place, loadedLocation->Owner());
  enemy->SetName(id);
  enemy->SetActive(true);
  enemies.push_back(enemy->Get<Skeleton>());
}

void IslLocation::UpdateChests() {
  const List<Ref<ChestOpening>>& chests = loadedLocation->AllChests;
  // Just the number is known, not which ones: after one of three was opened, the first is missing
  // at the next load.
  for (int i = 0; i < chests.Count(); ++i) chests[i]->SetActive(i >= OpenedChestsHere);
}

void IslLocation::UpdateCages() {
  const List<Ref<CageOpening>>& cages = loadedLocation->AllCages;
  for (int i = 0; i < cages.Count(); ++i) cages[i]->SetActive(i >= OpenedCagesHere);
}

void IslLocation::OnChestOpen() {
  // Never counts beyond the chests that are there. The opened one stays in sight, since
  // UpdateChests isn't called here.
  if (loadedLocation && OpenedChestsHere < loadedLocation->AllChests.Count()) ++OpenedChestsHere;
}

void IslLocation::OnCageOpen() {
  if (loadedLocation && OpenedCagesHere < loadedLocation->AllCages.Count()) ++OpenedCagesHere;
  // Saves even if the count was already full.
  SaveGame();
}
