#pragma once

#include <string>
#include <string_view>

// Which form of a word a language puts beside a number.
enum class Plural {
  None,        // 1日, 2日
  One,         // 1 day, 0 days
  UpToOne,     // 0 jour, 1,5 jour, 2 jours
  OneFewMany,  // 1 день, 2 дня, 5 дней
};

constexpr int FormsOf(Plural plural) {
  if (plural == Plural::None) return 1;
  return plural == Plural::OneFewMany ? 3 : 2;
}

// The place of the form that fits a number as players read it: "1 000", "+2", "1,5", in any colour. What is
// no number takes the last one.
int FormFor(Plural plural, std::string_view number);

// Where "{0:day/days}" stands, puts the form that fits `number` in the player's language. FillPlaceholder
// does that with all that it fills in.
std::string ChooseForms(std::string text, int placeholder, std::string_view number);
