#include "game/ships/fighting_style.h"

#include <algorithm>

#include "engine/base/math.h"
#include "game/save/profile_records.h"

// So many of all his shots, or of the ships that he has sunk, are his whole style.
static int Percent(int count, float weight, int all, float full = 100) {
  if (all == 0) return 0;
  return RoundEven(std::min(static_cast<float>(count) * weight / static_cast<float>(all) * full, 100.0f));
}

FightingStyle FightingStyle::Of(const SaveDataStatistics& deeds) {
  int shots = deeds.canonballsShoot, sunk = deeds.kills;
  return {.hawk = Percent(deeds.HAWK_far_shoot, 4, shots),
          .ram = Percent(deeds.RAM_hits, 3, sunk),
          .spider = Percent(deeds.SPIDER_knipp_canonb, 3, shots),
          .rabbit = Percent(deeds.timesEscaped, 3, sunk, 50),
          .snake = Percent(deeds.SNAKE_pois_canonb, 3, shots)};
}
