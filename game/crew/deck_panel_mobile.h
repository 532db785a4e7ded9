#pragma once

#include "game/crew/crewman_ship_mobile.h"

class Drag;
class TeamManageShipMobile;

// A deck of the crew's page, to which men can be carried.
class DeckPanelMobile : public Component {
 public:
  Ref<TeamManageShipMobile> teamManageShipMobile;
  CrewmanShipMobile::States teamState = CrewmanShipMobile::States::Paru;

  void OnDropped(Ref<Drag> man);

  static void Fields(FieldList& f);
};
