#include "game/save/captain_name.h"

#include <algorithm>
#include <iterator>

#include "engine/base/text.h"

static bool IsLetter(char byte) {
  constexpr std::string_view marks = "<>{}";
  return marks.find(byte) == marks.npos && static_cast<unsigned char>(byte) >= ' ';
}

std::string CaptainName::Clean(std::string_view name) {
  std::string clean;
  std::ranges::copy_if(name, std::back_inserter(clean), IsLetter);
  return std::string(TextPrefix(clean, Longest));
}
