/*
 * Finds out which areas of the interface are taken, and where a panel can stand without lying on
 * them. Of, AddTo and Words collect rectangles afresh at each call; NearestRoom searches among
 * them, and StepAside and PlaceFor weigh its answer against where the panel was or belongs.
 * PlaceOnSide and MoveOffWords then set the position. All areas are in interface units from the
 * bottom left corner, while anchored positions have the scale of their parent, so steps are
 * converted before they are applied.
 */
#include "game/ui/kept_clear.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <limits>

#include "engine/app/screen.h"
#include "engine/interface/bubble.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/drawn.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/text/text_layout.h"
#include "game/ui/in_front.h"

static const ComponentClass<KeptClear> registered("KeptClear");

template <>
struct EnumNames<KeptClear::Other> {
  // The words that a template writes in its "of".
  static constexpr std::pair<const char*, KeptClear::Other> values[] = {{"news", KeptClear::News},
                                                                        {"panels", KeptClear::Panels},
                                                                        {"signs", KeptClear::Signs},
                                                                        {"names", KeptClear::Names},
                                                                        {"bubbles", KeptClear::Bubbles}};
};

void KeptClear::Fields(FieldList& f) { f.Content("of", &KeptClear::of); }

// Brings both kinds of canvas to the same units. Outside the world, areas are measured from the
// middle of the screen: on one of 1000 by 600, the point (0, 0) becomes (500, 300).
static Rect AreaOf(const UiRect& panel) {
  if (Canvas::Of(panel.Owner())->IsInWorld()) {
    const Rect pixels = panel.PixelArea();
    return {Screen::ToUnits(pixels.min), pixels.size / Screen::PixelsPerUnit()};
  }
  Rect area = panel.WorldArea();
  return {area.min + Screen::InterfaceSize() / 2, area.size};
}

constexpr float Plain = 0.35f;  // what is fainter shines through

// A sheet may fall short by a hundredth on each side: on a width of 1000, one from 10 to 990 still
// covers it.
static bool CoversScreen(const Rect& area) {
  constexpr float grace = 0.01f;
  Vec2 screen = Screen::InterfaceSize(), far = area.Max() + screen * grace, near = area.min - screen * grace;
  return near.x <= 0 && near.y <= 0 && far.x >= screen.x && far.y >= screen.y;
}

std::optional<Rect> KeptClear::Area() const {
  if (Ref<CanvasGroup> group = Get<CanvasGroup>(); group && group->alpha <= 0) return {};
  return AreaOf(*UiRect::Of(Owner()));
}

// Without a whole nothing is part of it, so a null "besides" leaves nothing out.
static bool IsPartOf(const Object& thing, const Object* whole) {
  return whole && (&thing == whole || thing.IsBelow(*whole));
}

// With their names, which stand below them, and the keys on their upper edge; but for a sheet that can be
// pressed, signs in the world, and bubbles, which have neither. What is a part of a board has its name there.
static void AddButtons(std::vector<Rect>& areas, KeptClear::Other who, const Object* besides) {
  constexpr float name = 18, key = 14, most = 0.1f;  // of the screen
  const Vec2 screen = Screen::InterfaceSize(), rim{1, 1};
  // A copy from before the loop: buttons that are added below must not count as boards for the
  // next ones. It also holds what the caller had in the list already.
  const std::vector<Rect> boards = areas;
  for (const Button& button : World::All<Button>()) {
    if (Canvas::Of(button.Owner())->IsInWorld()) continue;
    if (button.Get<Bubble>() || IsPartOf(button.Owner(), besides)) continue;
    Rect area = AreaOf(button.Rectangle());
    auto hasPart = [&](const Rect& board) {
      return board.Contains(area.min + rim) && board.Contains(area.Max() - rim);
    };
    // Within a board, give or take one unit at the rim, the button adds nothing to what is taken.
    if (std::ranges::any_of(boards, hasPart)) continue;
    // From a tenth of the screen on it is a sheet to press, which would leave no room at all.
    if (area.size.x * area.size.y >= screen.x * screen.y * most) continue;
    // One that sits on the board's rim has none either.
    Ref<const KeptClear> board = button.Owner().Parent()->GetAbove<KeptClear>();
    // A button 40 high at y = 100 takes 82 to 154: 18 for the name below, 14 for the key above.
    // For names the board is asked about signs, since names keep off all that signs do.
    if (!board || !board->of.Contains(who == KeptClear::Names ? KeptClear::Signs : who))
      area = {area.min - Vec2{0, name}, area.size + Vec2{0, name + key}};
    areas.push_back(area);
  }
}

