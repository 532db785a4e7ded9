#include "game/ships/tactics.h"

#include "game/core/v_math.h"

namespace {

// A little more than abeam: the helmsman stops turning well before he is on his course.
constexpr float Sheer = 1.2f * V_math::PI05;

constexpr Tactics::Role Roles[] = {
    {.closeWithin = 35, .sheer = -Sheer, .sails = 0.75f, .side = -1, .berth = 0.3f},
    {.closeWithin = 40, .sheer = Sheer, .sails = 0.42f, .side = -1, .berth = 0},
    {.closeWithin = 36, .sheer = -Sheer, .sails = 0.52f, .side = 1, .berth = -0.2f},
};

}  // namespace

float Tactics::Heading(Vec2 from, Vec2 to) { return V_math::GetAngle2D(from.x, from.y, to.x, to.y); }

Vec2 Tactics::Around(Vec2 centre, float radius, float angle) {
  return centre + Vec2{V_math::RADsin(angle), V_math::RADcos(angle)} * radius;
}

const Tactics::Role* Tactics::RoleOf(int uniqueID) {
  int number = uniqueID % 3;
  return number >= 0 ? &Roles[number] : nullptr;
}

Tactics::Course Tactics::Attack(const Role& role, const Encounter& encounter) {
  auto [ship, enemy, orbit, radial] = encounter;
  if ((enemy - ship).LengthSquared() < role.closeWithin)
    return {Heading(ship, enemy) + role.sheer, role.sails};
  return {Heading(ship, Around(enemy, role.side * (orbit + role.berth), radial))};
}
