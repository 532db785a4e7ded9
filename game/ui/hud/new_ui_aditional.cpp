#include "game/ui/hud/new_ui_aditional.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"

static const ComponentClass<NEW_UI_aditional> registered("NEW_UI_aditional");

void NEW_UI_aditional::Fields(FieldList& f) {
  f.Content("UI_Journal", &NEW_UI_aditional::UI_Journal);
  f.Content("ui_InfoBar_Mobile", &NEW_UI_aditional::ui_InfoBar_Mobile);
  f.Content("UI_fight", &NEW_UI_aditional::UI_fight);
  f.Game("hideFight", &NEW_UI_aditional::hideFight);
  f.Content("ReloadTimeL", &NEW_UI_aditional::ReloadTimeL);
  f.Content("ReloadTimeR", &NEW_UI_aditional::ReloadTimeR);
  f.Content("ReloadTimeL_img", &NEW_UI_aditional::ReloadTimeL_img);
  f.Content("ReloadTimeR_img", &NEW_UI_aditional::ReloadTimeR_img);
  f.Content("UI_conf_decor_mobile", &NEW_UI_aditional::UI_conf_decor_mobile).Optional();
  f.Content("UI_fight_controll", &NEW_UI_aditional::UI_fight_controll);
  f.Content("UI_Compass", &NEW_UI_aditional::UI_Compass);
  f.Content("UI_Zoom", &NEW_UI_aditional::UI_Zoom);
  f.Content("UI_artefact_btns", &NEW_UI_aditional::UI_artefact_btns);
  f.Content("UI_fight_pickup", &NEW_UI_aditional::UI_fight_pickup);
  f.Content("UI_journBtn", &NEW_UI_aditional::UI_journBtn);
  f.Content("UI_SwitchToMap", &NEW_UI_aditional::UI_SwitchToMap);
  f.Content("UI_map", &NEW_UI_aditional::UI_map);
  f.Content("UI_evnt_revard", &NEW_UI_aditional::UI_evnt_revard);
  f.Content("PopupInfoViewMobileTemplate", &NEW_UI_aditional::PopupInfoViewMobileTemplate);
  f.Content("UI_conf", &NEW_UI_aditional::UI_conf).Optional();
  f.Content("UI_conf_decor", &NEW_UI_aditional::UI_conf_decor).Optional();
  f.Content("UI_conf_artef", &NEW_UI_aditional::UI_conf_artef).Optional();
  f.Content("UI_conf_team", &NEW_UI_aditional::UI_conf_team).Optional();
  f.Content("UI_conf_equip", &NEW_UI_aditional::UI_conf_equip).Optional();
  f.Content("UI_trum_storage_market", &NEW_UI_aditional::UI_trum_storage_market).Optional();
  f.Content("UI_slot_predlog", &NEW_UI_aditional::UI_slot_predlog).Optional();
  f.Content("UI_slot_details", &NEW_UI_aditional::UI_slot_details).Optional();
  f.Content("UI_fight_victory_speedUP", &NEW_UI_aditional::UI_fight_victory_speedUP).Optional();
}
