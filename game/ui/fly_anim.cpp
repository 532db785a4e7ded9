#include "game/ui/fly_anim.h"

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"

static const ComponentClass<flyAnim> registered("flyAnim");

void flyAnim::Fields(FieldList& f) {
  f.Content("To", &flyAnim::To);
  f.Content("InvertAlpha", &flyAnim::InvertAlpha);
  f.Content("Myself", &flyAnim::Myself);
}

void flyAnim::OnFirstRun() { From = Owner().Position(); }

// Its screens stop the game.
void flyAnim::OnFrame() {
  Proc += 2 * V_math::UnscaledDeltaTime();
  Owner().SetPosition(Lerp(From, To, Proc));
  Myself->color = Color{}.WithAlpha(InvertAlpha ? Proc : 1 - Proc);
  if (Proc >= 1) World::Destroy(Ref<Object>(Owner()));
}
