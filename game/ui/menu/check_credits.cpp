// The content check's part for the credits: whoever stands in the list of what others made has to be named in
// the game, with his licence, in every language.

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/data/files.h"
#include "game/catalogue/table_mistakes.h"
#include "game/loc/text_tables.h"
#include "game/loc/v_load_text.h"

namespace {

// "SIL Open Font License 1.1 (fonts/Vollkorn-LICENCE)" names the licence, and where it can be read.
std::string_view WithoutPlace(std::string_view cell) { return Trim(cell.substr(0, cell.find(" ("))); }

// Authors and licences: the second and third column of the table, below its head.
List<std::string> NamesToTell(const std::string& file) {
  List<std::string> names;
  int row = 0;
  for (const std::string& line : SplitLines(file)) {
    if (!line.starts_with('|') || ++row <= 2) continue;
    List<std::string> cells = Split(line, '|');
    for (int column : {2, 3}) names.emplace_back(WithoutPlace(cells[column]));
  }
  return names;
}

void ExpectNames(const List<std::string>& names, const List<std::string>& texts) {
  for (int language = 0; language < LanguageCount; ++language)
    for (const std::string& name : names)
      if (texts[1 + language].find(name) == std::string::npos)
        TableMistakes::Report(TextTables::Names[0], "credits",
                              "\"" + name + "\" stands in CREDITS.md, and not here in \"" +
                                  std::string(TextTables::Languages[language].name) + "\"");
}

const ContentCheck credits([] {
  // Content that is only a scene or two has no credits.
  std::string path = Assets::Root() + "CREDITS.md";
  if (!Files::Exists(path)) return;
  List<std::string> names = NamesToTell(Files::Read(path));
  for (const std::string& line : V_LoadText::LoadTextToArray(TextTables::Names[0], false))
    if (List<std::string> fields = Split(line, '\t'); fields[0] == "credits") ExpectNames(names, fields);
});

}  // namespace
