/*
 * Carries out the copying, destroying and finding of live objects on top of Life. The World
 * functions check for empty references and unpack templates, then WorldAccess does the work.
 * Copies are woken at once, while Destroy only marks and leaves the removal for later, unlike
 * DestroyNow.
 */
#include "engine/scene/world.h"

#include "engine/base/time.h"
#include "engine/scene/filled_copy.h"
#include "engine/scene/life.h"
#include "engine/scene/life_state.h"
#include "engine/scene/name.h"
#include "engine/scene/template.h"

struct WorldAccess {
  // Name, place and fill come before Awaken, so the copy's first hooks see it finished.
  static Ref<Object> Copy(const Object& source, const World::Place* place, Object* parent,
                          const std::function<void(Object&)>& fill = {}) {
    Object* copy = Life::CopyTrees({const_cast<Object*>(&source)}, parent).front();
    Life::Rename(*copy, source.name->Clone());
    if (place) {
      copy->SetPosition(place->position);
      copy->SetRotation(place->rotation);
    }
    if (fill) fill(*copy);
    // A copy that is a prototype itself stays asleep: it is only there to be copied.
    if (!copy->prototype) Life::Awaken({copy});
    return copy;
  }
  static void Destroy(Object& object) { Life::Destroy(object); }
  static void DestroyNow(Object& object) { Life::DestroyNow(object); }
  static void Destroy(Component& component) {
    // Keeps a component that is destroyed twice from being queued twice.
    if (component.leaving) return;
    Life::Mark(component);
    life.leavingComponents.push_back(component);
  }
  static void DestroyNow(Component& component) { Life::RemoveComponent(component); }
};

Ref<Object> World::Copy(const Object& source, Ref<Object> parent) {
  return WorldAccess::Copy(source, nullptr, parent.Get());
}
Ref<Object> World::Copy(const Template& source, Ref<Object> parent) { return Copy(source.Root(), parent); }
Ref<Object> World::Copy(const Object& source, const Place& place, Ref<Object> parent) {
  return WorldAccess::Copy(source, &place, parent.Get());
}
Ref<Object> World::Copy(const Template& source, const Place& place, Ref<Object> parent) {
  return Copy(source.Root(), place, parent);
}
Ref<Object> World::Copy(const Template& source, const Place& place, Ref<Object> parent,
                        const std::function<void(Object& copy)>& fill) {
  return WorldAccess::Copy(source.Root(), &place, parent.Get(), fill);
}

void World::Destroy(Ref<Object> object) {
  if (object) WorldAccess::Destroy(*object);
}
void World::Destroy(Ref<Object> object, float afterGameSeconds) {
  // The due moment is kept, not the delay: 2.5 seconds asked for at 10 are due at 12.5 of game
  // time.
  if (object) life.lateDestroys.push_back({object, Time::Game() + afterGameSeconds});
}
void World::Destroy(Ref<Component> component) {
  if (component) WorldAccess::Destroy(*component);
}
void World::DestroyNow(Ref<Object> object) {
  if (object) WorldAccess::DestroyNow(*object);
}
void World::DestroyNow(Ref<Component> component) {
  if (component) WorldAccess::DestroyNow(*component);
}

Ref<Object> World::Find(std::string_view exactName) {
  // An unknown name has no entry, so the search ends without visiting objects.
  const NameEntry* entry = NameEntry::Find(exactName);
  if (!entry) return {};
  Registry<Object>::Cursor cursor(entry->named);
  // Inactive objects of the same name are passed over, so the earliest active one is found.
  while (Object* object = cursor.Next())
    if (object->IsActiveInHierarchy()) return object;
  return {};
}

const Registry<Object>& World::TagList(std::string_view tag) { return NameEntry::Of(tag).tagged; }
const Registry<Component>& World::TypeList(const ComponentType& type) { return type.Members(); }
