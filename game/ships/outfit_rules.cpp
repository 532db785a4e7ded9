/*
 * Works out what cargo, crew and damage do to a ship, without keeping any state. CrewPercent
 * rounds what CrewEfficiency gives, and MenOfUse counts against that percent, so a change to the
 * efficiency reaches all three. Rescaled carries damage over to new maxima and caps the result.
 */
#include "game/ships/outfit_rules.h"

#include "engine/base/math.h"

namespace Outfit {

float CargoSpeedFactor(float mass, int hold) {
  if (hold <= 0) return 0;
  float load = mass / static_cast<float>(hold);
  // Half a load gives 1.1 - 0.15 = 0.95.
  return load > 1 ? 0 : std::min(1.1f - 0.3f * load, 1.0f);
}

static constexpr float BestCrew = 1.2f;

float CrewEfficiency(int experience, int needed) {
  constexpr float least = 0.01f;
  if (needed == 0) return least;
  return std::min(0.99f / static_cast<float>(needed) * static_cast<float>(experience) + least, BestCrew);
}

int CrewPercent(int experience, int needed) {
  return needed < 1 ? 0 : RoundEven(100 * CrewEfficiency(experience, needed));
}

int MenOfUse(int experience, int needed, int ofOneMan) {
  int men = 0;
  // Compares rounded percents: with 100 of 100 needed and 10 from each man, two men reach 119.8,
  // which counts as 120.
  while (needed > 0 && CrewPercent(experience, needed) < RoundEven(100 * BestCrew)) {
    // At least 1, or men without experience would keep the loop going for ever.
    experience += std::max(ofOneMan, 1);
    ++men;
  }
  return men;
}

int ArtefactPowerOfSkill(int level) { return level == 4 ? 25 : 6 * level; }

Points Capped(Points points, Points most) {
  return {std::min(points.hull, most.hull), std::min(points.sails, most.sails)};
}

static bool IsSmallBoat(Points most) { return most.hull <= 250 || most.sails <= 250; }

static int Rescaled(int points, int formerMost, int most) {
  return RoundEven(static_cast<float>(points) / static_cast<float>(formerMost) * static_cast<float>(most));
}

Points Rescaled(Points points, Points formerMost, Points most) {
  if (IsSmallBoat(most)) return Capped(points, most);
  // Comes before the division below, which a former maximum of 0 would spoil.
  if (IsSmallBoat(formerMost)) return most;
  return Capped({Rescaled(points.hull, formerMost.hull, most.hull),
                 Rescaled(points.sails, formerMost.sails, most.sails)},
                most);
}

int HealthPercent(Points points, Points most) {
  auto sum = [](Points both) { return static_cast<float>(CappedSum(both.hull, both.sails)); };
  return std::min(RoundEven(100 / sum(most) * sum(points)), 100);
}

List<int> MenWithoutBerth(const List<int>& aboardByRank, int excess) {
  List<int> leaving(aboardByRank.size());
  // Ends early once everybody is leaving. From {3, 1} with an excess of 3, the first round takes
  // {1, 1} and the second makes it {2, 1}.
  while (excess > 0 && leaving != aboardByRank) {
    for (int rank = 0; rank < leaving.Count() && excess > 0; ++rank) {
      if (leaving[rank] == aboardByRank[rank]) continue;
      ++leaving[rank];
      --excess;
    }
  }
  return leaving;
}

}  // namespace Outfit
