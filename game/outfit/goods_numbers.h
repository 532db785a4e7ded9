#pragma once

#include <span>
#include <string>

#include "engine/base/list.h"

struct Tovar;

// A number by which goods differ, such as their speed or their reload time: how it is called, read and
// judged. Whatever shows, adds up or compares goods walks through this one table.
struct GoodsNumber {
  enum class Group { Movement, Shooting, Aim, Boarding, Defence, Berths, Artefact, Spyglass, Trade };

  const char* name;  // a key
  int Tovar::*value;
  Group group;
  const char* unit = "";  // behind the number; a key when it is a word
  int parts = 1;          // 10 when it counts tenths, 100 for hundredths
  bool moreIsBetter = true;
  bool isSigned = true;  // with a plus, when it is added to the ship's own

  static std::span<const GoodsNumber> All();
  // As players read it: "+1.5 s".
  std::string Text(int number, bool withPlus) const;
};

// What is told of goods, beside their name and description. What is 0 is left out.
struct GoodsLine {
  std::string name, value;
};
List<GoodsLine> LinesOf(const Tovar& goods);
