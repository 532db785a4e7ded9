#pragma once

#include "engine/scene/component.h"
#include "game/outfit/ship_repair.h"

class Label;
class Slider;

// The shipwrights of a town. They mend as much of the damage as the captain asks for, and take gold for each
// point of hull and sails. Their card shows how whole the ship is, and how whole she will be.
class Services_Repair : public Component, public ShipRepair {
 public:
  static inline Ref<Services_Repair> singletone;

  Ref<Slider> RepairVal;  // how much of the damage to mend, in percent
  Ref<Label> Pricing_Perc, Pricing_Piastr;
  Ref<Slider> Hull, Sails;              // as they are
  Ref<Slider> MendedHull, MendedSails;  // behind these: as they will be
  Ref<Label> Advice;                    // what else helps her, on a board of its own
  int RepairPrice = 0;                  // as it was last shown

  void ProgerssbarChanging();
  void Repair_Act_Btn();

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;

 private:
  int shownDamage = 0, shownGold = 0, shownMissing = 0;
};
