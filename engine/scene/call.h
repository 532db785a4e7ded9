#pragma once

#include "engine/scene/fields.h"

// What content binds to a control: an operation of a component, with at most one constant. Where the
// operation takes a value and content gives none, it gets the value that the control raises.
class Call {
 public:
  Call(Ref<Component> target, const Operation& operation, Argument constant)
      : target(target), operation(&operation), constant(std::move(constant)) {}

  void operator()(const Argument& raised = {}) const {
    if (target) operation->run(target.Get(), constant.kind == Argument::Kind::None ? raised : constant);
  }
  // "UI_Hold.SelectCategory(2)"
  std::string Print() const;
  Ref<Component> Target() const { return target; }

 private:
  friend class CallListType;

  Ref<Component> target;
  const Operation* operation;
  Argument constant;
};
