#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

enum class Rig { Square, Gaff, Lateen, Junk };

// One mast of a ship. Lengths are in units of the world; `place` is a share of the length, from the bow.
struct Mast {
  float place = 0.5f;
  float height = 1;  // above the deck
  Rig rig = Rig::Square;
  int sails = 3;
  float yard = 0.4f;  // length of the lowest
  float rake = 0;     // how far its top leans aft
};

// What a shipwright needs to know of a ship: a line of the table.
struct Measures {
  std::string name;
  int number = 0;  // its place in the table, from 1
  float length = 1.2f, beam = 0.32f, draught = 0.1f, freeboard = 0.1f;
  float sheer = 0.35f;                              // how much higher bow and stern are than the waist
  float bluff = 0.5f;                               // 0 a sharp bow, 1 a round one
  float transom = 0.7f;                             // breadth of the stern as a share of the beam
  float forecastle = 0, quarterdeck = 0, poop = 0;  // heights above the deck before them
  int guns = 4;                                     // on each side and gun deck
  int decks = 1;                                    // gun decks
  bool bowChasers = false, sternChasers = false;    // a pair of guns that look ahead, or astern
  int lanterns = 1;
  float bowsprit = 0.35f;
  int jibs = 2;
  bool spanker = false;             // a gaff sail behind the last square mast
  bool ram = false, horns = false;  // for ships that nobody wants to meet
  bool cursed = false;              // a dead crew, and tattered sails that set themselves one by one
  int artefacts = 1;
  int men = 5;         // who find room to fight on her deck
  float helm = 0.85f;  // the wheel's place, from the bow
  // With an alpha of 0 one takes the ship's paint.
  Color top{0, 0, 0, 0};  // the uppermost planks, and the castles
  Color hull{0.32f, 0.19f, 0.11f}, band{0.80f, 0.58f, 0.26f}, trim{0.13f, 0.09f, 0.07f},
      bottom{0.36f, 0.20f, 0.14f};
  Color deck{0.72f, 0.56f, 0.36f}, sail{0.93f, 0.89f, 0.78f}, gold{0.95f, 0.74f, 0.28f};
  std::vector<Mast> masts;

  // Of spars and rails: the deck's wood, oiled.
  Color Timber() const { return deck * Color{0.62f, 0.52f, 0.45f}; }
};

// Throws a FormatError that names the line.
std::vector<Measures> ReadMeasures(std::string_view table);
