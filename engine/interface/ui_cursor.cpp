#include "engine/interface/ui_cursor.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/by_press.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/dropdown.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"

static const ComponentClass<UiCursor, UiPart> registered("UiCursor");

namespace {

constexpr double BetweenSteps = 0.09;
// So long a press may still be one too many for what was there.
constexpr double TooMany = 0.35;
// The frame is so much larger than what it lies around.
constexpr Vec2 Margin{10, 10};

struct Step {
  Vec2 way;
  int key, letter, stick, cross;

  bool WentDown(UiCursor::Heard heard) const {
    return Input::WentDown(key) || (heard.letters && Input::WentDown(letter)) ||
           (heard.stick && Input::PadWentDown(stick)) || Input::PadWentDown(cross);
  }
  bool IsHeld(UiCursor::Heard heard) const {
    return Input::IsHeld(key) || (heard.letters && Input::IsHeld(letter)) ||
           (heard.stick && Input::IsPadHeld(stick)) || Input::IsPadHeld(cross);
  }
};

constexpr Step Steps[] = {
    {{-1, 0}, Keys::Left, 'a', Pad::Negative(Pad::LeftX), Pad::Negative(Pad::CrossX)},
    {{1, 0}, Keys::Right, 'd', Pad::Positive(Pad::LeftX), Pad::Positive(Pad::CrossX)},
    {{0, 1}, Keys::Up, 'w', Pad::Negative(Pad::LeftY), Pad::Positive(Pad::CrossY)},
    {{0, -1}, Keys::Down, 's', Pad::Positive(Pad::LeftY), Pad::Negative(Pad::CrossY)},
};

Rect AreaOf(const Object& control) { return UiRect::Of(control)->WorldArea(); }

Ref<Dropdown> OpenList() {
  Ref<Control> selected = Interface::Selected();
  Ref<Dropdown> list = selected ? selected->Get<Dropdown>() : nullptr;
  return list && list->ChosenRow() ? list : nullptr;
}

// Nobody has read it yet, so no press is meant for it.
bool IsLocked(const Object& panel) {
  Ref<CanvasGroup> group = panel.Get<CanvasGroup>();
  return group && !group->interactable;
}

// With the name that hangs below a button.
Rect FrameAround(const Object& control) {
  Rect area = AreaOf(control);
  if (!control.Get<Button>()) return area;
  for (const Ref<Label>& name : control.GetAllBelow<Label>()) {
    float below = area.min.y - AreaOf(name->Owner()).min.y;
    if (below <= 0) continue;
    area.min.y -= below;
    area.size.y += below;
    constexpr float air = 8;  // or the frame touches its letters
    float written = std::min(name->PreferredWidth(), AreaOf(name->Owner()).size.x);
    float beside = (written + air - area.size.x) / 2;
    if (beside <= 0) continue;
    area.min.x -= beside;
    area.size.x += 2 * beside;
  }
  return area;
}

}  // namespace

void UiCursor::Fields(FieldList& f) {
  f.Content("window", &UiCursor::window).Optional();
  f.Content("frame", &UiCursor::frame);
}

// What has closed a window is pressed once too often.
bool UiCursor::HasJustPressed() const { return Time::Real() < pressedAt + TooMany; }

bool UiCursor::TakesKey(int key) const {
  if (!window) return HasJustPressed() && (key == Keys::Return || key == Keys::KeypadEnter);
  return key == Keys::Return || key == Keys::KeypadEnter || std::ranges::count(Steps, key, &Step::key) > 0;
}

bool UiCursor::TakesPadButton(int button) const {
  if (!window) return HasJustPressed() && button == Pad::South;
  auto isStep = [this, button](const Step& step) {
    return (hears.stick && button == step.stick) || button == step.cross;
  };
  return button == Pad::South || button == Pad::East || std::ranges::any_of(Steps, isStep);
}

Ref<Object> UiCursor::Under() const { return window && !stays.empty() ? stays.back().under : nullptr; }

