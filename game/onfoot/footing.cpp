#include "game/onfoot/footing.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/reach.h"
#include "game/onfoot/explore.h"

// After Animation, which moves the feet, and before Reach, which moves the legs.
static const ComponentClass<Footing> registered("Footing", 905);

void Footing::Fields(FieldList& f) {
  f.Content("RightStep", &Footing::RightStep);
  f.Content("LeftStep", &Footing::LeftStep);
  f.Content("body", &Footing::body);
}

void Footing::OnFrame() {
  if (!Explore::AbordageMode) return;
  Settle(*RightStep);
  Settle(*LeftStep);
  // So much can a bent knee straighten. Else his coat would be in the planks.
  constexpr float knee = 0.005f;
  body->SetLocalPosition({0, std::min(std::min(RightStep->lift, LeftStep->lift) + knee, 0.0f), 0});
}

void Footing::Settle(Reach& foot) const {
  constexpr float highest = 0.02f, pace = 0.4f;  // a step of stairs, and how fast a foot finds it
  float planks = Explore::CharacterMovementOnShip(foot.Owner().Position(), 0).y;
  float wanted = std::clamp(planks - Owner().Position().y, -highest, highest);
  float way = pace * Time::Frame();
  foot.lift += std::clamp(wanted - foot.lift, -way, way);
}
