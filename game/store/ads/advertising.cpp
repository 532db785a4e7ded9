/*
 * Decides whether an advertisement with a reward may be offered, and turns each request into a
 * call of onSuccess or onFail. ShowRewardedAdWithCallback keeps the request, and Begin passes it
 * to MaxSdkHolder, perhaps after a question. The news comes back through
 * OnRewardedAdReceivedRewardEvent and RewardedAdOver, in either order, and Answer settles the
 * request. Meanwhile isAdShown keeps a second request out.
 */
#include "game/store/ads/advertising.h"

#include <algorithm>
#include <utility>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/core/analytics.h"
#include "game/core/internet_checker.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"
#include "game/core/utc_time.h"
#include "game/save/saves_manager.h"
#include "game/store/ads/handbills.h"
#include "game/store/ads/max_sdk_holder.h"
#include "game/ui/unasked.h"
#include "game/ui/v_message.h"

static const ComponentClass<Advertising> registered("Advertising");

namespace {

using Place = Advertising::RewardType;

// RowOf uses the RewardType as index, so the rows must keep the order of that enum. A row with a
// question needs its timesLeft too.
constexpr struct {
  const char* name;                // in reports
  void (*report)() = nullptr;      // tells that it has paid; boosters do that themselves
  const char* question = nullptr;  // explains it to a newcomer, so often:
  int SaveDataAdvertisements::*timesLeft = nullptr;
} places[] = {
    {"None"},
    {"Perk", Analytics::EventWatchVideoPerc, "WatchVideoPerc", &SaveDataAdvertisements::messagesPercLeft},
    {"speed_up", Analytics::EventWatchVideoSpeedUp},
    {"Heal", nullptr, "WatchVideoHeal", &SaveDataAdvertisements::messagesHealLeft},
    {"Quest", Analytics::EventWatchVideoTakeQuest},
    {"BonusGold", Analytics::EventWatchVideoBonusGold},
    {"DecorInShop", Analytics::EventWatchVideoDecorInShop},
    {"FreeGoldAds", Analytics::EventWatchVideoFreeGoldAd},
    {"FreeScrollAds", Analytics::EventWatchVideoBonusScroll},
    {"DoubleAutoCollect", Analytics::EventWatchVideoDoubleGold},
    {"black_mark"},
    {"golden_compass"},
    {"repair_kit"},
    {"gr_double_reward", Analytics::EventWatchVideoGoldRushDouble},
};

const auto& RowOf(Place place) { return places[static_cast<int>(place)]; }
std::string PlacementName(Place place) { return RowOf(place).name; }

SaveDataAdvertisements& Record() { return SavesManager::Profile()->advertisements; }
// Heal has the value 3 in the enum, so its bit is 1 << 3 = 8.
int BitOf(Place place) { return 1 << static_cast<int>(place); }

// What is won in a lesson would be lost after it.
bool IsReady() {
  return !NimbusRemoteSettings::isAdsDisabled && MaxSdkHolder::singleton &&
         MaxSdkHolder::singleton->IsRewardedAdReady() && !Now::Unsaved();
}

}  // namespace

void Advertising::Fields(FieldList& f) {
  f.Shared("isADPlaying", &isADPlaying);
  f.Game("isAdShown", &Advertising::isAdShown);
  f.Game("interstitialTimer", &Advertising::interstitialTimer);
}

void Advertising::OnCreated() {
  singleton = this;
  SavesManager::Subscribe(Hears<&Advertising::OnProfileLoaded>(this));
}

void Advertising::OnDestroyed() { SavesManager::Unsubscribe(Hears<&Advertising::OnProfileLoaded>(this)); }

// What was asked for belongs to the game in which it was.
void Advertising::OnProfileLoaded(InGameEventValue) {
  request.reset();
  isAdShown = isADPlaying;
  double& begun = Record().startTimeStamp;
  // Set once for a profile, and before the timer is reset, which reckons from this time.
  if (begun == 0) begun = UTCTime::LocalTime();
  ResetInterstitialTimer();
}

// ---- whether there is one

bool Advertising::CanAskFor(RewardType place) {
  return singleton && !singleton->isAdShown && IsReady() && (Record().declinedPlaces & BitOf(place)) == 0;
}

