/*
 * Answers what the open windows hold back, cover and report by going through the InFront
 * components at each question, so there is no list to keep up to date. A window that opens is
 * darkened, takes a number in the order of opening and, if no press led to it, is locked. OnLate
 * lengthens that lock while he is still pressing, and lifts it in the end. When it was last set,
 * and his beat at that time, are shared by all windows.
 */
#include "game/ui/in_front.h"

#include <algorithm>
#include <utility>

#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/interface/by_press.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/store/ads/advertising.h"
#include "game/ui/busy_hands.h"
#include "game/ui/introductions.h"

static const ComponentClass<InFront> registered("InFront");

// Templates write these words, so one that changes here has to change there as well.
template <>
struct EnumNames<InFront::Held> {
  static constexpr std::pair<const char*, InFront::Held> values[] = {{"orders", InFront::Orders},
                                                                     {"camera", InFront::Camera},
                                                                     {"zoom", InFront::Zoom},
                                                                     {"time", InFront::Time}};
};
template <>
struct EnumNames<InFront::Part> {
  static constexpr std::pair<const char*, InFront::Part> values[] = {{"sea", InFront::Sea},
                                                                     {"ways", InFront::Ways},
                                                                     {"column", InFront::Column},
                                                                     {"corner", InFront::Corner}};
};
template <>
struct EnumNames<InFront::Walk> {
  using enum InFront::Walk;
  static constexpr std::pair<const char*, InFront::Walk> values[] = {
      {"window", Window}, {"hud", Hud}, {"nothing", Nothing}};
};

// An advertisement lies over all windows, and is none of ours.
static bool IsAdRunning() {
  return Advertising::isADPlaying || (Advertising::singleton && Advertising::singleton->isAdShown);
}

// The root's order counts, not that of a canvas nested below it; without a canvas it is 0.
static int OrderOf(const InFront& window) {
  Ref<const Canvas> canvas = Canvas::Of(window.Owner());
  return canvas ? canvas->Root()->Order() : 0;
}

void InFront::Fields(FieldList& f) {
  f.Content("holds", &InFront::holds);
  f.Content("covers", &InFront::covers);
  f.Content("cursor", &InFront::cursor);
  f.Content("way", &InFront::way).Optional();
  f.Content("tab", &InFront::tab).Optional();
  f.Content("key", &InFront::key);
  f.Content("padButton", &InFront::padButton);
  f.Content("padEntry", &InFront::padEntry);
  f.Content("rivals", &InFront::rivals).Optional();
  f.Content("report", &InFront::report);
  f.Content("takesScrolls", &InFront::takesScrolls);
}

// A page that has come by itself takes no press in its first moments. Whoever still fights or walks has to
// have stopped, or he would answer it by a blow; over the chart nobody does.
constexpr double FirstMoments = Interface::FirstMoments;
// Seconds from the start of a lock. Locked at 10, his presses can lengthen it to 12, or to 14 if
// he had a beat and goes on pressing.
constexpr double LongestLock = 2, LongestBeat = 4;
// Of the one that has come last: when, and how he was pressing just then.
static double lockedSince = 0, beat = 0;

// At his quay he presses one thing after the other, too, but reads what comes.
static double BeatOfWork() {
  // With 0 the lock lasts just FirstMoments, and OnLate keeps to the shorter limit, since going on
  // needs a beat.
  const bool isAtRest = Now::Map() || (Whereabouts::InHarbour() && !Whereabouts::OnFoot());
  return isAtRest ? 0 : BusyHands::Beat();
}

void InFront::OnEnabled() {
  static int count = 0;
  ShowAnew();
  // At the first opening of this object alone; PutOff reads the time of play from the profile, so
  // there has to be one.
  if (opened == 0 && SavesManager::Profile()) Introductions::PutOff();
  // A new number each time: reopened, it comes before others of the same canvas order.
  opened = ++count;
}

void InFront::ShowAnew() {
  Darken();
  Interface::ForgetClicks();
  // Where one of these fails, a lock that is left from before is lifted instead.
  Lock(V_Core::Main_Gameplay && holds.Contains(Orders) && !ByPress::IsAny());
}

