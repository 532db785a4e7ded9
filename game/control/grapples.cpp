/*
 * Remembers which ship is tied, who threw the grapples and when, so that HaveHeld turns true after
 * more than 2.5 seconds of game time, until LetGo forgets the ship.
 */
#include "game/control/grapples.h"

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "game/ships/ship.h"

static Ref<Ship> tied;
static bool areOurs = false;
static double thrownAt = 0;  // in game time
static const FreshStart fresh(&Grapples::LetGo);

void Grapples::Throw(Ship& enemy, bool byUs) {
  // Repeating the same throw must not restart the clock, or they would not come to hold.
  if (tied == &enemy && areOurs == byUs) return;
  tied = enemy;
  areOurs = byUs;
  thrownAt = Time::Game();
}

void Grapples::LetGo() { tied = nullptr; }

bool Grapples::HaveHeld() {
  constexpr double moment = 2.5;
  return tied && Time::Game() - thrownAt > moment;
}

Ref<Ship> Grapples::Enemy() { return tied; }
bool Grapples::AreOurs() { return areOurs; }
