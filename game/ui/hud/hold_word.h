#pragma once

class Label;

// The word on a button that works while it is held. From the moment on in which that matters it says so,
// until the player has held it once in his life.
class HoldWord {
 public:
  static constexpr const char* OfBlock = "KnowsToHoldBlock";

  // The key of what it says otherwise, and under which it is remembered.
  HoldWord(const char* usual, const char* known);
  void Show(Label& word, bool isHeld, bool matters);

 private:
  const char *usual, *known;
  bool isKnown, isTold = false;
  float heldFor = 0;  // seconds
};
