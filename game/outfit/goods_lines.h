#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/interface/ui_rect.h"

class Template;
struct GoodsLine;

// Numbers with their names, a row for each; a layout group of the same object places the rows. It is only
// seen while there are any.
class GoodsLines : public UiPart {
 public:
  void Show(const List<GoodsLine>& lines);

  static void Fields(FieldList& f);

 private:
  Asset<Template> row;  // its first child shows the name, the second the number
  List<Ref<Object>> rows;
};
