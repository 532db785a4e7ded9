/*
 * Works out which facts about a ship a spyglass has revealed, and writes them as a card of text.
 * Of measures the ship's ZoomInfoRevelation against rising thresholds and fills only the facts
 * that are reached. Text prints what is filled, but asks the ship again for her name and whether
 * she is a tower, so it must get the same ship as Of.
 */
#include "game/ships/ship_report.h"

#include <algorithm>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "game/loc/named_value.h"
#include "game/loc/v_localization.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"

namespace {

// The places in a spyglass's scanParams.
enum Fact : size_t { Points, Defences, Guns, Precision, Artefacts, Goods };

constexpr int ColoursStage = 1, WeakAreasStage = 4;
constexpr int TreasureGalleonHull = 12;

std::string Line(const char* key, int value, const char* unit = "") {
  return NamedValue(V_Localization::GetTextLang(key), ToText(value) + unit) + "\n";
}

}  // namespace

std::optional<int> ShipReport::FactionOf(const ShipState& ship) {
  // The hundreds are dropped: 214 gives faction 14. Without flags, or outside 0 to 299, there is
  // none.
  if (ship.FlagsArray.empty() || ship.FracIndex < 0 || ship.FracIndex >= 300) return {};
  return ship.FracIndex % 100;
}

std::string ShipReport::NameOf(const ShipState& ship) {
  if (ship.IsCaptains()) return ship.MultiplayerName;
  if (ship.hullNumber() == TreasureGalleonHull) return V_Localization::GetTextLang("ShipGaleoDLC");
  return ship.ParamsLink ? V_Localization::GetTextLang(ship.ParamsLink->NameLang) : "";
}

ShipReport ShipReport::Of(const ShipState& ship, std::string_view scanParams, int scanSpeed) {
  auto tells = [&](Fact fact) { return fact < scanParams.size() && scanParams[fact] == '1'; };
  auto hasReached = [&](int stage) {
    // With a scanSpeed of 15, stage 2 needs a revelation above 3.
    return ship.ZoomInfoRevelation > static_cast<float>(stage * scanSpeed) * 0.1f;
  };
  // What the glass cannot tell takes no time.
  auto isNextRevealed = [&, stage = ColoursStage](bool isTold) mutable {
    // Only a told fact moves the stage on, so the calls below must keep their order and come once
    // each. With "101000" the points need stage 2 and the guns stage 3; the defences take none.
    return isTold && hasReached(++stage);
  };
  auto left = [](int points) { return std::max(points, 0); };

  ShipReport report;
  report.knowsColours = hasReached(ColoursStage);
  if (report.knowsColours) report.faction = FactionOf(ship);
  if (isNextRevealed(tells(Points)))
    report.points = {left(ship.parus_HP), left(ship.team_HP), left(ship.case_HP)};
  if (isNextRevealed(tells(Defences)))
    report.defences = {ship.DefenceParus, ship.DefenceTeam, ship.DefenceCase};
  // Guns and precision share one stage, whichever of them the glass tells.
  if (isNextRevealed(tells(Guns) || tells(Precision))) {
    const ShipParams* record = ship.ParamsLink;
    if (tells(Guns)) report.guns = record ? record->Base_Shoot_count : ship.MyShootPointCount;
    if (tells(Precision))
      report.precision = record ? record->Base_Precission : RoundEven(ship.ShootPrecission_z);
  }
  report.showsArtefacts = isNextRevealed(tells(Artefacts));
  report.showsGoods = isNextRevealed(tells(Goods));
  // Here the stage is fixed, however few facts the glass can tell.
  report.knowsWeakAreas = ship.IsEnemy() && hasReached(WeakAreasStage);
  return report;
}

std::string ShipReport::Text(const ShipState& ship) const {
  std::string text = NameOf(ship) + "\n";
  if (faction) text += V_Localization::GetTextLang("fracName" + ToText(*faction)) + "\n";
  if (knowsColours) text += "\n";
  if (points && !ship.IsTower) text += Line("_ParuHP", points->sails) + Line("_TeamHP", points->crew);
  if (points) text += Line("_CaseHP", points->hull);
  if (defences) text += Line("_Def_case", defences->hull);
  if (defences && !ship.IsTower)
    text += Line("_Def_pars", defences->sails) + Line("_Def_team", defences->crew);
  if (guns) text += Line("_CanonsShootCount", *guns);
  // The percent sign goes only with a ship that has no class record, where the figure is her own
  // ShootPrecission_z.
  if (precision) text += Line("_Shoot_Precis", *precision, ship.ParamsLink ? "" : Culture::device.percent);
  // The card is as high as its text.
  text.erase(text.find_last_not_of('\n') + 1);
  return text;
}
