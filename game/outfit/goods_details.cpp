/*
 * Opens the window that describes one good, and adds to its own numbers what the captain has of it
 * and what this town asks and pays. The static Show finds the window in the scene and passes the
 * goods to Open, which remembers them so that a change of language can build the texts again.
 */
#include "game/outfit/goods_details.h"

#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/core/extensions.h"
#include "game/events/events.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_description.h"
#include "game/outfit/goods_here.h"
#include "game/outfit/goods_numbers.h"
#include "game/save/save_data_profile.h"

static const ComponentClass<GoodsDetails> registered("GoodsDetails");

void GoodsDetails::Fields(FieldList& f) { f.Content("Description", &GoodsDetails::Description); }

void GoodsDetails::OnCreated() {
  V_Localization::LanguageChanged.Add(this, [this] {
    // Nothing is shown before the first Open. A hidden window can wait, since the next Open
    // translates afresh.
    if (shown && Owner().IsActive()) Open(*shown);
  });
}

void GoodsDetails::Show(const Tovar& goods) { World::First<GoodsDetails>(Among::All)->Open(goods); }

// What it is, how many he has, and what the town asks and pays.
static List<GoodsLine> AllLinesOf(const Tovar& goods) {
  List<GoodsLine> lines = LinesOf(goods);
  auto tell = [&lines](const char* name, int number) {
    lines.push_back({V_Localization::GetTextLang(name), Int32Extensions::ToStringWithThousands(number)});
  };
  const TownState& town = Events::townState;
  int aboard = ConfigPanel::Profile().GetTowarCountUNIVERSAL(goods._SysIndex, SaveDataProfile::Hold);
  if (aboard > 0) tell("goods_aboard", aboard);
  if (town.sales.IndexOf(&goods) >= 0 && DealsFor(goods, GoodsPlace::Market, town).buy)
    tell("goods_cost_here", ConfigPanel::PriceToBuy(goods, 1));
  // Asked as if the goods were in the hold, so the town's price is told even when he has none
  // aboard.
  if (DealsFor(goods, GoodsPlace::Hold, town).sell) tell("goods_bring_here", ConfigPanel::PriceToSell(goods));
  return lines;
}

void GoodsDetails::Open(const Tovar& goods) {
  // The pointer is kept beyond this call, so the goods must outlive it.
  shown = &goods;
  Owner().SetActive(true);
  Description->Show(goods, AllLinesOf(goods));
}
