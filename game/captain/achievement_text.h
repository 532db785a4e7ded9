#pragma once

#include <string>

enum class Achievement;

// What a player reads of an achievement: its name, and what has to be done.
struct AchievementText {
  std::string name, task;

  static std::string KeyOf(Achievement achievement);
  // The path of its picture.
  static std::string PictureOf(Achievement achievement);
  // Of a text such as "Iron bow#Sink 25 ships by ramming them."
  static AchievementText Of(Achievement achievement);
};
