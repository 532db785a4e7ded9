/*
 * Changes and reads the records that make up the profile: achievements, reputation, the calendar,
 * shops, purchases, skills and statistics. CheckValues fills lists that are missing or short, and
 * the other methods then index into them, so it has to run on a record that was just made or read.
 * Sums are capped rather than left to overflow, and reaching a goal is passed on to V_Achieves.
 */
#include "game/save/profile_records.h"

#include <chrono>

#include "engine/base/math.h"
#include "engine/base/text.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/save_game.h"
#include "game/loc/v_localization.h"
#include "game/save/profile_news.h"
#include "game/save/saves_manager.h"
#include "game/save/v_achieves.h"

// ---- achievements

void SaveDataAchievements::CheckValues() {
  SaveDataBase::CheckValues();
  CheckArray(achievementValues, 30, 0);
  // Numbers 0 to 8. Without 4, which LandingKindsDone skips, these are the eight of LandingKinds.
  if (landGameplayTasksTypesCompletedForAchieve.empty()) landGameplayTasksTypesCompletedForAchieve.resize(9);
}

void SaveDataAchievements::UpdateAchievement(int ach, int amount) {
  auto achievement = static_cast<Achievement>(ach);
  if (V_Achieves::IsAchUnlocked(achievement)) return;
  int reached = CappedSum(achievementValues[ach], amount);
  // On success this method does not store the new value: with 9 of 10 reached, adding 1 unlocks
  // the achievement and leaves the 9. From then on V_Achieves answers whether it is done.
  if (reached >= V_Achieves::Requirement(achievement)) {
    V_Achieves::UnlockAchieve(achievement, true, false);
    return;
  }
  achievementValues[ach] = reached;
  SaveGame();
}

void SaveDataAchievements::UpdateLandGameplayAchivement(int ind) {
  List<bool>& done = landGameplayTasksTypesCompletedForAchieve;
  // Of kinds that have come since.
  if (ind >= done.Count()) done.resize(ind + 1);
  done[ind] = true;
  // Doing a kind again leaves the count as it is, and UpdateAchievement ignores what is already
  // unlocked.
  if (LandingKindsDone() == LandingKinds) UpdateAchievement(static_cast<int>(Achievement::DlcLanging), 1);
}

int SaveDataAchievements::LandingKindsDone() const {
  constexpr int noLanding = 4;  // has this number
  const List<bool>& done = landGameplayTasksTypesCompletedForAchieve;
  int count = 0;
  for (int kind = 0; kind < done.Count(); ++kind) count += done[kind] && kind != noLanding;
  return count;
}

List<int> SaveDataAchievements::MakeBackup() const {
  return {achievementValues.begin(), achievementValues.end()};
}

void SaveDataAchievements::RestoreBackup(const List<int>& backup) {
  // Remembered before the list is replaced, so that a shorter backup is filled up with zeros: 28
  // values in a list of 30 gain two.
  int count = achievementValues.Count();
  achievementValues.assign(backup.begin(), backup.end());
  CheckArray(achievementValues, count, 0);
}

// ---- advertisements and analytics

SaveDataAdvertisements::SaveDataAdvertisements()
    : freeUsageTimeSpeedUp(static_cast<float>(NimbusRemoteSettings::rewardedFreeUsage)),
      freeUsageTimePercs(freeUsageTimeSpeedUp) {}

void SaveDataAnalitics::SetFirstGameStartTime() {
  // A default Date means that no time has been set yet.
  if (FirstGameStartTime != Date()) return;
  FirstGameStartTime = Clock::Now();
  Log::OutDebug("FirstGameStartTime: " + FirstGameStartTime.Print());
}

int SaveDataAnalitics::GetBattleWinCount() const {
  // An escape is neither won nor lost: 20 started, 5 lost and 3 escaped make 12 wins.
  return CappedInt(0LL + battlesStarted - battlesLost - SavesManager::Statictics().timesEscaped.Get());
}

// ---- factions

namespace {

constexpr int Pirates = 0;
// Their hatred has no measure.
constexpr int Returned = 1;
constexpr int BestReputation = 1000;

}  // namespace

void SaveDataFractions::CheckValues() {
  SaveDataBase::CheckValues();
  CheckArray(fractionToPlayer, count, {-17, 23, 10, -19, 42, 44, 19, 11, 22}, 0);
}

