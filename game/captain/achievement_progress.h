#pragma once

enum class Achievement;

// How far the captain has come with an achievement, 12 of 25. Some are counted in his profile, the others
// follow from what he has and has done.
struct AchievementProgress {
  int done = 0, needed = 1;

  static AchievementProgress Of(Achievement achievement);
  bool IsComplete() const { return done >= needed; }
};