void UiCursor::Walk(Ref<Object> next, Ref<Object> nextPage, Ref<Object> nextBeside, Heard besidesArrows) {
  hears = besidesArrows;
  page = nextPage;
  beside = nextBeside;
  if (next == window) return;
  window = next;
  Settle();
}

static bool IsAnswer(const Object& under) {
  Ref<Control> control = under.Get<Control>();
  return control && control->isAnswer && control->cursorBegins;
}

// Whoever has asked for it by a key or the cursor knows what he does, and may be quick. But nobody answers a
// question by pressing twice.
void UiCursor::BeginAnew() {
  constexpr double justNow = 0.1;
  constexpr float deafAtFirst = 0.4f, deafToQuickOnes = 0.2f, deafToAnswers = 0.45f;
  bool isAskedFor = ByPress::IsAny() || Time::Real() - pressedAt < justNow;
  deafFor = Under() && IsAnswer(*Under()) ? deafToAnswers : isAskedFor ? deafToQuickOnes : deafAtFirst;
  if (!stays.empty()) stays.back().hasStepped = false;
}

bool UiCursor::AwaitsStep() const {
  Ref<Control> control = Under() ? Under()->Get<Control>() : nullptr;
  return control && control->isFinal && !stays.back().hasStepped;
}

static bool HasOtherAnswer(const Object& answer) {
  return std::ranges::any_of(answer.Parent()->GetAllBelow<Control>(), [&answer](const Ref<Control>& other) {
    return other->isAnswer && &other->Owner() != &answer && CursorWays::IsOffered(other->Owner());
  });
}

// Return chooses none of several answers before he has seen the frame around it.
static bool IsQuestion(const Object& under) { return IsAnswer(under) && HasOtherAnswer(under); }

// Whoever also points sees it from the beginning if keys lie beside his hand: with a mouse they do.
bool UiCursor::IsAtHand() const {
  const bool hasKeys = usesKeys || Input::LastDevice() == InputDevice::KeysAndMouse;
  return !Input::WasLastPointing() || (hasKeys && IsQuestion(*Under()));
}

void UiCursor::Enter(Ref<Object> panel) {
  auto known = std::ranges::find(stays, panel, &Stay::panel);
  if (known != stays.end()) {
    stays.erase(known + 1, stays.end());
    known->isDone = !Under() || !CursorWays::IsOffered(*Under());
    deafFor = 0;  // the cursor keeps its place there
    if (Ref<Object> opener = std::exchange(stays.back().pointedAt, {})) LieOn(opener);
    return;
  }
  stays.push_back({.panel = panel, .since = Time::Real()});
  repeat = {};
  Ref<Dropdown> list = OpenList();
  LieOn(list ? list->ChosenRow() : CursorWays::First({panel}));
  if (panel == window) BeginAnew();
}

static void Note(const Ref<Object>& control, std::vector<Ref<Object>>& trail) {
  std::erase(trail, control);
  trail.push_back(control);
}

// Its frame would lie over what stands beside the list.
static bool IsCutOff(const Object& control) {
  Ref<ScrollView> list = control.GetAbove<ScrollView>();
  Rect area = AreaOf(control), seen = list ? AreaOf(list->Owner()) : area;
  return list && !(seen.Contains(area.min) && seen.Contains(area.Max()));
}

void UiCursor::LieOn(const Ref<Object>& control) {
  Stay& stay = stays.back();
  stay.under = control;
  stay.pointedAt = nullptr;
  stay.isDone = false;
  stay.steppedFrom = nullptr;
  if (!control) return;
  if (IsShown() && IsCutOff(*control)) control->GetAbove<ScrollView>()->Reveal(*UiRect::Of(*control));
  stay.place = AreaOf(*control).Center();
  stay.sign = CursorWays::SignOf(*control);
  stay.parent = control->Parent();
  stay.isBeginning = CursorWays::IsBeginning(*control);
}

void UiCursor::StepOn(const Ref<Object>& control) {
  leadsTo = nullptr;
  stays.back().isUsed = stays.back().hasStepped = true;
  LieOn(control);
  if (!control || !control->Get<ChosenByCursor>()) return;
  Note(control, stays.back().pressed);
  if (!CursorWays::IsBeginning(*control)) Interface::Tap(control);
}

