#include "engine/interface/cursor_ways.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/interface/toggle.h"
#include "engine/scene/fields.h"

static const ComponentClass<PassedByCursor> registeredPassed("PassedByCursor");
static const ComponentClass<ChosenByCursor> registeredChosen("ChosenByCursor");
static const ComponentClass<LeadsCursor> registeredLeading("LeadsCursor");

void LeadsCursor::Fields(FieldList& f) { f.Content("to", &LeadsCursor::to); }

namespace {

using CursorWays::Grounds;

constexpr float Never = std::numeric_limits<float>::max();

Rect AreaOf(const Object& control) { return UiRect::Of(control)->WorldArea(); }
Ref<ScrollView> ListAround(const Object& control) { return control.GetAbove<ScrollView>(); }

// ---- what it may lie on

bool IsBar(const Object& control) {
  Ref<ScrollView> list = ListAround(control);
  return list && list->IsBar(control);
}

// Only there for a tap beside a window.
bool FillsTheScreen(const Control& control) {
  Ref<const Canvas> canvas = Canvas::Of(control.Owner());
  Vec2 size = control.Rectangle().Size(), screen = canvas ? canvas->Root()->Rectangle().Size() : Vec2();
  return size.x >= screen.x && size.y >= screen.y;
}

// Text that is too long for its place: there is nothing in it but to read on. Gauges are to be read, too.
bool IsLongText(const ScrollView& view) {
  if (!view.IsRunning() || !view.HidesAnything()) return false;
  return std::ranges::none_of(view.Content()->Owner().GetAllBelow<Control>(),
                              [](const Ref<Control>& control) { return control->IsInteractable(); });
}

Grounds OfferedOn(const Grounds& grounds) {
  Grounds offered;
  for (const Ref<Object>& ground : grounds) {
    if (!ground) continue;
    for (const Ref<Control>& control : ground->GetAllBelow<Control>())
      if (CursorWays::IsOffered(control->Owner()) && !IsBar(control->Owner()) && !FillsTheScreen(*control) &&
          !control->Owner().GetAbove<PassedByCursor>())
        offered.push_back(control->Owner());
    for (const Ref<ScrollView>& view : ground->GetAllBelow<ScrollView>())
      if (IsLongText(*view)) offered.push_back(view->Owner());
  }
  return offered;
}

// ---- where it goes

// What a finger can touch, the least effort first. To look under a finger takes long, so that comes last.
template <class Effort>
Ref<Object> Easiest(const Grounds& grounds, const Ref<ScrollView>& list, Effort effort) {
  std::vector<std::pair<float, Ref<Object>>> ways;
  for (const Ref<Object>& control : OfferedOn(grounds))
    if (float needed = effort(*control); needed < Never) ways.emplace_back(needed, control);
  std::ranges::stable_sort(ways, {}, [](const auto& way) { return way.first; });
  for (const auto& [needed, control] : ways) {
    if (list && ListAround(*control) == list) list->Reveal(*UiRect::Of(*control));
    if (Interface::FindTap(*control)) return control;
  }
  return {};
}

// `Buy_3` and `Buy_4` are of one kind.
std::string KindOf(std::string name) {
  while (!name.empty() && (name.back() == '_' || (name.back() >= '0' && name.back() <= '9'))) name.pop_back();
  return name;
}

// The plates on which a control stands, one upon the other.
Grounds BoardsUnder(const Object& control) {
  Grounds boards;
  for (Ref<Object> around = control.Parent(); around; around = around->Parent())
    if (Ref<Image> image = around->Get<Image>(); image && image->GetSprite()) boards.push_back(around);
  return boards;
}

bool Holds(const Rect& outer, const Rect& inner) {
  return outer.Contains(inner.min) && outer.Contains(inner.Max());
}

bool Fills(const Rect& area, const Rect& ground) {
  constexpr float nearly = 0.99f;
  return area.size.x >= nearly * ground.size.x && area.size.y >= nearly * ground.size.y;
}

// The sheet of the HUD on which a control stands: such ones lie upon each other, and each fills the ground.
Ref<Object> SheetUnder(const Object& control, const Grounds& grounds) {
  Ref<Object> sheet;
  for (Ref<Object> around = control.Parent(); around; around = around->Parent()) {
    bool isGround = std::ranges::find(grounds, around) != grounds.end();
    if (isGround) return sheet && Fills(AreaOf(*sheet), AreaOf(*around)) ? sheet : nullptr;
    sheet = around;
  }
  return {};
}

// From one control to another, rather straight ahead than aside. A list is walked to its end before it is
// left, and so are a row and a board by whoever goes left or right.
class Way {
 public:
  Way(const Object& from, Vec2 way, const Grounds& grounds)
      : from(from),
        way(way),
        here(AreaOf(from)),
        list(ListAround(from)),
        sheet(SheetUnder(from, grounds)),
        boards(way.x != 0 ? BoardsUnder(from) : Grounds()) {}

