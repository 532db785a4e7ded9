#include "game/ui/hud/new_ui_aditional.h"

#include "engine/scene/fields.h"

static const ComponentClass<NEW_UI_aditional> registered("NEW_UI_aditional");

void NEW_UI_aditional::Fields(FieldList& f) {
  f.Content("UI_Journal", &NEW_UI_aditional::UI_Journal);
  f.Content("ui_InfoBar_Mobile", &NEW_UI_aditional::ui_InfoBar_Mobile);
  f.Content("UI_fight", &NEW_UI_aditional::UI_fight);
}
