/*
 * Decides when components get their hooks and keeps the lists that passes and searches go through.
 * A new object is registered and given a parent, components are attached, and Awaken or Add then
 * runs the created hooks, followed by the enabled ones. What runs is enlisted for its first run,
 * and for steps and frames only after that. Changes of activity are first written down the whole
 * tree, and the hooks that follow run once the flags are set. An exception from a hook is reported
 * without stopping the pass.
 */
#include "engine/scene/life.h"

#include <algorithm>
#include <deque>
#include <string>
#include <utility>

#include "engine/base/log.h"
#include "engine/scene/life_state.h"
#include "engine/scene/name.h"
#include "engine/scene/routines.h"
#include "engine/scene/scene.h"
#include "engine/scene/slabs.h"
#include "engine/scene/template.h"

LifeState life;

namespace {

using Type = ComponentType;

constexpr const char* hookNames[] = {"first run", "step", "frame", "late", "pause", "focus", "quit"};

// Sorts by the type's order first and by age second. The offset lets negative orders come before
// zero: -1 becomes 0x7FFF and 0 becomes 0x8000 in the top 16 bits, with the number in the lower
// 48.
uint64_t PassKey(const Component& component, uint64_t number) {
  return static_cast<uint64_t>(component.Type().Order() + 0x8000) << 48 | number;
}

// In two stages: a component's first line says how large it is, and where its object lies.
void FetchAhead(const Registry<Component>::Cursor& cursor) {
  if (const Component* later = cursor.Peek(12)) Slabs::Fetch(later, sizeof(Component));
  if (const Component* soon = cursor.Peek(5)) {
    Slabs::Fetch(soon, soon->Type().Bytes());
    Slabs::Fetch(&soon->Owner(), sizeof(Object));
  }
}

// Reuses lists that grow with each activation: nested ones each have their own.
class Scratch {
 public:
  Scratch() {
    if (depth == pool.size()) pool.emplace_back();
    list = &pool[depth++];
  }
  ~Scratch() {
    list->clear();
    --depth;
  }
  std::vector<Component*>& operator*() const { return *list; }

 private:
  // A deque, because `list` points into it and a nested Scratch may add an element while outer
  // ones are in use.
  static inline std::deque<std::vector<Component*>> pool;
  static inline size_t depth = 0;
  std::vector<Component*>* list;
};

}  // namespace

void ReportHook(const Component& component, const char* hook) {
  ReportException(component.Owner().FullName() + " " + component.Type().Name() + " (" + hook + ")");
}

// ---- passes

void Life::RunFirstRuns() {
  Registry<Component>& waiting = life.hooks[Type::FirstRun];
  // Each look starts at the front again: what a first run makes may have its place before the others.
  while (Component* component = Registry<Component>::Cursor(waiting).Next()) {
    // Off the list before the hook runs, or the loop would find the same component again without
    // end.
    Leave(waiting, PassKey(*component, component->number));
    // Set before Enlist, which puts only begun components on the step, frame and late lists, and
    // before the hook, so that Delist knows the right lists if the first run switches its
    // component off.
    component->begun = true;
    Enlist(*component);
    RunHook(*component, hookNames[Type::FirstRun], [](Component& c) { c.OnFirstRun(); });
  }
}

void Life::RunHooks(Type::Hook hook) {
  Registry<Component>::Cursor cursor(life.hooks[hook]);
  void (Component::*call)() = hook == Type::Step    ? &Component::OnStep
                              : hook == Type::Frame ? &Component::OnFrame
                              : hook == Type::Late  ? &Component::OnLate
                                                    : &Component::OnQuit;
  while (Component* component = cursor.Next()) {
    FetchAhead(cursor);
    RunHook(*component, hookNames[hook], [call](Component& c) { (c.*call)(); });
  }
}

void Life::Notify(Type::Hook hook, bool value) {
  Registry<Component>::Cursor cursor(life.hooks[hook]);
  void (Component::*call)(bool) = hook == Type::Pause ? &Component::OnPause : &Component::OnFocus;
  while (Component* component = cursor.Next())
    RunHook(*component, hookNames[hook], [call, value](Component& c) { (c.*call)(value); });
}

void Life::NotifyContact(Object& object, const Contact& contact) {
  // Works on a copy, since a contact hook may add components to the object. A type without hooks
  // never waits for a first run, so `begun` stays false for it and is not asked for.
  Scratch listeners;
  *listeners = object.components;
  // Like steps and frames, contacts begin with the first run.
  for (Component* component : *listeners)
    if (component->IsRunning() && (component->begun || !component->type->hooks))
      RunHook(*component, "contact", [&](Component& c) { c.OnContact(contact); });
}

