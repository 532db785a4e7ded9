#pragma once

#include <string>

#include "engine/base/list.h"

struct PlayerShipSlot {
  int _UnvrsalSysIndex = 0;  // the number of its goods among their kind; 0 when it is empty
};

// A player's ship as others meet it, as a ghost or in a duel. It comes from outside: check it before you use
// it. Its taking from the profile, and its text form, will live here.
struct PlayerShipConfig {
  std::string playerName;
  int shipTovarIndex = -1;  // the hull model, from 0
  List<PlayerShipSlot> artefactSlots;

  int flagIndex = 10, fracIndex = -1, herbIndex = 0, caseColorIndex = 0;
  int decorIndexNose = -1, decorIndexBort = -1, decorIndexAura = -1;
  int decorIndexWater = -1, decorIndexPatch = -1;

  int Max_HP_case = 10, Max_HP_parus = 10, Max_HP_team = 10;
  int defenceCase = 0, defenceParus = 0, defenceTeam = 0;
  int zalpCnt = 0;
  float shootPrecission = 0;

  // As a class of ships has them.
  int Base_Speed = 0, Base_Parus_Open = 0, Base_Maneur = 0;
  int Base_Reload = 0, Base_Precission = 0, Base_Width = 0, Base_Shoot_count = 0, Base_Range = 0;
  int Base_Abord_min = 0, Base_Abord_max = 0, Base_Abord_rel = 0;
  int Base_DefCase = 0, Base_DefParu = 0, Base_DefTeam = 0;
};
