/*
 * Works out how far each achievement has come, and unlocks those that follow from the captain's
 * state. Progress comes from his hold, equipment and statistics where a case is given for it, and
 * otherwise from the counters of V_Achieves. Every few seconds of clear play the watch notes the
 * waterspouts that have been seen, then asks for the progress of a short list of achievements and
 * unlocks what is complete.
 */
#include "game/captain/achievement_progress.h"

#include <algorithm>

#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/save/v_achieves.h"
#include "game/ships/fighting_style.h"
#include "game/ships/hazards/tornado.h"

namespace {

using enum Achievement;
using KOR_global::SlotType;

const SaveDataProfile& Captain() { return *SavesManager::Profile(); }

AchievementProgress ThroughLegends() {
  auto all =
      std::ranges::count_if(Events::NewEventsList(), [](const auto& story) { return story->IS_LEGEND; });
  // At least one is needed, or a list without legends would give 0 of 0, which counts as complete.
  return {Captain().statistics.legendsDone, std::max(static_cast<int>(all), 1)};
}

int OfficersAboard() {
  int count = 0;
  for (SlotType kind : {SlotType::Officer_Abordage, SlotType::Officer_Canon, SlotType::Officer_Parus})
    count += Captain().GetTowarCountTypeUNIVERSAL(kind, SaveDataProfile::Hold);
  return count;
}

// The monkey's staff and his circlet.
int WukongsThings() {
  // Each of the two things counts once, however many slots hold it, so two staffs are still 1 of
  // 2.
  int worn = 0;
  for (const char* id : {"Abord_perk_12", "Abord_perk_13"})
    worn += std::ranges::any_of(Captain().allSlotsEqIndx, [id](int stack) {
      // A negative index points to no stack and must not reach itemProduct.
      if (stack < 0) return false;
      int goods = Captain().itemProduct[stack];
      const auto& catalogue = TowarListLoad::singletone->Tovars;
      return goods >= 0 && goods < catalogue.Count() && catalogue[goods]._ID == id;
    });
  return worn;
}

int WaterspoutsSeen() {
  return static_cast<int>(std::ranges::count_if(FurtherCounters::WaterspoutsSeen, [](int counter) {
    return Captain().achievements.achievementValues[counter] > 0;
  }));
}

// What the profile has no counter for.
AchievementProgress ByWhatHeHas(Achievement achievement) {
  switch (achievement) {
    case Legends:
      return ThroughLegends();
    case Oscars:
      return {Captain().GetTowarCountUNIVERSAL("Oscar", SaveDataProfile::Hold), 3};
    case Piastres:
      return {Captain().statistics.totalGold, 1000000};
    case FractionRating:
      // A rating below zero is shown as no progress.
      return {std::max<int>(Captain().fractions.fractionToPlayer[0], 0), 1000};
    case PoisonedAspid:
      return {FightingStyle::Of(Captain().statistics).snake, 100};
    case TeamRecover:
      return {OfficersAboard(), 15};
    case Tornados:
      return {WaterspoutsSeen(), 2};
    case DlcLanging:
      return {Captain().achievements.LandingKindsDone(), SaveDataAchievements::LandingKinds};
    case Wukong:
      return {WukongsThings(), 2};
    default:
      return {V_Achieves::GetAchValue(achievement), V_Achieves::Requirement(achievement)};
  }
}

// Looks now and then whether the captain has earned what nobody counts.
class AchievementWatch : public Component {
 public:
  void OnFrame() override;

 private:
  static void NoteWaterspouts();

  float checkTimer = 0;
};

const ComponentClass<AchievementWatch> registered("AchievementWatch");

void AchievementWatch::OnFrame() {
  constexpr float betweenChecks = 5;
  // The timer stands still meanwhile, so the wait goes on where it stopped.
  if (!V_Core::Main_Gameplay || !Now::Clear() || Now::Unsaved()) return;
  checkTimer += V_Core::TF;
  if (checkTimer <= betweenChecks) return;
  checkTimer = 0;
  // Has to come before the loop, which reads these counters for Tornados.
  NoteWaterspouts();
  for (Achievement earned : {Legends, Oscars, PoisonedAspid, TeamRecover, Wukong, Tornados})
    if (!V_Achieves::IsAchUnlocked(earned) && AchievementProgress::Of(earned).IsComplete())
      V_Achieves::UnlockAchieve(earned, true, false);
}

// They are too far from each other to be seen at once.
void AchievementWatch::NoteWaterspouts() {
  // Waterspouts and counters are paired by position: the second one found marks the second
  // counter, and those beyond the last counter are passed over.
  auto counter = std::begin(FurtherCounters::WaterspoutsSeen);
  for (const Tornado& waterspout : World::All<Tornado>()) {
    if (counter == std::end(FurtherCounters::WaterspoutsSeen)) return;
    // Only ever set here, so one that has gone out of sight stays counted.
    if (waterspout.showed) SavesManager::Profile()->achievements.achievementValues[*counter] = 1;
    ++counter;
  }
}

}  // namespace

AchievementProgress AchievementProgress::Of(Achievement achievement) {
  AchievementProgress progress = ByWhatHeHas(achievement);
  // What he has can shrink again. If he had three Oscars and is left with one, the unlocked
  // achievement still shows 3 of 3.
  if (V_Achieves::IsAchUnlocked(achievement)) progress.done = progress.needed;
  // A count beyond the goal stops at it: 30 of 25 becomes 25 of 25.
  return {std::clamp(progress.done, 0, progress.needed), progress.needed};
}
