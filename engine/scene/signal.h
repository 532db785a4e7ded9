#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/ref.h"

// A function that is kept for later, with its owner: once the owner is gone it does nothing. A function without an
// owner has to be one that needs nobody (a static one).
class Action {
 public:
  Action() = default;
  Action(Ref<Living> owner, std::function<void()> function) : owner(owner), owned(true), function(std::move(function)) {}
  Action(void (*function)()) : function(function) {}

  // Whether there is anything to do.
  explicit operator bool() const { return function && (!owned || owner); }
  const Ref<Living>& Owner() const { return owner; }
  void operator()() const {
    if (!*this) return;
    // The call may drop this very action.
    auto call = function;
    call();
  }

 private:
  Ref<Living> owner;
  bool owned = false;
  std::function<void()> function;
};

// Whom to tell that something happened. Listeners are called in the order of adding; one that is added while the
// news goes round hears the next. A listener goes with its owner.
template <class... Values>
class Signal {
 public:
  void Add(Ref<Living> owner, std::function<void(Values...)> listener) {
    listeners.push_back(std::make_shared<Listener>(Listener{owner, true, std::move(listener)}));
  }
  void Add(void (*listener)(Values...)) { listeners.push_back(std::make_shared<Listener>(Listener{{}, false, listener})); }
  // All of this owner's.
  void Remove(Ref<Living> owner) {
    Drop([&](const Listener& l) { return l.owned && l.owner == owner; });
  }
  void Clear() {
    Drop([](const Listener&) { return true; });
  }
  bool IsEmpty() const { return listeners.empty(); }

  void Raise(Values... values) {
    auto called = listeners;
    for (auto& listener : called)
      if (!listener->dropped && (!listener->owned || listener->owner)) listener->function(values...);
    Drop([](const Listener& l) { return l.owned && !l.owner; });
  }

 private:
  struct Listener {
    Ref<Living> owner;
    bool owned;
    std::function<void(Values...)> function;
    bool dropped = false;
  };

  template <class Test>
  void Drop(Test test) {
    std::erase_if(listeners, [&](auto& listener) { return test(*listener) && (listener->dropped = true); });
  }

  std::vector<std::shared_ptr<Listener>> listeners;
};
