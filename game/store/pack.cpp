/*
 * Holds the table of all that the shop sells, and finds rows in it by either of their ids. A row
 * ties a pack to its own fields of the saved purchases through member pointers, so the code that
 * offers and grants packs can treat all rows alike. Amounts are either fixed or read through a
 * pointer to a setting at the moment of use. The table is constant and lives as long as the
 * program, so callers may keep pointers to its rows and compare them by address.
 */
#include "game/store/pack.h"

#include <algorithm>

#include "game/catalogue/towar_list_load.h"
#include "game/save/profile_records.h"
#include "game/services/vandrelok_properties.h"

namespace {

using Item = Pack::Item;
using Bought = SaveDataPurchases;
using Amounts = VandrelokProperties;
using enum Pack::Limit;

// PackNumber takes a number or an address. Gold(35000) stays as it is, while
// Gold(&Amounts::oldSaltGold) gives whatever the setting holds when it is read, so the same row
// can yield another amount later.
Item Gold(PackNumber count) { return {Tovar::PiastresId, count}; }
Item Scrolls(PackNumber count) { return {TowarListLoad::ID_Xp_point, count}; }
Item Silk(PackNumber count) { return {TowarListLoad::ID_Silk, count}; }
// The count stays 1. Purchaser::ContentsOf leaves such an item out when the captain has one or one
// is waiting, and TakeAboard drops it without adding when one has reached the hold meanwhile.
Item Unique(const char* id) { return {.id = id, .isUnique = true}; }

// The order counts: ListOffers and the shop follow it, and OnSale takes the first match. A row
// limited to Once, or named by another's follows, needs bought, or IsPurchased stays false: the
// first would never go, the second never make way. So bundle_old_salt sets its mark, leaves the
// shop, and lets bundle_old_salt_2 in. A row with until needs hours as well. An id must hold no
// space, colon or semicolon, because paid orders are split at spaces and the server's sales at the
// other two.
const List<Pack> packs = {
    {.id = "bundle_starter_pack_2",
     .itemId = "com.vandrelok.game.brisvel.starter_2",
     .category = ECategory::SpecialOffers,
     .source = "NewStarterPack",
     .items = {Scrolls(&Amounts::starterPackScrolls),
               Gold(&Amounts::starterPackGold),
               {"Sails02"},
               {"Hull03"},
               {"Guns02"},
               {"Zoom03"}},
     .limit = Once,
     .isForever = true,
     .discount = 90,
     .scrollSource = "StarterPack",
     .bought = &Bought::newStarterPackPurchased,
     .until = &Bought::newStarterPackExpireTime,
     .hours = &Amounts::starterPackTimeLimitHours},
    {.id = "bundle_old_salt",
     .itemId = "com.vandrelok.game.brisvel.oldsalt",
     .category = ECategory::SpecialOffers,
     .source = "OldSaltV1",
     .items = {Gold(&Amounts::oldSaltGold),
               Unique("ShipL2"),
               Unique("Sails04"),
               Unique("Hull04"),
               Unique(TowarListLoad::ID_ExperimentalCannon),
               {"CannonballExperimental", 1000}},
     .limit = Once,
     .isWeekly = true,
     .discount = 50,
     .bought = &Bought::oldSaltV1Purchased},
    {.id = "bundle_old_salt_2",
     .itemId = "com.vandrelok.game.brisvel.oldsalt_2",
     .category = ECategory::SpecialOffers,
     .source = "OldSaltV2",
     .items = {Gold(&Amounts::oldSaltGold2),
               {"Sails04"},
               {"Hull04"},
               {TowarListLoad::ID_ExperimentalCannon},
               {"CannonballExperimental", 1000}},
     .isWeekly = true,
     .discount = 30,
     .follows = "bundle_old_salt"},

    {.id = "bundle_starter_pack",
     .itemId = "com.vandrelok.game.brisvel.starter",
     .category = ECategory::Bundle,
     .source = "StarterPack",
     .items = {Unique("ShipS3"), {"Hull03"}, {"Sails02"}, {"Guns02"}, {"Zoom03"}, Gold(35000)},
     .limit = Once,
     .isForever = true,
     .bought = &Bought::starterPackPurchased,
     .until = &Bought::starterPackTimeStamp,
     .hours = 48,
     .hasLastChance = true},
    {.id = "temporaryoffer1",
     .itemId = "com.vandrelok.game.brisvel.temporaryoffer1",
     .category = ECategory::Bundle,
     .source = "NewBundle0",
     .items = {Scrolls(&Amounts::offer1Scrolls), Gold(&Amounts::offer1Gold), Silk(&Amounts::offer1Silk),
               Unique("ShipS1")},
     .limit = Once,
     .discount = 50,
     .bought = &Bought::temporaryOffer1Purchased},
    {.id = "temporaryoffer2",
     .itemId = "com.vandrelok.game.brisvel.temporaryoffer2",
     .category = ECategory::Bundle,
     .source = "TemporaryOffer2",
     .items = {Scrolls(&Amounts::offer2Scrolls), Gold(&Amounts::offer2Gold), Silk(&Amounts::offer2Silk),
               Unique("ShipM1")},
     .limit = Once,
     .discount = 50,
     .bought = &Bought::temporaryOffer2Purchased},
    {.id = "temporaryoffer3",
     .itemId = "com.vandrelok.game.brisvel.temporaryoffer3",
     .category = ECategory::Bundle,
     .source = "TemporaryOffer3",
     .items = {Scrolls(&Amounts::offer3Scrolls), Gold(&Amounts::offer3Gold), Silk(&Amounts::offer3Silk),
               Unique("ShipM2")},
     .limit = Once,
     .discount = 60,
     .bought = &Bought::temporaryOffer3Purchased},
    {.id = "temporaryoffer4",
     .itemId = "com.vandrelok.game.brisvel.temporaryoffer4",
     .category = ECategory::Bundle,
     .source = "TemporaryOffer4",
     .items = {Scrolls(&Amounts::offer4Scrolls), Gold(&Amounts::offer4Gold), Silk(&Amounts::offer4Silk),
               Unique("ShipGaleoDLC")},
     .limit = Once,
     .discount = 70,
     .bought = &Bought::temporaryOffer4Purchased},
    {.id = "regularoffer1",
     .itemId = "com.vandrelok.game.brisvel.regularoffer1",
     .category = ECategory::Bundle,
     .source = "RegularOffer1",
     .items = {Scrolls(&Amounts::regOffer1Scrolls), Gold(&Amounts::regOffer1Gold)},
     .bought = &Bought::regularOffer1Purchased,
     .follows = "temporaryoffer1"},
    {.id = "regularoffer2",
     .itemId = "com.vandrelok.game.brisvel.regularoffer2",
     .category = ECategory::Bundle,
     .source = "RegularOffer2",
     .items = {Scrolls(&Amounts::regOffer2Scrolls), Gold(&Amounts::regOffer2Gold),
               Silk(&Amounts::regOffer2Silk)},
     .bought = &Bought::regularOffer2Purchased,
     .follows = "temporaryoffer2"},
    {.id = "regularoffer3",
     .itemId = "com.vandrelok.game.brisvel.regularoffer3",
     .category = ECategory::Bundle,
     .source = "RegularOffer3",
     .items = {Scrolls(&Amounts::regOffer3Scrolls), Gold(&Amounts::regOffer3Gold),
               Silk(&Amounts::regOffer3Silk)},
     .bought = &Bought::regularOffer3Purchased,
     .follows = "temporaryoffer3"},
    {.id = "regularoffer4",
     .itemId = "com.vandrelok.game.brisvel.regularoffer4",
     .category = ECategory::Bundle,
     .source = "RegularOffer4",
     .items = {Scrolls(&Amounts::regOffer4Scrolls), Gold(&Amounts::regOffer4Gold),
               Silk(&Amounts::regOffer4Silk)},
     .bought = &Bought::regularOffer4Purchased,
     .follows = "temporaryoffer4"},

    {"cash_bundle_100k",
     "com.vandrelok.game.brisvel.100k",
     ECategory::Cash,
     "BuyCache",
     {Gold(100'000)},
     FirstGold},
    {"cash_bundle_300k", "com.vandrelok.game.brisvel.300", ECategory::Cash, "BuyCache", {Gold(300'000)}},
    {"cash_bundle_500k", "com.vandrelok.game.brisvel.500", ECategory::Cash, "BuyCache", {Gold(500'000)}},
    {"cash_bundle_1m", "com.vandrelok.game.brisvel.1m", ECategory::Cash, "BuyCache", {Gold(1'000'000)}},
    {.id = "cash_bundle_500k_sale30",
     .itemId = "com.vandrelok.game.brisvel.500.sale1",
     .category = ECategory::Cash,
     .source = "BuyCache",
     .items = {Gold(500'000)},
     .isForSales = true},
    {.id = "cash_bundle_500k_sale50",
     .itemId = "com.vandrelok.game.brisvel.500.sale2",
     .category = ECategory::Cash,
     .source = "BuyCache",
     .items = {Gold(500'000)},
     .isForSales = true},
    {.id = "cash_bundle_1m_sale30",
     .itemId = "com.vandrelok.game.brisvel.1m.sale1",
     .category = ECategory::Cash,
     .source = "BuyCache",
     .items = {Gold(1'000'000)},
     .isForSales = true},
    {.id = "cash_bundle_1m_sale50",
     .itemId = "com.vandrelok.game.brisvel.1m.sale2",
     .category = ECategory::Cash,
     .source = "BuyCache",
     .items = {Gold(1'000'000)},
     .isForSales = true},
};

}  // namespace

// Gives the table itself and no copy. Pointers taken from it, such as the one for the last chance,
// are compared by address and would not match the rows of a copy.
const List<Pack>& Pack::All() { return packs; }

// Compares the text of the ids, not their addresses, and gives the first match. Ids from outside,
// as in the server's sales, may give null and need a check; GrantOne and IsOffered use the answer
// unchecked, so the ids they pass must be in the table.
const Pack* Pack::Find(std::string_view id) {
  auto pack = std::ranges::find(packs, id, &Pack::id);
  return pack == packs.end() ? nullptr : &*pack;
}

// The same search by the other id. Neither id can be worked out from the other:
// cash_bundle_500k_sale30 ends in sale1 here, and cash_bundle_300k in a plain 300. A new row must
// therefore spell out both, each different from those of the other rows, as a second row with the
// same id would never be found.
const Pack* Pack::FindItem(std::string_view itemId) {
  auto pack = std::ranges::find(packs, itemId, &Pack::itemId);
  return pack == packs.end() ? nullptr : &*pack;
}
