#pragma once

struct SaveDataStatistics;

// How the captain likes to fight, each from 0 to 100: far shots, the ram, chain shot, flight, poison. At 100
// it becomes a gift.
struct FightingStyle {
  int hawk = 0, ram = 0, spider = 0, rabbit = 0, snake = 0;

  static FightingStyle Of(const SaveDataStatistics& deeds);
  static bool IsGift(int style) { return style >= 100; }
};

// As the journal has told him last.
inline FightingStyle captainsStyle;
