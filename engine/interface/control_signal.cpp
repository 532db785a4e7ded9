#include "engine/interface/control_signal.h"

#include "engine/scene/call.h"

BoundCalls::BoundCalls() = default;
BoundCalls::BoundCalls(const BoundCalls&) = default;
BoundCalls::~BoundCalls() = default;

template <class Value>
void BoundCalls::RunAll(const Value& value) const {
  if (muted) return;
  // One of them may end the control, or silence the rest for the next time.
  auto now = calls;
  for (const Call& call : now) call(value);
}

void BoundCalls::Run() const { RunAll(Argument()); }
void BoundCalls::Run(double value) const { RunAll(Argument(value)); }
void BoundCalls::Run(const std::string& value) const { RunAll(Argument(value)); }
void BoundCalls::Run(const Ref<Component>& value) const {
  RunAll(Argument(value ? Ref<Object>(value->Owner()) : nullptr));
}
