#pragma once

#include "engine/base/list.h"
#include "engine/interface/ui_rect.h"

// Makes a window as large as what it shows, within limits. What is longer has to scroll.
class MobileLayoutGroupSizeFitter : public UiPart {
 public:
  List<Ref<UiRect>> layoutGroups;  // what it shows, from the top down
  Vec2 padding;                    // around and between them
  Vec2 minSize;
  List<Vec2> maxSizes;  // for each kind of content; -1 is all the room around it
  int CurrentMaxSize = 0;

  static void Fields(FieldList& f);
  void OnEnabled() override { Fit(); }
  void OnLate() override { Fit(); }
  void Fit() const;

 private:
  float Wish(int axis) const;
};
