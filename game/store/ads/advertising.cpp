#include "game/store/ads/advertising.h"

#include <utility>

#include "engine/scene/fields.h"

static const ComponentClass<Advertising> registered("Advertising");

void Advertising::Fields(FieldList& f) {
  f.Shared("isADPlaying", &isADPlaying);
  f.Game("isAdShown", &Advertising::isAdShown);
  f.Game("isRewardCached", &Advertising::isRewardCached);
}

bool Advertising::CanAskFor(RewardType) {
  return singleton && singleton->isRewardCached && !singleton->isAdShown;
}

double Advertising::SecondsToNext() { return 0; }

void Advertising::Decline(RewardType) {}

void Advertising::ShowRewardedAdWithCallback(RewardType place, V_delegate onSuccess, V_delegate onFail) {
  rewardAskedFor = place;
  std::exchange(isRewardCached, false) ? onSuccess() : onFail();
}
