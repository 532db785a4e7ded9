#pragma once

// The part of the interface that the engine's loop drives.
class Interface {
 public:
  // Hover, press, click, drag, drop and value changes; also pointers on colliders.
  static void HandlePointers();
  // Brings every rectangle up to date.
  static void SettleLayout();
  static void Reset();
};
