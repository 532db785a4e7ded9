#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>

#include "engine/base/error.h"

// The sign by which references see whether their target still lives: a target that goes raises the number.
// Signs are used again for later targets, never freed.
struct LifeSign {
  uint32_t generation = 0;
};

// What a Ref can point at: scene objects and their components.
class Living {
 public:
  Living();
  Living(const Living&) = delete;
  Living& operator=(const Living&) = delete;
  virtual ~Living();

  static void* operator new(size_t bytes);
  static void operator delete(void* memory, size_t bytes);

  LifeSign* Sign() const { return sign; }
  uint32_t Generation() const { return generation; }
  bool IsGone() const { return generation != sign->generation; }

 protected:
  // From here on every reference to it reads as empty.
  void EndLife();

 private:
  LifeSign* sign;
  uint32_t generation;
};

// The way to keep hold of a scene object or component: false once it is gone, and an error when followed then.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) : target(target) {
    if (!target) return;
    sign = target->Sign();
    generation = target->Generation();
  }
  Ref(T& target) : Ref(&target) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : target(other.target), sign(other.sign), generation(other.generation) {}

  explicit operator bool() const { return sign && sign->generation == generation; }
  // None once the target is gone.
  T* Get() const { return *this ? target : nullptr; }
  T* operator->() const {
    if (!*this) ThrowNullReference();
    return target;
  }
  T& operator*() const { return *operator->(); }

  // What is gone equals what was never there.
  template <class U>
  friend bool operator==(const Ref& a, const Ref<U>& b) {
    return static_cast<const void*>(a.Get()) == static_cast<const void*>(b.Get());
  }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

 private:
  template <class U>
  friend class Ref;

  T* target = nullptr;
  LifeSign* sign = nullptr;
  uint32_t generation = 0;
};
