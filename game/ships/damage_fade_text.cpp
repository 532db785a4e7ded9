/*
 * Lifts a label and lowers its alpha with the time of each frame, and destroys its object once the
 * alpha is used up.
 */
#include "game/ships/damage_fade_text.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<DamageFadeText> registered("DamageFadeText");

void DamageFadeText::Fields(FieldList& f) {
  f.Content("SpeedMoveUp", &DamageFadeText::SpeedMoveUp);
  f.Content("FadeSpeed", &DamageFadeText::FadeSpeed);
}

void DamageFadeText::OnFirstRun() {
  MyText = Get<Label>();
  size = Owner().LocalScale();
}

// Close to the eye it would fill the sky.
void DamageFadeText::Fit() {
  constexpr float whole = 0.4f;
  const float distance = (Owner().Position() - Camera::Main()->Owner().Position()).Length();
  // Starts from the size stored on the first run, as shrinking the current scale would add up from
  // frame to frame. At a distance of 0.2 the text has half its size.
  Owner().SetLocalScale(size * std::min(distance / whole, 1.0f));
}

void DamageFadeText::OnFrame() {
  Fit();
  Owner().SetPosition(Owner().Position() + Up * (SpeedMoveUp * Time::Frame()));
  MyText->color.a -= FadeSpeed * Time::Frame();
  // Has to stay last, since this component goes with its object.
  if (MyText->color.a <= 0) World::DestroyNow(Ref<Object>(Owner()));
}
