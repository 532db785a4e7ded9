#include <algorithm>
#include <limits>

#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"

// Keeps the button that compares goods of the hold below the shop's button and above the edge of the tabs.
// Where there is too little room it gets smaller.
class HoldCompareButtonLayout : public UiPart {
 public:
  Ref<UiRect> ShopHudButton, bottomLimit;
  float gap = 3, minSize = 50;

  static void Fields(FieldList& f) {
    f.Content("ShopHudButton", &HoldCompareButtonLayout::ShopHudButton);
    f.Content("bottomLimit", &HoldCompareButtonLayout::bottomLimit);
    f.Content("gap", &HoldCompareButtonLayout::gap);
    f.Content("minSize", &HoldCompareButtonLayout::minSize);
  }

  void OnCreated() override { base = Rectangle().Place(); }

  void OnLate() override {
    const Object& parent = *Owner().Parent();
    Rect room = UiRect::Of(parent)->Local();
    Vec2 anchor = room.min + room.size * base.anchorMin, center = anchor + base.position;
    float width = base.size.x;
    if (ShopHudButton->Owner().IsActiveInHierarchy()) {
      Rect above = ShopHudButton->AreaIn(parent);
      bool isBelow = above.min.x < center.x + width / 2 && above.Max().x > center.x - width / 2;
      float top = isBelow ? above.min.y - gap : std::numeric_limits<float>::infinity();
      float bottom = bottomLimit->AreaIn(parent).min.y + gap;
      width = std::max(std::min(top - bottom, width), minSize);
      center.y = std::max(std::min(center.y, top - width / 2), bottom + width / 2);
    }
    UiPlace place = base;
    place.size = base.size * (width / base.size.x);
    place.position.y = center.y - anchor.y;
    Rectangle().SetPlace(place);
  }

 private:
  UiPlace base;  // as content has it
};

static const ComponentClass<HoldCompareButtonLayout, UiPart> registered("HoldCompareButtonLayout");