// A component that only has a frame hook goes on the first-run list when it starts to run, and on
// the frame list when it has begun. Pause, focus and quit don't wait for the first run.
void Life::Enlist(Component& component) {
  for (int hook = 0; hook < Type::HookCount; ++hook) {
    bool isNotice = hook >= Type::Pause;
    bool due = hook == Type::FirstRun ? !component.begun : isNotice || component.begun;
    bool wanted = hook == Type::FirstRun ? component.type->hooks != 0
                                         : component.type->Has(static_cast<Type::Hook>(hook));
    if (due && wanted) life.hooks[hook].Add(PassKey(component, component.number), &component);
  }
}

void Life::Delist(Component& component) {
  if (!component.type->hooks) return;
  for (int hook = 0; hook < Type::HookCount; ++hook) {
    bool listed =
        hook == Type::FirstRun ? !component.begun : component.type->Has(static_cast<Type::Hook>(hook));
    if (listed) Leave(life.hooks[hook], PassKey(component, component.number));
  }
}

// ---- being active

void Life::UpdateRunning(Component& component) {
  bool should =
      component.enabled && component.created && component.owner->activeInHierarchy && !component.leaving;
  if (should == component.running) return;
  // Flag and lists change before the hook. If OnEnabled switches its component off, the nested
  // call finds it running and listed, and takes it out again.
  component.running = should;
  if (should) {
    Enlist(component);
    RunHook(component, "enabled", [](Component& c) { c.OnEnabled(); });
  } else {
    if (!component.leaving) Delist(component);
    RunHook(component, "disabled", [](Component& c) { c.OnDisabled(); });
  }
}

void Life::Begin(std::vector<Component*>& components) {
  // Sorting is skipped when all orders are zero. Otherwise it is stable, so components of the same
  // order keep the sequence in which they were collected, parents before children.
  if (std::any_of(components.begin(), components.end(), [](Component* c) { return c->type->Order() != 0; }))
    std::stable_sort(components.begin(), components.end(),
                     [](Component* a, Component* b) { return a->type->Order() < b->type->Order(); });
  // Everything is created before anything is enabled, also what an earlier one has switched off.
  for (Component* component : components) {
    if (component->created || component->leaving) continue;
    // Set first, so that a nested Begin from within the hook doesn't create the same component
    // twice.
    component->created = true;
    RunHook(*component, "created", [](Component& c) { c.OnCreated(); });
  }
  for (Component* component : components) UpdateRunning(*component);
}

// Parents are settled before their children. Where the result stays the same the walk stops: below
// a parent that is switched on, a child with its own flag off stays inactive, and nothing under it
// needs a look.
void Life::CollectChanged(Object& object, bool parentActive, std::vector<Component*>& changed) {
  bool now = parentActive && object.active;
  if (now == object.activeInHierarchy) return;
  object.activeInHierarchy = now;
  changed.insert(changed.end(), object.components.begin(), object.components.end());
  for (Object* child : object.children) CollectChanged(*child, now, changed);
}

void Life::UpdateActive(Object& object) {
  if (object.prototype || object.leaving) return;
  Scratch changed;
  CollectChanged(object, !object.parent || object.parent->activeInHierarchy, *changed);
  if (object.activeInHierarchy) {
    Begin(*changed);
    return;
  }
  for (Component* component : *changed) {
    // Routines end when the object goes inactive, before the disabled hook. SetEnabled on the
    // component alone doesn't come through here.
    if (component->hasRoutines) Routines::EndAll(*component);
    UpdateRunning(*component);
  }
}

void Life::Awaken(const std::vector<Object*>& roots) {
  Scratch changed;
  for (Object* root : roots)
    CollectChanged(*root, !root->parent || root->parent->activeInHierarchy, *changed);
  Begin(*changed);
}

// ---- making

void Life::Register(Object& object) {
  object.number = ++life.created;
  object.name->named.Add(object.number, &object);
  if (object.tag) object.tag->tagged.Add(object.number, &object);
}

Object* Life::NewObject(std::string_view name, Object* parent, bool prototype) {
  auto* object = new Object;
  object->name = &NameEntry::Of(name);
  object->prototype = prototype;
  // Comes before SetParent, which uses the number as key in the scene's roots. Prototypes get no
  // number and stay out of the lists of names and tags.
  if (!prototype) Register(*object);
  SetParent(*object, parent);
  return object;
}

void Life::DeletePrototype(Object& object) {
  for (Object* child : object.children) DeletePrototype(*child);
  for (Component* component : object.components) delete component;
  delete &object;
}

