#include "game/outfit/berths.h"

#include <numeric>

#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"
#include "game/ships/outfit_rules.h"

List<Berths::Men> Berths::Beyond(int berths) {
  using enum KOR_global::SlotType;
  // In the order in which they go.
  constexpr KOR_global::SlotType kinds[] = {Team_Abordage, Team_Canon, Team_Parus, Team_wunded};
  constexpr int ranks = 5;
  List<int> aboard;
  for (KOR_global::SlotType kind : kinds)
    for (int rank = 1; rank <= ranks; ++rank)
      aboard.push_back(ConfigPanel::Profile().GetTowarCountUNIVERSAL(
          TowarListLoad::TeamRank(kind, rank)->_SysIndex, SaveDataProfile::Hold));
  int all = std::accumulate(aboard.begin(), aboard.end(), 0);
  List<int> leaving = Outfit::MenWithoutBerth(aboard, all - berths);

  List<Men> men;
  for (int i = 0; i < leaving.Count(); ++i)
    if (leaving[i] > 0) men.push_back({kinds[i / ranks], i % ranks + 1, leaving[i]});
  return men;
}
