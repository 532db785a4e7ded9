#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/base/math.h"

// Texts are UTF-8; lengths and positions count characters. Numbers are read and written the same way whatever
// the machine's language.

int TextLength(std::string_view text);
// The first `count` characters.
std::string_view TextPrefix(std::string_view text, int count);
// The character at the start; `text` moves on behind it. A broken byte reads as U+FFFD.
char32_t NextCharacter(std::string_view& text);
void AppendCharacter(std::string& text, char32_t character);
// Latin, Greek and Cyrillic letters with their accents.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

std::string_view Trim(std::string_view text);
List<std::string> Split(std::string_view text, char separator);
// As any editor may have saved them: without "\r" at their ends, or a byte order mark before the first.
List<std::string> SplitLines(std::string_view text);
std::string ReplaceAll(std::string text, std::string_view what, std::string_view with);
// Puts `value` where "{0}", "{1}", ... stands. Data texts never become format strings.
std::string FillPlaceholder(std::string text, int number, std::string_view value);

// The whole text has to be a number.
std::optional<int> ParseInt(std::string_view text);
std::optional<long long> ParseLong(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);

// The shortest text that reads back the same.
std::string ToText(float value);
std::string ToText(double value);
std::string ToText(long long value);
inline std::string ToText(int value) { return ToText(static_cast<long long>(value)); }

// A known name, #RRGGBB or #RRGGBBAA.
std::optional<Color> ParseColor(std::string_view text);
std::string PrintColor(const Color& color);
