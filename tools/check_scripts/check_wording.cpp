// Nobody wants to read the same phrase twice: no two texts of quests and legends share eight words in a row.

#include <set>
#include <unordered_map>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/data/files.h"
#include "game/loc/text_tables.h"
#include "tools/make_tables/source_file.h"

namespace {

// A phrase is one word longer than this: a text of 8 words has one phrase, and a text of 7 has
// none.
constexpr int Most = 7;

bool IsLetter(char32_t character) {
  // Beyond ASCII everything but these two ranges of signs counts as a letter, so isalnum is asked
  // only about values below 0x80.
  bool isSign = (character >= 0xA0 && character < 0xC0) || (character >= 0x2000 && character < 0x2070);
  return character >= 0x80 ? !isSign : std::isalnum(static_cast<int>(character)) != 0;
}

// In small letters; an apostrophe belongs to its word.
List<std::string> WordsOf(std::string_view text) {
  constexpr char32_t apostrophe = 0x2019;
  // The list begins with an empty word, so that there is always a last one to append to. Signs in
  // a row add no further one, and an empty one left at the end is taken away.
  List<std::string> words{""};
  while (!text.empty()) {
    char32_t character = NextCharacter(text);
    if (IsLetter(character))
      AppendCharacter(words.back(), character);
    else if (character != apostrophe && !words.back().empty())
      words.emplace_back();
  }
  if (words.back().empty()) words.pop_back();
  for (std::string& word : words) word = ToLower(word);
  return words;
}

class Phrases {
 public:
  // Tells the first one that another text has too.
  void Add(const Piece& text) {
    List<std::string> words = WordsOf(text.text);
    int number = static_cast<int>(places.size());
    places.push_back(text.Place());
    std::set<int> told;
    for (int first = 0; first + Most < words.Count(); ++first) {
      std::string phrase = words[first];
      for (int i = first + 1; i <= first + Most; ++i) phrase += " " + words[i];
      // The first text to use a phrase stays its owner, as emplace changes nothing when the key is
      // there. A text that repeats itself finds its own number and is not told.
      int other = owners.emplace(phrase, number).first->second;
      if (other != number && told.insert(other).second)
        Mistakes::Report(text.Place(), "", places[other] + " says \"" + phrase + "\" too");
    }
  }

 private:
  std::unordered_map<std::string, int> owners;
  List<std::string> places;
};

const ContentCheck check([] {
  // One set for each language, kept across both folders, so that quests are compared with legends
  // too.
  Array<Phrases, LanguageCount> phrases;
  for (const char* folder : {"texts/Qwest", "texts/Legends"}) {
    if (!Files::IsFolder(Assets::Root() + "source/" + folder)) continue;
    for (const std::string& file : SourceFiles(folder))
      for (const List<Piece>& entry : ReadEntries(file))
        for (int i = 1; i < entry.Count(); ++i) {
          Piece code = entry[i].Words()[0];
          // The place in the table of languages serves as the index.
          int language = static_cast<int>(&Named(TextTables::Languages, code) - TextTables::Languages);
          for (const Piece& text : entry[i].Part(code.text.size()).Split('|')) phrases[language].Add(text);
        }
  }
});

}  // namespace
