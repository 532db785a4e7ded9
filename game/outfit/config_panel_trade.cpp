// What changes hands in a town, goes ashore, or overboard.

#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/v_sound_music.h"
#include "game/events/events.h"
#include "game/events/gold_rush_event.h"
#include "game/events/prices.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_numbers.h"
#include "game/save/profile_news.h"
#include "game/save/saves_manager.h"
#include "game/ui/v_message.h"

namespace {

using KOR_global::SlotType;

constexpr int Hold = SaveDataProfile::Hold;

SaveDataProfile& Profile() { return ConfigPanel::Singleton->Profile(); }

// ---- reports

// By kind of goods.
constexpr const char* KindNames[] = {
    "NONE",          "Parus",       "Guns",       "Case",          "Zoom",          "Artefact",
    "Canon",         "Canonballs",  "Flag",       "Herb",          "Team_Canon",    "Team_Parus",
    "Team_Abordage", "Team_wunded", "Case_color", "decor_aura",    "decor_water",   "decor_patch",
    "decor_nose",    "decor_bort",  "SHIP",       "Officer_Canon", "Officer_Parus", "Officer_Abordage",
    "XP_poin",       "ALL",         "ALL_decor",  "Fraction"};

// The kind's number is the index into KindNames, so that table must keep the order of SlotType and
// needs an entry for a new kind. Number 6 gives "Buy_Canon" for a purchase.
std::string Named(const char* deal, const Tovar& goods) {
  return std::string(deal) + KindNames[static_cast<int>(goods._Type)];
}

// Other goods pass without a report, so callers need not check what they hand in.
void ReportSilk(const Tovar& goods, const char* target, int count) {
  if (goods._ID == TowarListLoad::ID_Silk) Analytics::EventSilkSpend(target, count);
}

// ---- what some goods cost beside gold

List<GoodsChange> Barter(const Tovar& tovar, int value) {
  // One entry for each kind of goods asked, already negative so that the list can be applied as a
  // change: 3 pieces at 2 of something each give -6. The product is made in 64 bits, so it cannot
  // overflow before CappedInt gets it. Without a barter price the list is empty.
  List<GoodsChange> given;
  for (int i = 0; i < tovar._Price_TOW.Count(); ++i)
    given.push_back(
        {tovar._Price_TOW[i]->_SysIndex, -CappedInt(1LL * value * tovar._Price_TOW_cnt[i]), Hold});
  return given;
}

void TellOfMissingGoods(const Tovar& tovar, int value) {
  V_Message::ShowMessage(V_Localization::GetTextLang("Not_enought_mtrl") + TellOfLacking(tovar, value), "ok");
}

// ---- between hold and warehouse

bool IsInReach(int where) {
  // The hold is within reach everywhere, a warehouse just in its own town and while that town
  // offers storage.
  return where == Hold || (Events::InTown_serv_storage && where == Events::InTown_SAVEINDEX);
}

bool Move(const Tovar& tovar, int value, int from, int to) {
  if (value < 1 || !IsInReach(from) || !IsInReach(to)) return false;
  // Counted before the change, to tell two refusals apart: with enough to spare, the receiving
  // side is reported as refusing; with too little, the move fails quietly.
  bool isThere = Profile().GetSpareTowarCount(tovar._SysIndex, from) >= value;
  // Taking and giving go in one call, so a single answer covers both.
  if (!Profile().ChangeGoods({{tovar._SysIndex, -value, from}, {tovar._SysIndex, value, to}})) {
    if (isThere) ProfileNews::GoodsRefused.Raise(to);
    return false;
  }
  ConfigPanel::RecalcMass();
  return true;
}

// In one change: the ship's numbers follow but once.
void MoveAll(int from, int to, bool (*mayGo)(const Tovar&)) {
  if (!IsInReach(from) || !IsInReach(to)) return;
  SaveDataProfile& profile = Profile();
  List<GoodsChange> all;
  for (int stack = 0, stacks = profile.StackCount(); stack < stacks; ++stack) {
    int goods = profile.itemProduct[stack], count = profile.itemCount[stack];
    // Skips empty stacks, and those that FindStack does not give for this place, such as stacks
    // lying elsewhere.
    if (goods < 0 || count < 1 || profile.FindStack(goods, from) != stack) continue;
    if (!mayGo(TowarListLoad::singletone->Tovars[goods])) continue;
    const GoodsChange move[] = {{goods, -count, from}, {goods, count, to}};
    // Each kind is tested by itself, so one that cannot go does not hold back the rest.
    if (profile.CanChangeGoods(move)) all.insert(all.end(), std::begin(move), std::end(move));
  }
  profile.ChangeGoods(all);
  ConfigPanel::RecalcMass();
}

}  // namespace

// ---- prices

int ConfigPanel::PriceToBuy(const Tovar& tovar, int value) {
  return Prices::ToBuy(tovar, value, Events::InTown_serv_OFFER);
}

// For one piece: the seller multiplies it by the amount, while PriceToBuy is given the amount and
// answers for the whole lot.
int ConfigPanel::PriceToSell(const Tovar& tovar) {
  return Prices::ToSell(tovar, Events::GetSellOffer(tovar), Singleton->Profile().map.currentMapNumber);
}

// ---- deals

void ConfigPanel::Chime() { V_Sound_Music::PlayClipAt(Singleton->BuySound, {}, 0.6f, 3, 25); }

