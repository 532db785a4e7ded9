#include "game/ships/tactics.h"

#include "game/core/v_math.h"

namespace {

constexpr Tactics::Role Roles[] = {
    {.closeWithin = 60, .sheer = -1, .sails = 0.75f, .side = -1, .berth = 0.3f},
    {.closeWithin = 66, .sheer = 1, .sails = 0.42f, .side = -1, .berth = 0},
    {.closeWithin = 62, .sheer = -1, .sails = 0.52f, .side = 1, .berth = -0.2f},
};

constexpr float Pace = 1;         // of most ships, in a second
constexpr float Underway = 0.3f;  // so fast a ship is somewhere else when somebody gets there
constexpr float Fair = 4;         // where both can fire

// Abeam. He edges nearer to whoever draws away, and gives room to whoever comes too near.
float OffEnemy(float distance) {
  constexpr float perUnit = 25, most = 50;  // degrees
  return (90 + Clamp((Fair - distance) * perUnit, -most, most)) * DegToRad;
}

// The side on which his enemy lies already: to show the other one he would have to go about. Coming straight
// on, he turns the way that his enemy goes: else they would only pass each other.
float SideToShow(const Tactics::Role& role, float offEnemy, float bearing, Vec2 velocity) {
  constexpr float clearly = 50;
  if (std::abs(offEnemy) >= clearly) return offEnemy < 0 ? -1.0f : 1.0f;
  float aside = velocity.y * std::sin(bearing) - velocity.x * std::cos(bearing);
  return std::abs(aside) < Underway ? role.sheer : aside < 0 ? -1.0f : 1.0f;
}

}  // namespace

float Tactics::Heading(Vec2 from, Vec2 to) { return V_math::GetAngle2D(from.x, from.y, to.x, to.y); }

Vec2 Tactics::Around(Vec2 centre, float radius, float angle) {
  return centre + Vec2{V_math::RADsin(angle), V_math::RADcos(angle)} * radius;
}

Vec2 Tactics::Ahead(Vec2 from, Vec2 to, Vec2 velocity) {
  Vec2 way = to - from;
  float distance = way.Length();
  if (velocity.Length() < Underway || distance == 0) return to;
  Vec2 aside = velocity - way * (Dot(velocity, way) / (distance * distance));
  return to + aside * (distance / Pace);
}

const Tactics::Role* Tactics::RoleOf(int uniqueID) {
  int number = uniqueID % 3;
  return number >= 0 ? &Roles[number] : nullptr;
}

Tactics::Course Tactics::Attack(const Role& role, const Encounter& encounter) {
  auto [ship, enemy, heading, orbit, radial, velocity, reach] = encounter;
  float distance = (enemy - ship).Length(), bearing = Heading(ship, enemy);
  bool isClose = distance * distance < role.closeWithin;
  bool isFaster = velocity.Length() > Pace;
  if (isClose || (isFaster && distance < reach)) {
    float side = SideToShow(role, SignedDegrees((heading - bearing) * RadToDeg), bearing, velocity);
    bool keepsStation = distance < Fair + 1.5f;
    return {bearing + side * OffEnemy(distance), keepsStation ? role.sails : 1};
  }
  return {Heading(ship, Around(Ahead(ship, enemy, velocity), role.side * (orbit + role.berth), radial))};
}
