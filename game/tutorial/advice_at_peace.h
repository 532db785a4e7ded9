#pragma once

#include "game/tutorial/mates_words.h"

// What the mate says between fights: what the ship lacks most, and what the captain could go for next.
class PeaceAdvice {
 public:
  // Empty when nothing is worth a word.
  std::string Next(bool isNewcomer);
  // What he says just now is about the journal, or about too much sail.
  bool isOfJournal = false, isOfSail = false;

 private:
  std::string WhyGunsLoadLong();
  std::string WhoHasNoPost();
  std::string HowToReadJournal();
  std::string WhereToBuySpyglass();
  std::string WhatNext();
  std::string WayToTask();
  bool IsCircling(const Vec3& ring);

  MatesRemark ofRescue{32}, ofHelm{60}, ofJournal, ofSpyglass, ofGunners, ofOfficer, ofFarewell;
  bool wasNewcomer = false;
  std::string prospect;    // what he could go for, as he was told last
  float sailedAtRing = 0;  // near that of a task, since he came there
  int untilProspect = 60;  // quarters of a second at peace, until he hears of one again
};
