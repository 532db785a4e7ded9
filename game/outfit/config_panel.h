#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/core/in_game_events.h"

class EquipSlot_new;
class Label;
class TowarListLoad;
struct Sprite;
struct Tovar;

// The player's ship as he has fitted it out: its slots, and the numbers that follow from what is in them.
// Their computation and the screens of hold, crew and equipment will live here; until then the numbers are
// those of a ship that can fight.
class ConfigPanel : public Component {
 public:
  static inline Ref<ConfigPanel> Singleton;

  // ---- the ship's numbers

  static inline int FlagIndex = 10, FracIndex = -1, HerbIndex = 0;
  static inline int __Speed = 0, __Maneur = 0, __ParusOpening = 0;
  static inline int __Def_case = 0, __Def_pars = 0, __Def_team = 0;
  static inline int __RepairCase = 0, __RepairPars = 0;  // in an hour
  static inline int __CanonsShootCount = 0;              // balls in a broadside
  static inline int __ReloadSpeed = 1;                   // seconds
  static inline int __PrecissionOnUs = 100;              // percent of an enemy's precision
  static inline int __LootSearching = 0;                 // percent that are added to each chance of loot
  static inline int __ArtefMagicMax = 0;
  // How well the men at the guns and in the sails do their work, up to 1.2.
  static inline float Efective_Case = 1, Efective_Parus = 1;
  static inline float GRUZOPODJOMmul = 1;  // what the cargo leaves of the speed
  // Damage to hull and sails that has not cost a man yet.
  static inline int DamageAccumC = 0, DamageAccumP = 0;

  // By artefact: seconds until it is ready, and what its perks add (to the wait, in tenths of a second).
  static inline Array<float, 4> ArtefactACTIVATION{};
  static inline Array<int, 4> Artef_perk_EnCost{}, Artef_perk_Power{}, Artef_perk_Culldown{};

  // May put another ship in the place of the player's.
  static void CalculateShipParametrs(bool /*DeepRefresh*/, bool /*RedGreenMechanic*/) {}

  // ---- the screens

  List<Ref<EquipSlot_new>> AllSlots_New;  // in the order of the profile's equipment
  Ref<TowarListLoad> TowarListLoad_;
  Ref<Label> PiastrOutputMobile, OffersOutput;
  Ref<Object> AvailableQwestsCounter, SelectorCONFIG;

  static Asset<Sprite> GetIconTovar(const Tovar*) { return {}; }
  static void NotEnoughtPiastrsMessage();
  void RefreshXpPointsView() {}
  void HideArtefConfig() {}
  // Opens the pause menu.
  void CallSettings() {}

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void MakeSlots();
  void OnProfileLoaded(InGameEventValue);
};
