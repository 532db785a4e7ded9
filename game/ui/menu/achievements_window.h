#pragma once

#include "game/ui/base_window.h"

class AchievementDescriptor;
class Label;
class ScrollView;

// Shows all achievements: what has to be done for each, and how far the captain is.
class AchievementsWindow : public BaseWindow {
 public:
  Ref<Label> Won;  // how many
  Ref<ScrollView> page;

  static void Fields(FieldList& f);
  void Open() override;
};
