/*
 * Counts men against berths: who has to go when there are too few, how many beginners a hull could
 * still use, and whether any wait ashore. The numbers come from the profile's hold and from the
 * totals that ConfigPanel has calculated for the present ship, so those must be up to date before
 * WantedBy is asked. Nothing here changes the crew; the callers get counts only.
 */
#include "game/outfit/berths.h"

#include <algorithm>
#include <numeric>

#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"
#include "game/ships/b_core.h"
#include "game/ships/crew_count.h"
#include "game/ships/outfit_rules.h"
#include "game/ships/ship_state.h"

List<Berths::Men> Berths::Beyond(int berths) {
  using enum KOR_global::SlotType;
  // In the order in which they go.
  constexpr KOR_global::SlotType kinds[] = {Team_Abordage, Team_Canon, Team_Parus, Team_wunded};
  constexpr int ranks = 5;
  // One count for each kind and rank, five ranks to a kind. The loop below reads the result by the
  // same layout: index 7 is kinds[1], rank 3.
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

int Berths::PlacesOfBoarders(const Ref<ShipState>& ship) {
  constexpr int usual = 8;
  Ref<Object> places = ship ? ship->CrewSpounPoints : nullptr;
  return places ? places->ChildCount() : usual;
}

// Sums the beginners missing at sails and guns and the boarders missing on deck, less the wounded,
// and keeps this within the free berths. With 6 at work, 8 places, 5 boarders and 2 wounded that
// is 6 + 3 - 2 = 7; if the hull holds 40 and 36 are aboard, it is 4.
int Berths::WantedBy(const Tovar& hull) {
  using enum KOR_global::SlotType;
  // What the captain has fitted in needs hands on any ship.
  const Tovar& own = *ConfigPanel::Singleton->GetMyShipTovar();
  auto beginners = [](KOR_global::SlotType deck, int experience, int needed) {
    return Outfit::MenOfUse(experience, needed, TowarListLoad::TeamRank(deck, 1)->_TeamXP);
  };
  // The total need includes the present hull's own share, which is swapped for the new one's: 50
  // in all with 30 from the old hull and 45 from the new makes 65.
  int atWork = beginners(Team_Parus, ConfigPanel::__TeamXP_pars,
                         ConfigPanel::__ReqEffect_pars - own._ReqEffect_pars + hull._ReqEffect_pars) +
               beginners(Team_Canon, ConfigPanel::__TeamXP_case,
                         ConfigPanel::__ReqEffect_case - own._ReqEffect_case + hull._ReqEffect_case);
  if (atWork == 0) return 0;
  int places = PlacesOfBoarders(StateOf(B_Core::LoadShip(hull._UnvrsalSysIndex)->Root()));
  int boarders = ConfigPanel::Profile().GetTowarCountTypeUNIVERSAL(Team_Abordage, SaveDataProfile::Hold);
  int all = atWork + std::max(places - boarders, 0) - CrewCount::Wounded();
  return std::max(std::min(all, hull._TeamMAX - CrewCount::Recount()), 0);
}

bool Berths::HasMenAshore() {
  using enum KOR_global::SlotType;
  constexpr KOR_global::SlotType kinds[] = {Team_Parus, Team_Abordage, Team_Canon};
  auto isWaiting = [](KOR_global::SlotType kind) {
    return ConfigPanel::Profile().GetTowarCountTypeUNIVERSAL(kind, Events::InTown_SAVEINDEX) > 0;
  };
  // A tavern is enough by itself; otherwise somebody of the three kinds must be left in this
  // town's store.
  return Events::InTown && (Events::InTown_serv_tabern || std::ranges::any_of(kinds, isWaiting));
}
