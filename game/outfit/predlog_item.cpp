/*
 * Shows one entry of a goods list as a compartment and passes clicks on it back to that list. Show
 * stores the goods first, and the later steps and methods read them from there; null goods make an
 * empty compartment whose button is disabled. ClickOnMe chooses the entry in the list above it,
 * and raises the list's taken event when the click means more than choosing.
 */
#include "game/outfit/predlog_item.h"

#include <cmath>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/interface/control.h"
#include "engine/interface/cursor_ways.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/control/v_input.h"
#include "game/core/extensions.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_here.h"
#include "game/outfit/goods_list.h"
#include "game/outfit/price_here.h"
#include "game/outfit/small_item_image_setup.h"

static const ComponentClass<PredlogItem> registered("PredlogItem");
static const FreshStart fresh([] { PredlogItem::CURRENT = nullptr; });

void PredlogItem::Fields(FieldList& f) {
  f.Content("Chosen", &PredlogItem::Chosen);
  f.Content("FirstSign", &PredlogItem::FirstSign);
  f.Content("SecondSign", &PredlogItem::SecondSign);
  f.Content("Icon", &PredlogItem::Icon);
  f.Content("Amount", &PredlogItem::Amount);
  f.Content("Price", &PredlogItem::Price).Optional();
  f.Content("Load", &PredlogItem::Load).Optional();
  f.Content("aside", &PredlogItem::aside);
  f.Content("Wanted", &PredlogItem::Wanted);
  f.Content("Asked", &PredlogItem::Asked);
  f.Content("Better", &PredlogItem::Better);
  f.Content("Upgrade", &PredlogItem::Upgrade);
  f.Game("MyIndex_Slot", &PredlogItem::MyIndex_Slot);
  f.Game("MyIndex_Item", &PredlogItem::MyIndex_Item);
  f.Operation("ClickOnMe", &PredlogItem::ClickOnMe);
}

void PredlogItem::Show(const GoodsEntry& entry, int item, const GoodsList& list) {
  goods = entry.goods;
  MyIndex_Slot = entry.index;
  MyIndex_Item = item;
  ConfigPanel::SetIconTovar(goods, Icon, true);
  Amount->SetText(goods && list.showsCount ? ToText(entry.count) : "");
  // The number stands beside the picture.
  Icon->Rectangle().SetAnchoredPosition(
      {list.showsCount ? -aside : 0, Icon->Rectangle().AnchoredPosition().y});
  Wanted->SetActive(entry.isWanted);
  Asked->SetActive(entry.isAsked);
  Better->SetActive(entry.isBetter);
  Upgrade->DetectSmallImage(goods);
  // Load is written only in TellPrice, which uses it without a check, so a compartment with Price
  // needs Load as well.
  if (Price) TellPrice(list.place, entry.count);
  // What is empty looks as ever, and cannot be touched.
  Get<Button>()->SetEnabled(goods);
}

void PredlogItem::TellPrice(GoodsPlace place, int count) const {
  Price->Owner().SetActive(false);
  if (goods) Price->Show(*goods, place);
  // PriceHere switches its own object on only where the goods are traded, so its state is the
  // answer. It was switched off above because an empty compartment never asks it.
  bool isTraded = Price->Owner().IsActive();
  Load->Owner().Parent()->SetActive(goods && !isTraded);
  if (!goods || isTraded) return;
  // Mass is kept in hundredths: three pieces of 250 weigh 7.5. The leading 1.0 makes the whole
  // product a double, so it neither overflows an int nor loses its fraction.
  double load = 1.0 * goods->_Mass * count / 100;
  Load->SetText(TextFormatting::Decimal(ToText(load)));
}

void PredlogItem::Mark(bool isChosen) const {
  Chosen->SetActive(isChosen);
  if (Get<LeadsCursor>() || Get<ChosenByCursor>()) Get<Button>()->cursorBegins = isChosen;
}

void PredlogItem::ShowSigns(const Tovar* first, const Tovar* second) const {
  // Without the first check, an empty compartment would match a comparison that has no goods on
  // one side.
  FirstSign->SetActive(goods && goods == first);
  SecondSign->SetActive(goods && goods == second);
}

// Keys and pad choose it by coming here: their press means more, unless he might regret it.
void PredlogItem::ClickOnMe() {
  GoodsList& list = *Owner().GetAbove<GoodsList>();
  // This has to be read before Choose below, which would make this entry the chosen one and let
  // any double click pass.
  bool isSecondTap = V_input::DoubleClick_catch && list.Chosen() && list.Chosen()->goods == goods;
  bool isPressed = Input::Confirms() && V_input::singletone->Gamepad_Cursor->IsShown();
  list.Choose(MyIndex_Item);
  // A second tap on the same goods takes them in any case. A confirming press takes them at once
  // only if they are better; otherwise it just chooses.
  if (!isSecondTap && !(isPressed && list.Chosen()->isBetter)) return;
  // The double click is used up here, so that it doesn't count again for whatever the event opens.
  V_input::DoubleClick_catch = false;
  list.taken.Raise();
}
