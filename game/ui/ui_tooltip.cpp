/*
 * Puts one bubble over a control and takes it away at the next press. Show removes the bubble
 * before it, copies the template onto the root canvas of the target, fills it through Setup and
 * lets it speak from above. After that OnFrame watches for the press, and OnLate turns the bubble
 * below the control where it would cover a title. If an action was given, OnBodyClick closes the
 * bubble and runs it.
 */
#include "game/ui/ui_tooltip.h"

#include <algorithm>
#include <utility>

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/bubble.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/ui/kept_clear.h"
#include "game/ui/ui1717.h"

// Before the cursor, which finds nothing under the bubble.
static const ComponentClass<UITooltip, UiPart> registered("UITooltip", -1);

void UITooltip::Fields(FieldList& f) {
  f.Content("body", &UITooltip::body);
  f.Content("message", &UITooltip::message);
  f.Content("iconBlock", &UITooltip::iconBlock);
  f.Content("icon", &UITooltip::icon);
  f.Content("iconCount", &UITooltip::iconCount);
  f.Operation("OnBodyClick", &UITooltip::OnBodyClick);
}

Ref<UITooltip> UITooltip::Show(Ref<UiRect> target, std::string_view text, Asset<Sprite> iconSprite,
                               std::string_view count, V_delegate onClick) {
  Hide();
  Ref<const Canvas> screen = target ? Canvas::Of(target->Owner()) : nullptr;
  if (!screen) return {};
  instance = Ui1717::Spawn<UITooltip>("UITooltip", screen->Root()->Owner());
  if (!instance) return {};
  instance->onClick = std::move(onClick);
  // Only a bubble with an action catches touches; otherwise they reach what lies under it.
  instance->body->Get<Image>()->takesHits = static_cast<bool>(instance->onClick);
  instance->Setup(text, iconSprite, count);
  instance->body->Speak(*target, {0, 1});
  return instance;
}

void UITooltip::Hide() {
  // The reference is emptied first, so IsShown is false at once and a second Hide does nothing.
  if (Ref<UITooltip> shown = std::exchange(instance, {})) World::Destroy(Ref<Object>(shown->Owner()));
}

void UITooltip::OnFrame() {
  if (IsPressedBeside() && !Input::Cancels()) Hide();
}

// Above the control no finger hides it; but there may be the title of the window.
void UITooltip::OnLate() {
  // Asks about the place above even when the bubble already stands below, so the answer does not
  // change because the bubble has turned.
  const Rect above = body->AreaOn({0, 1});
  auto isHidden = [&above](const Rect& title) { return title.Overlaps(above); };
  if (std::ranges::any_of(KeptClear::Of(KeptClear::Bubbles), isHidden)) body->side = {0, -1};
}

bool UITooltip::IsPressedBeside() const {
  for (int key = 0; key < Keys::Count; ++key)
    if (Input::WentDown(key)) return true;
  // One that does nothing itself lies in nobody's way.
  const Rect area = onClick ? body->Rectangle().PixelArea() : Rect{};
  // Without an action the area is empty, so a touch on the bubble itself hides it too.
  return std::ranges::any_of(Input::Touches(), [&area](const Touch& touch) {
    return touch.phase == Touch::Phase::Began && !area.Contains(touch.position);
  });
}

void UITooltip::Setup(std::string_view text, Asset<Sprite> iconSprite, std::string_view count) const {
  message->SetText(text);
  // A part that was given nothing is switched off, so a tooltip can be a text alone, or an icon
  // with its count.
  message->Owner().SetActive(!text.empty());
  iconBlock->SetActive(static_cast<bool>(iconSprite));
  icon->SetSprite(iconSprite);
  iconCount->SetText(count);
  iconCount->Owner().SetActive(!count.empty());
}

void UITooltip::OnBodyClick() {
  // Taken out before Hide, which has this very object destroyed. The action runs last, so it may
  // show a tooltip of its own.
  V_delegate action = std::exchange(onClick, {});
  Hide();
  action();
}
