#pragma once

#include "engine/base/list.h"
#include "game/core/singleton.h"

class EquipSlot_new;
class GoodsDescription;
class Label;
class OfficerSlot;

// The officers of one deck: who of them serves there, and what each would bring.
class OfficersWindowMobile : public SingletonBehaviour<OfficersWindowMobile> {
 public:
  Ref<Label> windowTitleText;
  List<Ref<OfficerSlot>> officerSlots;
  Ref<Label> actionButtonText;  // straight below its button, as lessons expect it

  // For the slot that was touched, and all of its deck. There is somebody who could serve in it, or does.
  void Show(const EquipSlot_new& selectedEquipSlot, const List<Ref<EquipSlot_new>>& allEquipSlots);
  // What so much experience is worth on a deck that needs `MaxEfficiency`, in percent.
  static int GetEfficiency(int value, int MaxEfficiency);

  static void Fields(FieldList& f);

 private:
  void Describe(int place);
  void ActionButtonOnClick();
  void ShowDuty() const;
  int FreeSlot() const;

  Ref<GoodsDescription> Description;
  Ref<Label> dutyText;  // how many serve

  Ref<const EquipSlot_new> selectedEquipSlot;
  List<Ref<EquipSlot_new>> allEquipSlots;
  Ref<OfficerSlot> selectedOfficerSlot;
};
