#pragma once

#include "engine/base/list.h"
#include "engine/interface/control_signal.h"
#include "engine/interface/ui_rect.h"
#include "game/outfit/goods_here.h"

class PredlogItem;

// Any number of goods in compartments, one of which is chosen. It makes only as many compartments as are
// seen: those that leave the view come in again at its other end, with other goods.
class GoodsList : public UiPart {
 public:
  ControlSignal<> changed;  // bound by `change`: other goods are chosen, or none
  ControlSignal<> taken;    // bound by `take`: they were tapped twice, or pressed by keys

  Ref<UiRect> ItemList;                 // the compartments, behind the one of which they are copies
  bool showsCount = true;               // a market has as many as one likes
  GoodsPlace place = GoodsPlace::Hold;  // whose prices compartments tell, if they do

  // Another list: it begins at the top, with its first goods chosen. Entries without goods stay empty.
  void Open(List<GoodsEntry> next);
  // The same one after a change. What was chosen stays so; when it has gone, its neighbour is chosen.
  void Update(List<GoodsEntry> next);
  // By its place in the list. None for any number beyond it.
  void Choose(int item);
  const GoodsEntry* Chosen() const;
  // How many are seen at once.
  int Room() const;
  // The two that are compared; none has no sign.
  void ShowSigns(const Tovar* first, const Tovar* second);
  const List<GoodsEntry>& Entries() const { return entries; }

  static void Fields(FieldList& f);
  void OnLate() override { Settle(); }

 private:
  struct Grid {
    int columns = 1, rows = 0;
    Vec2 step;  // from one compartment to the next
  };
  Grid GridInView() const;
  // Gives each compartment the goods of its place.
  void Settle();
  void MakeCells(int count);

  List<GoodsEntry> entries;
  int chosen = -1;
  const Tovar *firstCompared = nullptr, *secondCompared = nullptr;
  // The compartment of each place in the list is the one at that place, counted round and round.
  List<Ref<PredlogItem>> cells;
  Vec2 step;
  bool isOutdated = true;  // the cells show what was there before
};
