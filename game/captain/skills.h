#pragma once

#include "game/core/singleton.h"

struct SaveDataProfile;

// What the captain can learn, and has learnt, will live here.
class Skills : public SingletonBehaviour<Skills> {
 public:
  // Whether he has the scrolls for something that he may learn.
  static bool CanUpgradeAnySkill(const SaveDataProfile&) { return false; }

  // With the ship's numbers beside it.
  void OnSkillWindowOpened() {}
  void OnSkillWindowClosed() {}
};