// What a list shows may be anywhere in its window.
static Rect AreaOf(const DrawnGraphic& drawn, const std::vector<DrawnMask>& masks) {
  const UiRect* area = &drawn.graphic->Rectangle();
  // Goes from mask to mask up to the outermost, whose rectangle stands for all that scrolls in it.
  for (int mask = drawn.mask; mask >= 0; mask = masks[static_cast<size_t>(mask)].above)
    area = masks[static_cast<size_t>(mask)].rect;
  return AreaOf(*area);
}

// All that is seen before the last sheet that covers the screen.
static void AddWindows(std::vector<Rect>& areas, const Object* besides) {
  for (const DrawnCanvas& canvas : CollectDrawn()) {
    if (canvas.canvas->IsInWorld()) continue;
    for (const DrawnGraphic& drawn : canvas.graphics) {
      // Faint things are passed over before the test for a whole sheet, so a faint one does not
      // hide what lies behind it.
      if (drawn.color.a < Plain || IsPartOf(drawn.graphic->Owner(), besides)) continue;
      Rect area = AreaOf(drawn, canvas.masks);
      auto isPart = [&](const Rect& other) { return other.Contains(area.min) && other.Contains(area.Max()); };
      if (CoversScreen(area))
        areas.clear();
      else if (std::ranges::none_of(areas, isPart))
        areas.push_back(area);
    }
  }
}

Rect KeptClear::InkOf(const Label& label) {
  constexpr Vec2 descent{0, 0.25f};
  const UiRect& room = label.Rectangle();
  Rect ink, area = AreaOf(room);
  // From the label's own units to those of the interface; a room without height would divide by
  // zero.
  const float scale = room.Height() > 0 ? area.size.y / room.Height() : 1;
  for (const TextGlyph& glyph : label.Block().glyphs) {
    const Vec2 size{glyph.advance, glyph.size};
    // A quarter of the size hangs below the line: a glyph of size 20 at y = 50 takes 45 to 65, at
    // a scale of 1.
    ink = ink.With({area.min + (glyph.position - descent * glyph.size) * scale, size * scale});
  }
  return ink;
}

// What is read, known by its picture or pressed, before the last sheet that covers the screen.
static std::vector<Rect> Words(const Object& besides) {
  constexpr float board = 0.03f;  // of the screen: what is larger has other things on it
  const Vec2 screen = Screen::InterfaceSize();
  std::vector<Rect> areas;
  for (const DrawnCanvas& canvas : CollectDrawn()) {
    if (canvas.canvas->IsInWorld()) continue;
    for (const DrawnGraphic& drawn : canvas.graphics) {
      if (drawn.color.a < Plain || IsPartOf(drawn.graphic->Owner(), &besides)) continue;
      const Rect seen = AreaOf(drawn, canvas.masks), whole = AreaOf(drawn.graphic->Rectangle());
      // Labels come first, so one whose room fills the screen adds its letters and does not clear
      // the list. Words that are scrolled out of their window don't count.
      if (const auto* label = dynamic_cast<const Label*>(drawn.graphic)) {
        if (Rect ink = KeptClear::InkOf(*label); seen.Overlaps(ink)) areas.push_back(ink);
      } else if (CoversScreen(seen)) {
        areas.clear();
      } else if (seen.Overlaps(whole) && whole.size.x * whole.size.y < screen.x * screen.y * board) {
        // On a screen of 1000 by 600 the limit is 18000: a picture of 120 by 120 counts, one of
        // 150 by 150 does not.
        areas.push_back(whole);
      }
    }
  }
  return areas;
}

