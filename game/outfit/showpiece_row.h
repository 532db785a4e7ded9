#pragma once

#include "engine/base/list.h"
#include "engine/interface/control_signal.h"
#include "engine/interface/ui_rect.h"
#include "game/outfit/showroom.h"

// Ships, looks or flags in a row of tiles that is swiped. The one is chosen that was pressed last, or on
// which the cursor lies.
class ShowpieceRow : public UiPart {
 public:
  using Tile = Ref<CustomizeItemMobile>;

  ControlSignal<Tile>
      touched;  // bound by `touch`: a finger has come down on it, or the cursor has come there
  ControlSignal<Tile> changed;  // bound by `change`: it is chosen now; none in an empty row
  ControlSignal<Tile> pressed;  // bound by `press`, after these

  // Other pieces: the wanted one is chosen, else the one in use, or the first.
  void Open(const List<Showpiece>& pieces, const Tovar* wanted = nullptr);
  // The same ones after a change. Each keeps its place, and what was chosen stays so.
  void Update(List<Showpiece> pieces);
  void Choose(Tile tile);
  Tile Chosen() const { return chosen; }
  const List<Tile>& All() const { return tiles; }
  // The first one that shows these goods; none when nothing does.
  Tile TileOf(const Tovar* goods) const;
  // Scrolls until it is the first one that is seen.
  void BeginWith(const CustomizeItemMobile& tile);

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  void Show(const List<Showpiece>& pieces);
  void SpreadTiles(float width);
  Tile First() const;

  Ref<UiRect> Tiles;  // they stand behind the one of which they are copies
  List<Tile> tiles;
  float gap = 0;  // between two tiles, and around them
  Tile chosen;
  Ref<Object> underCursor;
};
