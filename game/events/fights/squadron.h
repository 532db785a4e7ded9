#pragma once

#include <memory>
#include <optional>

#include "engine/base/list.h"

struct CMD;
struct NewEvent;
struct ShipParams;

// Whom a script sends against the player when it names only a strength and a faction or two. Each faction
// comes as a group of up to four ships, and each ship is the strongest that the group can still pay for: a
// ship costs its hull points, and the budget follows the player's own hull.
namespace Squadron {

// ---- what the script asks for

struct Terms {
  int strength = 100;  // percent
  int faction = 0;
  std::optional<int> secondFaction;  // it fights the first one too
  bool isAlone = false;              // the story speaks of one ship

  static constexpr int IntegersOfStep = 5;
  static Terms Of(const CMD& step);
};

// A script that stands at such a fight and has no other step.
std::shared_ptr<NewEvent> LoneFight(const Terms& terms);

// ---- sides and budgets

enum class Meeting { ByChance, Sought, LeftToCrew };

struct Player {
  int faction = 0;
  int hull = 0, maxHull = 0;
  float difficulty = 1;
};

struct Group {
  int flag = 0;         // the side on which it fights
  int initialFlag = 0;  // hostile, even when it comes as a friend
  int budget = 0;
  bool isAlone = false;

  bool IsAlly() const { return flag < 100; }
};

// The share of the player's hull that a strength of 100 is worth.
inline constexpr float LeastShare = 0.3f, MostShare = 0.4f;
float DrawShare();
// One for each faction.
List<Group> GroupsOf(const Terms& terms, Meeting meeting, const Player& player, float share);

// ---- the ships of a group

constexpr int Places = 4;

// The part of the catalogue from which a place is filled.
enum class Pool { None, Ordinary, NewWorld };
using Pools = Array<Pool, Places>;

struct Member {
  const ShipParams* params = nullptr;
  int place = 0;
};

// The last two places mostly stay empty, and in the New World some ships are of the old one.
Pools DrawPools(Pool native);
// The first ship comes even if it is too dear.
List<Member> Muster(const List<ShipParams>& catalogue, const Group& group, const Pools& pools);

}  // namespace Squadron
