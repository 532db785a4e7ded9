#pragma once

// The screen of hold, warehouse and market will live here.
class Trum_managment_new {
 public:
  // What is asked for beside the hold.
  static inline bool SetTrumAndStorage = false, SetTrumAndMarket = false;
};
