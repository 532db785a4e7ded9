/*
 * Moves a copied icon in a straight line between two points, fades it on the way and destroys it
 * at the end. Launch places the copy, and OnFirstRun takes that position as From, so the place
 * must be set before the first run.
 */
#include "game/ui/fly_anim.h"

#include "engine/assets/picture.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"

static const ComponentClass<flyAnim> registered("flyAnim");

void flyAnim::Fields(FieldList& f) {
  f.Content("To", &flyAnim::To);
  f.Content("InvertAlpha", &flyAnim::InvertAlpha);
  f.Content("Myself", &flyAnim::Myself);
}

void flyAnim::Launch(const Template& icon, Object& above, Asset<Sprite> picture, const UiRect& from,
                     const UiRect& to, bool appears) {
  auto middle = [&above](const UiRect& place) {
    Vec2 center = place.WorldArea().Center();
    return Vec3{center.x, center.y, above.Position().z};
  };
  Ref<flyAnim> flying = World::Copy(icon, &above)->Get<flyAnim>();
  flying->Owner().SetPosition(middle(from));
  flying->To = middle(to);
  flying->InvertAlpha = appears;
  flying->Myself->SetSprite(picture);
  // OnFrame sets alpha only once frames begin; until then the icon must already look right.
  flying->Myself->color.a = appears ? 0 : 1;
}

void flyAnim::OnFirstRun() { From = Owner().Position(); }

// Screens with such a flight stop the game.
void flyAnim::OnFrame() {
  // Two per second, so the flight lasts half a second.
  Proc += 2 * V_math::UnscaledDeltaTime();
  Owner().SetPosition(Lerp(From, To, Proc));
  Myself->color = Color{}.WithAlpha(InvertAlpha ? Proc : 1 - Proc);
  if (Proc >= 1) World::Destroy(Ref<Object>(Owner()));
}
