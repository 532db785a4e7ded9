#include "engine/scene/life.h"

#include <algorithm>
#include <deque>
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/name.h"
#include "engine/scene/object.h"
#include "engine/scene/routines.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

namespace {

using Type = ComponentType;

struct LateDestroy {
  Ref<Object> object;
  double time;
};

struct {
  uint64_t created = 0;  // objects and components so far
  Registry<Component> hooks[Type::HookCount];
  std::vector<Scene*> scenes;
  Scene* active = nullptr;
  Scene* kept = nullptr;  // holds what stays when scenes are replaced

  std::vector<Ref<Object>> leavingObjects;
  std::vector<Ref<Component>> leavingComponents;
  std::vector<LateDestroy> lateDestroys;
  // Ended, but their code may still be running in this frame.
  std::vector<std::unique_ptr<Living>> graveyard;
  std::vector<Registry<Component>*> untidyComponents;
  std::vector<Registry<Object>*> untidyObjects;
  uint32_t copying = 0;
} life;

constexpr const char* hookNames[] = {"first run", "step", "frame", "late", "pause", "focus", "quit"};

uint64_t PassKey(const Component& component, uint64_t number) {
  return static_cast<uint64_t>(component.Type().Order() + 0x8000) << 48 | number;
}

void Leave(Registry<Component>& list, uint64_t key) {
  if (list.Remove(key)) life.untidyComponents.push_back(&list);
}

void Leave(Registry<Object>& list, uint64_t key) {
  if (list.Remove(key)) life.untidyObjects.push_back(&list);
}

std::string Where(const Component& component, const char* hook) {
  return component.Owner().FullName() + " " + component.Type().Name() + " (" + hook + ")";
}

template <class Call>
void RunHook(Component& component, const char* hook, Call call) {
  try {
    call(component);
  } catch (...) {
    ReportException(Where(component, hook));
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
  static inline std::deque<std::vector<Component*>> pool;
  static inline size_t depth = 0;
  std::vector<Component*>* list;
};

}  // namespace

// ---- passes

void Life::RunFirstRuns() {
  Registry<Component>& waiting = life.hooks[Type::FirstRun];
  // Each look starts at the front again: what a first run makes may have its place before the others.
  while (Component* component = Registry<Component>::Cursor(waiting).Next()) {
    Leave(waiting, PassKey(*component, component->number));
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
  while (Component* component = cursor.Next()) RunHook(*component, hookNames[hook], [call](Component& c) { (c.*call)(); });
}

void Life::Notify(Type::Hook hook, bool value) {
  Registry<Component>::Cursor cursor(life.hooks[hook]);
  void (Component::*call)(bool) = hook == Type::Pause ? &Component::OnPause : &Component::OnFocus;
  while (Component* component = cursor.Next())
    RunHook(*component, hookNames[hook], [call, value](Component& c) { (c.*call)(value); });
}

void Life::NotifyContact(Object& object, const Contact& contact) {
  Scratch listeners;
  *listeners = object.components;
  for (Component* component : *listeners)
    if (component->IsRunning()) RunHook(*component, "contact", [&](Component& c) { c.OnContact(contact); });
}

void Life::Enlist(Component& component) {
  for (int hook = 0; hook < Type::HookCount; ++hook) {
    bool isNotice = hook >= Type::Pause;
    bool due = hook == Type::FirstRun ? !component.begun : isNotice || component.begun;
    bool wanted = hook == Type::FirstRun ? component.type->hooks != 0 : component.type->Has(static_cast<Type::Hook>(hook));
    if (due && wanted) life.hooks[hook].Add(PassKey(component, component.number), &component);
  }
}

void Life::Delist(Component& component) {
  if (!component.type->hooks) return;
  for (int hook = 0; hook < Type::HookCount; ++hook) {
    bool listed = hook == Type::FirstRun ? !component.begun : component.type->Has(static_cast<Type::Hook>(hook));
    if (listed) Leave(life.hooks[hook], PassKey(component, component.number));
  }
}

// ---- being active

void Life::UpdateRunning(Component& component) {
  bool should = component.enabled && component.created && component.owner->activeInHierarchy && !component.leaving;
  if (should == component.running) return;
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
  if (std::any_of(components.begin(), components.end(), [](Component* c) { return c->type->Order() != 0; }))
    std::stable_sort(components.begin(), components.end(),
                     [](Component* a, Component* b) { return a->type->Order() < b->type->Order(); });
  // Everything is created before anything is enabled, also what an earlier one has switched off.
  for (Component* component : components) {
    if (component->created || component->leaving) continue;
    component->created = true;
    RunHook(*component, "created", [](Component& c) { c.OnCreated(); });
  }
  for (Component* component : components) UpdateRunning(*component);
}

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
    if (component->hasRoutines) Routines::EndAll(*component);
    UpdateRunning(*component);
  }
}