std::vector<Rect> KeptClear::Of(Other who, const Object* besides) {
  std::vector<Rect> areas;
  AddTo(areas, who, besides);
  return areas;
}

void KeptClear::AddTo(std::vector<Rect>& areas, Other who, const Object* besides) {
  // In front of a window the boards of the HUD no longer matter to news, just what is drawn.
  if (who == News && InFront::Holds(InFront::Orders)) return AddWindows(areas, besides);
  for (const KeptClear& one : World::All<KeptClear>()) {
    if (!one.of.Contains(who) || &one.Owner() == besides) continue;
    if (std::optional<Rect> area = one.Area()) areas.push_back(*area);
  }
  if (who != Panels && who != Bubbles) AddButtons(areas, who, besides);
}

// Tries the wanted place and those just beside, below and above each taken area, and keeps the
// cheapest. Wanted is 50 by 20 at (100, 100), taken 100 by 40 at (90, 90): down to y = 67 costs
// 33, up to 133 as much, left 126, right 186. The first of equals stays, so it goes down. An area
// larger than the screen finds no place.
std::optional<Rect> KeptClear::NearestRoom(const Rect& wanted, const std::vector<Rect>& taken,
                                           float sideways) {
  constexpr float gap = 3;
  const Vec2 most = Screen::InterfaceSize() - wanted.size;
  bool isOnScreen =
      wanted.min.x >= 0 && wanted.min.y >= 0 && wanted.min.x <= most.x && wanted.min.y <= most.y;
  auto isHidden = [&](const Rect& other) { return other.Overlaps(wanted); };
  // A place that is free already is kept as it is, even closer to others than the gap.
  if (isOnScreen && std::ranges::none_of(taken, isHidden)) return wanted;
  std::vector<float> across{Clamp(wanted.min.x, 0, most.x)}, up{Clamp(wanted.min.y, 0, most.y)};
  for (const Rect& other : taken) {
    across.insert(across.end(), {other.min.x - gap - wanted.size.x, other.Max().x + gap});
    up.insert(up.end(), {other.min.y - gap - wanted.size.y, other.Max().y + gap});
  }
  std::optional<Rect> best;
  float least = std::numeric_limits<float>::max();
  for (float x : across) {
    float aside = sideways * std::fabs(x - wanted.min.x);
    // The way to the side alone is too long already, so no height in this column can be better.
    if (x < 0 || x > most.x || aside >= least) continue;
    std::vector<Rect> column;
    // Areas beside this column cannot overlap anything placed in it.
    std::ranges::copy_if(taken, std::back_inserter(column), [&](const Rect& other) {
      return other.min.x < x + wanted.size.x && x < other.Max().x;
    });
    for (float y : up) {
      Rect place{{x, y}, wanted.size};
      float way = aside + std::fabs(y - wanted.min.y);
      if (y < 0 || y > most.y || way >= least) continue;
      if (std::ranges::any_of(column, [&](const Rect& other) { return other.Overlaps(place); })) continue;
      least = way;
      best = place;
    }
  }
  return best;
}

std::optional<Vec2> KeptClear::StepAside(const Rect& wanted, Vec2 before, const std::vector<Rect>& taken) {
  constexpr float faithful = 60;
  std::optional<Rect> nearest = NearestRoom(wanted, taken);
  if (!nearest) return {};
  Vec2 step = nearest->min - wanted.min;
  // As soon as its own place is free it goes back there, however far it had stepped.
  if (step == Vec2{}) return step;
  std::optional<Rect> again = NearestRoom({wanted.min + before, wanted.size}, taken);
  Vec2 same = again ? again->min - wanted.min : step;
  // Went down 80 before, and now up 30 would do: 80 is less than 90, so it stays below. From 90 on
  // it changes sides.
  return same.Length() < step.Length() + faithful ? same : step;
}

