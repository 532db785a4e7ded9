/*
 * Copies templates below its owner, switches the copies off and keeps them in a list by id. Both
 * the queue, through Load, and direct callers end in PreloadImmediate, which adds to that list;
 * lookups and removals search it from the front.
 */
#include "game/world/resources_factory.h"

#include <algorithm>

#include "engine/picture/ahead.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

static const ComponentClass<ResourcesFactory, LoadingQueue> registered("ResourcesFactory");

void ResourcesFactory::Fields(FieldList& f) {
  f.Content("folder", &ResourcesFactory::folder);
  f.Content("assetsList", &ResourcesFactory::assetsList).Optional();
}

void ResourcesFactory::PreloadAll() {
  for (const std::string& id : assetsList) PreloadImmediate(id);
}

Ref<Object> ResourcesFactory::PreloadImmediate(const std::string& id) {
  // None comes back for an id that is already kept, just as for a template that fails to load.
  // Whoever wants the kept object asks GetAsset.
  if (IsThere(id)) return {};
  Asset<Template> source = Assets::Load<Template>(folder.empty() ? id : folder + "/" + id);
  if (!source) return {};
  Ref<Object> object = World::Copy(*source, Owner());
  object->SetActive(false);
  object->SetName(id);
  Ahead::Ask(*object);
  loadedAssets.push_back({id, object});
  return object;
}

Ref<Object> ResourcesFactory::GetAsset(const std::string& id, bool preload) {
  auto found = std::ranges::find(loadedAssets, id, &LoadedAsset::id);
  if (found != loadedAssets.end()) return found->object;
  return preload ? PreloadImmediate(id) : nullptr;
}

void ResourcesFactory::DestroyAsset(const std::string& id) {
  auto found = std::ranges::find(loadedAssets, id, &LoadedAsset::id);
  if (found == loadedAssets.end()) return;
  World::DestroyNow(found->object);
  loadedAssets.erase(found);
}

// The id is copied, as DestroyAsset takes a reference and erases the entry that holds the string.
void ResourcesFactory::DestroyAll() {
  while (!loadedAssets.empty()) DestroyAsset(std::string(loadedAssets.back().id));
}

// Done within one call, so it never answers Loading. The second parameter stays untouched.
LoadingQueue::Progress ResourcesFactory::Load(const std::string& id, Ref<Object>&) {
  // Somebody may have fetched it at once in the meantime.
  return IsThere(id) || PreloadImmediate(id) ? Progress::Loaded : Progress::Failed;
}

bool ResourcesFactory::IsThere(std::string_view id) const {
  return std::ranges::find(loadedAssets, id, &LoadedAsset::id) != loadedAssets.end();
}
