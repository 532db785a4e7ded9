/*
 * Remembers the ship's numbers at one moment and later lists those that have changed. The
 * constructor stores one value for each table entry, and ChangesSince reads the ship again through
 * the same Of, so make the object before the outfit changes and ask it afterwards.
 */
#include "game/outfit/ship_numbers.h"

#include "engine/base/text.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/outfit/goods_numbers.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/save/saves_manager.h"
#include "game/ships/outfit_rules.h"
#include "game/ships/ship_state.h"

int ShipNumbers::Of(const GoodsNumber& number) {
  const ShipState& ship = *MyShip();
  // Entries without a row fall to the default case, because Speed has no case of its own.
  switch (number.row.value_or(ShipParameters::Speed)) {
    case ShipParameters::ParuHP:
      return ship.Max_HP_parus;
    case ShipParameters::TeamHP:
      return ship.Max_HP_team;
    case ShipParameters::CaseHP:
      return ship.Max_HP_case;
    case ShipParameters::RepairCase:
    case ShipParameters::RepairPars:
      return *number.ofShip + Outfit::RepairOfSkill(SavesManager::Skills().repairValue);
    default:
      // Without a total on the ship the number is 0 both times and so never shows as a change.
      return number.ofShip ? *number.ofShip : 0;
  }
}

ShipNumbers::ShipNumbers() {
  for (const GoodsNumber& number : GoodsNumber::All()) then.push_back(Of(number));
}

std::string ShipNumbers::Text(const GoodsNumber& number, int value) {
  // Both sides of a change get the same range of the ball, as in the panel.
  if (number.row == ShipParameters::Distance) value += InfoShipParamsMobile::RangeOfBall;
  return TextFormatting::Decimal(ToText(static_cast<float>(value) / static_cast<float>(number.parts)));
}

List<GoodsLine> ShipNumbers::ChangesSince() const {
  List<GoodsLine> changes;
  auto before = then.begin();
  for (const GoodsNumber& number : GoodsNumber::All()) {
    // The iterator moves on before any entry is skipped, or the old values would slip out of step
    // with the table.
    int was = *before++, is = Of(number);
    if (was == is || !*number.name) continue;
    // A time of nothing is none.
    auto told = [&](int value) { return value == 0 && !number.moreIsBetter ? "–" : Text(number, value); };
    // The colour goes by IsBetter, so a reload time that falls from 12 to 10 is shown in the
    // colour for better.
    changes.push_back({V_Localization::GetTextLang(number.name),
                       (number.IsBetter(is, was) ? "<color=#8FDB6E>" : "<color=#FF8A70>") + told(was) +
                           " → " + told(is) + "</color>"});
  }
  return changes;
}
