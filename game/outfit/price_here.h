#pragma once

#include "engine/base/math.h"
#include "engine/interface/ui_rect.h"

class Image;
class Label;
enum class GoodsPlace;
struct Tovar;

// What one of some goods costs or brings in this town, and whether that is much. For wares it names a harbour
// that the captain knows, if more is paid there. Not seen where they are not traded.
class PriceHere : public UiPart {
 public:
  void Show(const Tovar& goods, GoodsPlace place) const;

  static void Fields(FieldList& f);

 private:
  Ref<Label> Number, Verdict;
  Ref<Image> Arrow;        // up or down, unless it is the usual price
  Color good, bad, usual;  // for the captain
};
