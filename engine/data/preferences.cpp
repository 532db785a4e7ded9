/*
 * Keeps the preferences in memory as a sorted map of typed values, backed by one JSON file. All
 * reads the file at the first access and hands out the map that the other functions work on. Set
 * and Delete raise isChanged only for a real difference, and Save writes the whole map only when
 * it is raised. Reset drops both, so the next access reads the file again.
 */
#include "engine/data/preferences.h"

#include <map>
#include <optional>
#include <variant>

#include "engine/app/application.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/json.h"

namespace {

using Value = std::variant<int, float, std::string>;
using Values = std::map<std::string, Value>;

// Without a value until the first access; an empty map means that reading was already tried.
std::optional<Values> known;
bool isChanged = false;

std::string Path() { return Application::DataFolder() + "preferences.json"; }

Value FromJson(const Json& json) {
  if (json.IsText()) return json.AsText();
  if (json.GetKind() == Json::Kind::Int) return json.AsInt();
  // AsReal throws for a truth value, null, list or record, so one such member makes the reading of
  // the whole file fail.
  return static_cast<float>(json.AsReal());
}

Values Read(const std::string& text) {
  Json json = Json::Parse(text);
  if (!json.IsRecord()) throw FormatError("JSON: a record was expected");
  Values values;
  for (auto& [key, value] : json.Members()) values[key] = FromJson(value);
  return values;
}

std::string Print(const Values& values) {
  std::string text;
  for (auto& [key, value] : values) {
    // Text is empty only before the first entry, which gets the brace, while later ones get the
    // comma. Without entries it stays empty, and "{}" is printed.
    text += text.empty() ? "{\n" : ",\n";
    Json::AppendText(text, key);
    text += ": ";
    if (auto* number = std::get_if<int>(&value)) text += ToText(*number);
    if (auto* number = std::get_if<float>(&value)) Json::AppendNumber(text, *number);
    if (auto* words = std::get_if<std::string>(&value)) Json::AppendText(text, *words);
  }
  return text.empty() ? "{}\n" : text + "\n}\n";
}

// The player may want to mend them.
void KeepBroken(const std::string& path) {
  try {
    EngineLog::Warning("The old ones are kept as " + Files::SetAside(path, path + ".broken"));
  } catch (const IoError& error) {
    EngineLog::Error(error.what());
  }
}

Values& All() {
  constexpr size_t LargestFile = 1 << 20;
  if (known) return *known;
  // Filled before reading: if that throws, the empty map stays, and later calls do not read the
  // file again.
  known.emplace();
  std::string path = Path();
  if (!Files::Exists(path)) return *known;
  try {
    known = Read(Files::Read(path, LargestFile));
  } catch (const GameError& error) {
    EngineLog::Error(std::string("the preferences begin anew: ") + error.what());
    if (!Files::IsClosed(path)) KeepBroken(path);
  }
  return *known;
}

template <class T>
T Get(const std::string& key, const T& otherwise) {
  auto found = All().find(key);
  if (found == All().end()) return otherwise;
  // A value of another type counts as missing: a stored 3 asked for as text gives `otherwise`.
  const T* value = std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

void Set(const std::string& key, Value value) {
  // The value is copied here, not moved, because the comparison below still needs it.
  auto [place, isNew] = All().try_emplace(key, value);
  // Variants holding different types are unequal, so replacing the int 1 by the float 1 is a
  // change.
  if (!isNew && place->second == value) return;
  place->second = std::move(value);
  isChanged = true;
}

}  // namespace

bool Preferences::Has(const std::string& key) { return All().contains(key); }
void Preferences::Delete(const std::string& key) { isChanged |= All().erase(key) > 0; }

int Preferences::GetInt(const std::string& key, int otherwise) { return Get(key, otherwise); }
float Preferences::GetFloat(const std::string& key, float otherwise) { return Get(key, otherwise); }
std::string Preferences::GetText(const std::string& key, const std::string& otherwise) {
  return Get(key, otherwise);
}

void Preferences::SetInt(const std::string& key, int value) { Set(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Set(key, value); }
void Preferences::SetText(const std::string& key, const std::string& value) { Set(key, value); }

void Preferences::Save() {
  if (!isChanged || Files::IsClosed(Path())) return;
  try {
    Files::Replace(Path(), Print(All()));
    // Reached only when Replace has not thrown, so a failed save is tried again.
    isChanged = false;
  } catch (const IoError& error) {
    EngineLog::Error(std::string("the preferences are not saved: ") + error.what());
  }
}

void Preferences::Reset() {
  known.reset();
  isChanged = false;
}
