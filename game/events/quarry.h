#pragma once

#include "engine/base/date.h"
#include "engine/base/list.h"

class int_z;
struct SaveDataStatistics;

// A beast of the hunt: where it lives, what it pays, and how long it still rests. After a fight it stays down
// for some minutes, whoever has won.
struct Quarry {
  enum class Monster { Unknow, Kraken, Dragon, Serpent };

  Monster kind;
  const char* name;  // in ids and names of objects
  const char* word;  // in those of its classes of ships
  const char *timeoutKey, *winKey;
  const char* trophy;  // goods
  int_z SaveDataStatistics::*kills;
  // By the number of those that were beaten before in this hunt; beyond a list's end, its last entry holds.
  const List<int>&gold, &points, &trophies;

  static const List<Quarry>& All();
  static const Quarry& Of(Monster kind);
  // That of the captain's sea.
  static const Quarry& Here();
  // Where to look for it: here, if it is in the captain's sea.
  int Sea() const;
  bool IsHere() const { return this == &Here(); }

  int Kills() const;
  int Next(const List<int>& reward) const;

  // None when it can be fought.
  TimeSpan RestLeft() const;
  // It has won the last fight.
  bool HasWon() const;
  void Rest(bool hasWon) const;
};
