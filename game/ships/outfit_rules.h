#pragma once

#include "engine/base/list.h"

// The arithmetic of a fitted ship: numbers in, numbers out.
namespace Outfit {

// What the cargo leaves of the speed: all up to a third of the hold, four fifths when it is full, and
// nothing beyond that.
float CargoSpeedFactor(float mass, int hold);

// 1 for a crew with just the experience that the ship needs; never below 0.01 or above 1.2.
float CrewEfficiency(int experience, int needed);
// The same as it is told; 0 where there is no work.
int CrewPercent(int experience, int needed);
// How many men of such experience would still better a deck.
int MenOfUse(int experience, int needed, int ofOneMan);

// The percent that the captain's skill adds to every artefact.
int ArtefactPowerOfSkill(int level);
// The hit points of hull, and of sails, that it mends in an hour beyond what the crew does.
constexpr int RepairOfSkill(int level) { return 3 * level; }

// The hit points of hull and sails, or their maxima.
struct Points {
  int hull = 0, sails = 0;

  bool operator==(const Points&) const = default;
};
Points Capped(Points points, Points most);
// A ship whose maxima change stays as damaged as it was. A small boat is whole once it has outgrown that.
Points Rescaled(Points points, Points formerMost, Points most);
int HealthPercent(Points points, Points most);

// Who has to go when `excess` men find no berth: one of each rank in turn, round after round.
List<int> MenWithoutBerth(const List<int>& aboardByRank, int excess);

}  // namespace Outfit
