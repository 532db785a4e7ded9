#pragma once

#include <span>

#include "tools/shipwright/draft.h"

class Chance;

// What sailors carry ashore, as it looks to whoever stands beside it. Each stands on its foot.

// How wide something round is so far up, and how dark.
struct Girth {
  float up, wide, dark = 1;
};
// `flat` says how deep it is for its width.
void AddRound(Part& part, Vec3 foot, std::span<const Girth> girths, int sides, Color color, float flat = 1,
              float yaw = 0);

// Its staves bulge, and its hoops lie close around them.
void AddCask(Part& part, Vec3 foot, float radius, float height, Color staves, Color hoops, int sides = 20);
// Boards between four posts, of a part whose shader draws planks.
void AddCrate(Part& part, Vec3 foot, Vec3 size, Color boards, float yaw = 0);
// Full, and tied up with a cord.
void AddSack(Part& part, Vec3 foot, float radius, float height, Color cloth, float yaw = 0);
void AddBottle(Part& part, Vec3 foot, float height, Color glass);
// Of wicker, with the catch of a morning.
void AddFishBasket(Part& part, Chance& chance, Vec3 foot);
