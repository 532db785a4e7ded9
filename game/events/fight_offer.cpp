#include "game/events/fight_offer.h"

#include <algorithm>

#include "game/catalogue/tovar.h"
#include "game/events/events.h"
#include "game/events/fights/squadron.h"
#include "game/events/new_event.h"
#include "game/events/page_rewards.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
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
  return Faction() == MyShip()->FracIndex && !SecondFaction() && !event->HAVE_QWEST && !event->IS_LEGEND &&
         SavesManager::Fractions().fractionToPlayer[Faction()] >= outcast;
}

bool FightOffer::IsAgainstOwnFlag(const CMD& fight) {
  int own = MyShip()->FracIndex;
  if (!fight.waterMultiPhase) {
    if (fight.type != Fight) return false;
    Squadron::Terms terms = Squadron::Terms::Of(fight);
    return terms.faction == own && !terms.secondFaction;
  }
  return std::ranges::any_of(fight.waterMultiPhase->tasks, [own](const WaterFightTasks& task) {
    bool comesAsFoe = task.type == WaterFightTasksType::SpounEnemy && !task.paramBool[0];
    return comesAsFoe && task.shipParams && task.shipParams->Fraction == own;
  });
}

void FightOffer::WarnOfOwnFlag(const NewEvent& script, const CMD& fight) {
  if (!IsAgainstOwnFlag(fight)) return;
  V_Notify::AddNotify({.view = NewGlobalMap::singletone->FractionFlags[MyShip()->FracIndex],
                       .HideTime = 8,
                       .text = V_Localization::GetTextLang(script.NAME) + ": " +
                               V_Localization::GetTextLang("offer_own_flag"),
                       .ColorRed = true});
}

std::shared_ptr<FightOffer> FightOffer::OfFoe() {
  const auto& offers = Events::Singletone->FightBAR;
  auto isFoe = [](const std::shared_ptr<FightOffer>& offer) { return !offer->IsWithFriends(); };
  auto first = std::ranges::find_if(offers, isFoe);
  return first == offers.end() ? nullptr : *first;
}

bool FightOffer::IsUnseen() const {
  constexpr double moment = 0.8;
  return Time::Real() < since + moment;
}

bool FightOffer::MayBeLeftToCrew() const { return hours > 0 && !event->HAVE_QWEST && !event->IS_LEGEND; }

// Where the script names them, or sends them in waves.
static int EnemiesIn(const CMD& fight) {
  auto enemies =
      static_cast<int>(std::ranges::count_if(fight.param_int_extra1, [](int kind) { return kind != 0; }));
  if (fight.waterMultiPhase)
    for (const WaterFightTasks& wave : fight.waterMultiPhase->tasks)
      if (wave.type == WaterFightTasksType::SpounEnemy && !wave.paramBool[0]) enemies += wave.paramInt[0];
  return enemies;
}

int FightOffer::DangerOf(const CMD& fight) {
  constexpr int hard = 150, hardest = 200, most = 3, even = 2;
  if (int enemies = EnemiesIn(fight)) return std::min(enemies, most);
  if (fight.type != Fight) return even;
  int strength = Squadron::Terms::Of(fight).strength;
  return 1 + (strength >= hard) + (strength >= hardest);
}

int FightOffer::Pay() const {
  int gold = 0;
  for (int i = step + 1; i < event->SCR.Count() && event->SCR[i].type != Fight; ++i) {
    const CMD& next = event->SCR[i];
    bool isGold = next.type == ChangeItemAmount && next.param_int[0] == Tovar::PiastresIndex;
    if (isGold) gold = CappedSum(gold, DrawReward(next).count);
  }
  return gold;
}
