#pragma once

#include <string>

#include "engine/interface/ui_rect.h"

class Image;
class Label;

// One thing of a pack: how many there are, or else its name. A tap explains it.
class ItemButtonInBundle : public UiPart {
 public:
  void Show(std::string_view goods, int count);

  static void Fields(FieldList& f);

 private:
  void OnItemButtonClick();

  std::string id;
  Ref<Image> itemIcon;
  Ref<Label> itemAmountText;
};
