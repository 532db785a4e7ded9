/*
 * Hands out one entry for each text from a table that only grows; its nodes keep their addresses,
 * so objects can hold plain pointers to them.
 */
#include "engine/scene/name.h"

#include <unordered_map>

namespace {

// Transparent, so a lookup by string_view makes no string.
struct Hash : std::hash<std::string_view> {
  using is_transparent = void;
};

auto& Entries() {
  static std::unordered_map<std::string, NameEntry, Hash, std::equal_to<>> entries;
  return entries;
}

}  // namespace

NameEntry& NameEntry::Clone() {
  if (!clone) clone = &Of(text + "(Clone)");
  return *clone;
}

NameEntry* NameEntry::Find(std::string_view text) {
  auto found = Entries().find(text);
  return found == Entries().end() ? nullptr : &found->second;
}

NameEntry& NameEntry::Of(std::string_view text) {
  if (NameEntry* known = Find(text)) return *known;
  NameEntry& entry = Entries()[std::string(text)];
  entry.text = text;
  return entry;
}
