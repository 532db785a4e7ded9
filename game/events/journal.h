#pragma once

#include "engine/scene/component.h"

// The captain's book of quests, goods and deeds will live here.
class Journal : public Component {
 public:
  static inline Ref<Journal> singletone;
  // His style, each from 0 to 100: far shots, the ram, chain shot, poison, flight. At 100 it becomes a gift.
  static inline int hawk = 0, ram = 0, spider = 0, snake = 0, rabbit = 0;
  static bool IsGift(int style) { return style >= 100; }

  void Recalc_Reputation() {}
  void Close_Journal();
  // The player touches a reward on the page of a story: where he may choose, the first touch picks it.
  void Choose_Btn_Act(int loca);

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
};
