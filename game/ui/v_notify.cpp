#include "game/ui/v_notify.h"

#include "engine/app/fresh_start.h"
#include "engine/assets/picture.h"
#include "engine/scene/fields.h"

static const ComponentClass<V_Notify> registered("V_Notify");
static const FreshStart fresh([] { V_Notify::last = {}; });

void V_Notify::Fields(FieldList& f) {
  f.Shared("lastText", &last.text);
  f.Shared("lastIcon", &last.view);
  f.Content("Piastr_Icon", &V_Notify::Piastr_Icon);
  f.Content("xp_icon_mobile", &V_Notify::xp_icon_mobile);
  f.Content("Overload", &V_Notify::Overload);
  f.Content("No_targ", &V_Notify::No_targ);
  f.Content("No_rain", &V_Notify::No_rain);
  f.Content("Escape", &V_Notify::Escape);
  f.Content("Fire", &V_Notify::Fire);
  f.Content("Debuf_reload", &V_Notify::Debuf_reload);
  f.Content("Slower", &V_Notify::Slower);
  f.Content("Freez", &V_Notify::Freez);
  f.Content("Poisoned", &V_Notify::Poisoned);
  f.Content("Blinded", &V_Notify::Blinded);
}

Toast Toast::OfChange(Asset<Sprite> icon, int change, const char* behind) {
  bool isGain = change > 0;
  return {.view = icon,
          .text = (isGain ? "+" : "") + ToText(change) + behind,
          .ColorRed = !isGain,
          .ColorGreen = isGain};
}
