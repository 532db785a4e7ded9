#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/list.h"

// What a player reads of a skill: its name, what it is good for, and what each level brings.
struct SkillText {
  std::string name, description;
  List<std::string> levels;

  static std::string KeyOf(int skill);
  // Of a text such as "Gunner#The guns reach farther.##Range +1##Range +2##Range +3##Range +4". None when a
  // part of it is missing.
  static std::optional<SkillText> Read(std::string_view text);
};
