#pragma once

#include "engine/interface/ui_rect.h"

// The page with the decks of the ship and her medbay will live here.
class TeamManageShipMobile : public UiPart {
 public:
  void RefreshTeam() {}
};