  const Ref<ScrollView>& List() const { return list; }

  // To what stands beside the window: only straight ahead, and rather to something in it. Whoever goes up its
  // columns does not want what happens to lie above them.
  float EffortToLeave(const Object& control) const {
    constexpr float outOfWindow = 300, lastOfAll = 100000;
    if (Aside(AreaOf(control)) > 0) return Never;
    return EffortTo(control) + (way.x == 0 ? lastOfAll : outOfWindow) +
           BoardFirst * static_cast<float>(boards.size());
  }

  float EffortTo(const Object& control) const {
    if (&control == &from || IsBesideRow(control)) return Never;
    Rect there = AreaOf(control);
    if (Holds(here, there) || Holds(there, here)) return EffortWithin(there);
    int along = way.x == 0, across = 1 - along;
    Vec2 beyond = there.min - here.Max(), before = here.min - there.Max();
    float ahead = way[along] > 0 ? beyond[along] : before[along];
    if (ahead < -std::min(here.size[along], there.size[along]) / 2) return Never;
    float aside = Aside(there);
    float offCenter = std::abs(there.Center()[across] - here.Center()[across]);
    float effort = std::max(ahead, 0.0f) + 3 * aside + offCenter / 10;
    bool isRisky = CursorWays::IsRisky(control), isLevel = IsLevel(there);
    if (sheet && !control.IsBelow(*sheet)) {
      if (way.x != 0 && IsOffRow(there, ahead)) return Never;
      if (way.y != 0 && isRisky) effort += CautionAbroad;
    }
    // The cross in a window's corner lies above most of its buttons: left and right rather lead to any other
    // one, and from below it to none.
    const bool isInCorner = isRisky && way.x != 0 && !isLevel;
    if (isInCorner && aside > ahead) return Never;
    if (isRisky) effort += isInCorner ? CautionAside : Caution;
    if (way.x == 0 && aside > 0 && IsBesideColumn(control)) return Never;
    // Text that is only there to be read is no neighbour: from "Buy", left leads to the amounts above.
    if (along == 0 && isLevel && !isRisky && control.Get<Control>()) {
      // Of two that stand above each other, the more level one.
      float farEdge = way.x > 0 ? there.Max().x - here.Max().x : here.min.x - there.min.x;
      effort = farEdge + offCenter + RowFirst;
    }
    // At the end of a row, rather than out of it.
    if (along == 0 && isLevel && isRisky) effort += RowFirst / 2;
    // Also from a column that ends above the last row.
    bool staysInList = list && (aside == 0 || way.x == 0) && ListAround(control) == list;
    if (staysInList) effort += aside == 0 ? ListFirst : ListFirst / 2;
    return effort + BoardFirst * static_cast<float>(std::ranges::count_if(
                                     boards, [&](const auto& board) { return control.IsBelow(*board); }));
  }

