/*
 * Gives the checks of the tables a common way to report and to look up texts. TextKeys reads every
 * text table, so a check calls it once and passes the result to each ExpectText.
 */
#include "game/catalogue/table_mistakes.h"

#include "engine/base/text.h"
#include "engine/content/mistakes.h"
#include "game/catalogue/table_words.h"
#include "game/loc/text_tables.h"
#include "game/loc/v_load_text.h"

void TableMistakes::Report(const char* table, std::string_view object, const std::string& what) {
  // One report for each object, where Mistakes would tell only the first.
  Mistakes::Report(TableFile(table) + ": " + std::string(object), "", what);
}

TableMistakes::Keys TableMistakes::TextKeys() {
  Keys keys;
  for (const char* table : TextTables::Names)
    for (const std::string& line : V_LoadText::LoadTextToArray(table, false))
      keys.insert(ToLower(Split(line, '\t')[0]));
  keys.erase("");
  return keys;
}

void TableMistakes::ExpectText(const Keys& keys, const char* table, const std::string& id,
                               const std::string& key) {
  // Both sides are in lower case, so "Ok" finds "ok", while the report shows the key as it was
  // written.
  if (!keys.contains(ToLower(key))) Report(table, id, "there is no text \"" + key + "\"");
}
