/*
 * Finds the one control to press next towards a deal, judged anew at each call from what the trade
 * screen shows. No progress is stored, so a player who closes the list, opens that of another
 * place or picks other goods is pointed to the step that is now wanting.
 */
#include "game/tutorial/goods_way.h"

#include "engine/interface/control.h"
#include "engine/interface/toggle.h"
#include "engine/scene/object.h"
#include "game/catalogue/tovar.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/predlog_item.h"
#include "game/save/save_data_profile.h"
#include "game/trade/trum_managment_new.h"
#include "game/trade/ui_hold.h"
#include "game/tutorial/town_screen.h"

namespace {

const Ref<Object>& TileOf(GoodsPlace place) {
  const Trum_managment_new& tiles = *Trum_managment_new::singletone;
  return place == GoodsPlace::Hold ? tiles.Trum : place == GoodsPlace::Market ? tiles.Market : tiles.Storage;
}

// Not the first one, which is only their template.
Ref<Object> CellOf(const UI_Hold& list, const char* goods) {
  for (const Ref<PredlogItem>& cell : list.ItemList->GetAllBelow<PredlogItem>())
    if (cell->GetTovar() && cell->GetTovar()->_ID == goods) return cell->Owner();
  return nullptr;
}

bool CanPay(const Tovar& goods, int amount) {
  return ConfigPanel::Profile().IsEnoughPiastres(ConfigPanel::PriceToBuy(goods, amount), false);
}

}  // namespace

static bool IsListOpen() { return UI_Hold::singletne && UI_Hold::singletne->Owner().IsActive(); }

// GoodsPlace and WindowType are cast into one another and must number the places alike.
Ref<Object> GoodsWay::ToOpenList() {
  return IsListOpen() ? TileOf(static_cast<GoodsPlace>(UI_Hold::WindowType))->Child("Open") : nullptr;
}

Ref<Object> GoodsWay::Next() const {
  Ref<UI_Hold> list = UI_Hold::singletne;
  if (!IsListOpen()) return TileOf(place)->Child("Open");
  if (UI_Hold::WindowType != static_cast<int>(place)) return TownScreen::WayBack();
  if (!PredlogItem::CURRENT || PredlogItem::CURRENT->_ID != goods) {
    Ref<Object> cell = CellOf(*list, goods);
    // If no cell carries the goods, he is sent to the first category.
    return cell ? cell : list->Trum_Categories[0]->Owner();
  }
  // Ten wanted from the market with money for fewer falls back to the button for one; in hold and
  // storage the purse is not asked.
  bool isOne = amount == 1 || (place == GoodsPlace::Market && !CanPay(*PredlogItem::CURRENT, amount));
  const Ref<Button>& amountButton = isOne ? list->AmountLeftBTN : list->AmountCenterBTN;
  bool isToChoose = amountButton->Owner().IsActive() && !amountButton->Owner().Child("Chosen")->IsActive();
  // An amount that is already chosen, or whose button is hidden, leads straight on to the deal.
  return (isToChoose ? amountButton : (*list).*deal)->Owner();
}
