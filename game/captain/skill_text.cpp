/*
 * Makes the key of a skill's text and cuts that text into name, description and levels; a text
 * without the mark after its name, with an empty part or with a wrong number of levels gives
 * nothing at all instead of half a skill.
 */
#include "game/captain/skill_text.h"

#include <algorithm>

#include "engine/base/text.h"
#include "game/captain/skills.h"
#include "game/core/extensions.h"

std::string SkillText::KeyOf(int skill) { return "skill_" + ToText(skill); }

std::optional<SkillText> SkillText::Read(std::string_view text) {
  constexpr std::string_view between = "##";
  List<std::string> parts;
  for (size_t end; (end = text.find(between)) != text.npos; text.remove_prefix(end + between.size()))
    parts.emplace_back(text.substr(0, end));
  // No mark follows the last part, so the loop leaves it over.
  parts.emplace_back(text);

  size_t nameEnds = parts[0].find('#');
  if (nameEnds == std::string::npos || parts.Count() != 1 + Skills::Levels) return {};
  if (std::ranges::any_of(parts, &std::string::empty)) return {};
  return SkillText{parts[0].substr(0, nameEnds),
                   TextFormatting::FormatGameText(parts[0].substr(nameEnds + 1)),
                   {parts.begin() + 1, parts.end()}};
}
