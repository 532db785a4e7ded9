#pragma once

// Where the captain is just now, and through whose eye the player looks. Like `Now`, it keeps nothing:
// whoever asks gets the truth of that moment.
class Whereabouts {
 public:
  static bool OnFoot();     // the captain has left his helm, for a deck or for the land
  static bool OnDeck();     // he fights on the deck of a boarded ship
  static bool OnIsland();   // he walks over an island, as he likes
  static bool InHarbour();  // his ship lies in a town; to those on islands he walks

  static bool InRoom();  // he plays with other captains
  // And they sail on beside him, so nothing may stop his time. Ashore and in lessons it is his own.
  static bool InCompany();
  static bool InLesson();

  static bool DeckView();  // the player looks from the deck of his ship
};
