/*
 * Counts the men in the hold, the wounded among them, and derives from that how many berths are
 * free and how many men are wanting; each question counts afresh and leaves the sum in cnt_summ.
 */
#include "game/crew/team_managment_new.h"

#include <algorithm>

#include "engine/app/fresh_start.h"
#include "game/catalogue/tovar.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"

static const FreshStart fresh([] {
  Team_managment_new::cnt_summ = 0;
  Team_managment_new::SetTabern = Team_managment_new::SetShipOnly = false;
});

int Team_managment_new::Recount() {
  using enum Tovar::SlotType;
  const SaveDataProfile& profile = ConfigPanel::Profile();
  cnt_summ = 0;
  for (Tovar::SlotType men : {Team_Parus, Team_Canon, Team_Abordage, Team_wunded})
    cnt_summ = CappedSum(cnt_summ, profile.GetTowarCountTypeUNIVERSAL(men, SaveDataProfile::Hold));
  return cnt_summ;
}

void Team_managment_new::Refresh() {
  Recount();
  ConfigPanel::CalculateShipParametrs(true, true);
}

int Team_managment_new::FreeBerths() { return ConfigPanel::__TeamMAX - Recount(); }

// A wounded man fills a berth and still counts as missing: with 30 berths, 20 fit men and 4
// wounded it is 4 + 6 = 10. On an overfull ship FreeBerths is negative, which counts as 0 here.
int Team_managment_new::MissingMen() {
  int wounded =
      ConfigPanel::Profile().GetTowarCountTypeUNIVERSAL(Tovar::SlotType::Team_wunded, SaveDataProfile::Hold);
  return wounded + std::max(FreeBerths(), 0);
}
