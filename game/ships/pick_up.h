#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

class MeshRenderer;
class ParticleSystem;

// Loot that floats on the water, left by a sunk ship or by a location, until the player collects it.
class PickUp : public Component {
 public:
  // All that there are, in the order of their making.
  static inline List<Ref<Object>> lst_go;

  int Type = -1;  // the index of goods; below 0 a kind of gold
  int Count = 20;
  bool spawnedFromLocation = false;

  static const List<Ref<Object>>& list() { return lst_go; }

  // Its glows.
  void DestroyParticleSystems();
  void DestroyParticleSystem(int i);
  // What is hidden is not collected.
  void SetMeshesVisible(bool visible);
  bool MeshesEnabled() const;

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  List<Ref<ParticleSystem>> particleSystems;  // each on an object of its own, which goes with it
  List<Ref<MeshRenderer>> meshes;
};
