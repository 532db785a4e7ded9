// Advertisements that nobody has asked for.

#include <utility>

#include "engine/base/text.h"
#include "game/core/analytics.h"
#include "game/core/locks.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/utc_time.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"
#include "game/store/ads/advertising.h"
#include "game/store/ads/max_sdk_holder.h"
#include "game/store/purchaser.h"
#include "game/ui/v_message.h"

using Remote = NimbusRemoteSettings;

static bool HasJustBought() {
  double since = UTCTime::LocalTime() - SavesManager::Profile()->advertisements.purchaseTimeStamp;
  // The stamps are in milliseconds and the setting in seconds: 300 spares the buyer for 300000 ms.
  // A purchase dated later than the present clock does not count.
  return since >= 0 && since < Remote::interstitialDelayPurchase * 1000.0;
}

void Advertising::ResetInterstitialTimer() {
  const SaveDataAdvertisements& record = SavesManager::Profile()->advertisements;
  double sinceStart = UTCTime::LocalTime() - record.startTimeStamp;
  // Who is past his first day, but not yet past milis4days, and has bought nothing, waits half as
  // long: an interval of 300 becomes 150.
  bool isOftener =
      sinceStart > UTCTime::milis24h && sinceStart < UTCTime::milis4days && record.purchaseTimeStamp <= 0;
  int interval =
      VandrelokProperties::TestGroup() == 1 ? Remote::interstitialInterval_B : Remote::interstitialInterval_A;
  interstitialTimer = static_cast<float>(interval) * (isOftener ? 0.5f : 1);
}

bool Advertising::MayInterrupt() const {
  bool isForbidden =
      Remote::isAdsDisabled || Remote::isInterstitialDisabled || locks.isLockedIntestitialAdsInTutorial;
  bool isSpared = SavesManager::Profile()->purchases.noAdsPurchased == 1 || HasJustBought();
  return interstitialTimer <= 0 && !isForbidden && !isSpared && MaxSdkHolder::singleton &&
         MaxSdkHolder::singleton->IsInterstitialAdReady();
}

// The words change, so that they are read.
void Advertising::AskForPatience() {
  // Emptied even when nothing may be shown, or OnFrame would try the same occasion again in every
  // calm frame.
  std::string placement = std::exchange(occasion, {});
  if (!MayInterrupt()) return Log::OutDebug(Log::Lvl::ADs, "No interstitial for " + placement);
  // Reset when the question is put, so that a no also earns the player a whole interval.
  ResetInterstitialTimer();
  constexpr int ways = 4;
  // The count 0 gives msg1, 3 gives msg4, and 4 begins again with msg1.
  std::string words = "ui.before_inter.msg" + ToText(interCountMsg++ % ways + 1);
  V_Message::ShowMessage(words, "yes", "no",
                         {this, [placement] { MaxSdkHolder::singleton->ShowInterstitial(placement); }});
}

// A store that gives everything away removes nothing.
void Advertising::InterstitialAdOver() {
  // Counted anew from the end, which may also be a failure to show it.
  ResetInterstitialTimer();
  if (Purchaser::Charges()) OfferRemoval();
}

void Advertising::OfferRemoval() {
  V_Message::ShowMessage("ads_removal_offer", "yes", "no", this, [](int button) {
    Analytics::EventADBlockOffer(button == 0 ? "Yes" : "No");
    // Button 0 is the yes; both answers are reported, but only this one asks for the removal.
    if (button == 0) RemovalWanted.Raise();
  });
}
