#include "game/ships/pick_up.h"

#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<PickUp> registered("PickUp");

void PickUp::Fields(FieldList& f) {
  f.Shared("lst_go", &lst_go);
  f.Content("particleSystems", &PickUp::particleSystems);
  f.Content("meshes", &PickUp::meshes);
  f.Content("Type", &PickUp::Type);
  f.Content("Count", &PickUp::Count);
  f.Game("spawnedFromLocation", &PickUp::spawnedFromLocation);
}

void PickUp::OnCreated() { lst_go.push_back(Owner()); }
void PickUp::OnDestroyed() { std::erase(lst_go, Ref<Object>(Owner())); }

void PickUp::DestroyParticleSystems() {
  for (int i = 0; i < particleSystems.Count(); ++i) DestroyParticleSystem(i);
}

void PickUp::DestroyParticleSystem(int i) {
  if (i >= particleSystems.Count() || !particleSystems[i]) return;
  World::Destroy(Ref<Object>(particleSystems[i]->Owner()));
  particleSystems[i] = nullptr;
}

void PickUp::SetMeshesVisible(bool visible) {
  for (const Ref<MeshRenderer>& mesh : meshes) mesh->SetEnabled(visible);
}

bool PickUp::MeshesEnabled() const { return meshes[0]->IsEnabled(); }