void UiCursor::LeadTo(const Ref<Object>& control) {
  auto there = std::find_if(stays.rbegin(), stays.rend(), [&control](const Stay& stay) {
    return stay.panel && control->IsBelow(*stay.panel);
  });
  if (there == stays.rend()) return;
  ledAt = Time::Real();
  if (there == stays.rbegin()) return StepOn(control);
  there->pointedAt = control;
}

// What he has pressed, while he is still at what it has led to.
Ref<Object> UiCursor::LeaderHere() const {
  const Ref<Object>& pressedLast = stays.back().ledBy;
  Ref<LeadsCursor> way = pressedLast ? pressedLast->Get<LeadsCursor>() : nullptr;
  bool isThere = way && way->to && Under()->IsBelow(*way->to) && CursorWays::IsOffered(*pressedLast);
  return isThere ? pressedLast : nullptr;
}

bool UiCursor::StepBack() {
  if (!IsShown() || !std::exchange(stays.back().isLed, false)) return false;
  Ref<Object> leader = CursorWays::LeaderTo(stays.back().panel, *Under());
  if (!leader) leader = LeaderHere();
  if (leader) StepOn(leader);
  return static_cast<bool>(leader);
}

CursorWays::Grounds UiCursor::Grounds() const {
  const Ref<Object>& panel = stays.back().panel;
  bool isApart = panel == window && beside && !beside->IsBelow(*panel);
  return isApart ? CursorWays::Grounds{panel, beside} : CursorWays::Grounds{panel};
}

// The card on which a button stood, where it can be pressed itself.
static Ref<Object> CardAround(const Ref<Object>& parent, Vec2 place) {
  if (!parent) return {};
  for (const Ref<Control>& control : parent->GetAllBelow<Control>()) {
    const Object& card = control->Owner();
    if (AreaOf(card).Contains(place) && CursorWays::IsOffered(card) && !CursorWays::IsRisky(card) &&
        CursorWays::CanBeTouched(card))
      return control->Owner();
  }
  return {};
}

// In place of one that has gone: the nearest that does the same, else its card, else the beginning of the
// page that has taken the place of its own, else what the player has pressed before, or what stands nearest.
Ref<Object> UiCursor::InPlaceOfLost() const {
  const Stay& stay = stays.back();
  for (Ref<Object> around = stay.parent; around && around != stay.panel->Parent();
       around = around->Parent()) {
    Ref<Object> alike = CursorWays::NearestAlike(around, *stay.place, stay.sign);
    bool isDone = alike && stay.isBeginning && !CursorWays::IsBeginning(*alike);
    if (alike && !isDone) return alike;
  }
  // One that he has pressed already has done its work, too.
  Ref<Object> card = CardAround(stay.parent, *stay.place);
  if (card && std::ranges::find(stay.pressed, card) == stay.pressed.end()) return card;
  bool isPageGone = !stay.under || !stay.under->IsActive();
  for (Ref<Object> page = stay.parent; page && page->IsBelow(*stay.panel); page = page->Parent()) {
    isPageGone |= !page->IsActive();
    Ref<Object> beginning = isPageGone ? CursorWays::NearestBeginning(page, *stay.place) : nullptr;
    if (beginning) return beginning;
  }
  // While its sheet is still there, other ones of the HUD have nothing to do with it.
  Ref<Object> sheet = stay.parent;
  while (sheet && sheet != stay.panel && sheet->Parent() != stay.panel) sheet = sheet->Parent();
  if (!sheet || !sheet->IsActive()) sheet = stay.panel;
  for (const Ref<Object>& one : std::views::reverse(stay.pressed))
    if (!stay.isDone && one && one != stay.under && one->IsBelow(*sheet) && CursorWays::IsOffered(*one) &&
        !CursorWays::IsRisky(*one) && CursorWays::CanBeTouched(*one))
      return one;
  // Whoever has done what the window asked of him first goes on with what it wants next.
  Ref<Object> next = stay.isBeginning ? CursorWays::NearestBeginning(stay.panel, *stay.place) : nullptr;
  if (next) return next;
  // On the same board if there is anything, rather than what closes the window.
  for (Ref<Object> board = stay.parent; board && board->IsBelow(*stay.panel); board = board->Parent())
    if (Ref<Object> near = CursorWays::Nearest({board}, *stay.place); near && !CursorWays::IsRisky(*near))
      return near;
  return CursorWays::Nearest({stay.panel}, *stay.place);
}

