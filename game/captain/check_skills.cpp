/*
 * Checks that the text of every skill can be read in each language, using SkillText::Read itself,
 * so the check accepts just what that reader accepts. Each language that fails is reported by
 * itself.
 */
#include <algorithm>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/data/files.h"
#include "game/captain/skill_text.h"
#include "game/captain/skills.h"
#include "game/catalogue/table_mistakes.h"
#include "game/loc/text_tables.h"
#include "game/loc/v_load_text.h"

static const ContentCheck texts([] {
  // Content that is only a scene or two has no texts.
  if (!Files::IsFolder(Assets::Root() + "source")) return;
  const char* table = TextTables::Names[0];
  const List<std::string> lines = V_LoadText::LoadTextToArray(table, false);
  for (int skill = 0; skill < Skills::Count; ++skill) {
    std::string key = SkillText::KeyOf(skill);
    // Ending the key with a tab keeps a key from matching a longer one that begins alike.
    auto line = std::ranges::find_if(lines, [&](const auto& text) { return text.starts_with(key + '\t'); });
    List<std::string> fields = line == lines.end() ? List<std::string>() : Split(*line, '\t');
    // Languages without a field get an empty text instead of an access past the end; the first
    // field is the key.
    fields.resize(1 + LanguageCount);
    for (int language = 0; language < LanguageCount; ++language)
      if (!SkillText::Read(fields[1 + language]))
        TableMistakes::Report(
            table, key,
            "\"" + std::string(TextTables::Languages[language].name) +
                "\" needs a name, \"#\" and a description, then \"##\" before each of four levels");
  }
});
