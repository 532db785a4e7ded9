/*
 * Turns texts and numbers into what the player sees, and wraps a few calls to the preferences, the
 * input and the interface. The functions keep nothing between calls; the decimal mark is read from
 * Culture::device each time, so a change of language counts from the next call on.
 */
#include "game/core/extensions.h"

#include "engine/base/culture.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/data/preferences.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/picture/renderer.h"

std::string TextFormatting::FormatGameText(std::string_view localizationText) {
  std::string text = ReplaceAll(std::string(localizationText), "<color_mobile=", "<color=");
  // A "#" becomes a line break in place, so the length stays the same. The mobile tag was turned
  // into "<color=" above, or the "#" of its value would be broken too.
  for (size_t i = 0; i < text.size(); ++i)
    if (text[i] == '#' && !std::string_view(text).substr(0, i).ends_with("<color=")) text[i] = '\n';
  return text;
}

std::string TextFormatting::InInk(const std::string& text) {
  return ReplaceAll(ReplaceAll(text, "{", "<color=#A63A12>"), "}", "</color>");
}

std::string TextFormatting::WithWarning(const std::string& text, const std::string& warning) {
  if (warning.empty()) return text;
  return text + (text.empty() ? "" : "\n") + "<color=#A8331F>" + warning + "</color>";
}

std::string TextFormatting::Decimal(const std::string& number) {
  return ReplaceAll(number, ".", std::string(1, Culture::device.decimalMark));
}

std::string TextFormatting::Tenths(float value, bool withZero) {
  long long tenths = RoundEven(value * 10);
  // The sign is written apart because whole division loses it: -0.5 is -5 tenths, and -5 / 10 is
  // 0. This way it gives "-0.5".
  std::string text = (tenths < 0 ? "-" : "") + ToText(std::abs(tenths) / 10);
  if (withZero || tenths % 10 != 0) text += Culture::device.decimalMark + ToText(std::abs(tenths) % 10);
  return text;
}

std::string Int32Extensions::ToStringWithThousands(int i) {
  std::string text = ToText(i);
  size_t firstDigit = i < 0 ? 1 : 0;
  // Goes from the back, so that places further forward stay valid: 1234567 becomes "1234 567",
  // then "1 234 567". The minus is not counted as a digit, so -100 gets no space.
  for (size_t end = text.size(); end > firstDigit + 3; end -= 3) text.insert(end - 3, 1, ' ');
  return text;
}

float RandomExtra::Range1To100Float(Random& subject) { return subject.Range(1.0f, 100.0f); }

bool PreferencesExtra::GetBool(const std::string& key, bool otherwise) {
  return Preferences::GetInt(key, otherwise) == 1;
}

void PreferencesExtra::SetBool(const std::string& key, bool value) { Preferences::SetInt(key, value); }

bool EventSystemExtensions::IsPointerOverSceneObjectCP(int pointerIndex) {
  const std::vector<Touch>& touches = Input::Touches();
  // A negative index becomes a huge one here, and so fails the comparison with the size below.
  auto index = static_cast<size_t>(pointerIndex);
  return index < touches.size() && Interface::IsOver(touches[index].finger);
}

Rect SceneObjectExtensions::GetWorldRect(const Object& object) {
  if (Ref<UiRect> rect = object.Get<UiRect>()) return rect->WorldArea();
  Ref<Renderer> renderer = object.Get<Renderer>();
  if (!renderer) return {};
  Bounds bounds = renderer->WorldBounds();
  // Extents reach from the middle to the edge, so the size is twice as much.
  return {{bounds.Min().x, bounds.Min().y}, Vec2{bounds.extents.x, bounds.extents.y} * 2};
}

void RectTransformExtensions::MakeNonInteractable(Object& object, bool disableTransitions) {
  Ref<CanvasGroup> group = object.Ensure<CanvasGroup>();
  group->blocksHits = group->interactable = false;
  if (!disableTransitions) return;
  for (const Ref<Control>& control : object.GetAllBelow<Control>(Among::All)) control->showsState = false;
}
