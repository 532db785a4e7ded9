// What the shop has on offer just now, for how long, and for how much.

#include <algorithm>
#include <utility>

#include "engine/app/application.h"
#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/save_game.h"
#include "game/core/utc_time.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"
#include "game/store/price_text.h"
#include "game/store/purchaser.h"

namespace {

// Looked up at the first call, when the table has long been built. The row must exist, as the
// result of Find is used unchecked.
const Pack& ForNewcomers() {
  static const Pack& pack = *Pack::Find("bundle_starter_pack_2");
  return pack;
}

SaveDataPurchases& Purchases() { return SavesManager::Profile()->purchases; }

// ---- packs that are there for some hours, and perhaps for one visit more

bool wasSeen = false;  // in this run of the game, one that has a last chance
// Points into the table of packs and is compared by address. It isn't saved, so a last chance ends
// with the visit or with the run.
const Pack* onLastChance = nullptr;

const FreshStart fresh([] {
  wasSeen = false;
  onLastChance = nullptr;
});

double SecondsNow() { return TimeSpan(Clock::UtcNow().Ticks()).TotalSeconds(); }

// A pack whose time has not begun holds 0 here and so counts as over, until BeginVisit starts it.
bool IsTimeUp(const Pack& pack) {
  return pack.until && SecondsNow() >= Purchases().*pack.until && onLastChance != &pack;
}

// Starts the time once and leaves it alone afterwards, even when it has run out. With 48 hours the
// end lies at most 172,800 seconds ahead: a kept end 100,000 seconds ahead stays, one 200,000
// ahead is cut to 172,800.
void BeginTimeOf(const Pack& pack) {
  double &until = Purchases().*pack.until, longest = SecondsNow() + pack.hours * 3600.0;
  // One that began while the clock was ahead would be there for years.
  if (until != 0 && until <= longest) return;
  until = longest;
  SaveGame();
}

// Needs a run of the game in which the pack was not on offer yet, so that it can't come straight
// after the normal time. The saved mark makes it happen once for the profile.
void GiveLastChance(const Pack& pack) {
  if (!IsTimeUp(pack) || wasSeen || Purchases().starterPackLastChance == 1) return;
  Purchases().starterPackLastChance = 1;
  onLastChance = &pack;
  SaveGame();
}

// ---- packs of which there are only so many a week

Date Monday() {
  Date today = Clock::UtcNow().Midnight();
  // Goes back to the start of the week: a day of 1 takes off nothing, 3 takes off two days, and 0
  // takes off six.
  return today - TimeSpan::FromDays((today.DayOfWeek() + 6) % 7);
}

// The clock may have been ahead: another week than this one is over, be it a later one.
int BoughtThisWeek() {
  return Purchases().oldSaltWeeklyResetTicks == Monday().Ticks() ? Purchases().oldSaltWeeklyCount : 0;
}

// Three answers for each pack, in the order of the table, so two lists can be compared place by
// place. The table has rows, so an empty list can stand for no visit.
List<bool> ListOffers() {
  List<bool> offers;
  for (const Pack& pack : Pack::All()) {
    offers.push_back(Purchaser::IsOffered(pack));
    offers.push_back(Purchaser::IsInStock(pack));
    offers.push_back(Purchaser::IsPageOpen(pack));
  }
  return offers;
}

}  // namespace

void Purchaser::BeginVisit() {
  for (const Pack& pack : Pack::All()) {
    bool mayBegin = SavesManager::Profile()->tutorialAsked && !IsPurchased(pack);
    if (!pack.until || !mayBegin) continue;
    // The time has to begin before IsOffered is asked below, which would otherwise find it over.
    BeginTimeOf(pack);
    if (!pack.hasLastChance) continue;
    GiveLastChance(pack);
    wasSeen |= IsOffered(pack);
  }
  // Taken last, so that WatchOffers doesn't report what this visit has itself begun.
  Instance->shown = ListOffers();
}

void Purchaser::EndVisit() {
  onLastChance = nullptr;
  Instance->shown.clear();
}

void Purchaser::WatchOffers() {
  if (shown.empty()) return;
  List<bool> offers = ListOffers();
  // The new list is in place before anybody is told, and the old one is what gets compared.
  if (std::exchange(shown, offers) != offers) OffersChanged.Raise();
}

bool Purchaser::IsLastChance(const Pack& pack) { return onLastChance == &pack; }

bool Purchaser::IsPurchased(const Pack& pack) { return pack.bought && Purchases().*pack.bought == 1; }

bool Purchaser::IsOffered(const Pack& pack) {
  if (pack.isForSales || IsTimeUp(pack)) return false;
  // Asked only while Charges() holds; otherwise packs stay on offer without regard to IsSold.
  if (Charges() && !IsSold(pack)) return false;
  if (pack.limit == Pack::Limit::Once && IsPurchased(pack)) return false;
  if (pack.limit == Pack::Limit::FirstGold && Purchases().wasGoldPurchased) return false;
  // Whatever follows names must be in the table, as Find's answer is not checked.
  if (pack.follows && !IsPurchased(*Pack::Find(pack.follows))) return false;
  // Weekly packs wait until the newcomers' pack is gone. That one isn't weekly itself, so the call
  // goes no deeper than one step.
  return !pack.isWeekly || !IsOffered(ForNewcomers());
}

