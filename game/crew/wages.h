#pragma once

class Component;

// What the crew does in a harbour when it is owed too much: it asks for its pay, and men leave who don't get
// it.
class Wages {
 public:
  // The question is `harbour`'s, and goes with it.
  static void Claim(Component& harbour);
};
