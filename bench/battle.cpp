#include <cinttypes>
#include <cstdio>
#include <cstdlib>
#include <utility>

#include "bench/best.h"
#include "engine/base/date.h"
#include "engine/scene/object.h"
#include "engine/scene/scenes.h"
#include "engine/scene/state_hash.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/ships/b_core.h"
#include "game/ships/canon_ball.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/world/new_global_map.h"

// Two fleets that steer, aim and fire at each other all around the player, in the real game and without a
// window. With a number, only a battle of so many ships is fought, and only once: for a profiler.

namespace {

constexpr int Seed = 7, Runs = 5;
constexpr int OpeningFrames = 15 * 60, MeasuredFrames = 60 * 60;  // the latter are one minute

// ---- the fleets

constexpr int MostShips = 400;
constexpr float Reach = 28;  // of so many, from the player. Fewer lie just as close to each other.

// Nobody sinks, flees or loses his way for want of sails while the clock runs.
ShipParams Tough(const char* id) {
  ShipParams params = ShipListLoader::Find(id)->Copy();
  params.Base_MaxHP_Case = params.Base_MaxHP_Paru = params.Base_MaxHP_Team = 100000;
  return params;
}

// Evenly, as seeds stand in a sunflower.
Vec3 BerthOf(int number) {
  constexpr float goldenAngle = 2.39996f;
  float angle = goldenAngle * static_cast<float>(number);
  float radius = Reach * std::sqrt(static_cast<float>(number) / MostShips);
  Vec3 middle = B_Core::MyShip->Owner().Position();
  return {middle.x + radius * std::sin(angle), 0, middle.z + radius * std::cos(angle)};
}

// Friends and foes in turn. They come one by one, as in any fight.
void SpawnFleets(int count, const List<ShipParams>& classes) {
  int friends = B_Core::MyShip->FracIndex, foes = 105;
  for (int i = 1; i <= count; ++i) {
    Vec3 berth = BerthOf(i);
    B_Core::MySelf->InitShipAsPlayer(classes[i / 2 % classes.Count()],
                                     {.Flag = i % 2 ? foes : friends,
                                      .SpounX = berth.x,
                                      .SpounY = berth.z,
                                      .Angle = Chance::encounters.Range(0.0f, 360.0f),
                                      .isAI = true,
                                      .TargetSpped = 1});
    Frame();
  }
}

// Two that chase each other would leave the battle, and be taken off the sea.
void RecallStrays() {
  constexpr float farthest = 39.5f;
  Vec3 middle = B_Core::MyShip->Owner().Position();
  for (int i = 1; i < Ship::ShipsArray.Count(); ++i) {
    Object& ship = Ship::ShipsArray[i]->Owner();
    if ((ship.Position() - middle).Length() > farthest) ship.SetPosition(BerthOf(i));
  }
}

// ---- what happens in a battle

// Counts between the frames, while the clock stands.
class Lookout {
 public:
  int volleys = 0, hits = 0;

  void Watch() {
    std::erase_if(flying, [this](const Ref<CanonBall>& ball) { return !ball && ++hits; });
    for (CanonBall& ball : World::All<CanonBall>())
      if (!ball.ToWater && std::ranges::find(flying, &ball) == flying.end()) flying.emplace_back(ball);

    waiting.resize(Ship::ShipsArray.size() * 2);
    int side = 0;
    for (const Ref<Ship>& ship : Ship::ShipsArray)
      for (const Broadside* guns : {&ship->left, &ship->right})
        volleys += guns->Zalp > std::exchange(waiting[side++], guns->Zalp);
  }

 private:
  List<Ref<CanonBall>> flying;  // those that will hit
  List<int> waiting;            // balls, by broadside
};

struct Battle {
  List<double> frames;  // milliseconds, the shortest first
  int afloat = 0, volleys = 0, hits = 0;
  uint64_t hash = 0;

  double Percentile(int percent) const { return frames[frames.Count() * percent / 100]; }
};

Battle Fight(int count) {
  Random::Seed(Seed);
  Clock::Set({2030, 5, 1, 12});
  EventShipSpawner::sendsSquadrons = false;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
  Scenes::Open("Game");
  Frame();
  Frame();
  Ship::isLockedMyShipHP = true;
  List<ShipParams> classes;
  for (const char* id : {"Cutter", "Xebec", "Brig", "Corvette", "Galleon", "Junk2"})
    classes.push_back(Tough(id));
  SpawnFleets(count, classes);
  for (int i = count; i < OpeningFrames; ++i) Frame();

  Battle battle;
  Lookout lookout;
  for (int i = 0; i < MeasuredFrames; ++i) {
    Ship& player = *B_Core::MyShip;
    player.team_HP = player.Max_HP_team.Get();
    battle.frames.push_back(Milliseconds(Frame));
    lookout.Watch();
    if (i % 10 == 0) RecallStrays();
  }
  std::ranges::sort(battle.frames);
  for (const Ref<Ship>& ship : Ship::ShipsArray) battle.afloat += !ship->is_Me && !ship->DEFEATED;
  battle.volleys = lookout.volleys;
  battle.hits = lookout.hits;
  battle.hash = StateHash();
  Engine::Reset();
  return battle;
}

// The run with the best median. False when not all runs have ended alike.
bool Report(int count, int runs) {
  Battle best = Fight(count);
  bool isSame = true;
  for (int run = 1; run < runs; ++run) {
    Battle again = Fight(count);
    isSame &= again.hash == best.hash;
    if (again.Percentile(50) < best.Percentile(50)) best = again;
  }
  std::printf("%5d %7.2f %7.2f %7.2f %10.1f %7d %8d %6d  %016" PRIx64 "%s\n", count, best.Percentile(50),
              best.Percentile(95), best.Percentile(99), best.Percentile(50) * 1000 / count, best.afloat,
              best.volleys, best.hits, best.hash, isSame ? "" : " differs from run to run");
  std::fflush(stdout);
  return isSame;
}

}  // namespace

int main(int count, char** arguments) {
  std::printf(
      "           ms a frame       us a ship            in a minute\n"
      "ships  median    95th    99th     median  afloat  volleys   hits  hash\n");
  if (count > 1) return !Report(std::clamp(std::atoi(arguments[1]), 1, MostShips), 1);
  bool isSame = true;
  for (int ships : {50, 100, 200, MostShips}) isSame &= Report(ships, Runs);
  return !isSame;
}
