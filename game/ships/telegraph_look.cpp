// How a zone is shown. The shaders zone_lane, zone_cone and zone_circle paint it.

#include "engine/scene/object.h"
#include "engine/sea/sea_patch.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/ships/sea_signs.h"
#include "game/ships/ship_state.h"
#include "game/ships/telegraph.h"

namespace {

constexpr Color PlayersTint{69 / 255.0f, 176 / 255.0f, 212 / 255.0f, 80 / 255.0f};
constexpr float FadesInASecond = 5;

bool IsPlayerFighting() { return Now::Combat() && !Now::Defeated(); }

// By real time: a zone that is hidden in a pause goes too.
void Follow(float& share, bool isWanted) { V_math::Fade(share, isWanted ? 1 : 0, FadesInASecond, true); }

}  // namespace

void Telegraph::SetVisible(bool Vis) {
  if (!allowShow || GetVisiblity == Vis) return;
  GetVisiblity = Vis;
  if (Linear && Vis) HideAimMark(MyTargets[0]);
}

void Telegraph::AllowShow(bool allow) {
  allowShow = true;
  SetVisible(allow);
  allowShow = allow;
}

bool Telegraph::IsPlayers() const { return bearer && StateOf(bearer)->is_Me; }

void Telegraph::SetColor() {
  if (r && IsPlayers()) r->material.Own().Set("_TintColor", PlayersTint);
}

bool Telegraph::IsDrawn() const {
  return areSeen && GetVisiblity && SeaSigns::IsPlain(*this) && (!Linear || IsPlayerFighting());
}

void Telegraph::Paint() {
  Follow(strength, IsDrawn());
  r->SetEnabled(strength > 0);
  Material& paint = r->material.Own();
  paint.Set("_Strength", strength);
  if (Linear) {
    r->SetStrip(Radius, WideGrad);
    if (MyTargets[0]) paint.Set("_Band", static_cast<float>(MyTargZone[0]));
  } else if (Cone) {
    r->SetFan(Radius, WideRadians());
    paint.Set("_Due", aim);
  } else {
    r->SetFan(Radius, Pi);
    if (WithDamage && GetVisiblity)
      paint.Set("_Due", DmgTimer < DmgStartAfterSec ? DmgTimer / DmgStartAfterSec : 1);
  }
}
