/*
 * Takes a server's answer into the static settings that the rest of the game reads. One table ties
 * each key to its place and limits, and serves both to list the fields and to fill them.
 * ApplyRemoteSettings sets the log's channels first, then Take walks the table, and at last the
 * text of the shop's sales is split into the values that say who gets them. A value that is
 * missing or refused stays as it was.
 */
#include "game/core/nimbus_remote_settings.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/fields.h"
#include "game/core/log.h"

static const ComponentClass<NimbusRemoteSettings> registered("NimbusRemoteSettings");

namespace {

using Settings = NimbusRemoteSettings;

constexpr float MostGold = 1e6f;
// In seconds. The least rateMe_RepeatTime, Hour / 4, is thus 900.
constexpr float Hour = 3600, Day = 24 * Hour, Year = 365 * Day;

// Exact words only: "Enable" or a space at the end is refused, and the former value stays.
bool IsMonetization(std::string& text) {
  return text == "enable" || text == "disable" || text == "force_enable" || text == "force_disable";
}

// The key is what the server sends, and it may differ from the field's name: "useSalesInShopExt"
// fills useSalesInShop. Both limits are themselves allowed. Switches and texts have none, but a
// text may have a rule. A number needs limits that include its first value, or a server could not
// send that value back.
constexpr RemoteValue values[] = {
    {"ghostShipsCoinRewardMin", &Settings::ghostShipsCoinRewardMin, 0, MostGold},
    {"ghostShipsCoinRewardMax", &Settings::ghostShipsCoinRewardMax, 0, MostGold},
    {"ghostShipsHoursInterval", &Settings::ghostShipsHoursInterval, 0.1f, 1000},
    {"ghotsShipsStartAfterWins", &Settings::ghotsShipsStartAfterWins, 0, 1e6f},
    {"enableOceanVeryHigh", &Settings::enableOceanVeryHigh},
    {"enableMainMenuMessages", &Settings::enableMainMenuMessages},
    {"enabledFireBaseMessaging", &Settings::enabledFireBaseMessaging},
    {"enabledFireBaseAnalytics", &Settings::enabledFireBaseAnalytics},
    {"enabledApplovinApiBlacklist", &Settings::enabledApplovinApiBlacklist},
    {"enabledDevicesBlacklistURL", &Settings::enabledDevicesBlacklistURL, &RemoteRules::IsWebPage},
    {"enabledDevicesBlacklistFilename", &Settings::enabledDevicesBlacklistFilename},
    {"notificationDelaySec", &Settings::notificationDelaySec, 60, Year},
    {"notificationEdgeSec", &Settings::notificationEdgeSec, 0, Year},
    {"fbWebUrl", &Settings::fbWebUrl, &RemoteRules::IsWebPage},
    {"IsActiveChineseNewYear", &Settings::IsActiveChineseNewYear},
    {"halloweenIsActive", &Settings::halloweenIsActive},
    {"halloweenSellHerbs", &Settings::halloweenSellHerbs},
    {"sendFacebookPurchases", &Settings::sendFacebookPurchases},
    {"moreDetailButtonDisable", &Settings::moreDetailButtonDisable},
    {"applovinMediationDebugger", &Settings::applovinMediationDebugger},
    {"isAdsDisabled", &Settings::isAdsDisabled},
    {"isInterstitialDisabled", &Settings::isInterstitialDisabled},
    {"adsTimeRewardSeconds", &Settings::adsTimeRewardSeconds, 0, Day},
    {"interstitialInterval", &Settings::interstitialInterval, 60, Year},
    {"interstitialInterval_a", &Settings::interstitialInterval_A, 60, Year},
    {"interstitialInterval_b", &Settings::interstitialInterval_B, 60, Year},
    {"interstitialDelayPurchase", &Settings::interstitialDelayPurchase, 0, Year},
    {"rewardedFreeUsage", &Settings::rewardedFreeUsage, 0, Year},
    {"useAlternativeMonetization", &Settings::useAlternativeMonetization, &IsMonetization},
    {"useNewADsSDK", &Settings::useNewADsSDK},
    {"useNewADsScheme", &Settings::useNewADsScheme},
    {"useTapjoyOfferwall", &Settings::useTapjoyOfferwall},
    {"AllResetDeviceId", &Settings::AllResetDeviceId},
    {"rateMe_FirstTime", &Settings::rateMe_FirstTime, 0, Year},
    {"rateMe_RepeatTime", &Settings::rateMe_RepeatTime, Hour / 4, Year},
    {"rateMe_Reward", &Settings::rateMe_Reward, 0, MostGold},
    {"rateMe_Pass", &Settings::rateMe_Pass, 1, 6},
    {"rateMe_ForcedCooldown", &Settings::rateMe_ForcedCooldown, 1, 3650},
    {"useSalesInShopExt", &Settings::useSalesInShop},
    {"freeGoldAdsCooldown", &Settings::freeGoldAdsCooldown, 0, Year},
    {"freeGoldAdsReward", &Settings::freeGoldAdsReward, 0, MostGold},
    {"freeGoldAdsCount", &Settings::freeGoldAdsCount, 0, 100},
    {"tapjoyOfferCooldown", &Settings::tapjoyOfferCooldown, 0, Year},
    {"tapjoyOfferDelay", &Settings::tapjoyOfferDelay, -1, Hour},
    {"maxNetworkPlayers", &Settings::maxNetworkPlayers, 2, 16},
};

void SetUpLog(const RemoteAnswer& answer) {
  // A key that is absent gives these four channels, but one that is there with an empty text
  // silences them all.
  auto channels = [&](const char* key) {
    auto found = answer.find(key);
    return found == answer.end() ? "std;ExceptionHandler;Logo;V_Core" : found->second;
  };
  Log::SetupLogger(channels("enabledLogLvl"), channels("enabledDbgLvl"));
}

// ---- to whom the shop sells for less: "DaysAfterInstall_From,3" or "DateInstall_To,2031,12,24"

bool TakeDate(const std::string& entry, std::string_view name, Date& date) {
  // True means that the entry was meant for this date, even if it could not be read; the date then
  // keeps its value. From "DateInstall_To,2031,12,24" the name is cut off, and ",2031,12,24" is
  // left for the pattern, which therefore begins with a comma.
  if (!entry.starts_with(name)) return false;
  if (auto read = Date::Parse(std::string_view(entry).substr(name.size()), ",yyyy,M,d"))
    date = *read;
  else
    EngineLog::Warning("Not a date of the calendar: " + entry);
  return true;
}

}  // namespace

