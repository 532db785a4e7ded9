/*
 * Answers what the captain needs to know before he takes a fight: who stands against him, whose
 * regard it costs, how hard it is and what it pays. Most of it is worked out anew from the
 * script's steps, the points with the factions and the ship as she is now, so answers change as
 * those do. Costs start from WhomItAngers for a single step and are gathered into one line. Danger
 * sets the enemies' summed damage against the strength of his own ship and turns the ratio into
 * skulls. Peace is itself a script, switched on when offers are left.
 */
#include "game/events/fight_offer.h"

#include <algorithm>
#include <map>
#include <span>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "game/catalogue/tovar.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/fights/squadron.h"
#include "game/events/new_event.h"
#include "game/events/page_rewards.h"
#include "game/events/step_kind.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/growth.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"

using enum CommandTypes;

int FightOffer::Faction() const { return Squadron::Terms::Of(event->SCR[step]).faction; }
std::optional<int> FightOffer::SecondFaction() const {
  return Squadron::Terms::Of(event->SCR[step]).secondFaction;
}

bool FightOffer::IsAgainstBoth() const {
  return SecondFaction() && Faction() != MyShip()->FracIndex && *SecondFaction() != MyShip()->FracIndex;
}

bool FightOffer::IsWithFriends() const {
  constexpr int outcast = -250;
  // The bound is included: at -250 points his own people still count as friends, at -251 they no
  // longer do. A second faction, a quest or a legend also rules it out.
  return Faction() == MyShip()->FracIndex && !SecondFaction() && !event->HAVE_QWEST && !event->IS_LEGEND &&
         SavesManager::Fractions().fractionToPlayer[Faction()] >= outcast;
}

bool FightOffer::IsOfTraders() const {
  constexpr int traders = 4;
  return Faction() == traders;
}

// The dead, who think well of nobody.
static constexpr int Returned = 1;

// Only points below zero are hostile, so a faction at 0 lets him land. His own flag never counts
// as hostile here, and the Returned always do, whatever their points say.
bool FightOffer::BarsLanding() const {
  auto isHostile = [](int faction) {
    return faction == Returned ||
           (faction != MyShip()->FracIndex && SavesManager::Fractions().fractionToPlayer[faction] < 0);
  };
  return !IsWithFriends() && !IsOfTraders() &&
         (isHostile(Faction()) || (SecondFaction() && isHostile(*SecondFaction())));
}

static void AddAngered(List<int>& angered, int faction) {
  // Numbers outside the table, such as -1, are dropped before they can be used as an index. Names
  // already present are skipped, so the order is that of first appearance.
  bool hasRegard = faction >= 0 && faction < SavesManager::Fractions().count && faction != Returned;
  if (hasRegard && !angered.Contains(faction)) angered.push_back(faction);
}

List<int> FightOffer::WhomItAngers(const CMD& step) {
  const int own = MyShip()->FracIndex;
  List<int> angered;
  auto add = [&angered](int faction) { AddAngered(angered, faction); };
  // A battle in waves is judged by its tasks alone, whatever the type of the step.
  if (step.waterMultiPhase) {
    for (const WaterFightTasks& task : step.waterMultiPhase->tasks) {
      bool comesAsFoe = task.type == WaterFightTasksType::SpounEnemy && !task.paramBool[0];
      if (comesAsFoe && task.shipParams) add(task.shipParams->Fraction);
    }
  } else if (step.type == Fight) {
    Squadron::Terms terms = Squadron::Terms::Of(step);
    // Of two who fight each other, those under his flag are on his side.
    if (!terms.secondFaction || terms.faction != own) add(terms.faction);
    if (terms.secondFaction && *terms.secondFaction != own) add(*terms.secondFaction);
  } else if (step.type == IfVisitLocationInOpenWorld) {
    for (int faction : step.param_int_extra1) add(faction);  // of the towers and ships that bar it
  } else if (step.type == IfDoneEnemyDestructions || step.type == IfDoneBoardings ||
             step.type == IfDestroyedForts) {
    add(step.param_int[0]);
  } else if (step.type == ChangeFactionReputation && step.param_int[1] < 0) {
    add(step.param_int[0]);
  }
  return angered;
}

