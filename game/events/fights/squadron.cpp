/*
 * Turns the few numbers of a fight step into the ships that sail against the player or beside him.
 * Terms::Of reads the step, GroupsOf gives each faction a flag and a budget, DrawPools settles
 * which places are filled and from which part of the catalogue, and Muster spends the budget place
 * by place. The flag carries the side: his own bare faction number marks friends, while 100 or 200
 * is added for the foes of the first and second group. No state is kept here between calls, but
 * the draws come from Chance::encounters.
 */
#include "game/events/fights/squadron.h"

#include <span>

#include "engine/base/math.h"
#include "game/catalogue/named_content.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/events/new_event.h"
#include "game/ships/ship_params.h"

namespace Squadron {
namespace {

// Scripts have two words for "no second faction".
constexpr int Nobody = -1, NobodyOfSecondKind = -201;

// ---- sides

int FirstFlag(const Terms& terms, Meeting meeting, int own) {
  // Alone, the player's countrymen come as friends only by chance: else he has picked the fight.
  bool mayBeFriend = terms.secondFaction || meeting == Meeting::ByChance;
  bool isOwn = terms.faction == own || (meeting == Meeting::LeftToCrew && terms.faction == own + 100);
  return mayBeFriend && isOwn ? own : terms.faction + 100;
}

int SecondFlag(const Terms& terms, Meeting meeting, int own) {
  // Read unchecked, so GroupsOf calls this only when there is a second faction.
  int faction = *terms.secondFaction;
  // If both factions are the player's own, only the first group befriends him at sea: player 2
  // with factions 2 and 2 gives the flags 2 and 202.
  bool isOwn = meeting == Meeting::LeftToCrew ? faction == own || faction + 100 == own
                                              : faction == own && terms.faction != own;
  return isOwn ? own : faction + 200;
}

// ---- ships

using Classes = std::span<const ShipParams>;

Classes ClassesOf(const List<ShipParams>& catalogue, Pool pool) {
  auto landmark = [&](const char* id) { return std::ranges::find(catalogue, id, &ShipParams::ID); };
  if (pool == Pool::NewWorld) return {landmark(NamedContent::FirstClassOfNewWorld), catalogue.end()};
  auto end = landmark(NamedContent::EndOfOrdinaryClasses);
  // If the landmark is missing, the ordinary part is empty instead of running on into the whole
  // catalogue.
  return end == catalogue.end() ? Classes() : Classes(catalogue.begin(), end);
}

bool SailsUnder(const ShipParams& params, int flag) {
  // The side is stripped off again: flag 203 fits classes listed under 203, 103 or 3.
  return V_math::In(params.Fraction, {flag, flag - 100, flag - 200});
}

// Of those that leave a tenth of the purse; the earliest of equals.
const ShipParams* Strongest(Classes classes, int flag, int purse) {
  const ShipParams* best = nullptr;
  for (const ShipParams& params : classes) {
    // In whole numbers, and in long long so that the products cannot overflow. A purse of 1000
    // pays for 900 hull points, but not for 901.
    if (!SailsUnder(params, flag) || 10LL * params.Base_MaxHP_Case > 9LL * purse) continue;
    if (!best || params.Base_MaxHP_Case > best->Base_MaxHP_Case) best = &params;
  }
  return best;
}

const ShipParams* First(Classes classes, int flag) {
  auto found = std::ranges::find_if(classes, [&](const ShipParams& one) { return SailsUnder(one, flag); });
  return found == classes.end() ? nullptr : &*found;
}

const ShipParams* Flagship(const List<ShipParams>& catalogue, Pool pool, const Group& group) {
  Classes classes = ClassesOf(catalogue, pool);
  // Strongest holds back a tenth of its own, so a budget of 1000 becomes a purse of 900 and buys a
  // flagship of at most 810. The two fallbacks below ignore the price.
  int purse = RoundEven(static_cast<float>(group.budget) * 0.9f);
  if (const ShipParams* params = Strongest(classes, group.flag, purse)) return params;
  if (const ShipParams* params = First(classes, group.flag)) return params;
  return First(ClassesOf(catalogue, Pool::NewWorld), group.flag);
}

}  // namespace

Terms Terms::Of(const CMD& step) {
  Terms terms{
      .strength = step.param_int[2], .faction = step.param_int[3], .isAlone = !step.param_bool.empty()};
  // Either word leaves secondFaction unset; the step must hold at least IntegersOfStep integers.
  if (!V_math::In(step.param_int[4], {Nobody, NobodyOfSecondKind})) terms.secondFaction = step.param_int[4];
  return terms;
}

std::shared_ptr<NewEvent> LoneFight(const Terms& terms) {
  CMD step{.type = CommandTypes::Fight,
           .WAIT = true,
           .param_int = {0, 0, terms.strength, terms.faction, terms.secondFaction.value_or(Nobody)}};
  return std::make_shared<NewEvent>(NewEvent{.SCR = {step}, .ENABLE = 1});
}

float DrawShare() { return Chance::encounters.Range(LeastShare, MostShare); }

List<Group> GroupsOf(const Terms& terms, Meeting meeting, const Player& player, float share) {
  // A battered ship meets weaker ones.
  float hull = (static_cast<float>(player.maxHull) + 3 * static_cast<float>(player.hull)) / 4;
  float strength = static_cast<float>(terms.strength) * 0.01f * (terms.secondFaction ? 1.35f : 1);
  float factor = share * strength * player.difficulty;
  Group first{FirstFlag(terms, meeting, player.faction), terms.faction + 100, RoundEven(hull * factor),
              terms.isAlone};
  if (!terms.secondFaction) return {first};

  // Against the player and his countrymen the enemy sails out stronger. Where the crew fights alone, the
  // countrymen take half of him off their hands instead.
  Group second{SecondFlag(terms, meeting, player.faction), *terms.secondFaction + 200, first.budget};
  bool isSailed = meeting != Meeting::LeftToCrew;
  // With 600 of 1000 hull points left, hull is 700. At share 0.35, strength 100, difficulty 1 and
  // two factions the factor is 0.4725: 331 for a group, 408 against allies at sea, 165 where the
  // crew fights alone.
  int againstAllies = RoundEven(isSailed ? hull * (factor + 0.11f) : hull * factor * 0.5f);
  auto isAlly = [&](const Group& group, int kind) {
    return isSailed ? V_math::In(player.faction, {group.flag, group.flag - kind}) : group.IsAlly();
  };
  // Crosswise: a friendly group changes the budget of the other one, not its own.
  if (isAlly(first, 100)) second.budget = againstAllies;
  if (isAlly(second, 200)) first.budget = againstAllies;
  return {first, second};
}

Pools DrawPools(Pool native) {
  constexpr int surePlaces = 2, percentEmpty = 71;
  constexpr float nativeShare = 0.85f;
  Pools pools;
  for (int place = 0; place < Places; ++place) {
    if (place >= surePlaces && Chance::encounters.Range(0, 100) < percentEmpty)
      pools[place] = Pool::None;
    else if (native == Pool::NewWorld && Chance::encounters.Range(0.0f, 1.0f) > nativeShare)
      pools[place] = Pool::Ordinary;
    else
      pools[place] = native;
  }
  return pools;
}

List<Member> Muster(const List<ShipParams>& catalogue, const Group& group, const Pools& pools) {
  List<Member> members;
  int left = group.budget;
  for (int place = 0; place < (group.isAlone ? 1 : Places); ++place) {
    if (pools[place] == Pool::None) continue;
    // The flagship belongs to the first filled place. If it cost more than the budget, left is
    // negative and nothing follows it.
    const ShipParams* params = members.empty()
                                   ? Flagship(catalogue, pools[place], group)
                                   : Strongest(ClassesOf(catalogue, pools[place]), group.flag, left);
    // Ends the whole muster: later places are not tried, even from another pool.
    if (!params) break;
    members.push_back({params, place});
    left -= params->Base_MaxHP_Case;
  }
  return members;
}

}  // namespace Squadron
