#pragma once

#include "game/tutorial/mates_words.h"

// What the mate says while two crews fight on deck: how that is done, in the first boarding, and where to go
// after it.
class DeckAdvice {
 public:
  std::string Next();

 private:
  MatesRemark ofStriking{28}, ofBlocking{28}, ofPistol{20}, ofWounds{16}, ofShells{24};
};
