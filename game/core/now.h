#pragma once

// What holds just now, in the words of the game's rules. Several hold at once. Nothing is kept here: whoever
// asks gets the truth of that moment, and the panels follow it. Where a scene has no sea, no ship or no HUD,
// nothing of theirs holds.
class Now {
 public:
  static bool Map();       // the map is on the screen
  static bool Settled();   // and does not give way to the sea, nor the sea to it
  static bool Underway();  // the ship sails across it
  static bool Pointing();  // he has pointed at a place there, and is about to
  static bool Town();      // the player is ashore in one

  static bool Awaited();     // a story waits for the captain at a place near his ship: no other fight begins
  static int FightOffers();  // that the captain could take on the map

  static bool Combat();    // an enemy is near enough for a fight, or the colossus hunts
  static bool Fight();     // and the player has his hands on the guns
  static bool Boarding();  // his ship lies alongside another
  static bool Defeated();
  static bool Zoom();  // he looks through the spyglass

  static bool Tournament();
  static bool Spectator();  // he watches one without a ship

  // What is open.
  static bool Journal();
  static bool Result();          // the window in which a script speaks and rewards
  static bool BoardingResult();  // the question what becomes of a boarded ship
  static bool Offer();           // the goods that fit a slot
  static bool Back();            // a screen, which covers what is shown over the sea,
  static bool BackMobile();      // or anything that a press of back closes

  static bool Clear();    // no black screen hides the view
  static bool Unsaved();  // nothing of what happens is kept: it is a lesson or a preview
};
