#pragma once

#include "engine/base/math.h"

// Where the computer's captains want to go. Places are x and z on the water, headings are in radians.
namespace Tactics {

// Squared: whom a captain sees nearer than this, he fights.
inline float EnemyAgressiveArea_SQR = 120;

struct Course {
  float heading = 0;
  float sails = 1;  // a share of what its canvas still allows
};

// That points the bow from one place at the other.
float Heading(Vec2 from, Vec2 to);
// So far from the centre, on the side that the angle tells.
Vec2 Around(Vec2 centre, float radius, float angle);

// Each captain has one of three ways to fight.
struct Role {
  // Squared: nearer than this he shows a side. Else he comes up under full sail; and whom he cannot catch, he
  // shows it as soon as his guns reach so far.
  float closeWithin = 0;
  float sheer = 0;  // which one, if he comes straight on: 1 for the left one, -1 for the right
  float sails = 0;  // his canvas then
  float side = 0;   // on which of the enemy's sides he comes up: 1 on his own, -1 on the opposite one
  float berth = 0;  // on top of his orbit
};
// None for a negative number that does not divide by three.
const Role* RoleOf(int uniqueID);

// Where to steer for somebody who sails on meanwhile. Whoever kept his bow on him would end up astern of him,
// beside no gun, and follow a faster one for ever.
Vec2 Ahead(Vec2 from, Vec2 to, Vec2 velocity);

struct Encounter {
  Vec2 ship, enemy;
  float heading = 0;  // the ship's
  float orbit = 0;    // how near he wants to come
  float radial = 0;   // the angle of his own side
  Vec2 velocity{};    // the enemy's
  float reach = 0;    // of his guns; 0 while he loads
};
Course Attack(const Role& role, const Encounter& encounter);

}  // namespace Tactics
