// The hours and days that pass while the ship sails, and what they bring.

#include <algorithm>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/chance.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/crew/crew.h"
#include "game/crew/team_managment_new.h"
#include "game/crew/wages.h"
#include "game/events/events.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/ruins.h"
#include "game/events/stop_story.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/crew_count.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/morale_rules.h"
#include "game/town/part_in_shop_manager.h"
#include "game/ui/hud/compass.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"
#include "game/world/weather_controller.h"

namespace {

constexpr int HoursBetweenSaves = 24;  // on the chart, where they pass in seconds

// Counted down by DayProcAdd, once for each call that brings a new hour.
int hoursToSave = HoursBetweenSaves;
const FreshStart fresh([] { hoursToSave = HoursBetweenSaves; });

// A day may end with 24, or begin with 0.
int HourOf(float time) { return time < 24 ? Truncate(time) : 0; }

// ---- the surgeon

// The skill by which one of the wounded may be back at work each day.
void PerformAutoHeal() {
  int level = SavesManager::Profile()->skills.healAuto;
  // Each level adds about a fifth to the chance: level 1 passes on draws up to 20, and from level
  // 5 on no draw fails.
  if (level == 0 || Chance::crew.Range(0, 100) > 20 * level) return;
  for (int rank = 1; rank <= Crew::MaxRank; ++rank) {
    const Tovar* healed = TowarListLoad::TeamRank(Crew::DeckOfHealed(), rank);
    // Ranks are tried from 1 upwards, and the first man healed ends the search. If there is nobody
    // to heal, nothing is shown.
    if (!Crew::Heal(rank, false)) continue;
    Toast toast = Toast::OfChange(ConfigPanel::GetIconTovar(healed), 1, "");
    toast.HideTime = 3;
    return V_Notify::AddNotify(toast);
  }
}

// ---- an hour

void SpendBuffs() {
  // However many buffs end in this hour, the ship is calculated once. A buff that already stood at
  // zero does not count as ending.
  bool isOneOver = false;
  for (int_z& hours : SavesManager::Profile()->totemBuffs) {
    if (hours <= 0) continue;
    hours = hours - 1;
    isOneOver |= hours == 0;
  }
  if (isOneOver) ConfigPanel::CalculateShipParametrs(false, false);
}

void ShowNearestPlaces() {
  if (Now::Map()) return;
  if (!Compass::Instance) return Log::OutError("There is no compass");
  Compass::Instance->CheckNearestPoints();
}

// The hours before 6 clear the mark, and the first peaceful hour after them sets it. A fight only
// puts him off: if it lasts from 6 to 8, he comes at the next hour without one, as long as it is
// still the same day.
void CallSurgeon(int hour) {
  bool& healToday = SavesManager::Profile()->healToday;
  bool isNight = hour < 6;
  if (isNight) healToday = false;
  if (isNight || healToday || Now::Fight() || ColossusAttack::AttackCount > 0) return;
  healToday = true;
  PerformAutoHeal();
}

void RestoreArtefacts() {
  int& power = SavesManager::Profile()->currentArtefactPower;
  // Never above the maximum: with a maximum of 100, 95 at sea becomes 100, not 105.
  power = std::min(power + (Now::Map() ? 5 : 10), ConfigPanel::__ArtefMagicMax);
  NewControlling::singletone->CheckArtefactEnabing();
}

// Buffs, repairs and the surgeon go on during a tournament, while offers and quests stand still.
void OnNextHour(int hour, bool CheckEvents) {
  PartInShopManager::Singleton->HourPass();
  NewControlling::singletone->UpdateViolinUseFiller();
  SpendBuffs();
  ShowNearestPlaces();
  if (!Now::Defeated()) B_Core::HEAL_SHIP(false);
  CallSurgeon(hour);
  if (CheckEvents) RestoreArtefacts();
  if (Now::Tournament()) return;
  if (Now::Map()) Events::Singletone->LetOffersRunOut();
  NewGlobalMap::ProcessQuests(CheckEvents);
}

// ---- a day

void PayCrew() {
  int pay = MoraleRules::DailyPay(CrewCount::Recount(), NewControlling::CurrentMorale());
  Wages::Owe(CappedSum(SavesManager::Profile()->teamPay, pay));
}

// True on the day on which the count ends.
bool CountDown(int_z& days) {
  if (days <= 0) return false;
  days = days - 1;
  return days == 0;
}

void CountDaysOfScripts() {
  for (const std::shared_ptr<NewEvent>& event : Events::NewEventsList()) {
    // A script that rests keeps its days.
    if (Events::Rests(*event)) continue;
    Landings::CountDay(*event);
    Ruins::CountDay(*event);
    if (CountDown(event->DaysTo_Block)) StopStory(*event);
    if (CountDown(event->DaysTo_Unblock)) event->ENABLE = 1;
  }
}

void NextDay() {
  PayCrew();
  CountDaysOfScripts();
  SaveDataProfile& profile = *SavesManager::Profile();
  // The crew and the scripts have had their day before the date moves on. The deposit is reckoned
  // on four days of the month.
  int day = profile.map.IncreaseDate();
  if (day == 1 || day == 8 || day == 16 || day == 23) profile.CalculateDeposit();
}

}  // namespace

