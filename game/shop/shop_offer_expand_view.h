#pragma once

#include "engine/interface/ui_rect.h"

class Image;

// Shows one card of the shop large, over a veil. A tap beside it, the cross and the back key put it back into
// its place.
class ShopOfferExpandView : public UiPart {
 public:
  void Expand(UiRect& target);
  // Whether there was one to be put back.
  bool TryCollapse();
  void CollapseImmediate();

  static void Fields(FieldList& f);
  void OnFrame() override;
  void OnDisabled() override { CollapseImmediate(); }

 private:
  struct Look {
    Vec2 place;
    float scale = 1;
  };
  Look Expanded() const;
  void Collapse() { TryCollapse(); }

  Ref<UiRect> holder;
  Ref<Image> fade;

  Ref<UiRect> card;
  // Where it belongs.
  Ref<Object> cardParent;
  int cardSiblingIndex = 0;
  UiPlace cardPlace;
  Vec3 cardScale;

  Look collapsed;  // as the holder sees it there
  float t = 0, tTarget = 0;
};
