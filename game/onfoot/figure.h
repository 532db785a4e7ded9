#pragma once

#include <string>
#include <string_view>

#include "engine/scene/component.h"

class Animation;

// A body that does as it is told: "Run", "HQ_A (12)", "Death3". What that looks like, a table says, so that a
// few clips make many moves.
class Figure : public Component {
 public:
  // From that share of it. A move that is running already begins anew.
  void Play(std::string_view move, float from = 0);
  std::string_view Playing() const;
  // How much of that move has been seen: 1 when it has ended. A move that goes round begins anew at 1.
  float Progress() const;
  float Length() const;  // seconds, at the speed of that move

  static void Fields(FieldList& f);
};
