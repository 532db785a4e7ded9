#pragma once

#include "engine/base/list.h"
#include "game/events/journal_page.h"
#include "game/events/known_harbours.h"

class GoodsDescription;
class GoodsList;
class HarbourLine;
struct GoodsEntry;

// The journal's page of goods: those aboard, in his warehouses, or on the markets that he knows. Beside them
// it tells of one what the harbours ask and pay for it, and shows the way there.
class JournalGoods : public JournalPage {
 public:
  enum Category { Aboard, Stored, ForSale };

  int Goods_ShowType = Aboard;

  void Goods_category(int choose);
  // The chosen goods, with all their numbers.
  void Goods_Show_Descr();

  static void Fields(FieldList& f);
  void OnEnabled() override;

 protected:
  int Write(int first) override;

 private:
  void ShowChosen();
  void SortHarbours();
  void ShowHarbours();

  Ref<GoodsList> Wares;
  Ref<Object> Nothing;  // said where there are none
  Ref<Object> Drawing;  // on the sheet that few leave empty
  Ref<GoodsDescription> Description;
  List<Ref<HarbourLine>> Harbour;  // copies of the first one
  Ref<Object> NoHarbour;           // said when nobody whom he knows deals in them
  List<KnownHarbours::Dealings> harbours;
};
