#pragma once

// The order of the columns in every table of texts, and the number that the settings store.
enum class GameLanguage { English, Russian, German, French, Chinese, Spanish, Japanese };

constexpr int LanguageCount = 7;
