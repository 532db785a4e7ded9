#pragma once

struct CMD;
struct NewEvent;

// A fort that has been razed smokes for some days, and nobody fires from there. Then its people have rebuilt
// it.
struct Ruins {
  // None where the fort stands, or where there is none.
  static int DaysLeft(const CMD& fort);
  static void Leave(NewEvent& fort);
  static void CountDay(NewEvent& fort);
};
