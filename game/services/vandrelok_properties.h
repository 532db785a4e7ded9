#pragma once

// The numbers that our server may change will live here.
class VandrelokProperties {
 public:
  static inline int eventBattlegoldRate = 50;  // percent on top, during a sea robbery
};
