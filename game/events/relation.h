#pragma once

#include "engine/base/math.h"

// What a faction thinks of the captain, in a word and a colour.
struct Relation {
  const char* name;  // a key
  Color color;       // of a bar

  static const Relation& Of(int reputation);
  // The colour of words on parchment.
  Color Ink() const;
};
