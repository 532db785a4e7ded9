#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/base/math.h"
#include "engine/scene/ref.h"

class TownDetector;
struct FightOffer;
struct NewEvent;

// A captain who plays the game on its chart alone, without a picture and without the sea, as fast as it can
// be reckoned. Routes, hours, scripts, towns and prices are the game's own, and so are the rules for fights
// that are left to the crew. Those that he sails himself he may lose. He takes his time to read, to trade and
// to fight.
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
  void Read();
  void Spend(float time);  // in seconds
  // Whatever the deed changes in his purse is noted for that source. Tells how much it was.
  int Book(const std::string& source, const std::function<void()>& deed);
  // Of all that, but for what he has spent on his ship.
  int Earned() const;

  float seconds = 0, playedBefore = 0;
  std::map<std::string, int> gold, paid;  // by source, and by the title of the script
  int defeats = 0;
  float longestWait = 0;  // under way, with nothing to decide

 private:
  void AttendToOffers();
  void FightAndBoard(const std::shared_ptr<NewEvent>& script, int step);
  // He sails it himself, and loses it if he is unlucky.
  bool Fight(const std::shared_ptr<NewEvent>& script, int step);
  void LeaveToCrew(const std::shared_ptr<NewEvent>& script, int step);
  void Sink();
  void GoAshore(const std::shared_ptr<NewEvent>& script, int landing);
  void AwaitItsHour(const std::shared_ptr<NewEvent>& script);

  float wait = 0;
  int offers = 0;           // of fights, as he has last seen them
  Ref<TownDetector> watch;  // of the harbour to which he has come last
};