void KeptClear::PlaceBeside(UiRect& panel, Vec2 home, const std::vector<Rect>& others) {
  PlaceOnSide(panel, {home}, others);
}

// At the one of its homes from which that is no long way, and where it covers the fewest of the others.
static std::optional<Vec2> PlaceFor(const UiRect& panel, const List<Vec2>& homes,
                                    const std::vector<Rect>& taken, const std::vector<Rect>& others = {}) {
  constexpr float faithful = 40, covered = 60;
  const Rect area = AreaOf(panel);
  // Interface units for one unit of the panel; its height must not be 0, which PlaceOnSide sees
  // to.
  const float scale = area.size.y / panel.Height();
  std::optional<Vec2> place;
  float least = std::numeric_limits<float>::max();
  for (const Vec2& home : homes) {
    // Where the panel would lie at this home, reckoned from where it stands now.
    const Rect wanted{area.min + (home - panel.AnchoredPosition()) * scale, area.size};
    std::optional<Rect> room = KeptClear::NearestRoom(wanted, taken);
    if (!room) continue;
    const Vec2 step = room->min - wanted.min;
    const auto hidden =
        std::ranges::count_if(others, [&](const Rect& other) { return other.Overlaps(*room); });
    const float cost = step.Length() + covered * static_cast<float>(hidden);
    if (cost >= least) continue;
    // A step of 50 from the first home is kept as 10, so another home wins with 5 but not with 15.
    least = cost - (home == homes[0] ? faithful : 0);
    place = home + step / scale;
  }
  return place;
}

void KeptClear::PlaceOnSide(UiRect& panel, const List<Vec2>& homes, const std::vector<Rect>& others,
                            float farthest) {
  if (panel.Height() <= 0) return;  // it has no words yet
  const bool staysNear = farthest > 0;
  // Asking for signs instead of panels brings in the buttons, too.
  const std::vector<Rect> panels = Of(staysNear ? Signs : Panels, &panel.Owner());
  std::vector<Rect> taken = panels;
  taken.insert(taken.end(), others.begin(), others.end());
  std::optional<Vec2> place = PlaceFor(panel, homes, taken);
  // Reads the place, so it may be called only after the test that there is one.
  auto isNear = [&](const Vec2& home) { return (home - *place).Length() <= farthest; };
  // A long text rather covers one of these than that it hangs out of the picture, or far from its button.
  if (!place || (staysNear && std::ranges::none_of(homes, isNear)))
    place = PlaceFor(panel, homes, panels, others);
  // When even the second try finds nothing, the panel stays where it is.
  if (place && panel.AnchoredPosition() != *place) panel.SetAnchoredPosition(*place);
}

// The panel has to stand at its home at each call: the step is reckoned from there and added to
// its position, so without that the steps would add up.
void KeptClear::MoveOffWords(UiRect& panel, Vec2& aside) {
  const Rect area = AreaOf(panel);
  const UiRect& parent = *UiRect::Of(*panel.Owner().Parent());
  const std::vector<Rect> words = Words(panel.Owner());
  std::optional<Vec2> step;
  if (!InFront::Holds(InFront::Orders)) {
    std::vector<Rect> all = words;
    for (const auto& seen : {ShipsOrSigns(), sails}) all.insert(all.end(), seen.begin(), seen.end());
    step = StepAside(area, aside, all);
  }
  // With ships there may be no room left; then the words alone count.
  if (!step) step = StepAside(area, aside, words);
  // Without any room it stays at home, and the next call starts with no step to be faithful to.
  aside = step.value_or(Vec2{});
  panel.SetAnchoredPosition(panel.AnchoredPosition() + aside * (parent.Height() / AreaOf(parent).size.y));
}
