#pragma once

#include "engine/scene/component.h"

// Belongs to the eye that watches a boarding from above, and keeps all who fight in its picture.
class FightView : public Component {
 public:
  static void Fields(FieldList&) {}
  void OnFrame() override;

 private:
  bool isWatching = false;
  float away = 0;
};