void NimbusRemoteSettings::Fields(FieldList& f) {
  // The five after the loop have no row in the table, since they are filled from the text of
  // useSalesInShop. A new value of that sort must be listed by hand too.
  for (const RemoteValue& value : values) value.List(f);
  f.Shared("UseSalesInShopForVersion", &UseSalesInShopForVersion);
  f.Shared("useSaleInShop_DaysAfterInstall_From", &useSaleInShop_DaysAfterInstall_From);
  f.Shared("useSaleInShop_DaysAfterInstall_To", &useSaleInShop_DaysAfterInstall_To);
  f.Shared("useSaleInShop_DateInstall_From", &useSaleInShop_DateInstall_From);
  f.Shared("useSaleInShop_DateInstall_To", &useSaleInShop_DateInstall_To);
}

void NimbusRemoteSettings::ApplyRemoteSettings(const RemoteAnswer& answer) {
  // Before Take, whose own debug lines then obey the new masks. They are heard only if
  // "enabledDbgLvl" names NimbusRemoteSettings or asks for all.
  SetUpLog(answer);
  Take(answer);
  if (!AllResetDeviceId.empty())
    Log::OutDebug(Log::Lvl::NimbusRemoteSettings, "AllResetDeviceId: " + AllResetDeviceId);
  Log::OutDebug(Log::Lvl::NimbusRemoteSettings, "init... OK");
}

void NimbusRemoteSettings::Take(const RemoteAnswer& answer) {
  // The steps after this need the whole table done. If only a least reward of 4000 arrives while
  // the greatest is 3000, the greatest becomes 4000 too. ParseSaleParams reads the useSalesInShop
  // that was just taken.
  for (const RemoteValue& value : values) value.Take(answer);
  // A server may have changed one of them alone.
  ghostShipsCoinRewardMax = std::max(ghostShipsCoinRewardMax, ghostShipsCoinRewardMin);
  ParseSaleParams();
}

void NimbusRemoteSettings::ParseSaleParams() {
  // Rows whose keys are the names inside the sale text, not keys of the server. So the days get
  // the same checks and warnings as any setting: whole numbers from -1, no bound, to 36500.
  const RemoteValue days[] = {
      {"DaysAfterInstall_From", &useSaleInShop_DaysAfterInstall_From, -1, 36500},
      {"DaysAfterInstall_To", &useSaleInShop_DaysAfterInstall_To, -1, 36500},
      {"ForVersionApp", &UseSalesInShopForVersion},
  };
  for (const std::string& entry : Split(useSalesInShop, ';')) {
    Log::OutDebug(Log::Lvl::NimbusRemoteSettings, "saleStr: " + entry);
    // Dates go first: with their commas they have four parts and would fall at the count below.
    if (TakeDate(entry, "DateInstall_From", useSaleInShop_DateInstall_From)) continue;
    if (TakeDate(entry, "DateInstall_To", useSaleInShop_DateInstall_To)) continue;
    List<std::string> parts = Split(entry, ',');
    if (parts.Count() != 2) continue;
    // Each entry becomes an answer with a single key. "DaysAfterInstall_From,3" sets the first row
    // to 3, and the other two do not find their key and do nothing. An entry with another name
    // changes nothing here.
    for (const RemoteValue& value : days) value.Take({{parts[0], parts[1]}});
  }
}
