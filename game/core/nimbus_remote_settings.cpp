#include "game/core/nimbus_remote_settings.h"

#include "engine/scene/fields.h"

static const ComponentClass<NimbusRemoteSettings> registered("NimbusRemoteSettings");

void NimbusRemoteSettings::Fields(FieldList& f) {
  f.Shared("ghotsShipsStartAfterWins", &ghotsShipsStartAfterWins);
  f.Shared("ghostShipsHoursInterval", &ghostShipsHoursInterval);
  f.Shared("AllResetDeviceId", &AllResetDeviceId);
  f.Shared("useAlternativeMonetization", &useAlternativeMonetization);
  f.Shared("useNewADsSDK", &useNewADsSDK);
  f.Shared("useNewADsScheme", &useNewADsScheme);
  f.Shared("useTapjoyOfferwall", &useTapjoyOfferwall);
  f.Shared("rewardedFreeUsage", &rewardedFreeUsage);
  f.Shared("freeGoldAdsCount", &freeGoldAdsCount);
  f.Shared("notificationEdgeSec", &notificationEdgeSec);
  f.Shared("notificationDelaySec", &notificationDelaySec);
  f.Shared("enabledFireBaseMessaging", &enabledFireBaseMessaging);
  f.Shared("enableMainMenuMessages", &enableMainMenuMessages);
  f.Shared("rateMe_FirstTime", &rateMe_FirstTime);
  f.Shared("rateMe_RepeatTime", &rateMe_RepeatTime);
  f.Shared("rateMe_Reward", &rateMe_Reward);
  f.Shared("rateMe_Pass", &rateMe_Pass);
  f.Shared("rateMe_ForcedCooldown", &rateMe_ForcedCooldown);
  f.Shared("halloweenIsActive", &halloweenIsActive);
  f.Shared("IsActiveChineseNewYear", &IsActiveChineseNewYear);
  f.Shared("enabledDevicesBlacklistURL", &enabledDevicesBlacklistURL);
  f.Shared("enabledDevicesBlacklistFilename", &enabledDevicesBlacklistFilename);
  f.Shared("enabledApplovinApiBlacklist", &enabledApplovinApiBlacklist);
}
