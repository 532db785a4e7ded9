/*
 * Edits one line of text by touches, keys and the clipboard, and keeps the label, the placeholder
 * and the caret mark in step with it. New text goes through SetTextSilently, which cleans and cuts
 * it, then through SetCaret to Show. The caret counts characters while the string counts bytes, so
 * TextPrefix stands between the two.
 */
#include "engine/interface/input_field.h"

#include <algorithm>
#include <cmath>

#include "engine/app/application.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/by_press.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/hits.h"
#include "engine/interface/interface.h"
#include "engine/scene/fields.h"

namespace {

const ComponentClass<InputField, Control> registered("InputField");

// What keyboards and clipboards give may hold line ends.
std::string OneLine(std::string_view text) {
  std::string line(text);
  // Without the cast, bytes from 128 up are negative where char is signed, and letters beyond
  // ASCII would be lost.
  std::erase_if(line, [](char c) { return static_cast<unsigned char>(c) < ' '; });
  return line;
}

}  // namespace

void InputField::Fields(FieldList& f) {
  Control::Fields(f);
  f.Content("text", &InputField::text);
  f.Content("limit", &InputField::limit);
  f.Content("label", &InputField::label);
  f.Content("placeholder", &InputField::placeholder).Optional();
  f.Content("caretMark", &InputField::caretMark).Optional();
  f.Content("change", &InputField::changed, &BoundCalls::calls).Optional();
  f.Content("submit", &InputField::submitted, &BoundCalls::calls).Optional();
  f.Operation("SetText", &InputField::SetText);
}

// ---- the text

void InputField::SetTextSilently(const std::string& next) {
  std::string line = OneLine(next);
  text = limit > 0 ? std::string(TextPrefix(line, limit)) : line;
  SetCaret(caret);
}

void InputField::SetText(const std::string& next) {
  std::string before = text;
  SetTextSilently(next);
  // Compared after cutting, so typing at the end of a full field tells nobody.
  if (text != before) changed.Raise(text);
}

void InputField::SetCaret(int place) {
  caret = std::clamp(place, 0, TextLength(text));
  Show();
}

void InputField::Insert(std::string_view typed) {
  size_t at = TextPrefix(text, caret).size();
  int before = TextLength(text);
  std::string line = OneLine(typed);
  // What is too much must not push out the end.
  if (limit > 0) line = TextPrefix(line, std::max(limit - before, 0));
  SetText(text.substr(0, at) + line + text.substr(at));
  // Moves by what has really been added: with a limit of 5, "xy" at caret 2 of "abcd" gives
  // "abxcd" and caret 3. Listeners of changed are told before this step.
  SetCaret(caret + TextLength(text) - before);
}

void InputField::Erase(int from) {
  // Covers Backspace at the start and Delete at the end.
  if (from < 0 || from >= TextLength(text)) return;
  std::string next = std::string(TextPrefix(text, from)) + text.substr(TextPrefix(text, from + 1).size());
  // Before SetText, which shows the caret and tells the listeners.
  caret = from;
  SetText(next);
}

// ---- how it looks

float InputField::WidthOf(int characters) const {
  return PreferredTextSize(TextPrefix(text, characters), label->Format()).x;
}

float InputField::TextStart() const {
  float free = label->Rectangle().Width() - WidthOf(TextLength(text));
  // Half the number of the alignment is the share of free width before the text, so this depends
  // on the order in HorizontalAlign. A text too long makes free negative and can start left of the
  // label.
  return free * static_cast<float>(label->Format().horizontal) / 2;
}

void InputField::Show() const {
  if (placeholder) placeholder->SetActive(text.empty());
  if (!label) return;
  label->SetText(text);
  // What somebody writes is no markup. When it gets too long, its end is to be seen.
  TextFormat format = label->Format();
  format.wrap = format.colorTags = false;
  bool isTooLong = WidthOf(TextLength(text)) > label->Rectangle().Width();
  format.horizontal = isTooLong ? HorizontalAlign::Right : HorizontalAlign::Left;
  label->SetFormat(format);
  if (!caretMark) return;
  caretMark->Owner().SetActive(IsSelected());
  UiPlace place = caretMark->Place();
  place.anchorMin.x = place.anchorMax.x = 0;
  // Worked out after SetFormat, since TextStart goes by the alignment the label has now.
  place.position.x = TextStart() + WidthOf(caret);
  caretMark->SetPlace(place);
}

// ---- pointer and keys

void InputField::OnSelected() { SetCaret(TextLength(text)); }

void InputField::OnPointerDown(const Pointer& pointer) {
  Control::OnPointerDown(pointer);
  if (!MayBeUsed()) return;
  // Selecting puts the caret at the end, so it comes before the touch places it.
  Select();
  if (!label) return;
  auto point = Hits::Meet(label->Rectangle(), Canvas::Of(Owner())->ToRay(pointer.position));
  if (!point) return;
  float at = point->x - label->Rectangle().Local().min.x - TextStart();
  int nearest = 0;
  // With ends at 0, 10 and 20, a touch at 14 takes 10; halfway the earlier place stays.
  for (int i = 1; i <= TextLength(text); ++i)
    if (std::abs(WidthOf(i) - at) < std::abs(WidthOf(nearest) - at)) nearest = i;
  SetCaret(nearest);
}

bool InputField::Strikes(int key) {
  return repeat.Counts(Input::WentDown(key), Input::IsHeld(key), 0.04);
}

void InputField::OnKeys() {
  if (!MayBeUsed()) return Interface::Select({});
  if (!Input::TypedText().empty()) Insert(Input::TypedText());
  if (Strikes(Keys::Backspace)) Erase(caret - 1);
  if (Strikes(Keys::Delete)) Erase(caret);
  if (Strikes(Keys::Left)) SetCaret(caret - 1);
  if (Strikes(Keys::Right)) SetCaret(caret + 1);
  if (Input::WentDown(Keys::Home)) SetCaret(0);
  if (Input::WentDown(Keys::End)) SetCaret(TextLength(text));
  bool control = Input::IsHeld(Keys::LeftControl) || Input::IsHeld(Keys::RightControl);
  if (control && Input::WentDown('v')) Insert(Application::Clipboard());

  bool submits = Input::Confirms();
  // A cancel ends writing too, but keeps the text and does not raise submitted.
  if (!submits && !Input::Cancels()) return;
  // Deselected before submitted is raised, so that a listener can select a field and keep it
  // selected.
  Interface::Select({});
  InputFeed::ForgetKeys();
  if (!submits) return;
  ByPress byPress;
  submitted.Raise(text);
}
