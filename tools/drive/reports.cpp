/*
 * Gathers the game's reports as lines of text and checks them against what a script expects. Hear
 * appends to `kept`, and ExpectReport searches and consumes it; ExpectSent goes by the network's
 * own list instead. A failed check throws GameError.
 */
#include "tools/drive/reports.h"

#include <algorithm>
#include <deque>
#include <iostream>

#include "engine/base/error.h"
#include "engine/data/json.h"
#include "engine/data/network.h"
#include "game/core/play_report.h"
#include "tools/drive/words.h"

namespace {

// A long evening need not remember its morning.
constexpr size_t MostKept = 10'000;

class KeptReports : public ReportListener {
 public:
  void Hear(const PlayReport& report) override {
    std::string& line = lines.emplace_back(report.to);
    line.append(" ").append(report.name).append(" ");
    if (!report.parameters.IsNull()) line += report.parameters.Print();
    if (lines.size() > MostKept) lines.pop_front();
  }

  std::deque<std::string> lines;
} kept;

bool Has(std::string_view line, const List<std::string>& texts) {
  return std::ranges::all_of(
      texts, [&](const std::string& text) { return line.find(text) != std::string_view::npos; });
}

}  // namespace

void ExpectReport(Words& nameAndTexts) {
  if (nameAndTexts.AtEnd()) {
    for (const std::string& line : kept.lines) std::cout << line << '\n';
    kept.lines.clear();
    return;
  }
  // The name is matched with the spaces Hear puts around it, so a part of a longer name is not
  // enough.
  List<std::string> texts{" " + nameAndTexts.Next("a name") + " "};
  while (!nameAndTexts.AtEnd()) texts.push_back(nameAndTexts.Next("a text"));
  auto found = std::ranges::find_if(kept.lines, [&](const std::string& line) { return Has(line, texts); });
  if (found == kept.lines.end()) throw GameError("nothing like that has been reported");
  // Earlier reports go as well: of A, B and C, asking for B leaves C, and asking for A then fails.
  kept.lines.erase(kept.lines.begin(), found + 1);
}

void ExpectSent(Words& addresses) {
  List<std::string> allowed;
  while (!addresses.AtEnd()) allowed.push_back(addresses.Next("an address"));
  // With no address given, any request fails.
  for (const NetworkRequest& request : Network::Sent())
    if (!allowed.Contains(request.address))
      throw GameError(request.address + " was asked, or told something");
}
