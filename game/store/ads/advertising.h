#pragma once

#include <optional>

#include "engine/scene/component.h"

// When advertisements are shown, and what the player gets for watching one, will live here.
class Advertising : public Component {
 public:
  enum class RewardType { DoubleAutoCollect = 9 };

  static inline Ref<Advertising> singleton;
  static inline bool isADPlaying = false;

  bool isAdShown = false;  // one with a reward has begun, and has not ended yet
  bool isRewardCached = false;
  std::optional<RewardType> rewardAskedFor;

  bool HasCachedRewardVideo() const { return isRewardCached; }
  void ShowRewardedAd(RewardType func) { rewardAskedFor = func; }
  // Whether a purchase is so recent that the player is left in peace. The time is in milliseconds since 1900.
  bool CheckUpdatePurchaserTimer(double /*timeNow*/) { return false; }

  static void Fields(FieldList& f);
  void OnCreated() override { singleton = this; }
};
