/*
 * Keeps the captain's best arena scores in counters of his profile and lists them among fixed
 * scores of ten captains. Both methods need a loaded profile.
 */
#include "game/save/v_leaderboards.h"

#include <algorithm>
#include <functional>
#include <iterator>

#include "game/core/save_game.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"

namespace {

constexpr int WavesOfCaptains[V_Leaderboards::Captains] = {6, 5, 5, 4, 4, 3, 3, 2, 2, 1};

// Each wave is worth 200 more than the one before.
constexpr int ScoreAfter(int waves) { return 100 * waves * (waves + 1); }

int_z& OwnScore(int counter) { return SavesManager::Profile()->achievements.achievementValues[counter]; }

}  // namespace

// A score between two steps counts as the lower one: 700 lies between 600 for two waves and 1200
// for three, so it gives 2.
int V_Leaderboards::Visit::Waves() const {
  int waves = 0;
  while (ScoreAfter(waves + 1) <= score) ++waves;
  return waves;
}

void V_Leaderboards::AddScoreToArenaLeaderboard(int score, int before) {
  auto isThisVisit = [&](int counter) { return OwnScore(counter) == before; };
  auto known = std::ranges::find_if(FurtherCounters::BestInArena, isThisVisit);
  if (known != std::end(FurtherCounters::BestInArena)) OwnScore(*known) = 0;
  // The counters run from the best down, and each passes its lesser score on. Put 500 into 900,
  // 400, 100 and they become 900, 500, 400, while 100 drops out.
  for (int counter : FurtherCounters::BestInArena) {
    int kept = OwnScore(counter);
    OwnScore(counter) = std::max(kept, score);
    score = std::min(kept, score);
  }
  SaveGame();
}

List<V_Leaderboards::Visit> V_Leaderboards::Visits() {
  List<Visit> visits;
  for (int counter : FurtherCounters::BestInArena)
    if (int score = OwnScore(counter); score > 0) visits.push_back({Own, score});
  for (int captain = 0; captain < Captains; ++captain)
    visits.push_back({captain, ScoreAfter(WavesOfCaptains[captain])});
  // The captain's own visits were added first, and a stable sort keeps them ahead of an equal
  // score.
  std::ranges::stable_sort(visits, std::greater(), &Visit::score);
  return visits;
}
