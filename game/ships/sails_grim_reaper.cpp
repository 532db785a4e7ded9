/*
 * Translates the captain's wanted speed into orders for the rig, and the wind into a pull on its
 * cloth. SetSails hands over an order only when it differs from the last; OnFrame feeds the wind,
 * except on the map.
 */
#include "game/ships/sails_grim_reaper.h"

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/ships/rank13_ship.h"
#include "game/ships/sailing.h"
#include "game/ships/ship.h"

static const ComponentClass<Sails_GrimReaper, SailsController> registered("Sails_GrimReaper");

void Sails_GrimReaper::Fields(FieldList& f) {
  SailsController::Fields(f);
  f.Content("shipSails", &Sails_GrimReaper::shipSails);
}

void Sails_GrimReaper::OnCreated() { ship = Owner().GetAbove<Ship>(); }

void Sails_GrimReaper::SetSails(float value) {
  using Setting = Rank13Ship::SailSetting;
  windAllowed = true;
  Setting setting = shipSails->CurrentSailSetting();
  if (value == 0 && setting != Setting::Furled) Order(ShipSpeed::Stop, &Rank13Ship::ImmediatelyFurlAllSails);
  if (value == 1 && setting != Setting::Full) Order(ShipSpeed::Full, &Rank13Ship::ImmediatelySetAllSails);

  float wanted = ship->Ship_TargetSpeed;
  // Just these three exact values give an order; at one in between, the sails keep to the last.
  if (wanted == 0) Order(ShipSpeed::Stop, &Rank13Ship::FurlAllSails);
  if (wanted == 0.5f) Order(ShipSpeed::Half, &Rank13Ship::SetBattleSails);
  if (wanted == 1) Order(ShipSpeed::Full, &Rank13Ship::SetAllSails);
}

void Sails_GrimReaper::Order(ShipSpeed speed, void (Rank13Ship::*order)()) {
  // Sudden and slow orders share a speed, so after a sudden furling a wanted speed of 0 does not
  // order it again. As None is never ordered, the first order gets through.
  if (speed == shipSpeed) return;
  shipSpeed = speed;
  (*shipSails.*order)();
}

void Sails_GrimReaper::OnFrame() {
  if (Now::Map()) return;
  float wind = ship->GetWindDirection();
  float fairness = Sailing::Fairness(wind, ship->Ship_RotationCurr360);
  // A wind from ahead hardly fills them.
  float strength = 30 * (fairness < 0.4f ? fairness * 0.2f : fairness);
  // The pull is turned 15 degrees off the wind. A fairness of 0.5 makes it 15, one of 0.3 only
  // 1.8.
  shipSails->UpdateCloth(Vec3{V_math::GRADsin(wind - 15), 0, V_math::GRADcos(wind - 15)} * strength);
}
