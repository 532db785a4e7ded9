/*
 * Limits the ship's stored points, then draws them on bars whose full length stands for a ship
 * with all her men. OnStep first advances the blinking alert, which needs no ship, and stops there
 * if the player has none. The limits come before the drawing, so that the bars show corrected
 * points. The Danger object serves as state too: while it is active, the room of the hull and sail
 * bars may grow but not shrink.
 */
#include "game/ui/hud/info_bar_mobile.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/v_math.h"
#include "game/events/events.h"
#include "game/outfit/config_panel.h"
#include "game/ships/crew_count.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/pool_gauge.h"

static const ComponentClass<InfoBarMobile> registered("InfoBarMobile");

namespace {

void KeepWithinMaxima(ShipState& ship) {
  // Must be read before the limits are applied, since afterwards no pool exceeds its maximum. Only
  // hull and sails cause a store; a crew above its maximum is lowered without one.
  bool isStoredTooHigh = ship.case_HP > ship.Max_HP_case || ship.parus_HP > ship.Max_HP_parus;
  auto limit = [](int_z& points, int most) { points.Set(std::max(std::min(points.Get(), most), 0)); };
  limit(ship.case_HP, ship.Max_HP_case);
  limit(ship.parus_HP, ship.Max_HP_parus);
  limit(ship.team_HP, ship.Max_HP_team);
  if (isStoredTooHigh) ship.StoreHP();
}

// The bar has room for what she held with all her men; without some of them she holds less.
void ShowPool(Slider& bar, Label& number, int points, int most, int withAllMen) {
  // Both shares are taken of withAllMen and not of most, so that the filled part and the part for
  // missing men fit on one scale.
  bar.Get<PoolGauge>()->ShowMissingMen(1 - V_math::Share(most, withAllMen));
  if (!bar.Get<PoolGauge>()->Note(points, withAllMen)) return;
  bar.SetValue(V_math::Share(points, withAllMen));
  number.SetText(ToText(points));
}

// What those would add whom the guns or the sails lack.
int OfMissingMen(KOR_global::SlotType trade, int Tovar::*points, int experience, int needed) {
  const Tovar& man = *TowarListLoad::TeamRank(trade, 1);
  // With 50 needed, 30 there, and a man who brings 3 experience and 7 points, this gives 20 * 7 /
  // 3 = 46. A surplus of experience counts as 0 and takes nothing away.
  return std::max(needed - experience, 0) * man.*points / man._TeamXP;
}

}  // namespace

void InfoBarMobile::Fields(FieldList& f) {
  f.Content("HP_case", &InfoBarMobile::HP_case);
  f.Content("HP_paru", &InfoBarMobile::HP_paru);
  f.Content("HP_team", &InfoBarMobile::HP_team);
  f.Content("crew_morale", &InfoBarMobile::crew_morale);
  f.Content("out_HP_case", &InfoBarMobile::out_HP_case);
  f.Content("out_HP_paru", &InfoBarMobile::out_HP_paru);
  f.Content("out_HP_abor", &InfoBarMobile::out_HP_abor);
  f.Content("out_crew_morale", &InfoBarMobile::out_crew_morale);
  f.Content("Danger", &InfoBarMobile::Danger);
  f.Content("AlertAutoFight", &InfoBarMobile::AlertAutoFight);
  f.Game("AlertAF", &InfoBarMobile::AlertAF);
}

void InfoBarMobile::OnStep() {
  if (AlertAF != 0) Blink();
  if (!MyShip()) return;
  ShipState& ship = *MyShip();
  KeepWithinMaxima(ship);
  // Has to be set before room is used below, which reads it back. If the sum falls from 500 to 450
  // during a fight, the bar keeps room for 500, and takes 450 once Danger is off.
  Danger->SetActive(NewControlling::EnemyInAGR && !ship.DEFEATED);
  // Who falls in a fight is counted among the missing when it is over.
  auto room = [&](int before, int now) { return Danger->IsActive() ? std::max(before, now) : now; };
  using enum KOR_global::SlotType;
  mostHull =
      room(mostHull, ship.Max_HP_case + OfMissingMen(Team_Canon, &Tovar::_CaseHP, ConfigPanel::__TeamXP_case,
                                                     ConfigPanel::__ReqEffect_case));
  mostSails = room(mostSails,
                   ship.Max_HP_parus + OfMissingMen(Team_Parus, &Tovar::_ParuHP, ConfigPanel::__TeamXP_pars,
                                                    ConfigPanel::__ReqEffect_pars));
  ShowPool(*HP_case, *out_HP_case, ship.case_HP, ship.Max_HP_case, mostHull);
  ShowPool(*HP_paru, *out_HP_paru, ship.parus_HP, ship.Max_HP_parus, mostSails);
  int men = CrewCount::Able();
  // More men than __TeamMAX widen the bar's room rather than overfill it.
  ShowPool(*HP_team, *out_HP_abor, CrewCount::Standing(men), men, std::max(men, ConfigPanel::__TeamMAX));
  ShowMorale();
}

void InfoBarMobile::Blink() {
  constexpr float RadiansPerSecond = 20, End = 35;
  // Zero means at rest, which is why a start needs a phase above it. From 0.1 to 35 at 20 radians
  // a second the blinking lasts about 1.75 seconds, some five and a half waves; the step that
  // passes the end also hides the image.
  AlertAF += RadiansPerSecond * Time::Step;
  Events::FightBAR_shadowAlpha = 0;
  AlertAutoFight->color = {1, 0.27f, 0, 0.5f + 0.5f * V_math::RADcos(AlertAF)};
  if (AlertAF > End) AlertAF = 0;
  AlertAutoFight->Owner().SetActive(AlertAF != 0);
}

void InfoBarMobile::ShowMorale() {
  float morale = NewControlling::CurrentMorale();
  crew_morale->SetValue(morale);
  int whole = Truncate(morale);
  // The empty optional differs from any number, so the first morale is written even if it is 0.
  if (std::exchange(writtenMorale, whole) != whole) out_crew_morale->SetText(ToText(whole));
}
