/*
 * Shows the current screen in one language after another, lets a Reader look for faults in each,
 * and gathers them by their description, so that one found in several languages becomes a single
 * line. English has to come first, because its texts are kept for comparison with the later ones.
 * The language from before is set again ahead of the report, which may end in a GameError.
 */
#include "tools/drive/legible.h"

#include <iostream>
#include <map>
#include <utility>

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "game/loc/v_localization.h"
#include "tools/drive/play.h"
#include "tools/drive/reader.h"
#include "tools/drive/words.h"

namespace {

// Indexed by GameLanguage, as is HasOwnLetters, so both have to keep its order.
constexpr const char* LanguageNames[LanguageCount] = {"en", "ru", "de", "fr", "zh", "es", "ja"};

// Whose languages have letters of their own, finds an English word there. Names of people and ships have no
// tags, and no language.
constexpr bool HasOwnLetters[LanguageCount] = {false, true, false, false, true, false, true};
// Looks for four small Latin letters in a row; any other character, even a capital, starts the
// count again. "Gold" has only three and does not count, "Silver" has five.
bool HasEnglishWord(const Label& label) {
  constexpr int least = 4;
  int letters = 0;
  if (!label.Format().colorTags) return false;
  for (char c : label.Text()) {
    letters = c >= 'a' && c <= 'z' ? letters + 1 : 0;
    if (letters == least) return true;
  }
  return false;
}

constexpr const char* Untranslated = "has stayed in English";

// The same fault in several languages is one.
struct Fault {
  std::string languages, text;
  int last = -1, count = 0;

  // Some words are the same in a few of them.
  bool IsOne(const std::string& what) const {
    return count > LanguageCount / 2 || !what.ends_with(Untranslated);
  }
};

}  // namespace

void ExpectLegible(Words& words) {
  bool isList = !words.AtEnd() && words.Next("list") == "list";
  constexpr int untilAllIsWritten = 16;
  std::map<std::string, Fault> faults;
  std::map<const Label*, std::string> english;
  GameLanguage before = V_Localization::Language();
  for (int language = 0; language < LanguageCount; ++language) {
    V_Localization::SetLang(static_cast<GameLanguage>(language));
    Play::Frames(untilAllIsWritten);
    auto note = [&](const std::string& what, const std::string& text) {
      Fault& fault = faults[what];
      // Counts a language once for each fault, however many labels show it. The text kept is the
      // first one from the last language that had the fault.
      if (std::exchange(fault.last, language) == language) return;
      ++fault.count;
      fault.languages += std::string(fault.languages.empty() ? "" : " ") + LanguageNames[language];
      fault.text = text;
    };
    Reader reader;
    reader.TellIllegible(note);
    reader.TellCovered(note);
    reader.ForEach([&](const Label& label) {
      if (language == 0) english[&label] = label.Text();
      // Labels are matched by address, so one that was not there in English has nothing to be
      // compared with. This iterator hides the outer variable of the same name, which holds the
      // language to return to.
      auto before = english.find(&label);
      if (before != english.end() && HasOwnLetters[language] && label.Text() == before->second &&
          HasEnglishWord(label))
        note(Reader::NameOf(label) + ' ' + Untranslated, label.Text());
    });
  }
  V_Localization::SetLang(before);
  Play::Frames(1);
  std::erase_if(faults, [](const auto& one) { return !one.second.IsOne(one.first); });
  for (const auto& [what, fault] : faults)
    std::cout << fault.languages << ": " << what << ": " << fault.text << '\n';
  if (!faults.empty() && !isList)
    throw GameError(std::to_string(faults.size()) + " things cannot be read well");
}
