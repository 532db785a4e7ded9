/*
 * Runs the open book: its subject, the bookmarks, the turning leaf, and keys, pad, swipes and
 * wheel. Journal::OpenPage and JournalPage::Turn both call TurnLeaf, so a change of subject and a
 * turn within one look alike. During a turn, turned goes from 0 to 1 and sets the leaf's shape and
 * the pages' alpha, while way keeps the direction.
 */
#include "game/events/journal_spread.h"

#include <cmath>
#include <utility>

#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/by_press.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "game/control/commands.h"
#include "game/control/v_input.h"
#include "game/core/v_math.h"
#include "game/events/journal.h"
#include "game/events/journal_page.h"
#include "game/loc/v_localization.h"
#include "game/ui/in_front.h"

static const ComponentClass<JournalSpread, UiPart> registered("JournalSpread");

void JournalSpread::Fields(FieldList& f) {
  f.Content("leftSheet", &JournalSpread::leftSheet);
  f.Content("rightSheet", &JournalSpread::rightSheet);
  f.Content("Leaf", &JournalSpread::Leaf);
  f.Content("Pages", &JournalSpread::Pages);
  f.Content("Bookmarks", &JournalSpread::Bookmarks);
  f.Content("KeyBack", &JournalSpread::KeyBack);
  f.Content("KeyOn", &JournalSpread::KeyOn);
}

void JournalSpread::OnCreated() {
  V_Localization::LanguageChanged.Add(this, [this] { Rewrite(); });
}

void JournalSpread::OnEnabled() {
  hasJustOpened = true;
  Show(1);
}

// Its pages write themselves when they are opened.
void JournalSpread::Rewrite() const {
  // A closed book needs nothing, as its open page is written when it is enabled.
  if (!Owner().IsActiveInHierarchy()) return;
  Object& page = *Pages->Owner().Child(Subject());
  page.SetActive(false);
  page.SetActive(true);
}

// ---- what is open

int JournalSpread::Subject() const {
  // One page has to be active, or the search would run past the last child.
  int open = 0;
  while (!Pages->Owner().Child(open)->IsActive()) ++open;
  return open;
}

void JournalSpread::OpenSubject(int number) const {
  Bookmarks->ChooseSilently(static_cast<float>(number));
  Journal::singletone->OpenPage(number);
}

// Null for a subject that isn't a JournalPage, such as the deeds, so callers have to check.
Ref<JournalPage> JournalSpread::Page() const { return Pages->Owner().Child(Subject())->Get<JournalPage>(); }

void JournalSpread::TurnPage(int by) const {
  if (Ref<JournalPage> page = Page()) page->Turn(by);
}

void JournalSpread::LeafThrough(int by) const {
  ByPress byPress;
  V_input::singletone->Gamepad_Cursor->BeginAnew();
  if (Ref<JournalPage> page = Page(); page && page->CanTurn(by)) return page->Turn(by);
  int count = Pages->Owner().ChildCount();
  // The count is added so that the remainder can't be negative: with five subjects, -1 from
  // subject 0 gives 4.
  OpenSubject((Subject() + by + count) % count);
}

void JournalSpread::ShowKeys() const {
  Ref<JournalPage> page = Page();
  // The key's sign stands only where the key would lead to another subject. Elsewhere the page
  // shows its own button.
  KeyBack->SetActive(!page || !page->CanTurn(-1));
  KeyOn->SetActive(!page || !page->CanTurn(1));
}

// ---- the leaf

void JournalSpread::TurnLeaf(int by) {
  way = by;
  Show(0);
}

void JournalSpread::Show(float nextTurned) {
  // The pages stay invisible until turned is 0.6, and are fully seen at 1.
  turned = nextTurned;
  // What is written there appears while the leaf comes down.
  Pages->alpha = Clamp01(2.5f * turned - 1.5f);
  Leaf->Owner().SetActive(turned < 1);
  if (turned >= 1) return;

  // For way 1, reach goes from 1 through 0 to -1: the leaf covers the right half, narrows to
  // nothing at the middle, and widens over the left. Lift is greatest halfway, where the leaf is
  // darkest and tallest.
  float reach = std::cos(turned * V_math::PI) * static_cast<float>(way), lift = std::sin(turned * V_math::PI);
  Leaf->SetSprite(reach < 0 ? leftSheet : rightSheet);
  // The leaf is opaque until turned is 0.75, and then fades.
  Leaf->color = {1 - 0.10f * lift, 1 - 0.16f * lift, 1 - 0.24f * lift, Clamp01(4 - 4 * turned)};
  constexpr float highest = 0.015f;
  Leaf->Rectangle().SetAnchors({0.5f + std::min(reach, 0.0f) / 2, -lift * highest},
                               {0.5f + std::max(reach, 0.0f) / 2, 1 + lift * highest});
}

void JournalSpread::OnFrame() {
  constexpr float turnsInSecond = 3;
  // A turn takes a third of a second, and the limit of 1 lets it end exactly there.
  if (turned < 1) Show(std::min(turned + V_math::UnscaledDeltaTime() * turnsInSecond, 1.0f));
  ShowKeys();

  // The exchange stands first so that the flag is always cleared. In the frame after opening, a
  // key that is still fresh must not turn or close the book.
  if (std::exchange(hasJustOpened, false) || InFront::Top() != Owner().GetAbove<InFront>()) return;
  if (Input::WentDown('d') || Input::PadWentDown(Pad::RightTrigger)) LeafThrough(1);
  if (Input::WentDown('a') || Input::PadWentDown(Pad::LeftTrigger)) LeafThrough(-1);
  if (Commands::IsGiven(Command::Journal)) Journal::singletone->Close_Journal();
}

// ---- fingers and the wheel

bool JournalSpread::StartsDrag(const Pointer& pointer) {
  constexpr float farEnough = 0.12f, level = 0.05f;  // of the screen's width
  Vec2 moved = (pointer.position - pointer.pressedAt) * V_input::DivMultiplayer;
  return std::abs(moved.x) > farEnough && std::abs(moved.y) < level;
}

void JournalSpread::OnDragBegin(const Pointer& pointer) {
  TurnPage(pointer.position.x < pointer.pressedAt.x ? 1 : -1);
}

void JournalSpread::OnWheel(float notches) {
  // One that runs on would turn them all.
  if (turned >= 1 && notches != 0) TurnPage(notches < 0 ? 1 : -1);
}
