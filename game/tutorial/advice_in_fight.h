#pragma once

#include "engine/scene/ref.h"
#include "game/tutorial/mates_words.h"
#include "game/tutorial/orders_in_fight.h"
#include "game/ui/hud/land_ahead.h"

// What the mate says in a fight: whom he means, what to do next, and how the last volley went.
class FightAdvice {
 public:
  // Against this enemy. Empty for a captain who knows how it is done.
  std::string Next(const Ship& enemy);
  void LookAtVolley(const Broadside& volley);
  // Nobody is left to fight, or he fights on deck.
  void Rest();
  // For a long time his guns have been loaded, and he has hit nobody.
  bool IsInVain() const;

 private:
  bool IsShotWanting(const Ship& mine, const Ship& enemy);
  bool Flees() const;
  bool IsCircling() const;
  bool OnlySailsPast(const Ship& mine, const Ship& tower) const;
  std::string HowToCatch(const Ship& enemy);
  std::string HowToBoard(const Ship& mine, const Ship& enemy);
  std::string HowToTakeHer(const Ship& mine, const Ship& enemy);
  std::string HowHelmsmanHelps();
  std::string WhatIsNew(const Ship& mine, const Ship& enemy);
  std::string WhatThreatens(const Ship& mine, const Ship& enemy);
  std::string HowVolleyWent();
  // Near land the way changes with every length that she sails.
  bool Wavers();

  MatesRemark ofBowGuns{24}, ofBoarding{24}, ofPrize{32}, ofOctopus{24}, ofDiving{24}, ofShield{24},
      ofCatching{24}, ofGunners{24}, ofNoPrize{24}, ofRags{24}, ofShortShot{24}, ofRedWater{24},
      ofHelmsman{24}, ofRing{32};
  bool wasAimedAt = false;              // he has lain in an enemy's lane
  std::string ofCaller;                 // who has called an octopus
  FightOrder given = FightOrder::None;  // the latest one in this fight
  // The side to which she was last told to turn, by him or the lookout, and how many quarters of a second
  // ago.
  LandAhead::Side turn = LandAhead::None;
  int quartersOfTurn = 0;
  std::string ofVolley;      // what he says of the latest one, as soon as its balls have landed
  int quartersOfVolley = 0;  // of a second, since it was fired
  int quartersOfChance = 0;  // of a second, since he could take the enemy if he knew how
  int quartersInVain = 0;    // of a second, in a fight and with loaded guns, since he last hit anybody
  bool hasMet = false;       // one of them has been about as near as his guns reach
  Ref<Ship> firedAt;         // by his latest volley, even if it missed
  bool takesFort = false;    // that was at one of its towers
};
