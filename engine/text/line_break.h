#pragma once

// Space, tab and the wide space of Chinese and Japanese; not the one that holds two words together.
bool IsBlank(char32_t character);

// Not a hyphen, which holds two words together.
bool IsDash(char32_t character);

// Whether a new line may start between these two neighbours. Blanks stay at the end of their line.
bool MayBreakBetween(char32_t left, char32_t right);
