#pragma once

#include "engine/base/list.h"
#include "game/ships/sails_controller.h"

// The stiff panels of a junk's sails, which slide down the mast and come to lie on each other.
class JunkSails : public SailsController {
 public:
  // Each panel, and where it stands when it is set and when it is furled.
  List<Ref<Object>> ParusJunk, ParusJunkStartPos, ParusJunkFinPos;

  void SetSails(float value) override;

  static void Fields(FieldList& f);
};
