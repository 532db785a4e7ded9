#pragma once

// On what a captain wants to live.
struct WayOfLife {
  const char* name;
  bool trades = false;
  bool carriesFar = false;  // through the passage, and something else back
  bool fights = false;      // whoever crosses his way
  bool boards = false;      // the flagship of those, for her chest and for her
  bool serves = false;      // does what scripts want of him
  bool lands = false;       // where treasure is buried, on the islands of the New World, and in the arena
  // What comes by the calendar: gold rushes, the hunt, other captains, and gifts.
  bool followsNews = false;
  bool reads = false;    // every handbill, and always for the shop's free gold
  bool inTurn = false;   // never the same twice, if there is something else to do
  bool sailsOn = false;  // to the next sea, as soon as his ship belongs there
  float leisure = 1;     // a newcomer takes more time than he needs
};
