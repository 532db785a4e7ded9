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
void Follow(float& share, float wanted) { V_math::Fade(share, wanted, FadesInASecond, true); }

}  // namespace

void Telegraph::SetVisible(bool Vis) {
  if (!allowShow || GetVisiblity == Vis) return;
  GetVisiblity = Vis;
  if (!Linear || !Vis) return;
  HideAimMark(MyTargets[0]);
  TimerScan = ScanPeriod;  // a captain who has waited for his guns fires at once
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

// A lane stays on the water all through a fight: faintly while it is hidden, or holds nobody.
float Telegraph::Strength() const {
  constexpr float faint = 0.35f;
  bool isPlain = GetVisiblity && SeaSigns::IsPlain(*this);
  if (!areSeen || (Linear && !(allowShow && IsPlayerFighting()))) return 0;
  return isPlain ? 1 : Linear ? faint : 0;
}

void Telegraph::Paint() {
  Follow(strength, Strength());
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
