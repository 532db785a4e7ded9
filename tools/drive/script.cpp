/*
 * Turns a file into numbered commands and deals them out among several captains. Read drops lines
 * without a command but counts them, so the numbers stay those of the file. OfCaptains starts with
 * everybody acting and changes the actors at each heading.
 */
#include "tools/drive/script.h"

#include <algorithm>

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "tools/drive/commands.h"
#include "tools/drive/words.h"

Script Script::Read(const std::string& file) {
  Script script{file, {}};
  int number = 0;
  for (const std::string& line : Split(Files::Read(file), '\n')) {
    ++number;
    if (HasCommand(line)) script.lines.push_back({number, std::string(Trim(line))});
  }
  return script;
}

using Parts = List<std::pair<std::string, Script>>;

static List<int> NamedBefore(std::string_view heading, const Parts& parts, int number) {
  List<int> named;
  for (int i = 0; i < parts.Count(); ++i)
    if (heading == "all") named.push_back(i);
  // For `all` the search may find nobody, and the last test keeps that from being an error.
  for (const std::string& word : Split(heading, ',')) {
    auto part =
        std::ranges::find(parts, Trim(word), [](const auto& one) { return std::string_view(one.first); });
    if (part != parts.end())
      named.push_back(static_cast<int>(part - parts.begin()));
    else if (heading != "all")
      throw GameError("line " + ToText(number) + ": nobody is called " + word);
  }
  return named;
}

Parts Script::OfCaptains() const {
  Parts parts;
  // Without a first line of captains the result is empty.
  if (lines.empty() || !lines[0].text.starts_with("captains ")) return parts;
  Words names(lines[0].text);
  names.Next("captains");
  while (!names.AtEnd()) parts.emplace_back(names.Next("a name"), Script{file, {}});

  List<int> acting = NamedBefore("all", parts, 0);
  for (int i = 1; i < lines.Count(); ++i) {
    const Line& line = lines[i];
    // Such a line goes to everybody without changing who acts: after `A:` the next plain line is
    // A's again.
    bool isForAll = line.text.starts_with("---");
    if (line.text.ends_with(':') && !isForAll) {
      acting = NamedBefore(std::string_view(line.text).substr(0, line.text.size() - 1), parts, line.number);
      continue;
    }
    for (int part : isForAll ? NamedBefore("all", parts, 0) : acting)
      parts[part].second.lines.push_back(line);
  }
  return parts;
}
