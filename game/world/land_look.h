#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/scene/component.h"

class Material;

// Gives a piece of land, and what grows on it, the look of the sea on which the captain sails: jungle, rice
// terraces, snow, or red rock. Whatever wears a material such as `land` or `woods` changes into `land-2` and
// `woods-2` on the third sea.
class LandLook : public Component {
 public:
  int sea = -1;  // that on which the captain sails

  static void Fields(FieldList& f);
  void OnCreated() override;
  // What this sea has in the place of such a material.
  Asset<Material> LookOf(const std::string& name) const;
};
