#pragma once

#include <optional>

#include "game/core/singleton.h"

class Image;
class Label;
class Slider;

// How the player's own ship stands: hull, sails, men and morale. While it is shown it also keeps the three
// pools between 0 and their maxima.
class InfoBarMobile : public SingletonBehaviour<InfoBarMobile> {
 public:
  // Each of the first three has a PoolGauge beside it.
  Ref<Slider> HP_case, HP_paru, HP_team, crew_morale;
  Ref<Label> out_HP_case, out_HP_paru, out_HP_abor, out_crew_morale;
  Ref<Object> Danger;  // the edges of the screen, which share the hull's alarm during a fight

  // Blinks for a moment when the hull is too battered for an automatic fight. Set its phase to 0.1 to begin.
  Ref<Image> AlertAutoFight;
  float AlertAF = 0;

  static void Fields(FieldList& f);
  void OnStep() override;

 private:
  void Blink();
  void ShowMorale();

  std::optional<int> writtenMorale;
  int mostHull = 0, mostSails = 0;  // that the bars have room for
};
