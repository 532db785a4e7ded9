// How the screens learn of the ship's numbers.

#include <utility>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "game/catalogue/tovar.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/extensions.h"
#include "game/outfit/auto_equip.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/goods_numbers.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/outfit/ship_numbers.h"
#include "game/outfit/ship_repair.h"
#include "game/save/saves_manager.h"
#include "game/ships/crew_count.h"
#include "game/ships/outfit_rules.h"
#include "game/ships/readiness.h"
#include "game/ships/ship_state.h"
#include "game/ui/alert.h"
#include "game/ui/introductions.h"

namespace {

std::string Signed(int number) { return (number > 0 ? "+" : "") + ToText(number); }

void ShowBoardingDelta(InfoShipParamsMobile& panel, const Tovar& hull) {
  int least = ConfigPanel::__AbordDamage_min - hull._AbordDamage_min;
  int most = ConfigPanel::__AbordDamage_max - hull._AbordDamage_max;
  if (least + most == 0) return panel.SetParameterDelta(ShipParameters::AbordDamage, "", std::nullopt);
  panel.SetParameterDelta(ShipParameters::AbordDamage, Signed(least) + "/" + Signed(most), least + most > 0);
}

// On the ways to the crew: how many men are missing, or that an officer has no post. Guns that hardly anybody
// serves call for some even when no berth is free, and before a new captain has heard of his crew.
std::string CallToCrew() {
  bool isUrgent = Readiness::IsShortOfGunners();
  if (!isUrgent && !Introductions::Knows(Topic::Crew)) return "";
  int missing = CrewCount::MissingMen();
  return missing > 0 ? ToText(-missing) : isUrgent || AutoEquip::IdleOfficer() ? "!" : "";
}

}  // namespace

void ConfigPanel::ShowNumbers(const ShipState& ship, bool withChanges) {
  const Tovar* hull = GetMyShipTovar();
  for (const GoodsNumber& number : GoodsNumber::All()) {
    if (!number.row) continue;
    int value = ShipNumbers::Of(number);
    if (withChanges) ShowChange(*number.row, static_cast<float>(value), number.moreIsBetter);
    if (!hull) continue;
    // Every hold has room for one more than the ship promises.
    int bare = number.value(*hull) + (number.row == ShipParameters::TrumExtension);
    Info_ship_mobile->SetParameterDelta(*number.row, value - bare, number.moreIsBetter, number.Unit(),
                                        1 / static_cast<float>(number.parts));
  }
  if (withChanges)
    ShowChange(ShipParameters::AbordDamage, static_cast<float>(__AbordDamage_min + __AbordDamage_max) / 2,
               true);
  if (hull) ShowBoardingDelta(*Info_ship_mobile, *hull);

  int health = Outfit::HealthPercent({ship.case_HP, ship.parus_HP}, {ship.Max_HP_case, ship.Max_HP_parus});
  ___info_SHIP_HP->SetText(ToText(health) + Culture::device.percent);
  std::string call = CallToCrew();
  for (const Ref<Object>& mark : AvailableTeamProblems) {
    mark->SetActive(!call.empty());
    mark->Get<Alert>()->SetText(call);
  }
}

void ConfigPanel::RefreshXpPointsView() {
  int scrolls =
      Profile().GetTowarCountUNIVERSAL(TowarListLoad::XP_pointTowar->_SysIndex, SaveDataProfile::Hold);
  XpPointsCount->SetText(Int32Extensions::ToStringWithThousands(scrolls));
}

void ConfigPanel::ShowShipParameters() {
  CalculateShipParametrs(true, true);
  Info_ship_mobile->FillShipParameters(GetMyShipTovar());
  Info_ship_mobile->ChangeState(true);
  Info_ship_mobile->Owner().SetActive(true);
}

void ConfigPanel::ShowChange(ShipParameters row, float value, bool moreIsBetter) {
  if (shownBefore.empty())
    shownBefore.assign(InfoShipParamsMobile::RowCount, InfoShipParamsMobile::NeverShown);
  float before = std::exchange(shownBefore[static_cast<int>(row)], value);
  Info_ship_mobile->SetParameterChange(row, before, value, moreIsBetter);
}

void ConfigPanel::ShowRepairOrNot() const {
  bool isOffered = ShipRepair::IsOffered();
  AvailableShipAsSlot->Owner().SetActive(isOffered);
  if (isOffered) AvailableShipAsSlot->RedMarkerMobile();
}
