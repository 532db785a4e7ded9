#pragma once

#include <optional>
#include <tuple>

#include "engine/scene/ref.h"

class Image;
class Label;
class Object;
enum class GameLanguage;

// What the fire button tells of one broadside: half a ring that fills while it is loaded, and beside it the
// seconds to wait, or the chance that its balls have by now. Their colour says which it is.
class ReloadDial {
 public:
  enum class State { Empty, Loading, Loaded, Aiming };

  struct Reading {
    State state = State::Empty;
    float number = 0;  // seconds, or percent
    float loaded = 1;  // a share
    bool isBlind = false;
    bool isOrdered = false;  // they fire as soon as they are loaded
  };

  Ref<Object> LoadedSign;  // stands where there is nothing to be read
  Ref<Object> BlindSign;   // beside a chance that only lime in the gunners' eyes has made so small

  void Show(const Reading& reading, Label& text, Image& halfRing);

 private:
  // The text is put together only when it will be another one.
  std::optional<std::tuple<State, int, bool, bool, GameLanguage>> written;
};
