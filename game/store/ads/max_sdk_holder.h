#pragma once

#include <memory>
#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/store/ads/advertiser.h"

// Keeps an advertisement of each kind ready, shows them, and tells `Advertising` what becomes of them. Who
// delivers them is an Advertiser; ours has the handbills of this world.
class MaxSdkHolder : public Component {
 public:
  static inline Ref<MaxSdkHolder> singleton;

  bool initialized = true;

  // From now on he delivers them.
  void GoTo(std::unique_ptr<Advertiser> next);
  const Advertiser& Who() const { return *advertiser; }

  bool IsInterstitialAdReady() const;
  bool IsRewardedAdReady() const;
  // One that is not ready fails, like any other.
  void ShowInterstitial(const std::string& placement);
  void ShowRewardedAd(const std::string& placement);

  void OnCreated() override;
  void OnFrame() override;

 private:
  using Kind = Advertiser::Kind;

  void Load(Kind kind);
  // Ever less often, as long as there is none.
  Routine LoadLater(Kind kind);
  void Show(Kind kind, const std::string& placement);
  Routine ShowBehindBlack(Kind kind, std::string placement);
  void Begin(Kind kind, const std::string& placement);
  void Hear(Kind kind, Advertiser::News news);

  std::unique_ptr<Advertiser> advertiser;
  int shown = 0;                // so many
  Array<int, 2> failedLoads{};  // of each kind, since the last one that came
};