double Advertising::SecondsToNext() {
  // While there is no MaxSdkHolder nothing can be shown, so the answer must not be 0, even when a
  // handbill would be due.
  constexpr double untilSomebodyDelivers = 60;
  if (MaxSdkHolder::singleton) return MaxSdkHolder::singleton->Who().SecondsToNext();
  return std::max(untilSomebodyDelivers, Handbills().SecondsToNext());
}

void Advertising::Decline(RewardType place) {
  // The bit stays in the profile until an advertisement has been paid for; then Answer clears
  // those of all places.
  Record().declinedPlaces |= BitOf(place);
  ReadyChanged.Raise();
}

void Advertising::OnFrame() {
  bool isReady = !isAdShown && IsReady();
  // Raised when the readiness changes in either direction, not in every frame. A request that has
  // begun counts as not ready.
  if (std::exchange(wasReady, isReady) != isReady) ReadyChanged.Raise();
  interstitialTimer = std::max(interstitialTimer - Time::RealFrame(), 0.0f);
  if (!occasion.empty() && Unasked::IsCalm()) AskForPatience();
}

// ---- showing one

void Advertising::ShowRewardedAdWithCallback(RewardType place, V_delegate onSuccess, V_delegate onFail) {
  Log::OutDebug(Log::Lvl::ADs, "ShowRewardedAd(" + PlacementName(place) + ")...");
  // With advertisements switched off the reward is given at once, and no request is kept.
  if (NimbusRemoteSettings::isAdsDisabled) return onSuccess();
  if (isAdShown || !IsReady()) {
    TellWhyNone();
    return onFail();
  }
  ResetInterstitialTimer();
  // Set before the question is put, so that another request is refused while the player still
  // thinks about it.
  isAdShown = true;
  request = {place, std::move(onSuccess), std::move(onFail)};
  const auto& row = RowOf(place);
  // The question is tested first, since rows without one have a null timesLeft. With 2 left the
  // player is asked twice, and from the third time on it begins at once.
  if (!row.question || Record().*row.timesLeft < 1) return Begin();
  --(Record().*row.timesLeft);
  V_Message::ShowMessage(row.question, "yes", "no", {this, [this] { Begin(); }},
                         {this, [this] { RewardedAdOver(false); }})
      .DisableBackButtonOnce();
}

void Advertising::Begin() {
  // Loading another game while the question was open has dropped the request, and a late yes then
  // shows nothing.
  if (request) MaxSdkHolder::singleton->ShowRewardedAd(PlacementName(request->place));
}

void Advertising::TellWhyNone() {
  auto tell = [](bool isReachable) {
    V_Message::ShowMessage(isReachable ? "no_ads_video_message" : "no_internet_connection", "ok");
  };
  bool isOutside = MaxSdkHolder::singleton && MaxSdkHolder::singleton->Who().IsOutside();
  isOutside ? InternetChecker::Instance->Check(this, tell) : tell(true);
}

void Advertising::OnRewardedAdReceivedRewardEvent() {
  // A running wait means that the closing came first, so nothing else would release isAdShown.
  // Otherwise the advertisement is still open, and RewardedAdOver releases it.
  if (wait.IsRunning()) isAdShown = false;
  Answer(true);
}

void Advertising::RewardedAdOver(bool mayStillPay) {
  // Closed with the request still open: the reward may follow, so the refusal is put off. If it
  // was paid before, the request is gone and only isAdShown is left to release.
  if (request && mayStillPay) {
    wait = Start(AnswerUnlessPaid());
    return;
  }
  isAdShown = false;
  Answer(false);
}

Routine Advertising::AnswerUnlessPaid() {
  co_await RealSeconds(1.5f);
  isAdShown = false;
  Answer(false);
}

void Advertising::Answer(bool isPaid) {
  wait.Stop();
  // One that is paid and then closed comes here twice; the second time there is nothing to answer.
  if (!request) return;
  // Taken out before a callback runs, so that later news cannot answer it again.
  Request answered = *std::exchange(request, std::nullopt);
  Log::OutDebug(Log::Lvl::ADs, PlacementName(answered.place) + (isPaid ? " is paid" : " is not paid"));
  if (!isPaid) return answered.onFail();
  Record().declinedPlaces = 0;
  if (auto report = RowOf(answered.place).report) report();
  answered.onSuccess();
}
