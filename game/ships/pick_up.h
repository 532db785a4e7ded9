#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"

class MeshRenderer;
class ParticleSystem;
class Template;

// Loot that floats on the water, left by a sunk ship or by a location, until the player collects it.
class PickUp : public Component {
 public:
  // All that there are, in the order of their making.
  static inline List<Ref<Object>> lst_go;

  int Type = -1;  // the index of goods; below 0 a kind of gold
  int Count = 20;
  bool spawnedFromLocation = false;
  bool wasRefused = false;  // by a full hold
  bool hadNoRoom = false;   // when everything was gathered: it is offered again once there is some

  static const List<Ref<Object>>& list() { return lst_go; }

  // The loot's glows.
  void DestroyParticleSystems();
  void DestroyParticleSystem(int i);
  // What is hidden is not collected.
  void SetMeshesVisible(bool visible);
  bool MeshesEnabled() const;

  // What has been taken is loot no more: it flies to the player's deck, and is gone.
  void ComeAboard();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  Routine Fly();

  Asset<Template> arrival;                    // is seen and heard on deck
  List<Ref<ParticleSystem>> particleSystems;  // each on an object of its own, which goes with it
  bool isCalling = true;                      // from afar, by all of these but the first
  List<Ref<MeshRenderer>> meshes;
};
