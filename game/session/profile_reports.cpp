// What is told of the captain and stands in no save: his ship, and how much of the sea he has seen.

#include "engine/base/math.h"
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "game/core/analytics.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/v_core.h"
#include "game/save/saves_manager.h"
#include "game/session/android_cloud_save.h"
#include "game/ships/ship_state.h"
#include "game/ui/menu/v_menu.h"
#include "game/world/fog_of_war_system.h"

// Whoever has signed in is reported of while his cloud is still being read.
bool Analytics::IsDataLoaded() {
  // This exception ends as soon as the cloud has been read; from then on dataLoaded alone decides.
  // The scene has to be loaded in either case.
  bool isCloudAwaited = V_Menu::LastGCLoginSuccess() && !AndroidCloudSave::IsDataLoaded;
  return singletone && singletone->gamePlaySceneLoaded && (dataLoaded || isCloudAwaited);
}

Json SaveDataAnalitics::StandartEvent(const Json& data, int parametersLimit) {
  // The least important first.
  constexpr const char* OPTIONAL_PARAMS[] = {
      "use_new_ads_sdk",      "use_new_ads_scheme", "use_Tapjoy",         "num_reset",
      "tutor_skiped",         "current_ship",       "battles_auto_count", "battles_gets_count",
      "battles_escape_count", "batlles_lose_count", "battles_win_count"};

  const SaveDataProfile& profile = *SavesManager::Profile();
  // Once true it stays true in this object, even if the flag in V_Core is cleared later.
  tutorSkiped = tutorSkiped || V_Core::tutorSkiped;
  // Anything that is not a record is dropped and an empty one takes its place. Fields of the
  // caller that bear one of the names below are overwritten.
  Json event = data.IsRecord() ? data : Json::NewRecord();
  event.Set("battles_auto_count", battlesAutoCount);
  event.Set("current_ship", MyShip()->hullNumber());
  event.Set("gold_balance", profile.piastresAmount.Get());
  // Full days of 86400 seconds, counted from 0: a time of 200000 gives day 2.
  event.Set("gameplay_day", Truncate(mainGameplayTime) / 86400);
  event.Set("purchase_count", timesPurchased);
  event.Set("purchase_sum", purchaseSum);
  event.Set("quests_count", questsCount);
  event.Set("quests_done_count", questsDoneCount);
  event.Set("tutor_skiped", tutorSkiped);
  event.Set("tutorial_complete", tutorialComplete);
  event.Set("battles_win_count", GetBattleWinCount());
  event.Set("battles_escape_count", profile.statistics.timesEscaped.Get());
  event.Set("batlles_lose_count", battlesLost);
  event.Set("battles_gets_count", battlesStarted);
  event.Set("num_reset", resetsMade);
  event.Set("use_new_ads_sdk", NimbusRemoteSettings::useNewADsSDK);
  event.Set("use_new_ads_scheme", NimbusRemoteSettings::useNewADsScheme);
  event.Set("use_Tapjoy", NimbusRemoteSettings::useTapjoyOfferwall);
  // Takes names from the front until the event fits; -1 means no limit. With an empty record there
  // are 18 fields, so a limit of 16 removes the first two names and keeps the rest. Fields outside
  // this list are never removed, so with a low limit the event can still be too large.
  for (const char* name : OPTIONAL_PARAMS)
    if (parametersLimit != -1 && event.Count() > parametersLimit) event.Remove(name);
  return event;
}

int SaveDataStatistics::GetStatisticValue(StatisticParameters parameter) const {
  using enum StatisticParameters;
  // clang-format off
  switch (parameter) {
    // There is no default case: a parameter without a line of its own falls out of the switch and
    // ends in the GameError instead of passing for a 0.
    case DistanceCovered: return distancePassed;
    // Not a stored count but worked out from the fog at each call, so the FogOfWarSystem must
    // exist. Halves go to the even number: 12.5 becomes 12.
    case AreaDiscovered: return RoundEven(FogOfWarSystem::Instance->CalculateOpennedPercentage());
    case QuestsCompleted: return questsDone;
    case LegendsRevealed: return legendsDone;
    case PiastresGained: return totalGold;
    case ValuesSold: return totalTrade;
    case CanonballsUsed: return canonballsShoot;
    case Miss: return CalculateStatMiss();
    case EnemiesDestroyed: return kills;
    case TimesSunk: return lose;
    case BoardingWins: return abordagesTotal;
    case BoardingDefeats: return abordagesFailed;
    case Escaped: return timesEscaped;
    case TowersDestroyed: return towersDestroyed;
    case MonsterKilled: return monstersKilled;
    case DeepSeaEventKrakenKilled: return deepSeaEventKrakenKilled;
    case DeepSeaEventDragonKilled: return deepSeaEventDragonKilled;
    case DeepSeaEventSerpentKilled: return deepSeaEventSerpentKilled;
  }
  // clang-format on
  throw GameError("Unknown parameter: " + ToText(static_cast<int>(parameter)));
}
