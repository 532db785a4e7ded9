#pragma once

#include "engine/base/list.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"
#include "game/core/in_game_events.h"

class HelpContentData;

// The trade screen: the ship's hold, and on its sides the town's warehouse and its market. Each is a tile
// that opens the window of goods, with a mark for every kind of goods in it. A swipe, or the pad's cursor,
// brings the hold and one of the others to the middle.
//
// Lessons know the order of its children: hold, warehouse and market follow the first one.
class Trum_managment_new : public UiPart, public DragTarget {
 public:
  static inline Ref<Trum_managment_new> singletone;
  // What is asked for beside the hold.
  static inline bool SetTrumAndStorage = false, SetTrumAndMarket = false;

  Ref<Object> Trum, Storage, Market;
  // By kind of goods; on a market, 8 is ships and 10 looks.
  List<Ref<Object>> Trum_Categories, Storage_Categories, Market_Categories;
  Ref<Object> buttonAllToStorage, buttonAllToShip;
  Ref<HelpContentData> HelpData;

  // What it is called here, as a key: where nothing can be sold it is only the hold.
  static const char* Name();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnDestroyed() override;
  void OnEnabled() override;
  void OnFrame() override;
  bool StartsDrag(const Pointer& pointer) override;
  void OnDragBegin(const Pointer& pointer) override;

 private:
  void OnItemsCountChanged(InGameEventValue) { isOutdated = true; }
  void Refresh();
  void RefreshTrum();
  void RefreshStorage();
  void RefreshMarket();
  void SlideTo(float x);

  float OffsetX = 0, TargOffsetX = 0;
  bool isOutdated = false;  // goods have come or gone
};
