#pragma once

#include <functional>

#include "tools/shipwright/draft.h"

// One skin without seams over all that is nearer than nothing, in steps of so much.
void Mould(Part& part, const Vec3& low, const Vec3& high, float step,
           const std::function<float(const Vec3&)>& farAt, const std::function<Color(const Vec3&)>& paint);
