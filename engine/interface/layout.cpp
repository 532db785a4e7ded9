/*
 * Works out sizes and places of rectangles one axis at a time, 0 for width and 1 for height. A
 * group gathers the wishes of its members and raises its own rectangle's wish to their total;
 * Arrange later shares out the size that rectangle really has. Elements overrule single numbers of
 * a wish, and fitters answer with a size or with nothing. Starts along the height count from the
 * top while align counts upwards, hence the repeated 1 - align.y. Where a height follows from a
 * width, as in a grid without fixed counts, the width has to be settled first.
 */
#include "engine/interface/layout.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/fields.h"

template <>
struct EnumNames<Fit> {
  static constexpr std::pair<const char*, Fit> values[] = {
      {"keep", Fit::Keep}, {"min", Fit::Min}, {"preferred", Fit::Preferred}};
};

template <>
struct EnumNames<AspectMode> {
  // The words name the side that is worked out, not the one that is given.
  static constexpr std::pair<const char*, AspectMode> values[] = {{"height", AspectMode::WidthGivesHeight},
                                                                  {"width", AspectMode::HeightGivesWidth},
                                                                  {"fit", AspectMode::FitInParent},
                                                                  {"cover", AspectMode::CoverParent}};
};

namespace {

const ComponentClass<LayoutElement, UiPart> registeredElement("LayoutElement");
const ComponentClass<LayoutGroup, UiPart> registeredGroup("LayoutGroup");
const ComponentClass<HorizontalGroup, LayoutGroup> registeredHorizontal("HorizontalGroup");
const ComponentClass<VerticalGroup, LayoutGroup> registeredVertical("VerticalGroup");
const ComponentClass<GridGroup, LayoutGroup> registeredGrid("GridGroup");
const ComponentClass<SizeFitter, SizeRule> registeredFitter("SizeFitter");
const ComponentClass<AspectFitter, SizeRule> registeredAspect("AspectFitter");

// On both sides together.
float Sum(const UiEdges& edges, int axis) {
  return axis == 0 ? edges.left + edges.right : edges.top + edges.bottom;
}

// Never lowers a number, so when several parts add to one wish the largest demand holds, whatever
// their order.
void Raise(SizeWish& wish, const SizeWish& by) {
  wish.min = std::max(wish.min, by.min);
  wish.preferred = std::max(wish.preferred, by.preferred);
  wish.flexible = std::max(wish.flexible, by.flexible);
}

}  // namespace

// ---- elements

void LayoutElement::Fields(FieldList& f) {
  f.Content("min", &LayoutElement::min);
  f.Content("preferred", &LayoutElement::preferred);
  f.Content("flexible", &LayoutElement::flexible);
  f.Content("ignoreLayout", &LayoutElement::ignoreLayout);
}

void LayoutElement::SetMin(Vec2 size) {
  min = size;
  Rectangle().ForgetWishes();
}

void LayoutElement::SetPreferred(Vec2 size) {
  preferred = size;
  Rectangle().ForgetWishes();
}

void LayoutElement::SetIgnoreLayout(bool ignore) {
  ignoreLayout = ignore;
  Rectangle().OnPartsChanged();
}

// Negative numbers leave the wish as it is, while zero counts. Unlike Raise this replaces, so it
// can also make a wish smaller. A preferred size of (120, -1) fixes the preferred width and leaves
// the height alone.
void LayoutElement::Overrule(int axis, SizeWish& wish) const {
  if (min[axis] >= 0) wish.min = min[axis];
  if (preferred[axis] >= 0) wish.preferred = preferred[axis];
  if (flexible[axis] >= 0) wish.flexible = flexible[axis];
}

// ---- groups

std::vector<const UiRect*> LayoutGroup::Members() const {
  std::vector<const UiRect*> members;
  for (const Object* child : Owner().Children())
    if (const UiRect* rect = UiRect::Of(*child); rect && rect->Arranger()) members.push_back(rect);
  return members;
}

// The length comes without padding. At a width of 200, a padding of 10 on both sides, a length of
// 100 and align.x 0.5, 80 is left over and the start is 50. Contents that are too long make left
// negative, and when centred they stick out on both sides.
float LayoutGroup::Start(int axis, float length, const UiEdges& padding, Vec2 align) const {
  float left = Rectangle().Size(axis) - Sum(padding, axis) - length;
  return axis == 0 ? padding.left + left * align.x : padding.top + left * (1 - align.y);
}

void LineGroup::Fields(FieldList& f) {
  f.Content("padding", &LineGroup::options, &LineOptions::padding, EdgesInNumbers());
  f.Content("spacing", &LineGroup::options, &LineOptions::spacing);
  f.Content("align", &LineGroup::options, &LineOptions::align, CornerInWords());
  f.Content("controlWidth", &LineGroup::options, &LineOptions::controlWidth);
  f.Content("controlHeight", &LineGroup::options, &LineOptions::controlHeight);
  f.Content("expandWidth", &LineGroup::options, &LineOptions::expandWidth);
  f.Content("expandHeight", &LineGroup::options, &LineOptions::expandHeight);
  f.Content("reversed", &LineGroup::options, &LineOptions::reversed);
}

