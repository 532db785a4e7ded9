#pragma once

#include "engine/scene/component.h"

class Image;
class Label;
struct PistolData;

// One of the pistols between which the captain chooses.
class PistolSelect : public Component {
 public:
  Ref<Image> iconImage;
  Ref<Label> nameText, damageText, reloadText, shootsText;

  void Init(const PistolData& pistol);
  void IconOnClick();

  static void Fields(FieldList& f);

 private:
  const PistolData* pistol = nullptr;
};
