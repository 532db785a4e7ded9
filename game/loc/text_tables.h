#pragma once

#include <string_view>

#include "game/loc/game_language.h"

// The tables of texts: a line for each key, with its text in every language behind it, tabs between.
namespace TextTables {

// In the order of loading.
inline constexpr const char* Names[] = {"localization_Sys",      "localization_Tov",     "localization_Qwest",
                                        "localization_Tutorial", "localization_Legends", "localization_Help",
                                        "localization_DLC"};

// As the sources call them, in the order of GameLanguage.
struct Language {
  std::string_view name;
};
inline constexpr Language Languages[LanguageCount] = {{"en"}, {"ru"}, {"de"}, {"fr"}, {"zh"}, {"es"}, {"ja"}};

}  // namespace TextTables
