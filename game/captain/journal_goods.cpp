/*
 * Gathers goods either from the stacks of the saved profile or from the wares of the known
 * harbours, and shows those that fit in the list. Write builds the list anew from Goods_ShowType
 * each time and keeps nothing of it but what it hands to Wares. ShowChosen takes the chosen entry,
 * fetches the harbours that deal in it, sorts them and lays them out. The harbours member carries
 * the data through these steps, so it has to be filled and sorted before ShowHarbours runs.
 */
#include "game/captain/journal_goods.h"

#include <algorithm>
#include <climits>
#include <tuple>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/captain/harbour_line.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/goods_description.h"
#include "game/outfit/goods_details.h"
#include "game/outfit/goods_list.h"
#include "game/save/saves_manager.h"

static const ComponentClass<JournalGoods, JournalPage> registered("JournalGoods");

void JournalGoods::Fields(FieldList& f) {
  JournalPage::Fields(f);
  f.Content("Wares", &JournalGoods::Wares);
  f.Content("Nothing", &JournalGoods::Nothing);
  f.Content("Drawing", &JournalGoods::Drawing);
  f.Content("Description", &JournalGoods::Description);
  f.Content("Harbour", &JournalGoods::Harbour);
  f.Content("NoHarbour", &JournalGoods::NoHarbour);
  f.Game("Goods_ShowType", &JournalGoods::Goods_ShowType);
  f.Operation("Goods_category", &JournalGoods::Goods_category);
  f.Operation("Goods_Show_Descr", &JournalGoods::Goods_Show_Descr);
  f.Operation("ShowChosen", &JournalGoods::ShowChosen);
}

namespace {

// Each kind once, wherever it lies.
List<GoodsEntry> Stowed(bool isAboard) {
  const SaveDataProfile& profile = *SavesManager::Profile();
  List<GoodsEntry> found;
  for (int stack = 0, stacks = profile.StackCount(); stack < stacks; ++stack) {
    int count = profile.itemCount[stack], index = profile.itemProduct[stack];
    // The index is tested before it is used in Tovars. Whatever is not in the Hold counts as
    // stored, so no stack turns up in both views.
    if (index < 0 || count < 1 || (profile.itemWhere[stack] == SaveDataProfile::Hold) != isAboard) continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[index];
    if (!goods.IsTownAll()) continue;
    // Kinds are told apart by their address in the one table of goods. Stacks of 30 and 20 of a
    // kind become one entry of 50, which keeps the index of the first stack.
    auto known = std::ranges::find(found, &goods, &GoodsEntry::goods);
    if (known == found.end())
      found.push_back({.goods = &goods, .count = count, .index = stack});
    else
      known->count = CappedSum(known->count, count);
  }
  return found;
}

List<GoodsEntry> ForSaleAnywhere() {
  List<GoodsEntry> found;
  // The 1 is no real amount; Write clears showsCount for this category.
  for (const Tovar* goods : KnownHarbours::Wares()) found.push_back({.goods = goods, .count = 1});
  return found;
}

}  // namespace

// ---- the list

void JournalGoods::OnEnabled() {
  // Set before the base class runs, because Write cuts its window to this many lines.
  lines = Wares->Room();
  JournalPage::OnEnabled();
}

void JournalGoods::Goods_category(int choose) {
  Goods_ShowType = choose;
  OpenFirst();
}

int JournalGoods::Write(int first) {
  List<GoodsEntry> all = Goods_ShowType == ForSale ? ForSaleAnywhere() : Stowed(Goods_ShowType == Aboard);
  // Wares come first, and then the kinds of equipment.
  std::ranges::stable_sort(all, {}, [](const GoodsEntry& entry) {
    return std::tuple(entry.goods->_Type, entry.goods->_SysIndex);
  });
  // Both ends are held within the list. With 10 kinds, 4 lines and first at 8, entries 8 and 9 are
  // shown; a first beyond the end gives an empty window.
  auto begin = all.begin() + std::min(first, all.Count()),
       end = begin + std::min<long>(lines, all.end() - begin);
  Nothing->SetActive(all.empty());
  constexpr int few = 8;
  Drawing->SetActive(!all.empty() && all.Count() <= few);
  Wares->Owner().SetActive(!all.empty());
  Wares->showsCount = Goods_ShowType != ForSale;
  Wares->Open({begin, end});
  // The number of all kinds, not only of those in the window.
  return all.Count();
}

// ---- the chosen goods

// Where he can sell what he has, fetch what he has stored, or buy what he wants: first on this sea.
void JournalGoods::SortHarbours() {
  std::ranges::stable_sort(harbours, {}, [this](const KnownHarbours::Dealings& one) {
    // False sorts before true, so harbours on this sea lead.
    bool isFar = !KnownHarbours::IsOnThisSea(*one.harbour);
    // A harbour that sells none sorts as the dearest: prices of 40, none and 30 come out as 30,
    // 40, none. Amounts that should be high are negated below.
    int price = one.price.value_or(INT_MAX);
    return Goods_ShowType == ForSale  ? std::tuple(isFar, price, -one.pays)
           : Goods_ShowType == Stored ? std::tuple(isFar, -one.stored, -one.pays)
                                      : std::tuple(isFar, -one.pays, price);
  });
}

void JournalGoods::ShowChosen() {
  const GoodsEntry* entry = Wares->Chosen();
  Description->Owner().SetActive(entry);
  if (!entry) return;
  Description->Show(*entry->goods);
  harbours = KnownHarbours::With(*entry->goods);
  SortHarbours();
  ShowHarbours();
}

void JournalGoods::ShowHarbours() {
  List<int> prices, payments;
  for (const KnownHarbours::Dealings& one : harbours) {
    if (one.price) prices.push_back(*one.price);
    if (one.pays > 0) payments.push_back(one.pays);
  }
  // Where all are the same, none stands out.
  auto isBest = [](const List<int>& all, int best, int offer) {
    // Of payments 5, 9 and 9 both nines are marked; of 7 and 7 none is, and neither is a single
    // offer.
    return offer == best && std::ranges::count(all, best) < all.Count();
  };
  int cheapest = prices.empty() ? 0 : std::ranges::min(prices);
  // The 0 only keeps max from an empty list. A harbour that pays nothing is not marked by it,
  // since the count in isBest is then 0 of 0.
  int dearest = payments.empty() ? 0 : std::ranges::max(payments);
  // Lines are only added here. Those left over from a longer list are hidden below and used again
  // later.
  while (Harbour.Count() < harbours.Count()) {
    const Object& first = Harbour[0]->Owner();
    Ref<Object> line = World::Copy(first, first.Parent());
    line->SetName("Harbour_" + ToText(Harbour.Count()));
    Harbour.push_back(line->Get<HarbourLine>());
  }
  for (int i = 0; i < Harbour.Count(); ++i) {
    Harbour[i]->Owner().SetActive(i < harbours.Count());
    if (i >= harbours.Count()) continue;
    const KnownHarbours::Dealings& one = harbours[i];
    Harbour[i]->Show(one, one.price && isBest(prices, cheapest, *one.price),
                     isBest(payments, dearest, one.pays));
  }
  NoHarbour->SetActive(harbours.empty());
}

void JournalGoods::Goods_Show_Descr() { GoodsDetails::Show(*Wares->Chosen()->goods); }
