#pragma once

#include "engine/scene/object.h"
#include "game/ui/in_front.h"

// A small window over a screen, on a sheet that keeps touches off what lies below. It opens when it is
// switched on. Back, its cross and a tap beside it close it.
class OverWindow : public InFront {
 public:
  void Close() { Owner().SetActive(false); }

  static void Fields(FieldList& f);
  void OnEnabled() override;
};
