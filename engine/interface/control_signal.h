#pragma once

#include <string>
#include <vector>

#include "engine/scene/signal.h"

class Call;
class Component;

// Operations that content has bound to a control.
class BoundCalls {
 public:
  BoundCalls();
  BoundCalls(const BoundCalls&);
  ~BoundCalls();

  // Silences them, until they are wanted again.
  void MuteBound(bool mute) { muted = mute; }

  std::vector<Call> calls;

 protected:
  void Run() const;
  void Run(double value) const;
  void Run(const std::string& value) const;
  void Run(const Ref<Component>& value) const;

 private:
  template <class Value>
  void RunAll(const Value& value) const;

  bool muted = false;
};

// What a control has to say: first the bound operations hear it, then those whom code has added, in their
// order. Removing and clearing concern only these.
template <class... Values>
class ControlSignal : public Signal<Values...>, public BoundCalls {
 public:
  void Raise(Values... values) {
    Run(values...);
    Signal<Values...>::Raise(values...);
  }
};