// Where one window closes and what lay behind it comes back later, there is none in between.
void UiCursor::Rest() {
  std::erase_if(stays, [](const Stay& stay) { return !stay.panel || !stay.panel->IsActiveInHierarchy(); });
  frame->SetActive(false);
}

// Late in the frame, when all stands where it will be seen.
void UiCursor::Settle() {
  Ref<Dropdown> list = window ? OpenList() : nullptr;
  Ref<Object> panel = list ? list->ChosenRow()->Parent() : window;
  if (!panel) return Rest();
  constexpr double longRest = 1;
  if (Time::Real() - walkedAt > longRest) stays.clear();
  if (stays.empty() || stays.back().panel != panel) Enter(panel);
  walkedAt = Time::Real();
  // Another window locks what it opens over just before the cursor goes there, and finds back.
  constexpr double justNow = 0.3;
  if (!IsLocked(*panel))
    stays.back().openAt = Time::Real();
  else if (Time::Real() < stays.back().openAt + justNow)
    return frame->SetActive(false);
  else
    stays.back() = {.panel = panel, .since = Time::Real()};

  FollowFinger();
  Ref<Object> under = Under();
  bool rests = Interface::Selected() && !list;
  // Until somebody uses it: in its first moments a window is locked, slides in, and is still being filled.
  constexpr double firstMoments = 1.2;
  const Stay& stay = stays.back();
  bool isNew = deafFor > 0 || !stay.place || (!stay.isUsed && Time::Real() < stay.since + firstMoments);
  if (!rests && (isNew || !under || !CursorWays::IsOffered(*under))) {
    std::string before = stay.sign.name;
    LieOn(isNew ? CursorWays::First({panel}) : InPlaceOfLost());
    under = Under();
    if (!isNew && before != stay.sign.name) ledAt = Time::Real();
  }
  frame->SetActive(under && IsAtHand() && !IsLocked(*panel) && !AwaitsStep() && Interface::FindTap(*under));
  constexpr float whileDeaf = 0.35f;
  frame->Get<Image>()->color.a = deafFor > 0 ? whileDeaf : 1;
  if (!under) return;
  Lead();
  KeepToChosen();
  under = Under();
  stays.back().place = AreaOf(*under).Center();
  Rect area = FrameAround(*under);
  Owner().SetPosition({area.Center().x, area.Center().y, 0});
  Rectangle().SetSize(area.size + Margin);
}

void UiCursor::FollowFinger() {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase != Touch::Phase::Began) continue;
    Ref<Object> at = Interface::ObjectAt(touch.position);
    Ref<Control> control = at ? at->GetAbove<Control>() : nullptr;
    if (!control || !control->Owner().IsBelow(*stays.back().panel)) continue;
    if (!CursorWays::IsRisky(control->Owner())) stays.back().pointedAt = control->Owner();
  }
}

