#pragma once

#include "game/world/sea_places.h"
#include "tools/make_scripts/phrase.h"

// Where a script can send the player: a harbour, a fort, or a spot that the chart marks with a small letter.
struct Spot {
  int sea = 0;
  Vec2 place;           // x and z on the map
  Piece id;             // below the chart
  bool isSeen = false;  // a place stands there at sea
};

// One that the captain explores on foot.
struct Island {
  int number = 0;  // the places on it are called 100 times that, and more
  Vec2 place;      // of its middle, on the map of the New World
};

// What stands on the open sea.
struct Location {
  bool hasTask = false;      // a captain has something to do there
  bool hasFoes = false;      // ships come for him when he is near
  List<int> peoples{};       // whose towers and ships he has to sink
  List<std::string> foes{};  // all of them, and beasts: their classes
};

// All that scripts can name, from the sources beside them.
struct Almanac {
  Almanac();

  Register<int> goods{"goods"};  // their positions
  Register<bool> loot{"loot"};
  Register<std::string> ships{"class of ships"};  // the loot of each
  Register<bool> texts{"key of source/texts"};
  Register<bool> pages{"key of source/texts/Qwest or Legends"};
  Register<Spot> spots{"harbour, fort or spot of the charts"};
  Register<SeaPlace> places{"harbour or fort"};
  Register<Island> islands{"island that is explored on foot"};
  Register<Location> locations{"place of source/places"};
  Register<bool> fighters{"template of templates/Ashore/fighters"};
  Register<bool> scripts{"script"};  // whoever reads them adds them
};
