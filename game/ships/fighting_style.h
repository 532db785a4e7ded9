#pragma once

struct SaveDataStatistics;

// How the captain likes to fight, each from 0 to 100.
struct FightingStyle {
  int hawk = 0, ram = 0, spider = 0, rabbit = 0, snake = 0;

  static FightingStyle Of(const SaveDataStatistics& deeds);
};
