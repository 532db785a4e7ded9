#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/type.h"

struct NameEntry;
class Scene;

enum class Keep { World, Local };
enum class Among { Active, All };

// A component that computes its object's local position itself, as an interface rectangle does. It stands on its object
// from the moment it is added, active or not, in templates too.
class PoseSource {
 public:
  // Before the pose is read.
  virtual void SettlePose() = 0;
  // Somebody sets the position.
  virtual void PlaceAt(const Vec3& localPosition) = 0;
  // A child came or went, has another place among its siblings, or was switched on or off; or this happened further
  // down, where no other source heard of it.
  virtual void OnChildrenChanged() = 0;
  // The object has another parent or other components.
  virtual void OnPartsChanged() = 0;
  // One of its components was switched on or off.
  virtual void OnPartSwitched() = 0;

 protected:
  ~PoseSource() = default;
};

// Keeps its own idea of an object's pose, as physics does.
class PoseWatcher {
 public:
  // Once, until it reads the object's position or rotation again.
  virtual void OnPoseChanged() = 0;

 protected:
  ~PoseWatcher() = default;
};

// A thing in a scene: a name, a pose, children and components.
//
// World scale multiplies axis by axis down the hierarchy: a turned child of a stretched parent is never sheared.
class Object final : public Living {
 public:
  // A new, active object; without a parent it belongs to the active scene.
  static Ref<Object> Create(std::string_view name, Ref<Object> parent = {});
  ~Object() override;

  const std::string& Name() const;
  void SetName(std::string_view name);
  const std::string& Tag() const;
  void SetTag(std::string_view tag);
  // 0 to 31: what cameras draw and rays ignore.
  int Layer() const { return layer; }
  void SetLayer(int layer);
  // Names from the root down to this one, joined by "/".
  std::string FullName() const;

  // Its own flag and the answer for the whole line of parents are two questions.
  bool IsActive() const { return active; }
  bool IsActiveInHierarchy() const { return activeInHierarchy; }
  void SetActive(bool on);

  // The scene it lives in; none for what templates hold.
  Scene* HomeScene() const { return scene; }
  // Goes on living when scenes are replaced, as a root object.
  void KeepAcrossScenes();

  Ref<Object> Parent() const { return parent; }
  void SetParent(Ref<Object> parent, Keep keep = Keep::World);
  // Destroyed, and waiting for its removal.
  bool IsLeaving() const { return leaving; }
  bool IsBelow(const Object& other) const;
  int ChildCount() const { return static_cast<int>(children.size()); }
  const std::vector<Object*>& Children() const { return children; }
  Ref<Object> Child(int index) const;
  // By name, or by names joined by "/"; none when there is none. Inactive children are found too.
  Ref<Object> Child(std::string_view path) const;
  int SiblingIndex() const;
  // Beyond the last means last.
  void SetSiblingIndex(int index);
  void DestroyChildren();

  template <class T>
  Ref<T> Add() {
    return static_cast<T*>(Add(TypeOf<T>()));
  }
  Component* Add(const ComponentType& type);
  // The one it has, else a new one.
  template <class T>
  Ref<T> Ensure() {
    Ref<T> present = Get<T>();
    return present ? present : Add<T>();
  }
  template <class T>
  Ref<T> Get() const {
    return static_cast<T*>(Get(TypeOf<T>()));
  }
  Component* Get(const ComponentType& type) const;
  // Itself first, then all below it, depth first.
  template <class T>
  Ref<T> GetBelow(Among among = Among::Active) const {
    return static_cast<T*>(GetBelow(TypeOf<T>(), among));
  }
  Component* GetBelow(const ComponentType& type, Among among) const;
  template <class T>
  std::vector<Ref<T>> GetAllBelow(Among among = Among::Active) const {
    std::vector<Component*> found;
    CollectBelow(TypeOf<T>(), among, found);
    std::vector<Ref<T>> result;
    result.reserve(found.size());
    for (Component* component : found) result.emplace_back(static_cast<T*>(component));
    return result;
  }
  // Itself first, then each parent in turn.
  template <class T>
  Ref<T> GetAbove() const {
    return static_cast<T*>(GetAbove(TypeOf<T>()));
  }
  Component* GetAbove(const ComponentType& type) const;
  const std::vector<Component*>& Components() const { return components; }

