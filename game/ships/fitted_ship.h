#pragma once

#include <memory>
#include <string>

#include "engine/base/list.h"

struct SaveDataProfile;
struct Tovar;

// The numbers of the player's ship, as he has fitted her out. They follow from what is in her slots, from the
// crew in the hold and from the captain's skills, and are never stored: whoever changes one of these calls
// CalculateShipParametrs, and everybody reads them here. Her hit points are the ship's own.
struct FittedShip {
  static inline int __SHIP_FROM_LIST = 0;  // the hull model, from 0
  // The model's complement when last seen on the map or in a town; 0 before the first look at a profile.
  static inline int WasShip = 0;
  static inline int FlagIndex = 10, FracIndex = -1, HerbIndex = 0, CaseColorIndex = 0;
  static inline int Decor_Index_Nose = -1, Decor_Index_Bort = -1, Decor_Index_Aura = -1;
  static inline int Decor_Index_Watr = -1, Decor_Index_Patch = -1;

  static inline int __Speed = 0, __Maneur = 0, __ParusOpening = 0;
  static inline int __TrumExtension = 0;   // room in the hold
  static inline int __Mass = 0;            // of the cargo, in hundredths
  static inline float GRUZOPODJOMmul = 1;  // what the cargo leaves of the speed; 0 when it is too much
  static inline int __LootSearching = 0;   // percent that are added to each chance of loot

  static inline int __Def_case = 0, __Def_pars = 0, __Def_team = 0;
  static inline int __RepairCase = 0, __RepairPars = 0;  // in an hour
  static inline int __PrecissionOnUs = 100;              // percent of an enemy's precision
  // Damage to hull and sails that has not cost a man yet.
  static inline int DamageAccumC = 0, DamageAccumP = 0;

  static inline int __CanonsShootCount = 0;  // balls in a broadside
  static inline int __ReloadSpeed = 1;       // seconds
  static inline int __distance_addon = 0;
  static inline int __ShootZone_Precis = 0;      // percent
  static inline int __ShootZone_PrecisTime = 0;  // tenths of a second
  static inline int __ShootZone_Wide = 0;        // tenths
  // How far the guns turn, in degrees, and how fast, in tenths.
  static inline int __Rotate_limit = 0, __Rotate_speed = 0;
  static inline int __AbordReload = 0, __AbordDamage_min = 0, __AbordDamage_max = 0;

  static inline int __TeamMAX = 0;  // berths
  // The experience that the men at the guns and in the sails have, and that they need.
  static inline int __TeamXP_case = 0, __TeamXP_pars = 0;
  static inline int __ReqEffect_case = 0, __ReqEffect_pars = 0;
  // How well they do their work, up to 1.2.
  static inline float Efective_Case = 1, Efective_Parus = 1;

  static inline int __ScanSpeed = 0;                  // tenths of a second
  static inline std::string __ScanPARAMS = "000000";  // which of six things the spyglass tells
  static inline int ScanParamCnt = 0;                 // and how many these are

  static inline int __ArtefMagicMax = 0;
  static inline int ActiveArtefacts = -1;  // one less than there are on board
  // By place on deck: the artefact, the seconds until it is ready, and what its perks add (to the wait, in
  // tenths of a second).
  static inline Array<const Tovar*, 4> __ArtefTovarLink{};
  static inline Array<float, 4> ArtefactACTIVATION{};
  static inline Array<int, 4> Artef_perk_EnCost{}, Artef_perk_Power{}, Artef_perk_Culldown{};

  // Whose ship it is: the player's own, unless a lesson lends another one for a while.
  static SaveDataProfile& Profile();
  static void WarnOfOverload();

  // ---- where the slots are known (game/outfit/config_panel_numbers.cpp)

  // May put another ship in the place of the player's. At sea the crew's efficiency and the screens follow
  // only with `DeepRefresh`. `RedGreenMechanic` has the screens show what has become better or worse.
  static void CalculateShipParametrs(bool DeepRefresh, bool RedGreenMechanic);
  // Enough for whoever has only moved cargo.
  static void RecalcMass();

 protected:
  static inline std::shared_ptr<SaveDataProfile> lent;
};
