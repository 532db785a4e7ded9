/*
 * Tells what one piece of some goods costs or brings in a town, and how that stands against the
 * usual price. DealsFor decides first whether they are bought, sold or neither; buying comes first
 * where both are possible. From the price follow the difference, the verdict and the colour, and a
 * known harbour that pays more takes the place of the verdict. PredlogItem reads the active state
 * that Show leaves on the object.
 */
#include "game/outfit/price_here.h"

#include <optional>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/core/extensions.h"
#include "game/events/events.h"
#include "game/events/known_harbours.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_here.h"

static const ComponentClass<PriceHere, UiPart> registered("PriceHere");

void PriceHere::Fields(FieldList& f) {
  f.Content("Number", &PriceHere::Number);
  f.Content("Verdict", &PriceHere::Verdict).Optional();
  f.Content("Arrow", &PriceHere::Arrow);
  f.Content("good", &PriceHere::good);
  f.Content("bad", &PriceHere::bad);
  f.Content("usual", &PriceHere::usual);
}

static bool IsWare(const Tovar& goods) {
  return goods._Type == KOR_global::SlotType::NONE && goods._Price_SELL > 0;
}

// What costs less than usual, and still more than others pay for it.
static bool BringsNothing(const Tovar& goods, int price) {
  // With a usual price of 20 and a selling price of 12, paying 15 is a bargain that still brings
  // no gain.
  return IsWare(goods) && price < goods._Price && price >= goods._Price_SELL;
}

static std::string TellOf(const KnownHarbours::Dealings& buyer) {
  std::string words = FillPlaceholder(V_Localization::GetTextLines({"sells_elsewhere"}), 1,
                                      Int32Extensions::ToStringWithThousands(buyer.pays));
  return FillPlaceholder(words, 0, V_Localization::GetTextLang(buyer.harbour->NAME));
}

// Nobody pays half a coin for one. So what is cheap is judged by ten of them, and of what costs next to
// nothing these are told.
static bool IsCheap(int price) { return price < 100; }
static int PriceOfTen(const Tovar& goods) { return ConfigPanel::PriceToBuy(goods, 10); }
static std::string TellOfTen(const Tovar& goods) {
  return FillPlaceholder(V_Localization::GetTextLang("price_of_ten"), 0,
                         Int32Extensions::ToStringWithThousands(PriceOfTen(goods)));
}
static int MoreThanUsual(const Tovar& goods, int price) {
  int usual = goods._Price;
  // If one costs 3 as usual but ten cost 34, the difference is 34 - 30 = 4, and the goods count as
  // dear. The result is on two scales, for one or for ten, so only its sign may be used.
  return IsCheap(price) ? PriceOfTen(goods) - 10 * usual : price - usual;
}

void PriceHere::Show(const Tovar& goods, GoodsPlace place) const {
  Deals deals = DealsFor(goods, place, Events::townState);
  Owner().SetActive(deals.buy || deals.sell);
  // What isn't traded leaves here with its old texts, which are hidden along with the object.
  if (!deals.buy && !deals.sell) return;

  int price = deals.buy ? ConfigPanel::PriceToBuy(goods, 1) : ConfigPanel::PriceToSell(goods);
  int more = deals.buy ? MoreThanUsual(goods, price) : price - goods._Price_SELL.Get();
  std::optional<KnownHarbours::Dealings> buyer;
  if (IsWare(goods)) buyer = KnownHarbours::BestBuyer(goods);
  bool paysElsewhere = buyer && buyer->pays > price;
  bool bringsNothing = deals.buy && !paysElsewhere && BringsNothing(goods, price);
  // A buyer elsewhere makes buying good even at a raised price; when selling, only the price here
  // counts.
  bool isGood = deals.buy ? paysElsewhere || more < 0 : more > 0;
  constexpr const char* verdicts[][3] = {{"pays_little", "pays_usual", "pays_well"},
                                         {"price_cheap", "price_usual", "price_dear"}};
  // The first index is 1 for buying and 0 for selling, the second is 0, 1 or 2 for less, usual or
  // more. Buying below the usual price gives [1][0], "price_cheap".
  const char* verdict = verdicts[deals.buy][(more > 0) - (more < 0) + 1];
  if (bringsNothing) verdict = "price_little_lower";
  // For small prices rounding hides much: at 3 for one and 34 for ten, the price of ten is told.
  bool isToldByTen = deals.buy && price < 10 && PriceOfTen(goods) != 10 * price;
  Number->SetText(Int32Extensions::ToStringWithThousands(price));
  Arrow->color = (more == 0 && !isGood) || bringsNothing ? usual : isGood ? good : bad;
  if (Verdict) {
    Verdict->SetText(paysElsewhere ? TellOf(*buyer)
                     : isToldByTen ? TellOfTen(goods)
                                   : V_Localization::GetTextLang(verdict));
    Verdict->color = Arrow->color;
  }
  // Without a word beside it, it says only what matters.
  Arrow->Owner().SetActive(more != 0 && (Verdict || !bringsNothing));
  // The arrow is turned upside down for a price below the usual one.
  Arrow->Owner().SetLocalEuler({0, 0, more > 0 ? 0.0f : 180.0f});
}
