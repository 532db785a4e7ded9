#pragma once

#include <vector>

#include "engine/scene/signal.h"

// What a button, a message box or the black screen does when its time has come: nothing, one action, or
// several in their order. Each goes with its owner.
class V_delegate {
 public:
  V_delegate() = default;
  V_delegate(Action action) : actions{std::move(action)} {}
  V_delegate(Ref<Living> owner, std::function<void()> function)
      : V_delegate(Action(owner, std::move(function))) {}
  V_delegate(void (*function)()) : V_delegate(Action(function)) {}

  // Whether there is anything to do.
  explicit operator bool() const {
    for (const Action& action : actions)
      if (action) return true;
    return false;
  }
  V_delegate& operator+=(V_delegate more) {
    actions.insert(actions.end(), more.actions.begin(), more.actions.end());
    return *this;
  }
  void operator()() const {
    // An action may replace this very list.
    for (const Action& action : std::vector(actions)) action();
  }

 private:
  std::vector<Action> actions;
};
