#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "game/catalogue/slot_type.h"
#include "game/core/in_game_events.h"
#include "game/core/singleton.h"

class TeamManageShipMobile;
class TeamManageTavernMobile;
struct Sprite;
struct Tovar;

// An officer in the hold, and the slot of the ship in which he serves.
struct OfficerData {
  const ::Tovar* Tovar = nullptr;
  int TovIndex = -1;   // his stack
  int SlotIndex = -1;  // none while he idles
};

// The window of the crew: a page with the decks and the medbay, and in a town one with its tavern. Whatever
// changes men, officers or scrolls is seen in the next picture.
class ConfigTeamMobile : public SingletonBehaviour<ConfigTeamMobile> {
 public:
  Ref<TeamManageShipMobile> teamManageShip;
  Ref<TeamManageTavernMobile> teamManageTavern;
  Asset<Sprite> AddSprite, NoOfficerSprite;  // of an empty slot: somebody could serve there, or nobody

  void Refresh() { isOutdated = true; }
  // Those of one kind, in the order of the hold.
  static List<OfficerData> GetOfficersData(KOR_global::SlotType officerType);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void OnLate() override;
  void OnDestroyed() override;

 private:
  void OnItemsCountChanged(InGameEventValue) { Refresh(); }
  void Tell() const;

  bool isOutdated = false;
};
