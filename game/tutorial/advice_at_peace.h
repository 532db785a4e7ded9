#pragma once

#include "engine/scene/ref.h"
#include "game/tutorial/mates_words.h"

class MicroEvent;

// What the mate says between fights: what the ship lacks most, and what the captain could go for next.
class PeaceAdvice {
 public:
  // Empty when nothing is worth a word.
  std::string Next(bool isNewcomer);
  // What he says just now is about the journal, or about too much sail.
  bool isOfJournal = false, isOfSail = false;

 private:
  std::string WhyGunsLoadLong();
  std::string WhoCouldBeHealed();
  std::string WhoHasNoPost();
  std::string HowToReadJournal();
  std::string WhereToBuySpyglass();
  std::string WhatHisTownAwaits();
  std::string WhatNext();
  std::string WayToTask();
  bool IsCircling(MicroEvent& place);

  MatesRemark ofRescue{32}, ofHelm{60}, ofJournal, ofSpyglass, ofGunners, ofWounded, ofOfficer, ofTown,
      ofFarewell{24, 6}, ofMiss{24};
  bool wasNewcomer = false;
  std::string prospect;                   // what he could go for, as he was told last
  Ref<MicroEvent> atRing;                 // of a task, near which he is
  float sailedAtRing = 0;                 // since he came there
  float cameFrom = 0, nearestToRing = 0;  // how far away he was then, and at the least since
  int untilProspect = 60;                 // quarters of a second at peace, until he hears of one again
};
