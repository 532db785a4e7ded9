#include "game/onfoot/boarding_crews.h"

#include <algorithm>
#include <span>

#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/crew/crew.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fighting.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/save/saves_manager.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"

namespace {

constexpr int BestRank = Crew::MaxRank, LeastHealth = 30;
// No captain leads them.
bool IsUndead(const Ship& ship) {
  constexpr int theirFaction = 1;
  return ship.FracIndex % 100 == theirFaction;
}

struct Loss {
  float below;  // this share of the crew's points
  int health;
};

int HealthAfter(int fresh, std::span<const Loss> losses, float crewLeft) {
  for (const Loss& loss : losses)
    if (crewLeft < loss.below) fresh -= loss.health;
  return std::max(fresh, LeastHealth);
}

float CrewLeft(const Ship& ship) {
  return static_cast<float>(ship.team_HP) / static_cast<float>(std::max(ship.Max_HP_team.Get(), 1));
}

// ---- one fighter

// Each rank but the first has two looks. The best one has two more, which come after the captain. Those who
// stand side by side take turns: no man is his neighbour's twin.
constexpr int Captain = 10;
int RoleOfRank(int rank, int number) {
  if (rank == 1) return 1;
  int look = number % (rank == BestRank ? 4 : 2);
  return look < 2 ? 2 * rank - 2 + look : Captain + look - 1;
}

void Place(const Template& kind, const Pose& place, bool isOurs, int rank, int health) {
  Ref<Skeleton> fighter = World::Copy(kind, place)->Get<Skeleton>();
  fighter->Join(isOurs);
  fighter->Rank = rank;
  fighter->HP = static_cast<float>(health);
  Explore::AllEnemOrAllay.push_back(fighter);
}

// They look at the foe.
Pose On(const Ship& deck, const Vec3& place) {
  constexpr float abovePlanks = 0.01f;
  Vec3 way = deck.UnderAbordage->Owner().Position() - deck.Owner().Position();
  return {place + Up * abovePlanks, Quat::LookRotation({way.x, 0, way.z})};
}

Pose PlaceOfMan(const Ship& ship, int number) {
  return On(ship, ship.CrewSpounPoints->Child(number)->Position());
}

const Template& Fighter(const Ship& ship, int role) {
  const Explore& explore = *Explore::Singletone;
  return *(ship.isZombieCrew ? explore.ZombieCrewTemplateList : explore.CrewTemplate)[role - 1];
}

// ---- the enemy's ranks: as many men of each, and whoever is left over is one of the best

int RankOfEnemy(int number, int places) {
  int ofEachRank = places / BestRank;
  return ofEachRank == 0 ? BestRank : std::min(1 + (places - 1 - number) / ofEachRank, BestRank);
}

void PlaceCaptain(const Ship& ship, int health) {
  constexpr float behindWheel = 0.1f;
  if (!ship.Wheel) return;
  Pose place = On(ship, ship.Wheel->Position() + ship.Owner().ForwardAxis() * behindWheel);
  Place(Fighter(ship, Captain), place, false, 0, health);
}

}  // namespace

int BoardingCrews::HealthOfPlayersMen(float crewLeft) {
  constexpr Loss losses[] = {{0.8f, 20}, {0.75f, 20}, {0.5f, 20}, {0.4f, 15}, {0.25f, 15}};
  return HealthAfter(120, losses, crewLeft);
}

int BoardingCrews::HealthOfEnemies(float crewLeft) {
  constexpr Loss losses[] = {{0.8f, 20}, {0.75f, 20}, {0.5f, 20}, {0.4f, 20}, {0.25f, 20}};
  return HealthAfter(130, losses, crewLeft);
}

int BoardingCrews::HealthOfEnemyCaptain(int healthOfEnemies) {
  return std::clamp((healthOfEnemies + 140) / 2, 85, 135);
}