void LineGroup::SetOptions(const LineOptions& next) {
  // Setting equal options again costs nothing and does not reach OnFieldsSet.
  if (next == options) return;
  options = next;
  OnFieldsSet();
}

// A member whose size is not controlled wishes for just the size it has. Expanding gives it a
// flexible share all the same: it then receives more room, in which Put aligns it without resizing
// it.
std::vector<LineGroup::Member> LineGroup::Measured(int axis) const {
  std::vector<Member> members;
  for (const UiRect* rect : Members()) {
    SizeWish wish;
    if (Controls(axis))
      wish = rect->Wish(axis);
    else
      wish.min = wish.preferred = FreeSize(*rect, axis);
    if (axis == 0 ? options.expandWidth : options.expandHeight) wish.flexible = std::max(wish.flexible, 1.0f);
    members.push_back({rect, wish});
  }
  if (options.reversed) std::reverse(members.begin(), members.end());
  return members;
}

// Along the line the wishes add up; across it the largest counts. Three members of 50 with a
// spacing of 10 and a padding of 5 on both sides come to 150 + 20 + 10 = 180. Flexible shares are
// no lengths, so padding and spacing stay out of them.
SizeWish LineGroup::Total(int axis, const std::vector<Member>& members) const {
  SizeWish total;
  for (const Member& member : members) {
    if (axis == direction)
      total = {total.min + member.wish.min, total.preferred + member.wish.preferred,
               total.flexible + member.wish.flexible};
    else
      Raise(total, member.wish);
  }
  float around = Sum(options.padding, axis);
  if (axis == direction && !members.empty())
    around += options.spacing * static_cast<float>(members.size() - 1);
  return {total.min + around, total.preferred + around, total.flexible};
}

void LineGroup::AddWish(int axis, SizeWish& wish) const { Raise(wish, Total(axis, Measured(axis))); }

void LineGroup::Put(const Member& member, int axis, float start, float room) const {
  if (Controls(axis)) return LayoutGroup::Place(*member.rect, axis, start, room);
  float share = axis == 0 ? options.align.x : 1 - options.align.y;
  // With a room of 100, a size of 40 and align.x 0.5 the member begins 30 after start.
  Place(*member.rect, axis, start + (room - member.wish.preferred) * share);
}

void LineGroup::Arrange(int axis) {
  std::vector<Member> members = Measured(axis);
  float room = Rectangle().Size(axis);
  if (axis != direction) {
    float inner = room - Sum(options.padding, axis);
    for (const Member& member : members) {
      float most = member.wish.flexible > 0 ? room : member.wish.preferred;
      // The minimum wins even over the inner room, so a member may reach past the padding. At an
      // inner room of 180 a flexible member takes 180, and one that prefers 120 takes 120.
      float taken = std::max(std::min(inner, most), member.wish.min);
      Put(member, axis, Start(axis, taken, options.padding, options.align), taken);
    }
    return;
  }

  // Up to the preferred sizes all grow alike; what is left then goes to the flexible ones.
  SizeWish total = Total(axis, members);
  float left = std::max(room - total.preferred, 0.0f);
  // Padding and spacing are in both totals and cancel out. Two members with a minimum of 50 and a
  // preferred size of 100 in a room of 150 give 0.5, so both get 75. Below the total minimum this
  // stays 0 and the line runs over its end.
  float grown = total.preferred > total.min ? Clamp01((room - total.min) / (total.preferred - total.min)) : 0;
  // With 60 left and flexible shares of 1 and 2, a share is 20 and the members grow by 20 and 40.
  float perShare = total.flexible > 0 ? left / total.flexible : 0;
  float inner = total.preferred - Sum(options.padding, axis);
  // Align matters only when room is left that no member takes; otherwise the line begins right at
  // the padding.
  float at = left > 0 && total.flexible == 0 ? Start(axis, inner, options.padding, options.align)
                                             : (axis == 0 ? options.padding.left : options.padding.top);
  for (const Member& member : members) {
    float length = Lerp(member.wish.min, member.wish.preferred, grown) + member.wish.flexible * perShare;
    Put(member, axis, at, length);
    at += length + options.spacing;
  }
}

void GridGroup::Fields(FieldList& f) {
  f.Content("padding", &GridGroup::options, &GridOptions::padding, EdgesInNumbers());
  f.Content("cell", &GridGroup::options, &GridOptions::cell);
  f.Content("spacing", &GridGroup::options, &GridOptions::spacing);
  f.Content("align", &GridGroup::options, &GridOptions::align, CornerInWords());
  f.Content("columns", &GridGroup::options, &GridOptions::columns);
  f.Content("rows", &GridGroup::options, &GridOptions::rows);
  f.Content("upwards", &GridGroup::options, &GridOptions::upwards);
}

