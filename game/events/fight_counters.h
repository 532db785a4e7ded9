#pragma once

#include <optional>
#include <string_view>

#include "game/events/cmd.h"

class ShipState;
struct NewEvent;

// Scripts ask what the player has sunk, boarded and razed. Fights, sailed or left to the crew, raise the
// counters of the steps that ask.
namespace FightCounters {

enum class Deed { Destruction, Boarding, Siege };

// ---- all running scripts. Each counts a ship or a fort once at most, and only in the conditions that it
// stands before.

// Who asks for one fort counts no other `place`.
void CountEverywhere(Deed deed, int faction, const NewEvent* place = nullptr);
// For a fight that is left to the crew. No script that waits counts it, and the one that offered the fight
// only in its current step.
void CountEverywhereUnsailed(Deed deed, int faction, const NewEvent& fighting);

// ---- the script that sent the ship, if it still runs

// In the step after the current one. Conditions on a special ship count only that `shipID`.
void CountInSender(Deed deed, NewEvent& sender, std::optional<std::string_view> shipID = {});
// For a listed ship that the crew has beaten alone: the step that asks may stand further on.
void CountListedInSender(NewEvent& sender);

// What has counted for the last fight alone: the next one begins.
void Forget(NewEvent& sender);
// The captain is sunk: he has won none.
void CountDefeat();

// The step of the place whose ships this one wants to be sunk; none when any will do.
std::optional<int> PlaceOfFoes(const CMD& step);

// Whether it waits for a fight in which the captain has done already what the steps behind it ask.
bool IsWon(const NewEvent& sender);

// ---- a battle in waves, if the script stands at one. There may be no script.

void CountInWaves(NewEvent* event, WaterFightCondiotonType what);

// ---- the fights that the player sails, as ShipNews tells of them

void CountDestroyed(const ShipState& ship);
void CountBoarded(const ShipState& ship);
void CountOrderToFire();

}  // namespace FightCounters
