#pragma once

#include <memory>

#include "engine/scene/component.h"

struct NewEvent;

// A lesson of the academy. What all lessons share, their locks and their pointers, will live here.
class AbstractQuest : public Component {
 public:
  // The script that gives it, and that it moves on.
  void SetEvent(std::shared_ptr<NewEvent> event) { script = std::move(event); }
  virtual void Launch() = 0;

 protected:
  std::shared_ptr<NewEvent> script;
};
