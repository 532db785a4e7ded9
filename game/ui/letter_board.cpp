/*
 * Lets a player with a pad fill in a text field from a grid of signs. OnLate waits until the
 * selected control carries an InputField while the pad was the last device used, then Open takes
 * the selection over. From there OnKeys does the work: it moves the place, writes into the field,
 * turns the sheets or ends. The sheet and the place together name one sign, and the list of signs
 * is built anew from the localised text whenever it is needed. End gives up the selection, and
 * OnDeselected forgets the field and hides the board.
 */
#include "game/ui/letter_board.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/graphic.h"
#include "engine/interface/input_field.h"
#include "engine/interface/interface.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"

// Late, when whoever opens a window has chosen its field.
static const ComponentClass<LetterBoard, Control> registered("LetterBoard", 900);

namespace {

// Both are places in Sheets. The third sheet has no name here, as no code turns to it directly: it
// is reached by stepping on from the capitals.
constexpr int Small = 0, Capital = 1;
constexpr const char* Sheets[] = {"letters_small", "letters_capital", "letters_more"};
constexpr const char* OnEachSheet = "0123456789.-' ";

// TextPrefix cuts one whole sign at a time, and the loop moves on by that sign's size in bytes. So
// a letter of two bytes becomes one entry and not two broken ones.
List<std::string> SignsOf(int sheet) {
  std::string text = V_Localization::GetTextLang(Sheets[sheet]) + OnEachSheet;
  List<std::string> signs;
  for (size_t at = 0; at < text.size(); at += signs.back().size())
    signs.emplace_back(TextPrefix(std::string_view(text).substr(at), 1));
  return signs;
}

bool IsPushed(int axis, bool positive) {
  return Input::IsPadHeld(positive ? Pad::Positive(axis) : Pad::Negative(axis));
}

// To the right and downwards.
int StepAcross() {
  // Stick and cross count as one push when they agree, and cancel out when they do not: right on
  // the one and left on the other gives 1 - 1 = 0.
  return (IsPushed(Pad::LeftX, true) || IsPushed(Pad::CrossX, true)) -
         (IsPushed(Pad::LeftX, false) || IsPushed(Pad::CrossX, false));
}
int StepDown() {
  // The two axes run in opposite ways here: downwards is positive on the stick and negative on the
  // cross.
  return (IsPushed(Pad::LeftY, true) || IsPushed(Pad::CrossY, false)) -
         (IsPushed(Pad::LeftY, false) || IsPushed(Pad::CrossY, true));
}

}  // namespace

void LetterBoard::Fields(FieldList& f) {
  Control::Fields(f);
  f.Content("Board", &LetterBoard::Board);
  f.Content("Signs", &LetterBoard::Signs);
  f.Content("Written", &LetterBoard::Written);
  f.Content("Mark", &LetterBoard::Mark);
}

void LetterBoard::OnLate() {
  // An open board takes no new field. It just lays the mark around the sign at the current place.
  if (Board->IsActive()) return ShowMark();
  Ref<Control> selected = Interface::Selected();
  Ref<InputField> next = selected ? selected->Get<InputField>() : nullptr;
  if (next && Input::LastDevice() == InputDevice::Pad) Open(next);
}

void LetterBoard::Open(Ref<InputField> next) {
  field = next;
  place = 0;
  Select();
  Board->SetActive(true);
  Written->SetText(field->Text());
  Turn(field->Text().empty() ? Capital : Small);
}

void LetterBoard::Turn(int next) {
  sheet = next;
  List<std::string> signs = SignsOf(sheet);
  for (int i = 0; i < Signs.Count(); ++i) {
    bool isUsed = i < signs.Count();
    Signs[i]->Owner().Parent()->SetActive(isUsed);
    if (isUsed) Signs[i]->SetText(signs[i] == " " ? "[ ]" : signs[i]);
  }
  // Sheets can differ in length. If the place was 45 and the new sheet has 40 signs, it falls back
  // to 39, the last one.
  place = std::min(place, signs.Count() - 1);
}

// ---- the pad

void LetterBoard::OnKeys() {
  if (!field || !field->IsRunning()) return End(false);
  if (Input::LastDevice() != InputDevice::Pad) {
    // Kept aside because OnDeselected empties the member, and the field has to be selected again
    // after the board is gone.
    Ref<InputField> goesOn = field;
    End(false);
    return goesOn->Select();
  }
  Walk();
  const std::string& text = field->Text();
  if (!Input::TypedText().empty()) Write(text + std::string(Input::TypedText()));
  if (Input::PadWentDown(Pad::South)) Write(text + SignsOf(sheet)[place]);
  // Counts stands first so that it hears of the button in every frame, even when there is no text
  // to shorten. The text is shortened by one sign, not by one byte.
  if (wiping.Counts(Input::PadWentDown(Pad::West), Input::IsPadHeld(Pad::West), 0.08) && !text.empty())
    Write(std::string(TextPrefix(text, TextLength(text) - 1)));
  if (Input::PadWentDown(Pad::North)) Turn((sheet + 1) % static_cast<int>(std::size(Sheets)));
  if (Input::PadWentDown(Pad::Start)) return End(true);
  if (Input::Cancels()) End(false);
}

// Over the edge of a row it comes to the other end, and so it does above and below.
void LetterBoard::Walk() {
  constexpr double betweenSteps = 0.12;
  int across = StepAcross(), down = StepDown();
  // A push is new only if nothing at all was pushed a frame ago. Rolling from right to down
  // without letting go carries the same push on.
  bool isPushed = across != 0 || down != 0, wasSo = std::exchange(wasPushed, isPushed);
  if (!stepping.Counts(isPushed && !wasSo, isPushed, betweenSteps)) return;
  // Rounded up, so a last row that is not full counts too: 40 signs in 12 columns give 51 / 12 = 4
  // rows.
  int count = SignsOf(sheet).Count(), rows = (count + Columns - 1) / Columns;
  // Adding the count before the remainder keeps a step back from going negative. With 40 signs, a
  // step left from place 36 leads to column 11 of row 3, which is 47, and the next line brings
  // that back to 39.
  int column = (place % Columns + across + Columns) % Columns, row = (place / Columns + down + rows) % rows;
  place = std::min(row * Columns + column, count - 1);
}

// A name begins with one capital letter.
void LetterBoard::Write(const std::string& text) {
  bool wasEmpty = field->Text().empty();
  field->SetText(text);
  // Read back from the field, so that the board shows what the field holds now and not what it was
  // handed.
  Written->SetText(field->Text());
  if (wasEmpty && sheet == Capital) Turn(Small);
}

void LetterBoard::End(bool submits) {
  Ref<InputField> written = field;
  Interface::Select({});
  InputFeed::ForgetKeys();
  // The copy made above is needed here, since the member may be empty once the selection is gone.
  // Listeners hear of the text after the board has let go of the field.
  if (submits && written) written->submitted.Raise(written->Text());
}

void LetterBoard::OnDeselected() {
  field = nullptr;
  Board->SetActive(false);
}

void LetterBoard::ShowMark() const {
  constexpr Vec2 margin{6, 6};
  const UiRect& sign = *UiRect::Of(*Signs[place]->Owner().Parent());
  Vec2 middle = sign.WorldArea().Center();
  Mark->Owner().SetPosition({middle.x, middle.y, 0});
  Mark->SetSize(sign.Size() + margin);
}
