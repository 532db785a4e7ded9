/*
 * Decides when a handbill may be read for gold or for scrolls, and pays for it. The common part
 * asks its subclass for a fire time and compares that with the network clock; the subclass keeps a
 * count and its times in the captain's profile. GetFireTime() is const, yet it corrects and
 * refills those saved values whenever it is asked, so Pay() has only to take one off. Watch()
 * leads by callback to OnRewardedAdSuccess(), which looks at the time once more, pays and saves.
 */
#include "game/shop/free/free_ads_logic.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/type.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/save_game.h"
#include "game/core/utc_time.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"

static const ComponentClass<FreeAdsLogic> registered("FreeAdsLogic");
static const ComponentClass<FreeGoldAdsLogic, FreeAdsLogic> registeredGold("FreeGoldAdsLogic");
static const ComponentClass<FreeScrollAdsLogic, FreeAdsLogic> registeredScrolls("FreeScrollAdsLogic");

Ref<FreeAdsLogic> FreeAdsLogic::Of(Advertising::RewardType place) {
  for (FreeAdsLogic& one : World::All<FreeAdsLogic>())
    if (one.Place() == place) return one;
  return {};
}

bool FreeAdsLogic::IsAnyReady() {
  for (const FreeAdsLogic& one : World::All<FreeAdsLogic>())
    if (one.CanWatchNow()) return true;
  return false;
}

bool FreeAdsLogic::CanWatchNow() const {
  return IsOffered() && UTCTime::timeFromNetwork && Advertising::CanAskFor(Place()) &&
         GetFireTime() <= UTCTime::GetTime();
}

std::optional<int> FreeAdsLogic::SecondsLeft() const {
  if (!UTCTime::timeFromNetwork) return {};
  if (CanWatchNow()) return 0;
  double own = (GetFireTime() - UTCTime::GetTime()).TotalSeconds();
  // The longest of the waits counts, rounded up: 0.2 seconds left give 1. The 1.0 keeps 0 for what
  // can be had now, even when both waits are over and CanWatchNow() still says no.
  return static_cast<int>(std::ceil(std::max({own, Advertising::SecondsToNext(), 1.0})));
}

void FreeAdsLogic::Watch() {
  if (!CanWatchNow()) return;
  Advertising::singleton->ShowRewardedAdWithCallback(Place(), {this, [this] { OnRewardedAdSuccess(); }}, {});
}

void FreeAdsLogic::OnRewardedAdSuccess() {
  // Asked again because time has passed since the tap. The call also refills the count that Pay()
  // is about to lower.
  if (GetFireTime() > UTCTime::GetTime()) return Log::OutDebug(Log::Lvl::FreeGoldAds, "limit reached");
  Pay();
  SaveGame();
}

// ---- gold: a few times, and then a pause

using Settings = NimbusRemoteSettings;

NamedReward FreeGoldAdsLogic::Gift() const { return {Tovar::PiastresId, Settings::freeGoldAdsReward}; }

bool FreeGoldAdsLogic::IsOffered() const { return Settings::freeGoldAdsCount > 0; }

Date FreeGoldAdsLogic::GetFireTime() const {
  SaveDataProfile& profile = *SavesManager::Profile();
  Date now = UTCTime::GetTime(), &next = profile.freeGoldAds_FireTime;
  int& count = profile.freeGoldAds_Count;
  // A smaller setting takes effect at once: 5 left under a new limit of 3 become 3.
  count = std::min(count, Settings::freeGoldAdsCount);
  // Whoever has once set his clock forward need not wait for that day.
  if (next > now + TimeSpan::FromSeconds(Settings::freeGoldAdsCooldown)) next = now;
  // The refill waits for the end of the pause. With none left and the time still ahead, the count
  // stays at 0.
  if (next <= now && count <= 0) count = Settings::freeGoldAdsCount;
  return next;
}

void FreeGoldAdsLogic::Pay() {
  Gift().Pay("GoldFreeAds");
  SaveDataProfile& profile = *SavesManager::Profile();
  // Of 3 gifts the first two return here and leave the fire time in the past, so the next may
  // follow at once. The third brings the count to 0 and begins the pause.
  if (--profile.freeGoldAds_Count > 0) return;
  profile.freeGoldAds_FireTime = UTCTime::GetTime() + TimeSpan::FromSeconds(Settings::freeGoldAdsCooldown);
}

// ---- scrolls of experience: a few a day, some minutes apart

using Constants = VandrelokProperties;

static TimeSpan ScrollCooldown() { return TimeSpan::FromMinutes(Constants::scrollRewardCooldownMinutes); }

NamedReward FreeScrollAdsLogic::Gift() const { return {TowarListLoad::ID_Xp_point, ScrollsPerView}; }

bool FreeScrollAdsLogic::IsOffered() const { return Constants::scrollRewardDailyCount > 0; }

Date FreeScrollAdsLogic::GetFireTime() const {
  SaveDataPurchases& record = SavesManager::Profile()->purchases;
  Date now = UTCTime::GetTime(), latest = now + TimeSpan::FromHours(24),
       &next = record.freeScrollAds_FireTime;
  int& count = record.freeScrollAds_Count;
  long long& nextDay = record.freeScrollAds_DayResetTicks;
  // Pay() sets this no further ahead than 24 hours. A later value is cut back, so the wait is a
  // day at most.
  nextDay = std::min(nextDay, latest.Ticks());
  // The reset time is 0 until a day's gifts have run out. While it is set, only its passing
  // refills the count; while it is 0, an empty count is refilled at once, as in a record where
  // nothing has been counted yet.
  if (nextDay != 0 ? nextDay <= now.Ticks() : count <= 0) {
    count = Constants::scrollRewardDailyCount;
    nextDay = 0;
    next = now;
  }
  count = std::min(count, Constants::scrollRewardDailyCount);
  if (next > now + ScrollCooldown()) next = now;
  // While some are left the short pause between two gifts counts, and after the last one the reset
  // time.
  return count > 0 ? next : Date(nextDay, Date::Kind::Utc);
}

void FreeScrollAdsLogic::Pay() {
  Gift().Pay("ScrollFreeAds");
  SaveDataPurchases& record = SavesManager::Profile()->purchases;
  Date now = UTCTime::GetTime();
  // The 24 hours run from the last gift of the day and not from midnight or from the first one.
  // Until the last, only the short pause is set.
  if (--record.freeScrollAds_Count > 0)
    record.freeScrollAds_FireTime = now + ScrollCooldown();
  else
    record.freeScrollAds_DayResetTicks = (now + TimeSpan::FromHours(24)).Ticks();
}