// Behind a name stands what is lost there, where no fight is still to decide it.
static std::string CostOfAll(std::span<const CMD> steps) {
  List<int> angered, byFights;
  std::map<int, int> losses;
  for (const CMD& step : steps) {
    for (int faction : FightOffer::WhomItAngers(step)) {
      AddAngered(angered, faction);
      if (step.type == ChangeFactionReputation)
        losses[faction] += step.param_int[1];
      else
        byFights.push_back(faction);
    }
  }
  std::string names;
  for (int faction : angered) {
    std::string name = V_Localization::GetTextLang("fracName" + ToText(faction));
    if (!byFights.Contains(faction)) name += " " + ToText(losses[faction]);
    Culture::device.AddToList(names, name);
  }
  return names.empty() ? names : FillPlaceholder(V_Localization::GetTextLang("offer_angers"), 0, names);
}

std::string FightOffer::CostOf(const CMD& step) { return CostOfAll({&step, 1}); }

std::string FightOffer::CostBehind(const NewEvent& script, int offer) {
  // The first step read is the one behind `offer`, so -1 takes the whole script. An offer in the
  // last step leaves an empty span, and so an empty text.
  return CostOfAll(std::span(script.SCR).subspan(static_cast<size_t>(offer + 1)));
}

std::string FightOffer::CostOfAnswers(const CMD& question) {
  constexpr int beforeFirst = -1;
  std::string lines;
  // After the first string come pairs: the script an answer leads to, then the text of the answer.
  // With 5 strings, 1 and 3 are scripts, 2 and 4 their texts; a last one without a partner is not
  // read.
  for (int i = 1; i + 1 < question.param_str.Count(); i += 2) {
    int way = Events::GetEventIndex(question.param_str[i]);
    std::string cost = way < 0 ? "" : CostBehind(*Events::NewEventsList()[way], beforeFirst);
    if (cost.empty()) continue;
    lines +=
        (lines.empty() ? "" : "\n") + V_Localization::GetTextLang(question.param_str[i + 1]) + " · " + cost;
  }
  return lines;
}

void FightOffer::WarnOfCost(const NewEvent& script, const CMD& fight) {
  std::string cost = CostOf(fight);
  // An empty cost means nobody is angered. Past this line the list has at least one faction, which
  // the flag below relies on.
  if (cost.empty()) return;
  V_Notify::AddNotify({.view = NewGlobalMap::singletone->FractionFlags[WhomItAngers(fight)[0]],
                       .HideTime = 8,
                       .text = V_Localization::GetTextLang(script.NAME) + " · " + cost,
                       .ColorRed = true});
}

// The order of FightBAR decides when several offers fit. Null when none does, so callers have to
// test it.
static std::shared_ptr<FightOffer> FirstOffer(bool (*isMeant)(const FightOffer& offer)) {
  const auto& offers = Events::Singletone->FightBAR;
  auto first = std::ranges::find_if(offers, [isMeant](const auto& offer) { return isMeant(*offer); });
  return first == offers.end() ? nullptr : *first;
}

std::shared_ptr<FightOffer> FightOffer::OfFoe() {
  return FirstOffer([](const FightOffer& offer) { return !offer.IsWithFriends(); });
}

std::shared_ptr<FightOffer> FightOffer::BeforeLanding() {
  return FirstOffer([](const FightOffer& offer) { return offer.BarsLanding(); });
}

// A script counts the days.
static constexpr const char* Peace = "Sea_at_peace";

void FightOffer::LeaveAll() {
  // The offers have to be counted before they are removed. With none there was nobody to deal
  // with, and no peace begins.
  if (Events::FightBAR_cnt() > 0) BeginPeace();
  Events::Singletone->DisableAllFightBars();
}

void FightOffer::BeginPeace() { Events::Singletone->EnableQuest(Peace); }

// Nor does anybody on the chart care for a ship that only just keeps going.
bool FightOffer::IsAtPeace() {
  if (Now::Map() && NewGlobalMap::Crawls()) return true;
  int script = Events::GetEventIndex(Peace);
  return script >= 0 && Events::NewEventsList()[script]->ENABLE == 1;
}

bool FightOffer::IsUnseen() const {
  constexpr double moment = 0.8;
  // Measured in real time from when the offer was made.
  return Time::Real() < since + moment;
}

// An offer with 0 hours stands for ever and can't be left to the crew.
bool FightOffer::MayBeLeftToCrew() const { return hours > 0 && !event->HAVE_QWEST && !event->IS_LEGEND; }

// ---- how hard it will be