int BoardingCrews::PlayersMen(const Ship& ship) {
  int boarders = 0;
  for (int rank = 1; rank <= BestRank; ++rank) boarders += Crew::Aboard(Crew::SlotType::Team_Abordage, rank);
  return std::min(boarders, ship.CrewSpounPoints->ChildCount()) + 1;
}

int BoardingCrews::Enemies(const Ship& ship) {
  return ship.CrewSpounPoints->ChildCount() + (IsUndead(ship) ? 0 : 1);
}

static constexpr int Clearly = 30;  // so much less health

bool BoardingCrews::AreWeary(const Ship& mine) {
  return HealthOfPlayersMen(CrewLeft(mine)) <= HealthOfPlayersMen(1) - Clearly;
}

bool BoardingCrews::AreShaken(const Ship& enemy) {
  return HealthOfEnemies(CrewLeft(enemy)) <= HealthOfEnemies(1) - Clearly;
}

static float BlowOfPlayersMen() {
  return static_cast<float>(FittedShip::__AbordDamage_min + FittedShip::__AbordDamage_max) / 2;
}

static float BlowOfEnemies(const Ship& ship) {
  return (IsUndead(ship) ? Fighting::OfUndead : Fighting::OfMan).Usual() *
         SavesManager::Instance->Settings().difficulty;
}

// Whoever is one man more can strike once more and takes fewer blows: so numbers count twice. What the
// captain is worth, and how strong hers have to be, is read from two thousand fights of `bench/boarding`, and
// from those of the captain in `drive`: up to as strong as his they lose nearly always, and up to `Hopeless`
// times that he may still beat them, if he fights well.
static constexpr float Hopeless = 3.5f;

static float StrengthOfEnemies(const Ship& mine, const Ship& enemy) {
  constexpr float captainsWorth = 2;  // in men
  auto strength = [](float men, int health, float blow) {
    return men * men * static_cast<float>(health) * blow;
  };
  float ours = static_cast<float>(BoardingCrews::PlayersMen(mine) - 1) + captainsWorth;
  return strength(static_cast<float>(BoardingCrews::Enemies(enemy)),
                  BoardingCrews::HealthOfEnemies(CrewLeft(enemy)), BlowOfEnemies(enemy)) /
         strength(ours, BoardingCrews::HealthOfPlayersMen(CrewLeft(mine)), BlowOfPlayersMen());
}

bool BoardingCrews::WouldBeat(const Ship& mine, const Ship& enemy) {
  return StrengthOfEnemies(mine, enemy) > Hopeless;
}

bool BoardingCrews::MightBeat(const Ship& mine, const Ship& enemy) {
  return StrengthOfEnemies(mine, enemy) > 1;
}

void BoardingCrews::MusterPlayersMen(const Ship& ship) {
  int health = HealthOfPlayersMen(CrewLeft(ship)), places = ship.CrewSpounPoints->ChildCount(), taken = 0;
  for (int rank = BestRank; rank > 0; --rank)
    for (int men = Crew::Aboard(Crew::SlotType::Team_Abordage, rank); men > 0 && taken < places;
         --men, ++taken)
      Place(Fighter(ship, RoleOfRank(rank, taken)), PlaceOfMan(ship, taken), true, rank, health);
}

void BoardingCrews::MusterEnemies(const Ship& ship) {
  int health = HealthOfEnemies(CrewLeft(ship)), places = ship.CrewSpounPoints->ChildCount();
  bool isUndead = IsUndead(ship);
  for (int i = 0; i < places; ++i) {
    int rank = RankOfEnemy(i, places);
    const Template& kind =
        isUndead ? *Explore::Singletone->CrewTemplateSkel : Fighter(ship, RoleOfRank(rank, i));
    Place(kind, PlaceOfMan(ship, i), false, rank, health);
  }
  if (!isUndead) PlaceCaptain(ship, HealthOfEnemyCaptain(health));
}
