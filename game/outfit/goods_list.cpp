/*
 * Shows a list of any length through a few cells that are used again as it scrolls. Settle
 * measures the grid, sizes ItemList for all rows and gives each cell the goods of its place; it
 * runs from OnLate, and at once after Open or Update has replaced the entries. Choose then marks
 * the cell, sets the shared PredlogItem::CURRENT and raises `changed`.
 */
#include "game/outfit/goods_list.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/outfit/predlog_item.h"

static const ComponentClass<GoodsList, UiPart> registered("GoodsList");

void GoodsList::Fields(FieldList& f) {
  f.Content("change", &GoodsList::changed, &BoundCalls::calls).Optional();
  f.Content("take", &GoodsList::taken, &BoundCalls::calls).Optional();
  f.Content("ItemList", &GoodsList::ItemList);
  f.Operation("Choose", &GoodsList::Choose);
}

void GoodsList::Open(List<GoodsEntry> next) {
  entries = std::move(next);
  isOutdated = true;
  Get<ScrollView>()->SetVerticalPosition(1);
  // Settle still marks by the old choice; Choose after it puts the marks right.
  Settle();
  Choose(0);
}

void GoodsList::Update(List<GoodsEntry> next) {
  // Taken before the entries are replaced, because Chosen points into them.
  const Tovar* goods = Chosen() ? Chosen()->goods : nullptr;
  auto still = std::ranges::find(next, goods, &GoodsEntry::goods);
  // If the last of 5 was chosen and has gone, min(4, 3) chooses the new last one. An empty list
  // gives -1, which is none.
  int item =
      still == next.end() ? std::min(chosen, next.Count() - 1) : static_cast<int>(still - next.begin());
  entries = std::move(next);
  isOutdated = true;
  Settle();
  Choose(item);
}

void GoodsList::Choose(int item) {
  chosen = item >= 0 && item < entries.Count() && entries[item].goods ? item : -1;
  PredlogItem::CURRENT = chosen < 0 ? nullptr : entries[chosen].goods;
  for (const Ref<PredlogItem>& cell : cells) cell->Mark(chosen >= 0 && cell->MyIndex_Item == chosen);
  changed.Raise();
}

void GoodsList::ShowSigns(const Tovar* first, const Tovar* second) {
  firstCompared = first;
  secondCompared = second;
  for (const Ref<PredlogItem>& cell : cells) cell->ShowSigns(first, second);
}

const GoodsEntry* GoodsList::Chosen() const { return chosen < 0 ? nullptr : &entries[chosen]; }

void GoodsList::MakeCells(int count) {
  // An item's cell is found by the remainder of its place by the number of cells, so another
  // number means making all of them anew.
  if (cells.Count() == count) return;
  for (const Ref<PredlogItem>& cell : cells) World::Destroy(cell->Owner());
  cells.clear();
  const Object& first = *ItemList->Owner().Child(0);
  while (cells.Count() < count) {
    Ref<Object> cell = World::Copy(first, ItemList->Owner());
    cell->SetName("Item" + ToText(cells.Count()));
    cells.push_back(cell->Get<PredlogItem>());
  }
  isOutdated = true;
}

// In the view, and without scrolling.
GoodsList::Grid GoodsList::GridInView() const {
  constexpr float gap = 6;
  Vec2 room{ItemList->Width(), Rectangle().Height()};
  Vec2 size = UiRect::Of(*ItemList->Owner().Child(0))->Size() + Vec2{gap, gap};
  // At least one column, since Settle divides by it; rows may be 0 in a low view.
  int columns = std::max(static_cast<int>(room.x / size.x), 1), rows = static_cast<int>(room.y / size.y);
  // Of the next row a good part is seen, or nothing.
  constexpr float sliver = 0.25f;
  // For a step of 100, a view of 430 keeps its rest of 30, but one of 420 leaves just 20, so its 4
  // rows are stretched to 105 each.
  if (rows > 0 && room.y - static_cast<float>(rows) * size.y < sliver * size.y)
    size.y = room.y / static_cast<float>(rows);
  return {columns, rows, {room.x / static_cast<float>(columns), size.y}};
}

int GoodsList::Room() const {
  Grid grid = GridInView();
  return grid.columns * std::max(grid.rows, 1);
}

void GoodsList::Settle() {
  auto [columns, seenRows, next] = GridInView();
  // Stores the new step and compares the old one: when it differs, cells with unchanged goods must
  // move too.
  if (next != std::exchange(step, next)) isOutdated = true;
  // Rounds up: 10 entries in 4 columns take 3 rows.
  int rows = (entries.Count() + columns - 1) / columns;
  ItemList->SetSize(1, static_cast<float>(rows) * step.y);

  // Two rows are seen in part, and one more at either end is where keys and pad go on to.
  MakeCells((seenRows + 4) * columns);
  // How far the top of the list has been scrolled above the view. With 250 hidden, a step of 100
  // and 4 columns, the cells begin at item 4, one row before the first that is partly seen.
  float hidden = ItemList->AreaIn(Owner()).Max().y - Rectangle().Local().Max().y;
  int first = std::max(static_cast<int>(hidden / step.y) - 1, 0) * columns;
  for (int item = first; item < first + cells.Count(); ++item) {
    PredlogItem& cell = *cells[item % cells.Count()];
    // While scrolling, a cell that already has its item is left alone, so the work is limited to
    // those that come in at the other end.
    if (!isOutdated && cell.MyIndex_Item == item) continue;
    cell.Owner().SetActive(item < entries.Count());
    UiRect::Of(cell.Owner())
        ->SetAnchoredPosition({(static_cast<float>(item % columns) + 0.5f) * step.x,
                               (static_cast<float>(item / columns) + 0.5f) * -step.y});
    cell.Show(item < entries.Count() ? entries[item] : GoodsEntry(), item, *this);
    cell.Mark(item == chosen);
    cell.ShowSigns(firstCompared, secondCompared);
  }
  isOutdated = false;
}
