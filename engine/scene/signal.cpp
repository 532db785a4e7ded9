#include "engine/scene/signal.h"

AnySignal::AnySignal(const AnySignal&) = default;
AnySignal& AnySignal::operator=(const AnySignal&) = default;
AnySignal::~AnySignal() = default;

void AnySignal::Keep(std::shared_ptr<AnyListener> listener) { listeners.push_back(std::move(listener)); }

// One that is dropped while the news goes round hears nothing more of it.
void AnySignal::Remove(Ref<Living> owner) {
  std::erase_if(listeners, [&](auto& listener) {
    return listener->owned && listener->owner == owner && (listener->dropped = true);
  });
}

void AnySignal::Clear() {
  for (auto& listener : listeners) listener->dropped = true;
  listeners.clear();
}

void AnySignal::DropOrphans() {
  std::erase_if(listeners, [](auto& listener) { return listener->owned && !listener->owner; });
}
