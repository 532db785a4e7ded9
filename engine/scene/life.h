#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/type.h"

class Object;
class Scene;
struct NameEntry;

// Runs the lives of objects: who is created, enabled, run and removed, and when. The engine's loop drives it; game code
// uses Object and World.
class Life {
 public:
  // All that became active since, in the order of their types' numbers, and what these first runs make.
  static void RunFirstRuns();
  // Steps, frames and late hooks.
  static void RunHooks(ComponentType::Hook hook);
  static void Notify(ComponentType::Hook hook, bool value);
  // All running components of one object.
  static void NotifyContact(Object& object, const Contact& contact);

  // A removal point: ends what Destroy has marked.
  static void Remove();
  // Frees the memory of what ended. Nothing of the frame may still run.
  static void EndFrame();

  // Copies of these trees as one: references between them point into the copies. They belong to the active scene, or
  // to their parent's, and have had no hooks yet.
  static std::vector<Object*> CopyTrees(const std::vector<Object*>& sources, Object* parent);
  // Runs the created and enabled hooks of new objects, all created hooks first.
  static void Awaken(const std::vector<Object*>& roots);

  static Scene* OpenScene(std::string_view name, int buildIndex);
  // With all its objects, at once.
  static void CloseScene(Scene& scene);
  static const std::vector<Scene*>& Scenes();

  // Ends everything that lives, for the next test or the end of the program.
  static void Clear();

 private:
  friend class Component;
  friend class Object;
  friend class Scene;
  friend class Template;
  friend struct WorldAccess;

  struct Copier;

  static Object* NewObject(std::string_view name, Object* parent, bool prototype);
  static void DeletePrototype(Object& object);
  static void Register(Object& object);
  static void Rename(Object& object, NameEntry& name);
  static void Retag(Object& object, NameEntry* tag);
  static Component* Attach(Object& object, const ComponentType& type);
  static void SetParent(Object& object, Object* parent);
  static void MoveToScene(Object& object, Scene* scene);
  static void Keep(Object& root);
  // After a change of flags or parents: the hooks that follow from it.
  static void UpdateActive(Object& object);
  static void CollectChanged(Object& object, bool parentActive, std::vector<Component*>& changed);
  static void Begin(std::vector<Component*>& components);
  static void UpdateRunning(Component& component);
  static void Enlist(Component& component);
  static void Delist(Component& component);

  static void Mark(Object& object);
  static void Mark(Component& component);
  static void Destroy(Object& object);
  static void DestroyNow(Object& object);
  static void CollectDoomed(Object& object, std::vector<Object*>& objects);
  static void RemoveTree(Object& object);
  static void RemoveComponent(Component& component);
  // Searches find it no more.
  static void Forget(Component& component);
  static void End(Component& component);
};
