#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/interface/pointer.h"
#include "game/catalogue/slot_type.h"
#include "game/core/in_game_events.h"
#include "game/core/singleton.h"

class HelpContentData;
class Label;
class TeamManageShipMobile;
class TeamManageTavernMobile;
class UiRect;
struct Sprite;
struct Tovar;

// An officer in the hold, and the slot of the ship in which he serves.
struct OfficerData {
  const ::Tovar* Tovar = nullptr;
  int TovIndex = -1;   // the officer's stack
  int SlotIndex = -1;  // none while he idles
};

// The window of the crew: a page with the decks and the medbay, and in a town one with the men ashore. A
// button, a swipe or the pad's cursor turns from one to the other, and so does whoever sets a flag of
// Team_managment_new. Whatever changes men, officers or scrolls is seen in the next picture.
class ConfigTeamMobile : public SingletonBehaviour<ConfigTeamMobile>, public DragTarget {
 public:
  Ref<Label> Title;
  Ref<Object> PayWhere;  // says where the crew is paid
  Ref<UiRect> Pages;     // moves, with both of them
  Ref<HelpContentData> HelpData;
  Ref<TeamManageShipMobile> teamManageShip;
  Ref<TeamManageTavernMobile> teamManageTavern;
  Asset<Sprite> AddSprite, NoOfficerSprite;  // of an empty slot: somebody could serve there, or nobody

  void Refresh() { isOutdated = true; }
  // Those of one kind, in the order of the hold.
  static List<OfficerData> GetOfficersData(KOR_global::SlotType officerType);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnLate() override;
  void OnDestroyed() override;
  bool StartsDrag(const Pointer& pointer) override;
  void OnDragBegin(const Pointer& pointer) override;

 private:
  void OnItemsCountChanged(InGameEventValue) { Refresh(); }
  void Tell() const;
  void TurnTo(bool tavern);
  // 0 is the ship's page, 1 the tavern's.
  void Slide(float to);

  float page = 0;
  bool isInTavern = false;
  bool isOutdated = false;
};