 private:
  static constexpr float Caution = 20, CautionAside = 300, CautionAbroad = 1000, RowFirst = -5000,
                         ListFirst = -10000, BoardFirst = -20000;

  // At the end of a row, left and right lead on to what stands beside it on another sheet, and not to what
  // lies above or below: such as from the last ship for sale to the ways below her.
  bool IsOffRow(const Rect& there, float ahead) const {
    Rect row = list ? AreaOf(list->Owner()) : there;
    float aside = Aside(there), middle = there.Center().y;
    return aside > 2 * std::min({here.size.y, there.size.y, std::max(ahead, 0.0f)}) || middle < row.min.y ||
           middle > row.Max().y;
  }

  // Of boards that lie above each other each is a row: left and right lead to no other one.
  bool IsBesideRow(const Object& control) const {
    auto row = std::ranges::find_if(boards.rbegin(), boards.rend(),
                                    [&](const Ref<Object>& board) { return !control.IsBelow(*board); });
    if (row == boards.rend()) return false;
    Rect area = AreaOf(**row).With(here), there = AreaOf(control);
    return there.min.y >= area.Max().y || there.Max().y <= area.min.y;
  }
  // Of boards that lie beside each other each is a column: up and down lead to no other one.
  bool IsBesideColumn(const Object& control) const {
    Grounds others = BoardsUnder(control);
    auto column = std::ranges::find_if(others.rbegin(), others.rend(),
                                       [this](const Ref<Object>& board) { return !from.IsBelow(*board); });
    if (column == others.rend()) return false;
    Rect area = AreaOf(**column);
    return area.min.x >= here.Max().x || area.Max().x <= here.min.x;
  }
  float Aside(const Rect& there) const {
    int across = way.x == 0 ? 0 : 1;
    return std::max({there.min[across] - here.Max()[across], here.min[across] - there.Max()[across], 0.0f});
  }
  bool IsLevel(const Rect& there) const {
    float shared = std::min(there.Max().y, here.Max().y) - std::max(there.min.y, here.min.y);
    return shared >= std::min(here.size.y, there.size.y) / 2;
  }
  // A card and the button on it: from the middle of one to that of the other.
  float EffortWithin(const Rect& there) const {
    Vec2 between = there.Center() - here.Center();
    float ahead = between.x * way.x + between.y * way.y;
    return ahead > 0 ? BoardFirst * static_cast<float>(boards.size() + 1) + ahead : Never;
  }

