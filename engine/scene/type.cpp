#include "engine/scene/type.h"

#include <cstring>

#include "engine/scene/fields.h"

namespace {

const ComponentType* first = nullptr;

}  // namespace

ComponentType::ComponentType(const char* name, int order, uint32_t hooks, const ComponentType* const* base,
                             Component* (*make)(), void (*list)(FieldList&))
    : name(name), order(order), hooks(hooks), base(base), make(make), list(list), next(first) {
  first = this;
}

const ComponentType* ComponentType::First() { return first; }

const ComponentType* ComponentType::Find(std::string_view name) {
  for (const ComponentType* type = first; type; type = type->next)
    if (name == type->name) return type;
  return nullptr;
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
