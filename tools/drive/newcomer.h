#pragma once

#include <map>
#include <string>

#include "engine/base/math.h"
#include "tools/drive/duellist.h"
#include "tools/drive/hands.h"
#include "tools/drive/quartermaster.h"

struct NewEvent;

// A new player. He reads what he is told, fights who comes, boards who lies still, serves whoever has asked
// him, and in harbours he looks at one more thing each time. He takes his time.
class Newcomer {
 public:
  // For some seconds of play.
  void DoNextThing();

 private:
  bool Answers();
  void Fight();
  void BeAshore();
  void BeInHarbour();
  void SailAtSea();
  void SailByChart();
  void SailTo(Vec2 place);

  std::string harbour;           // in which he has been last
  bool hasLookedAround = false;  // there
  int looks = 0;                 // at what harbours have
  int roundsAshore = 0;
  std::map<std::string, int> tries;  // by whom he wanted to serve
};