  const Object& from;
  Vec2 way;
  Rect here;
  Ref<ScrollView> list;
  Ref<Object> sheet;
  Grounds boards;
};

// The board, or the sheet of a book, on which stands what can be done with the one that leads there.
Ref<Object> BoardOfDeed(const Object& control) {
  Ref<LeadsCursor> lead = control.Get<LeadsCursor>();
  if (!lead || !lead->to) return {};
  Grounds boards = BoardsUnder(*lead->to);
  return boards.empty() ? lead->to->Parent() : boards.front();
}

// Whoever leaves what he can choose from comes to that board, and whoever leaves it to the one that he has
// chosen: not to what lies around them.
Ref<Object> Counterpart(const Object& from, const Way& way, const Grounds& grounds, const Ref<Object>& next) {
  auto isOn = [&next](const Ref<Object>& board) { return next && next->IsBelow(*board); };
  if (Ref<Object> board = BoardOfDeed(from); board && !from.IsBelow(*board)) {
    const Ref<Object>& to = from.Get<LeadsCursor>()->to;
    Ref<LeadsCursor> alike = next ? next->Get<LeadsCursor>() : nullptr;
    if (isOn(board) || (alike && alike->to == to)) return {};
    auto effort = [&way](const Object& control) { return way.EffortTo(control); };
    Ref<Object> deed = Easiest({to}, {}, effort);
    return deed ? deed : Easiest({board}, {}, effort);
  }
  return Easiest(grounds, {}, [&](const Object& control) {
    Ref<Object> board = CursorWays::IsBeginning(control) ? BoardOfDeed(control) : nullptr;
    return board && from.IsBelow(*board) && !isOn(board) ? way.EffortTo(control) : Never;
  });
}

// Left and right move a slider. So whoever comes from above or below gets first to what stands in one row
// with it.
Ref<Object> BesideSlider(const Object& slider) {
  Rect here = AreaOf(slider);
  return Easiest({slider.Parent()}, {}, [&](const Object& control) {
    Vec2 between = AreaOf(control).Center() - here.Center();
    bool isInRow = !control.Get<Slider>() && std::abs(between.y) < here.size.y / 2;
    return isInRow ? std::abs(between.x) : Never;
  });
}

// From a skill to "Learn", and not to what undoes them all, though that stands in its row.
Ref<Object> RatherThanRisk(const Object& from, const Way& way, const Ref<Object>& next) {
  Ref<LeadsCursor> lead = from.Get<LeadsCursor>();
  if (!lead || !lead->to || !next || !CursorWays::IsRisky(*next)) return {};
  return Easiest({lead->to}, {}, [&way](const Object& control) { return way.EffortTo(control); });
}

// From the button of one card to that of the next, and not to its picture, which is nearer. Of small slots
// that stand above each other none is passed over.
Ref<Object> SameOnItsCard(const Object& from, const Ref<Object>& next) {
  Ref<LeadsCursor> here = from.Get<LeadsCursor>(), there = next ? next->Get<LeadsCursor>() : nullptr;
  if (here && there && here->to == there->to) return {};
  bool isOtherCard = next && next->Parent() != from.Parent() && !CursorWays::IsBeginning(*next);
  Ref<Object> same = isOtherCard ? next->Parent()->Child(from.Name()) : nullptr;
  return same && CursorWays::IsOffered(*same) && CursorWays::CanBeTouched(*same) ? same : nullptr;
}

// In the row of a tab.
Ref<Object> OpenTabBeside(const Object& control) {
  Ref<Toggle> tab = control.Get<Toggle>();
  if (!tab || !tab->Group() || tab->IsOn()) return {};
  const Rect row = AreaOf(control);
  return Easiest({control.Parent()}, {}, [&](const Object& other) {
    Ref<Toggle> open = other.Get<Toggle>();
    bool isOpen = open && open->IsOn() && open->Group() == tab->Group();
    return isOpen && std::abs(AreaOf(other).Center().y - row.Center().y) < row.size.y / 2 ? 0 : Never;
  });
}

bool AreTabsOfOneRow(const Object& from, const Object& to) {
  Ref<Toggle> one = from.Get<Toggle>(), other = to.Get<Toggle>();
  return one && other && one->Group() == other->Group();
}

}  // namespace

CursorWays::Sign CursorWays::SignOf(const Object& control) {
  Ref<Label> words = control.GetBelow<Label>();
  return {KindOf(control.Name()), words ? words->Text() : ""};
}

bool CursorWays::IsOffered(const Object& object) {
  if (Ref<Control> control = object.Get<Control>()) return control->IsRunning() && control->IsInteractable();
  Ref<ScrollView> view = object.Get<ScrollView>();
  return view && IsLongText(*view);
}

bool CursorWays::CanBeTouched(const Object& control) {
  if (Ref<ScrollView> list = ListAround(control)) list->Reveal(*UiRect::Of(control));
  return static_cast<bool>(Interface::FindTap(control));
}

bool CursorWays::IsAlone(const Grounds& grounds, const Object& control) {
  return control.Get<Control>() && std::ranges::all_of(OfferedOn(grounds), [&](const Ref<Object>& other) {
           return other.Get() == &control || !other->Get<Control>();
         });
}

bool CursorWays::IsRisky(const Object& object) {
  Ref<Control> control = object.Get<Control>();
  return control && control->isRisky;
}

