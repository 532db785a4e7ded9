/*
 * Takes objects and components out of the world in stages. Destroy marks a tree and queues it,
 * Remove works through the queues, and DestroyNow skips the wait. Either way the hooks run,
 * references are made to read as empty, and what has ended lies in the graveyard until EndFrame
 * clears it.
 */
#include <algorithm>

#include "engine/base/time.h"
#include "engine/scene/life.h"
#include "engine/scene/life_state.h"
#include "engine/scene/name.h"
#include "engine/scene/routines.h"
#include "engine/scene/scene.h"
#include "engine/scene/world.h"

void Life::Mark(Component& component) {
  if (component.leaving) return;
  component.leaving = true;
  Delist(component);
  if (component.hasRoutines) Routines::EndAll(component);
}

void Life::Mark(Object& object) {
  object.leaving = true;
  for (Component* component : object.components) Mark(*component);
  for (Object* child : object.children) Mark(*child);
}

void Life::Destroy(Object& object) {
  if (object.leaving) return;
  Mark(object);
  if (object.parent) {
    object.parent->lostChildren = true;
    object.LeaveParent();
  }
  life.leavingObjects.push_back(object);
}

void Life::DestroyNow(Object& object) {
  if (object.removing || object.IsGone()) return;
  // One that is already queued was marked and detached by Destroy. Its queue entry stays behind
  // and reads as none when Remove gets there.
  if (!object.leaving) {
    Mark(object);
    if (object.parent) object.LeaveParent();
  }
  RemoveTree(object);
}

void Life::CollectDoomed(Object& object, std::vector<Object*>& objects) {
  object.removing = true;
  objects.push_back(&object);
  for (Object* child : object.children)
    if (!child->removing) CollectDoomed(*child, objects);
  if (!object.lostChildren) return;
  // A child destroyed on its own is no longer among the children but still names its parent, so it
  // has to be sought in the queue.
  for (size_t i = 0; i < life.leavingObjects.size(); ++i) {
    Object* lost = life.leavingObjects[i].Get();
    if (lost && lost->parent == &object && !lost->removing) CollectDoomed(*lost, objects);
  }
}

void Life::Forget(Component& component) {
  // A component is listed under its own type and each base type, and must leave all these lists.
  for (const ComponentType* type = component.type; type; type = type->BaseType())
    Leave(type->members, component.number);
}

void Life::End(Component& component) {
  if (component.created) RunHook(component, "destroyed", [](Component& c) { c.OnDestroyed(); });
}

void Life::RemoveTree(Object& root) {
  std::vector<Object*> objects;
  CollectDoomed(root, objects);
  for (Object* object : objects)
    for (size_t i = 0; i < object->components.size(); ++i) UpdateRunning(*object->components[i]);
  // Searches must not find the dying in any destroyed hook.
  for (Object* object : objects) {
    Leave(object->name->named, object->number);
    if (object->tag) Leave(object->tag->tagged, object->number);
    if (!object->parent && object->scene) Leave(object->scene->roots, object->number);
    for (Component* component : object->components) Forget(*component);
  }
  // By index, since a hook that adds a component could invalidate iterators.
  for (Object* object : objects)
    for (size_t i = 0; i < object->components.size(); ++i) End(*object->components[i]);
  // DestroyNow detaches the late child, so the inner loop comes to an end.
  for (Object* object : objects) {
    // What a destroyed hook has put below the dying goes with them.
    while (!object->children.empty() && !object->children.back()->removing)
      DestroyNow(*object->children.back());
    for (Component* component : object->components) {
      component->EndLife();
      life.graveyard.emplace_back(component);
    }
    object->EndLife();
    life.graveyard.emplace_back(object);
  }
}

void Life::RemoveComponent(Component& component) {
  if (component.owner->removing || component.IsGone()) return;
  Mark(component);
  UpdateRunning(component);
  Forget(component);
  End(component);
  std::erase(component.owner->components, &component);
  // Cleared before TellPartsChanged, which would otherwise call the source that is going.
  if (component.owner->poseSource == component.AsPoseSource()) component.owner->poseSource = nullptr;
  component.owner->TellPartsChanged();
  component.EndLife();
  life.graveyard.emplace_back(&component);
}

void Life::Remove() {
  std::erase_if(life.lateDestroys, [](const LateDestroy& late) {
    if (late.time > Time::Game()) return false;
    World::Destroy(late.object);
    return true;
  });
  // Hooks of the dying may mark more.
  for (size_t i = 0; i < life.leavingComponents.size(); ++i)
    if (Component* component = life.leavingComponents[i].Get()) RemoveComponent(*component);
  life.leavingComponents.clear();
  for (size_t i = 0; i < life.leavingObjects.size(); ++i) {
    Object* object = life.leavingObjects[i].Get();
    if (object && !object->removing) RemoveTree(*object);
  }
  life.leavingObjects.clear();
}

void Life::EndFrame() {
  // Routines go first, so that their variables are destroyed while the graveyard still holds what
  // they may point to.
  Routines::Tidy();
  for (auto* list : life.untidyComponents) list->Tidy();
  life.untidyComponents.clear();
  for (auto* list : life.untidyObjects) list->Tidy();
  life.untidyObjects.clear();
  life.graveyard.clear();
}
