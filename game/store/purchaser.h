#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/scene/signal.h"
#include "game/core/in_game_events.h"
#include "game/core/singleton.h"
#include "game/store/pack.h"
#include "game/store/store.h"

// Buys for the player what the shop offers, and hands it over. What is bought is there once, whatever
// happens: the captain gets it together with the mark that he has it, and the store hears of that when both
// are on the disk. Until then it tells of the order again. Whatever was paid while nobody looked is found by
// asking it now and then.
//
// Double gold runs by the real clock, also while the game is closed.
class Purchaser : public SingletonBehaviour<Purchaser> {
 public:
  // ---- what is on offer, for the shop's cards (offers.cpp)

  // During a visit: prices have come, something was bought, or its time is up. How a purchase has ended is
  // told by InGameEvents::OnPurchaseResult.
  static inline Signal<> OffersChanged;

  // Whether it has a card just now.
  static bool IsOffered(const Pack& pack);
  // Whether it can be bought. If not, its card stays, and SecondsLeft says when it can be bought again.
  static bool IsInStock(const Pack& pack);
  // Until the offer ends; none for one that stays.
  static std::optional<double> SecondsLeft(const Pack& pack);
  // It is there for the last time, and says so.
  static bool IsLastChance(const Pack& pack);
  static bool IsPurchased(const Pack& pack);
  // Without what the captain has and would not get again.
  static List<Pack::Item> ContentsOf(const Pack& pack);
  // Or the word that there is none, while no store answers.
  static std::string PriceOf(const Pack& pack);
  // Somebody sells it just now, or still waits for its payment.
  static bool IsSold(const Pack& pack) { return Instance->store->Find(pack.id) || IsPageOpen(pack); }
  // He can still pay for it on a page that is open in his browser.
  static bool IsPageOpen(const Pack& pack) { return Instance->store->IsOpen(pack.id); }

  struct Sale {
    const Pack* pack;     // is bought in its place
    std::string percent;  // "30%"
  };
  static std::optional<Sale> FindSale(const Pack& pack);
  // The first that can be had for less just now. None where nothing has a price.
  static const Pack* OnSale();

  // The shop opens, and closes: some offers begin or end with that.
  static void BeginVisit();
  static void EndVisit();

  // ---- buying

  // The player is with the store. A page that is open outside the game keeps him from nothing.
  static inline bool isBuyProcessing = false;
  // He looks at another program.
  static inline bool isAway = false;

  // The player has named a store, and it does not answer yet.
  static bool IsSilent();
  // None when something can be bought. Else the key of a text that says why not.
  static const char* WhyClosed();
  // Whether the store takes money. Nobody is led uninvited to one that doesn't.
  static bool Charges() { return Instance && Instance->store->Charges(); }
  void BuyProduct(const Pack& pack);
  // Asks the store for what was bought and not handed over yet. Happens by itself every half minute.
  void CheckPurchases();
  // From now on everything is bought there.
  void GoTo(std::unique_ptr<Store> next);
  void OnResetProgress();

  // Brings aboard what was bought and waits. At sea only ships and scrolls can come.
  static void FlushPendingGoods(bool isAtWarehouse);

  // ---- double gold

  static bool IsMoneyBoosterActive() { return DoublePiastresTime() > 0; }
  static float DoublePiastresTime();  // seconds that are left of it
  // Gold that is won is multiplied by it.
  static int BoosterMult() { return IsMoneyBoosterActive() ? 2 : 1; }

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  void OnFocus(bool focused) override;
  void OnDestroyed() override;

 private:
  void OnProfileLoaded(InGameEventValue);

  static bool HasAlready(std::string_view goods);
  static void CountForWeek();
  void WatchOffers();

  void EndPurchase(Store::Outcome outcome, const Store::Order& order);
  void Take(const List<Store::Order>& told);
  // As soon as the game can be saved, and then the store hears of it (game/session/purchases.cpp).
  void HandOver();
  List<Store::Order> GrantWhatIsDue();
  void Grant(const Store::Order& order);
  void TellStore();
  // (handing_over.cpp)
  static void GrantOne(const Store::Order& order);
  static void Give(const Pack& pack, bool isGift);

  std::unique_ptr<Store> store;
  List<Store::Order> orders;          // that the store waits to hear of
  bool areMarksSaved = false;         // the disk has all that the captain got
  double nextLook = 0, nextSave = 0;  // real time
  List<bool> shown;                   // during a visit: which offers there are
};