bool ConfigPanel::BUY_TOVAR_MOBILE(const Tovar& tovar, int value) {
  // If the barter is there, it was gold that was lacking; otherwise the missing goods are named,
  // even when gold is short too. The references stay good because the other overload calls this
  // before it returns.
  return BUY_TOVAR_MOBILE(tovar, value, {this, [&tovar, value] {
                                           HasBarterFor(tovar, value) ? NotEnoughtPiastrsMessage()
                                                                      : TellOfMissingGoods(tovar, value);
                                         }});
}

bool ConfigPanel::BUY_TOVAR_MOBILE(const Tovar& tovar, int value, V_delegate onNotEnoughResources) {
  if (!Events::InTown || value < 1) return false;
  SaveDataProfile& profile = Profile();
  List<GoodsChange> barter = Barter(tovar, value), changes = barter;
  changes.push_back({tovar._SysIndex, value, Hold});
  int price = PriceToBuy(tovar, value);
  // What he gives is tested apart from what he gets, so that being unable to pay and having the
  // goods refused lead to different messages. Nothing has changed hands yet.
  if (!profile.CanChangeGoods(barter) || !profile.IsEnoughPiastres(price, false)) {
    onNotEnoughResources();
    return false;
  }
  // The barter alone has passed, so a refusal now comes from adding what he buys.
  if (!profile.CanChangeGoods(changes)) {
    ProfileNews::GoodsRefused.Raise(Hold);
    return false;
  }

  profile.ChangePiastres(-price, true, false);
  profile.ChangeGoods(changes, tovar._Type != SlotType::SHIP);
  Analytics::EventPiastrOut(Named("Buy_", tovar), price);
  if (tovar._Type == SlotType::Artefact) Analytics::IncArtefacts(tovar._ID);
  // `by` is negative here: it is told as a loss, and turned round for the report, which wants an
  // amount.
  for (const GoodsChange& given : barter) {
    const Tovar& goods = TowarListLoad::singletone->Tovars[given.goods];
    TellOfGoods(goods, given.by);
    ReportSilk(goods, "ShipUpdate", -given.by);
  }
  TellOfGoods(tovar, value);
  RecalcMass();
  Chime();
  return true;
}

bool ConfigPanel::SELL_Selected_Mobile(const Tovar& tovar, int amount, int where) {
  if (!Events::InTown || amount < 1 || !IsInReach(where) || !tovar.CanGetRidOf()) return false;
  SaveDataProfile& profile = Profile();
  // 3,000,000 pieces at 1,000 make 3,000,000,000, more than an int holds, hence the 64-bit product
  // before capping.
  int gold = CappedInt(1LL * amount * PriceToSell(tovar));
  // Taking the goods is also the test that they are there; gold is paid out after it has
  // succeeded.
  if (!profile.ChangeGoods({{tovar._SysIndex, -amount, where}})) return false;

  profile.ChangePiastres(gold, true, false);
  Analytics::EventPiastrIn(Named("Sell_", tovar), gold);
  ReportSilk(tovar, "MarketSale", amount);
  if (tovar._Type == SlotType::NONE)
    profile.statistics.totalTrade = CappedSum(profile.statistics.totalTrade, amount);
  TellOfGoods(tovar, -amount);
  GoldRushEvent::OnGoodsSold(tovar, amount);
  RecalcMass();
  Chime();
  return true;
}

// ---- ashore, aboard, overboard

bool ConfigPanel::Click_To_STORAGE(const Tovar& tovar, int value) {
  // Goods that may not be thrown away stay aboard too. Coming back from the warehouse has no such
  // condition.
  return !tovar._CantThrowAway && Move(tovar, value, Hold, Events::InTown_SAVEINDEX);
}

bool ConfigPanel::Click_To_TRUM(const Tovar& tovar, int value) {
  return Move(tovar, value, Events::InTown_SAVEINDEX, Hold);
}

bool ConfigPanel::Click_Throw_Away(const Tovar& tovar, int value) {
  // Either permission is enough, so goods marked _CantThrowAway can still go overboard if
  // CanGetRidOf allows it. No town is needed.
  bool mayGo = tovar.CanGetRidOf() || !tovar._CantThrowAway;
  if (value < 1 || !mayGo || !Profile().ChangeGoods({{tovar._SysIndex, -value, Hold}})) return false;
  ReportSilk(tovar, "DropOff", value);
  RecalcMass();
  return true;
}

// Not what is in use, nor men, looks and ships.
void ConfigPanel::DropAllToStorage() {
  // The comparison relies on the order of SlotType: all kinds up to Canonballs go, those after it
  // stay.
  MoveAll(Hold, Events::InTown_SAVEINDEX,
          [](const Tovar& goods) { return !goods._CantThrowAway && goods._Type <= SlotType::Canonballs; });
}

// The men who wait there come by the tavern, and the journal asks whether the captain has been here.
void ConfigPanel::DropAllToTrum() {
  // The range also relies on the order of kinds; the wounded come after it and are brought aboard.
  // The journal's entry is known by its address, which works because MoveAll passes the
  // catalogue's own element and not a copy.
  MoveAll(Events::InTown_SAVEINDEX, Hold, [](const Tovar& goods) {
    bool isAbleCrew = goods._Type >= SlotType::Team_Canon && goods._Type <= SlotType::Team_Abordage;
    return !isAbleCrew && &goods != TowarListLoad::I_was_Here;
  });
}
