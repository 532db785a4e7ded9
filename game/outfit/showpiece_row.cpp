/*
 * Keeps a row of tiles in step with a list of pieces, and one of them chosen. Open and Update both
 * hand the pieces to Show, which makes or removes tiles until there is one for each piece and
 * fills them in order, and then settle the choice through Choose, which marks the tile and raises
 * the signal. In between, OnLate lets the cursor choose.
 */
#include "game/outfit/showpiece_row.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/text.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/control/v_input.h"

static const ComponentClass<ShowpieceRow, UiPart> registered("ShowpieceRow");

void ShowpieceRow::Fields(FieldList& f) {
  f.Content("touch", &ShowpieceRow::touched, &BoundCalls::calls).Optional();
  f.Content("change", &ShowpieceRow::changed, &BoundCalls::calls).Optional();
  f.Content("press", &ShowpieceRow::pressed, &BoundCalls::calls).Optional();
  f.Content("Tiles", &ShowpieceRow::Tiles);
}

// ---- what it shows

void ShowpieceRow::Open(const List<Showpiece>& pieces, const Tovar* wanted) {
  Show(pieces);
  auto inUse = std::ranges::find(tiles, CustomizeItemMobile::States::Equipped, &CustomizeItemMobile::State);
  Tile first = wanted ? TileOf(wanted) : nullptr;
  Choose(first ? first : inUse == tiles.end() ? First() : *inUse);
  if (chosen) BeginWith(*chosen);
}

void ShowpieceRow::Update(List<Showpiece> pieces) {
  // What is new comes last.
  std::ranges::stable_sort(pieces, {}, [this](const Showpiece& piece) {
    // Goods without a tile have the index -1, which as an unsigned number is the greatest and so
    // goes last. Two pieces of the same goods, one in use and one spare, get the same index, and
    // the stable sort leaves them in the order they came in.
    return static_cast<unsigned>(tiles.IndexOf(TileOf(piece.goods.Tovar_)));
  });
  // Remembered as goods and not as a tile, because Show may fill the same tile with another piece.
  const Tovar* goods = chosen ? chosen->goods.Tovar_ : nullptr;
  Show(pieces);
  Tile still = TileOf(goods);
  Choose(still ? still : First());
}

void ShowpieceRow::Show(const List<Showpiece>& pieces) {
  while (tiles.Count() > pieces.Count()) {
    World::Destroy(tiles.back()->Owner());
    tiles.pop_back();
  }
  // The first child is the pattern for the copies and is not itself in the list of tiles.
  const Object& first = *Tiles->Owner().Child(0);
  Vec2 size = UiRect::Of(first)->Size();
  SpreadTiles(size.x);
  while (tiles.Count() < pieces.Count()) {
    Ref<Object> tile = World::Copy(first, Tiles->Owner());
    tile->SetName("Tile_" + ToText(tiles.Count()));
    tile->SetActive(true);
    tiles.push_back(tile->Get<CustomizeItemMobile>());
  }
  for (int i = 0; i < pieces.Count(); ++i) {
    // With tiles 100 wide and a gap of 10, the third one stands at 10 + 2 * 110 = 230.
    tiles[i]->Rectangle().SetAnchoredPosition({gap + static_cast<float>(i) * (size.x + gap), 0});
    tiles[i]->Show(pieces[i]);
  }
  Tiles->SetSize(0, gap + static_cast<float>(pieces.Count()) * (size.x + gap));
}

// So that none is cut off by the row's end.
void ShowpieceRow::SpreadTiles(float width) {
  constexpr float least = 5;
  // A row of 400 with tiles of 100 has room for floor(395 / 105) = 3, and the 100 left over make
  // four gaps of 25. A tile wider than the row still counts as one, with the least gap.
  float room = Rectangle().Width(), inSight = std::max(std::floor((room - least) / (width + least)), 1.0f);
  gap = std::max((room - inSight * width) / (inSight + 1), least);
}

// ---- which one is chosen

ShowpieceRow::Tile ShowpieceRow::First() const { return tiles.empty() ? nullptr : tiles[0]; }

ShowpieceRow::Tile ShowpieceRow::TileOf(const Tovar* goods) const {
  auto tile = std::ranges::find(tiles, goods, [](const Tile& one) { return one->goods.Tovar_; });
  return tile == tiles.end() ? nullptr : *tile;
}

void ShowpieceRow::Choose(Tile tile) {
  chosen = tile;
  for (const Tile& one : tiles) one->Mark(one == tile);
  changed.Raise(tile);
}

void ShowpieceRow::BeginWith(const CustomizeItemMobile& tile) {
  ScrollView& view = *Get<ScrollView>();
  float hidden = Tiles->Width() - Rectangle().Width();
  // Nothing is hidden, so there is nothing to scroll and nothing to divide by.
  if (hidden <= 0) return;
  float before = tile.Rectangle().AreaIn(Tiles->Owner()).min.x - Tiles->Local().min.x - gap;
  view.SetHorizontalPosition(std::min(before / hidden, 1.0f));
}

void ShowpieceRow::OnLate() {
  const UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  Ref<Object> now = cursor.IsShown() ? cursor.Under() : nullptr;
  // The exchange comes first, so that leaving the row is remembered too. A cursor that rests on a
  // tile does not choose it again in each frame, and a choice made otherwise stands until it moves
  // to something else.
  if (std::exchange(underCursor, now) == now || !now || !now->IsBelow(Owner())) return;
  Tile tile = now->Get<CustomizeItemMobile>();
  touched.Raise(tile);
  Choose(tile);
}
