/*
 * Answers for one side's guns from its telegraph, its loading clock and its balls. A call of Hurry
 * holds for its own frame and the next, so the faster pace lapses by itself.
 */
#include "game/ships/broadside.h"

#include <algorithm>

#include "engine/base/time.h"
#include "game/ships/canon_ball.h"
#include "game/ships/telegraph.h"

Ref<Ship> Broadside::AimedAt() const { return Telegraph_ ? Telegraph_->MyTargets[0] : nullptr; }

int Broadside::Band() const { return Telegraph_->MyTargZone[0]; }

bool Broadside::IsZoneShown() const { return Telegraph_ && Telegraph_->GetVisiblity; }

void Broadside::ShowZone(bool show) const {
  if (Telegraph_ && Telegraph_->GetVisiblity != show) Telegraph_->SetVisible(show);
}

void Broadside::Hurry(float times) {
  // Only the extra time is added: three times as fast in a frame of 0.02 gives 0.04.
  AUTO_reload += (times - 1) * Time::Frame();
  haste = times;
  hurriedIn = Time::FrameCount();
}

// Whoever asks early in a frame knows of the last one.
float Broadside::Pace() const { return Time::FrameCount() - hurriedIn <= 1 ? haste : 1; }

int Broadside::Hits() const {
  return static_cast<int>(
      std::ranges::count_if(canonBalls, [](const Ref<CanonBall>& ball) { return ball && !ball->ToWater; }));
}

Ref<CanonBall> Broadside::CurrentBall() const {
  // Zalp counts down, so the balls go from the end of the list to its start.
  return Zalp >= 0 && Zalp < canonBalls.Count() ? canonBalls[Zalp] : nullptr;
}
