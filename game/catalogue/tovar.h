#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "game/catalogue/slot_type.h"
#include "game/core/int_z.h"

struct Sprite;

// One item of the goods catalogue: anything that a captain can own, from a sack of sugar to a sailor, a coat
// of paint or a whole ship. Equipped goods add their numbers to the ship's. Only the table's reader makes
// these records; everybody else holds a `const Tovar*`, and stores the position `_SysIndex`.
struct Tovar {
  using SlotType = KOR_global::SlotType;

  // What a reward may name in the place of goods.
  static constexpr const char *PiastresId = "piastr", *RandomPiastresId = "RandPiastr",
                              *RandomArtefactId = "RandArtef", *RandomNewLootId = "RandNewLoot",
                              *RandomAlcoholId = "Rand_Rum";
  static constexpr int PiastresIndex = -2, RandomPiastresIndex = -200, RandomArtefactIndex = -201,
                       RandomNewLootIndex = -202, RandomAlcoholIndex = -203;

  // ---- what it is

  std::string _ID;    // the key of its name too
  int _SysIndex = 0;  // its position in the catalogue
  int _Mass = 0;      // hundredths
  // The goods' number within their kind: hull model, artefact, flag, paint, faction, look of the ball.
  int _UnvrsalSysIndex = 0;
  bool _CantThrowAway = false;
  // A defeat takes from the hold what has both.
  bool _LostOnDefeat = false, _LostOnDefeatPrem = false;
  // Every town sells it: always, or from one day of the year till another.
  bool _AlwaysInStock = false, _AlwaysInStockSet = false;
  int _AlwaysInStockFromMonth = 0, _AlwaysInStockFromDay = 0;
  int _AlwaysInStockTillMonth = 0, _AlwaysInStockTillDay = 0;

  int _IconID = -1;  // -1: none. 0 with a file of its own.
  std::string _IconID_filename;
  const Tovar* GetIconHere = nullptr;  // the first goods with the same file
  // Whoever first shows the icon may fill these in.
  mutable Asset<Sprite> spriteIcon;
  mutable bool IconLoaded = false;

  std::string _Desc;  // a key
  SlotType _Type = SlotType::NONE;
  int _PerkSlotCategory = 0;  // above 0: an upgrade, for the small slots beside a main one
  bool _CanBeRewarded = false;

  // ---- ship and sailing

  int _LootSearching = 0;
  int _TeamMAX = 0;  // berths
  int _TeamXP = 0;   // of one man
  int _SlotParus = 0, _SlotCase = 0, _SlotCanon = 0;
  int _PrecissionOnUs = 0;  // percent of an enemy's precision that holds against this ship
  int _TrumExtension = 0;   // room in the hold
  int _Speed = 0, _Maneur = 0, _ParusOpening = 0;

  // ---- price in gold, and in other goods

  int_z _Price, _Price_SELL;
  List<const Tovar*> _Price_TOW;  // none for an id that the catalogue lacks
  List<int_z> _Price_TOW_cnt;
  List<std::string> _Price_TOW_PostEncode;  // the ids

  // ---- artefacts

  int _ArtefEnergyCost = 0, _ArtefMagicMax = 0;
  int _ArtefMagicPow = 0;  // percent
  int _ArtefCulldown = 0;  // tenths of a second

  // ---- hull, sails and crew

  int _CaseHP = 0, _ParuHP = 0, _TeamHP = 0;
  // The experience that the sail crew and the gun crew need to do their full work.
  int _ReqEffect_pars = 0, _ReqEffect_case = 0;
  int _Def_pars = 0, _Def_team = 0, _Def_case = 0;
  int _RepairCase = 0, _RepairPars = 0;  // in an hour

  // ---- fighting

  int _AbordDmg_shoot = 0, _AbordDamage_min = 0, _AbordDamage_max = 0;
  int _distance = 0;
  int _damage_TYPE = 0;  // 1 poison, 2 blindness, 3 fire, 4 artefact energy, 5 drain
  int _damage_case = 0, _damage_parus = 0, _damage_team = 0;
  int _CanonsShootCount = 0;
  int _ShootZone_Wide = 0;  // tenths
  int _Precision = 0;
  int _ShootZone_PrecisTime = 0;  // tenths of a second
  int _ReloadSpeed = 0;           // seconds
  int _Rotate_limit = 0;
  int _Rotate_speed = 0;  // tenths

  // ---- spyglasses

  int _Zoom = 0;
  int _ScanSpeed = 0;       // tenths
  std::string _ScanPARAMS;  // a '0' or '1' for each of the six things that it may tell

  bool NeedRotateIcon() const { return _Type == SlotType::Flag || _Type == SlotType::Fraction; }
  bool IsOfficer() const { return KOR_global::IsOfficer(_Type); }
  bool IsDecor() const { return KOR_global::IsDecor(_Type); }
  bool IsSmallSlotPerk() const { return _PerkSlotCategory > 0; }
  // Listed under a town's filter of all goods.
  bool IsTownAll() const {
    return _Type <= SlotType::Canonballs || _Type == SlotType::ALL || _Type == SlotType::ALL_decor ||
           _Type > SlotType::Fraction;
  }
  // The panel that compares goods shows its numbers.
  bool IsCompareItem() const { return IsEquip() || _Type == SlotType::Canonballs; }
  bool IsEquip() const { return _Type >= SlotType::Parus && _Type <= SlotType::Canon; }
  // Even when it cannot be thrown away.
  bool CanGetRidOf() const { return _Price_SELL > 0 || _ID.find("_free") != std::string::npos; }
};
