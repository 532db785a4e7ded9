/*
 * Shows a bubble while a finger rests on a control, or a tooltip after a tap where the control
 * itself has nothing to do. A press starts the routine Explain, which waits, switches the control
 * off and puts up the bubble. Release, disabling and a new press all go through Hide, which takes
 * back as much as Explain has done by then. The two share view and silenced, which are empty while
 * nothing is held.
 */
#include "game/ui/popup_info_mobile.h"

#include <utility>

#include "engine/interface/bubble.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"
#include "game/ui/hud_panels.h"
#include "game/ui/ui_tooltip.h"

static const ComponentClass<PopupInfoMobile, UiPart> registered("PopupInfoMobile");

template <>
struct EnumNames<PopupInfoMobile::PopupPositions> {
  static constexpr std::pair<const char*, PopupInfoMobile::PopupPositions> values[] = {
      {"top", PopupInfoMobile::Top},
      {"bottom", PopupInfoMobile::Bottom},
      {"left", PopupInfoMobile::Left},
      {"right", PopupInfoMobile::Right}};
};

// How long a finger has to rest, in real seconds.
static constexpr float HoldTime = 0.5f;

void PopupInfoMobile::Fields(FieldList& f) {
  f.Content("side", &PopupInfoMobile::position);
  f.Content("textLocalizationKeys", &PopupInfoMobile::textLocalizationKeys);
  f.Content("group", &PopupInfoMobile::group).Optional();
  f.Content("byTap", &PopupInfoMobile::byTap);
}

void PopupInfoMobile::OnPointerDown(const Pointer&) {
  Hide();
  if (!IsExplainedByTap()) Start(Explain());
}

bool PopupInfoMobile::IsExplainedByTap() const {
  Ref<Control> control = Get<Control>();
  // A control that can be used keeps the tap for its own work, even with byTap set; then only
  // holding explains it.
  return byTap && !(control && control->IsInteractable());
}

void PopupInfoMobile::OnPointerClick(const Pointer&) {
  if (IsExplainedByTap())
    UITooltip::Show(group ? *group : Rectangle(), V_Localization::GetTextLines(textLocalizationKeys));
}

Routine PopupInfoMobile::Explain() {
  // Indexed by position, so the order must be that of PopupPositions: Left is 2 and finds {-1, 0}.
  constexpr Vec2 Sides[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
  co_await RealSeconds(HoldTime);
  // Remembered because Hide has to switch this same control on again.
  silenced = Get<Control>();
  if (silenced) silenced->SetEnabled(false);

  Object& screen = Canvas::Of(Owner())->Root()->Owner();
  view = World::Copy(*HudPanels::Instance->PopupInfoViewMobileTemplate, screen)->Get<Bubble>();
  view->Owner().GetBelow<Label>()->SetText(V_Localization::GetTextLines(textLocalizationKeys));
  view->Speak(group ? *group : Rectangle(), Sides[position]);
}

void PopupInfoMobile::Hide() {
  // Also ends an Explain that is still waiting, so a press of 0.3 seconds shows no bubble.
  StopRoutines();
  // The click of this very release still meets the control as it is.
  if (Ref<Control> control = std::exchange(silenced, {}))
    Later::AtEndOfFrame({control, [control] { control->SetEnabled(true); }});
  if (Ref<Bubble> bubble = std::exchange(view, {})) bubble->Leave();
}
