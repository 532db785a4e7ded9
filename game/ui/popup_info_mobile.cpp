#include "game/ui/popup_info_mobile.h"

#include <utility>

#include "engine/app/screen.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"
#include "game/ui/hud/new_ui_aditional.h"

static const ComponentClass<PopupInfoMobile, UiPart> registered("PopupInfoMobile");

template <>
struct EnumNames<PopupInfoMobile::PopupPositions> {
  static constexpr std::pair<const char*, PopupInfoMobile::PopupPositions> values[] = {
      {"top", PopupInfoMobile::Top},
      {"bottom", PopupInfoMobile::Bottom},
      {"left", PopupInfoMobile::Left},
      {"right", PopupInfoMobile::Right}};
};

namespace {

// In real seconds: how long a finger has to rest, and how long the bubble grows.
constexpr float HoldTime = 0.5f, AnimationTime = 0.25f;
// Between bubble, control and the screen's edge.
constexpr float Gap = 10;

void Slide(const Ref<Object>& view, Vec2 to, float scale, Action done) {
  Later::Cancel(view);
  Later::Scale(view, {scale, scale, 1}, {.seconds = AnimationTime, .ease = Ease::Out, .realTime = true});
  Later::Move(view, {to.x, to.y, 0},
              {.seconds = AnimationTime, .ease = Ease::Out, .realTime = true, .done = std::move(done)});
}

}  // namespace

void PopupInfoMobile::Fields(FieldList& f) {
  f.Content("side", &PopupInfoMobile::position);
  f.Content("textLocalizationKeys", &PopupInfoMobile::textLocalizationKeys);
}

void PopupInfoMobile::OnPointerDown(const Pointer&) {
  Hide();
  Start(Explain());
}

Routine PopupInfoMobile::Explain() {
  co_await RealSeconds(HoldTime);
  silenced = Get<Control>();
  if (silenced) silenced->SetEnabled(false);

  const NEW_UI_aditional& hud = *NEW_UI_aditional::singletne;
  view = World::Copy(*hud.PopupInfoViewMobileTemplate, hud.Owner());
  view->GetBelow<Label>()->SetText(V_Localization::GetTextLines(textLocalizationKeys));
  Vec2 target = PlaceFor(UiRect::Of(*view)->Size()), middle = Rectangle().WorldArea().Center();
  view->SetLocalPosition({middle.x, middle.y, 0});
  view->SetLocalScale({0, 0, 1});
  Slide(view, target, 1, {});
}

Vec2 PopupInfoMobile::PlaceFor(Vec2 size) const {
  constexpr Vec2 ways[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
  Vec2 way = ways[position];
  Rect control = Rectangle().WorldArea();
  Vec2 room = (Screen::InterfaceSize() - size) / 2 - Vec2{Gap, Gap};
  Vec2 aside = way * ((control.size + size) / 2 + Vec2{Gap, Gap}), place = control.Center() + aside;
  if (Dot(place, way) > Dot(room, way * way)) place = control.Center() - aside;
  return {Clamp(place.x, -room.x, room.x), Clamp(place.y, -room.y, room.y)};
}

void PopupInfoMobile::Hide() {
  StopRoutines();
  // The click of this very release still meets the control as it is.
  if (Ref<Control> control = std::exchange(silenced, {}))
    Later::AtEndOfFrame({control, [control] { control->SetEnabled(true); }});
  Ref<Object> bubble = std::exchange(view, {});
  if (!bubble) return;
  Slide(bubble, Rectangle().WorldArea().Center(), 0, {bubble, [bubble] { World::Destroy(bubble); }});
}
