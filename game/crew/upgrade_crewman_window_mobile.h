#pragma once

#include "game/catalogue/slot_type.h"
#include "game/core/singleton.h"

class CrewmanShipMobile;
class GoodsLines;
class Image;
class Label;

// Asks whether a man shall be promoted: what he is now, what he would be, and what it costs. Whoever has
// promoted two like him in one go is not asked for the next ones.
class UpgradeCrewmanWindowMobile : public SingletonBehaviour<UpgradeCrewmanWindowMobile> {
 public:
  void Ask(const CrewmanShipMobile& crewman);
  void Show(const CrewmanShipMobile& crewman);

  static void Fields(FieldList& f);

 private:
  void UpgradeButtonClick();
  void Promote();
  bool IsAlike(const CrewmanShipMobile& crewman) const;
  bool IsInOneGo(const CrewmanShipMobile& crewman) const;
  bool GainsNothing() const;

  Ref<Image> crewman1, crewman2;  // before and after
  Ref<Label> avatarText1, avatarText2, xpPointsCountText;
  Ref<GoodsLines> statsPanel;
  Ref<Object> AtBest;   // says why his deck gains nothing
  Ref<Object> MayFall;  // else what speaks for a skill of the captain's own

  KOR_global::SlotType kind = KOR_global::SlotType::Team_Parus;
  int rank = 1;
  int promoted = 0;       // like this one, in one go
  double promotedAt = 0;  // or still pressed for it
};
