#include "bench/living/record.h"

#include <algorithm>
#include <cstdlib>

#include "bench/living/career.h"
#include "engine/base/text.h"

namespace {

// Whoever has bought none.
constexpr float Never = 999 * 60;

constexpr Record::Sums Record::*Kinds[] = {&Record::numbers, &Record::gold, &Record::paid, &Record::timeFor,
                                           &Record::ships};

}  // namespace

Record Record::Of(const Career& career) {
  const ChartCaptain& captain = career.captain;
  Record record{.timeFor = career.timeFor, .ships = career.ships};
  record.gold.insert(captain.gold.begin(), captain.gold.end());
  record.paid.insert(captain.paid.begin(), captain.paid.end());
  auto soonest = std::ranges::min_element(career.ships, {}, &Sums::value_type::second);
  record.numbers = {{"earned", captain.Earned()},
                    {"defeats", captain.defeats},
                    {"wait", captain.longestWait},
                    {"first ship", soonest == career.ships.end() ? Never : soonest->second}};
  return record;
}

void Record::Write(std::FILE* out) const {
  for (int kind = 0; kind < static_cast<int>(std::size(Kinds)); ++kind)
    for (const auto& [name, sum] : this->*Kinds[kind])
      std::fprintf(out, "%d\t%s\t%f\n", kind, name.c_str(), sum);
}

Record Record::Read(std::FILE* in) {
  Record record;
  char line[256];
  while (std::fgets(line, sizeof line, in)) {
    List<std::string> parts = Split(line, '\t');
    (record.*Kinds[*ParseInt(parts[0])])[parts[1]] = std::strtof(parts[2].c_str(), nullptr);
  }
  return record;
}
