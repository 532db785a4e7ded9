/*
 * Note compares each new reading with the last and turns a fall into a flash and a number of
 * points lost; OnFrame then lets both die away and draws them. The flash also holds back the
 * trail, which therefore lingers where the bar was before the blow. A low bar throbs through the
 * same lights, and the stronger of the two wins.
 */
#include "game/ui/hud/pool_gauge.h"

#include <algorithm>
#include <cmath>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/now.h"
#include "game/core/v_math.h"

static const ComponentClass<PoolGauge> registered("PoolGauge");

namespace {

// Seconds.
constexpr float FlashTime = 0.7f, LossTime = 1.6f, LossFadeTime = 0.5f;
// Shares of the bar. A lighter blow flashes less, and the nibbling of a fire hardly at all.
constexpr float HeavyBlow = 0.05f, AlarmBelow = 0.25f;
constexpr float TrailDrainsBelow = 0.25f;  // of the flash
constexpr float BeatsPerSecond = 1.4f, IconSwell = 0.25f, LossSwell = 0.15f;

}  // namespace

void PoolGauge::Fields(FieldList& f) {
  f.Content("Trail", &PoolGauge::Trail);
  f.Content("Loss", &PoolGauge::Loss);
  f.Content("Icon", &PoolGauge::Icon);
  f.Content("Missing", &PoolGauge::Missing);
  f.Content("alarms", &PoolGauge::alarms);
}

void PoolGauge::OnEnabled() {
  // No real maximum is -1, so the first reading after this counts as news even if nothing has
  // changed.
  notedMost = -1;
  flash = lossShown = Trail->fill = 0;
}

bool PoolGauge::Note(int points, int most) {
  if (points == notedPoints && most == notedMost) return false;
  // A bar that only gets a smaller maximum has taken no blow.
  float blow = Share() - V_math::Share(points, most);
  // Both must fall: a larger maximum alone lowers the share, though no point is lost. A blow of
  // 0.02 of the bar adds 0.4 to the flash, and one of 0.05 fills it.
  if (blow > 0 && points < notedPoints) {
    flash = Clamp01(flash + blow / HeavyBlow);
    // While the number is still seen, blows add up: 30 and then 20 read -50, and a repair of 10
    // makes that -40. Once it has gone, the count starts afresh.
    lost = CappedSum(lossShown > 0 ? lost : 0, notedPoints - points);
    lossShown = LossTime;
    Loss->SetText(ToText(-lost));
  }
  if (lossShown > 0 && points > notedPoints) {
    lost -= points - notedPoints;
    Loss->SetText(ToText(-lost));
    if (lost <= 0) lossShown = 0;
  }
  // Stored last, because Share() and the differences above need the old reading.
  notedPoints = points;
  notedMost = most;
  return true;
}

void PoolGauge::ShowMissingMen(float share) const {
  if (Missing->Place().anchorMin.x != 1 - share) Missing->SetAnchors({1 - share, 0}, {1, 1});
}

float PoolGauge::Share() const { return V_math::Share(notedPoints, notedMost); }

void PoolGauge::OnFrame() {
  V_math::Fade(flash, 0, 1 / FlashTime, true);
  V_math::Fade(lossShown, 0, 1, true);
  if (Now::Defeated()) lossShown = 0;  // what tells of it takes that place
  Loss->Get<CanvasGroup>()->alpha = Clamp01(lossShown / LossFadeTime);
  float lossSize = 1 + LossSwell * flash;
  Loss->Owner().SetLocalScale({lossSize, lossSize, 1});
  // After a full flash the strip waits about half a second before it drains. The next line keeps
  // it from falling short of the bar after a repair.
  if (flash < TrailDrainsBelow) V_math::Flow(Trail->fill, Share(), 1, 2, true);
  Trail->fill = std::max(Trail->fill, Share());

  throb = std::fmod(throb + Time::RealFrame() * BeatsPerSecond, 1.0f);
  bool isLow = notedMost > 0 && Share() < AlarmBelow;
  // The throb swings between 0.3 and 1, so a low bar never goes quite dark between beats.
  Light(std::max(flash, isLow ? 0.65f + 0.35f * V_math::GRADcos(throb * 360) : 0));
}

void PoolGauge::Light(float brightness) const {
  for (const Ref<Image>& alarm : alarms) {
    alarm->color.a = brightness;
    alarm->SetEnabled(brightness > 0);
  }
  float scale = 1 + IconSwell * brightness;
  Icon->SetLocalScale({scale, scale, 1});
}
