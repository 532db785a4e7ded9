#include "game/ships/broadside.h"

#include <algorithm>

#include "game/ships/canon_ball.h"
#include "game/ships/telegraph.h"

Ref<Ship> Broadside::AimedAt() const { return Telegraph_ ? Telegraph_->MyTargets[0] : nullptr; }

int Broadside::Band() const { return Telegraph_->MyTargZone[0]; }

bool Broadside::IsZoneShown() const { return Telegraph_ && Telegraph_->GetVisiblity; }

void Broadside::ShowZone(bool show) const {
  if (Telegraph_ && Telegraph_->GetVisiblity != show) Telegraph_->SetVisible(show);
}

int Broadside::Hits() const {
  return static_cast<int>(std::ranges::count_if(
      canonBalls, [](const Ref<CanonBall>& ball) { return ball && !ball->ToWater; }));
}

Ref<CanonBall> Broadside::CurrentBall() const {
  return Zalp >= 0 && Zalp < canonBalls.Count() ? canonBalls[Zalp] : nullptr;
}
