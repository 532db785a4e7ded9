/*
 * Shows one pistol's picture, name and figures, and passes that pistol on when it is clicked. Init
 * has to run before a click, for until then the pointer is null.
 */
#include "game/onfoot/pistol_select.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/captain_choice.h"
#include "game/onfoot/captains_pistol.h"
#include "game/ships/fitted_ship.h"
#include "game/ui/goods_pictures.h"

static const ComponentClass<PistolSelect> registered("PistolSelect");

void PistolSelect::Fields(FieldList& f) {
  f.Content("iconImage", &PistolSelect::iconImage);
  f.Content("nameText", &PistolSelect::nameText);
  f.Content("damageText", &PistolSelect::damageText);
  f.Content("reloadText", &PistolSelect::reloadText);
  f.Content("shootsText", &PistolSelect::shootsText);
  f.Operation("IconOnClick", &PistolSelect::IconOnClick);
}

void PistolSelect::Init(const PistolData& data) {
  // Only the address is kept, so the data must outlive this entry.
  pistol = &data;
  GoodsPictures::SetIconTovar(pistol->Goods(), iconImage, false);
  nameText->SetText(V_Localization::GetTextLang(pistol->id));
  // Both numbers stay apart: damage 20 with an __AbordReload of 5 reads "20 + 5".
  damageText->SetText(ToText(pistol->damage) + " + " + ToText(FittedShip::__AbordReload));
  reloadText->SetText(ToText(pistol->reload));
  shootsText->SetText(ToText(pistol->shoots));
}

void PistolSelect::IconOnClick() { CaptainChoice::singleton->SelectPistol(pistol); }
