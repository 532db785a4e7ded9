/*
 * Looks after one piece of floating loot from its making until it lands on the player's deck. It
 * stands in the shared lst_go from OnCreated until ComeAboard or OnDestroyed, whichever is first.
 * Meanwhile OnFrame starts and stops its further glows as SeaSigns tells. ComeAboard removes the
 * glows, switches off what keeps it afloat and starts Fly, which destroys the object at the end.
 */
#include "game/ships/pick_up.h"

#include <utility>

#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sea/afloat.h"
#include "game/ships/sea_signs.h"
#include "game/ships/ship_state.h"

static const ComponentClass<PickUp> registered("PickUp");

void PickUp::Fields(FieldList& f) {
  f.Shared("lst_go", &lst_go);
  f.Content("particleSystems", &PickUp::particleSystems);
  f.Content("meshes", &PickUp::meshes);
  f.Content("arrival", &PickUp::arrival);
  f.Content("Type", &PickUp::Type);
  f.Content("Count", &PickUp::Count);
  f.Game("spawnedFromLocation", &PickUp::spawnedFromLocation);
}

void PickUp::OnCreated() { lst_go.push_back(Owner()); }
void PickUp::OnFrame() {
  bool mayCall = SeaSigns::AreOthersPlain();
  // The exchange stores the new state and yields the old one, so the glows are told only when it
  // changes.
  if (std::exchange(isCalling, mayCall) == mayCall) return;
  for (int i = 1; i < particleSystems.Count(); ++i)
    if (particleSystems[i]) isCalling ? particleSystems[i]->PlayAlone() : particleSystems[i]->StopAlone();
}

void PickUp::OnDestroyed() { std::erase(lst_go, Ref<Object>(Owner())); }

void PickUp::DestroyParticleSystems() {
  for (int i = 0; i < particleSystems.Count(); ++i) DestroyParticleSystem(i);
}

void PickUp::DestroyParticleSystem(int i) {
  if (i >= particleSystems.Count() || !particleSystems[i]) return;
  World::Destroy(Ref<Object>(particleSystems[i]->Owner()));
  // The emptied entry stays in the list, so the other glows keep their indices and a second call
  // does nothing.
  particleSystems[i] = nullptr;
}

void PickUp::SetMeshesVisible(bool visible) {
  for (const Ref<MeshRenderer>& mesh : meshes) mesh->SetEnabled(visible);
}

// The first mesh speaks for all, since SetMeshesVisible switches them together; there has to be
// one.
bool PickUp::MeshesEnabled() const { return meshes[0]->IsEnabled(); }

// ---- on its way aboard

void PickUp::ComeAboard() {
  // Out of the list before the flight, so that nobody finds it there again. Whoever walks through
  // list() while calling this has to expect the list to shrink.
  std::erase(lst_go, Ref<Object>(Owner()));
  if (!Owner().IsActiveInHierarchy()) return World::Destroy(Ref<Object>(Owner()));
  DestroyParticleSystems();
  for (const Ref<Afloat>& floating : Owner().GetAllBelow<Afloat>()) floating->SetEnabled(false);
  Start(Fly());
}

static Vec3 PlayersDeck() { return MyShip()->Owner().Position() + Up * 0.2f; }

// What lies further off flies higher and longer, so that a heap arrives piece by piece. A page that stops the
// game would leave all of it hanging in the sky: it flies on behind that.
Routine PickUp::Fly() {
  Vec3 start = Owner().Position();
  float way = std::min((PlayersDeck() - start).Length(), 12.0f);
  // From 5 away it takes 0.9 seconds and rises 0.95; from 12 or more, 1.53 seconds and 1.79.
  float seconds = 0.45f + 0.09f * way, height = 0.35f + 0.12f * way;
  for (float share = 0; share < 1; share += Time::RealFrame() / seconds) {
    // The deck is asked for anew in each frame, as the ship may move. The arc is 0 at both ends
    // and full at half way.
    Owner().SetPosition(Lerp(start, PlayersDeck(), share) + Up * (4 * share * (1 - share) * height));
    Owner().SetLocalScale(Vec3{1, 1, 1} * (1 - 0.6f * share * share));
    co_await NextFrame();
  }
  if (Time::Scale() > 0) World::Copy(*arrival, Pose{PlayersDeck(), {}});
  World::Destroy(Ref<Object>(Owner()));
}
