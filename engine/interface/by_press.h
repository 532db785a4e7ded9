#pragma once

// Stands while something is done because the player has just pressed for it, with whatever hand. The window
// that opens meanwhile is the one he wants; any other has come by itself.
class ByPress {
 public:
  ByPress() { ++standing; }
  ~ByPress() { --standing; }
  ByPress(const ByPress&) = delete;
  ByPress& operator=(const ByPress&) = delete;

  static bool IsAny() { return standing > 0; }

 private:
  static inline int standing = 0;
};