void UiCursor::OnFrame() {
  deafFor -= Time::RealFrame();
  bool isHeard = !Interface::Listener() || OpenList();
  if (!window || deafFor > 0 || !isHeard || IsLocked(*window)) return;
  auto step = std::ranges::find_if(Steps, [this](const Step& one) {
    return repeat.Counts(one.WentDown(hears), one.IsHeld(hears), BetweenSteps);
  });
  bool steps = step != std::end(Steps), leaps = hears.letters && Input::WentDown(Keys::Tab);
  if (!steps && !leaps && !Presses()) return;
  usesKeys = true;
  // Where there is nothing to press, only his own steps up lead out of the window.
  const CursorWays::Grounds inside{stays.back().panel};
  if (!Under()) return StepOn(CursorWays::First((steps && step->way.y > 0) || leaps ? Grounds() : inside));
  if (AwaitsStep()) {
    if (!steps && !leaps) ledAt = Time::Real();
    StepOn(Under());
    // Of two answers, left means the left one.
    if (steps && step->way.x != 0) Go(step->way);
    return;
  }
  // The first press only shows where it is, when it was hidden or the list has moved on without it. The only
  // answer to a window needs no showing, nor does the only thing that can be pressed there.
  bool isKnown =
      (IsAnswer(*Under()) && !IsQuestion(*Under())) || (page && CursorWays::IsAlone(inside, *Under()));
  if (!IsShown() && !(Input::Confirms() && isKnown && Interface::FindTap(*Under())))
    return StepOn(
        CursorWays::Nearest(Under()->IsBelow(*inside.front()) ? inside : Grounds(), *stays.back().place));
  if (steps) return Go(step->way);
  if (leaps) return StepOn(CursorWays::After(Grounds(), Under()));
  // Presses too many are still meant for what was there, and this does something else.
  if (Time::Real() > ledAt + TooMany) return Press();
  ledAt = Time::Real();
}

// A button that repeats does so for as long as the key is held that has pressed it.
bool UiCursor::Presses() {
  if (Input::Confirms()) pressed = Under();
  Ref<Button> button = pressed && pressed == Under() ? Under()->Get<Button>() : nullptr;
  return press.CountsFaster(Input::Confirms(), button && button->repeats && Input::IsConfirming());
}

// Of several men for hire the one whom he had in mind before he chose another deck.
Ref<Object> UiCursor::WhereHeLeft(const Ref<Object>& deeds) const {
  const Ref<Object>& left = stays.back().leftDeed;
  return left && deeds && left->IsBelow(*deeds) ? CursorWays::NearestBeginning(deeds, AreaOf(*left).Center())
                                                : nullptr;
}

void UiCursor::Press() {
  leadsTo = nullptr;
  pressedAt = Time::Real();
  stays.back().isUsed = true;
  Note(Under(), stays.back().pressed);
  if (!Input::Confirms()) return Under()->Get<Button>()->Repeat();
  if (!Under()->Get<Slider>()) Interface::Tap(Under());
  Ref<LeadsCursor> way = Under() ? Under()->Get<LeadsCursor>() : nullptr;
  if (!way) return;
  leadsTo = way->to;
  Lead();
}

// Some deeds are only shown once what they are for has been chosen, a frame later.
void UiCursor::Lead() {
  constexpr double atOnce = 0.1;
  if (!leadsTo || Time::Real() > pressedAt + atOnce) return;
  Ref<Object> known = WhereHeLeft(leadsTo), next = known ? known : CursorWays::First({leadsTo});
  if (!next) return;
  // He has not chosen it yet: he may want something else with what he has pressed.
  leadsTo = nullptr;
  stays.back().ledBy = Under();
  LieOn(next);
  stays.back().isLed = true;
}

static bool IsAnew(Vec2 way, UiCursor::Heard heard) {
  return std::ranges::any_of(Steps,
                             [&](const Step& step) { return step.way == way && step.WentDown(heard); });
}

// Whoever holds the key stops at the slider's end; another press leads on.
static bool Pulls(Slider& slider, Vec2 way, UiCursor::Heard heard) {
  float before = slider.Value();
  bool isAnew = IsAnew(way, heard);
  return slider.Push(way, !isAnew) && (slider.Value() != before || !isAnew);
}

// From one row or column into another.
static bool IsAside(const Object& from, const Object& to, Vec2 way) {
  Rect here = AreaOf(from), there = AreaOf(to);
  int across = way.x == 0 ? 0 : 1;
  return there.min[across] >= here.Max()[across] || there.Max()[across] <= here.min[across];
}

// Whoever goes down a page presses once too often: its last row holds him, and so does its first. What stands
// straight beyond is meant by another press, and what closes the page never.
bool UiCursor::IsHeldByPage(const Object& next, Vec2 way) const {
  const Object& under = *Under();
  if (way.x != 0 || !page || !under.IsBelow(*page) || next.IsBelow(*page)) return false;
  return CursorWays::IsRisky(next) || IsAside(under, next, way) || !IsAnew(way, hears);
}

