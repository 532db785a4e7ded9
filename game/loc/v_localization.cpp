/*
 * Keeps the text tables in one map from small-letter key to whole line, and cuts out the column of
 * the present language at each lookup. LoadLanguages fills the map and then hooks the translation
 * into new labels; SetLang brings the existing ones over. The language comes from the settings
 * where there are any, otherwise from the last SetLang. AntiBlackword stands apart and reads its
 * own table at each call.
 */
#include "game/loc/v_localization.h"

#include <algorithm>
#include <unordered_map>

#include "engine/app/fresh_start.h"
#include "engine/base/culture.h"
#include "engine/base/log.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/loc/v_load_text.h"
#include "game/loc/v_loca_holder.h"
#include "game/save/saves_manager.h"

// Before the labels of its scene.
static const ComponentClass<V_Localization> registered("V_Localization", -1000);

namespace {

// By their keys, the whole lines of the tables: a game shows few texts, and in one language.
std::unordered_map<std::string, std::string> Lang;
GameLanguage lastSet = GameLanguage::English;

const FreshStart fresh([] {
  Lang.clear();
  lastSet = GameLanguage::English;
  Culture::device = {};
  Label::created = nullptr;
});

// What stands behind so many tabs.
std::string_view FieldOf(std::string_view line, int number) {
  while (number-- > 0) line.remove_prefix(line.find('\t') + 1);
  // Past the last tab, find gives npos, and npos + 1 is 0, so nothing more is removed. A number
  // that is too high therefore answers the last field: of "key", "a" and "b", both 2 and 5 give
  // "b".
  return line.substr(0, line.find('\t'));
}

void ReadEntry(const std::string& table, std::string line) {
  // The lessons show their texts as they are; everybody else breaks the lines when it shows them.
  if (table == "localization_Tutorial") std::ranges::replace(line, '#', '\n');
  std::string key = ToLower(FieldOf(line, 0));
  // Lines without a key, such as empty ones, are passed over without an error.
  if (key.empty()) return;
  size_t last = 0;
  // A full line has seven tabs, one before each language. The loop has to stop at npos, for npos +
  // 1 would start the search from the beginning again.
  for (int i = 0; i < LanguageCount && last != std::string::npos; ++i) last = line.find('\t', last + 1);
  if (last == std::string::npos) return Log::OutError(" file: " + table + "; errorString: " + line);

  // If the key exists, try_emplace leaves the line unmoved, so the error below can still quote it.
  auto [entry, isNew] = Lang.try_emplace(key, std::move(line));
  if (!isNew)
    EngineLog::Error("Dublicate localization text: " + key + ", file=" + table + "_KEY, oldValue=" +
                     std::string(FieldOf(entry->second, 1)) + ", newValue=" + std::string(FieldOf(line, 1)));
}

// A letter has two cases. Signs that have none, as in Chinese, are words by themselves.
bool IsLetter(std::string_view character) { return ToUpper(character) != ToLower(character); }

// Cuts off all characters but the last, counted as characters and not as bytes.
bool EndsInLetter(std::string_view text) {
  return IsLetter(text.substr(TextPrefix(text, TextLength(text) - 1).size()));
}

// Where the foul word begins or ends with a "_", so does the word in the text.
std::string WithoutWord(std::string text, std::string_view foul, std::string_view instead) {
  // The two flags also serve as numbers, to strip the marks. "_bad" replaces the start of "badly"
  // but spares "forbad", where a letter stands before it.
  bool begins = foul.starts_with('_'), ends = foul.ends_with('_');
  foul = foul.substr(begins, foul.size() - begins - ends);
  // A single letter may be a whole name in Chinese or Japanese.
  if (TextLength(foul) < 2) return text;
  for (size_t at = 0; (at = text.find(foul, at)) != std::string::npos;) {
    std::string_view before = std::string_view(text).substr(0, at);
    std::string_view behind = std::string_view(text).substr(at + foul.size());
    bool isOther = (begins && EndsInLetter(before)) || (ends && IsLetter(TextPrefix(behind, 1)));
    if (!isOther) text.replace(at, foul.size(), instead);
    // The search goes on behind the replacement, so one that contains the foul word cannot loop
    // forever.
    at += isOther ? foul.size() : instead.size();
  }
  return text;
}

Culture CultureOf(GameLanguage language) {
  // A negative language becomes a huge number here, so one comparison catches both ends and gives
  // the default culture.
  auto column = static_cast<size_t>(language);
  return column < std::size(TextTables::Languages) ? TextTables::Languages[column].culture : Culture{};
}

}  // namespace

void V_Localization::Fields(FieldList& f) { f.Operation("SetLang", &SetLang); }

void V_Localization::LoadLanguages(bool forceLoading) {
  // An empty map counts as not loaded, so later scenes reuse the tables.
  if (!Lang.empty() && !forceLoading) return;
  Lang.clear();
  for (const std::string table : LocalizationFilenames)
    for (std::string& line : V_LoadText::LoadTextToArray(table, false)) ReadEntry(table, std::move(line));
  Label::created = &V_locaHolder::Translate;
}

GameLanguage V_Localization::Language() {
  return SavesManager::Instance ? SavesManager::Instance->Settings().language : lastSet;
}

std::string V_Localization::GetTextLang(std::string_view code, std::string_view m) {
  int column = static_cast<int>(Language());
  if (column < 0) return std::string(m);
  auto entry = Lang.find(ToLower(code));
  // Field 0 is the key, so German, number 2, is field 3.
  return entry == Lang.end() ? std::string(code) : std::string(FieldOf(entry->second, column + 1));
}

std::string V_Localization::GetTextLines(const List<std::string>& codes) {
  std::string lines;
  for (const std::string& code : codes)
    lines += (lines.empty() ? "" : "\n") + TextFormatting::FormatGameText(GetTextLang(code));
  return lines;
}

// The language and its culture are set before the labels are translated, which look them up.
// Listeners are told last, when all labels are done.
void V_Localization::SetLang(GameLanguage language) {
  lastSet = language;
  Culture::device = CultureOf(language);
  if (SavesManager::Instance) SavesManager::Instance->Settings().language = language;
  for (Label& label : World::All<Label>(Among::All)) V_locaHolder::Translate(label);
  LanguageChanged.Raise();
}

void V_Localization::ChangeLocaHolder(Label& textObject, std::string_view code) {
  textObject.Owner().Ensure<V_locaHolder>()->Show(code);
}

std::string V_Localization::AntiBlackword(std::string_view check) {
  std::string lower = ToLower(check);
  // Matching is done in small letters, so the table's foul words must be in small letters too.
  std::string filtered = ReplaceAll(lower, "_", " ");
  for (const std::string& line : V_LoadText::LoadTextToArray("blackwords", false)) {
    List<std::string> fields = Split(line, '\t');
    // A line without a replacement column is skipped; an empty column removes the word.
    if (fields.Count() >= 2) filtered = WithoutWord(std::move(filtered), fields[0], fields[1]);
  }
  // The original letter case survives only if nothing changed: "Red Fox" stays, while "Red_Fox"
  // comes back as "red fox".
  return filtered == lower ? std::string(check) : filtered;
}