// While the picture is not clear the lock starts again at each call, so its time counts from when
// he can see.
void InFront::OnLate() {
  if (lockedUntil == 0) return;
  // Nobody reads in the dark.
  if (!Now::Clear()) return Lock(true);
  if (!Now::Map() && (BusyHands::Press() || BusyHands::Hold())) {
    const bool goesOn = beat > 0 && BusyHands::Press();
    const double longest = lockedSince + (goesOn ? LongestBeat : LongestLock);
    // The end moves on with his presses up to the limit, and is not brought forward.
    lockedUntil = std::max(lockedUntil, std::min(Time::Real() + std::max(FirstMoments, beat), longest));
  }
  if (Time::Real() < lockedUntil) return;
  // A finger that came down before has not read it either.
  Interface::ForgetClicks();
  Lock(false);
}

void InFront::Lock(bool on) {
  // Closing a window that was not locked must not touch the shared time and beat, which another
  // one may still need.
  if (!on && lockedUntil == 0) return;
  lockedSince = Time::Real();
  beat = BeatOfWork();
  lockedUntil = on ? lockedSince + std::max(FirstMoments, beat) : 0;
  Owner().Ensure<CanvasGroup>()->Wait(on);
}

bool InFront::HasRival() const {
  constexpr double moment = 3;
  auto isSeen = [](const Ref<Object>& rival) { return rival->IsActiveInHierarchy(); };
  bool isThere = std::ranges::any_of(rivals, isSeen);
  // Once he has pressed it for that, the thumb may do so again.
  bool isInUse = Time::Real() < rivalUntil || (padButton >= 0 && Input::IsPadHeld(padButton));
  // Seeing a rival is not enough for the moment after it; the button must have been held
  // meanwhile. Held at 10, this lasts until 13, and each further call while the rival is seen
  // renews it.
  if (isThere && isInUse) rivalUntil = Time::Real() + moment;
  return isThere || Time::Real() < rivalUntil;
}

void InFront::Darken() {
  Ref<Image> sheet = Get<Image>();
  if (!sheet) return;
  // Read once, before the first change. An image of 0.5 that became 0.95 over a window can so go
  // back to 0.69 over the sea.
  if (lightest < 0) lightest = sheet->color.a;
  sheet->color.a = std::max(lightest, Shade());
}

float InFront::Shade() const {
  constexpr float overSea = 0.69f, overWindow = 0.95f;
  for (const InFront& other : World::All<InFront>())
    if (&other != this && other.cursor != Walk::Nothing && other.holds.Contains(Orders)) return overWindow;
  return overSea;
}

bool InFront::IsUnread() {
  Ref<InFront> top = Top();
  return top && top->lockedUntil > 0;
}

bool InFront::Holds(Held what) {
  if (what == Time && IsAdRunning()) return true;
  for (const InFront& window : World::All<InFront>())
    if (window.holds.Contains(what)) return true;
  return false;
}

bool InFront::Covers(Part part) {
  for (const InFront& window : World::All<InFront>())
    if (window.covers.Contains(part)) return true;
  return false;
}

bool InFront::IsBefore(const Canvas& sheet) {
  Ref<InFront> top = Top();
  // An equal order does not count as before.
  return top && OrderOf(*top) > sheet.Order();
}

Ref<InFront> InFront::Top() {
  Ref<InFront> top;
  // Order decides first, then the opening: (5, 1) lies before (3, 9), and (5, 9) before (5, 1).
  auto place = [](const InFront& window) { return std::pair(OrderOf(window), window.opened); };
  for (InFront& window : World::All<InFront>())
    if (window.cursor != Walk::Nothing && (!top || place(window) > place(*top))) top = window;
  return top;
}

Ref<InFront> InFront::Reported() {
  Ref<InFront> lowest;
  // By opening, not by canvas order: of numbers 4 and 7, the window with 4 is reported.
  for (InFront& window : World::All<InFront>())
    if (!window.report.empty() && (!lowest || window.opened < lowest->opened)) lowest = window;
  return lowest;
}
