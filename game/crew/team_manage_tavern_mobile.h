#pragma once

#include "engine/interface/ui_rect.h"

// The page with the men of the town's tavern will live here: those for hire, and those whom the captain has
// left there.
class TeamManageTavernMobile : public UiPart {
 public:
  void RefreshTavern() {}
};
