/*
 * Keeps a fixed table that ties each worth of a man to the kind of hand it counts for, and
 * measures a man's experience against what his deck needs.
 */
#include "game/crew/man_worth.h"

#include "game/catalogue/tovar.h"
#include "game/crew/officers_window_mobile.h"
#include "game/outfit/config_panel.h"

using enum KOR_global::SlotType;

static constexpr ManWorth Worths[] = {
    {"efficiency_sail", Team_Parus, ManWorth::Efficiency, "%"},
    {"efficiency_case", Team_Canon, ManWorth::Efficiency, "%"},
    {"_ParuHP", Team_Parus, [](const Tovar& man) { return man._ParuHP; }},
    {"_TeamHP", Team_Abordage, [](const Tovar& man) { return man._TeamHP; }},
    {"_CaseHP", Team_Canon, [](const Tovar& man) { return man._CaseHP; }},
};

std::span<const ManWorth> ManWorth::All() { return Worths; }

int ManWorth::Efficiency(const Tovar& man) {
  // Whoever is neither sailor nor sail officer is measured by the need of the guns.
  bool isAtSails = man._Type == Team_Parus || man._Type == Officer_Parus;
  return OfficersWindowMobile::GetEfficiency(
      man._TeamXP, isAtSails ? ConfigPanel::__ReqEffect_pars : ConfigPanel::__ReqEffect_case);
}
