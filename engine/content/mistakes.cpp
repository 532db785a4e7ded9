/*
 * Report makes one line and sends it to the log, or to the list of the innermost Gather that is
 * running. Gather gives its work an empty list and an empty memory of told mistakes, and puts the
 * earlier ones back afterwards.
 */
#include "engine/content/mistakes.h"

#include <set>
#include <utility>

#include "engine/base/log.h"

namespace {

std::set<std::string> told;
std::vector<std::string>* gathered = nullptr;

}  // namespace

void Mistakes::Report(std::string_view place, std::string_view object, std::string_view what) {
  std::string start = std::string(place) + ": ", end(what);
  if (!told.insert(start + end).second) return;
  std::string line = start + (object.empty() ? "" : std::string(object) + ": ") + end;
  if (gathered)
    gathered->push_back(std::move(line));
  else
    EngineLog::Error(line);
}

std::vector<std::string> Mistakes::Gather(const std::function<void()>& work) {
  std::vector<std::string> lines;
  // Mistakes told before must be told again here, or they would be absent from the gathered lines.
  std::set<std::string> toldBefore = std::exchange(told, {});
  std::vector<std::string>* outer = std::exchange(gathered, &lines);
  Guarded("gathering mistakes", work);
  gathered = outer;
  told = std::move(toldBefore);
  return lines;
}
