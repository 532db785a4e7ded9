#pragma once

#include "engine/assets/asset.h"
#include "engine/scene/component.h"

class Image;
class Label;
class Template;

// The root of all that is shown over the sea and the map. The rules of which panel is seen when will live
// here.
class NEW_UI_aditional : public Component {
 public:
  static inline Ref<NEW_UI_aditional> singletne;

  Ref<Object> UI_Journal, ui_InfoBar_Mobile;
  Ref<Object> UI_fight;    // the guns
  bool hideFight = false;  // a lesson wants neither them nor a fight
  // Beside and around its fire button: how far each broadside is. The helm writes them.
  Ref<Label> ReloadTimeL, ReloadTimeR;
  Ref<Image> ReloadTimeL_img, ReloadTimeR_img;
  Ref<Object> UI_conf_decor_mobile;  // offers ships and their ornaments
  Ref<Object> UI_fight_controll;  // the helm
  Ref<Object> UI_Compass, UI_Zoom, UI_artefact_btns;
  Ref<Object> UI_fight_pickup;  // the button that gathers the loot
  Ref<Object> UI_journBtn, UI_SwitchToMap;
  Ref<Object> UI_map;          // what is shown over the map
  Ref<Object> UI_evnt_revard;  // the window of an event's rewards
  Asset<Template> PopupInfoViewMobileTemplate;  // explains a control that is held
  // Not there yet: the screens of ship, hold and crew, goods to choose from and their description, and a
  // button that hurries.
  Ref<Object> UI_conf, UI_conf_decor, UI_conf_artef, UI_conf_team, UI_conf_equip, UI_trum_storage_market;
  Ref<Object> UI_slot_predlog, UI_slot_details, UI_fight_victory_speedUP;

  void Call_Journal() {}
  // From the map back to the sea.
  void Ship_Map_TimeGoStop_nodelegat() {}
  // Hides the whole HUD, or shows it again.
  static void ToggleUiDisplay() {}

  static void Fields(FieldList& f);
  void OnCreated() override { singletne = this; }
};
