#include "game/core/nimbus_remote_settings.h"

#include "engine/scene/fields.h"

static const ComponentClass<NimbusRemoteSettings> registered("NimbusRemoteSettings");

void NimbusRemoteSettings::Fields(FieldList& f) {
  f.Shared("ghotsShipsStartAfterWins", &ghotsShipsStartAfterWins);
  f.Shared("AllResetDeviceId", &AllResetDeviceId);
  f.Shared("useAlternativeMonetization", &useAlternativeMonetization);
  f.Shared("useNewADsSDK", &useNewADsSDK);
  f.Shared("useNewADsScheme", &useNewADsScheme);
  f.Shared("useTapjoyOfferwall", &useTapjoyOfferwall);
  f.Shared("rewardedFreeUsage", &rewardedFreeUsage);
  f.Shared("freeGoldAdsCount", &freeGoldAdsCount);
  f.Shared("enabledDevicesBlacklistURL", &enabledDevicesBlacklistURL);
  f.Shared("enabledDevicesBlacklistFilename", &enabledDevicesBlacklistFilename);
  f.Shared("enabledApplovinApiBlacklist", &enabledApplovinApiBlacklist);
}
