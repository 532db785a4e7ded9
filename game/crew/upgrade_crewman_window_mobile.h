#pragma once

#include "game/catalogue/slot_type.h"
#include "game/core/singleton.h"

class CrewmanShipMobile;
class GoodsLines;
class Image;
class Label;

// Asks whether a man shall be promoted: what he is now, what he would be, and what it costs.
class UpgradeCrewmanWindowMobile : public SingletonBehaviour<UpgradeCrewmanWindowMobile> {
 public:
  void Show(const CrewmanShipMobile& crewman);

  static void Fields(FieldList& f);

 private:
  void UpgradeButtonClick();

  Ref<Image> crewman1, crewman2;  // before and after
  Ref<Label> avatarText1, avatarText2, xpPointsCountText;
  Ref<GoodsLines> statsPanel;
  Ref<Object> AtBest;   // says why his deck gains nothing
  Ref<Object> MayFall;  // else what speaks for a skill of the captain's own

  KOR_global::SlotType kind = KOR_global::SlotType::Team_Parus;
  int rank = 1;
};
