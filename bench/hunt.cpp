#include <cstdio>

#include "bench/sea_fight.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/ships/sea_monsters.h"

// Whether the beasts of the hunt are a match for the ships that call them: fitted out for her class, and
// bare. The test captain fights each of them with ten seeds. All numbers are medians.
//
//   hunt          all of them
//   hunt ShipM2   only with this ship
//   hunt stories  the beasts and towers of stories, which grow with his ship
//   hunt stories unicorn_small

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
      std::string kind = std::string("SYS_") + beast + hunter.strength;
      if (SeaMonsters::IsMonster(kind)) return EventShipSpawner::SendBeasts({}, kind);
      Vec3 place = B_Core::MyShip->Owner().Position() + B_Core::MyShip->Owner().ForwardAxis() * -9;
      World::Copy(*Assets::Load<Template>("LocationsTemplates/outlaw-tower"), Pose{place});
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

// With the ships of a newcomer, of the eastern sea, and of the two beyond.
void ReportStories(std::string_view only) {
  const Outfit captains[] = {{"ShipS0", {"Sails01", "Hull01", "Cannons01"}, 1, 8},
                             {"ShipS3", {"Sails02", "Hull02", "Cannons02"}, 2, 10},
                             {"ShipCorvette", {"Sails03", "Hull03", "Cannons03"}, 3, 20},
                             {"ShipM2", {"Sails04", "Hull04", "Cannons04"}, 3, 25},
                             {"ShipL2", {"Sails04", "Hull04", "Cannons04"}, 4, 45}};
  for (const char* beast :
       {"fort_tow", "kraken_child", "kraken_small", "unicorn_small", "dragon_small", "crab_small", "crab"})
    for (const Outfit& captain : captains)
      if (only.empty() || only == beast) Report({captain, ""}, beast, false);
}

}  // namespace

int main(int count, char** arguments) {
  if (count > 1 && arguments[1] == std::string_view("stories"))
    return ReportStories(count > 2 ? arguments[2] : ""), 0;
  const Hunter hunters[] = {{{"ShipS3", {"Sails02", "Hull02", "Cannons02"}, 2, 10}, "_low"},
                            {{"ShipM2", {"Sails04", "Hull04", "Cannons04"}, 3, 25}, "_medium"},
                            {{"ShipL2", {"Sails04", "Hull04", "Cannons04"}, 4, 45}, "_high"}};
  for (const Hunter& hunter : hunters) {
    if (count > 1 && hunter.outfit.ship != std::string_view(arguments[1])) continue;
    for (const char* beast : {"kraken", "unicorn", "dragon"})
      for (bool isBare : {false, true}) Report(hunter, beast, isBare);
  }
}
