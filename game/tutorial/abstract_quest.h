#pragma once

#include "engine/scene/component.h"

// A lesson of the academy. What all lessons share, their locks and their pointers, will live here.
class AbstractQuest : public Component {
 public:
  virtual void Launch() = 0;
};
