/*
 * Mends the player's ship and runs the small clocks of the sea. Hull and sails are mended by one
 * shared helper, and the crew is filled up beside them. Each frame runs down the waits, two of
 * which the effects code checks and sets again, and passes the officers' sway on to PFX_Officers.
 * The waits and the player's ship are static, so one set of them serves the whole sea.
 */
#include "game/ships/b_core.h"

#include "engine/base/time.h"
#include "engine/picture/material.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/save/saves_manager.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/outfit_rules.h"
#include "game/ships/pfx_officers.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"

static const ComponentClass<B_Core> registered("B_Core");

void B_Core::Fields(FieldList& f) {
  f.Shared("MyShip", &MyShip);
  f.Shared("LastSpounedShip", &LastSpounedShip);
  f.Shared("LocaLoad", &LocaLoad);
  f.Shared("AlarmBellT", &AlarmBellT);
  f.Shared("OneColisSound", &OneColisSound);
  f.Shared("TeamTimer", &TeamTimer);
  EffectFields(f);
  f.Content("TowarLootLoad_", &B_Core::TowarLootLoad_);
  f.Content("_Telegraph", &B_Core::_Telegraph);
  f.Content("Marker", &B_Core::Marker);
  f.Content("TownArea", &B_Core::TownArea);
  f.Content("HPDamage", &B_Core::HPDamage);
  f.Content("Ship_Flags_Mtrl", &B_Core::Ship_Flags_Mtrl).Optional();
  f.Content("Ship_Cases_Mtrl", &B_Core::Ship_Cases_Mtrl).Optional();
  f.Content("Ship_Deck_Mtrl", &B_Core::Ship_Deck_Mtrl).Optional();
  f.Content("MapSmall0", &B_Core::MapSmall0).Optional();
  f.Content("MapSmall1", &B_Core::MapSmall1).Optional();
  f.Content("MapSmall2", &B_Core::MapSmall2).Optional();
  f.Operation("HEAL_SHIP", &B_Core::HEAL_SHIP);
}

// From wreck to a fifth at once, and from there hour by hour up to what the crew can mend at sea.
static void Mend(int_z& points, int most, int repair) {
  const SaveDataSkills& skills = SavesManager::Skills();
  points = std::max(points.Get(), ShipRules::PartOf(ShipRules::Raised, most));
  float limit = (0.5f + 0.1f * static_cast<float>(skills.repairLimit)) * static_cast<float>(most);
  // The limit is tested before the step and does not cut it: with `most` 1000 and repairLimit 2
  // the limit is 700, so 690 still gains a whole step and 700 gains nothing.
  if (limit > static_cast<float>(points))
    points = points + (repair + Outfit::RepairOfSkill(skills.repairValue));
}

void B_Core::HEAL_SHIP(bool anywayDO) {
  Ship& ship = *MyShip;
  // A defeated ship is mended even in combat, so this must read DEFEATED before the next line
  // clears it.
  if (Now::Combat() && !ship.DEFEATED && !anywayDO) return;
  ship.DEFEATED = false;
  ship.sinkin = 0;

  Mend(ship.case_HP, ship.Max_HP_case, FittedShip::__RepairCase);
  Mend(ship.parus_HP, ship.Max_HP_parus, FittedShip::__RepairPars);
  ship.team_HP = ship.Max_HP_team.Get();
  ship.OnMended();
  ship.RefreshShipDamageView();
}

void B_Core::OnFrame() {
  for (float* wait : {&AlarmBellT, &OneColisSound, &TeamTimer})
    if (*wait > 0) *wait -= Time::Frame();

  Rotor1 += Time::Frame();
  if (Rotor1 > V_math::PI2) Rotor1 -= V_math::PI2;
  for (int i = 0; i < angleF.Count(); ++i) {
    angleF[i] = V_math::RADcos(Rotor1 + static_cast<float>(35 * i)) * 15;
    // The swing of 15 is cut to 3 either side of i % 5: officer 4 stays within 1 and 7, while
    // officer 5 is back at -3 to 3.
    PFX_Officers::angle[i] = std::clamp(RoundEven(angleF[i]), i % 5 - 3, i % 5 + 3);
  }
}
