#pragma once

class Object;
class V_delegate;

// What a press of back closes, the newest first. It knows no window: each open one has an entry, which is a
// part of the window's own object. So it counts while that is shown, and is gone once that is switched off or
// destroyed.
class BackStack {
 public:
  // Puts the window's entry on top. `back` closes the window. Where that is also an answer, only a press of
  // the player may give it.
  static void Push(Object& window, V_delegate back, bool isAnswer = false);
  // Take the entry out without running it; nothing when there is none.
  static V_delegate Take(Object& window);
  static V_delegate TakeNewest(bool evenAnswers = true);
  static bool IsEmpty();
};