// From 23.5, one hour more gives 24.5: the hour is 0, one day passes and 0.5 is stored. A step
// over several midnights brings as many days, but OnNextHour runs once. The stored time stays the
// old one until all of this is done.
void NewGlobalMap::DayProcAdd(float time, bool CheckEvents) {
  SaveDataMap& calendar = SavesManager::Profile()->map;
  float now = calendar.time + time;
  bool isNewHour = HourOf(now) != HourOf(calendar.time);
  if (!MapShowed) WeatherController::SetWeather(isNewHour);
  if (isNewHour) OnNextHour(HourOf(now), CheckEvents);
  for (; now >= 24; now -= 24)
    if (!Now::Tournament()) NextDay();
  calendar.time = now;
  if (!isNewHour) return;

  singletone->RefreshDate();
  // Only now, or whoever goes on from this save would live through the hour again. At sea it has been a
  // minute.
  if (--hoursToSave > 0 && MapShowed) return;
  hoursToSave = HoursBetweenSaves;
  SaveGame();
}

void NewGlobalMap::RefreshDate() {
  const SaveDataMap& calendar = SavesManager::Profile()->map;
  DateOutput->SetText(calendar.GetDate());
  for (const Ref<Label>& clock : {Timer, HourAtSea})
    if (clock) clock->SetText(ToText(HourOf(calendar.time)) + ":00");
}

// Moves on the scripts that wait for hours to pass. The hours are counted even without
// CheckEvents, but only with it can a wait end.
void NewGlobalMap::ProcessQuests(bool CheckEvents) {
  Events& events = *Events::Singletone;
  // Scripts may load another game, and themselves with it.
  const List<std::shared_ptr<NewEvent>> scripts = Events::NewEventsList();
  for (const std::shared_ptr<NewEvent>& script : scripts) {
    // EXE must point at a step that exists before it is used as an index.
    if (script->ENABLE != 1 || Events::Rests(*script) || script->EXE < 0 ||
        script->EXE >= script->SCR.Count())
      continue;
    CMD& step = script->SCR[script->EXE];
    if (step.type != CommandTypes::WaitHours || !step.param_int_save) continue;
    // An hour at sea is as long as two on the map.
    int hours = std::max(step.param_int_save->Get(), 0) + (MapShowed ? 1 : 2);
    step.param_int_save = hours;
    // The hours must exceed the wait, not just reach it. For a wait of 6 the chart ends it at 7,
    // and the sea, in steps of two, at 8.
    if (!CheckEvents || !step.WAIT || hours <= step.param_int[0]) continue;
    script->Answer_FORVARD = true;
    // In combat the answer is only noted on the script, which is not moved on here.
    if (!Now::Combat()) events.NEW_DisablingEnablingEventsPoint(script.get(), Events::IsFreeForFight());
    events.Refresh_small_icons();
  }
  if (!CheckEvents || ColossusAttack::AttackCount > 0) return;
  events.NEW_DisablingEnablingEventsPoint(nullptr, Events::IsFreeForFight());
}