  Vec3 LocalPosition() const { return Settled().localPosition; }
  Quat LocalRotation() const { return localRotation; }
  Vec3 LocalScale() const { return localScale; }
  void SetLocalPosition(const Vec3& position);
  void SetLocalRotation(const Quat& rotation);
  void SetLocalScale(const Vec3& scale);

  Vec3 Position() const { return World().position; }
  Quat Rotation() const { return World().rotation; }
  Vec3 Scale() const { return World().scale; }
  void SetPosition(const Vec3& position);
  void SetRotation(const Quat& rotation);
  // Degrees; read each in 0..360.
  Vec3 Euler() const { return Rotation().ToEuler(); }
  void SetEuler(const Vec3& degrees) { SetRotation(Quat::FromEuler(degrees)); }
  Vec3 LocalEuler() const { return localRotation.ToEuler(); }
  void SetLocalEuler(const Vec3& degrees) { SetLocalRotation(Quat::FromEuler(degrees)); }

  Vec3 ForwardAxis() const { return Rotation() * Forward; }
  Vec3 UpAxis() const { return Rotation() * Up; }
  Vec3 RightAxis() const { return Rotation() * Right; }
  Vec3 ToWorld(const Vec3& local) const;
  Vec3 ToLocal(const Vec3& world) const;
  Mat4 WorldMatrix() const;

  void Watch(PoseWatcher& watcher) { watchers.push_back(&watcher); }
  void Unwatch(PoseWatcher& watcher) { std::erase(watchers, &watcher); }
  PoseSource* Source() const { return poseSource; }
  // For the source alone: the position will be another one, or now is, along x (0) or y (1).
  void ForgetPose() { MarkMoved(); }
  void StoreLocalPosition(int axis, float value);

 private:
  friend class Life;
  friend class Component;
  friend struct WorldAccess;

  struct Pose {
    Vec3 position;
    Quat rotation;
    Vec3 scale{1, 1, 1};
  };

  Object();
  const Object& Settled() const {
    if (poseSource) poseSource->SettlePose();
    return *this;
  }
  const Pose& World() const { return moved || poseSource ? ComputeWorld() : world; }
  const Pose& ComputeWorld() const;
  void MarkMoved() const;
  void LeaveParent();
  void TellChildrenChanged() const;
  void TellPartsChanged() const {
    if (poseSource) poseSource->OnPartsChanged();
  }
  void CollectBelow(const ComponentType& type, Among among, std::vector<Component*>& found) const;

  NameEntry* name = nullptr;
  NameEntry* tag = nullptr;
  Scene* scene = nullptr;
  std::vector<Object*> children;
  std::vector<Component*> components;

  // What is read whenever something moves stands together.
  Object* parent = nullptr;
  PoseSource* poseSource = nullptr;
  std::vector<PoseWatcher*> watchers;
  // A chain of the children that have computed their pose since this one last moved. A ship has a hundred parts
  // that nobody looks at, and a move need not visit them.
  mutable const Object *firstSettled = nullptr, *nextSettled = nullptr;
  mutable bool isChained = false;
  mutable bool moved = true;  // `world` is out of date here and in everything below
  Vec3 localPosition;
  Quat localRotation;
  Vec3 localScale{1, 1, 1};
  mutable Pose world;

  uint64_t number = 0;
  mutable Object* copy = nullptr;  // of this one, while a tree is being copied
  mutable uint32_t copying = 0;
  uint8_t layer = 0;
  bool active = true;
  bool activeInHierarchy = false;
  bool prototype = false;  // part of a template: no hooks, never found
  bool leaving = false;   // destroyed, but not yet removed
  bool removing = false;
  bool lostChildren = false;  // some were destroyed one by one and may still wait for their removal
};

template <class T>
Ref<T> Component::Get() const {
  return owner->Get<T>();
}