bool Purchaser::IsInStock(const Pack& pack) {
  return !pack.isWeekly || BoughtThisWeek() < VandrelokProperties::oldSaltWeeklyCountLimit;
}

void Purchaser::CountForWeek() {
  // The count must come before the ticks. The other way round, a count of 3 from last week would
  // pass for this week's and become 4 instead of 1.
  Purchases().oldSaltWeeklyCount = BoughtThisWeek() + 1;
  Purchases().oldSaltWeeklyResetTicks = Monday().Ticks();
}

std::optional<double> Purchaser::SecondsLeft(const Pack& pack) {
  // Out of stock, this counts down to next Monday in UTC: on a Wednesday at noon that is 4.5 days,
  // or 388,800 seconds.
  if (!IsInStock(pack)) return (Monday() + TimeSpan::FromDays(7) - Clock::UtcNow()).TotalSeconds();
  if (!pack.until || onLastChance == &pack) return {};
  return std::max(Purchases().*pack.until - SecondsNow(), 0.0);
}

List<Pack::Item> Purchaser::ContentsOf(const Pack& pack) {
  List<Pack::Item> contents;
  // Drops amounts that the server has set to 0, and unique goods that the captain has. The card
  // and Give can thus agree on what is handed over.
  for (const Pack::Item& item : pack.items)
    if (item.count > 0 && !(item.isUnique && HasAlready(item.id))) contents.push_back(item);
  return contents;
}

// Goods that still wait to be taken aboard count too, or a unique one could be given twice before
// it reaches the hold.
bool Purchaser::HasAlready(std::string_view goods) {
  auto isMeant = [&](const PendingGood& waiting) { return waiting.itemId == goods; };
  return SavesManager::Profile()->GetTowarCountUNIVERSAL(goods, SaveDataProfile::Hold) > 0 ||
         std::ranges::any_of(Purchases().pendingGoods, isMeant);
}

std::string Purchaser::PriceOf(const Pack& pack) {
  const Store::Product* product = Instance->store->Find(pack.id);
  std::string unknown = IsPageOpen(pack) ? "buy" : "store_no_answer";
  return RoundPriceIfLarge(V_Localization::GetTextLang(product ? product->price : unknown));
}

// ---- sales, which our server announces

namespace {

using Settings = NimbusRemoteSettings;

// Makes versions comparable as numbers: 1.2.3 goes through 1 and 102 to 10203. There is none
// unless exactly three parts are numbers from 0 to 999.
std::optional<int> NumberOfVersion(std::string_view version) {
  int number = 0;
  List<std::string> parts = Split(version, '.');
  for (const std::string& part : parts) {
    std::optional<int> value = ParseInt(part);
    if (!value || *value < 0 || *value > 999) return {};
    number = number * 100 + *value;
  }
  return parts.Count() == 3 ? std::optional(number) : std::nullopt;
}

bool IsForThisVersion() {
  if (Settings::UseSalesInShopForVersion.empty()) return true;
  List<std::string> bounds = Split(Settings::UseSalesInShopForVersion, '-');
  if (bounds.Count() != 2) return false;
  std::optional<int> own = NumberOfVersion(Application::Version()), from = NumberOfVersion(bounds[0]),
                     to = NumberOfVersion(bounds[1]);
  return own && from && to && *from <= *own && *own <= *to;
}

bool IsForThisPlayer() {
  Date now = UTCTime::GetTime(), installed = SavesManager::Profile()->analitics.FirstGameStartTime;
  auto after = [&](int days) { return installed + TimeSpan::FromDays(days); };
  // Here -1 leaves that side open. With 3 and 7, the sale runs from exactly three to exactly seven
  // days after the first start.
  int from = Settings::useSaleInShop_DaysAfterInstall_From, to = Settings::useSaleInShop_DaysAfterInstall_To;
  return installed >= Settings::useSaleInShop_DateInstall_From &&
         installed <= Settings::useSaleInShop_DateInstall_To && (from == -1 || now >= after(from)) &&
         (to == -1 || now <= after(to));
}

}  // namespace

std::optional<Purchaser::Sale> Purchaser::FindSale(const Pack& pack) {
  if (!UTCTime::timeFromNetwork || !IsForThisVersion() || !IsForThisPlayer()) return {};
  // Each entry holds the pack's id, the id of the cheaper one and a text for the sale. Malformed
  // entries are passed over, and the first whose cheaper pack is sold wins.
  for (const std::string& entry : Split(Settings::useSalesInShop, ';')) {
    List<std::string> parts = Split(entry, ':');
    if (parts.Count() != 3 || parts[0] != pack.id) continue;
    if (const Pack* cheaper = Pack::Find(parts[1]); cheaper && IsSold(*cheaper))
      return Sale{cheaper, parts[2]};
  }
  return {};
}

const Pack* Purchaser::OnSale() {
  // The profile is checked first because IsOffered reads the purchases in it.
  if (!SavesManager::Profile() || !Charges()) return nullptr;
  auto isCheaper = [](const Pack& pack) { return IsOffered(pack) && FindSale(pack); };
  auto pack = std::ranges::find_if(Pack::All(), isCheaper);
  return pack == Pack::All().end() ? nullptr : &*pack;
}
