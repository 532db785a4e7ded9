#pragma once

// The window in which a town's faction offers its quests will live here.
class QWEST_window {
 public:
  // Opens it for the present town, or closes it.
  static void CallWindow() {}
};
