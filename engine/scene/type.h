#pragma once

#include <cstdint>
#include <string_view>
#include <type_traits>

#include "engine/scene/component.h"
#include "engine/scene/registry.h"

class FieldList;

// What the engine knows of a component class. Every class says so in its .cpp file:
//
//   static const ComponentClass<Ship> registered("Ship");
//   static const ComponentClass<V_Core> registered("V_Core", 1000);          // in every pass after lower numbers
//   static const ComponentClass<Crab, Monster> registered("Crab");           // found as a Monster too
//
// A class that says `using Needs = UiRect;` stands on objects that have one: whoever adds it, adds that too.
class ComponentType {
 public:
  enum Hook { FirstRun, Step, Frame, Late, Pause, Focus, Quit, HookCount };

  const char* Name() const { return name; }
  int Order() const { return order; }
  size_t Bytes() const { return bytes; }
  bool Has(Hook hook) const { return hooks >> hook & 1; }
  bool Is(const ComponentType& other) const {
    for (const ComponentType* type = this; type; type = type->BaseType())
      if (type == &other) return true;
    return false;
  }
  const ComponentType* BaseType() const { return base ? *base : nullptr; }
  const ComponentType* Needed() const { return needs ? *needs : nullptr; }
  // None for a class that only others derive from.
  Component* Make() const { return make ? make() : nullptr; }
  // Made at the first call, which creates one sample for the defaults.
  const FieldList& Fields() const;

  const Registry<Component>& Members() const { return members; }

  // None when no class has that name.
  static const ComponentType* Find(std::string_view name);
  static const ComponentType* First();
  const ComponentType* Next() const { return next; }

 protected:
  ComponentType(const char* name, int order, size_t bytes, uint32_t hooks, const ComponentType* const* base,
                const ComponentType* const* needs, Component* (*make)(), void (*list)(FieldList&));

 private:
  friend class Life;

  const char* name;
  int order;
  size_t bytes;
  uint32_t hooks;
  const ComponentType* const* base;
  const ComponentType* const* needs;
  Component* (*make)();
  void (*list)(FieldList&);
  const ComponentType* next;
  mutable const FieldList* fields = nullptr;
  mutable Registry<Component> members;  // the live components of this class
};

template <class T>
inline const ComponentType* registeredType = nullptr;

[[noreturn]] void ThrowUnregistered(const char* function);

template <class T>
const ComponentType& TypeOf() {
  if (!registeredType<T>) ThrowUnregistered(__PRETTY_FUNCTION__);
  return *registeredType<T>;
}

template <class T, class Base = Component>
class ComponentClass : public ComponentType {
 public:
  explicit ComponentClass(const char* name, int order = 0)
      : ComponentType(name, order, sizeof(T), Hooks(), std::is_same_v<Base, Component> ? nullptr : &registeredType<Base>, Needs(),
                      Maker(), &T::Fields) {
    registeredType<T> = this;
  }

 private:
  template <class Function>
  static constexpr bool IsOwn(Function) {
    return !std::is_same_v<Function, void (Component::*)()> && !std::is_same_v<Function, void (Component::*)(bool)>;
  }
  static constexpr uint32_t Hooks() {
    return IsOwn(&T::OnFirstRun) << FirstRun | IsOwn(&T::OnStep) << Step | IsOwn(&T::OnFrame) << Frame |
           IsOwn(&T::OnLate) << Late | IsOwn(&T::OnPause) << Pause | IsOwn(&T::OnFocus) << Focus |
           IsOwn(&T::OnQuit) << Quit;
  }
  static constexpr const ComponentType* const* Needs() {
    if constexpr (requires { typename T::Needs; })
      return &registeredType<typename T::Needs>;
    else
      return nullptr;
  }
  static auto Maker() -> Component* (*)() {
    if constexpr (std::is_abstract_v<T>)
      return nullptr;
    else
      return []() -> Component* { return new T; };
  }
};
