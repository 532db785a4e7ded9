#include <cstdio>

#include "bench/sea_fight.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/fitting.h"
#include "game/save/saves_manager.h"

// Whether the beasts of the hunt are a match for the ships that call them: fitted out for her class, and
// bare. The test captain fights each of them with ten seeds. All numbers are medians.
//
//   hunt          all of them
//   hunt ShipM2   only with this ship

namespace {

constexpr int Seeds = 10;

struct Hunter {
  const char *ship, *strength;
  List<const char*> equipment;  // as long as there are slots for it
  int rank, men;                // of each kind
};

void Equip(const char* id) {
  const Tovar& goods = *FindTovar(TowarListLoad::singletone->Tovars, id);
  SaveDataProfile& profile = *SavesManager::Profile();
  while (Ref<EquipSlot_new> place = Fitting::PlaceFor(goods)) {
    profile.AddTovarUNIVERSAL(goods._SysIndex, 1, SaveDataProfile::Hold, false, false);
    profile.allSlotsEqIndx[place->Auto_InedxNumber] =
        profile.FindStack(goods._SysIndex, SaveDataProfile::Hold);
    ConfigPanel::CalculateShipParametrs(true, true);
  }
}

void FitOut(const Hunter& hunter, bool isBare) {
  using enum KOR_global::SlotType;
  Equip(hunter.ship);
  for (auto kind : {Team_Canon, Team_Parus, Team_Abordage})
    SavesManager::Profile()->AddTovarUNIVERSAL(TowarListLoad::TeamRank(kind, hunter.rank)->_SysIndex,
                                               hunter.men, SaveDataProfile::Hold, false, false);
  constexpr int balls = 4000;
  SavesManager::Profile()->AddTovarUNIVERSAL(TowarListLoad::singletone->GetTypeByID("AmmoB02"), balls,
                                             SaveDataProfile::Hold, false, false);
  if (!isBare)
    for (const char* id : hunter.equipment) Equip(id);
  ConfigPanel::CalculateShipParametrs(true, true);
  B_Core::HEAL_SHIP(false);
}

void Report(const Hunter& hunter, const char* beast, bool isBare) {
  List<float> times, hulls;
  int won = 0;
  for (int seed = 1; seed <= Seeds; ++seed) {
    BeginFight(seed, [&] {
      FitOut(hunter, isBare);
      PutToSea();
      EventShipSpawner::SendBeasts({}, std::string("SYS_") + beast + hunter.strength);
    });
    times.push_back(SailFight({}, false, [](float) {}));
    const Ship& mine = *B_Core::MyShip;
    won += !mine.DEFEATED && times.back() < LongestFight - 1;
    hulls.push_back(100.0f * static_cast<float>(std::max(mine.case_HP.Get(), 0)) /
                    static_cast<float>(mine.Max_HP_case.Get()));
    Engine::Reset();
  }
  std::ranges::sort(times);
  std::ranges::sort(hulls);
  std::printf("%s, %s, %s%s: won %d of %d, after %.0f s (%.0f to %.0f), with %.0f %% of the hull\n",
              hunter.ship, isBare ? "bare" : "fitted out", beast, hunter.strength, won, Seeds,
              times[Seeds / 2], times.front(), times.back(), hulls[Seeds / 2]);
  std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) {
  const Hunter hunters[] = {{"ShipS3", "_low", {"Sails02", "Hull02", "Cannons02"}, 2, 10},
                            {"ShipM2", "_medium", {"Sails04", "Hull04", "Cannons04"}, 3, 25},
                            {"ShipL2", "_high", {"Sails04", "Hull04", "Cannons04"}, 4, 45}};
  for (const Hunter& hunter : hunters) {
    if (count > 1 && hunter.ship != std::string_view(arguments[1])) continue;
    for (const char* beast : {"kraken", "unicorn", "dragon"})
      for (bool isBare : {false, true}) Report(hunter, beast, isBare);
  }
}
