#pragma once

#include <string>
#include <string_view>

#include "engine/scene/registry.h"

class Object;

// A name or tag that objects have, with those that have it. Kept for good: names are few and come again.
struct NameEntry {
  std::string text;
  Registry<Object> named;
  Registry<Object> tagged;

  // "Crate" gives "Crate(Clone)".
  NameEntry& Clone();

  static NameEntry& Of(std::string_view text);
  // None when no object ever had it.
  static NameEntry* Find(std::string_view text);

 private:
  NameEntry* clone = nullptr;
};