void Life::Awaken(const std::vector<Object*>& roots) {
  Scratch changed;
  for (Object* root : roots) CollectChanged(*root, !root->parent || root->parent->activeInHierarchy, *changed);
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
    std::erase(object.parent->children, &object);
    object.parent->TellChildrenChanged();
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

  Scene* scene = parent ? parent->scene : object.scene ? object.scene : Scene::Active();
  if (!parent) scene->roots.Add(object.number, &object);
  MoveToScene(object, scene);
}

void Life::MoveToScene(Object& object, Scene* scene) {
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
  Component* component = type.Make();
  if (!component) throw InvalidCast(std::string(type.Name()) + " is only there to be derived from");
  component->owner = &object;
  component->type = &type;
  component->number = ++life.created;
  object.components.push_back(component);
  if (PoseSource* source = component->AsPoseSource()) object.poseSource = source;
  object.TellPartsChanged();
  if (!object.prototype)
    for (const Type* base = &type; base; base = base->BaseType()) base->members.Add(component->number, component);
  return component;
}

struct Life::Copier final : LinkMap {
  struct Part {
    Component* component;
    const FieldList* fields;
  };

  Object* CopyTree(const Object& source, Object* parent) {
    auto* copy = new Object;
    source.copy = copy;
    source.copying = stamp;
    copy->name = source.name;
    copy->tag = source.tag;
    copy->layer = source.layer;
    copy->active = source.active;
    copy->localPosition = source.Settled().localPosition;
    copy->localRotation = source.localRotation;
    copy->localScale = source.localScale;
    copy->prototype = parent && parent->prototype;
    copy->parent = parent;
    copy->scene = scene;
    if (!copy->prototype) Register(*copy);

    copy->components.reserve(source.components.size());
    for (const Component* original : source.components) {
      original->copy = nullptr;
      if (original->leaving) continue;
      Component* made = Attach(*copy, *original->type);
      original->copy = made;
      made->enabled = original->enabled;
      const FieldList& fields = original->type->Fields();
      for (const Field& field : fields.Fields())
        if (!field.IsShared()) field.type->Copy(field.In(made), field.In(original));
      if (fields.HoldsLinks()) linked.push_back({made, &fields});
    }

    copy->children.reserve(source.children.size());
    for (const Object* child : source.children) copy->children.push_back(CopyTree(*child, copy));
    return copy;
  }

  void PointLinksIntoCopies() const {
    for (const Part& part : linked)
      for (const Field& field : part.fields->Fields())
        if (!field.IsShared() && field.type->HoldsLinks()) field.type->Remap(field.In(part.component), *this);
  }

  Object* Counterpart(Object* object) const override { return object->copying == stamp ? object->copy : object; }
  Component* Counterpart(Component* component) const override {
    return component->owner->copying == stamp ? component->copy : component;
  }

  Scene* scene;
  uint32_t stamp;
  std::vector<Part> linked;
};

std::vector<Object*> Life::CopyTrees(const std::vector<Object*>& sources, Object* parent) {
  Copier copier;
  copier.stamp = ++life.copying;
  copier.scene = !parent ? Scene::Active() : parent->scene;
  std::vector<Object*> copies;
  copies.reserve(sources.size());
  for (const Object* source : sources) {
    Object* copy = copier.CopyTree(*source, parent);
    if (parent) {
      parent->children.push_back(copy);
      parent->TellChildrenChanged();
    } else {
      copier.scene->roots.Add(copy->number, copy);
    }
    copies.push_back(copy);
  }
  copier.PointLinksIntoCopies();
  return copies;
}

Component* Object::Add(const ComponentType& type) {
  if (leaving && removing) throw GameError("a component was added to " + FullName() + ", which is being removed");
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
  if (!owner) return;
  if (owner->poseSource) owner->poseSource->OnPartSwitched();
  if (!owner->prototype) Life::UpdateRunning(*this);
}

