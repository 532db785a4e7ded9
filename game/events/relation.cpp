/*
 * Turns a faction's reputation into one of eight steps, each with a key and a colour, and sorts
 * the factions by how well they think of the captain.
 */
#include "game/events/relation.h"

#include <algorithm>
#include <functional>
#include <iterator>

namespace {

constexpr Color AtWar{0.62f, 0.09f, 0.07f, 1}, Hostile{0.80f, 0.31f, 0.13f, 1},
    Neutral{0.79f, 0.60f, 0.23f, 1}, Friendly{0.46f, 0.62f, 0.20f, 1}, Allied{0.16f, 0.52f, 0.27f, 1};

// Must stay sorted by its bounds, for Of takes the first step whose bound lies above the
// reputation.
constexpr Relation Steps[] = {
    {-750, "frac_rate1", AtWar}, {-500, "frac_rate2", Hostile}, {-250, "frac_rate3", Hostile},
    {0, "frac_rate4", Neutral},  {250, "frac_rate5", Friendly}, {500, "frac_rate6", Friendly},
    {750, "frac_rate7", Allied}, {1001, "frac_rate8", Allied},
};

}  // namespace

const Relation& Relation::Of(int reputation) {
  const Relation* step =
      std::ranges::find_if(Steps, [reputation](const Relation& s) { return reputation < s.below; });
  // A bound belongs to the next step: -750 gives frac_rate2. From 1001 upwards no bound is left,
  // and the last step holds.
  return step == std::end(Steps) ? *std::prev(std::end(Steps)) : *step;
}

List<int> Relation::FriendsFirst(const List<int_z>& reputation) {
  constexpr int returned = 1;
  List<int> factions;
  // Gathered from the last index down, and the sort is stable, so among equals the higher index
  // comes first: reputations 0, 9, 0, 50 give 3, 2, 0.
  for (int i = reputation.Count() - 1; i >= 0; --i)
    if (i != returned) factions.push_back(i);
  std::ranges::stable_sort(factions, std::greater(), [&](int faction) { return reputation[faction].Get(); });
  return factions;
}

Color Relation::Ink() const {
  constexpr float shade = 0.55f;
  // Only the colour is darkened, from 0.80 to 0.44 for example; the alpha stays at 1.
  return {color.r * shade, color.g * shade, color.b * shade, 1};
}
