#pragma once

// The list of boosters that opens beside their button will live here.
class BoosterMenu {
 public:
  // A lesson explains it: it is seen whatever else is open.
  static inline bool TutorialFocus = false;
};
