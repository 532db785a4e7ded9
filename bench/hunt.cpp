#include <cstdio>

#include "bench/sea_fight.h"

// Whether the beasts of the hunt are a match for the ships that call them: fitted out for her class, and
// bare. The test captain fights each of them with ten seeds. All numbers are medians.
//
//   hunt          all of them
//   hunt ShipM2   only with this ship

namespace {

constexpr int Seeds = 10;

struct Hunter {
  Outfit outfit;
  const char* strength;
};

void Report(const Hunter& hunter, const char* beast, bool isBare) {
  List<float> times, hulls;
  int won = 0;
  for (int seed = 1; seed <= Seeds; ++seed) {
    BeginFight(seed, [&] {
      Outfit outfit = hunter.outfit;
      if (isBare) outfit.equipment.clear();
      FitOut(outfit);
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
              hunter.outfit.ship.c_str(), isBare ? "bare" : "fitted out", beast, hunter.strength, won, Seeds,
              times[Seeds / 2], times.front(), times.back(), hulls[Seeds / 2]);
  std::fflush(stdout);
}

}  // namespace

int main(int count, char** arguments) {
  const Hunter hunters[] = {{{"ShipS3", {"Sails02", "Hull02", "Cannons02"}, 2, 10}, "_low"},
                            {{"ShipM2", {"Sails04", "Hull04", "Cannons04"}, 3, 25}, "_medium"},
                            {{"ShipL2", {"Sails04", "Hull04", "Cannons04"}, 4, 45}, "_high"}};
  for (const Hunter& hunter : hunters) {
    if (count > 1 && hunter.outfit.ship != std::string_view(arguments[1])) continue;
    for (const char* beast : {"kraken", "unicorn", "dragon"})
      for (bool isBare : {false, true}) Report(hunter, beast, isBare);
  }
}
