#pragma once

#include <optional>
#include <utility>

class Image;
class Label;

// What the fire button tells of one broadside: half a ring that fills while it is loaded, and beside it the
// seconds to wait, or the precision of a shot now. Their colour says which it is.
class ReloadDial {
 public:
  enum class State { Empty, Loading, Loaded, Aiming, LosingAim };

  struct Reading {
    State state = State::Empty;
    float number = 0;  // seconds or percent
    float loaded = 1;  // a share
  };

  void Show(const Reading& reading, Label& text, Image& halfRing);

 private:
  // The text is put together only when it will be another one.
  std::optional<std::pair<State, int>> written;
};
