#include <map>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "game/loc/text_tables.h"
#include "tools/make_tables/tables.h"

namespace {

// Where each key stands, by its lower case: the game does not tell "OK" from "ok".
using Places = std::map<std::string, std::string>;

// What stands out is enclosed in { and }.
void ExpectPairs(const Piece& text) {
  char last = '}';
  for (size_t i = 0; i < text.text.size(); ++i) {
    char sign = text.text[i];
    if (sign != '{' && sign != '}') continue;
    if (sign == last) text.Part(i).Fail(std::string("this ") + sign + " has no partner");
    last = sign;
  }
  if (last == '{') text.Part(text.text.rfind('{')).Fail("this { has no partner");
}

// "{0:day/days}" has all forms of its language, and the number {0} is there too.
void ExpectForms(const Piece& text, const TextTables::Language& language) {
  for (size_t at = 0; (at = text.text.find('{', at)) != std::string::npos; ++at) {
    std::string inside = text.text.substr(at + 1, text.text.find('}', at) - at - 1);
    size_t colon = inside.find(':');
    if (colon == std::string::npos || !ParseInt(inside.substr(0, colon))) continue;
    int forms = Split(inside, '/').Count(), needed = FormsOf(language.culture.plural);
    if (forms != needed)
      text.Part(at).Fail("{" + inside + "} has " + ToText(forms) + " of " + ToText(needed) + " forms");
    std::string number = "{" + inside.substr(0, colon) + "}";
    if (text.text.find(number) == std::string::npos)
      text.Part(at).Fail("its number " + number + " is missing");
  }
}

// An entry names one key or several, and has a line for each language with their texts, '|' between them. A
// language that it lacks stays empty, for the content check to find.
std::string Lines(const List<Piece>& entry, Places& places) {
  List<Piece> keys = entry[0].Words();
  List<Array<std::string, LanguageCount>> texts(keys.size());
  for (int i = 1; i < entry.Count(); ++i) {
    Piece code = entry[i].FirstWord();
    int language = static_cast<int>(&Named(TextTables::Languages, code) - TextTables::Languages);
    if (!texts[0][language].empty()) code.Fail("\"" + code.text + "\" is said twice");
    List<Piece> parts = entry[i].Part(code.text.size()).Split('|');
    if (parts.Count() != keys.Count())
      parts.back().Fail(ToText(parts.Count()) + " texts for " + ToText(keys.Count()) + " keys");
    for (int key = 0; key < keys.Count(); ++key) {
      ExpectPairs(parts[key]);
      ExpectForms(parts[key], TextTables::Languages[language]);
      texts[key][language] =
          ReplaceAll(parts[key].text, " %", TextTables::Languages[language].culture.percent);
    }
  }

  std::string lines;
  for (int key = 0; key < keys.Count(); ++key) {
    if (auto [first, isNew] = places.emplace(ToLower(keys[key].text), keys[key].Place()); !isNew)
      keys[key].Fail("\"" + keys[key].text + "\" stands at " + first->second + " already");
    lines += keys[key].text;
    for (const std::string& text : texts[key]) lines += "\t" + text;
    lines += "\n";
  }
  return lines;
}

// Texts anywhere else would be left out without a word.
void ExpectKnownFolders() {
  List<std::string> known;
  for (std::string_view table : TextTables::Names) known.push_back(TextFolder(table));
  for (const std::string& name : Files::Names(Assets::Root() + "source/texts"))
    if (!known.Contains(name))
      throw FormatError("content/source/texts/" + name + ": no table is made from this");
}

}  // namespace

std::string TextFolder(std::string_view table) { return std::string(table.substr(table.find('_') + 1)); }

List<Table> Translations() {
  ExpectKnownFolders();
  List<Table> tables;
  Places places;
  for (const char* name : TextTables::Names) {
    Table& table = tables.emplace_back(Table{name});
    for (const std::string& file : SourceFiles("texts/" + TextFolder(name)))
      for (const List<Piece>& entry : ReadEntries(file)) table.text += Lines(entry, places);
  }
  return tables;
}
