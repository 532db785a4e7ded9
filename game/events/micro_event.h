#pragma once

#include "engine/scene/component.h"

// A small scene on the open sea, whose ships appear when the player comes near, will be run from here.
class MicroEvent : public Component {
 public:
  static inline bool ANY_MICRO_EVENT = false;  // one is running

  static void Fields(FieldList& f);
};
