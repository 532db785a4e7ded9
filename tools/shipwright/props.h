#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tools/shipwright/draft.h"

// What stands on the shores and floats beside the ships.
struct Prop {
  std::string name;
  std::function<void(Draft&)> build;
};

const std::vector<Prop>& Props();
