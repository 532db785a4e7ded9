#pragma once

// The days on which battles yield more gold will live here.
class EventSeaRobbery {
 public:
  static bool CheckEvent() { return false; }
};
