/*
 * Each frame it weighs how far the ship is from the middle of the ring, and from that decides
 * whether she lands. The ring starts shut, opens when she has been far enough out, and only an
 * open one hands her over to Explore. The shared `inSight` is set and cleared on the way, and
 * IsAhead reads it to tell others whether she is heading for the ring.
 */
#include "game/onfoot/islands/landing_ring.h"

#include <cmath>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/ships/ship_state.h"
#include "game/ui/in_front.h"
#include "game/ui/v_black_screen.h"

static const ComponentClass<LandingRing> registered("LandingRing");

void LandingRing::Fields(FieldList& f) {
  f.Content("Open", &LandingRing::Open);
  f.Content("Closed", &LandingRing::Closed);
  f.Game("isOpen", &LandingRing::isOpen);
  f.Shared("inSight", &inSight);
}

bool LandingRing::IsAhead() {
  constexpr float offBow = 40;
  if (!inSight || !inSight->isOpen || !MyShip() || Now::Combat()) return false;
  const Object& ship = MyShip()->Owner();
  // The bow points against the object's forward axis, hence the minus.
  Vec3 way = inSight->Owner().Position() - ship.Position(), bow = -ship.ForwardAxis();
  // Height is left out. A cosine grows as the angle shrinks, so a larger product means less than
  // 40 degrees off the bow, to either side.
  return Dot(Vec3{way.x, 0, way.z}.Normalized(), bow) > std::cos(offBow * DegToRad);
}

void LandingRing::OnDisabled() {
  // Another ring may have taken the place meanwhile, and that one must stay.
  if (inSight == this) inSight = nullptr;
}

void LandingRing::OnFrame() {
  constexpr float inside = 0.84f, outside = 1.26f, near = 14;
  if (!MyShip()) return;
  Vec3 way = MyShip()->Owner().Position() - Owner().Position();
  float away = Vec2{way.x, way.z}.Length();
  if (away < near)
    inSight = this;
  else if (inSight == this)
    inSight = nullptr;

  // Whoever comes from the chart chooses himself when to sail on.
  bool hasJustCome = away < near && !V_blackScreen::IsClear();
  if (hasJustCome && MyShip()->Ship_TargetSpeed > 0) NewControlling::singletone->SetParusSpeed(0);

  // Between 0.84 and 1.26 the ring keeps the state it had. At 1.0 it is still open for a ship that
  // came from 1.3, and still shut for one that started at 0.5.
  if (away > outside) isOpen = true;
  if (away < inside && (Now::Combat() || Now::Defeated())) isOpen = false;
  Open->SetActive(isOpen);
  Closed->SetActive(!isOpen);
  bool isBusy = InFront::Holds(InFront::Orders) || !V_blackScreen::IsClear() || Now::Tournament();
  if (isOpen && away < inside && !isBusy) Explore::GoLandingChina(*Owner().GetAbove<TerrianIniter>());
}
