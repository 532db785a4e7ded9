/*
 * Counts AlphaSetter down by 2 a second and shows the part below 1 as opacity. From 4.5 that is
 * 1.75 seconds in full view and half a second of fading; then the object switches itself off.
 */
#include "game/ui/auto_hide_qwest_list.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"

static const ComponentClass<AutoHideQwestList> registered("AutoHideQwestList");

void AutoHideQwestList::Fields(FieldList& f) {
  f.Content("Shadowr", &AutoHideQwestList::Shadowr).Optional();
  f.Game("AlphaSetter", &AutoHideQwestList::AlphaSetter);
}

void AutoHideQwestList::OnCreated() {
  // Fade multiplies this first value. Multiplying the current alpha instead would darken less with
  // each frame.
  if (Shadowr) darkness = Shadowr->color.a;
}

void AutoHideQwestList::OnFrame() {
  Fade(std::max(AlphaSetter - 2 * Time::Frame(), 0.0f));
  if (AlphaSetter == 0) Owner().SetActive(false);
}

void AutoHideQwestList::Fade(float next) {
  AlphaSetter = next;
  float alpha = std::min(next, 1.0f);
  Owner().GetBelow<CanvasGroup>(Among::All)->alpha = alpha;
  if (Shadowr) Shadowr->color.a = darkness * alpha;
}