// Up from the ways to other screens stands the page, also where nothing of it is straight above them, and not
// the purse beyond.
Ref<Object> UiCursor::OrPage(const Ref<Object>& next, Vec2 way) const {
  const Object& under = *Under();
  if (way.x != 0 || !next || !page || !beside || next->IsBelow(*page)) return next;
  if (under.IsBelow(*page) || under.IsBelow(*beside)) return next;
  if (!next->IsBelow(*beside) && !IsAside(under, *next, way)) return next;
  Ref<Object> onPage = CursorWays::Next({page}, under, way);
  return onPage ? onPage : next;
}

// Back to where he has stepped aside, also when another one lies straight ahead. But a list is walked to its
// end.
Ref<Object> UiCursor::TurningBack(Vec2 way) const {
  const Stay& stay = stays.back();
  const Ref<Object>& before = stay.steppedFrom;
  if (stay.steppedBy != -way || !before || !CursorWays::IsOffered(*before)) return {};
  if (Ref<ScrollView> list = Under()->GetAbove<ScrollView>(); list && !before->IsBelow(list->Owner()))
    if (CursorWays::Next({list->Owner()}, *Under(), way)) return {};
  return CursorWays::CanBeTouched(*before) ? before : nullptr;
}

void UiCursor::Go(Vec2 way) {
  Ref<Object> under = Under();
  if (Ref<Slider> slider = under->Get<Slider>(); slider && Pulls(*slider, way, hears)) return;
  if (Ref<ScrollView> text = under->Get<ScrollView>(); text && text->Push(way)) return;
  const Ref<Object> before = TurningBack(way);
  bool turnsBack = static_cast<bool>(before);
  Ref<Object> next = turnsBack ? before : OrPage(CursorWays::Next(Grounds(), *under, way), way);
  bool entersChoice = next && next->Get<ChosenByCursor>() && !under->Get<ChosenByCursor>();
  Ref<Object> chosen = entersChoice ? CursorWays::Beginning(next->Parent()) : nullptr;
  if (chosen) next = chosen;
  Ref<LeadsCursor> lead = under->Get<LeadsCursor>();
  if (next && lead && lead->to && next->IsBelow(*lead->to))
    if (Ref<Object> known = WhereHeLeft(lead->to)) next = known;
  if (!next || (!turnsBack && IsHeldByPage(*next, way))) return;
  const Ref<Object>& panel = stays.back().panel;
  bool comesToDeeds = CursorWays::LeaderTo(panel, *next) && !CursorWays::LeaderTo(panel, *under);
  bool isAside = IsAside(*under, *next, way);
  StepOn(next);
  Stay& stay = stays.back();
  stay.isLed |= comesToDeeds;
  Ref<LeadsCursor> back = next->Get<LeadsCursor>();
  if (back && back->to && under->IsBelow(*back->to)) stay.leftDeed = under;
  if (isAside) stay.steppedFrom = under;
  stay.steppedBy = way;
}

// By finger or mouse, such as a ship for sale: he goes on from her, unless he is where she is bought.
bool UiCursor::HasPointedAtChosen() const {
  const Ref<Object>& touched = stays.back().pointedAt;
  if (!touched || !CursorWays::IsOffered(*touched) || !CursorWays::IsBeginning(*touched)) return false;
  Ref<LeadsCursor> way = touched->Get<LeadsCursor>();
  return !way || !way->to || !Under()->IsBelow(*way->to);
}

// Another one was chosen meanwhile: by finger, or a page was turned, or the last of some goods is sold.
void UiCursor::KeepToChosen() {
  if (HasPointedAtChosen()) return LieOn(Ref<Object>(stays.back().pointedAt));
  const Object& under = *Under();
  bool isFree = under.Parent()->IsBelow(*stays.back().panel);
  if (!isFree || !under.Get<ChosenByCursor>() || CursorWays::IsBeginning(under)) return;
  if (Ref<Object> chosen = CursorWays::Beginning(under.Parent())) LieOn(chosen);
}