void Life::SetParent(Object& object, Object* parent) {
  if (object.parent) {
    object.LeaveParent();
  } else if (object.scene) {
    Leave(object.scene->roots, object.number);
  }
  object.parent = parent;
  object.TellPartsChanged();
  if (parent) {
    parent->children.push_back(&object);
    parent->TellChildrenChanged();
  }
  if (object.prototype) return;

  // A child goes to its parent's scene. What becomes a root stays in the scene it was in, and a
  // new object without a parent goes to the active one.
  Scene* scene = parent ? parent->scene : object.scene ? object.scene : Scene::Active();
  if (!parent) scene->roots.Add(object.number, &object);
  MoveToScene(object, scene);
}

void Life::MoveToScene(Object& object, Scene* scene) {
  // Relies on a tree lying wholly in one scene, so an object that is already there ends the walk.
  if (object.scene == scene) return;
  object.scene = scene;
  for (Object* child : object.children) MoveToScene(*child, scene);
}

void Life::Keep(Object& root) {
  if (!life.kept) {
    life.kept = new Scene;
    life.kept->name = "kept";
  }
  Leave(root.scene->roots, root.number);
  life.kept->roots.Add(root.number, &root);
  MoveToScene(root, life.kept);
}

void Life::Rename(Object& object, NameEntry& name) {
  if (!object.prototype) Leave(object.name->named, object.number);
  object.name = &name;
  if (!object.prototype) name.named.Add(object.number, &object);
}

void Life::Retag(Object& object, NameEntry* tag) {
  if (object.tag && !object.prototype) Leave(object.tag->tagged, object.number);
  object.tag = tag;
  if (tag && !object.prototype) tag->tagged.Add(object.number, &object);
}

Component* Life::Attach(Object& object, const ComponentType& type) {
  type.Fields();  // remembers the shared values before the first one of the class changes them
  Component* component = type.Make();
  if (!component) throw InvalidCast(std::string(type.Name()) + " is only there to be derived from");
  component->owner = &object;
  component->type = &type;
  component->number = ++life.created;
  object.components.push_back(component);
  if (PoseSource* source = component->AsPoseSource()) object.poseSource = source;
  object.TellPartsChanged();
  if (!object.prototype)
    for (const Type* base = &type; base; base = base->BaseType())
      base->members.Add(component->number, component);
  return component;
}

Component* Object::Add(const ComponentType& type) {
  if (leaving && removing)
    throw GameError("a component was added to " + FullName() + ", which is being removed");
  // The needed type comes first, with its own needs by recursion, and on an active object it has
  // had its created hook before this one is made.
  if (const ComponentType* needed = type.Needed(); needed && !Get(*needed)) Add(*needed);
  Component* component = Life::Attach(*this, type);
  if (activeInHierarchy) {
    Scratch added;
    (*added).push_back(component);
    Life::Begin(*added);
  }
  return component;
}

void Component::SetEnabled(bool on) {
  if (enabled == on) return;
  enabled = on;
  // Attach sets the owner after construction. If a constructor switches its component off, only
  // the flag is kept, and Begin looks at it later.
  if (!owner) return;
  if (owner->poseSource) owner->poseSource->OnPartSwitched();
  if (!owner->prototype) Life::UpdateRunning(*this);
}

// ---- scenes

Scene* Life::OpenScene(std::string_view name, int buildIndex) {
  auto* scene = new Scene;
  scene->name = name;
  scene->buildIndex = buildIndex;
  life.scenes.push_back(scene);
  return scene;
}

void Life::CloseScene(Scene& scene) {
  Registry<Object>::Cursor roots(scene.roots);
  while (Object* root = roots.Next()) DestroyNow(*root);
  std::erase(life.scenes, &scene);
  if (life.active == &scene) life.active = life.scenes.empty() ? nullptr : life.scenes.front();
  // Roots that left may have put this list among the untidy ones. It goes with the scene, so the
  // pointer must not stay.
  std::erase(life.untidyObjects, &scene.roots);
  scene.EndLife();
  life.graveyard.emplace_back(&scene);
}

const std::vector<Scene*>& Life::Scenes() { return life.scenes; }

void Life::Clear() {
  while (!life.scenes.empty()) CloseScene(*life.scenes.back());
  if (life.kept) CloseScene(*std::exchange(life.kept, nullptr));
  life.leavingObjects.clear();
  life.leavingComponents.clear();
  life.lateDestroys.clear();
  EndFrame();
}

// Opens a scene when there is none, so callers never get null.
Scene* Scene::Active() {
  if (!life.active) life.active = Life::OpenScene("", -1);
  return life.active;
}

void Scene::MakeActive() { life.active = this; }

std::vector<Ref<Object>> Scene::Roots() const {
  std::vector<Ref<Object>> found;
  Registry<Object>::Cursor cursor(roots);
  while (Object* root = cursor.Next())
    if (!root->IsLeaving()) found.emplace_back(root);
  return found;
}
