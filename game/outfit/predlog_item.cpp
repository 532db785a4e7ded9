#include "game/outfit/predlog_item.h"

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/control/v_input.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_here.h"
#include "game/outfit/goods_list.h"
#include "game/outfit/small_item_image_setup.h"

static const ComponentClass<PredlogItem> registered("PredlogItem");
static const FreshStart fresh([] { PredlogItem::CURRENT = nullptr; });

void PredlogItem::Fields(FieldList& f) {
  f.Content("Chosen", &PredlogItem::Chosen);
  f.Content("FirstSign", &PredlogItem::FirstSign);
  f.Content("SecondSign", &PredlogItem::SecondSign);
  f.Content("Icon", &PredlogItem::Icon);
  f.Content("Amount", &PredlogItem::Amount);
  f.Content("Wanted", &PredlogItem::Wanted);
  f.Content("Better", &PredlogItem::Better);
  f.Content("Upgrade", &PredlogItem::Upgrade);
  f.Game("MyIndex_Slot", &PredlogItem::MyIndex_Slot);
  f.Game("MyIndex_Item", &PredlogItem::MyIndex_Item);
  f.Operation("ClickOnMe", &PredlogItem::ClickOnMe);
}

void PredlogItem::Show(const GoodsEntry& entry, int item, bool showsCount) {
  goods = entry.goods;
  MyIndex_Slot = entry.index;
  MyIndex_Item = item;
  ConfigPanel::SetIconTovar(goods, Icon, true);
  Amount->SetText(goods && showsCount ? ToText(entry.count) : "");
  Wanted->SetActive(entry.isWanted);
  Better->SetActive(entry.isBetter);
  Upgrade->DetectSmallImage(goods);
  // What is empty looks as ever, and cannot be touched.
  Get<Button>()->SetEnabled(goods);
}

void PredlogItem::Mark(bool isChosen) const { Chosen->SetActive(isChosen); }

void PredlogItem::ShowSigns(const Tovar* first, const Tovar* second) const {
  FirstSign->SetActive(goods && goods == first);
  SecondSign->SetActive(goods && goods == second);
}

void PredlogItem::ClickOnMe() {
  GoodsList& list = *Owner().GetAbove<GoodsList>();
  bool isSecondTap = V_input::DoubleClick_catch && list.Chosen() && list.Chosen()->goods == goods;
  list.Choose(MyIndex_Item);
  if (!isSecondTap) return;
  V_input::DoubleClick_catch = false;
  list.taken.Raise();
}
