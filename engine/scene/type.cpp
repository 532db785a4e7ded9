/*
 * Keeps the registered component classes in one linked list, which each joins as its registration
 * is constructed, and finds them by name or lists their fields on demand.
 */
#include "engine/scene/type.h"

#include <unordered_map>

#include "engine/scene/fields.h"

namespace {

const ComponentType* first = nullptr;

}  // namespace

// The base and needs are pointers to pointers, since those classes may register after this one;
// they are followed only when asked for.
ComponentType::ComponentType(const char* name, int order, size_t bytes, uint32_t hooks, const ComponentType* const* base,
                             const ComponentType* const* needs, Component* (*make)(), void (*list)(FieldList&))
    : name(name), order(order), bytes(bytes), hooks(hooks), base(base), needs(needs), make(make), list(list), next(first) {
  first = this;
}

const ComponentType* ComponentType::First() { return first; }

const ComponentType* ComponentType::Find(std::string_view name) {
  static std::unordered_map<std::string_view, const ComponentType*> named;
  // Classes register before the program's main function, but somebody may ask earlier.
  static const ComponentType* newest = nullptr;
  // New classes join at the front, so the walk stops at the newest one already named.
  for (const ComponentType* type = first; type != newest; type = type->next) named.emplace(type->name, type);
  newest = first;
  auto found = named.find(name);
  return found == named.end() ? nullptr : found->second;
}

const FieldList& ComponentType::Fields() const {
  if (!fields) {
    auto* made = new FieldList(make ? make() : nullptr);
    if (make) list(*made);
    fields = made;
  }
  return *fields;
}

void ThrowUnregistered(const char* function) {
  throw GameError(std::string("a component class was used that no ComponentClass registers: ") + function);
}