// ---- ending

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
    std::erase(object.parent->children, &object);
    object.parent->lostChildren = true;
    object.parent->TellChildrenChanged();
  }
  life.leavingObjects.push_back(object);
}

void Life::DestroyNow(Object& object) {
  if (object.removing || object.IsGone()) return;
  if (!object.leaving) {
    Mark(object);
    if (object.parent) {
      std::erase(object.parent->children, &object);
      object.parent->TellChildrenChanged();
    }
  }
  RemoveTree(object);
}

void Life::CollectDoomed(Object& object, std::vector<Object*>& objects) {
  object.removing = true;
  objects.push_back(&object);
  for (Object* child : object.children)
    if (!child->removing) CollectDoomed(*child, objects);
  if (!object.lostChildren) return;
  for (size_t i = 0; i < life.leavingObjects.size(); ++i) {
    Object* lost = life.leavingObjects[i].Get();
    if (lost && lost->parent == &object && !lost->removing) CollectDoomed(*lost, objects);
  }
}

void Life::Forget(Component& component) {
  for (const Type* type = component.type; type; type = type->BaseType()) Leave(type->members, component.number);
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
  for (Object* object : objects)
    for (size_t i = 0; i < object->components.size(); ++i) End(*object->components[i]);
  for (Object* object : objects) {
    // What a destroyed hook has put below the dying goes with them.
    while (!object->children.empty() && !object->children.back()->removing) DestroyNow(*object->children.back());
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
  if (component.owner->poseSource == component.AsPoseSource()) component.owner->poseSource = nullptr;
  component.owner->TellPartsChanged();
  component.EndLife();
  life.graveyard.emplace_back(&component);
}

void Life::Remove() {
  std::erase_if(life.lateDestroys, [](const LateDestroy& late) {
    if (late.object && late.time > Time::Game()) return false;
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
  Routines::Tidy();
  for (auto* list : life.untidyComponents) list->Tidy();
  life.untidyComponents.clear();
  for (auto* list : life.untidyObjects) list->Tidy();
  life.untidyObjects.clear();
  life.graveyard.clear();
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

// ---- the public way in

struct WorldAccess {
  static Ref<Object> Copy(const Object& source, const World::Place* place, Object* parent) {
    Object* copy = Life::CopyTrees({const_cast<Object*>(&source)}, parent).front();
    Life::Rename(*copy, source.name->Clone());
    if (place) {
      copy->SetPosition(place->position);
      copy->SetRotation(place->rotation);
    }
    if (!copy->prototype) Life::Awaken({copy});
    return copy;
  }
  static void Destroy(Object& object) { Life::Destroy(object); }
  static void DestroyNow(Object& object) { Life::DestroyNow(object); }
  static void Destroy(Component& component) {
    if (component.leaving) return;
    Life::Mark(component);
    life.leavingComponents.push_back(component);
  }
  static void DestroyNow(Component& component) { Life::RemoveComponent(component); }
};

Ref<Object> World::Copy(const Object& source, Ref<Object> parent) { return WorldAccess::Copy(source, nullptr, parent.Get()); }
Ref<Object> World::Copy(const Template& source, Ref<Object> parent) { return Copy(source.Root(), parent); }
Ref<Object> World::Copy(const Object& source, const Place& place, Ref<Object> parent) {
  return WorldAccess::Copy(source, &place, parent.Get());
}
Ref<Object> World::Copy(const Template& source, const Place& place, Ref<Object> parent) {
  return Copy(source.Root(), place, parent);
}

void World::Destroy(Ref<Object> object) {
  if (object) WorldAccess::Destroy(*object);
}
void World::Destroy(Ref<Object> object, float afterGameSeconds) {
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
  const NameEntry* entry = NameEntry::Find(exactName);
  if (!entry) return {};
  Registry<Object>::Cursor cursor(entry->named);
  while (Object* object = cursor.Next())
    if (object->IsActiveInHierarchy()) return object;
  return {};
}

const Registry<Object>& World::TagList(std::string_view tag) { return NameEntry::Of(tag).tagged; }
const Registry<Component>& World::TypeList(const ComponentType& type) { return type.Members(); }
