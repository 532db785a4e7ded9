#pragma once

#include "engine/scene/component.h"

class Image;
struct Tovar;

// The small mark in the corner of a cell, which says what an upgrade improves.
class SmallItemImageSetup : public Component {
 public:
  void DetectSmallImage(const Tovar* goods) const;

  static void Fields(FieldList& f);

 private:
  Ref<Image> image;
};
