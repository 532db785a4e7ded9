#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"

// Belongs to the eye that watches a boarding from above, and keeps all who fight in its picture.
class FightView : public Component {
 public:
  static void Fields(FieldList&) {}
  void OnFrame() override;

 private:
  // Where those stand who are alive; before there are any, all places for men.
  static std::vector<Vec3> Fighters();

  bool isWatching = false;
};
