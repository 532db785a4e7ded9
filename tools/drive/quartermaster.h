#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/base/math.h"
#include "tools/drive/hands.h"

class Object;

// What the test captain wants just now.
struct Intent {
  std::optional<float> heading;  // degrees; without one he lets the rudder go
  float sails = 1;
  bool fires = false;
};

// x and z.
Vec2 PlaceOf(const Object& object);
// In degrees: with it the bow of the player's ship points at that place.
float HeadingTo(Vec2 place);

// Presses for the test captain what brings the player's ship to do it: one thing at a time, as with a mouse.
class Quartermaster {
 public:
  explicit Quartermaster(std::unique_ptr<Hands> hands);

  // Before each frame. Of a window he takes the first answer: a prize is plundered.
  void Serve(const Intent& intent);
  void LetGo();
  // Until there is no intent any more, or for so many seconds. Tells how many it were.
  float Follow(const std::function<std::optional<Intent>()>& think, float most);

 private:
  std::optional<Command> Choose(const Intent& intent);
  void Press(std::optional<Command> wanted);

  std::unique_ptr<Hands> hands;
  Command last{};  // that he has pressed
  bool isDown = false, isConfirming = false;
  float lastHeading;
};
