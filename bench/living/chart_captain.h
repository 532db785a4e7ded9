#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/base/math.h"
#include "engine/scene/ref.h"

class MapShipGhost;
class PointOnMap;
class TownDetector;
struct CMD;
struct FightOffer;
struct NewEvent;

// A captain who plays the game on its chart alone, without a picture and without the sea, as fast as it can
// be reckoned. Routes, hours, scripts, towns and prices are the game's own, and so are the rules for fights
// that are left to the crew. Those that he sails himself he may lose. He takes his time to read, to trade and
// to fight.
//
// He plays two hours an evening, and the clock goes with him: what comes by the calendar comes to him, too.
class ChartCaptain {
 public:
  // A new game, in which chance goes by this seed.
  explicit ChartCaptain(int seed);

  // Whom of those that cross his way he fights.
  std::function<bool(const FightOffer&)> fights = [](const FightOffer&) { return false; };
  // The flagship of those whom he has fought himself, to open the chest on her deck and to sell her.
  bool boards = false;
  // Above 1 he takes more time than he needs, for all but sailing.
  float leisure = 1;

  // On the way he answers whatever is asked. He doesn't arrive if he is beaten.
  bool SailTo(Vec2 place);
  // Comes into a harbour, and takes up what waits on the quay. He is there until he sails.
  void Land(const std::shared_ptr<NewEvent>& harbour);
  // What this script wants of him where he is now.
  void DoWhatWaits(const std::shared_ptr<NewEvent>& script);
  // By the passage before which he lies.
  void SailThrough(const std::shared_ptr<NewEvent>& passage);
  void Read();
  // Looks at his chart until all is there that the hour has brought.
  void LookAround();
  void Spend(float time);  // in seconds
  int Evening() const;     // from 0

  // ---- what is no script's (chart_fights.cpp, chart_ashore.cpp)

  // The beast of this sea, before which he lies.
  void Hunt();
  void Challenge(MapShipGhost& captain);
  // All places of an island that he explores on foot.
  void Explore();

  // ---- his books

  // Whatever the deed changes in his purse is noted for that source. Tells how much it was.
  int Book(const std::string& source, const std::function<void()>& deed);
  // Of all that, but for what he has spent on his ship.
  int Earned() const;
  // That, and what would be paid for all in his hold.
  int Worth() const;

  float seconds = 0, playedBefore = 0;
  std::map<std::string, int> gold, paid;  // by source, and by the title of the script
  int defeats = 0;
  // Under way, with nothing to decide.
  float longestWait = 0;
  int waitsOfMinute = 0;
  // Of the fights that he has met on his way.
  float secondsOfFights = 0;
  int worthOfFights = 0;

 private:
  void PassTime(float time);
  void AttendToOffers();
  void TakeUp(const std::shared_ptr<FightOffer>& offer);
  void FightAndBoard(const std::shared_ptr<NewEvent>& script, int step);
  // He sails it himself, and loses it if he is unlucky.
  bool Fight(const std::shared_ptr<NewEvent>& script, int step);
  bool Survive(float damage);
  bool FightAt(const CMD& wish);
  void LeaveToCrew(const std::shared_ptr<NewEvent>& script, int step);
  void Sink();
  void GoAshore(const std::shared_ptr<NewEvent>& script, int landing);
  void DigForTreasure();
  void RunErrand(const std::shared_ptr<NewEvent>& script, const CMD& landing);
  void FightInArena();
  void AwaitItsHour(const std::shared_ptr<NewEvent>& script);

  float wait = 0;
  int offers = 0;           // of fights, as he has last seen them
  Ref<TownDetector> watch;  // of the harbour to which he has come last
};
