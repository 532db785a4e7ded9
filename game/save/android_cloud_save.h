#pragma once

// The copy of the game that the games service keeps for the player's other devices will live here.
class AndroidCloudSave {
 public:
  // The cloud has been asked for its copy; only then may a newer one take its place.
  static inline bool IsDataLoaded = false;

  static void SaveToCloud() {}
};
