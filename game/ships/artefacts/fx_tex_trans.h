#pragma once

#include <vector>

#include "engine/scene/component.h"

class MeshRenderer;
class ParticleSystem;
class ShipState;
class Template;

// The aura of an artefact. It goes along with a ship and unfolds around it, and it fades away as soon as
// nobody sustains it. Its meshes hear of that by "_TintColor" and the offset of "_MainTex".
class FxTexTrans : public Component {
 public:
  Ref<Object> attachto;
  float Alpha = 0.3f;  // about 0.4 while it is sustained
  float GBcolors = 0;  // green and blue of its tint: it is red without them

  // Templates are made for a hull of length 1.
  static Ref<FxTexTrans> PutAround(const ShipState& ship, const Template& aura);
  // In each frame in which it shall last.
  void Sustain();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void Show();

  float offset = 0;
  std::vector<Ref<MeshRenderer>> meshes;
  std::vector<Ref<ParticleSystem>> sparks;
};