bool CursorWays::IsBeginning(const Object& object) {
  Ref<Control> control = object.Get<Control>();
  return control && (control->cursorBegins || (control->LooksOn() && object.Get<ChosenByCursor>()));
}

Ref<Object> CursorWays::First(const Grounds& grounds) {
  Ref<Object> first = Easiest(grounds, {}, [](const Object& control) {
    return CursorWays::IsBeginning(control) ? 0.0f : IsRisky(control) ? 2.0f : 1.0f;
  });
  // Where a page has nothing to press, its tab tells which one it is.
  Ref<Object> open = first ? OpenTabBeside(*first) : nullptr;
  return open ? open : first;
}

Ref<Object> CursorWays::Beginning(const Ref<Object>& page) {
  return Easiest({page}, {}, [](const Object& control) { return IsBeginning(control) ? 0 : Never; });
}

Ref<Object> CursorWays::NearestBeginning(const Ref<Object>& page, Vec2 place) {
  // Of two that are as near, the one that he has not read yet.
  constexpr float backwards = 1;
  return Easiest({page}, {}, [=](const Object& control) {
    Vec2 way = AreaOf(control).Center() - place;
    return IsBeginning(control) ? way.Length() + (way.x < 0 ? backwards : 0) : Never;
  });
}

Ref<Object> CursorWays::Nearest(const Grounds& grounds, Vec2 place) {
  constexpr float lastOfAll = 10000;
  return Easiest(grounds, {}, [=](const Object& control) {
    return (AreaOf(control).Center() - place).Length() + (IsRisky(control) ? lastOfAll : 0);
  });
}

Ref<Object> CursorWays::NearestAlike(const Ref<Object>& ground, Vec2 place, const Sign& sign) {
  return Easiest({ground}, {}, [&](const Object& control) {
    if (IsRisky(control) || KindOf(control.Name()) != sign.name) return Never;
    // Rows of a list tell of different things.
    bool isAlike = control.Parent() == ground || SignOf(control).words == sign.words;
    return isAlike ? (AreaOf(control).Center() - place).Length() : Never;
  });
}

Ref<Object> CursorWays::Next(const Grounds& grounds, const Object& from, Vec2 way) {
  Way ways(from, way, grounds);
  bool isInside = from.IsBelow(*grounds.front());
  Ref<Object> next = Easiest(grounds, ways.List(), [&](const Object& control) {
    bool leaves = isInside && !control.IsBelow(*grounds.front());
    return leaves ? ways.EffortToLeave(control) : ways.EffortTo(control);
  });
  if (next && next->Get<Slider>() && way.x == 0)
    if (Ref<Object> beside = BesideSlider(*next)) next = beside;
  if (Ref<Object> same = way.x == 0 ? SameOnItsCard(from, next) : nullptr) next = same;
  // Whoever comes to tabs from their page goes on from its own.
  if (next && way.x == 0 && !AreTabsOfOneRow(from, *next))
    if (Ref<Object> open = OpenTabBeside(*next)) next = open;
  if (Ref<Object> deed = RatherThanRisk(from, ways, next)) next = deed;
  Ref<Object> counterpart = Counterpart(from, ways, grounds, next);
  return counterpart ? counterpart : next;
}

Ref<Object> CursorWays::LeaderTo(const Ref<Object>& page, const Object& deed) {
  return Easiest({page}, {}, [&](const Object& control) {
    Ref<Object> board = IsBeginning(control) ? BoardOfDeed(control) : nullptr;
    return board && deed.IsBelow(*board) && !control.IsBelow(*board) ? 0 : Never;
  });
}

Ref<Object> CursorWays::After(const Grounds& grounds, const Ref<Object>& from) {
  Grounds offered = OfferedOn(grounds);
  auto here = std::ranges::find(offered, from);
  if (here != offered.end()) std::ranges::rotate(offered, here + 1);
  auto next = std::ranges::find_if(offered, [](const auto& control) { return CanBeTouched(*control); });
  return next == offered.end() ? nullptr : *next;
}
