#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "game/core/int_z.h"

// What a faction thinks of the captain, in a word and a colour.
struct Relation {
  int below;         // the reputation with which the next word begins
  const char* name;  // a key
  Color color;       // of a bar

  static const Relation& Of(int reputation);
  // All factions, but for the Returned, who think nothing of anybody.
  static List<int> FriendsFirst(const List<int_z>& reputation);
  // The colour of words on parchment.
  Color Ink() const;
};
