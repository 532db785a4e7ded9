/*
 * Checks the content for every achievement in AchievementNames: its line in the first text table
 * must have a "#" in each language, and its picture must exist. Mistakes are reported one by one
 * and do not stop the check.
 */
#include <algorithm>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/data/files.h"
#include "game/captain/achievement_text.h"
#include "game/catalogue/table_mistakes.h"
#include "game/loc/text_tables.h"
#include "game/loc/v_load_text.h"
#include "game/save/achievement.h"

static const ContentCheck achievements([] {
  // Content that is only a scene or two has no texts.
  if (!Files::IsFolder(Assets::Root() + "source")) return;
  const char* table = TextTables::Names[0];
  const List<std::string> lines = V_LoadText::LoadTextToArray(table, false);
  for (const AchievementName& one : AchievementNames) {
    std::string key = AchievementText::KeyOf(one.value);
    // The tab belongs to the search, or "ach_desc_1" would also find the line of "ach_desc_10".
    auto line = std::ranges::find_if(lines, [&](const auto& text) { return text.starts_with(key + '\t'); });
    List<std::string> texts = line == lines.end() ? List<std::string>() : Split(*line, '\t');
    // Field 0 is the key. A missing or short line is filled up with empty fields, which are then
    // reported language by language.
    texts.resize(1 + LanguageCount);
    for (int language = 0; language < LanguageCount; ++language)
      if (texts[1 + language].find('#') == std::string::npos)
        TableMistakes::Report(table, key,
                              std::string(TextTables::Languages[language].name) +
                                  " needs a name, \"#\" and what has to be done");
    std::string picture = AchievementText::PictureOf(one.value);
    if (!Assets::Find<Texture>(picture)) TableMistakes::Report(table, key, "there is no picture " + picture);
  }
});
