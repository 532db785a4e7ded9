#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "game/catalogue/slot_type.h"

class FieldList;
struct SaveDataProfile;
struct Tovar;

// Is added to the faction of a ship that is the player's enemy.
inline constexpr int HostileFaction = 100;

// A main slot of a ship, and the two small ones beside it. Goods are told by their number among their kind.
struct PlayerShipSlot {
  int _UnvrsalSysIndex = 0;  // 0 when it is empty
  int subSlot1SysIndex = -1, subSlot2SysIndex = -1;
  KOR_global::SlotType slotType = KOR_global::SlotType::NONE;
  int profileSlotIndex = 0;  // in the profile's equipment; the small ones follow it
  // The goods themselves, by their position in the catalogue, for several may have the same number. Not every
  // text tells it: -1.
  int goodsPosition = -1;

  static void Fields(FieldList& f);
};

// A player's ship as others meet it, as a ghost or in a duel. One that comes from outside may be anything:
// ask FaultOf before you use it.
struct PlayerShipConfig {
  static constexpr const char* OwnFile = "shipProfile.json";  // the ship that the player has given up last
  static constexpr const char* OwnID = "GrimDorfy";           // his own, as long as no service knows him

  std::string playerID, playerName;
  int shipTovarIndex = -1;  // the hull model, from 0
  List<PlayerShipSlot> parusSlots, caseSlots, canonSlots, artefactSlots;
  std::optional<PlayerShipSlot> zoomSlot, gunSlot;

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

  // As the player has her now: a friend to himself, or else a foe.
  void FillFromCurrentShip(bool ally);
  // The empty slots of a model. -1: with as many artefacts as it has places for.
  void CreateFromTovarIndex(int shipTovarIndex, int artefactLimit);

  // How strong she is next to that one: 1 when neither has the better chances in a fight.
  float StrengthNextTo(const PlayerShipConfig& other) const;

  // ---- her text

  // A FormatError when it is none.
  static PlayerShipConfig CreateFromJson(std::string_view jsonString);
  std::string SaveToJsonString() const;
  // In the folder of saved games. A failure is only logged.
  void SaveToJsonFile(const std::string& fileName) const;

  static void Fields(FieldList& f);
};

// Why no player can have such a ship; none when one can.
const char* FaultOf(const PlayerShipConfig& config);

// The artefact of such a slot: the first one of its number, unless the slot names another of these.
const Tovar* ArtefactIn(const PlayerShipSlot& slot);
