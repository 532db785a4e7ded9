/*
 * Stands between Advertising and whichever Advertiser delivers. GoTo installs one and asks it for
 * both kinds, and Load tries again after failures. Show leads to Begin, at once or behind a black
 * screen, and Hear passes the news on to Advertising and fetches the next one. Show sets
 * isADPlaying, and only Closed or Failed clears it, so an Advertiser has to tell one of them.
 */
#include "game/store/ads/max_sdk_holder.h"

#include <algorithm>
#include <utility>

#include "engine/app/application.h"
#include "engine/scene/routine.h"
#include "engine/scene/type.h"
#include "game/core/log.h"
#include "game/services/vandrelok_properties.h"
#include "game/store/ads/advertising.h"
#include "game/store/ads/handbills.h"
#include "game/ui/wait_locker.h"

static const ComponentClass<MaxSdkHolder> registered("MaxSdkHolder");

namespace {

const char* NameOf(Advertiser::Kind kind) {
  return kind == Advertiser::Kind::Rewarded ? "rewarded" : "interstitial";
}

void Note(Advertiser::Kind kind, std::string_view what) {
  Log::OutDebug(Log::Lvl::MaxSdkHolder, std::string(NameOf(kind)) + ": " + std::string(what));
}

}  // namespace

void MaxSdkHolder::OnCreated() {
  singleton = this;
  GoTo(std::make_unique<Handbills>());
}

void MaxSdkHolder::GoTo(std::unique_ptr<Advertiser> next) {
  // Retries still waiting belong to the former advertiser; both kinds are asked for afresh below.
  StopRoutines();
  advertiser = std::move(next);
  failedLoads = {};
  for (Kind kind : {Kind::Rewarded, Kind::Interstitial}) Load(kind);
}

void MaxSdkHolder::OnFrame() { advertiser->Poll(); }

bool MaxSdkHolder::IsInterstitialAdReady() const { return advertiser->IsReady(Kind::Interstitial); }
bool MaxSdkHolder::IsRewardedAdReady() const { return advertiser->IsReady(Kind::Rewarded); }

// ---- fetching them

void MaxSdkHolder::Load(Kind kind) {
  // Also ends a retry that has become needless.
  if (advertiser->IsReady(kind)) return;
  Note(kind, "load");
  advertiser->Load(kind, [this, kind](bool isReady) {
    int& failures = failedLoads[static_cast<int>(kind)];
    failures = isReady ? 0 : failures + 1;
    Note(kind, isReady ? "loaded" : "could not be loaded");
    if (!isReady) Start(LoadLater(kind));
  });
}

Routine MaxSdkHolder::LoadLater(Kind kind) {
  // The pause doubles with each failure in a row: 2 seconds after the first, 8 after the third,
  // and 64 from the sixth on.
  co_await GameSeconds(static_cast<float>(1 << std::min(6, failedLoads[static_cast<int>(kind)])));
  Load(kind);
}

// ---- showing them

void MaxSdkHolder::ShowInterstitial(const std::string& placement) { Show(Kind::Interstitial, placement); }
void MaxSdkHolder::ShowRewardedAd(const std::string& placement) { Show(Kind::Rewarded, placement); }

void MaxSdkHolder::Show(Kind kind, const std::string& placement) {
  const char* group = VandrelokProperties::TestGroup() == 1 ? "_B_" : "_A_";
  std::string where = placement + group + Application::Version();
  Note(kind, "show for " + where);
  // Goes through Hear, so that Advertising settles its request and does not wait for an end that
  // never comes.
  if (!advertiser->IsReady(kind)) return Hear(kind, Advertiser::News::Failed);
  Advertising::isADPlaying = true;
  if (!advertiser->IsOutside()) return Begin(kind, where);
  WaitLocker::Instance->ShowBlack();
  Start(ShowBehindBlack(kind, where));
}

// Takes the placement by value, because the string in Show is gone before the wait is over.
Routine MaxSdkHolder::ShowBehindBlack(Kind kind, std::string placement) {
  co_await RealSeconds(0.2f);
  Begin(kind, placement);
}

void MaxSdkHolder::Begin(Kind kind, const std::string& placement) {
  // Each showing keeps its own number: once the sixth has begun, news for number 5 is dropped.
  advertiser->Show(kind, placement, [this, kind, number = ++shown](Advertiser::News news) {
    // What is told too late must not end the next one.
    if (number == shown) Hear(kind, news);
  });
}

void MaxSdkHolder::Hear(Kind kind, Advertiser::News news) {
  using enum Advertiser::News;
  // In the order of News, whose value is the index.
  constexpr const char* words[] = {"displayed", "has paid", "closed", "failed"};
  Note(kind, words[static_cast<int>(news)]);
  Advertising& manager = *Advertising::singleton;
  if (news == Displayed) return;
  // A reward is not the end: isADPlaying stays set until the closing is told.
  if (news == Rewarded) return manager.OnRewardedAdReceivedRewardEvent();
  Advertising::isADPlaying = false;
  if (advertiser->IsOutside()) WaitLocker::Instance->Hide();
  Load(kind);
  // Only after a closing may a reward still come; a failure is answered at once.
  kind == Kind::Rewarded ? manager.RewardedAdOver(news == Closed) : manager.InterstitialAdOver();
}
