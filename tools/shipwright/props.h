#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "tools/shipwright/draft.h"

// Any model that is no ship: what stands on the shores and decks, floats, or comes up from the deep.
struct Prop {
  std::string name;
  std::function<void(Draft&)> build;
};

// Each file of models has one of these at its end.
struct PropList {
  PropList(std::initializer_list<Prop> props);
  explicit PropList(const std::vector<Prop>& props);
};

const std::vector<Prop>& Props();

// A level polygon; `turn` is in radians.
std::vector<Vec3> Ring(Vec3 center, float radius, int sides, float turn = 0);
// Half of a whale's jaw, from the thick end to the tip.
void JawBone(Part& part, std::span<const Vec3> line, float thick);
