#include <cstdio>

#include "bench/sea_fight.h"
#include "engine/picture/camera.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/ships/sea_monsters.h"

// Whether the beasts of the hunt are a match for the ships that call them: fitted out for her class, and
// bare. The test captain fights each of them with ten seeds. All numbers are medians. He waits while none of
// his guns bears on a beast that he has hit, and it is out of the picture while his view loses it.
//
//   hunt          all of them
//   hunt ShipM2   only with this ship
//   hunt stories  the beasts and towers of stories, which grow with his ship
//   hunt stories unicorn_small
//   hunt stories unicorn_small clumsy   by captains who have just learned it

namespace {

constexpr int Seeds = 10;
Duellist captain;

struct Hunter {
  Outfit outfit;
  const char* strength;
};

// The longest stretch of a fight with a beast that he has hit.
struct Stretch {
  void Count(bool isOn) {
    now = isOn ? now + FrameTime : 0;
    longest = std::max(longest, now);
  }
  float now = 0, longest = 0;
};

struct Fight {
  Stretch waits, isUnseen;

  void Look() {
    const Ship& mine = *B_Core::MyShip;
    auto beast = std::ranges::find_if(Ship::ShipsArray, [](const Ref<Ship>& ship) {
      return ship && ship->wasHitByPlayer && !ship->DEFEATED && !ship->is_Me;
    });
    bool isOn = beast != Ship::ShipsArray.end();
    waits.Count(isOn && !mine.left.AimedAt() && !mine.right.AimedAt());
    isUnseen.Count(isOn && !Camera::Main()->HasInView((*beast)->Owner().Position(), 0));
  }
};

void Report(const Hunter& hunter, const char* beast, bool isBare) {
  List<float> times, hulls, waits, unseen;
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
    Fight fight;
    times.push_back(SailFight(captain, false, [&fight](float) { fight.Look(); }));
    waits.push_back(fight.waits.longest);
    unseen.push_back(fight.isUnseen.longest);
    const Ship& mine = *B_Core::MyShip;
    won += !mine.DEFEATED && times.back() < LongestFight - 1;
    hulls.push_back(100.0f * static_cast<float>(std::max(mine.case_HP.Get(), 0)) /
                    static_cast<float>(mine.Max_HP_case.Get()));
    Engine::Reset();
  }
  std::ranges::sort(times);
  for (List<float>* numbers : {&hulls, &waits, &unseen}) std::ranges::sort(*numbers);
  std::printf(
      "%s, %s, %s%s: won %d of %d, after %.0f s (%.0f to %.0f), with %.0f %% of the hull; waited %.0f s "
      "(up to %.0f), out of the picture for %.0f s (up to %.0f)\n",
      hunter.outfit.ship.c_str(), isBare ? "bare" : "fitted out", beast, hunter.strength, won, Seeds,
      times[Seeds / 2], times.front(), times.back(), hulls[Seeds / 2], waits[Seeds / 2], waits.back(),
      unseen[Seeds / 2], unseen.back());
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
  if (count > 3 && arguments[3] == std::string_view("clumsy")) captain = Duellist(Duellist::Clumsy);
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
