// What the outfit does to the ship at sea: which one it is, how it looks, and how much it can take.

#include <algorithm>
#include <utility>

#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/outfit/berths.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/save_data_profile.h"
#include "game/save/undamaged.h"
#include "game/ships/b_core.h"
#include "game/ships/outfit_rules.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/sail_dye.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"

namespace {

using KOR_global::SlotType;

constexpr int Hold = SaveDataProfile::Hold;

struct Look {
  SlotType kind;
  int& index;
  int whenEmpty;
  void (*show)(Ship&, int index);
};
constexpr Look Looks[] = {
    {SlotType::Flag, ConfigPanel::FlagIndex, 10, [](Ship& ship, int i) { ship.SetFlag(i, false); }},
    {SlotType::Fraction, ConfigPanel::FracIndex, -1, [](Ship& ship, int i) { ship.SetFlag(i, true); }},
    {SlotType::Herb, ConfigPanel::HerbIndex, 0, [](Ship& ship, int i) { ship.SetHerb(i); }},
    {SlotType::Case_color, ConfigPanel::CaseColorIndex, 2, [](Ship& ship, int i) { ship.SetCaseColor(i); }},
    {SlotType::decor_aura, ConfigPanel::Decor_Index_Aura, -1,
     [](Ship& ship, int i) { ship.SetDecor_Aura(i); }},
    {SlotType::decor_water, ConfigPanel::Decor_Index_Watr, -1,
     [](Ship& ship, int i) { ship.SetDecor_Water(i); }},
    {SlotType::decor_patch, ConfigPanel::Decor_Index_Patch, -1,
     [](Ship& ship, int i) { ship.SetDecor_Patch(i); }},
    {SlotType::decor_nose, ConfigPanel::Decor_Index_Nose, -1,
     [](Ship& ship, int i) { ship.SetDecor_Nose(i); }},
    {SlotType::decor_bort, ConfigPanel::Decor_Index_Bort, -1,
     [](Ship& ship, int i) { ship.SetDecor_Bort(i); }},
};

// Whole, she will be so when he comes back, however much better his men are by then.
void LayUp(const ShipState& ship) {
  ship.StoreHP();
  SaveDataProfile& profile = ConfigPanel::Profile();
  if (ship.case_HP >= ship.Max_HP_case) profile.shipCaseHP[ship.hullIndex()] = UndamagedHP;
  if (ship.parus_HP >= ship.Max_HP_parus) profile.shipSailsHP[ship.hullIndex()] = UndamagedHP;
}

// He may meet her again.
void LeaveToOthers() {
  PlayerShipConfig ship;
  ship.FillFromCurrentShip(false);
  ship.SaveToJsonFile("");
}

}  // namespace

// ---- another ship

void ConfigPanel::TakeEquippedShip() {
  const Tovar* hull = GetMyShipTovar();
  int model = hull ? hull->_UnvrsalSysIndex : 0;
  if (std::exchange(__SHIP_FROM_LIST, model) != model) ReplaceShip();

  // The ship in which he begins is no other one.
  if (WasShip == 0) WasShip = ~model;
  if (!hull || !(Now::Map() || Events::InTown)) return;
  bool isAnotherOne = std::exchange(WasShip, ~model) != ~model;
  if (!isAnotherOne || Now::Map()) return;
  EmptyMissingSlots();
  DismissCrewBeyond(hull->_TeamMAX);
}

// The new one has its numbers computed as it is launched.
void ConfigPanel::ReplaceShip() {
  Ref<Object> old = B_Core::MyShip->Owner();
  if (B_Core::MyShip == fittedShip) LayUp(*fittedShip);
  if (B_Core::MyShip == fittedShip && !lent) LeaveToOthers();
  int layer = old->Layer();
  ShipLaunch launch{.UniqueID = B_Core::MyShip->UniqueID,
                    .Flag = FlagIndex,
                    .Frac = FracIndex,
                    .SpounX = old->Position().x,
                    .SpounY = old->Position().z,
                    .Angle = V_Core::Main_Gameplay ? B_Core::MyShip->Ship_RotationCurr360 : -180,
                    .isMy = true};
  World::DestroyNow(old);
  B_Core::MySelf->InitShipAsPlayer(__SHIP_FROM_LIST, launch);
  B_Core::MyShip->Owner().SetLayer(layer);
}

