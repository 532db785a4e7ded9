/*
 * Draws the button that switches the speed booster and keeps its look in step with the game's
 * speed. A press only reaches `Boosters::ToggleSpeedUp`; label and laurels are not touched there
 * but follow `V_Core::UserSlowMo`, which `UpdateText` reads whenever the speed or the language is
 * announced as changed. The component listens for both only while it is enabled.
 */
#include "game/ui/hud/button_speed_up_down.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/boosters/boosters.h"
#include "game/core/log.h"
#include "game/core/v_core.h"
#include "game/loc/v_localization.h"

static const ComponentClass<ButtonSpeedUpDown> registered("ButtonSpeedUpDown");

constexpr Color Bright{1, 1, 1, 1}, Dimmed{0.5f, 0.5f, 0.5f, 1};

void ButtonSpeedUpDown::Fields(FieldList& f) {
  f.Content("textButton", &ButtonSpeedUpDown::textButton);
  f.Content("title", &ButtonSpeedUpDown::title);
  f.Content("percentText", &ButtonSpeedUpDown::percentText);
  f.Content("icon", &ButtonSpeedUpDown::icon);
  f.Content("waitAdvIcon", &ButtonSpeedUpDown::waitAdvIcon);
  f.Content("laurelUpRight", &ButtonSpeedUpDown::laurelUpRight);
  f.Content("laurelUpLeft", &ButtonSpeedUpDown::laurelUpLeft);
  f.Content("laurelDownRight", &ButtonSpeedUpDown::laurelDownRight);
  f.Content("laurelDownLeft", &ButtonSpeedUpDown::laurelDownLeft);
  f.Content("darkColor", &ButtonSpeedUpDown::darkColor);
  f.Operation("SetSlowMo_nonstatc", &ButtonSpeedUpDown::SetSlowMo_nonstatc);
  f.Operation("UpdateAdvIcon", &ButtonSpeedUpDown::UpdateAdvIcon);
}

void ButtonSpeedUpDown::OnEnabled() {
  V_Localization::LanguageChanged.Add(this, [this] { UpdateText(); });
  V_Core::UserSlowMoChanged.Add(this, [this] { UpdateText(); });
  // What changed while the button was off was not heard, so it is read anew here.
  UpdateText();
}

void ButtonSpeedUpDown::OnFirstRun() {
  singletone = this;
  // Of these only `waitAdvIcon` is brought back by this class, in `UpdateAdvIcon`.
  for (const Ref<Object>& part : {title, percentText, waitAdvIcon}) part->SetActive(false);
  UpdateText();
}

void ButtonSpeedUpDown::OnDisabled() {
  V_Localization::LanguageChanged.Remove(this);
  V_Core::UserSlowMoChanged.Remove(this);
}

void ButtonSpeedUpDown::SetSlowMo_nonstatc(float /*TargetTimeScale*/) { Boosters::ToggleSpeedUp(); }

void ButtonSpeedUpDown::UpdateText() {
  // At exactly 1 the button offers to speed up and the laurels take `darkColor`.
  bool isSpedUp = V_Core::UserSlowMo > 1;
  textButton->SetText(V_Localization::GetTextLang(isSpedUp ? "slow_down_mobile" : "speed_up_mobile"));
  for (const Ref<Image>& laurel : {laurelUpRight, laurelUpLeft, laurelDownRight, laurelDownLeft})
    laurel->color = isSpedUp ? Bright : darkColor;
}

void ButtonSpeedUpDown::DisableIcon(bool status) { icon->Get<Image>()->color = status ? Bright : Dimmed; }

void ButtonSpeedUpDown::UpdateAdvIcon(bool val) {
  waitAdvIcon->SetActive(val);
  // The sign and the bright icon exclude each other, hence the negation: while the sign shows, the
  // icon is dimmed.
  DisableIcon(!val);
  Log::Out(val ? "show waitAdv" : "hide waitAdv");
}
