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

// What all signals have in common.
class AnySignal {
 public:
  AnySignal() = default;
  AnySignal(const AnySignal&);
  AnySignal& operator=(const AnySignal&);
  ~AnySignal();

  // All listeners of this owner.
  void Remove(Ref<Living> owner);
  void Clear();
  bool IsEmpty() const { return listeners.empty(); }

 protected:
  struct AnyListener {
    AnyListener(Ref<Living> owner, bool owned) : owner(owner), owned(owned) {}
    virtual ~AnyListener() = default;
    bool Hears() const { return !dropped && (!owned || owner); }

    Ref<Living> owner;
    bool owned, dropped = false;
  };
  using Listeners = std::vector<std::shared_ptr<AnyListener>>;

  void Keep(std::shared_ptr<AnyListener> listener);
  void DropOrphans();

  Listeners listeners;
};

// Whom to tell that something happened. Listeners are called in the order of adding; one that is added while the
// news goes round hears the next. A listener goes with its owner.
template <class... Values>
class Signal : public AnySignal {
 public:
  void Add(Ref<Living> owner, std::function<void(Values...)> listener) {
    Keep(std::make_shared<Listener>(owner, true, std::move(listener)));
  }
  void Add(void (*listener)(Values...)) { Keep(std::make_shared<Listener>(Ref<Living>(), false, listener)); }

  void Raise(Values... values) {
    Listeners called = listeners;
    for (const auto& listener : called)
      if (listener->Hears()) static_cast<Listener&>(*listener).function(values...);
    DropOrphans();
  }

 private:
  struct Listener : AnyListener {
    Listener(Ref<Living> owner, bool owned, std::function<void(Values...)> function)
        : AnyListener(owner, owned), function(std::move(function)) {}

    std::function<void(Values...)> function;
  };
};
