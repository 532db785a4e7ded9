#pragma once

#include "engine/base/list.h"
#include "engine/scene/component.h"

class EquipSlot_new;

// The screen on which the ship is fitted out: her slots, and beside them what lies in the hold and would fit.
class UI_Equip : public Component {
 public:
  static inline Ref<UI_Equip> singleton;

  // Lessons take them by their places: first three for sails and three for cannons. Of each, the second list
  // has the two small ones.
  List<Ref<EquipSlot_new>> Slots, SlotsExtentions;

  static void Fields(FieldList& f);
  void OnCreated() override { singleton = this; }
};
