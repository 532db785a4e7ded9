/*
 * Runs a mine's clocks each frame until a ship sets it off or its time is up. OnFrame counts down
 * first, then lets the end of a fight shorten Lifetime, then looks for a ship, and only after that
 * sinks or removes the object. A hit goes through Peril::Mine, which also keeps account of what
 * the player's ship loses.
 */
#include "game/ships/hazards/mine_on_waves.h"

#include <algorithm>
#include <utility>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/ships/b_core.h"
#include "game/ships/hazards/peril.h"
#include "game/ships/shaking.h"
#include "game/ships/ship_state.h"

static const ComponentClass<MineOnWaves> registered("MineOnWaves");

namespace {

constexpr float FirstCheck = 0.8f, BetweenChecks = 1.2f;  // seconds
// Compared with a squared distance, so a ship within about 0.67 units sets the mine off.
constexpr float ReachSquared = 0.45f;
constexpr float HullDamage = 150, SailDamage = 20, CrewDamage = 50;
constexpr float SinksFor = 1, SinksBy = 0.2f;  // seconds, and units

}  // namespace

void MineOnWaves::Fields(FieldList& f) {
  f.Game("ExploionCheck", &MineOnWaves::ExploionCheck);
  f.Game("HitMyselfAfter10seconds", &MineOnWaves::HitMyselfAfter10seconds);
  f.Game("Lifetime", &MineOnWaves::Lifetime);
  f.Content("ItPower", &MineOnWaves::ItPower);
  f.Content("Immortal", &MineOnWaves::Immortal);
  f.Game("MyMine", &MineOnWaves::MyMine);
  f.Content("Shell", &MineOnWaves::Shell);
}

// The mine does not look for ships yet: nobody has told it whose it is.
void MineOnWaves::OnCreated() {
  ExploionCheck = FirstCheck;
  CountDown();
}

void MineOnWaves::OnFrame() {
  // The mine stays behind with the ship that laid it: the player may come back to sea anywhere.
  if (Now::Map() && !Immortal) return World::Destroy(Ref<Object>(Owner()));
  CountDown();
  SinkWithFight();
  if (ExploionCheck < 0) {
    ExploionCheck = BetweenChecks;
    if (Ref<ShipState> ship = ShipAbove()) return BlowUp(*ship);
  }
  // The offset runs from 0 to -0.2 in the last second: at a Lifetime of 0.5 it is -0.1.
  if (Lifetime < SinksFor) Shell->SetLocalPosition(Up * (SinksBy * (Lifetime / SinksFor - 1)));
  if (Lifetime < 0) World::Destroy(Ref<Object>(Owner()));
}

void MineOnWaves::CountDown() {
  ExploionCheck -= Time::Frame();
  // The Lifetime of an Immortal mine stands still, so it does not age towards sinking.
  if (!Immortal) Lifetime -= Time::Frame();
  if (HitMyselfAfter10seconds <= 0) return;
  HitMyselfAfter10seconds -= Time::Frame();
  if (HitMyselfAfter10seconds <= 0) MyMine = nullptr;
}

// Nobody shall be killed by what he has won with.
void MineOnWaves::SinkWithFight() {
  bool isFight = Now::Combat();
  // This acts only in the frame in which combat ends. The minimum keeps a mine that is already
  // sinking from rising again.
  if (std::exchange(wasFight, isFight) && !isFight && !Immortal) Lifetime = std::min(Lifetime, SinksFor);
}

Ref<ShipState> MineOnWaves::ShipAbove() const {
  if (!MyShip()) return {};
  Vec3 place = Owner().Position();
  // The first ship in reach is taken, which need not be the nearest.
  for (Object& ship : World::Tagged("Ship"))
    if (&ship != MyMine.Get() && (ship.Position() - place).LengthSquared() < ReachSquared)
      return StateOf(ship);
  return {};
}

void MineOnWaves::BlowUp(ShipState& ship) {
  B_Core::MySelf->PutEpicWaterSplash(Owner().Position(), 1.2f);
  Peril::Mine.Harm(ship, RoundEven(ItPower * HullDamage), RoundEven(ItPower * SailDamage),
                   RoundEven(ItPower * CrewDamage), true);
  Shaking::ShakeOnce(ship.is_Me ? 10 : 3);
  World::Destroy(Ref<Object>(Owner()));
}
