#pragma once

#include <functional>

#include "bench/best.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/chance.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/fitting.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/world/new_global_map.h"
#include "tools/drive/duellist.h"

// Fights that the test captain sails against the computer's, in the real game and without a window.

constexpr float FrameTime = 1 / 60.0f, LongestFight = 600;
constexpr int Foe = 105;  // a flag

// ---- his ship

inline void Equip(const Tovar& goods) {
  SaveDataProfile& profile = *SavesManager::Profile();
  while (Ref<EquipSlot_new> place = Fitting::PlaceFor(goods)) {
    profile.AddTovarUNIVERSAL(goods._SysIndex, 1, SaveDataProfile::Hold, false, false);
    profile.allSlotsEqIndx[place->Auto_InedxNumber] =
        profile.FindStack(goods._SysIndex, SaveDataProfile::Hold);
    ConfigPanel::CalculateShipParametrs(true, true);
  }
}

struct Outfit {
  std::string ship;
  List<std::string> equipment;  // as long as there are slots for it
  int rank = 1, men = 0;        // of each kind
};

inline void FitOut(const Outfit& outfit) {
  using enum KOR_global::SlotType;
  const List<Tovar>& goods = TowarListLoad::singletone->Tovars;
  Equip(*FindTovar(goods, outfit.ship));
  for (auto kind : {Team_Canon, Team_Parus, Team_Abordage})
    SavesManager::Profile()->AddTovarUNIVERSAL(TowarListLoad::TeamRank(kind, outfit.rank)->_SysIndex,
                                               outfit.men, SaveDataProfile::Hold, false, false);
  constexpr int balls = 4000;
  SavesManager::Profile()->AddTovarUNIVERSAL(TowarListLoad::singletone->GetTypeByID("AmmoB02"), balls,
                                             SaveDataProfile::Hold, false, false);
  for (const std::string& id : outfit.equipment) Equip(*FindTovar(goods, id));
  ConfigPanel::CalculateShipParametrs(true, true);
  B_Core::HEAL_SHIP(false);
}

// ---- who comes

// On open water, where the wind may be any.
inline void PutToSea() {
  B_Core::MyShip->Owner().SetPosition({Chance::encounters.Range(100.0f, 460.0f), 0, 0});
  B_Core::MyShip->Ship_TargetSpeed = B_Core::MyShip->Ship_CurrentSpeed = 1;
}

inline void SendSquadron(int strength = 100) {
  PutToSea();
  EventShipSpawner::SpawnEnemyShip(Squadron::LoneFight({.strength = strength, .faction = Foe % 100}), 0,
                                   false);
}

// ---- the fight

inline void BeginFight(int seed, const std::function<void()>& sendEnemies) {
  Random::Seed(static_cast<uint64_t>(seed));
  Scenes::Open("Game");
  EventShipSpawner::sendsSquadrons = false;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
  for (int i = 0; i < 60; ++i) Frame();
  sendEnemies();
  do Frame();
  while (Ship::ShipsArray.Count() < 2);
}

// Until one side is beaten or gone, or boards the other. An idle captain lies still and never fires. `watch`
// hears after each frame how many seconds it had taken before.
template <class Watch>
float SailFight(Duellist captain, bool isIdle, Watch watch) {
  Quartermaster quartermaster(Hands::Called("keys"));
  float seconds = 0;
  for (; seconds < LongestFight; seconds += FrameTime) {
    std::optional<Intent> intent = captain.Fight();
    if (!intent || B_Core::MyShip->UnderAbordage) break;
    // An idle captain still answers what he is asked.
    if (isIdle) intent = Intent{B_Core::MyShip->Ship_RotationCurr360, 0};
    quartermaster.Serve(*intent);
    Frame();
    watch(seconds);
  }
  return seconds;
}
