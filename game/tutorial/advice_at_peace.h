#pragma once

#include "game/tutorial/mates_words.h"

// What the mate says between fights: what the ship lacks most, and what the captain could go for next.
class PeaceAdvice {
 public:
  // Empty when nothing is worth a word.
  std::string Next(bool isNewcomer);
  // What he says just now is about the journal.
  bool isOfJournal = false;

 private:
  std::string WhyGunsLoadLong();
  std::string WhoHasNoPost();
  std::string HowToReadJournal();
  std::string WhereToBuySpyglass();
  std::string WhatNext();

  MatesRemark ofRescue{32}, ofHelm{60}, ofJournal, ofSpyglass, ofGunners, ofOfficer, ofFarewell;
  bool wasNewcomer = false;
  std::string prospect;    // what he could go for, as he was told last
  int untilProspect = 60;  // quarters of a second at peace, until he hears of one again
};
