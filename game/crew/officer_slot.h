#pragma once

#include "engine/interface/ui_rect.h"
#include "game/crew/config_team_mobile.h"

class Image;
class Toggle;

// A place in the list of a deck's officers. One that is empty cannot be chosen.
class OfficerSlot : public UiPart {
 public:
  Ref<Toggle> toggle;
  Ref<Image> icon;
  OfficerData officer;

  bool Equipped() const { return officer.SlotIndex >= 0; }
  void Show(const OfficerData& next);

  static void Fields(FieldList& f);

 private:
  Ref<Object> equippedMark;
};
