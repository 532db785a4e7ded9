#include "game/loc/v_localization.h"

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

using Translations = Array<std::string, LanguageCount>;

std::unordered_map<std::string, Translations> Lang;
GameLanguage lastSet = GameLanguage::English;

const FreshStart fresh([] {
  Lang.clear();
  lastSet = GameLanguage::English;
  Culture::device = {};
  Label::created = nullptr;
});

void ReadEntry(const std::string& table, const std::string& line) {
  // The lessons show their texts as they are; everybody else breaks the lines when it shows them.
  List<std::string> fields =
      Split(table == "localization_Tutorial" ? ReplaceAll(line, "#", "\n") : line, '\t');
  std::string key = ToLower(fields[0]);
  if (key.empty()) return;
  if (fields.Count() <= LanguageCount) return Log::OutError(" file: " + table + "; errorString: " + line);

  auto [entry, isNew] = Lang.try_emplace(key);
  Translations& texts = entry->second;
  if (isNew)
    std::move(fields.begin() + 1, fields.begin() + 1 + LanguageCount, texts.begin());
  else
    EngineLog::Error("Dublicate localization text: " + key + ", file=" + table +
                     "_KEY, oldValue=" + texts[0] + ", newValue=" + fields[1]);
}

Culture CultureOf(GameLanguage language) {
  auto column = static_cast<size_t>(language);
  return column < std::size(TextTables::Languages) ? TextTables::Languages[column].culture : Culture{};
}

}  // namespace

void V_Localization::Fields(FieldList& f) { f.Operation("SetLang", &SetLang); }

void V_Localization::LoadLanguages(bool forceLoading) {
  if (!Lang.empty() && !forceLoading) return;
  Lang.clear();
  for (const std::string table : LocalizationFilenames)
    for (const std::string& line : V_LoadText::LoadTextToArray(table, false)) ReadEntry(table, line);
  Label::created = &V_locaHolder::Translate;
}

GameLanguage V_Localization::Language() {
  return SavesManager::Instance ? SavesManager::Instance->Settings().language : lastSet;
}

std::string V_Localization::GetTextLang(std::string_view code, std::string_view m) {
  int column = static_cast<int>(Language());
  if (column < 0) return std::string(m);
  auto entry = Lang.find(ToLower(code));
  return entry == Lang.end() ? std::string(code) : entry->second[column];
}

std::string V_Localization::GetTextLines(const List<std::string>& codes) {
  std::string lines;
  for (const std::string& code : codes)
    lines += (lines.empty() ? "" : "\n") + TextFormatting::FormatGameText(GetTextLang(code));
  return lines;
}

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
  std::string filtered = ReplaceAll(lower, "_", " ");
  for (const std::string& line : V_LoadText::LoadTextToArray("blackwords", false)) {
    List<std::string> fields = Split(line, '\t');
    // A single letter may be a whole name in Chinese or Japanese.
    if (fields.Count() >= 2 && TextLength(fields[0]) > 1)
      filtered = ReplaceAll(filtered, fields[0], fields[1]);
  }
  return filtered == lower ? std::string(check) : filtered;
}
