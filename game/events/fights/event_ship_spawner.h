#pragma once

#include <memory>
#include <string_view>

#include "engine/base/list.h"
#include "engine/scene/ref.h"
#include "game/events/fights/squadron.h"

class ShipState;
struct Loot;
struct PlayerShipConfig;
struct ShipParams;
struct WaterFightTasks;

// Makes a fight of a script's step. The step names a strength and one or two factions, of which a squadron is
// mustered, or it lists its ships. The player meets them on the water, or leaves the fight to his crew.
class EventShipSpawner {
 public:
  // Classes of ships.
  using Enemies = List<const ShipParams*>;

  // Else nobody comes but to a place where one goes to meet him, and the mate keeps quiet: the sea is left to
  // a test or a bench.
  static inline bool sendsSquadrons = true;

  // Around the player, in open water. When he has accepted the fight on the map (`MapOpenedPass`) they are
  // there at once; else they come further out, one by one, as LetNextCome has it. The first one lies
  // fewer than `mostOffBow` degrees off his bow. Whom the offer has told him of he meets, where one faction
  // alone has sent them.
  static void SpawnEnemyShip(const std::shared_ptr<NewEvent>& localEVE, int localEx, bool MapOpenedPass,
                             int mostOffBow = 90, const Enemies& offered = {});

  // The last one of Events::arrivals, if she may come now; else she is dropped.
  static void LetNextCome();

  // Whoever has come out of the chart to fight does not lie there and wait.
  static void SetSail();
  // For a battle in waves: all ships of this task at once, in line ahead of the player or astern.
  static void SendWave(const std::shared_ptr<NewEvent>& event, const WaterFightTasks& wave);
  // From ahead of the player.
  static Ref<ShipState> SendPlayersShip(const std::shared_ptr<NewEvent>& event,
                                        const PlayerShipConfig& config);
  // Beasts rise near the player. There may be no script that has sent them.
  static void SendBeasts(const std::shared_ptr<NewEvent>& event, std::string_view classId, int count = 1);

  // Settles it without sailing, and answers the step (event_ship_spawner_auto.cpp). With balls enough aboard
  // a ship is beaten and plundered; either way it costs hull, sails and men.
  static void AutoFight(NewEvent& localEVE, int localEx, const Enemies& enemies);
  static void AutoFight(NewEvent& localEVE, int localEx);
  // Who comes then: whoever has been told what it costs meets just these.
  static Enemies DrawForCrew(const CMD& fight);
  // The strongest whom the captain might have against him, as things stand now.
  static Enemies ForecastOfEnemies(const CMD& fight);
  // About what that would cost the crew.
  struct Forecast {
    int balls = 0;
    float hull = 0;  // a share of what she holds when she is whole
  };
  static Forecast ForecastOfAutoFight(const NewEvent& event, int step, const Enemies& enemies);

  // A class as beginners meet it.
  static ShipParams DecreaseShipParams(const ShipParams& params);

 private:
  class Approach;
  class PaperFight;

  // For the player as he is now.
  static List<Squadron::Group> GroupsFor(const CMD& step, Squadron::Meeting meeting, float share);
  static List<Squadron::Group> DrawGroups(const CMD& step, Squadron::Meeting meeting);
  static Enemies EnemiesOf(const CMD& step, const List<Squadron::Group>& groups,
                           const Squadron::Pools& pools);
  static bool IsBeginner();
  // What all ships of a fight carry that does not list them; none for what their classes do.
  static const Loot* CargoOf(const CMD& step);
  // None, and a line in the log, when the catalogue has no such class.
  static const ShipParams* ListedShip(const NewEvent& event, const CMD& step, int index);
};
