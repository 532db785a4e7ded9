#include "game/ships/damage_fade_text.h"

#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<DamageFadeText> registered("DamageFadeText");

void DamageFadeText::Fields(FieldList& f) {
  f.Content("SpeedMoveUp", &DamageFadeText::SpeedMoveUp);
  f.Content("FadeSpeed", &DamageFadeText::FadeSpeed);
}

void DamageFadeText::OnFirstRun() { MyText = Get<Label>(); }

void DamageFadeText::OnFrame() {
  Owner().SetPosition(Owner().Position() + Up * (SpeedMoveUp * Time::Frame()));
  MyText->color.a -= FadeSpeed * Time::Frame();
  if (MyText->color.a <= 0) World::DestroyNow(Ref<Object>(Owner()));
}
