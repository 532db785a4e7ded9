#pragma once

#include <string>
#include <string_view>

// The tables of goods, loot and ship classes are read by the game and written by `make_tables`. Each of their
// fixed words stands once, in the header of its format, beside the name that the readable sources use for it.

template <class T>
struct TableWord {
  std::string_view key;   // in the table
  std::string_view name;  // in its source
  T value;
};

// The entry of such a list by its word in the table, and by its name in the source; none when there is none.
template <class Entry, size_t N>
constexpr const Entry* FindByKey(const Entry (&entries)[N], std::string_view key) {
  for (const Entry& entry : entries)
    if (entry.key == key) return &entry;
  return nullptr;
}
template <class Entry, size_t N>
constexpr const Entry* FindByName(const Entry (&entries)[N], std::string_view name) {
  for (const Entry& entry : entries)
    if (entry.name == name) return &entry;
  return nullptr;
}

// "content/tables/LootLists.txt"
inline std::string TableFile(std::string_view table) {
  return "content/tables/" + std::string(table) + ".txt";
}
