#pragma once

class Component;

// What the crew does in a harbour when it is owed too much: it asks for its pay, and men leave who don't get
// it. Whoever has too little gold has until the next one to sell what he carries.
class Wages {
 public:
  // The crew never asks for less than that.
  static constexpr int Patience = 150;

  // Notes what it is owed now, and tells the captain.
  static void Owe(int gold);
  // The question is `harbour`'s, and goes with it.
  static void Claim(Component& harbour, bool isNewHarbour);
};
