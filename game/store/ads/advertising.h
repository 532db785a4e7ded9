#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "engine/scene/signal.h"
#include "game/core/v_delegate.h"

// When advertisements are shown, and what the player gets for watching one, will live here.
class Advertising : public Component {
 public:
  // What it is watched for.
  enum class RewardType {
    None,
    Perk,
    SpeedUp,
    Heal,
    Quest,
    BonusGold,
    DecorInShop,
    FreeGoldAds,
    FreeScrollAds,
    DoubleAutoCollect,
    BlackMark,
    GoldenCompass,
    RepairKit,
    GoldRushDouble
  };

  static inline Ref<Advertising> singleton;
  static inline bool isADPlaying = false;

  // ---- for every place that offers something for one

  // Whether it may offer that just now: there is an advertisement, and the player has not declined this very
  // one there. Whoever shows a button for it asks this, and again at `ReadyChanged`.
  static bool CanAskFor(RewardType place);
  static inline Signal<> ReadyChanged;
  // Real seconds until there is one again; 0 when there is.
  static double SecondsToNext();
  static void Decline(RewardType place);
  // One of the two is called, and once: when the advertisement has been watched to its end, or when it has
  // not.
  void ShowRewardedAdWithCallback(RewardType place, V_delegate onSuccess, V_delegate onFail);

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
