#pragma once

#include <string>

// What the program remembers apart from saved games: a number or a text under any key. They are read from the
// data folder at the first call, and written there by Save alone.
namespace Preferences {

bool Has(const std::string& key);
void Delete(const std::string& key);

// `otherwise` comes back when there is no value of that type. A key may change its type.
int GetInt(const std::string& key, int otherwise = 0);
float GetFloat(const std::string& key, float otherwise = 0);
std::string GetText(const std::string& key, const std::string& otherwise = "");
void SetInt(const std::string& key, int value);
void SetFloat(const std::string& key, float value);
void SetText(const std::string& key, const std::string& value);

// Costs nothing while nothing has changed. A failure is logged, and the next call tries again.
void Save();
// Forgets what was not saved.
void Reset();

}  // namespace Preferences
