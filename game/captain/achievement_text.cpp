/*
 * Derives the text key from an achievement's number and the picture path from its name, and splits
 * the translated text into name and task at the first "#".
 */
#include "game/captain/achievement_text.h"

#include "engine/base/text.h"
#include "game/loc/v_localization.h"
#include "game/save/achievement.h"

std::string AchievementText::KeyOf(Achievement achievement) {
  return "ach_desc_" + ToText(static_cast<int>(achievement));
}

std::string AchievementText::PictureOf(Achievement achievement) {
  return std::string("achievements/") + NameOf(achievement);
}

AchievementText AchievementText::Of(Achievement achievement) {
  std::string text = V_Localization::GetTextLang(KeyOf(achievement));
  size_t nameEnds = text.find('#');
  // Without a "#" the whole text serves as the name, and the task stays empty.
  if (nameEnds == std::string::npos) return {text, ""};
  return {text.substr(0, nameEnds), text.substr(nameEnds + 1)};
}
