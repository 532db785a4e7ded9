#pragma once

#include "engine/base/list.h"
#include "engine/interface/ui_rect.h"

class Image;

// How hard a fight will be: the more of them are lit, the harder.
class Skulls : public UiPart {
 public:
  void Light(int danger) const;

  static void Fields(FieldList& f);

 private:
  List<Ref<Image>> Skull;
  Color lit, unlit;
};
