// How the screens learn of the ship's numbers.

#include <utility>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "game/catalogue/tovar.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/outfit/outfit_rules.h"
#include "game/save/save_data_profile.h"
#include "game/ships/ship.h"

namespace {

struct Row {
  ShipParameters parameter;
  int value;
  int Tovar::*ofBareShip;
  bool moreIsBetter = true;
  std::string_view unit = {};
  float scale = 1;
};

// All but the damage of boarders, which is two numbers.
auto Rows(const Ship& ship, std::string_view seconds) {
  using enum ShipParameters;
  using Now = ConfigPanel;
  // The range is shown with what a ball flies by itself.
  constexpr int rangeOfBall = 10;
  return std::to_array<Row>({
      {Speed, Now::__Speed, &Tovar::_Speed},
      {Maneur, Now::__Maneur, &Tovar::_Maneur},
      {ParusOpening, Now::__ParusOpening, &Tovar::_ParusOpening},
      {TrumExtension, Now::__TrumExtension, &Tovar::_TrumExtension},
      {CanonsShootCount, Now::__CanonsShootCount, &Tovar::_CanonsShootCount},
      {ShootZoneWide, Now::__ShootZone_Wide, &Tovar::_ShootZone_Wide, true, "", 0.1f},
      {ReloadSpeed, Now::__ReloadSpeed, &Tovar::_ReloadSpeed, false, seconds},
      {Distance, Now::__distance_addon + rangeOfBall, &Tovar::_distance},
      {DefPars, Now::__Def_pars, &Tovar::_Def_pars},
      {DefTeam, Now::__Def_team, &Tovar::_Def_team},
      {DefCase, Now::__Def_case, &Tovar::_Def_case},
      {ParuHP, ship.Max_HP_parus, &Tovar::_ParuHP},
      {TeamHP, ship.Max_HP_team, &Tovar::_TeamHP},
      {CaseHP, ship.Max_HP_case, &Tovar::_CaseHP},
      {RepairPars, Now::__RepairPars, &Tovar::_RepairPars},
      {RepairCase, Now::__RepairCase, &Tovar::_RepairCase},
      {TeamMAX, Now::__TeamMAX, &Tovar::_TeamMAX},
      {AbordReload, Now::__AbordReload, &Tovar::_AbordDmg_shoot},
      {Precision, Now::__ShootZone_Precis, &Tovar::_Precision, true, "%"},
      {ShootZonePrecisTime, Now::__ShootZone_PrecisTime, &Tovar::_ShootZone_PrecisTime, false, seconds, 0.1f},
      {ArtefMagicMax, Now::__ArtefMagicMax, &Tovar::_ArtefMagicMax},
  });
}

std::string Signed(int number) { return (number > 0 ? "+" : "") + ToText(number); }

void ShowBoardingDelta(InfoShipParamsMobile& panel, const Tovar& hull) {
  int least = ConfigPanel::__AbordDamage_min - hull._AbordDamage_min;
  int most = ConfigPanel::__AbordDamage_max - hull._AbordDamage_max;
  if (least + most == 0) return panel.SetParameterDelta(ShipParameters::AbordDamage, "", std::nullopt);
  panel.SetParameterDelta(ShipParameters::AbordDamage, Signed(least) + "/" + Signed(most), least + most > 0);
}

}  // namespace

void ConfigPanel::ShowNumbers(const Ship& ship, bool withChanges) {
  std::string seconds = " " + V_Localization::GetTextLang("sec");
  const Tovar* hull = GetMyShipTovar();
  for (const Row& row : Rows(ship, seconds)) {
    if (withChanges) ShowChange(row.parameter, static_cast<float>(row.value), row.moreIsBetter);
    if (hull)
      Info_ship_mobile->SetParameterDelta(row.parameter, row.value - hull->*row.ofBareShip, row.moreIsBetter,
                                          row.unit, row.scale);
  }
  if (withChanges)
    ShowChange(ShipParameters::AbordDamage, static_cast<float>(__AbordDamage_min + __AbordDamage_max) / 2,
               true);
  if (hull) ShowBoardingDelta(*Info_ship_mobile, *hull);

  int health = Outfit::HealthPercent({ship.case_HP, ship.parus_HP}, {ship.Max_HP_case, ship.Max_HP_parus});
  ___info_SHIP_HP->SetText(ToText(health) + "%");
  int wounded =
      Profile().GetTowarCountTypeUNIVERSAL(KOR_global::SlotType::Team_wunded, SaveDataProfile::Hold);
  AvailableTeamProblems->SetActive(wounded > 0 || CrewAboard() < __TeamMAX);
}

void ConfigPanel::RefreshXpPointsView() {
  int scrolls =
      Profile().GetTowarCountUNIVERSAL(TowarListLoad::XP_pointTowar->_SysIndex, SaveDataProfile::Hold);
  XpPointsCount->SetText(Int32Extensions::ToStringWithThousands(scrolls));
}

void ConfigPanel::ShowChange(ShipParameters row, float value, bool moreIsBetter) {
  if (shownBefore.empty())
    shownBefore.assign(InfoShipParamsMobile::RowCount, InfoShipParamsMobile::NeverShown);
  float before = std::exchange(shownBefore[static_cast<int>(row)], value);
  Info_ship_mobile->SetParameterChange(row, before, value, moreIsBetter);
}