void GridGroup::SetOptions(const GridOptions& next) {
  if (next == options) return;
  options = next;
  OnFieldsSet();
}

int GridGroup::Columns(int members) const {
  if (options.columns > 0) return options.columns;
  // Rounded up: five members in two rows need three columns.
  if (options.rows > 0) return std::max((members + options.rows - 1) / options.rows, 1);
  // A hair more, against rounding.
  float room = Rectangle().Width() - Sum(options.padding, 0) + options.spacing.x + 0.001f;
  // Since n cells have only n - 1 gaps, one spacing was added to the room. At a width of 320
  // without padding, cells of 100 and gaps of 10 give 330 / 110, three columns. At least one
  // remains, however narrow the grid is.
  return std::max(Truncate(room / std::max(options.cell.x + options.spacing.x, 0.001f)), 1);
}

int GridGroup::Rows(int members) const {
  if (options.upwards) return std::min(members, options.rows);
  int columns = Columns(members);
  return (members + columns - 1) / columns;
}

float GridGroup::Length(int axis, int cells) const {
  // No cells have no gaps, rather than minus one.
  float between = options.spacing[axis] * static_cast<float>(std::max(cells - 1, 0));
  return options.cell[axis] * static_cast<float>(cells) + between + Sum(options.padding, axis);
}

void GridGroup::AddWish(int axis, SizeWish& wish) const {
  int members = static_cast<int>(Members().size());
  if (axis == 1) {
    float height = Length(1, Rows(members));
    return Raise(wish, {height, height, 0});
  }
  bool isFree = options.columns <= 0 && options.rows <= 0;
  int least = isFree ? 1 : Columns(members);
  // A grid free in both counts would like to be about square: ten members prefer four columns, but
  // it can do with one.
  int best = isFree ? static_cast<int>(std::ceil(std::sqrt(static_cast<float>(members)))) : least;
  Raise(wish, {Length(0, least), Length(0, best), 0});
}

void GridGroup::Arrange(int axis) {
  std::vector<const UiRect*> members = Members();
  int count = static_cast<int>(members.size()), columns = Columns(count), rows = Rows(count);
  // Fewer members than columns are aligned by the columns they fill, so two members in a grid of
  // five can still be centred.
  int used = axis == 0 ? std::min(columns, count) : rows;
  float start = Start(axis, Length(axis, used) - Sum(options.padding, axis), options.padding, options.align);
  for (int i = 0; i < count; ++i) {
    int place = axis == 0 ? i % columns : i / columns;
    // Fills from the bottom right corner, up each column and then to the left. With three rows, no
    // fixed columns and five members, the first three stand in the right column from the bottom up
    // and the other two in the left one.
    if (options.upwards) place = used - 1 - (axis == 0 ? i / rows : i % rows);
    Place(*members[static_cast<size_t>(i)], axis,
          start + static_cast<float>(place) * (options.cell[axis] + options.spacing[axis]),
          options.cell[axis]);
  }
}

// ---- rules

void SizeFitter::Fields(FieldList& f) {
  f.Content("width", &SizeFitter::width);
  f.Content("height", &SizeFitter::height);
  f.Content("widest", &SizeFitter::widest);
}

// Nothing means that the fitter has no say on this axis. The limit holds for the width alone, and
// a widest of zero or less sets none.
std::optional<float> SizeFitter::SizeAlong(int axis) const {
  Fit fit = axis == 0 ? width : height;
  if (fit == Fit::Keep) return {};
  const SizeWish& wish = Rectangle().Wish(axis);
  float wished = fit == Fit::Min ? wish.min : wish.preferred;
  return axis == 0 && widest > 0 ? std::min(wished, widest) : wished;
}

void AspectFitter::Fields(FieldList& f) {
  f.Content("mode", &AspectFitter::mode);
  f.Content("ratio", &AspectFitter::ratio);
}

std::optional<float> AspectFitter::SizeAlong(int axis) const {
  const UiRect& rect = Rectangle();
  // Inside a group the group gives the sizes, so only a height that follows from the width is
  // still worked out here.
  if (ratio <= 0 || (rect.IsArranged() && mode != AspectMode::WidthGivesHeight)) return {};
  if (mode == AspectMode::WidthGivesHeight)
    return axis == 1 ? std::optional(rect.Width() / ratio) : std::nullopt;
  if (mode == AspectMode::HeightGivesWidth)
    return axis == 0 ? std::optional(rect.Height() * ratio) : std::nullopt;
  Object* parent = Owner().Parent().Get();
  const UiRect* above = parent ? UiRect::Of(*parent) : nullptr;
  if (!above) return {};
  Vec2 room = above->Size();
  // In a parent of 400 by 300 with a ratio of 2, the full height would need a width of 600. To
  // fit, the width decides and gives 400 by 200; to cover, the height decides and gives 600 by
  // 300.
  bool widthDecides = (room.x < room.y * ratio) == (mode == AspectMode::FitInParent);
  float width = widthDecides ? room.x : room.y * ratio;
  return axis == 0 ? width : width / ratio;
}