void SaveDataFractions::ChangeFrac2Player(int Fraction, int ChangeIt) {
  // Takes off the hundreds, three at most: 205 becomes 5 and 7 stays 7. 450 becomes 150 and a
  // negative number stays negative; both fail the range test below and are reported with a change
  // of 0.
  int faction = Fraction - 100 * std::clamp(Fraction / 100, 0, 3), change = 0;
  if (faction >= 0 && faction < count && faction != Returned) {
    int before = fractionToPlayer[faction];
    int after = std::clamp(CappedSum(before, ChangeIt), -BestReputation, BestReputation);
    fractionToPlayer[faction] = after;
    if (faction == Pirates && after == BestReputation &&
        !V_Achieves::IsAchUnlocked(Achievement::FractionRating))
      V_Achieves::UnlockAchieve(Achievement::FractionRating, true, false);
    // At a limit nothing moves, so 10 more at a reputation of 1000 is reported as 0.
    if (after != before) change = ChangeIt;
  }
  ProfileNews::ReputationJudged.Raise(faction, change);
}

// ---- the calendar

int SaveDataMap::IncreaseDate() {
  using namespace std::chrono;
  // Leap years repeat every 400 years. A stored month may be 0.
  auto lastDay = std::chrono::year(2000 + year % 400) / std::clamp(month.Get(), 1, 12) / last;
  // The last day was worked out above, from the month that is now ending.
  day = day + 1;
  if (day <= static_cast<int>(static_cast<unsigned>(lastDay.day()))) return day;
  day = 1;
  // December goes to 12 % 12 + 1 = 1, and a stored 0 becomes 1 as well.
  month = month % 12 + 1;
  // Asks lastDay, because `month` has already moved on to January.
  if (lastDay.month() == December) year = CappedSum(year, 1);
  return day;
}

// The text may use the parts in any order: {0} is the day, {1} the month's name, {2} the year and
// {3} the month's number.
std::string WriteDate(std::string_view order, int day, int month, int year) {
  std::string date = V_Localization::GetTextLang(order);
  date = FillPlaceholder(date, 0, ToText(day));
  date = FillPlaceholder(date, 1, V_Localization::GetTextLang("month" + ToText(month)));
  date = FillPlaceholder(date, 2, ToText(year));
  return FillPlaceholder(date, 3, ToText(month));
}

std::string SaveDataMap::GetDate() const { return WriteDate("calendar_date", day, month, year); }

// ---- towns

void SaveDataOurTown::CheckValues() {
  SaveDataBase::CheckValues();
  if (QuestsDone.empty()) QuestsDone.resize(10);
}

int SaveDataOurTown::GetQuestsDone() const {
  return static_cast<int>(std::ranges::count_if(QuestsDone, [](bool isDone) { return isDone; }));
}

void SaveDataPartInShopManager::AddShop(std::string CurCityName, int CurCityFraction, int cityLevel,
                                        int payOffHours, int payment) {
  // The braces fill Shop by position, so the order of its members matters here.
  ShopsList.push_back({std::move(CurCityName), CurCityFraction, cityLevel, payOffHours, payment});
}

// ---- purchases

bool SaveDataPurchases::IsTransactionProcessed(const std::string& transactionId) const {
  return processedTransactions && processedTransactions->Contains(transactionId);
}

// Changes the record in memory; saving is left to the caller. An id is kept once, and the list is
// created with the first.
void SaveDataPurchases::SetTransactionProcessed(const std::string& transactionId) {
  if (IsTransactionProcessed(transactionId)) return;
  if (!processedTransactions) processedTransactions.emplace();
  processedTransactions->push_back(transactionId);
}

// ---- skills and statistics

static Array<int, 12> Levels(const SaveDataSkills& s) {
  // Must follow the order of SkillTypes, because GetSkillLevel uses the enumerator as the index:
  // Gunner is 4 and gives shootDistance.
  return {{s.repairValue, s.repairLimit, s.healChance, s.healAuto, s.shootDistance, s.shootPrecision,
           s.artefactEnergy, s.artefactPower, s.sailsManeurity, s.sailsSpeed, s.abordageDefence,
           s.abordageDamage}};
}

int SaveDataSkills::Summ() const {
  int sum = 0;
  for (int level : Levels(*this)) sum = CappedSum(sum, level);
  return sum;
}

int SaveDataSkills::GetSkillLevel(SkillTypes skill) const {
  // Tests against the first and the last enumerator, so a skill added at either end has to be
  // entered here and in Levels.
  if (skill < SkillTypes::Carpenter || skill > SkillTypes::Shooter)
    throw GameError("Unknown skill: " + ToText(static_cast<int>(skill)));
  return Levels(*this)[static_cast<int>(skill)];
}

int SaveDataStatistics::CalculateStatMiss() const {
  // Without a shot there is nothing to divide by. Otherwise 10 misses in 40 shots give 100 / 40 *
  // 10 = 25.
  if (canonballsShoot == 0) return 0;
  return RoundEven(100 / static_cast<float>(canonballsShoot) * static_cast<float>(canonballsMiss));
}