// Dismissed men wait in the harbour, all as boarders. The wounded go home.
void ConfigPanel::DismissCrewBeyond(int berths) {
  SaveDataProfile& profile = Profile();
  isDismissingCrew = true;
  for (auto [kind, rank, count] : Berths::Beyond(berths)) {
    profile.DecTowarUNIVERSAL(TowarListLoad::TeamRank(kind, rank)->_SysIndex, count, Hold);
    if (kind == SlotType::Team_wunded) continue;
    profile.AddTovarUNIVERSAL(TowarListLoad::TeamRank(SlotType::Team_Abordage, rank)->_SysIndex, count,
                              Events::InTown_SAVEINDEX, false, false);
  }
  isDismissingCrew = false;
}

// ---- its looks

// Some have arms and ornaments of their own, and show no others.
static bool Wears(const Ship& ship, SlotType kind) {
  return !ship.LockSetDecor || !KOR_global::IsDecor(kind) || kind == SlotType::Flag ||
         kind == SlotType::Case_color;
}

// She is seen under the dearest that she carries.
static int ClothOfSails(const List<Ref<EquipSlot_new>>& slots) {
  const Tovar* best = nullptr;
  for (const Ref<EquipSlot_new>& slot : slots)
    if (const Tovar* goods = slot->IsMainSlot() ? slot->CountedTovar() : nullptr;
        goods && goods->_Type == SlotType::Parus && (!best || best->_Price < goods->_Price))
      best = goods;
  return best ? best->_UnvrsalSysIndex : 0;
}

void ConfigPanel::ShowLooks(Ship& ship) const {
  for (const Look& look : Looks) look.index = look.whenEmpty;
  for (const Ref<EquipSlot_new>& slot : AllSlots_New)
    if (const Tovar* goods = slot->CountedTovar(); goods && Wears(ship, goods->_Type))
      for (const Look& look : Looks)
        if (look.kind == goods->_Type) look.index = goods->_UnvrsalSysIndex;
  for (const Look& look : Looks) look.show(ship, look.index);
  DyeSails(ship, ClothOfSails(AllSlots_New));
}

void ConfigPanel::ShowLook(Ship& ship, const Tovar& goods) {
  const Look& look = *std::ranges::find(Looks, goods._Type, &Look::kind);
  look.index = goods._UnvrsalSysIndex;
  look.show(ship, look.index);
}

// ---- whose side it is on

// Whoever fought only his former colours is a friend now, and whoever kept the peace for their sake a foe.
static void ChooseSide(Ship& ship, int ofPlayer) {
  constexpr int foe = 100;  // is added to the faction, or twice that
  if (ship.IsEnemy()) {
    if (ship.FracIndex % foe == ofPlayer) ship.FracIndex = ofPlayer;
  } else if (ship.InitialFracIndex >= foe) {
    bool isFoe = ship.FracIndex != ofPlayer;
    // In a town there is a truce.
    if (Events::InTown)
      ship.DetectEnemyExitFromTown = isFoe;
    else if (isFoe)
      ship.FracIndex += ship.InitialFracIndex / foe * foe;
  }
  ship.SetAllayOrEnemyView();
}

void ConfigPanel::ChangeRelationships() {
  if (Now::Map()) return;
  constexpr int grimReaper = 13;  // nobody's friend
  for (const Ref<Ship>& ship : Ship::ShipsArray)
    if (ship && ship->is_AI && !ship->is_Me && ship->hullNumber() != grimReaper)
      ChooseSide(*ship, B_Core::MyShip->FracIndex);
}

// ---- its hit points

void ConfigPanel::SettleHP(ShipState& ship, Maxima most) {
  using Outfit::Points;
  Points now{ship.case_HP, ship.parus_HP}, formerMost{ship.Max_HP_case, ship.Max_HP_parus};
  Points stored{Profile().shipCaseHP[ship.hullIndex()], Profile().shipSailsHP[ship.hullIndex()]};
  Points limit{most.hull, most.sails};
  // A ship that is being launched, or whose profile was replaced, has no share of damage that could be kept.
  bool holdsItsPoints = std::exchange(fittedShip, &ship).Get() == &ship;
  Points points = holdsItsPoints ? Rescaled(now, formerMost, limit) : Capped(stored, limit);
  // Whoever falls takes his strength along and refreshes nobody else, and in a wreck nobody gets up.
  bool keepsWounds = holdsItsPoints && (Now::Fight() || ship.DEFEATED);
  int crew = keepsWounds ? ShipRules::SameShare(ship.team_HP, ship.Max_HP_team, most.crew) : most.crew;

  ship.SetFullHP(most.hull, most.sails, most.crew);
  ship.case_HP = points.hull;
  ship.parus_HP = points.sails;
  ship.team_HP = crew;
  if (holdsItsPoints) ship.StoreHP();
}
