#pragma once

#include "game/onfoot/abstract_explore_logic.h"

// A treasure landing. The kind that is drawn says what has to be done there.
class ExploreLandingTotems : public AbstractExploreLogic {
 public:
  static inline bool Winner = false;    // it is done, and the gate awaits him
  static inline int LandQwestKeys = 0;  // of three, which lie in the chests of some kinds
  static inline int LandQwestWaves = 0;
  static inline int LandFortHP = 100;

  void Furnish(Object& mainland) override;
  void Populate(Object& mainland) override;
  bool IsDone(bool hasFallen) const override;
  std::string PageText() const override;
  std::string PageTitle() const override;

  static void Fields(FieldList& f);
};
