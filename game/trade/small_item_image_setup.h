#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"

class Image;
struct Sprite;
struct Tovar;

// The small mark in the corner of a cell, which says what an upgrade improves.
class SmallItemImageSetup : public Component {
 public:
  void DetectSmallImage(const Tovar* goods) const;

  static void Fields(FieldList& f);

 private:
  List<Asset<Sprite>> images;  // for plating, sails, cannons, artefacts, spyglass and pistol
  Ref<Image> image;
};
