#pragma once

struct CMD;
struct NewEvent;

// Towers that have been shot down lie in ruins for some days. A fort that has lost too many of them smokes,
// and nobody fires from there. Then its people have rebuilt it.
struct Ruins {
  // One bit for each tower of a fort.
  static constexpr int AllTowers = -1;

  static int Towers(const CMD& fort);
  // None where the fort still fires, or where there is none.
  static int DaysLeft(const CMD& fort);
  static void Leave(NewEvent& fort, int towers);
  static void CountDay(NewEvent& fort);
};
