#pragma once

#include "engine/scene/ref.h"

class Button;

// The buttons of the HUD, by the names by which lessons point at them and lock them. One that the scene lacks
// is none.
class HudButtons {
 public:
  // The ways to the screens of a town: shipyard, skills, tasks, artefacts, crew, equipment and goods.
  static Ref<Button> btnShip_As_Slot();
  static Ref<Button> btnXP_captain();
  static Ref<Button> btnQuest();
  static Ref<Button> btnArtef();
  static Ref<Button> btnTeam();
  static Ref<Button> btnEquip();
  static Ref<Button> btnTrum();

  // At sea and on the chart.
  static Ref<Button> btnFractionChange();
  static Ref<Button> btnSwitchToMap();
  static Ref<Button> btnSwitchToWorld();
  static Ref<Button> btnJournal();
  static Ref<Button> btnSpeedUP();
  static Ref<Button> btnSails();
  static Ref<Button> btnCamAlign();
  static Ref<Button> btnZoom();
  static Ref<Button> btnShoot();
  static Ref<Button> btnChooseAmmunition();
  static Ref<Button> btnArtefact0();

  // Above all screens.
  static Ref<Button> btnBack();
  static Ref<Button> btnBackMobile();
  static Ref<Button> btnPause();
  static Ref<Button> btnHelpMobile();
};
