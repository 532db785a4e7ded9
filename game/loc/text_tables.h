#pragma once

#include <string_view>

#include "engine/base/culture.h"
#include "game/loc/game_language.h"

// The tables of texts: a line for each key, with its text in every language behind it, tabs between.
namespace TextTables {

// In the order of loading.
inline constexpr const char* Names[] = {"localization_Sys",      "localization_Tov",     "localization_Qwest",
                                        "localization_Tutorial", "localization_Legends", "localization_Help",
                                        "localization_DLC"};

// Its space is narrow, and holds the sign on the number's line.
inline constexpr const char* NarrowPercent = "\u202F%";

// As the sources call them, in the order of GameLanguage.
struct Language {
  std::string_view name;
  Culture culture;
};
inline constexpr Language Languages[LanguageCount] = {
    {"en", {}},
    {"ru", {.decimalMark = ',', .plural = Plural::OneFewMany}},
    {"de", {.decimalMark = ',', .percent = NarrowPercent}},
    {"fr", {.decimalMark = ',', .percent = NarrowPercent, .plural = Plural::UpToOne}},
    {"zh", {.listMark = "、", .plural = Plural::None}},
    {"es", {.decimalMark = ',', .percent = NarrowPercent}},
    {"ja", {.listMark = "、", .plural = Plural::None}},
};

}  // namespace TextTables
