// What is reported of purchases.

#include <cmath>

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/data/preferences.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/save/saves_manager.h"

// Halves go away from zero: 149.996 becomes 14999.6, then 15000, then 150.
static double Rounded(double price) { return std::round(price * 100) / 100; }

// Needs a loaded profile. The currency that is kept is that of the latest purchase.
static void Count(const Analytics::Purchase& purchase) {
  SaveDataAnalitics& counters = SavesManager::Profile()->analitics;
  counters.purchaseSum += static_cast<float>(Rounded(purchase.price));
  counters.purchaseCurrency = purchase.currencyCode;
  ++counters.timesPurchased;
  // Kept apart from the profile and saved at once; the counters above wait until the profile
  // itself is saved.
  Preferences::SetText("isoCurrencyCode", purchase.currencyCode);
  Preferences::Save();
}

static Json BoughtRecord(const Analytics::Purchase& purchase) {
  return PlayReport::Words({{"purchase_id", purchase.productId},
                            {"price", Rounded(purchase.price)},
                            {"currency", purchase.currencyCode}});
}

// Unlike BoughtRecord it names the order, and its price is not rounded.
static Json PaymentRecord(const Analytics::Purchase& purchase) {
  return PlayReport::Words({{"order_id", purchase.transactionId},
                            {"price", purchase.price},
                            {"purchase_id", purchase.productId},
                            {"currency", purchase.currencyCode}});
}

// A purchase without a currency is neither counted nor told to anybody. That keeps out what
// TestStore gives away, for its product has an empty currency and costs 0.
void Analytics::EventMakePurchase(const Purchase& purchase) {
  if (purchase.currencyCode.empty())
    return Log::Out(Log::Lvl::Analytics, "no currency is known for " + purchase.productId);
  Count(purchase);

  Json bought = BoughtRecord(purchase);
  Tell({"E", "purchase", bought, {}});
  Tell({"D", "payment", PaymentRecord(purchase), {}});
  // Gets the same record as "E", but is the only one here that gets CommonStats as well.
  if (NimbusRemoteSettings::sendFacebookPurchases) Tell({"F", "purchase", bought, CommonStats()});
  EventRevenue(purchase);
}

// AppsFlyer gets the price as text and not rounded, then a second event that carries no values.
void Analytics::EventRevenue(const Purchase& purchase) {
  if (NimbusRemoteSettings::enabledFireBaseAnalytics) Tell({"G", "purchase", BoughtRecord(purchase), {}});
  SendAppsFlyerEvent("af_purchase", PlayReport::Words({{"af_content_id", purchase.productId},
                                                       {"af_quantity", "1"},
                                                       {"af_currency", purchase.currencyCode},
                                                       {"af_revenue", ToText(purchase.price)}}));
  SendAppsFlyerEvent("af_purchase_novalue", {});
}

// Tells "D" alone and leaves the counters as they are. The record is made before the check, so
// that the log can show what was missing.
void Analytics::EventMakePaymentExternal(const Purchase& purchase) {
  Json payment = PaymentRecord(purchase);
  // All four are needed. A price of 0 fails, and so does one that is not a number, since no
  // comparison with it is true.
  bool isWhole = !purchase.transactionId.empty() && !purchase.productId.empty() &&
                 !purchase.currencyCode.empty() && purchase.price > 0;
  if (!isWhole)
    return Log::OutError(Log::Lvl::Analytics,
                         "EventMakePaymentExternal skipped: invalid payment data " + payment.Print());
  Tell({"D", "payment", payment, {}});
}
