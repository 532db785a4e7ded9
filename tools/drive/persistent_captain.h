#pragma once

#include <random>
#include <string>

// Plays on, whatever has become of him: he reads what is open, fights who comes, does his tasks, and between
// them makes deals of all kinds. He needs no memory, for the game tells him how far he is.
class PersistentCaptain {
 public:
  explicit PersistentCaptain(unsigned seed) : chance(seed) {}

  // For some seconds of play.
  void DoNextThing();
  static bool HasServedAll() { return WhatIsLeft().empty(); }
  // The tasks that wait for him.
  static std::string WhatIsLeft();

 private:
  bool ServeTasks();
  void MakeDeal();
  int Draw(int count) { return static_cast<int>(chance() % static_cast<unsigned>(count)); }

  std::mt19937 chance;
};
