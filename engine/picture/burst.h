#pragma once

#include "engine/assets/asset.h"
#include "engine/picture/renderer.h"

class Template;

// An effect that comes by the hundred: the smoke of a gun, a hit, a splash. The particle systems and sea
// marks that are the children of `look` are not copied and do not live. Whenever it is seen they are drawn as
// they would be at its age, so it costs one object and no work in a frame. When it is over, its object goes.
class Burst : public Renderer {
 public:
  Asset<Template> look;
  float reach = 1.2f;  // how far anything gets from its place

  static void Fields(FieldList& f);

  Bounds WorldBounds() const override;
  void OnEnabled() override;

 private:
  int LayerCount() const;
  const Renderer& Layer(int number) const;
  float Age() const;

  void ListParts(DrawList& list) const override;
  void DrawTransparent(Brush& brush, int part) const override;

  double born = 0;
  uint32_t luck = 0;
};
