#pragma once

#include <optional>

#include "engine/base/date.h"
#include "engine/scene/component.h"
#include "game/events/named_reward.h"
#include "game/store/ads/advertising.h"

// Something that the shop gives to whoever reads a handbill. There are only so many of it in some hours, by a
// clock that the player cannot set, and then it has to wait for a handbill like everybody else.
class FreeAdsLogic : public Component {
 public:
  virtual Advertising::RewardType Place() const = 0;
  // For one handbill.
  virtual NamedReward Gift() const = 0;
  // Whether the shop has it at all.
  virtual bool IsOffered() const = 0;
  // When the next one may be had, handbills aside.
  virtual Date GetFireTime() const = 0;
  // The gift; and one less is left.
  virtual void Pay() = 0;

  // The one for this place; none when there is none.
  static Ref<FreeAdsLogic> Of(Advertising::RewardType place);
  static bool IsAnyReady();

  // Whether a tap brings a handbill just now.
  bool CanWatchNow() const;
  // Whole seconds until then; 0 when it can be had, none while nobody knows the time.
  std::optional<int> SecondsLeft() const;
  // Shows a handbill, and pays when it has been read to its end.
  void Watch();

 private:
  void OnRewardedAdSuccess();
};

class FreeGoldAdsLogic final : public FreeAdsLogic {
 public:
  Advertising::RewardType Place() const override { return Advertising::RewardType::FreeGoldAds; }
  NamedReward Gift() const override;
  bool IsOffered() const override;
  Date GetFireTime() const override;
  void Pay() override;
};

class FreeScrollAdsLogic final : public FreeAdsLogic {
 public:
  static constexpr int ScrollsPerView = 5;

  Advertising::RewardType Place() const override { return Advertising::RewardType::FreeScrollAds; }
  NamedReward Gift() const override;
  bool IsOffered() const override;
  Date GetFireTime() const override;
  void Pay() override;
};
