#include "game/ui/hud/pool_gauge.h"

#include <algorithm>
#include <cmath>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/v_math.h"

static const ComponentClass<PoolGauge> registered("PoolGauge");

namespace {

// Seconds after a blow: the flash is over, the trail begins to drain, the number has faded.
constexpr float FlashTime = 0.45f, TrailTime = 1.1f, LossTime = 1.8f;
constexpr float BeatsPerSecond = 1.4f, IconSwell = 0.3f;

}  // namespace

void PoolGauge::Fields(FieldList& f) {
  f.Content("Trail", &PoolGauge::Trail);
  f.Content("Loss", &PoolGauge::Loss);
  f.Content("Icon", &PoolGauge::Icon);
  f.Content("alarms", &PoolGauge::alarms);
}

bool PoolGauge::Note(int points, int most) {
  if (points == notedPoints && most == notedMost) return false;
  if (most != notedMost) {
    // Another ship, or another outfit.
    lossShown = Trail->fill = 0;
  } else if (points < notedPoints) {
    lost = CappedSum(lossShown > 0 ? lost : 0, notedPoints - points);
    lossShown = LossTime;
    Loss->SetText(ToText(-lost));
  }
  notedPoints = points;
  notedMost = most;
  return true;
}

float PoolGauge::Share() const { return V_math::Share(notedPoints, notedMost); }

void PoolGauge::OnFrame() {
  lossShown = std::max(lossShown - Time::RealFrame(), 0.0f);
  float sinceBlow = LossTime - lossShown;
  if (sinceBlow > TrailTime) V_math::Flow(Trail->fill, Share(), 1, 2, true);
  Trail->fill = std::max(Trail->fill, Share());
  Loss->Get<CanvasGroup>()->alpha = Clamp01(lossShown / (LossTime - TrailTime));

  bool isLow = notedMost > 0 && Share() < AlarmBelow;
  throb = std::fmod(throb + Time::RealFrame() * BeatsPerSecond, 1.0f);
  float flash = Clamp01(1 - sinceBlow / FlashTime);
  float light = std::max(flash, isLow ? 0.65f + 0.35f * V_math::GRADcos(throb * 360) : 0);
  for (const Ref<Image>& alarm : alarms) {
    alarm->color.a = light;
    alarm->SetEnabled(light > 0);
  }
  float scale = 1 + IconSwell * light;
  Icon->SetLocalScale({scale, scale, 1});
}
