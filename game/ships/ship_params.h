#pragma once

#include <string>

#include "engine/base/list.h"

struct Loot;
struct Tovar;

// A class of ships that the game does not build from the player's outfit: warships, traders, towers, the
// hosts of monsters. All ships of a class share its record; whoever wants other numbers takes a Copy.
struct ShipParams {
  static constexpr int MaxArtefacts = 4;

  std::string ID;
  std::string NameLang;  // a key
  // The complement of its position in the catalogue. It is negative, and so told from the hull model of a
  // player.
  int MyArrayNumber = 0;
  int XP_and_POP = 0;  // experience and fame for beating it

  // ---- looks

  int CaseIndex = 0;  // the hull model, from 0
  int CaseDecor = 0, CaseColor = 0;
  int dcr_nose = -1, dcr_bort = -1, dcr_watr = -1, dcr_aura = -1, dcr_ptch = -1;
  int _PrecissionOnUs = 100;  // percent of an enemy's precision that holds against it
  int Herb = 0;
  int Fraction = -1;
  const Loot* ShipLoot = nullptr;

  // ---- what it can do

  int Base_Speed = 0, Base_Parus_Open = 0, Base_Maneur = 0;
  int Base_Reload = 0, Base_Precission = 0, Base_Width = 0, Base_Shoot_count = 0;
  int Base_Abord_min = 0, Base_Abord_max = 0, Base_Abord_rel = 0;
  int Base_Range = 0;  // the ammunition's comes on top
  int Base_DefCase = 0, Base_DefTeam = 0, Base_DefParu = 0;
  int Base_MaxHP_Case = 10;  // the ship's strength in a squadron too
  int Base_MaxHP_Paru = 10, Base_MaxHP_Team = 10;

  Array<const Tovar*, MaxArtefacts> ArtefactOnBoard{};  // filled from the front
  // What it fires at hulls, sails and crews.
  const Tovar *Amunition_case = nullptr, *Amunition_paru = nullptr, *Amunition_team = nullptr;

  ShipParams Copy() const { return *this; }
  // The hull model as lists count it, and as the template "Ships/Rank..." and a Ship do.
  int hullIndex() const { return CaseIndex; }
  int hullNumber() const { return CaseIndex + 1; }
};