template <class Artefacts>
static float Striking(const Artefacts& artefacts) {
  auto strikes = [](const Tovar* one) { return one && one->_damage_case + one->_damage_parus > 0; };
  return static_cast<float>(std::ranges::count_if(artefacts, strikes));
}

// Each of them fires until those before her and she herself have gone down.
static float DamageBy(const EventShipSpawner::Enemies& enemies) {
  constexpr int limbs = 12;  // of a beast, which has no guns
  // For which an artefact strikes: it harms a great ship no more than a small one.
  constexpr float balls = 5;
  float damage = 0, hull = 0;
  for (const ShipParams* enemy : enemies) {
    float growth = SeaMonsters::IsMonster(enemy->ID) ? GrowthOf(*enemy) : 1;
    hull += static_cast<float>(enemy->Base_MaxHP_Case) * growth;
    int shots = enemy->Base_Shoot_count > 0 ? enemy->Base_Shoot_count : limbs;
    damage += hull * (static_cast<float>(shots) + balls * Striking(enemy->ArtefactOnBoard));
  }
  return damage;
}

static int SkullsFor(float damage) {
  constexpr float hard = 0.77f, hardest = 1.4f;
  constexpr int even = 2;
  // No damage means that nothing is known of the enemies, which is shown as the middle, not as
  // easy.
  if (damage == 0) return even;
  const ShipState& mine = *MyShip();
  float gunners = std::max(FittedShip::Efective_Case, 0.1f);
  float shots = static_cast<float>(std::max(FittedShip::__CanonsShootCount, 1));
  // Each of his that strikes is worth another broadside: he uses them when it counts.
  float own = shots * (1 + Striking(mine.ArtefactTovar)) * gunners *
              static_cast<float>(std::max(mine.case_HP.Get(), 1));
  // Each comparison adds one skull. With 10 shots, full gunners and 100 hull, `own` is 1000:
  // damage of 700 gives 1, 900 gives 2 and 1500 gives 3. The hull is the current one, so the same
  // fight looks harder for a damaged ship.
  return 1 + (damage > hard * own) + (damage > hardest * own);
}

bool FightOffer::HasFoes(const CMD& step) {
  return StepKind::Of(step.type).marker.isFight ||
         (step.type == IfVisitLocationInOpenWorld && !step.param_ship.empty());
}

int FightOffer::Danger() const {
  // The enemies stored with the offer are used when there are any, so the skulls fit the ships he
  // would meet. With a second faction the step is judged instead.
  bool areDrawn = !enemies.empty() && !SecondFaction();
  return areDrawn ? SkullsFor(DamageBy(enemies)) : DangerOf(event->SCR[step]);
}

int FightOffer::DangerOf(const PlayerShipConfig& captain) {
  ShipParams ship = B_Core::ClassOf(captain);
  // The list holds only a pointer to this local ship, which is enough because DamageBy is done
  // with it before the return.
  return SkullsFor(DamageBy({&ship}));
}

int FightOffer::DangerOf(const CMD& fight) {
  // A fight against another player is judged by a copy of his own current ship.
  if (fight.type == PlayerFight) {
    PlayerShipConfig own;
    own.FillFromCurrentShip(false);
    return DangerOf(own);
  }
  EventShipSpawner::Enemies enemies =
      fight.type == Fight ? EventShipSpawner::ForecastOfEnemies(fight) : fight.param_ship;
  // The next wave comes while the last one still fires.
  if (fight.waterMultiPhase)
    for (const WaterFightTasks& wave : fight.waterMultiPhase->tasks)
      if (wave.type == WaterFightTasksType::SpounEnemy && !wave.paramBool[0] && wave.shipParams)
        enemies.insert(enemies.end(), static_cast<size_t>(wave.paramInt[0]), wave.shipParams);
  return SkullsFor(DamageBy(enemies));
}

int FightOffer::Pay() const {
  int gold = 0;
  // Stops at the next Fight, since what lies behind it has to be won separately. Rewards other
  // than gold are passed over.
  for (int i = step + 1; i < event->SCR.Count() && event->SCR[i].type != Fight; ++i) {
    const CMD& next = event->SCR[i];
    bool isGold = next.type == ChangeItemAmount && next.param_int[0] == Tovar::PiastresIndex;
    if (isGold) gold = CappedSum(gold, DrawReward(next).count);
  }
  return gold;
}
