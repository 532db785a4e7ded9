#pragma once

#include "engine/interface/ui_rect.h"

class CanvasGroup;

// What stands around the captain's gold: the scrolls of experience below it, and the store's offers beside
// it. Where he pays with both, they stand in a row, each with a way to get more.
class Hud1717 : public Component {
 public:
  Ref<UiRect> XpPointsPanelMobile;
  Ref<Object> PiastrPlus, ScrollsPlus, ScrollsBoard;
  Ref<CanvasGroup> UI_offers_layout;

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  void Arrange(bool inRow);

  bool scrollsInRow = false;
};
